/*
 * Turns a press on the clock of a match into one popup. ShowClockPopup decodes the state, lets
 * TurnTime choose an offer and builds the popup for it, whose buttons start the requests to skip,
 * kick or remind, or lead on to resigning. Who has the move is copied into a SlowPlayer, so the
 * buttons act on the player of that moment. Each popup also gets a StillAsked check that compares
 * the turn it was made for with the cached one.
 */
#include "client/multiplayer/matches/popups/ClockPopup.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/multiplayer/matches/popups/MatchActions.h"
#include "client/multiplayer/matches/rows/Participants.h"
#include "client/multiplayer/matches/rows/TurnTime.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/lists/GameSummaryUtils.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/text/LocalizationUtils.h"

namespace {

/// Whoever has the move.
struct SlowPlayer {
    Guid gameId, userId;
    std::string name;
};

void CountClick(const SlowPlayer& who, const char* option)
{
    GameManager::GetAnalyticsManager().SendEvent("opponent_time_up_popup_click", {{"option", option}, {"game_id", who.gameId}});
}

// Takes who by value because the body goes on after the co_await, when the lambda that called it
// may be gone. The same holds for the two requests below.
Task<> SkipTurn(Owner&, SlowPlayer who)
{
    Log::Info("Skip Player: {0}", who.userId);
    CountClick(who, "skip turn");
    const SkipTurnBindingModel request{.GameId = who.gameId, .UserId = who.userId};
    const auto response = co_await QuennoriaBackendAdapter::Instance().SkipTurn(request);
    Dialogs::ShowIfRefused(response);
}

Task<> KickPlayer(Owner&, SlowPlayer who)
{
    CountClick(who, "kick");
    const KickBindingModel request{who.gameId, who.userId};
    const auto response = co_await QuennoriaBackendAdapter::Instance().Kick(request);
    Dialogs::ShowIfRefused(response);
}

Task<> RemindPlayer(Owner&, SlowPlayer who)
{
    CountClick(who, "remind");
    const RemindPlayerBindingModel request{who.gameId, who.userId};
    const auto response = co_await QuennoriaBackendAdapter::Instance().RemindPlayer(request);
    // The confirmation comes only if no refusal was shown, so the player sees one message and not
    // both.
    if (!Dialogs::ShowIfRefused(response))
        Dialogs::Tell(Localization::Get("gameitem.remind.notify"), Localization::Get("gameitem.remind.notify.info", who.name));
}

void PlayerAlreadyReminded(const SlowPlayer& who)
{
    Dialogs::Tell(Localization::Get("gameitem.remind.max"), Localization::Get("gameitem.remind.max.info", who.name));
}

/// As far as the list knows.
std::function<bool()> WhileTurnLasts(const Guid& gameId, const GameStateSummary& state)
{
    // Player and turn are copied now and compared with the cached state at each call. If turn 7
    // was captured and the cache says 8, the answer is false; so it is for a match that has ended.
    return [gameId, player = state.CurrentPlayer, turn = state.CurrentTurn] {
        const RemoteGameDataManager& games = GameManager::GetRemoteGameDataManager();
        const auto* const game = games.TryGetCachedGameData(gameId);
        // A match that is not in the cache counts as lasting only until the list has arrived.
        // After that its absence means that the question is out of date.
        if (!game || !game->gameStateSummary) return !games.HasListed();
        const GameStateSummary& now = *game->gameStateSummary;
        const bool hasEnded = game->gameSummaryViewModel.State == GameSessionState::Ended;
        return !hasEnded && now.CurrentPlayer == player && now.CurrentTurn == turn;
    };
}

BasicPopup& GetOffer(std::string_view headerKey, std::string description, std::string actionKey, std::function<void()> action)
{
    return Dialogs::Get(Localization::Get(headerKey), std::move(description),
                        {{"buttons.back"}, {std::move(actionKey), PopupButtonData::States::Selected, std::move(action)}});
}

} // namespace

void ShowClockPopup(const GameSummaryViewModel& summary)
{
    using Offer = TurnTime::Offer;
    const std::optional<GameStateSummary> state = DecodedStateOf(summary);
    // Without a decoded state the offer is None and the function returns at once, which is why the
    // code below may dereference state.
    const Offer offer = state ? TurnTime::OfferOf(summary, *state, Clock::ServerNow()) : Offer::None;
    if (offer == Offer::None) return;

    RemoteGameDataManager& games = GameManager::GetRemoteGameDataManager();
    const GamePlayerSummary* const current = GameSummaryUtils::GetPlayerSummaries(*state).Current;
    const SlowPlayer who{summary.GameId, current->QuennoriaId.value_or(Guid()), NameOf(summary, *state, current)};
    // An unknown time left does not stop the popup; a default TimeSpan is formatted instead.
    const std::string left =
        LocalizationUtils::GetTimeString(games.GetGameTimeLeftForCurrentPlayer(who.gameId).value_or(TimeSpan()));
    // Copies who, since the lambda is kept by the popup and runs after this function has returned.
    const auto kick = [&games, who] { KickPlayer(games, who); };

    // Only popups about a turn that has run out are counted as viewed, the own one under another
    // event name than that of an opponent. TimeLeft, OwnTimeLimit and Remind send nothing here.
    if (offer == Offer::Resign)
        GameManager::GetAnalyticsManager().SendEvent("time_up_popup_view", {{"game_id", who.gameId}});
    else if (offer == Offer::Kick || offer == Offer::SkipOrKick)
        GameManager::GetAnalyticsManager().SendEvent("opponent_time_up_popup_view", {{"game_id", who.gameId}});

    const auto show = [&](BasicPopup& popup) {
        popup.StillAsked = WhileTurnLasts(who.gameId, *state);
        Dialogs::Show(popup);
    };
    switch (offer) {
    case Offer::None:
        return;
    case Offer::TimeLeft:
        return show(
            Dialogs::Get(Localization::Get("gameitem.timeleft"), Localization::Get("gameitem.timeleft.info", who.name, left)));
    case Offer::OwnTimeLimit:
        return show(Dialogs::Get(Localization::Get("gameitem.timelimit"), Localization::Get("gameitem.timelimit.info", left)));
    case Offer::Remind:
        return show(GetOffer("gameitem.slow", Localization::Get("gameitem.slow.info", who.name, left), "gameitem.slow.action",
                             [&games, who, wasReminded = summary.ReminderSent.has_value()] {
                                 // wasReminded is fixed when the popup is built. The cast to void
                                 // gives both branches of the conditional the same type, as
                                 // RemindPlayer returns a Task.
                                 wasReminded ? PlayerAlreadyReminded(who) : void(RemindPlayer(games, who));
                             }));
    case Offer::Resign:
        return show(GetOffer("gameitem.timeup", Localization::Get("gameitem.timeup.info"), "onlineview.game.resign",
                             [who, hasStarted = summary.State == GameSessionState::Started] {
                                 // Outside the Started state the button is still there, but a
                                 // press asks nothing.
                                 if (hasStarted) MatchActions::AskToResign(who.gameId);
                             }));
    case Offer::Kick:
        return show(GetOffer("gameitem.kick", Localization::Get("gameitem.kick.info", who.name), "gameitem.kick.action", kick));
    case Offer::SkipOrKick:
        // This has to remain the last case: popup is initialised without braces of its own, and
        // C++ allows no jump past that to a later label.
        BasicPopup& popup = GetOffer("gameitem.skipturn", Localization::Get("gameitem.skipturn.info", who.name),
                                     "gameitem.skipturn.action", [&games, who] { SkipTurn(games, who); });
        // Kicking goes into the top button as a third choice beside back and skip. It is wrapped
        // because this callback receives two arguments that kick does not take.
        popup.SetTopButtonData(PopupButtonData("gameitem.kick.action", PopupButtonData::States::Alternative,
                                               [kick](int, const Pointer*) { kick(); }));
        return show(popup);
    }
}
