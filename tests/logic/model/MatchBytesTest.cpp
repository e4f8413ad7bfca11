#include "tests/support/FullMatch.h"

#include "logic/model/GameStateSummary.h"
#include "logic/model/StateDigest.h"
#include "tests/support/LogRecorder.h"

#include <set>

namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;

std::vector<uint8_t> Bytes(const GameState& match) { return SerializationHelpers::ToByteArray(match, match.Version); }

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
        read.Deserialize(reader, SerializationHelpers::ReadVersion(reader));
        EXPECT_EQ(reader.Left(), 0u) << version;
        EXPECT_EQ(Bytes(read), bytes) << version;

        std::set<std::string> lost, expected;
        for (const Difference& difference : FindDifferences(match, read)) lost.insert(WithoutPlaces(difference.path));
        for (const auto& [path, since] : LATER_FIELDS)
            if (version < since && !(version < 60 && path == "PlayerStates.relations.PreviousAttackTurn")) expected.insert(path);
        EXPECT_EQ(lost, expected) << version;
        if (HasFailure()) break;
    }
}

template<class T> size_t SizeOf(const T& record, int32_t version)
{
    ByteWriter writer;
    if constexpr (IBinarySerializable<T>)
        record.Serialize(writer, version);
    else
        WriteFields(writer, record, version);
    return writer.Size();
}

TEST_F(MatchBytes, AreAsManyAsTheVersionHas)
{
    PlayerState player;
    player.AccountId = Guid();
    GamePlayerSummary line;
    line.QuennoriaId = Guid();
    struct Case {
        const char* name;
        std::function<size_t(int32_t)> sizeAt;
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
    for (const Case& c : cases)
        for (int32_t version = 51; version <= 111; ++version)
            EXPECT_EQ(c.sizeAt(version), std::prev(c.sizes.upper_bound(version))->second) << c.name << " at " << version;
}

TEST_F(MatchBytes, AreRefusedWhenTheyMakeNoSense)
{
    GameState match = MakeFullMatch();
    LogRecorder log(Logger::LoggingLevel::Warning);
    const auto isRefused = [&](const char* why) {
        log.lines.clear();
        EXPECT_FALSE(Read(Bytes(match))) << why;
        EXPECT_THAT(log.lines, ElementsAre(HasSubstr(why)));
    };
    match.CurrentPlayerIndex = 3;
    isRefused("nobody's turn");
    match.CurrentPlayerIndex = 2;
    EXPECT_TRUE(Read(Bytes(match)));

    match.Map.tiles[5].coordinates.x = 2;
    isRefused("wrong place");
    match.Map.tiles[5].coordinates.x = 1;

    UnitState* innermost = match.Map.tiles[0].unit.TryGet();
    const auto nest = [&](int count) {
        for (; count > 0; --count) innermost = &innermost->passengerUnit.emplace();
    };
    nest(8);
    EXPECT_TRUE(Read(Bytes(match)));
    nest(1);
    isRefused("inside one another");
    match.Map.tiles[0].unit->passengerUnit = {};

    match.Map.width = match.Map.height = 65535;
    isRefused("larger than its bytes");
}

TEST_F(MatchBytes, HoldAsManyCommandsAsTheirCountCanSay)
{
    GameState match;
    match.Version = 111;
    match.CommandStack.assign(65535, std::make_shared<EndTurnCommand>(1));
    EXPECT_EQ(Read(Bytes(match))->CommandStack.size(), 65535u);
    match.CommandStack.push_back(match.CommandStack[0]);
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
    log.lines.clear();
    QuennoriaDataManager::provider = &noRules;
    EXPECT_FALSE(Read(old));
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
    const GameState read = match.Copy();
    EXPECT_EQ(read.TryGetPlayer(1)->color, data.GetTribeColor(TribeData::Type::Ovaro, SkinType::Scholar));
    EXPECT_EQ(read.Settings.mapSize, 16);

    player.AccountId.reset();
    EXPECT_FALSE(Read(Bytes(match)));
}

TEST_F(MatchBytes, HaveADigestOfWhatCounts)
{
    const GameState match = MakeFullMatch();
    const uint64_t digest = StateDigest(match);
    EXPECT_EQ(StateDigest(match.Copy()), digest);

    struct Case {
        const char* what;
        std::function<void(GameState&)> change;
        bool counts = true;
    };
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
        GameState changed = match.Copy();
        c.change(changed);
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
    std::vector<uint8_t> bytes = SerializationHelpers::ToByteArray(summary, 111);
    const size_t length = bytes.size() - 8;
    const auto readWithLength = [&](int64_t blockLength) {
        const auto written = static_cast<int32_t>(blockLength);
        std::memcpy(&bytes[4], &written, 4);
        return SerializationHelpers::FromByteArray<GameStateSummary>(bytes);
    };
    ASSERT_TRUE(readWithLength(length));
    EXPECT_TRUE(HaveEqualFields(*readWithLength(length), summary));
    EXPECT_FALSE(readWithLength(-1));
    EXPECT_FALSE(readWithLength(length - 1));
    EXPECT_FALSE(readWithLength(length + 1));
    bytes.resize(bytes.size() + 20);
    EXPECT_TRUE(HaveEqualFields(*readWithLength(length + 20), summary));
}

} // namespace
