/*
 * Plays a match forward without showing it and stores the serialized state once per turn, with the
 * number of commands run so far. A seek asks for the latest turn before its target command, then
 * for that turn's bytes and command index, and runs the rest from there.
 */
#include "client/session/replay/KeyFrameCache.h"

#include "base/Token.h"
#include "logic/commands/CommandTriggerUtils.h"
#include "logic/engine/ActionManagerUtils.h"
#include "logic/engine/CommandBase.h"
#include "logic/model/GameState.h"
#include "logic/model/bytes/Serialization.h"

KeyFrameCache KeyFrameCache::OfWholeMatch(GameState& state, const std::stop_token& stop)
{
    KeyFrameCache cache;
    const size_t count = std::min<size_t>(state.CommandStack.size(), std::numeric_limits<uint16_t>::max());
    try {
        while (state.CurrentCommand < count && !stop.stop_requested()) {
            // Waiting actions are worked off one per round, so a command runs only once none is
            // left.
            if (ActionManagerUtils::SimulateAction(state) || CommandTriggerUtils::DropUnanswerableTrigger(state)) continue;
            cache.updateCurrentKeyFrame(state);
            // The index moves on before the command runs, while the key frame above was taken
            // before it moved.
            state.CommandStack[state.CurrentCommand++]->Execute(state);
        }
    } catch (const std::exception& error) { // the player hears of it when the replay gets there
        Log::Verbose("Key frames end at command {0}: {1}", state.CurrentCommand, error);
    }
    return cache;
}

void KeyFrameCache::updateCurrentKeyFrame(GameState& state)
{
    const auto turn = static_cast<int32_t>(state.CurrentTurn);
    if (turn < 0 || !state.ActionStack.empty() || keyFrames.contains(turn)) return;

    auto commands = std::exchange(state.CommandStack, {});
    // Puts the commands back on every way out, even when serializing throws.
    const Token giveBack([&] { state.CommandStack = std::move(commands); });
    std::vector<uint8_t> bytes = SerializationHelpers::ToByteArray(state, state.Version);
    bytes.shrink_to_fit();
    totalSize += bytes.size();
    Log::Verbose("Created key frame for turn {0}: {1} kB, {2} kB in all", turn, static_cast<double>(bytes.size()) / 1000,
                 static_cast<double>(totalSize) / 1000);
    keyFrames[turn] = {std::move(bytes), state.CurrentCommand};
}

int32_t KeyFrameCache::GetCachedTurnBeforeCommand(int32_t command) const
{
    const auto before = std::find_if(keyFrames.rbegin(), keyFrames.rend(), [=](const auto& each) {
        // With key frames at commands 0, 4 and 9 for turns 0, 1 and 2, command 9 yields turn 1. A
        // frame at command 0 is passed over, so command 4 yields -1.
        return each.second.commandIndex > 0 && each.second.commandIndex < command;
    });
    return before == keyFrames.rend() ? -1 : before->first;
}

std::span<const uint8_t> KeyFrameCache::GetKeyFrameAtTurn(int32_t turn) const
{
    const auto found = keyFrames.find(turn);
    return found == keyFrames.end() ? std::span<const uint8_t>() : found->second.bytes;
}

int32_t KeyFrameCache::GetCommandIndexAtTurn(int32_t turn) const
{
    const auto found = keyFrames.find(turn);
    return found == keyFrames.end() ? 0 : found->second.commandIndex;
}
