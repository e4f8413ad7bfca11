#pragma once

#include "base/Completion.h"
#include "stage/motion/Sequence.h"

#include <optional>

class Tile;

/// What many things that move have in common.
namespace TweenUtils {

inline constexpr int roughCashCount = 10;

/// Leaves it where it is, or lets it jump to its end. One that does not run is no mistake.
inline void KillTween(Tween tween, bool complete = false) { complete ? tween.Finish() : tween.Stop(); }
inline void KillSequence(Tween sequence, bool complete = false) { KillTween(std::move(sequence), complete); }
inline void KillTweens(std::vector<Tween> tweens, bool complete = false)
{
    for (const Tween& tween : tweens) KillTween(tween, complete);
}
inline void KillSequences(std::vector<Tween> sequences, bool complete = false) { KillTweens(std::move(sequences), complete); }

/// Makes some trembling curves, once.
void CacheRoughTweens();
/// Any of them; none before they are made.
std::optional<Ease> GetRoughEase();

/// A short dip, from which it springs back.
Sequence Sway(Object& object, float delay = 0);
/// The tile sinks trembling, has grown (onLevelUp), and jumps back with sparkles.
Tween AnimateGrow(Tile& tile, Completion onLevelUp, Completion onComplete);
void GrowAnimComplete(Tile& tile, Completion onComplete);
/// The tile rises from below, in the colours of the player who found it.
Tween AnimateLostCity(Tile& tile, uint8_t playerId, Completion onComplete);

} // namespace TweenUtils
