/*
 * Runs a round button with a picture in its disc, a name, a cost and colours that tell whether it
 * is active, bought, too dear or blocked. Most setters store a flag and then call ApplyColors or
 * UpdateLabelVisibility, which work out the look anew from the flags, the button state and the
 * focus. StateChanged calls both, so pointer and focus take the same path. The picture is either
 * the icon's sprite or a box given as content, which hides the icon.
 */
#include "client/ui/buttons/UIRoundButton.h"

#include "client/assets/pictures/UIUnitRenderer.h"
#include "client/core/settings/SystemManager.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/ui/buttons/ButtonLight.h"
#include "client/ui/buttons/ButtonSprite.h"
#include "client/ui/kit/geometry/RectExtensions.h"
#include "client/ui/text/TextLocalizer.h"
#include "client/ui/widgets/Pictures.h"
#include "client/ui/widgets/ResourceWidget.h"
#include "stage/canvas/Group.h"

UIRoundButton::UIRoundButton()
{
    iconSpriteHandle.SetCompletion([this](SpriteHandle& handle) {
        if (icon) SetSprite(handle.sprite);
    });
}

void UIRoundButton::OnCreated()
{
    // An image without a sprite is hidden until SetSprite brings one.
    if (!icon->sprite) icon->object.SetActive(false);
    SetShineActive(buttonActive);
    label->OnTextUpdated.Add(*this, &UIRoundButton::UpdateLabelVisibility);
    SetShowTextBackground(ShowTextBackground);
}

// The height is the disc alone; the name can widen the button but does not add to its height. With
// a disc of 60, a name 99.2 wide and a label size.x of 0, the wanted width is 100 + 4 = 104. A
// name of 150 would give 154 and is held at 132.
DesiredSize UIRoundButton::Measure(int axis) const
{
    constexpr float LONGEST_LINE = 132;
    const float disc = Along(outline->Local().Size(), axis);
    if (axis || !ShowLabel) return {disc, disc, 0};
    const float name = std::min(std::ceil(label->TextComponent().WantedSize().x) + 4, LONGEST_LINE);
    return {disc, std::max(disc, name - label->rectTransform().size.x), 0};
}

// ---- Its picture

void UIRoundButton::SetSprite(const Sprite* to, bool nativeSize)
{
    if (nativeSize) return Pictures::ShowFitted(*icon, to);
    icon->SetSprite(to);
    icon->object.SetActive(to);
}

void UIRoundButton::SetFaceIcon(const Sprite* face) { Pictures::ShowFace(*icon, face, faceIconSizeMultiplier); }

// The button takes the content over: the old box is destroyed when another or null comes, so
// callers must not use it afterwards. Passing the same box again keeps it. Null does not bring the
// icon back; SetUnitRenderer does that itself.
void UIRoundButton::SetIconContent(Box* to)
{
    if (content && content != to) content->object.Destroy();
    content = to;
    if (!to) return;
    to->object.SetParent(&iconContainer->object);
    UIUtils::FitImageContentInParent(*to);
    icon->object.SetActive(false);
}

void UIRoundButton::SetUnitRenderer(UIUnitRenderer* renderer)
{
    SetIconContent(renderer ? &renderer->rectTransform() : nullptr);
    // Without a renderer the icon returns, but only if it has a sprite to show.
    icon->object.SetActive(!renderer && icon->sprite);
}

void UIRoundButton::SetIconMaxSize(float size)
{
    // A negative size means no change.
    if (size < 0) return;
    iconContainer->SetLength(0, size);
    iconContainer->SetLength(1, size);
}

void UIRoundButton::ShowIconAndTextContainer(const Sprite* sign, std::string words)
{
    smallIcon->SetSprite(sign);
    smallIcon->object.SetActive(sign);
    textInContainer->SetText(std::move(words));
    iconAndTextContainer->SetActive(true);
}

void UIRoundButton::ShowStarsRewardBadge(bool show)
{
    if (starReward) starReward->SetActive(show);
}

void UIRoundButton::SetShineActive(bool active)
{
    if (shine) shine->object.SetActive(active);
}

// ---- Its name

const std::string& UIRoundButton::text() const { return label->Text(); }
const std::string& UIRoundButton::Key() const { return label->Key(); }

void UIRoundButton::SetText(std::string to)
{
    label->SetText(std::move(to));
    UpdateLabelVisibility();
}

void UIRoundButton::SetKey(std::string key)
{
    label->SetKey(std::move(key));
    UpdateLabelVisibility();
}

void UIRoundButton::SetShowLabel(bool show)
{
    ShowLabel = show;
    UpdateLabelVisibility();
}

void UIRoundButton::SetLabelShowOnHover(bool only)
{
    LabelShowOnHover = only;
    UpdateLabelVisibility();
}

void UIRoundButton::SetShowTextBackground(bool show)
{
    ShowTextBackground = show;
    // The name sits lower when it has a background, at -10 instead of -3.5.
    label->rectTransform().SetPosition({0, show ? -10 : -3.5f});
    UpdateLabelVisibility();
}

void UIRoundButton::UpdateLabelVisibility()
{
    // With LabelShowOnHover the name waits for the pointer or the focus. Touch has no hovering, so
    // there it counts as meant at once.
    const auto isMeant = [this] {
        return buttonState != ButtonStates::None || Highlighted() || SystemManager::ShouldUseTouchInterface() ||
               (QuennoriaInput::isTrackingOmnicursor() && QuennoriaInput::Omnicursor().IsCursorAffixedToChildOf(object));
    };
    const bool isVisible = ShowLabel && !isBlocked && (!LabelShowOnHover || isMeant());
    label->object.SetActive(isVisible);
    // Measure reads ShowLabel and the width of the name, so the layout has to be worked out again.
    Layout::Mark(object);
    textBg->object.SetActive(isVisible && ShowTextBackground && !text().empty());
    UpdateTextBgSize();
}

void UIRoundButton::UpdateTextBgSize()
{
    // Skipped while the background is hidden; UpdateLabelVisibility comes by here again after
    // switching it on.
    if (!textBg->object.IsActiveInTree()) return;
    const Rect letters = label->TextComponent().Bounds();
    // Letters of 80 by 16 get a background of 90 by 25, that is 5 units more on either side and
    // 4.5 above and below.
    textBg->SetSize(letters.Size() + Vec2{10, 9});
    textBg->SetPosition(label->rectTransform().position + letters.Center());
}

// ---- Its state

void UIRoundButton::SetButtonActive(bool active)
{
    buttonActive = active;
    SetShineActive(active);
    ApplyColors();
}

void UIRoundButton::SetButtonExpensive(bool expensive)
{
    buttonExpensive = expensive;
    ApplyColors();
}

void UIRoundButton::SetButtonBought(bool bought)
{
    // Taking the purchase back also removes the cost, so a new price has to be set after this
    // call, not before.
    if (!bought) SetCost(-1);
    buttonBought = bought;
    ApplyColors();
}

void UIRoundButton::SetBlockButton(bool block)
{
    // Set first, because the calls below repaint the sheet and the name, and both read it.
    // Unblocking makes the button active and enabled whatever it was before.
    isBlocked = block;
    iconContainer->object.SetActive(!block);
    // Hidden ones are included, since the container has just been switched off and its glyphs
    // would be passed over.
    for (const ButtonSprite* const glyph : object.Below<ButtonSprite>(Hidden::Include)) glyph->icon().SetEnabled(!block);
    SetButtonActive(!block);
    SetButtonEnabled(!block);
}

void UIRoundButton::SetCost(float to)
{
    cost = to;
    // A cost of 0 is still shown; a negative one, such as the -1 from SetButtonBought, hides the
    // widget.
    resourceWidget->object.SetActive(cost >= 0);
    resourceWidget->SetAmount(cost);
}

void UIRoundButton::ApplyColors()
{
    // Being expensive matters only while the button is neither active nor bought. An active one
    // marked expensive keeps its ordinary colours.
    const bool isActive = buttonActive && ButtonEnabled(), isTooDear = !buttonActive && buttonExpensive && !buttonBought;
    outline->SetTint(buttonBought ? ColorConstants::green
                     : isTooDear  ? ColorConstants::red
                                  : outlineColors.GetColorForState(isActive, Highlighted()));
    // Blocked comes before bought for the sheet, but the outline does not ask for it: a bought
    // button that is blocked keeps a green ring around the blocked colour.
    bg->SetTint(isBlocked      ? Color::Named("Hole")
                : buttonBought ? ColorConstants::green
                : isTooDear    ? ColorConstants::blue
                               : bgColors.GetColorForState(isActive, Highlighted()));
    // Light and shade start from the tint set just above. Without that fresh start, each repaint
    // would darken or lighten the sheet further.
    if (buttonState != ButtonStates::None)
        bg->SetTint(buttonState == ButtonStates::Down ? ButtonLight::Shaded(bg->tint) : ButtonLight::Lit(bg->tint));
    resourceWidget->SetTooDear(isTooDear);
    if (Group* const picture = iconContainer->object.Get<Group>()) picture->SetAlpha(ButtonEnabled() ? 1 : 0.4f);
}

void UIRoundButton::StateChanged()
{
    if (!bg) return; // it is going
    ApplyColors();
    UpdateLabelVisibility();
}
