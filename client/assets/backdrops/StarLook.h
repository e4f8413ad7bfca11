#pragma once

/// Stars come in three sizes. The large ones are rare, the small ones faint.
struct StarLook {
    float size, alpha;

    /// From 0, the farthest, to 1.
    static constexpr StarLook Of(float nearness)
    {
        return nearness < 0.55f ? StarLook{0.42f, 0.45f} : nearness < 0.87f ? StarLook{0.65f, 0.7f} : StarLook{1, 1};
    }
};
