#pragma once

#include "client/ui/screens/UIBasicComponent.h"
#include "client/ui/text/TextLocalizer.h"
#include "stage/canvas/Image.h"
#include "stage/motion/Tween.h"

#include <vector>

struct ResultFace;
struct ResultHeader;

/// The feast beside the account: a town with two guards in a wreath, a ribbon that says how the match went, and a line below.
class ResultHeaderContainer final : public Kind<ResultHeaderContainer, UIBasicComponent> {
public:
    Ref<Image> gradient, glow; // a flash of light, and the rays of a victory
    Ref<Object> wreath;        // springs up, with all that is in it
    Ref<Object> victoryIcon, defeatIcon, weeklyChallengeIcon;
    Ref<Object> ribbon, victoryRibbon, defeatRibbon;
    Ref<Object> town, leftGuard, rightGuard;
    Ref<TextLocalizer> header, description;
    FIELDS_OF(ResultHeaderContainer, gradient, glow, wreath, victoryIcon, defeatIcon, weeklyChallengeIcon, ribbon, victoryRibbon,
              defeatRibbon, town, leftGuard, rightGuard, header, description)

    void Show(const ResultHeader& data);
    void ClearAllTweens();

private:
    void ShowTown(const ResultFace& face, bool hasWon);
    void SpringUp(bool hasWon);

    std::vector<Tween> tweens;
};
