/*
 * Guards the saved form of a match across versions. A match with its fields filled in is written
 * and read at each supported version, and the fields lost on the way must be just those that came
 * later. Other tests pin down the size and the exact bytes of single records, what is refused on
 * reading, and which changes alter the digest. Most of them meet in two helpers that write a match
 * at its own version and read it back.
 */
#include "tests/support/FullMatch.h"

#include "logic/model/GameStateSummary.h"
#include "logic/model/bytes/StateDigest.h"
#include "tests/support/Hex.h"
#include "tests/support/LogRecorder.h"

#include <set>

namespace match_bytes_test {

using ::testing::ElementsAre;
using ::testing::HasSubstr;

// The match is written at the version it carries itself, so a test that sets Version also chooses
// the layout.
std::vector<uint8_t> Bytes(const GameState& match) { return SerializationHelpers::ToByteArray(match, match.Version); }

// Empty when the bytes are refused; the reason goes to the log, where the tests look for it.
std::optional<GameState> Read(std::span<const uint8_t> bytes) { return SerializationHelpers::FromByteArray<GameState>(bytes); }

class MatchBytes : public SmallWorld {};

/// The fields that came later than version 51, and when.
const std::map<std::string, int32_t> LATER_FIELDS{
    {"PlayerStates.relations", 60},
    {"PlayerStates.messages", 60},
    {"PlayerStates.killerId", 60},
    {"PlayerStates.killedTurn", 60},
    {"pendingCommandTriggers.opponentId", 60},
    {"PlayerStates.resignedAtCommandIndex", 70},
    {"PlayerStates.wipedAtCommandIndex", 70},
    {"Settings.TimeBonusPerCity", 70},
    {"Settings.TimeBonusPerPopulation", 70},
    {"Settings.BaseTimeSeconds", 70},
    {"Settings.UseDynamicTimers", 70},
    {"Settings.UseTimeBanks", 70},
    {"Settings.LiveGamePreset", 70},
    {"Settings.IsAutoSkipEnabled", 70},
    {"PlayerStates.relations.PreviousAttackTurn", 81},
    {"PlayerStates.skinType", 86},
    {"Settings.selectedSkins", 86},
    {"Map.tiles.skin", 86},
    {"Map.tiles.unit.skinType", 87},
    {"PlayerStates.resignedTurn", 93},
    {"HasFlaggedNeedForUpdateRoutes", 98},
    {"Map.tiles.effects", 105},
};

/// Map.tiles[3].skin is Map.tiles.skin.
std::string WithoutPlaces(std::string path)
{
    // Cuts out one pair of brackets with its index per round, so differences in many tiles or
    // players fall together into one path.
    for (size_t start; (start = path.find('[')) != std::string::npos;) path.erase(start, path.find(']') + 1 - start);
    return path;
}

TEST_F(MatchBytes, ComeBackAtEveryVersion)
{
    for (int32_t version = VersionManager::MIN_SUPPORTED_GAME_VERSION; version <= VersionManager::GAME_VERSION; ++version) {
        const GameState match = MakeFullMatch(version);
        const std::vector<uint8_t> bytes = Bytes(match);
        ByteReader reader(bytes);
        GameState read;
        // The version is read first, as the argument, which leaves the reader at the first field
        // of the match.
        read.Deserialize(reader, SerializationHelpers::ReadVersion(reader));
        EXPECT_EQ(reader.Left(), 0u) << version;
        // Writing the read match again also catches a field that is read wrongly but that
        // FindDifferences does not report.
        EXPECT_EQ(Bytes(read), bytes) << version;

        std::set<std::string> lost, expected;
        for (const Difference& difference : FindDifferences(match, read)) lost.insert(WithoutPlaces(difference.path));
        // Below 60 the relations are missing as a whole, so the field inside them makes no
        // difference of its own. At 70 they are there, and PreviousAttackTurn is expected among
        // the lost.
        for (const auto& [path, since] : LATER_FIELDS)
            if (version < since && !(version < 60 && path == "PlayerStates.relations.PreviousAttackTurn")) expected.insert(path);
        // Both sets must be equal, so a later field that survives fails as well. This needs a full
        // match in which each later field differs from its default.
        EXPECT_EQ(lost, expected) << version;
        // A mistake in one version mostly repeats in the following ones, so the first is enough.
        if (HasFailure()) break;
    }
}

template<class T> size_t SizeOf(const T& record, int32_t version)
{
    ByteWriter writer;
    // Records with their own Serialize use it; the others are written from their list of fields.
    if constexpr (IBinarySerializable<T>)
        record.Serialize(writer, version);
    else
        WriteFields(writer, record, version);
    return writer.Size();
}

TEST_F(MatchBytes, AreAsManyAsTheVersionHas)
{
    PlayerState player;
    // An empty id still counts as an account, so its text is part of the size.
    player.AccountId = Guid();
    GamePlayerSummary line;
    line.QuennoriaId = Guid();
    struct Case {
        const char* name;
        std::function<size_t(int32_t)> sizeAt;
        // Holds a size only for versions where it changes. The player grows by 9 at 60: two empty
        // lists with counts of two bytes, one byte for the killer and four for the turn.
        std::map<int32_t, size_t> sizes; // from this version on
    };
    const std::vector<Case> cases{
        {"player", [&](int32_t v) { return SizeOf(player, v); }, {{51, 96}, {60, 105}, {70, 113}, {86, 115}, {93, 119}}},
        {"settings", [](int32_t v) { return SizeOf(GameSettings(), v); }, {{51, 46}, {70, 62}, {86, 66}}},
        {"tile", [](int32_t v) { return SizeOf(TileData(), v); }, {{51, 30}, {86, 34}, {105, 35}}},
        {"unit", [](int32_t v) { return SizeOf(UnitState(), v); }, {{51, 48}, {87, 50}}},
        {"relation", [](int32_t v) { return SizeOf(DiplomacyRelation(), v); }, {{51, 18}, {81, 22}}},
        {"trigger", [](int32_t v) { return SizeOf(CommandTrigger(), v); }, {{51, 11}, {60, 12}}},
        {"summary", [](int32_t v) { return SizeOf(GameStateSummary(), v); }, {{51, 36}, {70, 37}}},
        {"line of a summary", [&](int32_t v) { return SizeOf(line, v); }, {{51, 51}, {86, 55}}},
        {"match",
         [](int32_t v) { return SerializationHelpers::ToByteArray(GameState(), v).size(); },
         {{51, 82}, {70, 98}, {86, 102}, {98, 103}}},
    };
    // upper_bound finds the first later step, and the one before it is in force. For a tile at
    // version 90 that is the step before 105, so 86 with 34 bytes. The first key must not lie
    // above 51, or there would be no step before it.
    for (const Case& c : cases)
        for (int32_t version = 51; version <= VersionManager::GAME_VERSION; ++version)
            EXPECT_EQ(c.sizeAt(version), std::prev(c.sizes.upper_bound(version))->second) << c.name << " at " << version;
}

// Writes at the fixed version 111, so that the expected bytes stay put when the game version goes
// up.
template<class T> std::string HexOf(const T& record)
{
    ByteWriter writer;
    if constexpr (IBinarySerializable<T>)
        record.Serialize(writer, 111);
    else
        WriteFields(writer, record, 111);
    return ToHex(writer.Bytes());
}

/// Saved matches lie on many disks. Whoever sees this fail has made them unreadable.
TEST_F(MatchBytes, HaveEveryFieldInItsPlace)
{
    GameRules rules;
    rules.TurnLimit = 1, rules.ScoreLimit = 2, rules.PlayerDeathCondition = GameRules::DeathCondition::Units;
    rules.WinByCapital = rules.AllowSpecialTribes = rules.AllowTechSharing = true;
    // Going through FromHex and ToHex takes the spaces out of the expected text.
    EXPECT_EQ(HexOf(rules), ToHex(FromHex("01000000 02000000 01 00 01 00 01 0100")));
    rules.WinByCapital = rules.AllowTechSharing = false;
    rules.WinByExtermination = true;
    // Flags look alike in a single pattern, so this one turns three of them round. The first,
    // fourth and fifth byte after the limits change, and the others must stay.
    EXPECT_EQ(HexOf(rules), ToHex(FromHex("01000000 02000000 00 00 01 01 00 0100")));

    // The numbers differ from each other, so that two fields in swapped places would show. The 2
    // takes one byte, the other numbers four.
    DiplomacyRelation relation{DiplomacyRelationState::War, 1, 2, 3, 4, 5, 6};
    EXPECT_EQ(HexOf(relation), ToHex(FromHex("02 01000000 02 03000000 04000000 05000000 06000000")));
    EXPECT_EQ(HexOf(DiplomacyMessage{DiplomacyMessageType::PeaceRequest, 3}), "0103");
    // The 7 stands second in the struct but last in the bytes.
    EXPECT_EQ(HexOf(CommandTrigger{2, 7, CommandTriggerType::CityLevelUp, {3, 4}}),
              ToHex(FromHex("02 0100 03000000 04000000 07")));

    ImprovementState city;
    city.type = ImprovementData::Type::City, city.level = 2, city.founded = 3, city.xp = 4, city.population = 5;
    city.production = 6, city.baseScore = 7, city.borderSize = 8, city.upgrade = 9, city.connectedToCapitalOfPlayer = 10;
    city.name = "O", city.founder = 11, city.rewards = {CityReward::Park}, city.effects = {ImprovementEffect::robbed};
    // The name has a byte that says it is there, then its length and its letter: 01 01 4F. Rewards
    // and effects each follow a count of two bytes.
    EXPECT_EQ(HexOf(city), ToHex(FromHex("0100 0200 0300 0400 0500 0600 0700 0800 0900 0A 01 014F 0B 0100 0200 0100 0100")));

    UnitState unit;
    unit.id = 1, unit.owner = 2, unit.type = UnitData::Type::Rider, unit.follower = 4, unit.leader = 5;
    unit.coordinates = {6, 7}, unit.home = {8, 9}, unit.health = 10, unit.promotionLevel = 11, unit.xp = 12;
    unit.createdTurn = 13, unit.effects = {UnitEffect::Bubble}, unit.style = 14, unit.direction = GridDirection::E;
    unit.skinType = SkinType::Ninja;
    // The bytes before and after three flags are shared by the checks below, which differ only in
    // the flags.
    const std::string start = "01000000 02 0300 04000000 05000000 06000000 07000000 08000000 09000000 0A00 0B00 0C00";
    const std::string end = "0D00 00 0100 0400 0E00 05 0200";
    EXPECT_EQ(HexOf(unit), ToHex(FromHex(start + "00 00 00" + end)));
    unit.moved = true;
    EXPECT_EQ(HexOf(unit), ToHex(FromHex(start + "01 00 00" + end)));
    // moved and attacked are set one at a time, so that the first byte can be told from the
    // second.
    unit.moved = false, unit.attacked = true;
    EXPECT_EQ(HexOf(unit), ToHex(FromHex(start + "00 01 00" + end)));

    TileData tile;
    tile.coordinates = {1, 2}, tile.terrain = TerrainData::Type::Field, tile.climate = 4, tile.altitude = 5, tile.owner = 6;
    tile.capitalOf = 7, tile.rulingCityCoordinates = {8, 9}, tile.resource.emplace(ResourceData::Type::Crop);
    tile.explorers = {10, 11}, tile.hasRoute = true, tile.skin = SkinType::Ninja, tile.effects = {TileData::EffectType::Swamped};
    // A skin takes four bytes in a tile but only two in a unit. The effects have a count of one
    // byte, and four bytes for each effect.
    EXPECT_EQ(HexOf(tile), ToHex(FromHex("01000000 02000000 0300 0400 0500 06 07 08000000 09000000 01 0200 00 00 02 0A0B 00 01"
                                         "02000000 01 02000000")));

    PlayerState player;
    player.Id = 1, player.UserName = "A", player.AccountId = Guid(), player.startTile = {2, 3};
    player.tribe = TribeData::Type::Ovaro, player.handicap = 4, player.aggressions = {{9, 5}, {8, 6}};
    player.currency = 7, player.score = 8, player.endScore = 9, player.cities = 10,
    player.availableTech = {TechData::Type::Roads};
    player.knownPlayers = {11}, player.tasks.push_back(std::make_unique<KillerTask>(3)), player.tasks[0]->IsStarted = true;
    player.kills = 12, player.casualities = 13, player.wipeOuts = 14, player.color = 15,
    player.tribeMix = TribeData::Type::Vazorav;
    player.builtUniqueImprovements = {ImprovementData::Type::Monument1}, player.killerId = 16, player.killedTurn = 17;
    player.resignedAtCommandIndex = 18, player.wipedAtCommandIndex = 19, player.skinType = SkinType::Ninja,
    player.resignedTurn = 20;
    const std::string account = Guid().ToString();
    // The account is saved as text, 0x24 or 36 characters long. The aggressions keep the order
    // they were put in, 9 before 8, so sorting them would change the bytes.
    EXPECT_EQ(HexOf(player),
              ToHex(FromHex("01 0141 24" + ToHex(std::vector<uint8_t>(account.begin(), account.end())) +
                            "00 02000000 03000000 0200 00 04000000 0200 09 05000000 08 06000000 07000000 08000000 09000000 0A00"
                            "0100 0400 0100 0B 0100 0500 01 00 03000000 0C000000 0D000000 0E000000 0F000000 10 0100 1700"
                            "0000 0000 10 11000000 12000000 13000000 0200 14000000")));
}

TEST_F(MatchBytes, AreRefusedWhenTheyMakeNoSense)
{
    GameState match = MakeFullMatch();
    LogRecorder log(Logger::LoggingLevel::Warning);
    // Expects exactly one line in the log, with the reason in it, so a match refused for another
    // reason does not pass.
    const auto isRefused = [&](const char* why) {
        log.lines.clear();
        EXPECT_FALSE(Read(Bytes(match))) << why;
        EXPECT_THAT(log.lines, ElementsAre(HasSubstr(why)));
    };
    match.CurrentPlayerIndex = 3;
    isRefused("nobody's turn");
    match.CurrentPlayerIndex = 2;
    // Reading works again here, which proves that index 3 alone was the cause, and leaves the
    // match whole for the next case.
    EXPECT_TRUE(Read(Bytes(match)));

    match.Map.tiles[5].coordinates.x = 2;
    isRefused("wrong place");
    match.Map.tiles[5].coordinates.x = 1;

    // Moves one unit deeper with each call of nest, so that the calls add up: eight passengers
    // inside one another are read, and the ninth is refused.
    UnitState* innermost = match.Map.tiles[0].unit.TryGet();
    const auto nest = [&](int count) {
        for (; count > 0; --count) innermost = &innermost->passengerUnit.emplace();
    };
    nest(8);
    EXPECT_TRUE(Read(Bytes(match)));
    nest(1);
    isRefused("inside one another");
    // Takes the whole chain off again, so that the last case fails for its own reason. innermost
    // no longer belongs to the match from here on, so nest must not be called again.
    match.Map.tiles[0].unit->passengerUnit = {};

    // The map now claims 65535 * 65535 tiles, over four billion, while only those of the small map
    // are written.
    match.Map.width = match.Map.height = 65535;
    isRefused("larger than its bytes");
}

TEST_F(MatchBytes, HoldAsManyCommandsAsTheirCountCanSay)
{
    GameState match;
    match.Version = VersionManager::GAME_VERSION;
    // The stack holds one shared command 65535 times, the most that a count of two bytes can say.
    match.CommandStack.assign(65535, std::make_shared<EndTurnCommand>(1));
    EXPECT_EQ(Read(Bytes(match))->CommandStack.size(), 65535u);
    match.CommandStack.push_back(match.CommandStack[0]);
    // 65536 would wrap round to 0, so writing must throw rather than save a match without its
    // commands.
    EXPECT_ANY_THROW(Bytes(match));
}

TEST_F(MatchBytes, NeedTheRulesOfTheirVersion)
{
    const std::vector<uint8_t> bytes = Bytes(MakeFullMatch());
    struct NoRules : IQuennoriaDataProvider {
        std::optional<std::string> LoadGameLogicData(int32_t) override { return {}; }
        std::optional<std::string> LoadAvatarData(int32_t) override { return {}; }
    } noRules;
    LogRecorder log(Logger::LoggingLevel::Warning);
    // versions that were asked for before stay for the whole run, so this takes one that nobody has
    std::vector<uint8_t> old = SerializationHelpers::ToByteArray(MakeFullMatch(), 8);
    // Only what reading logs is to count, not what making and writing the old match may have
    // logged.
    log.lines.clear();
    QuennoriaDataManager::provider = &noRules;
    EXPECT_FALSE(Read(old));
    // Puts the usual provider back before noRules goes out of scope; the pointer would otherwise
    // outlive it and disturb the tests that follow.
    SmallWorld::Install();
    EXPECT_THAT(log.lines, testing::Contains(HasSubstr("Failed to deserialize with error")).Times(1));
}

TEST_F(MatchBytes, BringSomeThingsBackInAnotherForm)
{
    GameState match = MakeFullMatch();
    PlayerState& player = *match.TryGetPlayer(1);
    player.color = -1;
    match.Settings.SetBaseGameMode(GameMode::Perfection);
    match.Settings.mapSize = 0;
    // A copy is therefore not always equal field by field: the color -1 becomes that of the tribe
    // and skin, and the map size 0 becomes 16.
    const GameState read = match.Copy();
    EXPECT_EQ(read.TryGetPlayer(1)->color, data.GetTribeColor(TribeData::Type::Ovaro, SkinType::Scholar));
    EXPECT_EQ(read.Settings.mapSize, 16);

    // A player without an account can be written, but the match is then refused on reading.
    player.AccountId.reset();
    EXPECT_FALSE(Read(Bytes(match)));
}

TEST_F(MatchBytes, HaveADigestOfWhatCounts)
{
    const GameState match = MakeFullMatch();
    const uint64_t digest = StateDigest(match);
    EXPECT_EQ(StateDigest(match.Copy()), digest);

    // A change counts unless its line ends with false.
    struct Case {
        const char* what;
        std::function<void(GameState&)> change;
        bool counts = true;
    };
    // The commands, the settings and entries for a player 9 must leave the digest alone. Naming
    // relations[9] is enough to add an empty relation, so a mere lookup would otherwise make two
    // equal matches look different.
    for (const Case& c : std::vector<Case>{
             {"a unit's health", [](GameState& s) { --s.Map.tiles[0].unit->health; }},
             {"an explorer", [](GameState& s) { s.Map.tiles[7].SetExplored(77, true); }},
             {"a name", [](GameState& s) { s.Map.tiles[0].improvement->name = "Oba"; }},
             {"a waiting decision", [](GameState& s) { s.pendingCommandTriggers.pop_back(); }},
             {"a waiting action", [](GameState& s) { s.ActionStack.pop_back(); }},
             {"peace", [](GameState& s) { s.PlayerStates[1].relations[uint8_t(1)].State = DiplomacyRelationState::Peace; }},
             {"how far the commands are", [](GameState& s) { ++s.CurrentCommand; }},
             {"the commands themselves", [](GameState& s) { s.CommandStack.clear(); }, false},
             {"the settings", [](GameState& s) { s.Settings.gameName = "North"; }, false},
             {"relations and aggressions that a question leaves",
              [](GameState& s) { s.PlayerStates[1].relations[uint8_t(9)], s.PlayerStates[1].aggressions[uint8_t(9)] = 1; },
              false},
         }) {
        // Each change gets a fresh copy, so that the changes do not add up.
        GameState changed = match.Copy();
        c.change(changed);
        // Fails both when a change that counts is missed and when one that does not count alters
        // the digest.
        EXPECT_EQ(StateDigest(changed) != digest, c.counts) << c.what;
    }
}

TEST(Summary, IsReadPastWhatIsNew)
{
    GameStateSummary summary;
    summary.GameName = "Far";
    summary.PlayerSummaries.resize(2);
    for (GamePlayerSummary& line : summary.PlayerSummaries) line.QuennoriaId = Guid();
    summary.PlayerSummaries[1].UserName = "Zoe";
    summary.IsAutoSkipEnabled = true;
    std::vector<uint8_t> bytes = SerializationHelpers::ToByteArray(summary, VersionManager::GAME_VERSION);
    // The length leaves out the four bytes of the version and the four of the length itself.
    const size_t length = bytes.size() - 8;
    const auto readWithLength = [&](int64_t blockLength) {
        const auto written = static_cast<int32_t>(blockLength);
        // Overwrites bytes 4 to 7, the length right after the version, and leaves the rest as it
        // was.
        std::memcpy(&bytes[4], &written, 4);
        return SerializationHelpers::FromByteArray<GameStateSummary>(bytes);
    };
    ASSERT_TRUE(readWithLength(length));
    EXPECT_TRUE(HaveEqualFields(*readWithLength(length), summary));
    EXPECT_FALSE(readWithLength(-1));
    // One byte too few cuts off the last field, and one too many promises more than there is; both
    // are refused.
    EXPECT_FALSE(readWithLength(length - 1));
    EXPECT_FALSE(readWithLength(length + 1));
    // Stands for fields of a later version: 20 more bytes, included in the length, are skipped and
    // the known fields come back unchanged.
    bytes.resize(bytes.size() + 20);
    EXPECT_TRUE(HaveEqualFields(*readWithLength(length + 20), summary));
}

} // namespace match_bytes_test
