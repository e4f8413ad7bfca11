/*
 * Keeps what a row should show in plain fields and writes them to the widgets in one pass,
 * RunLayoutInternal. Most setters store a value and raise enqueueReLayout; tints, the avatar, the
 * player's icon and the text of eloButton go straight to their widgets instead. A counting value
 * rewrites its text and asks for a layout at each step of its tween. What the pass writes must be
 * changed through its field, or the next layout overwrites it.
 */
#include "client/menus/stats/rows/StatsRowView.h"

#include "base/Format.h"
#include "client/assets/audio/AudioManager.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/widgets/Pictures.h"

#include <cmath>

namespace {

// CLEAR is the default argument of the setters and means that no colour was given, so it cannot be
// used to make something invisible.
Color OrWhite(Color color) { return color == CLEAR ? WHITE : color; }

} // namespace

Signal& StatsRowView::OnClickedSignal()
{
    button->SetActive(true);
    if (stop) stop->SetActive(false);
    return button->OnClickedSignal;
}

// The callbacks go too, so a row that is filled again does not call the listeners of its earlier
// use.
void StatsRowView::ResetClick()
{
    button->ClearCallbacks();
    button->SetActive(false);
    if (stop) stop->SetActive(true);
}

void StatsRowView::RunLayoutInternal()
{
    constexpr float ONE_LINE = 30, TWO_LINES = 50;
    sheet->SetAlpha(showOutline ? 0 : 1);
    outline->SetActive(showOutline);
    hightlight->SetActive(showHighlight);
    subLabelField->object.SetActive(showSubLabel);
    eloValueField->object.SetActive(showSmallValue);
    eloButton->SetActive(showEloButon);
    embassyContainer->SetActive(showEmbassyContainer);

    // All four icons are compared with the same type, so at most one is on.
    iconContainer->SetActive(showIconType != IconType::None);
    iconContainerAvatar->object.Parent()->SetActive(showIconType == IconType::Avatar);
    iconContainerImageOneRow->object.SetActive(showIconType == IconType::ImageOneLine);
    iconContainerImageTwoRows->object.SetActive(showIconType == IconType::ImageTwoLines);
    iconContainerPlayerInfoIcon->object.SetActive(showIconType == IconType::PlayerInfo);

    labelField->SetWrap(!labelIsName);
    labelField->SetOverflow(labelIsName ? Overflow::Ellipsis : Overflow::Break);
    labelField->SetText(labelText);
    valueField->SetText(valueText);
    subLabelField->SetText(subLabelText);
    eloValueField->SetText(smallValueText);
    // The plus stands even before an empty text, so an income is hidden by its container, not by
    // clearing the text.
    embassyIncomeField->SetText("+" + embassyIncomeText);
    body->SetMin({-1, showSubLabel || showIconType == IconType::PlayerInfo ? TWO_LINES : ONE_LINE});
}

// ---- Texts

void StatsRowView::SetSmallValue(std::string text, Color color)
{
    Set(smallValueText, text);
    SetEloTextColor(OrWhite(color));
}

void StatsRowView::SetEloButtonString(std::string text) { eloButton->SetText(std::move(text)); }
void StatsRowView::SetEloTextColor(Color color) { eloValueField->SetTint(color); }

void StatsRowView::SetDimmedTextColors(bool dimmed)
{
    const Color letters = Color::Named(dimmed ? "Hint" : "White");
    labelField->SetTint(letters);
    valueField->SetTint(letters);
    dotsField->SetAlpha(dimmed ? 0.5f : 1);
}

// ---- Icons

void StatsRowView::SetAvatar(const AvatarState* state) { iconContainerAvatar->SetState(state); }
void StatsRowView::SetPlayerInfoIconLayout(const PlayerInfoIcon::LayoutInfo& info) { iconContainerPlayerInfoIcon->SetData(info); }

void StatsRowView::SetOneLineIconSprite(const Sprite* sprite, bool fit, float scale, bool showBackground, Color color)
{
    SetSpriteAndResize(*iconContainerImageOneRow, sprite, fit, scale, showBackground, color);
    SetShowIconType(IconType::ImageOneLine);
}

void StatsRowView::SetTwoLinesIconSprite(const Sprite* sprite, bool showBackground, Color color)
{
    SetSpriteAndResize(*iconContainerImageTwoRows, sprite, true, 1, showBackground, color);
    SetShowIconType(IconType::ImageTwoLines);
}

void StatsRowView::SetSpriteAndResize(StatsRowImageRef& slot, const Sprite* sprite, bool fit, float scale, bool showBackground,
                                      Color color)
{
    slot.background->object.SetActive(showBackground);
    slot.background->SetTint(OrWhite(color));
    // The colour is for the background; white lets the sprite keep its own.
    slot.image->SetTint(WHITE);
    if (fit)
        Pictures::ShowFitted(*slot.image, sprite);
    else
        Pictures::ShowFace(*slot.image, sprite, scale);
    enqueueReLayout = true;
}

// ---- A value that counts

void StatsRowView::SetStatsValueInteger(int32_t value)
{
    const std::string number = LocalizationUtils::FormatNumber(value);
    // The format stays after a count has ended, so later direct calls use it as well: with "{0}%"
    // a 42 reads "42%".
    valueText = animationValueFormat.empty() ? number : Format(animationValueFormat, number);
    RunLayout(true);
    // Steps that round to the number already shown are silent.
    if (std::exchange(statsValueInteger, value) != value) AudioManager::PlaySFX(SFXTypes::Count, SkinType::Default, 0.2f);
}

void StatsRowView::AnimateValue(int32_t from, int32_t to, float time, float delay, std::string format)
{
    // The old count must stop before it can write again, and the format must be there before the
    // first number, which is shown during the delay.
    animationSequence.Stop();
    animationValueFormat = std::move(format);
    SetStatsValueInteger(from);
    const auto count = [this, from, to](float share) {
        // Reckoned in double, as float is exact for whole numbers only up to 16,777,216. From 0 to
        // 10, a share of 0.26 gives 2.6 and shows 3.
        SetStatsValueInteger(static_cast<int32_t>(std::lround(std::lerp(double(from), double(to), double(share)))));
    };
    animationSequence = Animate(*this, 0.0f, 1.0f, time, count).After(delay);
}

bool StatsRowView::Validate(ValidationTracker& tracker) { return ::Validate::AllPublicVariablesNotNull(*this, tracker); }

void StatsRowView::OnDisabled() { animationSequence.Stop(); }
