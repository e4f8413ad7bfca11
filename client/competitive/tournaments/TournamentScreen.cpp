/*
 * Lists queues and tournaments in sections, with the account button above and fixed links below.
 * LoadAsync has the TournamentManager ask the server, BuildListAsync takes what the manager then
 * knows, and ShowList makes the rows. The manager's two events and each logo that arrives call
 * RefreshUI. Besides its rows the screen keeps only the logos, from when they are asked for until
 * it is disabled.
 */
#include "client/competitive/tournaments/TournamentScreen.h"

#include "base/Clock.h"
#include "client/assets/backdrops/StartSceneBg.h"
#include "client/competitive/account/CMAccountButton.h"
#include "client/competitive/account/ChallengermodeConnection.h"
#include "client/competitive/account/ServerPages.h"
#include "client/competitive/tournaments/LabelButtonRow.h"
#include "client/competitive/tournaments/TournamentRows.h"
#include "client/competitive/tournaments/TournamentSections.h"
#include "client/core/GameManager.h"
#include "client/multiplayer/matches/rows/MultiplayerInfoRow.h"
#include "client/online/web/ImageDownloader.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/Localization.h"
#include "stage/draw/Texture.h"

void TournamentScreen::OnCreated()
{
    NetworkListScreen::OnCreated();
    connection->OnChanged.Add(*this, [this] { UpdateNavigation(); });
}

void TournamentScreen::OnEnabled()
{
    NetworkListScreen::OnEnabled();
    StartSceneBg::SetBright(false);
    // The record itself is ignored, because a change can move it to another section, and those are
    // worked out from the whole list.
    heard.push_back(TournamentManager::OnTournamentUpdated.Add(*this, [this](SharedTournament) { RefreshUI(); }));
    heard.push_back(TournamentManager::OnTournamentMatchmakingUpdated.Add(*this, [this](SharedQueue) { RefreshUI(); }));
}

void TournamentScreen::OnDisabled()
{
    NetworkListScreen::OnDisabled();
    // Lets the textures go, and also forgets which addresses were asked for, so a logo that failed
    // to come is tried again next time.
    icons.clear();
}

Control* TournamentScreen::AboveList() const { return accountButton->button(); }

Task<> TournamentScreen::LoadAsync(bool)
{
    TournamentManager& manager = GameManager::GetTournamentManager();
    accountButton->UpdateConnectionStatus();
    connection->UpdateConnectionStatus();
    // After an earlier listing the known ones are shown at once, before the waits below.
    if (manager.HasListed()) ShowKnown();
    co_await manager.UpdateTournaments();
    co_await manager.UpdateMatchmakingQueues();
}

Task<> TournamentScreen::BuildListAsync()
{
    co_await UntilAtRest();
    const std::vector<SharedQueue> queues = co_await GameManager::GetTournamentManager().GetMatchmakingQueues(false);
    const std::vector<SharedTournament> tournaments = co_await GameManager::GetTournamentManager().GetTournaments(false);
    // Asked after both waits, so that a first listing has had its chance. A later refresh that
    // fails does not count as failure here, since HasListed stays true and the known tournaments
    // are still worth showing.
    ShowList(tournaments, queues, !GameManager::GetTournamentManager().HasListed());
}

void TournamentScreen::ShowList(const std::vector<SharedTournament>& tournaments, const std::vector<SharedQueue>& queues,
                                bool hasFailed)
{
    ++builds;
    // Needs its name: without one the token would be destroyed at the end of this line, before any
    // row is added.
    const Token filling = Refill();
    if (hasFailed)
        AddFailure();
    else if (tournaments.empty())
        AddInfoRow().SetTexts({}, Localization::Get("onlineview.tournaments.info.notournaments"));
    // Runs after a failure or an empty list as well, since queues may be known even when no
    // tournament is.
    for (const TournamentSection& section : TournamentSection::Of(tournaments, queues, Clock::ServerNow())) {
        AddHeader(section.headerKey);
        for (const SharedQueue& queue : section.queues) {
            auto& row = AddRow<TournamentMatchmakingInfoRow>(*queueRowTemplate, queue->QueueId.ToString());
            row.SetData(queue);
            ShowLogo(row, queue->LogoUrl);
        }
        for (const SharedTournament& tournament : section.tournaments) {
            auto& row = AddRow<TournamentInfoRow>(*tournamentRowTemplate, tournament->Id.ToString());
            // The record goes in before the logo, because the choice of a substitute sprite asks
            // the record whether it is official.
            row.SetData(tournament);
            ShowLogo(row, tournament->LogoUrl);
        }
    }
    AddHeader("onlineview.tournaments.more");
    AddLabelButtonRow("onlineview.tournaments.info.ladder", "onlineview.ladder",
                      [] { UIManager::Instance->ShowScreen(Screens::LadderScreen); }); // from where the way back leads here
    AddLabelButtonRow("onlineview.tournaments.info.description.faq", "onlineview.tournaments.info.description.faq.button",
                      &ServerPages::OpenRules);
}

void TournamentScreen::ShowLogo(EventRow& row, const std::optional<std::string>& address)
{
    // The empty entry marks the address as asked for. Each refresh comes through here again, and
    // two rows may share an address, but only the first call inserts and so starts the download.
    if (address && !address->empty() && icons.try_emplace(*address).second)
        GameManager::GetImageDownloader().DownloadImage(
            *address, [screen = Ref(*this)](std::shared_ptr<Texture> logo, const std::string& from) {
                // The answer may come after the screen is gone or has been left; storing it then
                // would fill icons again after OnDisabled has cleared them.
                if (!screen || !screen->IsOn()) return;
                screen->icons[from] = std::move(logo);
                screen->RefreshUI();
            });
    const auto logo = icons.find(address.value_or(""));
    // The entry stays null while the download runs, and null gives the row its built-in sprite.
    // The refresh that follows the download finds the texture here.
    row.SetTournamentIcon(logo != icons.end() && logo->second ? logo->second->Whole() : nullptr);
}

void TournamentScreen::AddLabelButtonRow(const std::string& headerKey, const std::string& buttonKey, std::function<void()> action)
{
    auto& row = AddRow<LabelButtonRow>(*labelButtonRowTemplate, headerKey);
    row.header->SetKey(headerKey);
    row.button->SetKey(buttonKey);
    // If the row has been filled before, its old action would otherwise remain, and one press
    // would run both.
    row.button->ClearCallbacks();
    row.button->OnClickedSignal.Add(*this, std::move(action));
}
