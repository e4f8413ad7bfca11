// The page "stats": every layout of a statistic row, and the ten info buttons.
#include "client/assets/UIIconData.h"
#include "client/menus/stats/infobuttons/TournamentInfoButtons.h"
#include "client/menus/stats/rows/StatsRowController.h"
#include "client/ui/kit/ColorUtil.h"
#include "client/ui/text/LocalizationUtils.h"
#include "logic/model/players/AvatarState.h"
#include "stage/core/Template.h"
#include "tools/gallery/kit/KitPage.h"

#include <array>
#include <random>

namespace {

constexpr const char* OVERLONG_NAME = "Her Serene Highness Oariwei the Third, Keeper of the Seven Lighthouses";

/// Fills one row of each layout with the same sample.
class StatsRowDebugController final : public Kind<StatsRowDebugController> {
public:
    std::string name = "name", text = "44%", subLabel = "subLabel";

    void UpdateLayout()
    {
        using namespace StatsRowController;
        const auto points = static_cast<float>(score);
        LayoutLabelAndText(Row(0), name, text, highlight);
        Row(0).SetSmallValue("11", icon.color);
        Row(0).SetShowSmallValue(true);
        Row(0).SetOneLineIconSprite(UIIconData::Get().GetSprite("GM_Glory"), true, 1, true, ColorConstants::blue);
        Row(0).RunLayout();
        LayoutLabelAndScore(Row(1), name, points, highlight);
        LayoutLabelAndTextAndSubtext(Row(2), name, text, subLabel, highlight);
        LayoutTribeAndScore(Row(3), icon.tribe, icon.skin, points, highlight);
        LayoutTaskRow(Row(4), name, text, subLabel, isCompleted);
        LayoutPlayerInfo(Row(5), icon, name, LocalizationUtils::FormatNumber(score), subLabel,
                         icon.face != SpriteData::SpecialFaceIcon::dead, highlight, income, hasRating ? "1,204" : "");
        LayoutHighscoreRow(Row(6), name, points, position, &avatar, !highlight);
    }

    void Randomize()
    {
        using Face = SpriteData::SpecialFaceIcon;
        using Mood = PlayerInfoIcon::Mood;
        using State = DiplomacyRelationState;
        name = Any({"Pezo", "Oarim", "Marit of the Marsh", "X", OVERLONG_NAME});
        text = Any({"44%", "6/10", "Done", "1,000,000/1,000,000"});
        subLabel = Any({"3 cities", "Ruled by Hiro (bot), 12 cities", OVERLONG_NAME});
        score = Below(999'999);
        position = 1 + Below(49);
        income = Below(100) < 30 ? Below(10) : 0;
        highlight = Below(100) < 30;
        hasRating = Below(100) < 20;
        isCompleted = Below(100) < 50;
        avatar = AvatarState::GetRandomAvatar();
        icon.face = Any({Face::tribe, Face::tribe, Face::tribe, Face::dead, Face::robot, Face::neutral});
        icon.mood = Any({Mood::None, Mood::None, Mood::Happy, Mood::Angry});
        icon.diplomacyState = Any({State::Neutral, State::Neutral, State::Peace, State::BrokenPeace});
        icon.color = ColorUtil::ColorFromInt(Below(ColorUtil::WhiteInt));
        UpdateLayout();
    }

    void Animate()
    {
        const int32_t start = Below(1000);
        if (Below(2) == 0) return Row(0).AnimateValue(0, 100, 2, 0.2f, "{0}%");
        Row(0).AnimateValue(start, start + Below(10'000), 2, 0.2f);
    }

private:
    StatsRowView& Row(size_t place)
    {
        if (!rows[place]) rows[place] = Template::Get("menus/stats/ReadRow").Make(object).Get<StatsRowView>();
        return *rows[place];
    }
    int32_t Below(int32_t end) { return std::uniform_int_distribution(0, end - 1)(chance); }
    template<class T> T Any(std::initializer_list<T> choices)
    {
        return choices.begin()[Below(static_cast<int32_t>(choices.size()))];
    }

    std::array<Ref<StatsRowView>, 7> rows;
    int32_t score = 12345, position = 3, income = 2;
    bool highlight = false, hasRating = true, isCompleted = true;
    AvatarState avatar = AvatarExtensions::CreateRandomState(1, 7);
    PlayerInfoIcon::LayoutInfo icon{TribeData::Type::Zaraz, SkinType::Default, SpriteData::SpecialFaceIcon::tribe, {0, 1, 1}};
    std::mt19937 chance{std::random_device()()};
};

void AddSampleRows(KitPage& page, const char* title, const char* name, const char* line)
{
    page.Section(title);
    auto& rows = Template::Get("menus/stats/Rows").Make(*page.content).Add<StatsRowDebugController>();
    rows.name = name;
    rows.subLabel = line;
    rows.UpdateLayout();
    Object& chips = page.Add("rows/Chips");
    for (const auto& [word, action] :
         {std::pair{"Randomize", &StatsRowDebugController::Randomize}, {"Animate", &StatsRowDebugController::Animate}}) {
        auto& button = page.Add<UITextButton>("buttons/Minor", &chips, word);
        button.SetText(word);
        button.OnClickedSignal.Add(rows, action);
    }
}

template<class T> T& InfoButton(KitPage& page, const std::string& name)
{
    return page.Specimen<T>("../menus/stats/buttons/" + name, "");
}

} // namespace

void FillStatsPage(KitPage& page)
{
    page.Section("Info buttons", {110, 124});
    InfoButton<GameModeButtonWrapper>(page, "GameMode").SetData(GameMode::Sandbox, GameType::SinglePlayer, 0);
    InfoButton<MapSizeButtonWrapper>(page, "MapSize").SetData(16, MapPreset::Lakes, 42);
    InfoButton<MoreInfoButtonWrapper>(page, "MoreInfo").SetData("Turn: 12\n<link=\"GAME_INFO_ID\">Match 4711</link>");
    InfoButton<TimerInfoButtonWrapper>(page, "TimerInfo").SetData(1440);
    InfoButton<TournamentGameModeButtonWrapper>(page, "TournamentGameMode").SetData(GameMode::Might, GameType::Competitive, 0);
    InfoButton<TournamentGameSettingsButtonWrapper>(page, "TournamentGameSettings").SetData(0, MapPreset::Pangea);
    InfoButton<MoreTournamentInfoButtonWrapper>(page, "MoreTournamentInfo").SetData("", "Four rounds on one evening.");
    InfoButton<TournamentBracketButtonWrapper>(page, "TournamentBracket");
    InfoButton<TournamentSlotsButtonWrapper>(page, "TournamentSlots").SetData(32, "19 of 32 seats are taken.");
    InfoButton<TournamentStateButtonWrapper>(page, "TournamentState").SetData("Open");
    AddSampleRows(page, "A short name", "Pezo", "3 cities");
    AddSampleRows(page, "An overlong name", OVERLONG_NAME, OVERLONG_NAME);
}
