/*
 * Lays the commands of a match out along a line and translates between command, turn and position.
 * The constructor makes one pass, in which the players' commands get slots and nature's do not,
 * and groups the slots into segments by player and into turns. Turns and slots thus come out in
 * ascending order, which the binary searches below depend on. The jumps walk over the slots, so
 * they step across nature's commands.
 */
#include "client/session/replay/TimelineLayout.h"

#include "logic/engine/CommandBase.h"
#include "logic/model/players/PlayerState.h"

TimelineLayout::TimelineLayout(std::span<const std::shared_ptr<CommandBase>> commands)
    : commandCount(static_cast<int32_t>(commands.size()))
{
    int32_t turn = 0;
    for (int32_t index = 0; index < commandCount; ++index) {
        const uint8_t playerId = commands[static_cast<size_t>(index)]->PlayerId;
        const bool endsTurn = commands[static_cast<size_t>(index)]->GetCommandType() == CommandType::EndTurn;
        if (playerId == PlayerState::NATURE_PLAYER_ID) {
            // Nature closes the turn: its EndTurn moves the number on, while its commands take up
            // no room.
            turn += endsTurn;
            continue;
        }
        if (turns.empty() || turns.back().turn != turn) {
            // The first player's place at the beginning stays free when another one opens the match.
            const float end = turns.empty() ? (playerId == 1 ? 0 : MINIMUM_WIDTH) : Length();
            // Turns in which no player did anything still leave their spacing: if the last turn
            // laid out was 3 and this one is 5, two spacings lie between them.
            const int32_t closed = turn - (turns.empty() ? 0 : turns.back().turn);
            turns.push_back({turn, index, index, {{playerId, end + SEGMENT_SPACING * static_cast<float>(closed)}}});
        } else if (turns.back().segments.back().playerId != playerId)
            turns.back().segments.push_back({playerId, Length()});
        // The count is raised as the slot is made, so the first command of a segment stands at its
        // very start and the third two widths further.
        Segment& segment = turns.back().segments.back();
        slots.push_back(
            {index, segment.position + COMMAND_WIDTH * static_cast<float>(segment.commandCount++), playerId, endsTurn});
        turns.back().lastCommandIndex = index;
    }
}

// ---- Positions

std::span<const TimelineLayout::TimelineTurnData> TimelineLayout::TurnsBetween(float from, float to) const
{
    // Both limits are exclusive: a turn that ends exactly at from or starts exactly at to is left
    // out.
    const auto first = std::ranges::upper_bound(turns, from, {}, &TimelineTurnData::End);
    return {first, std::ranges::lower_bound(first, turns.end(), to, {}, &TimelineTurnData::Start)};
}

// Gives the last slot at or before the command, or the first slot if none is. With slots for 0, 1
// and 4, command 3 belongs to that of 1. Without slots it gives the end, which must not be read.
TimelineLayout::Slot TimelineLayout::SlotOf(int32_t command) const
{
    const Slot next = std::ranges::upper_bound(slots, command, {}, &TimelineCommandData::index);
    return next == slots.begin() ? next : next - 1;
}

float TimelineLayout::GetCommandPosition(int32_t command) const { return slots.empty() ? 0 : SlotOf(command)->position; }

int32_t TimelineLayout::GetCommandIndexAtPosition(float position) const
{
    if (slots.empty()) return commandCount - 1;
    const Slot next = std::ranges::lower_bound(slots.begin() + 1, slots.end(), position, {}, &TimelineCommandData::position);
    return (next == slots.end() ? commandCount : next->index) - 1;
}

int32_t TimelineLayout::GetTurnForCommand(int32_t command) const
{
    const auto next = std::ranges::upper_bound(turns, command, {}, &TimelineTurnData::firstCommandIndex);
    // Nature's commands after a turn's last slot still count to that turn; those before the first
    // player's command give -1.
    return next == turns.begin() ? -1 : (next - 1)->turn;
}

// ---- Jumps

int32_t TimelineLayout::GetNextPlayerCommandIndex(int32_t command) const
{
    // The end of a turn is checked besides the player, since one player's turns may follow each
    // other directly when nature has no slots.
    const Slot last = std::adjacent_find(SlotOf(command), slots.end(), [](const auto& one, const auto& next) {
        return one.endsTurn || one.playerId != next.playerId;
    });
    return last == slots.end() ? Clamp(commandCount) : (last + 1)->index;
}

// Walks back to the latest EndTurn, then on to where another player's commands begin. If player 1
// has 20 to 23, player 2 has 24 to 26 with the EndTurn at 26, and START_COMMAND lies before them,
// command 28 of player 1 leads to 24.
int32_t TimelineLayout::GetPreviousPlayerCommandIndex(int32_t command) const
{
    std::optional<uint8_t> whoEnded;
    for (Slot slot = SlotOf(command); slot != slots.begin() && (--slot)->index > START_COMMAND;) {
        if (whoEnded && slot->playerId != whoEnded) return GetNextNonNatureCommand(slot->index);
        if (slot->endsTurn) whoEnded = slot->playerId;
    }
    return START_COMMAND;
}

int32_t TimelineLayout::GetNextNonNatureCommand(int32_t command) const
{
    // With no slot left it gives the following number, which may lie past the last command.
    const Slot next = std::ranges::upper_bound(slots, command, {}, &TimelineCommandData::index);
    return next == slots.end() ? command + 1 : next->index;
}
