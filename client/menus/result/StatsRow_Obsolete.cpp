/*
 * Fills a row of the match result and passes it on to the StatsRowView on the same object, which
 * must be there before OnCreated runs. Name and value are kept here and written together by
 * RefreshLayout; the other texts, colours and icons go straight to the view. The number to count
 * to is stored apart from the value text, and reaches the view only through CountUp or
 * AnimateValue. ValueFormat and the rating flag are read at that moment, so they have to be set
 * before.
 */
#include "client/menus/result/StatsRow_Obsolete.h"

#include "client/menus/stats/rows/StatsRowView.h"
#include "client/ui/kit/ObsoleteObjectTracker.h"
#include "client/ui/text/Localization.h"
#include "stage/canvas/text/Label.h"

StatsRowView& StatsRow_Obsolete::View() const { return *object.Get<StatsRowView>(); }

void StatsRow_Obsolete::OnCreated()
{
    ObsoleteObjectTracker::Track(*this);
    View().Init();
}

void StatsRow_Obsolete::RefreshLayout()
{
    // Writes the stored value text, not the counted number, so a refresh after counting hands the
    // view the old text again.
    View().SetLabelAndValue(statsName, statsValue);
    View().RunLayout();
}

// ---- Texts

void StatsRow_Obsolete::SetData(std::string_view statsNameKey, std::string value, std::string description)
{
    // The value goes last because its setter runs the layout, which then takes in the description;
    // SetDescription runs none itself.
    SetStatsNameKey(statsNameKey);
    SetDescription(std::move(description));
    SetStatsValue(std::move(value));
}

void StatsRow_Obsolete::SetStatsNameKey(std::string_view key)
{
    if (!key.empty()) SetStatsName(Localization::Get(key));
}

void StatsRow_Obsolete::SetStatsName(std::string name)
{
    statsName = std::move(name);
    RefreshLayout();
}

void StatsRow_Obsolete::SetStatsValue(std::string value)
{
    statsValue = std::move(value);
    RefreshLayout();
}

void StatsRow_Obsolete::SetDescription(std::string description)
{
    // Asked before the move, which may leave the text empty.
    View().SetShowSubLabel(!description.empty());
    View().SetSubLabel(std::move(description));
}

void StatsRow_Obsolete::SetSmallStatsValue(std::string text, Color color)
{
    View().SetShowSmallValue(true);
    View().SetSmallValue(std::move(text), color);
}

void StatsRow_Obsolete::SetEmbassyIncomeText(std::string text)
{
    if (!text.empty()) View().SetEmbassyIncome(std::move(text));
}

void StatsRow_Obsolete::SetEmbassyIncomeContainerVisible(bool visible) { View().SetShowEmbassyContainer(visible); }

// ---- Looks

void StatsRow_Obsolete::SetTextColor(Color color)
{
    for (const Ref<Label>& label : {View().labelField, View().valueField, View().subLabelField, View().embassyIncomeField})
        label->SetTint(color);
}

void StatsRow_Obsolete::SetBgColor(Color color) { View().sheet->SetTint(color); }
void StatsRow_Obsolete::SetBgVisible(bool visible) { View().sheet->SetEnabled(visible); }

void StatsRow_Obsolete::ShowAsTotal()
{
    constexpr float HEADING_SIZE = 26, TITLE_SIZE = 34;
    View().SetShowHighlightRow(true);
    View().labelField->SetFontSize(HEADING_SIZE);
    View().labelField->SetStyle(FontStyle::Heavy);
    View().valueField->SetFontSize(TITLE_SIZE);
    // SetTextColor tints the value too, so calling it after this loses the yellow.
    View().valueField->SetTint(Color::Named("Yellow"));
    View().dotsField->SetAlpha(0);
}

void StatsRow_Obsolete::SetIconSprite(const Sprite* sprite)
{
    sprite ? View().SetOneLineIconSprite(sprite, true) : View().SetShowIconType(StatsRowView::IconType::None);
    RefreshLayout();
}

void StatsRow_Obsolete::ShowIconBackground(bool show, Color color)
{
    // The avatar's disc is found by name under the avatar container's parent, so the template must
    // keep a child "Disc" with an Image.
    Image& behindAvatar = *View().iconContainerAvatar->object.Parent()->Find("Disc")->Get<Image>();
    for (Image* const disc : {View().iconContainerImageOneRow->background.Get(), &behindAvatar}) {
        disc->object.SetActive(show);
        disc->SetTint(color);
    }
}

void StatsRow_Obsolete::SetAvatarState(const AvatarState& avatar)
{
    View().SetLabelIsName(true);
    View().SetShowIconType(StatsRowView::IconType::Avatar);
    View().SetAvatar(&avatar);
}

void StatsRow_Obsolete::SetPlayerInfo(const PlayerInfoIcon::LayoutInfo& player)
{
    View().SetLabelIsName(true);
    View().SetShowIconType(StatsRowView::IconType::PlayerInfo);
    View().SetPlayerInfoIconLayout(player);
}

void StatsRow_Obsolete::EnableEloButton()
{
    // CountUp then takes 2 seconds instead of 0.6.
    isRating = true;
    View().SetShowEloButton(true);
    View().SetEloButtonString(Localization::Get("mplayerstats.elo"));
}

// ---- Counting

void StatsRow_Obsolete::SetStatsValueInteger(int32_t value, int32_t from)
{
    statsValueInteger = value;
    startValue = from;
}

// After SetStatsValueInteger(120, 20) this runs from 20 to 120 without delay.
void StatsRow_Obsolete::CountUp() { AnimateValue(startValue, statsValueInteger, isRating ? 2 : 0.6f, 0); }

void StatsRow_Obsolete::AnimateValue(int32_t from, int32_t to, float time, float delay)
{
    // Keeps StatsValueInteger at the new end; startValue stays, so a later CountUp begins from the
    // old start.
    statsValueInteger = to;
    View().AnimateValue(from, to, time, delay, ValueFormat);
}
