/*
 * Checks the plain rules and conversions of the record types with fixed input and no server; rules
 * about time get the moment as an argument. Enums are walked by their numeric value against
 * tables, so their order is part of what is checked, and values cast from outside them must give a
 * fallback. Larger cases, such as who may start a lobby, are rows run through the same
 * expectations.
 */
#include "backend/records/CommandResult.h"
#include "backend/records/DateTimeExtensions.h"
#include "backend/records/Lobby.h"
#include "backend/records/Logins.h"
#include "backend/records/PublicApi.h"
#include "backend/records/TimeLimit.h"
#include "backend/records/Users.h"
#include "backend/records/WeeklyChallenge.h"
#include "base/Description.h"

namespace {

static_assert(IHighscoreData<HighscoreViewModel> && IHighscoreData<WeeklyChallengeHighscoreViewModel>);

// Made anew in each run, so tests may rely on the two being different but not on their order.
const Guid OWNER = Guid::New();
const Guid GUEST = Guid::New();

TEST(MapSizeExtensions, ConvertsBetweenSizesAndWidths)
{
    using namespace MapSizeExtensions;
    // The position is the numeric value of the MapSize, so a moved size has to be moved here too.
    const int32_t widths[] = {0, 11, 14, 16, 18, 20, 30};
    for (int32_t size = 0; size < 7; ++size) {
        EXPECT_EQ(ToMapWidth(MapSize(size)), widths[size]);
        EXPECT_EQ(MapSizeFromInt(widths[size]), MapSize(size));
    }
    for (const int32_t size : {-1, 7}) EXPECT_EQ(ToMapWidth(MapSize(size)), 0);
    for (const int32_t width : {-11, 10, 12, 15, 31}) EXPECT_EQ(MapSizeFromInt(width), MapSize::None);
    // The second argument decides whether 0 may stay; otherwise it is raised to the smallest
    // width, 11. A width between two sizes, such as 12, passes unchanged, and 31 is cut to the
    // greatest, 30.
    EXPECT_EQ(ClampedMapWidth(0, true), 0);
    EXPECT_EQ(ClampedMapWidth(0, false), 11);
    EXPECT_EQ(ClampedMapWidth(12, true), 12);
    EXPECT_EQ(ClampedMapWidth(31, true), 30);
}

TEST(MapPresetExtensions, KnowsTheKeyOfEachName)
{
    EXPECT_EQ(MapPresetExtensions::GetLocalizationName(MapPreset::WaterWorld), "gamesettings.map.waterworld");
    for (const int32_t preset : {-1, 0, 7})
        EXPECT_EQ(MapPresetExtensions::GetLocalizationName(MapPreset(preset)), "gamesettings.unknown");
}

TEST(TimeLimitExtensions, ConvertsBetweenLimitsAndSeconds)
{
    using namespace TimeLimitExtensions;
    const int32_t seconds[] = {0, 300, 900, 3600, 86400, 604800};
    for (int32_t limit = 0; limit < 6; ++limit) {
        EXPECT_EQ(ToSeconds(TimeLimit(limit)), seconds[limit]);
        EXPECT_EQ(TimeLimitFromSeconds(seconds[limit]), TimeLimit(limit));
    }
    EXPECT_EQ(ToTimeSpan(TimeLimit::VeryLong).ToString(), "7.00:00:00");
    EXPECT_EQ(ToSeconds(TimeLimit::Live), 0);
    // Seconds that fit no limit fall back to Live instead of failing.
    for (const int32_t other : {-1, 60}) EXPECT_EQ(TimeLimitFromSeconds(other), TimeLimit::Live);
    // The results fit 1 + n % 5 as the position in the table above: 7 gives 3 and so 3600, -5
    // gives 1 and so 300. In C++ the remainder of a negative number is not positive, so -6 gives
    // 0, the entry of 0 seconds.
    EXPECT_EQ(GetRandomInSeconds(7), 3600);
    EXPECT_EQ(GetRandomInSeconds(-5), 300);
    EXPECT_EQ(GetRandomInSeconds(-6), 0);
}

TEST(PlatformExtensions, TellsWhoMayMeet)
{
    using namespace PlatformExtensions;
    // one row and column for each platform: x may meet in a game, o are of the same world, * both
    const char* table[] = {"*ooooo..o.o", // Unknown
                           "o*oooo..o.o", "oo*ooo..o.o", "ooo***..*.o", "ooo***..*.o", "ooo***..*.o",
                           "......**...", // AndroidAlpha
                           "......**...", "ooo***..*.o",
                           ".........x.", // NintendoSwitchWithoutMultiplayer
                           "oooooo..o.*"};
    for (int32_t a = 0; a < 11; ++a)
        for (int32_t b = 0; b < 11; ++b) {
            // Row a, column b. The two rules are independent: platform 9 may meet its own kind,
            // yet is not compatible even with itself.
            const char expected = table[a][b];
            EXPECT_EQ(IsCrossPlay(Platform(a), Platform(b)), expected == 'x' || expected == '*') << a << ' ' << b;
            EXPECT_EQ(IsCompatible(Platform(a), Platform(b)), expected == 'o' || expected == '*') << a << ' ' << b;
        }
    EXPECT_TRUE(IsCrossPlay(Platform(99), Platform(99)));
    EXPECT_TRUE(IsComputer(Platform::Tesla) && !IsMobile(Platform::Tesla) && !IsMobile(Platform(99)) &&
                !IsComputer(Platform(99)));
    EXPECT_EQ(PlatformFromLoginProvider("fake"), Platform::Steam);
    EXPECT_EQ(PlatformFromLoginProvider("nsa_id_token"), Platform::NintendoSwitchWithMultiplayer);
    for (const char* other : {"Steam", ""}) EXPECT_EQ(PlatformFromLoginProvider(other), Platform::Unknown);
}

TEST(LobbyHelpers, KnowWhoMayStart)
{
    const DateTime now({2026, 5, 1, 12, 0, 0});
    // One tick to either side of now, to pin down on which side the exact moment falls.
    const DateTime before = now - TimeSpan(1), after = now + TimeSpan(1);
    using Start = std::optional<DateTime>;
    struct {
        const char* states; // of the participators, the owner or asker first: a accepted, i invited, d declined
        bool hasOwner;
        // Until it comes, an open invitation holds the lobby up; from that very moment on, those
        // who have accepted can start without the invited one.
        Start start;
        // With such an id the lobby also has to be full: two who have accepted are enough for 1
        // opponent but not for 3.
        std::optional<int64_t> matchmaking;
        int16_t opponents;
        bool canStart, canGuestStart, isActionable;
    } lobbies[] = {
        {"a", true, {}, {}, 1, false, false, true}, // has to invite
        {"ai", true, {}, {}, 1, false, false, false},    {"aa", true, after, {}, 1, true, false, true},
        {"aa", false, {}, {}, 1, true, true, true},      {"aai", false, after, {}, 2, false, false, false},
        {"aai", false, now, {}, 2, true, true, true},    {"aai", false, before, {}, 2, true, true, true},
        {"aad", false, after, {}, 2, true, true, true},  {"aa", false, after, 5, 1, true, true, true},
        {"aa", false, after, 5, 3, false, false, false}, {"daa", false, after, 5, 3, false, false, true}, // has declined
    };
    for (const auto& row : lobbies) {
        SCOPED_TRACE(&row - lobbies);
        LobbyGameViewModel lobby{.OpponentCount = row.opponents, .MatchmakingGameId = row.matchmaking, .StartTime = row.start};
        if (row.hasOwner) lobby.OwnerId = OWNER;
        lobby.Participators.emplace();
        // The first letter becomes OWNER and each further one GUEST, so a row of three letters
        // holds GUEST twice.
        for (const char* state = row.states; *state; ++state)
            lobby.Participators->push_back({.UserId = state == row.states ? OWNER : GUEST,
                                            .InvitationState = *state == 'a'   ? PlayerInvitationState::Accepted
                                                               : *state == 'i' ? PlayerInvitationState::Invited
                                                                               : PlayerInvitationState::Declined});
        EXPECT_EQ(LobbyHelpers::CanBeStartedByPlayer(lobby, OWNER, now), row.canStart);
        EXPECT_EQ(LobbyHelpers::CanBeStartedByPlayer(lobby, GUEST, now), row.canGuestStart);
        EXPECT_EQ(LobbyHelpers::IsActionable(lobby, OWNER, now), row.isActionable);
        EXPECT_TRUE(LobbyHelpers::IsActionable(lobby, Guid::New(), now)); // takes no part
    }
}

TEST(TournamentGameSettings, TranslateThoseOfTheService)
{
    const auto translate = TournamentGameSettingsViewModel::FromExternalSettings;
    const auto known = translate({.GameMode = ExternalGameMode::Glory,
                                  .MapType = ExternalMapType::WaterWorld,
                                  .MapSize = ExternalMapSize::Massive,
                                  .LiveMode = true,
                                  .TimeLimit = 600,
                                  .BannedTribes = {{3}},
                                  .AllowSteamPlayers = false});
    // Live mode wins over the 600 seconds and gives -1 as the time limit; Massive becomes the
    // width 30.
    EXPECT_TRUE(HaveEqualFields(
        known, TournamentGameSettingsViewModel{30, MapPreset::WaterWorld, GameMode::Glory, {{3}}, -1, false, true}));
    // Numbers outside the enums turn into Might, Continents and a width of 16, and the missing
    // list of tribes into an empty one.
    const auto unknown =
        translate({.GameMode = ExternalGameMode(5), .MapType = ExternalMapType(9), .MapSize = ExternalMapSize(7)});
    EXPECT_TRUE(HaveEqualFields(unknown, TournamentGameSettingsViewModel{16, MapPreset::Continents, GameMode::Might,
                                                                         std::vector<int32_t>(), 0, true, true}));
}

TEST(PublicApi, ReadsModesAsTheyAreSpelled)
{
    using Api::PublicGameSettingHelpers::ParseGameMode;
    EXPECT_EQ(ParseGameMode("Glory"), GameMode::Glory);
    EXPECT_EQ(ParseGameMode("2"), GameMode::Might);
    // The spelling has to match exactly, down to case and trailing blanks, and a number has to
    // belong to a mode that is accepted here.
    for (const char* text : {"glory", "3", "-1", "", "2 ", "Perfection"}) EXPECT_ANY_THROW(ParseGameMode(text)) << text;
}

TEST(Users, ShowFriendCodes)
{
    QuennoriaUserViewModel user;
    EXPECT_EQ(user.GetPresentableFriendCode(), "-");
    user.FriendCode = "abcde12345";
    EXPECT_EQ(user.GetPresentableFriendCode(), "ABCDE-12345");
    user.FriendCode = "abcde123456";
    EXPECT_EQ(user.GetPresentableFriendCode(), "-");
    EXPECT_EQ(QuennoriaUserViewModel::FilteredFriendCode("ABCDE-12345"), "abcde12345");
}

TEST(QuennoriaToken, IsValidUntilItExpires)
{
    const DateTime now({2026, 5, 1, 12, 0, 0});
    // The token is asked one tick before its end; the moment of expiry itself is already too late.
    QuennoriaToken token{.JwtToken = "sesame", .ExpiresAt = now + TimeSpan(1)};
    EXPECT_TRUE(token.IsValid(now));
    EXPECT_FALSE(token.IsValid(now + TimeSpan(1)));
    token.User = {.QuennoriaId = *Guid::Parse("00000000-0000-0000-0000-00000000000a"), .SteamId = "77"};
    EXPECT_EQ(token.ToString(), "Quennoria User 00000000-0000-0000-0000-00000000000a: \n  SteamId: 77\n"
                                "\tExpires at: 2026-05-01 12:00:00Z");
    token.JwtToken.reset();
    EXPECT_FALSE(token.IsValid(now));
}

TEST(SkipTurn, IsTheSameWhoeverAsks)
{
    const SkipTurnBindingModel skip{OWNER, GUEST, 0, true};
    // The last field takes no part in the comparison, whereas a missing third field differs from
    // 0.
    EXPECT_EQ(skip, (SkipTurnBindingModel{OWNER, GUEST, 0, false}));
    EXPECT_NE(skip, (SkipTurnBindingModel{OWNER, GUEST, {}, true}));
    EXPECT_NE(skip, (SkipTurnBindingModel{OWNER, GUEST, 1, true}));
    const std::hash<SkipTurnBindingModel> hash;
    // Equal values need equal hashes, or a hashed container would not find them again.
    EXPECT_EQ(hash(skip), hash({OWNER, GUEST, 0, false}));
}

TEST(DateTimeExtensions, FindTheStartOfTheWeek)
{
    // The 4th is a Monday and the 10th the Sunday after it. With weeks from Monday (1), that
    // Sunday belongs to the week of the 4th; with weeks from Sunday (0), the tick before it still
    // belongs to that of the 3rd. The missing Z shows that the unknown zone is kept.
    const DateTime monday({2026, 5, 4, 15, 30, 0}), sunday({2026, 5, 10, 0, 0, 0}, DateTime::Zone::Unknown);
    EXPECT_EQ(DateTimeExtensions::StartOfWeek(monday, 1).ToString(), "2026-05-04T00:00:00Z");
    EXPECT_EQ(DateTimeExtensions::StartOfWeek(sunday, 1).ToString(), "2026-05-04T00:00:00");
    EXPECT_EQ(DateTimeExtensions::StartOfWeek(sunday - TimeSpan(1), 0).ToString(), "2026-05-03T00:00:00");
}

TEST(SteamAuthTicket, HasAHexadecimalText)
{
    EXPECT_EQ((SteamAuthTicket{.Data = {{0x00, 0x01, 0xAB}}}.GetHexTicketData()), "0001AB");
    EXPECT_EQ(SteamAuthTicket().GetHexTicketData(), "");
}

} // namespace
