/*
 * Ties each command code to one class, and uses that link to name, describe, make, write and read
 * commands without a switch in every place. CommandBase methods look up their entry by
 * GetCommandType, while GameState looks it up by a code it is given or has just read. In the bytes
 * a command is its code followed by its body, and a whole stack is a version, a count and then the
 * commands. Reader and writer must keep to this same order, since nothing in the stream marks
 * where a field begins.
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
#include "logic/engine/ClassRegistry.h"
#include "logic/match/EndMatchCommand.h"
#include "logic/match/ResignCommand.h"
#include "logic/match/StartMatchCommand.h"
#include "logic/model/GameState.h"
#include "logic/turns/EndTurnCommand.h"

/// Every class of commands with the code that it has in the bytes. The codes None, SelectTribe and Harvest have none.
static constexpr ClassRegistry<CommandBase, CommandType, 38> COMMANDS({
    {CommandType::Build, EntryOf<CommandBase, BuildCommand>()},
    {CommandType::Attack, EntryOf<CommandBase, AttackCommand>()},
    {CommandType::Recover, EntryOf<CommandBase, RecoverCommand>()},
    {CommandType::HealOthers, EntryOf<CommandBase, HealOthersCommand>()},
    {CommandType::Train, EntryOf<CommandBase, TrainCommand>()},
    {CommandType::Move, EntryOf<CommandBase, MoveCommand>()},
    {CommandType::Capture, EntryOf<CommandBase, CaptureCommand>()},
    {CommandType::Research, EntryOf<CommandBase, ResearchCommand>()},
    {CommandType::Destroy, EntryOf<CommandBase, DestroyCommand>()},
    {CommandType::Disband, EntryOf<CommandBase, DisbandCommand>()},
    {CommandType::CityReward, EntryOf<CommandBase, CityRewardCommand>()},
    {CommandType::Promote, EntryOf<CommandBase, PromoteCommand>()},
    {CommandType::ExamineRuins, EntryOf<CommandBase, ExamineRuinsCommand>()},
    {CommandType::EndTurn, EntryOf<CommandBase, EndTurnCommand>()},
    {CommandType::Upgrade, EntryOf<CommandBase, UpgradeCommand>()},
    {CommandType::FreezeArea, EntryOf<CommandBase, FreezeAreaCommand>()},
    {CommandType::BreakIce, EntryOf<CommandBase, BreakIceCommand>()},
    {CommandType::StartMatch, EntryOf<CommandBase, StartMatchCommand>()},
    {CommandType::Stay, EntryOf<CommandBase, StayCommand>()},
    {CommandType::EndMatch, EntryOf<CommandBase, EndMatchCommand>()},
    {CommandType::Explode, EntryOf<CommandBase, ExplodeCommand>()},
    {CommandType::Boost, EntryOf<CommandBase, BoostCommand>()},
    {CommandType::Decompose, EntryOf<CommandBase, DecomposeCommand>()},
    {CommandType::PeaceTreaty, EntryOf<CommandBase, PeaceTreatyCommand>()},
    {CommandType::PeaceRequestResponse, EntryOf<CommandBase, PeaceRequestResponseCommand>()},
    {CommandType::BreakPeace, EntryOf<CommandBase, BreakPeaceCommand>()},
    {CommandType::EstablishEmbassy, EntryOf<CommandBase, EstablishEmbassyCommand>()},
    {CommandType::Hide, EntryOf<CommandBase, HideCommand>()},
    {CommandType::Resign, EntryOf<CommandBase, ResignCommand>()},
    {CommandType::Disembark, EntryOf<CommandBase, DisembarkCommand>()},
    {CommandType::Flood, EntryOf<CommandBase, FloodCommand>()},
});

// The one way into the table for all the functions below, so a code without an entry fails here
// with the same message whether it came from an object or from bytes. The reference points into
// the static table and stays good for the whole run.
static const ClassEntry<CommandBase>& EntryFor(CommandType type)
{
    // Find gives null for a code with no entry, for example Harvest (23), and the lookup then
    // falls through to the throw.
    if (const ClassEntry<CommandBase>* entry = COMMANDS.Find(type)) return *entry;
    throw DerevuvoException(Format("Command type {0} is not implemented", type));
}

// The name comes from the table entry and not from the object, so a class must be listed there
// before it can be named or described.
std::string_view CommandBase::ClassName() const { return EntryFor(GetCommandType()).name; }
const Description& CommandBase::GetDescription() const { return EntryFor(GetCommandType()).describe(); }

// Writes the body alone, without the code. Use GameState::SerializeCommand when the reader has to
// find out the class by itself.
void CommandBase::Serialize(ByteWriter& writer, int32_t version) const
{
    EntryFor(GetCommandType()).write(writer, *this, version);
}

// Fills an object that already exists; its own GetCommandType picks the reader, so the object must
// be of the class whose body comes next.
void CommandBase::Deserialize(ByteReader& reader, int32_t version) { EntryFor(GetCommandType()).read(reader, *this, version); }

// Makes a command of the class listed for the code, with its fields still to be filled. The entry
// must make a class whose GetCommandType returns that same code, or the later Deserialize would
// pick another entry.
std::shared_ptr<CommandBase> GameState::GetCommand(CommandType type) { return EntryFor(type).make(); }

void GameState::SerializeCommand(const CommandBase& command, ByteWriter& writer, int32_t version)
{
    // The code goes first as two bytes, since the reader must know the class before it can read
    // the body. A MoveCommand, for example, starts with 6.
    writer.Write<uint16_t>(static_cast<uint16_t>(command.GetCommandType()));
    command.Serialize(writer, version);
}

std::shared_ptr<CommandBase> GameState::DeserializeCommand(ByteReader& reader, int32_t version)
{
    // A code without an entry, such as 12, throws here, before any of the body is read.
    std::shared_ptr<CommandBase> command = GetCommand(static_cast<CommandType>(reader.Read<uint16_t>()));
    command->Deserialize(reader, version);
    return command;
}

// Packs the stack so that LoadCommandStack can take it back. With two commands the bytes hold the
// version, the count 2, then code and body twice.
std::vector<uint8_t> GameState::GetCommandStack() const
{
    ByteWriter writer;
    // The version leads because the bodies are written by it, and the reader needs it before the
    // first command.
    writer.Write<int32_t>(Version);
    writer.WriteCount<int32_t>(CommandStack.size());
    for (const std::shared_ptr<CommandBase>& command : CommandStack) SerializeCommand(*command, writer, Version);
    // The writer ends with this call, so its buffer can be given away.
    return std::move(writer.Bytes());
}

// Replaces the stack with the commands in the bytes. They are read by the version found there and
// not by this state's Version, which stays as it was.
void GameState::LoadCommandStack(std::span<const uint8_t> bytes)
{
    ByteReader reader(bytes);
    const int32_t version = SerializationHelpers::ReadVersion(reader);
    // Cleared only once the version has been read, so a throw before this point leaves the old
    // commands in place, while a later one leaves those read so far.
    CommandStack.clear();
    for (size_t left = reader.ReadCount<int32_t>(3); left > 0; --left)
        CommandStack.push_back(DeserializeCommand(reader, version));
}
