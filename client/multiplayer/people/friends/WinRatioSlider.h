#pragma once

#include "client/ui/screens/UIBasicComponent.h"
#include "stage/canvas/Image.h"

class FaceView;
class Label;
struct AvatarState;

/// The names are finished texts; the avatars may be null.
struct WinRatioSliderData {
    const AvatarState* leftAvatarState = nullptr;
    std::string leftAvatarName;
    int32_t leftPlayerWinCount = 0;
    const AvatarState* rightAvatarState = nullptr;
    std::string rightAvatarName;
    int32_t rightPlayerWinCount = 0;
};

/// Two players face to face, and between them a bar of which each has the share that he has won.
class WinRatioSlider final : public Kind<WinRatioSlider, UIBasicComponent> {
public:
    static constexpr float MINIMAL_SLIDER_RATIO = 0.2f, MAXIMAL_SLIDER_RATIO = 0.8f; // so that both numbers have room

    Ref<FaceView> leftAvatarView, rightAvatarView;
    Ref<Label> leftAvatarNameText, rightAvatarNameText;
    Ref<Image> sliderFillImage, sliderBackgroundImage; // the left half and the right one
    Ref<Label> leftWinCountText, rightWinCountText;
    // Of the left half, of the right one, and of one without a win
    Color biggerWinCountPanelColor{0, 1, 0}, lowerWinCountPanelColor{1, 0, 0}, zeroWinCountPanelColor{0.5f, 0.5f, 0.5f};
    FIELDS_OF(WinRatioSlider, leftAvatarView, rightAvatarView, leftAvatarNameText, rightAvatarNameText, sliderFillImage,
              sliderBackgroundImage, leftWinCountText, rightWinCountText, biggerWinCountPanelColor, lowerWinCountPanelColor,
              zeroWinCountPanelColor)

    /// The left one's share of the bar.
    static float Ratio(int32_t leftWins, int32_t rightWins);

    void SetUp(const WinRatioSliderData& data);
};
