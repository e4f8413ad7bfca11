/*
 * Shows seven statistic rows, one for each layout, all filled from the same sample fields.
 * UpdateLayout writes the current fields into the rows, while Randomize rolls new ones and then
 * calls it. Row makes a row from its template when it is first asked for, so UpdateLayout and
 * Animate need no setup before them. With a debugController, its update signal leads to Randomize;
 * without one, nothing appears until one of the public methods is called.
 */
#include "client/diagnostics/harnesses/range/StatsRowDebugController.h"

#include "client/assets/UIIconData.h"
#include "client/diagnostics/harnesses/PanelButton.h"
#include "client/diagnostics/harnesses/Samples.h"
#include "client/menus/stats/rows/StatsRowController.h"
#include "client/ui/kit/ColorUtil.h"
#include "client/ui/text/LocalizationUtils.h"

namespace {

constexpr const char* OVERLONG_NAME = "Her Serene Highness Oariwei the Third, Keeper of the Seven Lighthouses";

// The list must not be empty, as one element is always read. A value named more than once is drawn
// more often: Face::tribe stands three times among six, so it comes up half the time.
template<class T> T Any(std::initializer_list<T> choices)
{
    return choices.begin()[Chance::Below(static_cast<int>(choices.size()))];
}

} // namespace

void StatsRowDebugController::OnStarted()
{
    if (!debugController) return;
    debugController->OnUpdateTriggered.Add(*this, &StatsRowDebugController::Randomize);
    PanelButton::Add(object, "Animate row", [this] { Animate(); });
    UpdateLayout();
}

void StatsRowDebugController::UpdateLayout()
{
    using namespace StatsRowController;
    // A float holds whole numbers exactly up to 16,777,216, so no sample score is rounded here.
    const auto points = static_cast<float>(score);
    LayoutLabelAndText(Row(0), name, text, highlight);
    Row(0).SetSmallValue("11", icon.color);
    Row(0).SetShowSmallValue(true);
    Row(0).SetOneLineIconSprite(UIIconData::Get().GetSprite("GM_Glory"), true, 1, true, ColorConstants::blue);
    // Runs after the small value and the icon are set, so that the layout takes them into account.
    Row(0).RunLayout();
    LayoutLabelAndScore(Row(1), name, points, highlight);
    LayoutLabelAndTextAndSubtext(Row(2), name, text, subLabel, highlight);
    LayoutTribeAndScore(Row(3), icon.tribe, icon.skin, points, highlight);
    LayoutTaskRow(Row(4), name, text, subLabel, isCompleted);
    LayoutPlayerInfo(Row(5), icon, name, LocalizationUtils::FormatNumber(score), subLabel,
                     icon.face != SpriteData::SpecialFaceIcon::dead, highlight, income, hasRating ? "1,204" : "");
    LayoutHighscoreRow(Row(6), name, points, position, &avatar, !highlight);
}

void StatsRowDebugController::Randomize()
{
    using Face = SpriteData::SpecialFaceIcon;
    using Mood = PlayerInfoIcon::Mood;
    using State = DiplomacyRelationState;
    name = Any({"Pezo", "Oarim", "Marit of the Marsh", "X", OVERLONG_NAME});
    text = Any({"44%", "6/10", "Done", "1,000,000/1,000,000"});
    subLabel = Any({"3 cities", "Ruled by Hiro (bot), 12 cities", OVERLONG_NAME});
    score = Chance::Below(999'999);
    position = 1 + Chance::Below(49);
    // Seven rows in ten get no income, and a roll of 0 among the others gives none either.
    income = Chance::Below(100) < 30 ? Chance::Below(10) : 0;
    highlight = Chance::Below(100) < 30;
    hasRating = Chance::Below(100) < 20;
    isCompleted = Chance::Below(100) < 50;
    avatar = Samples::Avatar();
    icon.face = Any({Face::tribe, Face::tribe, Face::tribe, Face::dead, Face::robot, Face::neutral});
    icon.mood = Any({Mood::None, Mood::None, Mood::Happy, Mood::Angry});
    icon.diplomacyState = Any({State::Neutral, State::Neutral, State::Peace, State::BrokenPeace});
    icon.color = ColorUtil::ColorFromInt(Chance::Below(ColorUtil::WhiteInt));
    UpdateLayout();
}

// Half the presses count from 0 to 100 as a percentage, the others from a start below 1,000 up by
// at most 9,999.
void StatsRowDebugController::Animate()
{
    const int32_t start = Chance::Below(1000);
    if (Chance::Below(2) == 0) return Row(0).AnimateValue(0, 100, 2, 0.2f, "{0}%");
    Row(0).AnimateValue(start, start + Chance::Below(10'000), 2, 0.2f);
}

// The place must be below 7, since the array does not check it.
StatsRowView& StatsRowDebugController::Row(size_t place)
{
    if (!rows[place]) rows[place] = Template::Get("menus/stats/ReadRow").Make(object).Get<StatsRowView>();
    return *rows[place];
}
