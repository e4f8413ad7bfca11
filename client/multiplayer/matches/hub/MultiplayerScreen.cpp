/*
 * Fills the page of the player's matches, from the server and from this device. LoadAsync asks the
 * server for what has not been listed yet, and BuildListAsync gathers all data, then lays out
 * sections, advice, searches and local saves in one go. AddStartMessages does the same for a page
 * that has only messages and local saves. Events, and the return from a minimised window, refresh
 * the page. The flag hasAsked links loading and building: it tells a list still to be waited for
 * from one that failed to come.
 */
#include "client/multiplayer/matches/hub/MultiplayerScreen.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/events/SystemEvents.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/core/storage/ISyncedLocalGameDataManager.h"
#include "client/core/storage/VersioningInfoHolder.h"
#include "client/diagnostics/report/DebugCommands.h"
#include "client/menus/consent/ServerConsentContainer.h"
#include "client/menus/start/ServerNotices.h"
#include "client/multiplayer/matches/checklist/LoginDetails.h"
#include "client/multiplayer/matches/hub/HotseatSaves.h"
#include "client/multiplayer/matches/hub/MatchSections.h"
#include "client/multiplayer/matches/hub/MultiplayerSelectionScreen.h"
#include "client/multiplayer/matches/rows/GameInfoRow.h"
#include "client/multiplayer/matches/rows/LobbyGameInfoRow.h"
#include "client/multiplayer/matches/rows/MatchmakingGameInfoRow.h"
#include "client/multiplayer/matches/rows/MultiplayerInfoRow.h"
#include "client/multiplayer/matches/rows/Participants.h"
#include "client/multiplayer/people/profile/AvatarPopups.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/lists/LobbyManager.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/online/signin/AccountManager.h"
#include "client/online/signin/LoginManager.h"
#include "client/ui/lists/ListNotice.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"
#include "logic/model/GameSettings.h"
#include "stage/draw/Window.h"

namespace {

/// As the list has them now, each read once.
std::vector<MatchSections::Match> MatchesOf(const std::vector<GameSummaryViewModel>& summaries)
{
    // The summaries passed in serve only for their ids. The pointers lead into the manager's cache
    // and hold only until that cache changes; a match no longer cached is skipped.
    std::vector<MatchSections::Match> matches;
    for (const GameSummaryViewModel& summary : summaries)
        if (const auto* const game = GameManager::GetRemoteGameDataManager().TryGetCachedGameData(summary.GameId))
            matches.push_back({&game->gameSummaryViewModel, game->gameStateSummary ? &*game->gameStateSummary : nullptr});
    return matches;
}

/// The server keeps for each player whether their game can read the match, so that the others know why they wait. It does not
/// repeat what it is told, so the list takes that over by itself. The matches are void then.
void TellWhichCannotBeRead(const std::vector<MatchSections::Match>& matches)
{
    // Changes are gathered as copies first, because updating the manager inside the loop could
    // pull the summaries away from under the pointers being walked.
    std::vector<GameSummaryViewModel> told;
    for (const auto& [summary, state] : matches) {
        if (!summary->GameSummaryData) Log::Warning("Backend couldn't deserialize game {0}", summary->GameId);
        const auto* const own = GetParticipatorFromUserId(summary->Participators, AccountManager::PlayerAccountId());
        // Passed over if there is nothing to read, if the player is not in it, or if the server
        // already knows. A flag of false with no state is a difference and is reported as true;
        // the same flag with a state is not.
        if (!summary->GameSummaryData || !own || own->HasFailedParse == !state) continue;
        GameSummaryViewModel& now = told.emplace_back(*summary);
        // The player is found in the original list, and the distance from its start gives the
        // place in the copy: third there is index 2 here.
        now.Participators->at(static_cast<size_t>(own - summary->Participators->data())).HasFailedParse = !state;
        QuennoriaBackendAdapter::Instance().SetParticipationFailedParseFireAndForget({summary->GameId, !state});
    }
    for (const GameSummaryViewModel& summary : told) GameManager::GetRemoteGameDataManager().AddOrUpdateGameSummary(summary);
}

} // namespace

// ---- Coming and going

void MultiplayerScreen::Show(bool instant)
{
    NetworkListScreen::Show(instant);
    // Asked only while no answer is stored; a stored refusal counts as an answer.
    if (!SettingsUtils::HasServerConsentKey())
        PopupManager::GetServerConsentPopup([](bool answer) {
            ServerConsentContainer::SetHasServerConsentAndLogin(answer, false);
        }).Show();
}

void MultiplayerScreen::OnEnabled()
{
    NetworkListScreen::OnEnabled();
    // Takes whatever arguments a signal sends and ignores them, so one function serves signals of
    // different kinds.
    const auto refresh = [this](const auto&...) { RefreshUI(); };
    heard.push_back(BackendEvents::OnReceivedGameDeletion.Add(*this, refresh));
    heard.push_back(BackendEvents::OnGameSummariesUpdated.Add(*this, refresh));
    heard.push_back(BackendEvents::OnLobbiesUpdated.Add(*this, refresh));
    heard.push_back(GameManager::GetSyncedLocalGameDataManager().OnLocalGameChanged.Add(*this, refresh));
    heard.push_back(BackendEvents::OnRefreshUser.Add(*this, [this](const QuennoriaUserViewModel& user) {
        if (user.QuennoriaId == AccountManager::PlayerAccountId()) RefreshUI(); // it greets them by their name
    }));
    heard.push_back(SystemEvents::OnMultiplayerEnabledUpdated.Add(*this, [this] {
        SignInIfEnabled();
        RefreshUI();
    }));
}

void MultiplayerScreen::Update()
{
    // True only in the frame in which the window comes back: the exchange returns the former
    // value, true, and isPaused now holds false. While it stays minimised or open, the two agree
    // or the second test fails.
    if (std::exchange(isPaused, Window::IsMinimised()) && !isPaused) {
        SignInIfEnabled();
        RefreshUI();
    }
    NetworkListScreen::Update();
}

void MultiplayerScreen::SignInIfEnabled()
{
    // Harmless to call again while connected, as the handlers above do without checking.
    if (GameManager::IsMultiplayerEnabled() && !QuennoriaBackendAdapter::Instance().IsConnected())
        GameManager::GetLoginManager().Login(true, false);
}

// ---- The page

Task<> MultiplayerScreen::LoadAsync(bool forceReload)
{
    LobbyManager& lobbies = GameManager::GetLobbyManager();
    RemoteGameDataManager& games = GameManager::GetRemoteGameDataManager();
    // False for as long as the requests run, so a page built meanwhile waits for the lists and
    // does not report a failure.
    hasAsked = false;
    // A list that came before is kept unless a reload is forced. The lobbies are finished before
    // the matches are asked for.
    if (forceReload || !lobbies.HasListed()) co_await lobbies.UpdateLobbies();
    if (forceReload || !games.HasListed()) co_await games.UpdateGameSummaries(false);
    hasAsked = true;
}

Task<> MultiplayerScreen::AddStartMessages()
{
    const std::vector<HotseatSave> saves = co_await HotseatSaves::GetHotSeatGames();
    // All waiting is done before the token is taken, so nothing can suspend this function while
    // the list is half filled.
    co_await UntilAtRest();
    const Token filling = Refill();
    // This clears the list, so the local saves have to be added after it.
    NetworkScreenHelpers::AddStartMessagesCommon(this, *loginDetails, loadingKey);
    AddHotSeatGames(saves);
}

Task<> MultiplayerScreen::BuildListAsync()
{
    RemoteGameDataManager& games = GameManager::GetRemoteGameDataManager();
    const std::vector<HotseatSave> saves = co_await HotseatSaves::GetHotSeatGames();
    std::vector<LobbyGameViewModel> lobbies;
    // Once the server has been asked and still nothing is listed, the request has failed. The
    // lobbies then stay empty instead of being asked for again, and isWhole becomes false.
    if (!hasAsked || GameManager::GetLobbyManager().HasListed())
        lobbies = co_await GameManager::GetLobbyManager().GetLobbies(false);
    bool isWhole = GameManager::GetLobbyManager().HasListed(); // now, for the next listing may begin at any time
    std::vector<GameSummaryViewModel> summaries;
    if (!hasAsked || games.HasListed()) summaries = co_await games.GetGameSummaryViewModels(false);
    // Both lists must have arrived for the page to be whole; one alone still brings the failure
    // row.
    isWhole = isWhole && games.HasListed();
    std::vector<MatchmakingGameSummaryViewModel> searches;
    if (games.HasMatchmakingSummaryData()) searches = co_await games.GetMatchMakingGameSummaryViewModels(false);
    co_await UntilAtRest();

    const Token filling = Refill();
    if (AddMessagesUnlessSignedIn()) {
        DebugCommands::SetMuliplayerGameGuids(summaries, {});
        // Made after the last wait, as the pointers into the cache must not be held across one.
        const std::vector<MatchSections::Match> matches = MatchesOf(summaries);
        const MatchSections sections = MatchSections::Of(lobbies, matches, Clock::ServerNow());
        AddSections(sections);
        // With a list missing, nobody can say that there are no games, so the failure takes the
        // place of that advice. What did arrive is shown all the same.
        if (!isWhole)
            AddFailure();
        else if (sections.hasNoGamesYet)
            AddNoGamesRow();
        AddMatchmakingGames(searches);
        AddMatchmakingButton();
        // Comes last in this block because it may replace the cached summaries, after which
        // neither the matches nor the sections may be used.
        TellWhichCannotBeRead(matches);
    }
    // Outside the condition, so local matches are listed without a sign-in too. It counts the rows
    // above it and must stay at the end.
    AddHotSeatGames(saves);
}

void MultiplayerScreen::AddSections(const MatchSections& sections)
{
    for (const MatchSections::Section& section : sections.sections) {
        if (section.lobbies.empty() && section.matches.empty()) continue;
        AddHeader(section.key);
        for (const LobbyGameViewModel* const lobby : section.lobbies)
            AddRow<LobbyGameInfoRow>(*lobbyInfoRowTemplate, lobby->Id.ToString()).SetData(*lobby);
        for (const MatchSections::Match& match : section.matches)
            AddRow<GameInfoRow>(*gameInfoRowTemplate, match.summary->GameId.ToString()).SetData(*match.summary, match.state);
    }
}

void MultiplayerScreen::AddNoGamesRow()
{
    std::string advice =
        Localization::Get(AccountManager::GetFriendCount() > 0 ? "onlineview.nogames.start" : "onlineview.nogames.first");
    // Where a name can be chosen and has not been, that hint is put on a line above the advice.
    if (UpdateAvatarPopup::ChoosesName() && !AccountManager::HasChosenName())
        advice = Localization::Get("onlineview.nogames.nameless") + "\n" + advice;
    AddInfoRow().GreetAlone(std::move(advice));
}

void MultiplayerScreen::AddMatchmakingGames(const std::vector<MatchmakingGameSummaryViewModel>& searches)
{
    bool hasHeader = false;
    for (const MatchmakingGameSummaryViewModel& search : searches) {
        if (search.LobbyId) continue; // it stands above, as a lobby
        // The header is added with the first search that is shown. If every search already has a
        // lobby, there is none.
        if (!std::exchange(hasHeader, true)) AddHeader("onlineview.waiting");
        AddRow<MatchmakingGameInfoRow>(*matchmakingGameInfoRowTemplate, Format("Search{0}", search.Id)).SetData(search);
    }
}

void MultiplayerScreen::AddMatchmakingButton()
{
    AddInfoRow().SetTexts(Localization::Get("onlineview.or"), Localization::Get("onlineview.randommatch.start"));
    AddButtonRow(Localization::Get("onlineview.matchmaking"), [](int, const Pointer*) { OnNewMatchmakingGame(); });
}

void MultiplayerScreen::AddHotSeatGames(const std::vector<HotseatSave>& saves)
{
    if (!saves.empty()) AddHeader("onlineview.passplay");
    for (const HotseatSave& save : saves)
        AddRow<GameInfoRow>(*gameInfoRowTemplate, save.summary.GameId.ToString()).SetData(save.summary, &save.state);
    // The advice on local play is for those who have no local match and cannot play online either.
    if (!saves.empty() || (GameManager::IsMultiplayerEnabled() && SystemManager::HasServer())) return;

    // With no row and no checklist the notice stands for the whole page.
    if (RowCount() == 0 && loginDetails->Rows().empty())
        return notice->ShowEmpty("onlineview.passplay.none", "onlineview.passplay.start");
    // A row above makes this an alternative, introduced by "or". If only the checklist is filled,
    // RowCount is 0 and the heading stays empty.
    const std::string heading = RowCount() > 0 ? Localization::Get("onlineview.or") : "";
    AddInfoRow().SetTexts(heading, Localization::Get("onlineview.passplay.start"));
}

// ---- A search

void MultiplayerScreen::OnNewMatchmakingGame()
{
    constexpr int32_t A_DAY = 1440; // minutes
    // The server can switch off new searches. This is tested before the settings are touched, so a
    // refusal leaves them as they were.
    if (std::string message; !GameManager::GetVersioningInfoHolder().IsNewMatchmakingEnabled(&message)) {
        Log::Info("[MultiplayerIssue] issue onNewMatchmakingGame: '{0}'",
                  ServerNotices::TextOf(message, "versioning.newmatchmaking"));
        return ServerNotices::Show("versioning.newmatchmaking.title", message, "versioning.newmatchmaking");
    }
    // The settings of the last search are taken up again; the defaults are filled in only when
    // none could be loaded.
    if (!MultiplayerSelectionScreen::TryLoadPreviousSettings(GameType::Matchmaking)) {
        GameSettings& settings = GameManager::PreliminaryGameSettings();
        settings.opponentCount = GameSettings::DEFAULT_MATCHMAKING_OPPONENT_COUNT;
        settings.mapPreset = GameSettings::DEFAULT_MATCHMAKING_MAP_PRESET;
        settings.TimeLimit = A_DAY;
        // The same day in seconds, 1440 * 60 = 86400; the two limits have to be changed together.
        settings.BaseTimeSeconds = A_DAY * 60;
    }
    MultiplayerSelectionScreen::OnNewGameCommon();
}
