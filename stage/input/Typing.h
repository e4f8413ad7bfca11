#pragma once

#include "base/Event.h"
#include "base/Token.h"
#include "stage/input/Key.h"

#include <string>
#include <vector>

union SDL_Event;

/// What is written on the keyboard, in its order and with the repeats of keys that are held; for those who edit a text of their own
/// and have no TextField. It listens from Start to Stop.
class Typing {
public:
    /// A text, or a key that writes none.
    struct Stroke {
        std::string text;
        Key key = Key::None;
        bool withControl = false;
    };

    void Start();
    void Stop();
    /// Those since the last call.
    std::vector<Stroke> Take() { return std::exchange(strokes, {}); }

    ~Typing() { Stop(); }

private:
    void Hear(const SDL_Event& event);

    std::vector<Stroke> strokes;
    bool isListening = false;
    Token text;
};
