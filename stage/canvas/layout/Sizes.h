#pragma once

#include "stage/canvas/layout/Layout.h"

/// Says how large its object wants to be for those who arrange it, whatever its content says. What is below 0 is left to the
/// content.
class Sizes final : public Kind<Sizes> {
public:
    Vec2 min{-1, -1}, preferred{-1, -1};
    Vec2 share{-1, -1};     // of the room that is left over
    bool isIgnored = false; // it takes no part
    FIELDS_OF(Sizes, min, preferred, share, isIgnored)

    void SetMin(Vec2 to) { Set(min, to); }
    void SetPreferred(Vec2 to) { Set(preferred, to); }
    void SetIgnored(bool to) { Set(isIgnored, to); }

    void OnEnabled() override { Layout::Mark(object); }

private:
    template<class T> void Set(T& value, T to)
    {
        if (std::exchange(value, to) != to) Layout::Mark(object);
    }
};
