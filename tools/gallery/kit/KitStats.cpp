// The page "stats": every layout of a statistic row, and the ten info buttons.
#include "client/diagnostics/harnesses/range/StatsRowDebugController.h"
#include "client/menus/stats/infobuttons/TournamentInfoButtons.h"
#include "client/ui/buttons/UITextButton.h"
#include "stage/core/Template.h"
#include "tools/gallery/kit/KitPage.h"

namespace {

// Stands as both name and sub label in the second group of rows, so that both texts are too long
// at once.
constexpr const char* OVERLONG_NAME = "Her Serene Highness Oariwei the Third, Keeper of the Seven Lighthouses";

void AddSampleRows(KitPage& page, const char* title, const char* name, const char* line)
{
    page.Section(title);
    auto& rows = Template::Get("menus/stats/Rows").Make(*page.content).Add<StatsRowDebugController>();
    rows.name = name;
    rows.subLabel = line;
    // Comes after both assignments, so that the layout is worked out from the new name and sub
    // label.
    rows.UpdateLayout();
    Object& chips = page.Add("rows/Chips");
    // The element type is deduced from the first entry alone, which is why only that one spells
    // out std::pair; the second braces are converted to it.
    for (const auto& [word, action] :
         {std::pair{"Randomize", &StatsRowDebugController::Randomize}, {"Animate", &StatsRowDebugController::Animate}}) {
        auto& button = page.Add<UITextButton>("buttons/Minor", &chips, word);
        button.SetText(word);
        // Binds the member function to the rows made in this call, so the buttons of one group
        // leave the other group alone.
        button.OnClickedSignal.Add(rows, action);
    }
}

// Hands back the component by reference, which lets the caller chain SetData; the name "GameMode"
// becomes "../menus/stats/buttons/GameMode".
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
    // The one button here that gets no data after it is made.
    InfoButton<TournamentBracketButtonWrapper>(page, "TournamentBracket");
    InfoButton<TournamentSlotsButtonWrapper>(page, "TournamentSlots").SetData(32, "19 of 32 seats are taken.");
    InfoButton<TournamentStateButtonWrapper>(page, "TournamentState").SetData("Open");
    AddSampleRows(page, "A short name", "Pezo", "3 cities");
    AddSampleRows(page, "An overlong name", OVERLONG_NAME, OVERLONG_NAME);
}
