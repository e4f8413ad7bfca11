/*
 * Holds the byte form of commands to a table that pairs a command with its hex bytes and its text.
 * One test writes each entry, compares it, reads it back and compares again; another gives the
 * reader input that it must refuse; the last packs the whole table into one history and loads that
 * into a second state. Because the bytes are spelled out, a change of format shows up even when
 * writing and reading still agree with each other.
 */
#include "logic/commands/AttackCommand.h"
#include "logic/commands/BuildCommand.h"
#include "logic/commands/CaptureCommand.h"
#include "logic/commands/CityRewardCommand.h"
#include "logic/commands/DecomposeCommand.h"
#include "logic/commands/DestroyCommand.h"
#include "logic/commands/ExamineRuinsCommand.h"
#include "logic/commands/MoveCommand.h"
#include "logic/commands/ResearchCommand.h"
#include "logic/commands/TrainCommand.h"
#include "logic/commands/UnitCommand.h"
#include "logic/commands/UpgradeCommand.h"
#include "logic/diplomacy/BreakPeaceCommand.h"
#include "logic/diplomacy/EstablishEmbassyCommand.h"
#include "logic/diplomacy/PeaceRequestResponseCommand.h"
#include "logic/diplomacy/PeaceTreatyCommand.h"
#include "logic/match/EndMatchCommand.h"
#include "logic/match/ResignCommand.h"
#include "logic/match/StartMatchCommand.h"
#include "logic/model/GameState.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/support/Hex.h"

#include <gtest/gtest.h>

namespace command_bytes_test {

// The four numbers differ, so coordinates written in the wrong order show up in the bytes.
constexpr WorldCoordinates HERE{2, 3}, THERE{4, 5};
constexpr uint8_t ME = 1, YOU = 2;

// Sets the two fields that turn up in the bytes of AttackCommand and MoveCommand: the id as
// 07000000, the coordinates as their origin.
UnitState Unit()
{
    UnitState unit;
    unit.id = 7;
    unit.coordinates = HERE;
    return unit;
}

// The version is kept apart from the bytes because the test compares it by itself, and it is a
// field so that an entry can ask for an older format.
struct Case {
    std::shared_ptr<CommandBase> command;
    std::string_view bytes; // behind the version: the code, the player, the fields
    std::string_view text;
    int32_t version = VersionManager::GAME_VERSION;
};
// Puts player 1 in front: Make<TrainCommand>(Rider, HERE) builds TrainCommand(1, Rider, HERE).
template<class C, class... A> std::shared_ptr<CommandBase> Make(A&&... arguments)
{
    return std::make_shared<C>(ME, arguments...);
}

// Numbers are little-endian: a code has two bytes, the player one, a coordinate four. So "0500 01
// 0300 02000000 03000000" is code 5, player 1, type 3, at (2,3). The order of fields is up to the
// class: AttackCommand has the unit's id first, MoveCommand has it last, and CityRewardCommand
// puts the reward behind the coordinates. ResignCommand stands here twice, since version 92 leaves
// out the kicker and the flag, which then read back as 0 and False.
const Case CASES[] = {
    {Make<BuildCommand>(ImprovementData::Type::Farm, HERE), "0100 01 0500 02000000 03000000",
     "BuildCommand (PlayerId: 1, Type: Farm, Coordinates: (2,3))"},
    {Make<AttackCommand>(Unit(), THERE), "0200 01 07000000 02000000 03000000 04000000 05000000",
     "AttackCommand (PlayerId: 1, UnitId: 7, Origin: (2,3), Target (4,5))"},
    {Make<RecoverCommand>(HERE), "0300 01 02000000 03000000", "RecoverCommand"},
    {Make<HealOthersCommand>(HERE), "0400 01 02000000 03000000", "HealOthersCommand"},
    {Make<TrainCommand>(UnitData::Type::Rider, HERE), "0500 01 0300 02000000 03000000",
     "TrainCommand (PlayerId: 1, Type: Rider, Coordinates (2,3))"},
    {Make<MoveCommand>(Unit(), THERE), "0600 01 02000000 03000000 04000000 05000000 07000000",
     "MoveCommand (PlayerId: 1, UnitId: 7, From: (2,3), To (4,5))"},
    {Make<CaptureCommand>(7u, HERE), "0700 01 07000000 02000000 03000000",
     "CaptureCommand (PlayerId: 1, UnitId: 7, Coordinates: (2,3))"},
    {Make<ResearchCommand>(TechData::Type::Trade), "0800 01 0500", "ResearchCommand (PlayerId: 1, Type: Trade)"},
    {Make<DestroyCommand>(HERE), "0900 01 02000000 03000000", "DestroyCommand"},
    {Make<DisbandCommand>(HERE), "0A00 01 02000000 03000000", "DisbandCommand"},
    {Make<CityRewardCommand>(CityReward::PopulationGrowth, HERE), "0B00 01 02000000 03000000 0800",
     "CityRewardCommand (PlayerId: 1, Reward: PopulationGrowth, Coordinates: (2,3))"},
    {Make<PromoteCommand>(HERE), "0D00 01 02000000 03000000", "PromoteCommand"},
    {Make<ExamineRuinsCommand>(HERE), "0E00 01 02000000 03000000", "ExamineRuinsCommand (PlayerId: 1, Coordinates: (2,3))"},
    {Make<EndTurnCommand>(), "0F00 01", "EndTurnCommand (PlayerId: 1)"},
    {Make<UpgradeCommand>(UnitData::Type::Knight, HERE), "1000 01 0400 02000000 03000000",
     "UpgradeCommand (PlayerId: 1, Type: Knight, Coordinates (2,3))"},
    {Make<FreezeAreaCommand>(HERE), "1100 01 02000000 03000000", "FreezeAreaCommand (PlayerId: 1, Coordinates: (2,3))"},
    {Make<BreakIceCommand>(HERE), "1200 01 02000000 03000000", "BreakIceCommand"},
    {Make<StartMatchCommand>(), "1400 01", "StartMatchCommand"},
    {Make<StayCommand>(HERE), "1500 01 02000000 03000000", "StayCommand"},
    {Make<EndMatchCommand>(), "1600 01", "EndMatchCommand"},
    {Make<ExplodeCommand>(HERE), "1800 01 02000000 03000000", "ExplodeCommand (PlayerId: 1, Coordinates: (2,3))"},
    {Make<BoostCommand>(HERE), "1900 01 02000000 03000000", "BoostCommand (PlayerId: 1, Coordinates: (2,3))"},
    {Make<DecomposeCommand>(HERE), "1A00 01 02000000 03000000", "DecomposeCommand"},
    {Make<PeaceTreatyCommand>(YOU, HERE), "1B00 01 02000000 03000000 02", "PeaceTreatyCommand"},
    {Make<PeaceRequestResponseCommand>(YOU, true), "1C00 01 02 01", "PeaceRequestResponseCommand"},
    {Make<BreakPeaceCommand>(YOU, HERE), "1D00 01 02000000 03000000 02", "BreakPeaceCommand"},
    {Make<EstablishEmbassyCommand>(YOU, HERE), "1E00 01 02000000 03000000 02", "EstablishEmbassyCommand"},
    {Make<HideCommand>(HERE), "2100 01 02000000 03000000", "HideCommand (PlayerId: 1, Coordinates (2,3))"},
    {Make<ResignCommand>(YOU, ME, true), "2300 01 02 01 01",
     "ResignCommand (PlayerId: 1, ResignedPlayerId 2, KickerPlayerId 1, WasKicked True)"},
    {Make<ResignCommand>(YOU), "2300 01 02", "ResignCommand (PlayerId: 1, ResignedPlayerId 2, KickerPlayerId 0, WasKicked False)",
     92},
    {Make<DisembarkCommand>(HERE), "2400 01 02000000 03000000", "DisembarkCommand"},
    {Make<FloodCommand>(HERE), "2500 01 02000000 03000000", "FloodCommand (PlayerId: 1, Coordinates: (2,3))"},
};

TEST(CommandBytes, HoldEveryCommand)
{
    for (const Case& expected : CASES) {
        EXPECT_EQ(expected.command->ToString(), expected.text);
        std::vector<uint8_t> bytes = CommandBase::ToByteArray(*expected.command, expected.version);
        ByteReader reader(bytes);
        EXPECT_EQ(reader.Read<int32_t>(), expected.version);
        // The expected side goes through FromHex and ToHex, so the spaces in the table do not
        // matter.
        EXPECT_EQ(ToHex(reader.ReadBytes(reader.Left())), ToHex(FromHex(expected.bytes))) << expected.text;

        bytes.push_back(0xFF); // whatever follows is somebody else's
        // Starts at 0 so that a version which the reader never sets would fail the check below.
        int32_t version = 0;
        const std::shared_ptr<CommandBase> read = CommandBase::FromByteArray(bytes, &version);
        EXPECT_EQ(version, expected.version);
        // The text alone is not enough: RecoverCommand, for one, prints just its name, so a wrong
        // coordinate would go unnoticed there.
        EXPECT_TRUE(AreEqual(read->GetDescription(), read.get(), expected.command.get())) << read->ToString();
        EXPECT_EQ(read->ToString(), expected.text);
    }
}

// There are two kinds of refusal. Bytes that end too early give a ReadError, while complete bytes
// with a code that has no class, here 0x13 or 19, give a DerevuvoException. The leading 6F000000
// is version 111.
TEST(CommandBytes, RefuseWhatIsNoCommand)
{
    const auto read = [](std::string_view hex) { return CommandBase::FromByteArray(FromHex(hex)); };
    EXPECT_THROW(read(""), ReadError);
    EXPECT_THROW(read("6F000000 0F00"), ReadError);            // no player
    EXPECT_THROW(read("6F000000 1300 01"), DerevuvoException); // a code without a class
    EXPECT_EQ(read("6F000000 0F00 02")->PlayerId, 2);
}

TEST(CommandBytes, KeepTheHistoryOfAMatch)
{
    GameState state;
    state.Version = 111;
    // An empty history still has eight bytes: the version, 111 or 0x6F, and a count of 0.
    EXPECT_EQ(ToHex(state.GetCommandStack()), ToHex(FromHex("6F000000 00000000")));
    for (const Case& expected : CASES) state.CommandStack.push_back(expected.command);
    const std::vector<uint8_t> history = state.GetCommandStack();

    GameState other;
    // Loading replaces the list but must leave this position alone, so it gets a value other than
    // 0 to be recognized by.
    other.CurrentCommand = 3;
    other.LoadCommandStack(history);
    EXPECT_EQ(other.CurrentCommand, 3);
    // Has to stop the test when it fails, since back() on an empty list is undefined.
    ASSERT_EQ(other.CommandStack.size(), std::size(CASES));
    // A command that read one byte too few or too many would shift those behind it, so the last
    // one tells the most.
    EXPECT_EQ(other.CommandStack.back()->ToString(), CASES[std::size(CASES) - 1].text);

    // A count that the bytes cannot hold fails before anything is reserved.
    EXPECT_THROW(other.LoadCommandStack(FromHex("6F000000 FFFFFF7F 0F00 01")), ReadError);
}

} // namespace command_bytes_test
