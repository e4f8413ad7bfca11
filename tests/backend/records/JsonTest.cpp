#include "backend/records/Json.h"
#include "backend/records/Enumerations.h"
#include "backend/records/Marks.h"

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
    EXPECT_EQ(ToJson(Parcel(), JsonForm::HUB), R"({"small":0,"wide":0,"share":0.0,"mode":0,"name":null,"lZ4Content":null})");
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

} // namespace
