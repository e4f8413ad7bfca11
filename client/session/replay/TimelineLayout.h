#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

class CommandBase;

/// Where the commands of a match lie on the strip of its replay, and which of them lies where. Positions are units from the first
/// command. A turn is a round of all players, closed by nature, whose own commands take no room.
///
///     const TimelineLayout layout(state.CommandStack);
///     const int32_t next = layout.GetNextPlayerCommandIndex(layout.GetCommandIndexAtPosition(playhead));
class TimelineLayout {
public:
    static constexpr float COMMAND_WIDTH = 15;
    static constexpr float MINIMUM_WIDTH = 30;   // of a segment
    static constexpr float SEGMENT_SPACING = 10; // between two turns
    static constexpr int32_t START_COMMAND = 0;

    /// What one player did in a row. Who resigns out of turn cuts that of another one in two.
    struct Segment {
        uint8_t playerId = 0;
        float position = 0;
        int32_t commandCount = 0;

        float Width() const { return std::max(COMMAND_WIDTH * static_cast<float>(commandCount), MINIMUM_WIDTH); }
    };
    struct TimelineTurnData {
        int32_t turn = 0;
        int32_t firstCommandIndex = 0, lastCommandIndex = 0; // without the one that closes it
        std::vector<Segment> segments;                       // at least one

        float Start() const { return segments.front().position; }
        float End() const { return segments.back().position + segments.back().Width(); }
    };

    TimelineLayout() = default;
    explicit TimelineLayout(std::span<const std::shared_ptr<CommandBase>> commands);

    int32_t CommandCount() const { return commandCount; }
    /// The nearest one that exists; 0 without any.
    int32_t Clamp(int32_t command) const { return std::max(std::min(command, CommandCount() - 1), 0); }
    /// Those in which somebody besides nature has acted.
    std::span<const TimelineTurnData> Turns() const { return turns; }
    std::span<const TimelineTurnData> TurnsBetween(float from, float to) const;
    float Length() const { return turns.empty() ? 0 : turns.back().End(); }

    /// The left edge of its slot; a command of nature shares the slot before it. It is clamped.
    float GetCommandPosition(int32_t command) const;
    /// The last one before the next slot, which may be nature's. -1 without commands.
    int32_t GetCommandIndexAtPosition(float position) const;
    /// -1 before the first turn. Nature's commands belong to the turn that they close.
    int32_t GetTurnForCommand(int32_t command) const;

    // ---- Jumps. They count from the slot that the command lies in.

    /// Where the next player begins, or the same one begins again; else the last command.
    int32_t GetNextPlayerCommandIndex(int32_t command) const;
    /// Where the player before began; else the first command.
    int32_t GetPreviousPlayerCommandIndex(int32_t command) const;
    int32_t GetNextNonNatureCommand(int32_t command) const;

private:
    struct TimelineCommandData {
        int32_t index = 0;
        float position = 0;
        uint8_t playerId = 0;
        bool endsTurn = false;
    };
    using Slot = std::vector<TimelineCommandData>::const_iterator;
    /// The end when no player has a command.
    Slot SlotOf(int32_t command) const;

    int32_t commandCount = 0;
    std::vector<TimelineCommandData> slots; // all commands but nature's
    std::vector<TimelineTurnData> turns;
};
