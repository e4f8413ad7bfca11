/*
 * Builds small matches from one-row maps, asks CommandUtils what it would offer for a tile, a unit
 * or an opponent, and compares the answer as one line of text. Tell writes that line in the order
 * the commands come, so the tests fix the order as well as the content. Trainable and Actions ask
 * on behalf of the first player. Each test changes a single match step by step, so later
 * expectations rest on the money, techs and units set earlier. The last test stands apart and
 * checks how long a subscriber hears of executed commands.
 */
#include "logic/commands/CommandUtils.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/engine/CommandEvents.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/support/TestMatch.h"

// What a player is offered.

namespace lists_test {

/// "train:Warrior build:Farm disband"
std::string Tell(const auto& commands)
{
    std::string text;
    for (const auto& command : commands) {
        text += (text.empty() ? "" : " ") + command->Id();
        // The fields are found by name, so a command with neither of them, such as disband, stays
        // a bare id.
        for (const FieldDescription& field : command->GetDescription().fields())
            if (field.name == "Type" || field.name == "OpponentId")
                text += ":" + Print(field.type(), field.In(static_cast<const CommandBase*>(command.get())));
    }
    return text;
}

std::string Trainable(const TestMatch& match, int32_t x, bool all = false)
{
    // The x of a one-row map is also the index into tiles. With all set, the list keeps what the
    // player cannot pay for yet.
    return Tell(CommandUtils::GetTrainableUnits(match, match.PlayerStates[0], match.Map.tiles[x], all));
}
std::string Actions(const TestMatch& match, int32_t x, bool all = false)
{
    return Tell(CommandUtils::GetUnitActions(match, match.PlayerStates[0], match.Map.tiles[x], all));
}

TEST(Lists, OfferUnitsToCities)
{
    TestMatch match({"f1/city f1 f1+warrior f2/city f2"});
    EXPECT_EQ(Trainable(match, 0), "");
    EXPECT_EQ(Trainable(match, 0, true), "train:Warrior");
    // Two is enough for a Warrior, so the short list now equals the full one above.
    match.Player(1).currency = 2;
    EXPECT_EQ(Trainable(match, 0), "train:Warrior");
    EXPECT_EQ(Trainable(match, 1, true), "") << "no city";
    EXPECT_EQ(Trainable(match, 3, true), "") << "not theirs";
    // The block empties even the full list, unlike a lack of money.
    match.Player(1).blockTrainUnits = true;
    EXPECT_EQ(Trainable(match, 0, true), "");
    match.Player(1).blockTrainUnits = false;
    match.AddUnit(1, UnitData::Type::Warrior, 0, 0);
    EXPECT_EQ(Trainable(match, 0, true), "") << "no room";
    // The unit has to go again, or the next check would be empty for want of room and prove
    // nothing about the turn.
    match.Tile(0, 0).unit = nullptr;
    match.CurrentPlayerIndex = 1;
    EXPECT_EQ(Trainable(match, 0, true), "") << "not their turn";

    match.CurrentPlayerIndex = 0;
    // The agents are asked for without all, so both the money and the tech must be there first.
    match.Player(1).currency = 99;
    match.Player(1).availableTech.push_back(TechData::Type::Diplomacy);
    const auto agents = [&](int32_t x) {
        return Tell(CommandUtils::GetTrainableAgents(match, match.Player(1), match.Tile(x, 0), false));
    };
    EXPECT_EQ(agents(4), "train:Cloak");
    // The joined text is empty only if all three lists are: a foreign city, own land and an own
    // city.
    EXPECT_EQ(agents(3) + agents(1) + agents(0), "") << "neither in cities nor at home";
    EXPECT_EQ(Trainable(match, 0), "train:Warrior") << "no spies in cities";
}

TEST(Lists, OfferWhatCanBeDoneWithLand)
{
    TestMatch match({"f1/city f1/fruit f1/sawmill f2/sawmill"});
    PlayerState& player = match.Player(1);
    // This replaces the whole list, so the techs a test match starts with play no part here.
    player.availableTech = {TechData::Type::Basic, TechData::Type::Hunting, TechData::Type::Construction};
    const auto buildings = [&](int32_t x, bool all) {
        return Tell(CommandUtils::GetBuildableImprovements(match, player, match.Tile(x, 0), all));
    };
    EXPECT_EQ(buildings(1, false), "");
    EXPECT_THAT(buildings(1, true), ::testing::HasSubstr("build:HarvestFruit"));
    EXPECT_THAT(buildings(1, true), ::testing::Not(::testing::HasSubstr("Outpost"))) << "only units build those";
    player.currency = 99;
    // With money the two lists agree, so the price alone kept them apart.
    EXPECT_EQ(buildings(1, false), buildings(1, true));

    const auto abilities = [&](int32_t x) {
        return Tell(CommandUtils::GetImprovementAbilities(match, player, match.Tile(x, 0), false));
    };
    EXPECT_EQ(abilities(2), "");
    player.availableTech.push_back(TechData::Type::Chivalry);
    EXPECT_EQ(abilities(2), "destroy decompose");
    // A sawmill that is already decomposing cannot be told to do so again, but it can still be
    // destroyed.
    match.Tile(2, 0).improvement->AddEffect(ImprovementEffect::decomposing);
    EXPECT_EQ(abilities(2), "destroy");
    EXPECT_EQ(abilities(0) + abilities(1) + abilities(3), "");
}

TEST(Lists, ShowNoForestForAForestButLetItBeOrdered)
{
    TestMatch match({"f1/city f1 t1"});
    PlayerState& player = match.Player(1);
    player.currency = 99;
    player.availableTech = {TechData::Type::Basic, TechData::Type::ForestMagic}; // who may build in trees as on a field
    const auto buildings = [&](int32_t x, bool all) {
        return Tell(CommandUtils::GetBuildableImprovements(match, player, match.Tile(x, 0), all));
    };
    EXPECT_EQ(buildings(1, true), "build:GrowForest");
    // The full list is not always the longer one: on the forest tile all hides GrowForest, and
    // without all it is kept.
    EXPECT_EQ(buildings(2, true), "");
    EXPECT_EQ(buildings(2, false), "build:GrowForest") << "older clients and attempts have such orders";
}

TEST(Lists, OfferWhatUnitsCanDo)
{
    TestMatch match({"f1+warrior f2/city+warrior1 f/ruin+warrior1 f1+dragonegg f2+warrior"});
    PlayerState& player = match.Player(1);
    EXPECT_EQ(Actions(match, 0), "");
    // Each change brings one entry: lost health recover, three xp promote, and FreeSpirit disband.
    match.Tile(0, 0).unit->health = 50;
    match.Tile(0, 0).unit->xp = 3;
    player.availableTech.push_back(TechData::Type::FreeSpirit);
    EXPECT_EQ(Actions(match, 0), "recover promote disband");
    EXPECT_EQ(Actions(match, 1), "capture disband");
    EXPECT_EQ(Actions(match, 2), "examineruins disband");
    EXPECT_EQ(Actions(match, 4, true), "") << "somebody else's";
    player.availableTech.push_back(TechData::Type::Spiritualism);
    EXPECT_EQ(Actions(match, 3, true), "disband") << "what grows needs no money";
    player.availableTech.push_back(TechData::Type::Construction);
    player.currency = 99;
    EXPECT_EQ(Actions(match, 0), "recover promote disband build:Outpost");
    // A unit that has moved and attacked keeps only its promotion.
    match.Tile(0, 0).unit->moved = match.Tile(0, 0).unit->attacked = true;
    EXPECT_EQ(Actions(match, 0), "promote");

    // The same ship on the same bridge gets nothing under version 104 and disembark under 105.
    for (const auto& [version, actions] : {std::pair{104, ""}, {105, "disembark"}}) {
        TestMatch sea({"w1/bridge+transportship"}, version);
        sea.Tile(0, 0).unit->passengerUnit = UnitState::Create(
            sea, 1, 0, sea.GetGameLogicData().GetUnitData(UnitData::Type::Warrior), {0, 0}, WorldCoordinates::NULL_COORDINATES);
        EXPECT_EQ(Actions(sea, 0), actions) << version;
    }
}

TEST(Lists, PassOverEverySecondOpponent)
{
    TestMatch match({"f1/city f2/city f3/city f4/city f5"});
    PlayerState& player = match.Player(1);
    const auto commands = [&](std::vector<uint8_t> opponents, bool all = false) {
        return Tell(CommandUtils::GetDiplomacyCommandsForOpponents(match, player, opponents, all));
    };
    player.knownPlayers = {2, 3, 4, 5};
    EXPECT_EQ(commands({2, 3, 4}), "");
    player.availableTech.push_back(TechData::Type::Diplomacy);
    EXPECT_EQ(commands({2, 3, 4}), "peacetreaty:2 peacetreaty:4");
    // 5 takes no turn in the alternation, so 3 is offered, 2 passed over and 4 offered.
    EXPECT_EQ(commands({5, 3, 2, 4}), "peacetreaty:3 peacetreaty:4") << "who is dead makes nobody wait";
    EXPECT_EQ(commands({3}, true), "peacetreaty:3 establishembassy:3");
    player.currency = 6;
    player.relations[uint8_t(3)].State = DiplomacyRelationState::Peace;
    EXPECT_EQ(commands({3}), "breakpeace:3 establishembassy:3");
    // The embassy is looked up in the opponent's relation to the player, not in the player's own.
    match.Player(3).relations[uint8_t(1)].EmbassyLevel = 1;
    EXPECT_EQ(commands({3}), "breakpeace:3");
    match.Version = VersionManager::DIPLOMACY_VERSION - 1;
    EXPECT_EQ(commands({2, 3, 4}, true), "");
}

TEST(Lists, TellWhoListens)
{
    struct Listener : Owner {};
    Listener listener;
    std::string heard;
    {
        // The subscription ends with this block while the listener lives on, so the second event
        // goes unheard and the id is noted once.
        const Subscription subscription =
            CommandEvents::OnCommandExecuted.Add(listener, [&](const CommandBase& command) { heard += command.Id(); });
        CommandEvents::CommandExecuted(EndTurnCommand(1));
    }
    CommandEvents::CommandExecuted(EndTurnCommand(1));
    EXPECT_EQ(heard, "endturn");
}

} // namespace lists_test
