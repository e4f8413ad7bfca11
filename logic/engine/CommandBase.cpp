/*
 * Takes a command through its check, its closing actions and its way to bytes and back. IsValid
 * asks the virtual Validate, so a class that overrides Validate changes both forms of IsValid.
 * ToByteArray and FromByteArray are a pair and must keep the same order: the version first, then
 * what GameState writes for the command.
 */
#include "logic/engine/CommandBase.h"

#include "base/Text.h"
#include "logic/model/GameState.h"
#include "logic/turns/EndCommandAction.h"
#include "logic/turns/RunDeferredAction.h"

std::string CommandBase::Id() const { return ToLowerAscii(EnumText(GetCommandType())); }

bool CommandBase::IsValid(const GameState& gameState, std::string_view& validationError) const
{
    const CommandError error = Validate(gameState);
    // A refusal may carry an empty text too, so callers must go by the returned bool.
    validationError = error.value_or("");
    return !error;
}

CommandError CommandBase::Validate(const GameState& gameState) const
{
    if (gameState.CurrentPlayer() != PlayerId) return VALIDATION_ERROR_PLAYER_MISMATCH;
    if (gameState.TryGetPendingCommandTrigger(PlayerId)) return VALIDATION_ERROR_COMMAND_TRIGGER_EXISTS;
    return {};
}

void CommandBase::Execute(GameState& gameState) const
{
    // Pushed first so that it runs last, after RunDeferredAction where the version adds that.
    PushAction<EndCommandAction>(gameState, PlayerId, GetCommandType());
    // Since then routes are found once, at the end of a command.
    if (gameState.Version >= VersionManager::SKIN_PACK_3_VERSION_2) PushAction<RunDeferredAction>(gameState, PlayerId);
}

std::vector<uint8_t> CommandBase::ToByteArray(const CommandBase& command, int32_t version)
{
    ByteWriter writer;
    writer.Write<int32_t>(version);
    GameState::SerializeCommand(command, writer, version);
    return std::move(writer.Bytes());
}

std::shared_ptr<CommandBase> CommandBase::FromByteArray(std::span<const uint8_t> bytes, int32_t* version)
{
    ByteReader reader(bytes);
    // Must come first, because the command behind it is read by this version.
    const int32_t read = SerializationHelpers::ReadVersion(reader);
    if (version) *version = read;
    return GameState::DeserializeCommand(reader, read);
}
