#pragma once

#include <cstdint>
#include <map>
#include <span>
#include <stop_token>
#include <vector>

struct GameState;

/// One copy of a match for each of its turns, so that a seek has only a few commands to run. A key frame is the bytes of the state
/// without its commands, which are the same for all of them. Each session has its own.
class KeyFrameCache {
public:
    /// Runs the commands that wait in the state as a seek would, for as long as none throws and nobody asks it to stop.
    static KeyFrameCache OfWholeMatch(GameState& state, const std::stop_token& stop);

    /// Keeps the state if its turn has no key frame yet and no action waits: the bytes of some actions lack their place.
    void updateCurrentKeyFrame(GameState& state);
    void Clear() { *this = {}; }

    /// The latest turn whose key frame lies before the command; -1 when there is none.
    int32_t GetCachedTurnBeforeCommand(int32_t command) const;
    /// Empty when there is none.
    std::span<const uint8_t> GetKeyFrameAtTurn(int32_t turn) const;
    /// How many commands had run when it was taken; 0 when there is none.
    int32_t GetCommandIndexAtTurn(int32_t turn) const;
    size_t TotalSize() const { return totalSize; }

private:
    struct KeyFrame {
        std::vector<uint8_t> bytes;
        int32_t commandIndex = 0;
    };
    std::map<int32_t, KeyFrame> keyFrames; // by turn
    size_t totalSize = 0;
};
