#pragma once

/// Random numbers for looks: where a spark flies, which cloud comes next. They never touch the match's own chance. On a frozen
/// clock they are the same in every run.
class Chance {
public:
    /// From 0 to 1, both included.
    static float Float();
    static float Between(float low, float high) { return low + (high - low) * Float(); }
    /// From 0 to below the limit; 0 when there is nothing to choose from.
    static int Below(int limit);
};
