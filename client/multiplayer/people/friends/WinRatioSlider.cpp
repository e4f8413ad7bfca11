/*
 * Divides a bar between two players by their wins and fills in faces, names and counts. SetUp
 * computes one ratio as the border: the left half is anchored from 0 to it and the right one from
 * it to 1, so they meet without a gap.
 */
#include "client/multiplayer/people/friends/WinRatioSlider.h"

#include "client/multiplayer/people/FaceView.h"
#include "client/ui/text/LocalizationUtils.h"
#include "stage/canvas/text/Label.h"

#include <algorithm>

float WinRatioSlider::Ratio(int32_t leftWins, int32_t rightWins)
{
    // Added in 64 bits, as two large counts could overflow 32.
    const int64_t sum = int64_t{leftWins} + rightWins;
    if (sum == 0) return 0.5f;
    const float share = static_cast<float>(std::max(0, leftWins)) / static_cast<float>(sum);
    // 3 wins to 2 give 0.6; 9 to 1 would give 0.9 and are held at 0.8.
    return std::clamp(share, MINIMAL_SLIDER_RATIO, MAXIMAL_SLIDER_RATIO);
}

void WinRatioSlider::SetUp(const WinRatioSliderData& data)
{
    const auto showHalf = [this](Image& half, Label& count, int32_t wins, Color color, float from, float to) {
        Box& box = *half.object.Get<Box>();
        box.SetAnchors({from, 0}, {to, 1});
        box.SetEdges({}, {});
        half.SetTint(wins > 0 ? color : zeroWinCountPanelColor);
        count.SetText(LocalizationUtils::FormatNumber(std::max(0, wins)));
    };
    const float ratio = Ratio(data.leftPlayerWinCount, data.rightPlayerWinCount);
    showHalf(*sliderFillImage, *leftWinCountText, data.leftPlayerWinCount, biggerWinCountPanelColor, 0, ratio);
    showHalf(*sliderBackgroundImage, *rightWinCountText, data.rightPlayerWinCount, lowerWinCountPanelColor, ratio, 1);
    leftAvatarView->LoadAvatarState(data.leftAvatarState);
    rightAvatarView->LoadAvatarState(data.rightAvatarState);
    leftAvatarNameText->SetText(data.leftAvatarName);
    rightAvatarNameText->SetText(data.rightAvatarName);
}
