#pragma once

#include "client/ui/buttons/UITextButton.h"
#include "client/ui/kit/UIViewBase.h"
#include "client/ui/kit/Validation.h"
#include "client/ui/paper/PaperSheet.h"
#include "client/ui/widgets/AvatarView.h"
#include "client/ui/widgets/PlayerInfoIcon.h"
#include "stage/canvas/layout/Sizes.h"
#include "stage/canvas/text/Label.h"
#include "stage/motion/Tween.h"

#include <string>

struct AvatarState;

/// Where a row shows a picture.
class StatsRowImageRef final : public Kind<StatsRowImageRef> {
public:
    Ref<Box> container;
    Ref<Image> image, background;
    FIELDS_OF(StatsRowImageRef, container, image, background)
};

/// The row of all rankings and statistics: an icon, a label, dots and a value, perhaps with a line below. StatsRowController fills
/// it for the usual purposes:
///
///     StatsRowView& row = *Template::Get("menus/stats/Row").Make(list).Get<StatsRowView>();
///     StatsRowController::LayoutLabelAndScore(row, name, score, false);
///     row.OnClickedSignal().Add(*this, &Ladder::ShowProfile);      // from now on it can be pressed
///
/// What its setters are told is seen after the next RunLayout. All texts are finished ones.
class StatsRowView final : public Kind<StatsRowView, UIViewBase>, public IValidatable {
public:
    NESTED_ENUMERATION(IconType, int32_t, None = 0, Avatar = 1, ImageOneLine = 2, ImageTwoLines = 3, PlayerInfo = 4);

    Ref<PaperSheet> sheet;
    Ref<Object> hightlight, outline;
    Ref<Sizes> body;
    Ref<Object> iconContainer;
    Ref<AvatarView> iconContainerAvatar;
    Ref<PlayerInfoIcon> iconContainerPlayerInfoIcon;
    Ref<StatsRowImageRef> iconContainerImageOneRow, iconContainerImageTwoRows;
    Ref<Label> labelField;
    Ref<Object> embassyContainer;
    Ref<Label> embassyIncomeField;
    Ref<Graphic> dotsField;
    Ref<Label> valueField, eloValueField, subLabelField;
    Ref<UITextButton> eloButton;
    Ref<UIButtonBase> button; // all of the row, while it can be pressed
    Ref<Object> stop;         // takes the focus while it cannot
    FIELDS_OF(StatsRowView, sheet, hightlight, outline, body, iconContainer, iconContainerAvatar, iconContainerPlayerInfoIcon,
              iconContainerImageOneRow, iconContainerImageTwoRows, labelField, embassyContainer, embassyIncomeField, dotsField,
              valueField, eloValueField, subLabelField, eloButton, button, stop | Optional())

    Box& rectTransform() const { return *object.Get<Box>(); }
    void SetActive(bool active) { object.SetActive(active); }

    /// Asking for it makes the row a control.
    Signal& OnClickedSignal();
    /// It is none any more, and nobody hears it.
    void ResetClick();

    // ---- What it shows

    void SetShowIconType(IconType type) { Set(showIconType, type); }
    void SetShowSubLabel(bool show) { Set(showSubLabel, show); }
    void SetShowSmallValue(bool show) { Set(showSmallValue, show); }
    void SetShowHighlightRow(bool show) { Set(showHighlight, show); }
    void SetShowEloButton(bool show) { Set(showEloButon, show); }
    void SetShowEmbassyContainer(bool show) { Set(showEmbassyContainer, show); }
    /// Stitches in the place of its sheet, for what is not known yet.
    void SetShowOutline(bool show) { Set(showOutline, show); }

    // ---- Texts

    void SetLabelAndValue(std::string label, std::string value) { Set(labelText, label), Set(valueText, value); }
    /// A name keeps to one line and may end in "…"; other labels wrap.
    void SetLabelIsName(bool isName) { Set(labelIsName, isName); }
    void SetSubLabel(std::string text) { Set(subLabelText, text); }
    /// Clear stands for white.
    void SetSmallValue(std::string text, Color color = CLEAR);
    void SetEmbassyIncome(std::string text) { Set(embassyIncomeText, text); }
    void SetEloButtonString(std::string text);
    void SetEloTextColor(Color color);
    void SetDimmedTextColors(bool dimmed);

    // ---- Icons

    void SetAvatar(const AvatarState* state);
    void SetPlayerInfoIconLayout(const PlayerInfoIcon::LayoutInfo& info);
    /// These two also choose the icon's type. The larger one is always fitted.
    void SetOneLineIconSprite(const Sprite* sprite, bool fit, float scale = 1, bool showBackground = false, Color color = CLEAR);
    void SetTwoLinesIconSprite(const Sprite* sprite, bool showBackground = false, Color color = CLEAR);
    /// What is not fitted has its native size times the scale.
    void SetSpriteAndResize(StatsRowImageRef& slot, const Sprite* sprite, bool fit, float scale, bool showBackground,
                            Color color);

    // ---- A value that counts

    int32_t StatsValueInteger() const { return statsValueInteger; }
    /// Seen at once, and heard if it is another one.
    void SetStatsValueInteger(int32_t value);
    /// The format is one like "{0}%", or empty. Hiding the row stops it where it stands.
    void AnimateValue(int32_t from, int32_t to, float time, float delay, std::string format = {});

    bool Validate(ValidationTracker& tracker) override;
    void OnDisabled() override;

protected:
    void InitInternal() override {}
    void RunLayoutInternal() override;

private:
    template<class T> void Set(T& field, T& to)
    {
        field = std::move(to);
        enqueueReLayout = true;
    }

    bool showSubLabel = false, showSmallValue = false, showEloButon = false, showHighlight = false;
    bool showEmbassyContainer = false, showOutline = false, labelIsName = false;
    IconType showIconType = IconType::None;
    std::string labelText, valueText, subLabelText, smallValueText, embassyIncomeText;

    Tween animationSequence;
    int32_t statsValueInteger = 0;
    std::string animationValueFormat;
};
