#pragma once

#include "stage/core/Frame.h"
#include "stage/core/Geometry.h"
#include "stage/input/Script.h"

// What the game's words for scripts have in common. All of it throws when a script asks for too much.

class Control;
struct ISelectableContainer;

using Words = Script::Words;

int32_t WholeNumber(const std::string& word);
void RequireCount(const Words& words, size_t count);
bool IsInMatch();

/// Turns to play, and perhaps a key: the play stops early when a popup reads its text.
struct Stretch {
    explicit Stretch(const Words& words);
    bool IsCutShort() const;

    int32_t turns = 0;
    std::string key;
};

/// Is told in each frame what is under way, and throws when nothing comes of it.
class Watch {
public:
    /// Nothing has been, for some frames: what one thing hands to the next may take a frame to begin.
    bool IsOver(std::string_view underWay);

private:
    double since = Frame::UnscaledTime();
    int32_t command = -1;
    int calmFrames = 0;
};

/// Answers whatever asks as a person in a hurry would; it may be told to in every frame.
class Presser {
public:
    void PressDefault(ISelectableContainer& asking);

private:
    double nextPress = 0;
    const Control* button = nullptr; // as it was when somebody last asked
    Vec2 place;
};

Task<> WaitUntilIdle();
