#include "backend/records/Json.h"

#include "backend/records/Administration.h"
#include "backend/records/Games.h"
#include "backend/records/StartScreen.h"
#include "backend/records/TimerSettings.h"
#include "backend/records/Users.h"

#include <nlohmann/json.hpp>

namespace {

struct Parcel {
    int8_t Small = 0;
    uint64_t Wide = 0;
    float Share = 0;
    GameMode Mode = GameMode::None;
    std::optional<std::string> Name;
    std::optional<std::vector<uint8_t>> LZ4Content;
    std::optional<SmallMap<int32_t, TimeSpan>> Times;
    FIELDS_OF(Parcel, Small, Wide, Share, Mode, Name | Credential(), LZ4Content, Times | OmittedWhenAbsent());
};

TEST(Json, KeepsEveryValue)
{
    Parcel parcel{-128, UINT64_MAX, 0.1f, GameMode(99), "Aru \"\xC3\xA9\"", {{0, 255}}, {{{-3, TimeSpan(15'000'000)}}}};
    const std::string text = ToJson(parcel);
    EXPECT_EQ(text, R"({"Small":-128,"Wide":18446744073709551615,"Share":0.1,"Mode":99,"Name":"Aru \"é\"",)"
                    R"("LZ4Content":"AP8=","Times":{"-3":"00:00:01.5000000"}})");
    EXPECT_TRUE(HaveEqualFields(FromJson<Parcel>(text), parcel));
    EXPECT_EQ(ToJson(Parcel(), JsonNames::CamelCase),
              R"({"small":0,"wide":0,"share":0.0,"mode":0,"name":null,"lZ4Content":null})");
}

TEST(Json, RefusesWhatWouldChange)
{
    for (const char* member : {R"("Small":300)",
                               R"("Small":-129)",
                               R"("Small":2.7)",
                               R"("Small":2.0)",
                               R"("Small":true)",
                               R"("Small":4294967296)",
                               R"("Small":18446744073709551615)",
                               R"("Small":null)",
                               R"("Small":"1")",
                               R"("Wide":-1)",
                               R"("Wide":18446744073709551616)",
                               R"("Share":1e39)",
                               R"("Share":1e999)",
                               R"("Mode":"Glory")",
                               R"("Mode":4294967296)",
                               R"("Name":7)",
                               R"("LZ4Content":"AP8")",
                               R"("LZ4Content":[0,255])",
                               R"("Times":[])",
                               R"("Times":{"1x":"00:00:01"})",
                               R"("Times":{"1":null})",
                               R"("Times":{"1":"25:00:00"})"}) {
        EXPECT_THROW(FromJson<Parcel>('{' + std::string(member) + '}'), JsonError) << member;
    }
    EXPECT_EQ(FromJson<Parcel>(R"({"Share":3})").Share, 3);
}

TEST(Json, HasTheFormThatPeersExpect)
{
    EXPECT_EQ(ToJson(UploadHighscoresBindingModel{{{0, 0xFF}}, std::vector<uint8_t>(), true}),
              R"({"InitialGameStateData":"AP8=","CurrentGameStateData":"","LZ4Compressed":true})");
    EXPECT_EQ(ToJson(WeeklyChallengeBindingModel()), R"({"Date":"0001-01-01T00:00:00","HighscoreEntryCount":0})");
    EXPECT_EQ(ToJson(TimerSettings{.BaseTime = TimeSpan::FromDays(1), .BaseTimeOld = TimeSpan::FromSeconds(1.5)}),
              R"({"BaseTime":"1.00:00:00","UseDynamicTimeIncrements":false,"UseTimebanks":false,)"
              R"("UseBaseTimeInLobby":false,"BaseTimeOld":"00:00:01.5000000"})");
    EXPECT_EQ(ToJson(PlayerStatus::Online), R"({"PlayerOnlineStatus":1,"GameId":"00000000-0000-0000-0000-000000000000"})");
    EXPECT_EQ(ToJson(ResponseViewModel()), "{}");
    EXPECT_EQ(ToJson(std::vector<int32_t>{1, -2}), "[1,-2]"); // an argument need not be a record
}

TEST(Json, NamesMembersForTheHub)
{
    struct {
        const char *declared, *camel;
    } names[] = {{"GameId", "gameId"},     {"ID", "id"}, {"LZ4Compressed", "lZ4Compressed"}, {"Was_Created", "was_Created"},
                 {"IOStatus", "ioStatus"}, {"A", "a"},   {"gameSummaries", "gameSummaries"}, {"access_token", "access_token"},
                 {"Item1", "item1"}};
    for (const auto& [declared, camel] : names) EXPECT_EQ(ToCamelCase(declared), camel);
}

TEST(Json, TellsAbsentFromEmpty)
{
    const auto rating = FromJson<TribeRatingViewModel>(R"({"RATING":0,"score":null})");
    EXPECT_EQ(rating.Rating, 0u);
    EXPECT_FALSE(rating.Score);
    EXPECT_FALSE(FromJson<NewsObject>(R"({"News":null})").News);
    EXPECT_TRUE(FromJson<NewsObject>(R"({"News":[]})").News);
    EXPECT_FALSE(FromJson<std::optional<ServerResponse<NewsObject>>>("null"));
    EXPECT_EQ(FromJson<QuennoriaCommandViewModel>("{}").CommandIndex, -1);
    EXPECT_TRUE(FromJson<WeeklyChallengeEntryViewModel>("{}").IsValid);
    EXPECT_THROW(FromJson<GameListingViewModel>(R"({"gameSummaries":[null]})"), JsonError);
}

TEST(Json, SaysWhereItFailedAndNotOnWhat)
{
    const auto complaint = [](auto&& action) -> std::string {
        try {
            action();
            return "none";
        } catch (const JsonError& error) {
            return error.what();
        }
    };
    using Answer = ServerResponse<QuennoriaToken>;
    const std::string user = R"({"User":{"QuennoriaId":"00000000-0000-0000-0000-000000000001","UserName":"a","Alias":"b"},)";
    const std::string token = R"({"Success":true,"Data":)" + user + R"("JwtToken":"sesame"}})";
    EXPECT_TRUE(FromJson<Answer>(token).Data->JwtToken);
    EXPECT_EQ(complaint([&] { FromJson<Answer>(token.substr(0, token.find("same"))); }),
              "ServerResponse<QuennoriaToken>: the text is not JSON");
    EXPECT_EQ(complaint([&] { FromJson<QuennoriaToken>(user + R"("JwtToken":["sesame"]})"); }),
              "QuennoriaToken.JwtToken: a text is expected");
    EXPECT_EQ(complaint([&] { ToJson(AdminRegisterKeyModel{.RegisterKey = "sesame\xFF"}); }),
              "AdminRegisterKeyModel.RegisterKey: the text is not UTF-8");
}

} // namespace
