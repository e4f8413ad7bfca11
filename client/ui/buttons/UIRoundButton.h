#pragma once

#include "client/assets/SpriteHandle.h"
#include "client/ui/buttons/UIButtonBase.h"
#include "client/ui/kit/ColorConstants.h"
#include "logic/data/SkinData.h"
#include "stage/canvas/Image.h"

class Group;
class Label;
class ResourceWidget;
class TextLocalizer;
class UIUnitRenderer;

struct RoundButtonColorStates {
    Color activeColorHighlighted = ColorConstants::blue, deactiveColorHighlighted = BLACK;
    Color activeColor = WHITE, deactiveColor{0.5f, 0.5f, 0.5f};
    FIELDS_OF(RoundButtonColorStates, activeColorHighlighted, deactiveColorHighlighted, activeColor, deactiveColor)

    Color GetColorForState(bool active, bool highlighted) const
    {
        if (highlighted) return active ? activeColorHighlighted : deactiveColorHighlighted;
        return active ? activeColor : deactiveColor;
    }
};

/// A disc on a ring, with a picture, a name below it and perhaps a price: the button of trays, rewards and the ring around a
/// city. The ring carries the state. One that is not active can still be pressed, to learn why.
class UIRoundButton : public Kind<UIRoundButton, UIButtonBase>, public Measurable {
public:
    Ref<Image> bg, shine, outline, icon;
    Ref<Box> iconContainer;
    Ref<TextLocalizer> label;
    Ref<Box> textBg; // the slip under the name
    Ref<Group> cnvsGrp;
    Ref<ResourceWidget> resourceWidget;
    Ref<Object> iconAndTextContainer; // a small sign and a number in the place of the picture
    Ref<Image> smallIcon;
    Ref<Label> textInContainer;
    float faceIconSizeMultiplier = 3;
    RoundButtonColorStates bgColors, outlineColors;
    Ref<Object> starReward;
    // Read these freely; once it is on the stage, change them with the operations below.
    bool buttonActive = false, buttonExpensive = false, buttonBought = false;
    bool ShowLabel = true, LabelShowOnHover = false, ShowTextBackground = false;
    FIELDS_OF_DERIVED(UIRoundButton, UIButtonBase, bg, shine | Optional(), outline, icon, iconContainer, label, textBg, cnvsGrp,
                      resourceWidget, iconAndTextContainer, smallIcon, textInContainer, faceIconSizeMultiplier, bgColors,
                      outlineColors, starReward | Optional(), buttonActive, buttonExpensive, buttonBought, ShowLabel,
                      LabelShowOnHover, ShowTextBackground)

    /// What is requested here becomes its picture.
    SpriteHandle iconSpriteHandle;

    UIRoundButton();

    // ---- Its picture

    const Sprite* sprite() const { return icon->sprite; }
    /// Fitted into the disc, or else in the size of the one before.
    void SetSprite(const Sprite* sprite, bool nativeSize = true);
    /// A head that fills the disc; its hat stands out.
    void SetFaceIcon(const Sprite* sprite);
    Box* iconContent() const { return content.Get(); }
    /// It takes the object, and destroys the one that it had.
    void SetIconContent(Box* content);
    void SetUnitRenderer(UIUnitRenderer* renderer);
    void SetIconColor(Color color) { icon->SetTint(color); }
    float iconMaxSize() const { return std::min(iconContainer->Local().width, iconContainer->Local().height); }
    void SetIconMaxSize(float size);
    void ShowIconAndTextContainer(const Sprite* sprite, std::string text);
    void HideIconAndTextContainer() { iconAndTextContainer->SetActive(false); }
    void ShowStarsRewardBadge(bool show);
    bool shineActive() const { return shine && shine->object.IsActive(); }
    void SetShineActive(bool active);

    // ---- Its name

    const std::string& text() const;
    void SetText(std::string text);
    const std::string& Key() const;
    void SetKey(std::string key);
    void SetShowLabel(bool show);
    /// Then it is seen only under the pointer or the focus, and always where fingers are used.
    void SetLabelShowOnHover(bool only);
    /// For one that lies on the map or the sky.
    void SetShowTextBackground(bool show);
    void UpdateLabelVisibility();
    void UpdateTextBgSize();

    // ---- Its state

    void SetButtonActive(bool active);
    /// Seen while it is not active: a red ring.
    void SetButtonExpensive(bool expensive);
    /// Green, and without a ring. Taking that back also takes the price away.
    void SetButtonBought(bool bought);
    /// A closed disc without picture or name, which cannot be pressed.
    void SetBlockButton(bool block);
    bool BlockButton() const { return isBlocked; }
    float Cost() const { return cost; }
    /// Below 0 there is none.
    void SetCost(float cost);
    void ApplyColors();

    /// Its disc; wider where a long name needs that.
    DesiredSize Measure(int axis) const override;
    void OnCreated() override;

protected:
    void StateChanged() override;
    float HoverScale() const override { return 1.1f; }

private:
    Ref<Box> content;
    float cost = -1;
    bool isBlocked = false;
};

/// Pairs a round button with the skin that it stands for.
class UISkinButton final : public Kind<UISkinButton> {
public:
    Ref<UIRoundButton> RoundButton;
    ::SkinType SkinType = ::SkinType::Default;
    FIELDS_OF(UISkinButton, RoundButton, SkinType)
};
