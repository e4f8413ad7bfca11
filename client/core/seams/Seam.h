#pragma once

#include "base/Token.h"

#include <algorithm>
#include <vector>

/// Where two rooms of the client meet that are not both there all the time: the map asks for the match that is played, also while
/// none is. The interface answers every question itself, for the case that nobody is there; whoever can do better plugs in:
///
///     struct IWeather {
///         virtual ~IWeather() = default;
///         virtual bool IsRaining() { return false; }
///     };
///     if (Seam<IWeather>::Get().IsRaining()) …
///
///     Token plug = Seam<IWeather>::Plug(*this);     // until the token goes
template<class I> class Seam {
public:
    /// Never keep it: somebody else may answer the next question.
    static I& Get()
    {
        static I nobody;
        return plugged.empty() ? nobody : *plugged.back();
    }
    /// The last one that came answers; when it goes, the one before it does.
    [[nodiscard]] static Token Plug(I& answering)
    {
        plugged.push_back(&answering);
        return Token([&answering] {
            const auto last = std::find(plugged.rbegin(), plugged.rend(), &answering);
            if (last != plugged.rend()) plugged.erase(std::next(last).base());
        });
    }

private:
    static inline std::vector<I*> plugged;
};
