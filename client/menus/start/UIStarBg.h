#pragma once

#include "stage/canvas/controls/Scroller.h"
#include "stage/draw/SpriteRef.h"
#include "stage/motion/Tween.h"

class Group;

// The sky behind the tree of knowledge. The template menus/TreeSky has both parts; whoever uses it names its scroller:
//
//     Sky: <menus/TreeSky>
//       Stars:
//         UIStarBg techScroller=../../Tree

/// Stars that follow a scroller a little, as if they were far behind it.
class UIStarBg final : public Kind<UIStarBg> {
public:
    int starCount = 100;
    float margin = 120; // beyond the box above, on each side
    float moveMultiplier = 0.1f;
    SpriteRef star;
    Ref<Scroller> techScroller;
    FIELDS_OF(UIStarBg, starCount, margin, moveMultiplier, star, techScroller | Optional())

    /// In the place of those that it has.
    void GenerateStars();
    void OnScrollRectUpdated(Vec2 offset);

    void OnStarted() override;
};

/// The dawn, which comes and goes over the stars together with that of the map.
class UISunriseBg final : public Kind<UISunriseBg> {
public:
    Ref<Group> cnvsGrp; // on a child, which is off at night
    Ref<Object> starContainer;
    FIELDS_OF(UISunriseBg, cnvsGrp, starContainer)

    /// As the map's sky is now, at once.
    void Init();
    void OnSunriseVisibility(bool showing);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    Tween fadeTween;
    Subscription heard;
};
