/*
 * Scans the films once, choosing by proportions first and by width only among films of equal
 * proportions.
 */
#include "client/assets/backdrops/MultiResolutionVideoHolder.h"

#include "base/Log.h"

#include <cmath>

const std::string* MultiResolutionVideoHolder::GetBestMatch(int x, int y) const
{
    const float wanted = float(x) / float(y);
    Log::Verbose("Requesting video with dimensions {0} {1}, ratio {2}", x, y, wanted);
    const MultiResolutionVideo* best = nullptr;
    float bestRatio = 0;
    for (const MultiResolutionVideo& video : videos) {
        const float ratio = float(video.width) / float(video.height);
        // For 1920 x 1080, a 1280 x 720 film gives way to a later 1920 x 1080 one, because the
        // ratio is the same and the width is nearer. On a tie the earlier film stays.
        if (best && std::abs(ratio - bestRatio) < 1e-6f * std::max(ratio, bestRatio)) {
            if (std::abs(video.width - x) < std::abs(best->width - x)) best = &video;
        } else if (!best || std::abs(ratio - wanted) < std::abs(bestRatio - wanted)) {
            best = &video;
            bestRatio = ratio;
        }
    }
    if (!best) return nullptr;
    Log::Verbose("Found video with dimensions {0} {1}, ratio {2}", best->width, best->height, bestRatio);
    return &best->videoReference;
}
