#pragma once

struct GamePlayerSummary;
struct GameStateSummary;

/// The player's own seat in the summary of a match, and the one whose turn it is. Either may be null.
struct PlayerSummaries {
    const GamePlayerSummary* Local = nullptr;
    const GamePlayerSummary* Current = nullptr;

    /// Also when both are null.
    bool IsLocalPlayerCurrent() const;
};

namespace GameSummaryUtils {
/// They point into the summary. Nature is neither.
PlayerSummaries GetPlayerSummaries(const GameStateSummary& summary);
} // namespace GameSummaryUtils
