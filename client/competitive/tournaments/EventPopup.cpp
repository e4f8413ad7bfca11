/*
 * Fills a popup with the data of an event or, when there is none, with a short text and one
 * button. Init finds the parts by their paths in the template, so it has to run before they are
 * filled. ShowEvent and ShowNoEvent switch the same group of parts on and off. The status strip
 * and the step button are set separately, and a press on the button comes back to the derived
 * class through Take.
 */
#include "client/competitive/tournaments/EventPopup.h"

#include "client/competitive/tournaments/TournamentStatusDisplay.h"
#include "client/menus/stats/infobuttons/TournamentInfoButtons.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/screens/UINavigationManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/PlainName.h"
#include "client/ui/text/RichTextExtension.h"
#include "logic/model/bytes/VersionManager.h"

void EventPopup::Init()
{
    MatchPopup::Init();
    FindPart(statusDisplay, "List/Content/Status");
    FindPart(tournamentGameSettingsButton, "List/Content/Facts/World");
    FindPart(tournamentGameModeButton, "List/Content/Facts/Mode");
    FindPart(tournamentSlotsButton, "List/Content/Facts/Slots");
    FindPart(tournamentMoreInfoButton, "List/Content/Facts/Info");
    FindPart(hostButton, "List/Content/Host");
}

void EventPopup::ShowParts(bool show)
{
    for (const char* const part : {"Line", "Status", "Facts", "Host"}) content->object.Find(part)->SetActive(show);
}

void EventPopup::ShowTexts(const std::optional<std::string>& name, const std::optional<std::string>& about,
                           const std::optional<std::string>& host)
{
    ShowParts(true);
    SetHeader(PlainName(name));
    SetDescription(RichTextExtension::Plain(about.value_or("")));
    const bool hasHost = host && !host->empty();
    hostButton->SetText(Localization::Get("onlineview.tournament.info.host", hasHost ? PlainName(host) : "Ostrevel"));
}

void EventPopup::ShowSettings(const std::optional<TournamentGameSettingsViewModel>& settings)
{
    constexpr int32_t SCORE_LIMIT = 10'000;
    tournamentGameSettingsButton->object.SetActive(settings.has_value());
    tournamentGameModeButton->object.SetActive(settings.has_value());
    if (!settings) return;
    tournamentGameSettingsButton->SetData(settings->MapWidth, settings->MapPreset);
    tournamentGameModeButton->SetData(settings->GameMode, GameType::Multiplayer, SCORE_LIMIT);
}

void EventPopup::ShowNoEvent(std::string_view headerKey)
{
    ShowParts(false);
    SetHeader(Localization::Get(headerKey));
    SetDescription(Localization::Get("gameinfo.nodata.tournament"));
    // Empty values clear what an earlier event may have set here, since the same popup can go from
    // an event to none.
    SetLeaveButton({}, {});
    SetButtonData({OkButton()});
}

void EventPopup::ShowStatus(const StatusLine& line, std::function<void()> whenTimeIsUp)
{
    // Indexed by the number behind the tone, so the order must follow the enum, and a new tone
    // needs an entry here.
    constexpr const char* COLORS[] = {"Stitch", "Blue", "Green"}; // by Tone
    statusDisplay->object.SetActive(!line.text.empty());
    statusDisplay->SetColor(Color::Named(COLORS[static_cast<size_t>(line.tone)]));
    statusDisplay->SetLabel(line.text, line.timer, std::move(whenTimeIsUp), line.isCountdown);
}

void EventPopup::ShowStep(NextStep step, bool closesPopup)
{
    using States = PopupButtonData::States;
    // Indexed by the number behind the step. The first entry is never read, as None adds no
    // button. Confirm and ConfirmLater share a label and differ in state: the later one is shown
    // disabled.
    constexpr const char* KEYS[] = {"", "buttons.join", "buttons.confirm", "buttons.confirm", "buttons.gotogame", "buttons.view"};
    std::vector<PopupButtonData> buttons{BackButton()};
    if (step != NextStep::None)
        buttons.emplace_back(
            KEYS[static_cast<size_t>(step)], step == NextStep::ConfirmLater ? States::Disabled : States::Selected,
            [this, step] { Take(step); }, 1, closesPopup);
    SetButtonData(std::move(buttons));
    // New buttons may have replaced the one that had the focus. The focus is moved only then, so
    // an update does not pull the player away from another control.
    if (!UINavigationManager::IsValidSelectable(CurrentSelectable())) ReturnFocus();
}

std::string EventPopup::InfoLine(std::string_view key, const std::string& value)
{
    return Localization::Get("common.labelled", Localization::Get(key), value) + '\n';
}

std::string EventPopup::LinkToOverview()
{
    return Format("<link=TOURNAMENT_LINK><b><u>{0}</u></b></link>\n", Localization::Get("onlineview.tournament.info.overview"));
}

bool EventPopup::IsGameTooOld(int32_t minimumGameVersion)
{
    // The minimum itself is enough: with a minimum of 50, game version 50 passes, while 49 brings
    // up the dialog and returns true.
    if (VersionManager::GAME_VERSION >= minimumGameVersion) return false;
    Dialogs::Tell(Localization::Get("versioning.newmultiplayer.title"), Localization::Get("versioning.tournament"));
    return true;
}
