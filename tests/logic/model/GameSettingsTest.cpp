/*
 * Checks the settings of a match before it starts: who sits where, which rules a mode brings, and
 * which difficulties and tribes can be chosen. Players are added, removed and renamed through the
 * settings, which keep the seats and the opponent count in step. Names are joined into a short
 * text, so that one comparison shows both the members and their order.
 */
#include "logic/model/GameSettings.h"

#include "logic/model/GameSkin.h"

namespace game_settings_test {

using ::testing::ElementsAre;

PlayerData Seat(PlayerData::Type type, const std::string& name)
{
    PlayerData player;
    player.type = type;
    player.profile.id = Guid::New();
    player.profile.name = name;
    return player;
}

// Goes through the ids in seat order and looks each one up again, so both ways into the settings
// must agree.
std::string NamesOf(const GameSettings& settings)
{
    std::string names;
    for (const Guid& id : settings.GetPlayerIds()) names += settings.GetPlayer(id)->GetNameInternal();
    return names;
}

TEST(GameSettings, SeatsAreTakenAgain)
{
    GameSettings settings;
    std::map<char, Guid> ids;
    const auto add = [&](char name) {
        const PlayerData player = Seat(PlayerData::Type::Local, {name});
        settings.AddPlayer(player);
        // Adding the same id again must not take a second seat.
        settings.AddPlayer(player); // once is enough
        ids[name] = player.profile.id;
    };
    for (const char name : {'A', 'B', 'C', 'D'}) add(name);
    settings.RemovePlayer(ids['B']);
    settings.RemovePlayer(ids['D']);
    EXPECT_EQ(settings.opponentCount, 2);
    add('E');
    add('F');
    // B and D left the second and fourth place empty. E takes the fourth and F the second, while A
    // and C stay where they were.
    EXPECT_EQ(NamesOf(settings), "AFCE");

    const Guid newId = Guid::New();
    // The new id takes over the seat and gets the new name; the old id is no longer found, and the
    // count stays 4.
    settings.ReplaceUserId(ids['F'], newId, "G");
    EXPECT_EQ(NamesOf(settings), "AGCE");
    EXPECT_TRUE(settings.HavePlayer(newId));
    EXPECT_FALSE(settings.HavePlayer(ids['F']));
    EXPECT_EQ(settings.opponentCount, 4);
}

TEST(GameSettings, PeopleComeBeforeBots)
{
    using enum PlayerData::Type;
    GameSettings settings;
    for (const auto& [type, name] : {std::pair{Bot, "A"}, {Player, "B"}, {Local, "C"}, {Player, "D"}, {None, "E"}})
        settings.AddPlayer(Seat(type, name));
    const auto names = [](const std::vector<const PlayerData*>& players) {
        std::string text;
        for (const PlayerData* player : players) text += player->profile.name;
        return text;
    };
    // The order goes by type: Player, Local, None, Bot. Within a type the order of adding stays,
    // so B comes before D.
    EXPECT_EQ(names(settings.Players()), "BDCEA");
    // Bots and empty seats of type None are left out.
    EXPECT_EQ(names(settings.AlivePlayers()), "BDC");
}

TEST(GameSettings, ModesBringTheirRules)
{
    GameSettings settings;
    EXPECT_EQ(settings.rules.TurnLimit, 0);
    settings.SetBaseGameMode(GameMode::Perfection);
    EXPECT_EQ(settings.rules.TurnLimit, 30);
    settings.SetBaseGameMode(GameMode::Glory);
    // Custom brings no rules of its own but keeps those of the mode before it, here the score
    // limit of Glory.
    settings.SetBaseGameMode(GameMode::Custom);
    EXPECT_EQ(settings.rulesGameMode, GameMode::Glory);
    EXPECT_EQ(settings.rules.ScoreLimit, 10000);

    settings.SetBaseGameMode(GameMode::Domination);
    std::vector<int32_t> sizes;
    // The size stops growing at four opponents: 15 get the same 18.
    for (const int32_t opponents : {1, 2, 3, 4, 15}) sizes.push_back(settings.GetPreferredMapSizeFromOpponentCount(opponents));
    EXPECT_THAT(sizes, ElementsAre(11, 14, 16, 18, 18));
}

TEST(GameSettings, DifficultiesAndHandicapsMatch)
{
    using enum BotDifficulty;
    for (const auto& [difficulty, handicap] : {std::pair{Easy, 0}, {Normal, 1}, {Hard, 2}, {Crazy, 4}, {Frozen, -1}}) {
        EXPECT_EQ(GameSettings::HandicapFromDifficulty(difficulty), handicap);
        EXPECT_EQ(GameSettings::DifficultyFromHandicap(handicap), difficulty);
    }
    // No difficulty has the handicap 3, so it falls back to Normal; an unknown difficulty falls
    // back to the handicap 0.
    EXPECT_EQ(GameSettings::DifficultyFromHandicap(3), Normal);
    EXPECT_EQ(GameSettings::HandicapFromDifficulty(static_cast<BotDifficulty>(7)), 0);
}

TEST(GameSettings, NatureIsNoTribeToPick)
{
    GameSettings settings;
    EXPECT_FALSE(settings.IsTribeEnabled(TribeData::Type::Nature));
    EXPECT_FALSE(settings.IsTribeEnabled(TribeData::Type::None));
    settings.DisableTribe(TribeData::Type::Ovaro);
    // Disabling twice must not need enabling twice.
    settings.DisableTribe(TribeData::Type::Ovaro);
    EXPECT_FALSE(settings.IsTribeEnabled(TribeData::Type::Ovaro));
    settings.EnableTribe(TribeData::Type::Ovaro);
    EXPECT_TRUE(settings.IsTribeEnabled(TribeData::Type::Ovaro));
}

} // namespace game_settings_test
