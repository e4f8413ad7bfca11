/*
 * Lays out the kinds of rows that the statistics lists show. Every layout starts from ResetView,
 * directly or through another layout, then switches on what it needs, and calls RunLayout last,
 * when the contents are complete. Rows are reused, so this order keeps parts of an earlier layout
 * from showing through.
 */
#include "client/menus/stats/rows/StatsRowController.h"

#include "base/EnumCache.h"
#include "base/Format.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/assets/UIIconData.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "stage/canvas/Image.h"

namespace StatsRowController {

// Switches the second line on, so it has to come after ResetView, which switches it off.
static void Fill(StatsRowView& view, std::string label, std::string value, std::string subText)
{
    view.SetLabelAndValue(std::move(label), std::move(value));
    view.SetShowSubLabel(true);
    view.SetSubLabel(std::move(subText));
}

// Turns off each optional part that some layout may have turned on. A layout that uses a further
// part needs it reset here too, or a reused row would keep it.
void ResetView(StatsRowView& view, bool showHighlight)
{
    view.SetDimmedTextColors(false);
    view.SetShowEloButton(false);
    view.SetShowSubLabel(false);
    view.SetShowSmallValue(false);
    view.SetShowEmbassyContainer(false);
    view.SetShowOutline(false);
    view.SetLabelIsName(false);
    view.SetShowIconType(StatsRowView::IconType::None);
    view.SetShowHighlightRow(showHighlight);
}

void LayoutLabelAndText(StatsRowView& view, std::string name, std::string textValue, bool highlight)
{
    ResetView(view, highlight);
    view.SetLabelAndValue(std::move(name), std::move(textValue));
    view.RunLayout();
}

void LayoutLabelAndScore(StatsRowView& view, std::string name, float score, bool highlight)
{
    LayoutLabelAndText(view, std::move(name), LocalizationUtils::FormatNumber(score), highlight);
}

void LayoutLabelAndTextAndSubtext(StatsRowView& view, std::string name, std::string textValue, std::string subText,
                                  bool highlight)
{
    ResetView(view, highlight);
    Fill(view, std::move(name), std::move(textValue), std::move(subText));
    view.RunLayout();
}

void LayoutTribeAndText(StatsRowView& view, TribeData::Type tribe, SkinType skin, std::string textValue, bool highlight)
{
    ResetView(view, highlight);
    // Without a head sprite the row keeps the icon type None from the reset.
    if (const Sprite* const head = SpriteAtlasManager::Get().DoSpriteLookup("head", tribe, skin).sprite)
        view.SetOneLineIconSprite(head, false, 1.2f);
    const std::string& name = EnumExtensions::GetName(tribe);
    const std::string key = "tribes." + name;
    // A tribe without a translation is shown by the name of its enum value.
    view.SetLabelAndValue(Localization::HaveKey(key) ? Localization::Get(key) : name, std::move(textValue));
    view.RunLayout();
}

void LayoutTribeAndScore(StatsRowView& view, TribeData::Type tribe, SkinType skin, float score, bool highlight)
{
    LayoutTribeAndText(view, tribe, skin, LocalizationUtils::FormatNumber(score), highlight);
}

void LayoutTaskRow(StatsRowView& view, std::string taskName, std::string taskStatus, std::string taskDescription,
                   bool taskCompleted)
{
    ResetView(view, false);
    Fill(view, std::move(taskName), std::move(taskStatus), std::move(taskDescription));
    // An open task sets no icon and stays with None from the reset, even if the row showed a
    // completed task before.
    if (taskCompleted) {
        view.SetTwoLinesIconSprite(UIIconData::Get().GetSprite("AchievementIcon"));
        view.iconContainerImageTwoRows->image->SetTint(Color::Named("Yellow"));
    }
    view.RunLayout();
}

void LayoutPlayerInfo(StatsRowView& view, const PlayerInfoIcon::LayoutInfo& iconLayoutInfo, std::string text, std::string value,
                      std::string subText, bool playerIsAlive, bool highlight, int32_t embassyIncome, std::string eloString)
{
    const bool hasFace = iconLayoutInfo.face != SpriteData::SpecialFaceIcon::none;
    ResetView(view, highlight);
    if (hasFace) {
        view.SetShowIconType(StatsRowView::IconType::PlayerInfo);
        view.SetPlayerInfoIconLayout(iconLayoutInfo);
    }
    Fill(view, std::move(text), std::move(value), std::move(subText));
    view.SetLabelIsName(true);
    // A player without a face gets an outline in place of the icon, unless the highlight already
    // marks the row. Such a row is also dimmed, like that of a dead player.
    view.SetShowOutline(!hasFace && !highlight);
    view.SetEmbassyIncome(std::to_string(embassyIncome));
    // The income is written in any case but seen only above 0.
    view.SetShowEmbassyContainer(embassyIncome > 0);
    view.SetDimmedTextColors(!playerIsAlive || !hasFace);
    view.SetShowEloButton(!eloString.empty());
    if (!eloString.empty()) view.SetEloButtonString(std::move(eloString));
    view.RunLayout();
}

void LayoutHighscoreRow(StatsRowView& view, std::string name, float score, int32_t position, const AvatarState* avatarState,
                        bool highlight)
{
    ResetView(view, highlight);
    if (avatarState) view.SetShowIconType(StatsRowView::IconType::Avatar);
    // Called for null as well, so that a reused row does not keep the avatar of somebody else.
    view.SetAvatar(avatarState);
    view.SetLabelIsName(true);
    // A negative position means no rank and leaves the bare name; 3 gives "3. " before it.
    view.SetLabelAndValue(position >= 0 ? Format("{0}. {1}", position, name) : name, LocalizationUtils::FormatNumber(score));
    view.RunLayout();
}

} // namespace StatsRowController
