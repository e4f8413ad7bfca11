#pragma once

#include "base/Fields.h"

#include <string>
#include <vector>

struct MultiResolutionVideo {
    std::string videoReference; // the name of a clip, for ClipPlayer
    int width = 0, height = 0;
    FIELDS_OF(MultiResolutionVideo, videoReference, width, height)
};

/// One film, made for screens of several forms.
struct MultiResolutionVideoHolder {
    std::vector<MultiResolutionVideo> videos;
    int testX = 0, testY = 0; // a screen to try it with
    FIELDS_OF(MultiResolutionVideoHolder, videos, testX, testY)

    /// Of those whose proportions come nearest, the first whose width does. Null when there is none.
    const std::string* GetBestMatch(int x, int y) const;
    const std::string* TestWithSize() const { return GetBestMatch(testX, testY); }
};
