// The end of a command, of a turn and of the match.

#include "client/core/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/events/UIEvents.h"
#include "client/hud/notifications/NotificationBase.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/session/ClientBase.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/session/reactions/story/EndMatchReaction.h"
#include "client/session/reactions/story/Story.h"
#include "client/session/reactions/story/StoryReactions.h"
#include "client/ui/popups/IconPopup.h"
#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "logic/match/GameOverAction.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/turns/EndCommandAction.h"
#include "logic/turns/EndTurnAction.h"
#include "stage/system/Preferences.h"

/// A recap takes a breath after what has done harm.
class EndCommandReaction final : public ActionReaction<EndCommandAction> {
public:
    using ActionReaction::ActionReaction;
    std::string ToString() const override { return Format("{0} (CommandType: {1})", ClassName(), action.commandType); }

    void Execute(Completion onComplete) override
    {
        const CommandType type = action.commandType;
        const bool isBlow = type == CommandType::Attack || type == CommandType::Capture || type == CommandType::Destroy;
        // Completion goes through DelayCall in either case, only the delay differs: an Attack in a
        // recap waits 300, the same Attack in live play 0, and so does any other command in a
        // recap.
        GameManager::DelayCall(isBlow && ReactionUtils::IsRecap() ? 300 : 0, onComplete);
    }
};

// Announces the end of a turn and, in online matches, whom the match now waits for. In a recap
// both are left out, but the event is still raised.
class EndTurnReaction final : public ActionReaction<EndTurnAction> {
public:
    using ActionReaction::ActionReaction;

    void Execute(Completion onComplete) override
    {
        if (!ReactionUtils::IsRecap()) {
            NotificationManager::Alert(Localization::Get("wcontroller.turn.end"));
            if (GameTypeUtils::IsOnline(Story::Match().Settings.gameType)) PassOnline();
        }
        // Raised before the completion is scheduled, and in recaps too, so listeners hear of each
        // turn that ends here.
        GameEvents::OnTurnEnded.Raise();
        // The longer delay is for a spectator whose own side has just ended its turn; for
        // everybody else the next action follows without delay.
        GameManager::DelayCall(GameManager::IsPlayerViewing(action.PlayerId) && Story::IsSpectating() ? 1000 : 0, onComplete);
    }

private:
    // Shows a card naming the next human player. It stays away if there is no such player, if the
    // turn was not that of the viewed player, or if the match already has a winner.
    void PassOnline() const
    {
        const GameState& state = Story::Match();
        const std::optional<int32_t> next = state.TryGetNextHumanPlayerIndex(state.CurrentPlayerIndex);
        const PlayerState* winner = nullptr;
        // TryGetWinner serves only as a test here; the winner it fills in is not used.
        if (!next || !GameManager::IsPlayerViewing(action.PlayerId) || state.TryGetWinner(winner)) return;
        if (Story::IsSpectating()) return;          // the computer plays for who is out
        if (Story::Session().HasLostMove()) return; // which is being told
        // What was found is a position in PlayerStates, not an id, and the name and the comparison
        // below need the id.
        const uint8_t id = state.PlayerStates[static_cast<size_t>(*next)].Id;
        // If the next human is the local player, as when all others are computer players, there is
        // nobody to wait for and no card.
        NotificationBase* const card =
            id == GameManager::LocalPlayer()->Id ? nullptr : NotificationManager::GetBasicNotification();
        if (!card) return;
        card->SetTitle(Localization::Get("wcontroller.turn.passed.title"));
        card->SetMessage(Localization::Get("wcontroller.turn.passed", Story::RulerName(id)));
        // Captures nothing and asks for the current state at each call, because the match may have
        // been closed or moved on by then. Once the turn has come round to the viewed player, the
        // card no longer holds.
        card->StillHolds = [] {
            const GameState* const match = GameManager::GetGameState();
            if (!match || Story::IsSpectating()) return false; // who has resigned since has no other turn
            return !GameManager::IsPlayerViewing(match->CurrentPlayer()) && !Story::Session().HasLostMove();
        };
        card->Show();
    }
};

void EndMatchReaction::Execute(Completion onComplete)
{
    // A replay has no result to show: the HUD is refreshed and the replay can go on.
    if (Story::Session().IsReplay()) {
        UIEvents::OnForceRefreshHud.Raise();
        return onComplete();
    }
    // The completion is moved away here, so nothing below may call it.
    Story::NeverComplete(std::move(onComplete));
    NotificationManager::HideAlert();
    ShowResult();
}

void EndMatchReaction::ShowResult()
{
    const GameState& state = Story::Match();
    const PlayerState& local = *GameManager::LocalPlayer();
    const PlayerState* winner = nullptr;
    // Winner and local player are compared by address, so both must come from the same match
    // state. A negative resignedAtCommandIndex means not resigned: a leading player who resigned
    // at command 12 has not won, though the winner's id is still passed on.
    const bool hasWon = state.TryGetWinner(winner) && winner == &local && local.resignedAtCommandIndex < 0;
    // Without a winner the id passed is 0.
    GameManager::MatchEnded(hasWon, PlayerExtensions::GetScore(local, state), winner ? winner->Id : 0);
}

/// Says who has won, unless the turns were counted: then everybody knows that it is over.
class GameOverReaction final : public StoryReaction<GameOverAction> {
public:
    using Told::Told;

private:
    Task<> Play() override
    {
        const GameSettings& settings = Story::Match().Settings;
        // Counted before the checks below, so that games with a turn limit count too. Replays are
        // left out, or watching a game again would raise the number.
        if (settings.gameType == GameType::SinglePlayer && !Story::Session().IsReplay()) {
            Preferences::SetInt("LocalPlayedGames", Preferences::GetInt("LocalPlayedGames") + 1);
            Preferences::Save();
        }
        // The winner's id is looked up in the steps below, so an unknown player must end the
        // reaction here.
        if (settings.rules.TurnLimit >= 1 || !Story::HasPlayers({action.WinningPlayerId})) co_return;
        const uint8_t winner = FindWinner(action.WinningPlayerId);
        const std::optional<std::string> description = GetDescription(winner);
        // No description means that this player gets no popup at all.
        if (description) co_await Story::Tell(Story::WithHead(winner), GetHeader(), *description);
    }

    /// In the result of an online match, whoever has resigned stands behind the others, however far ahead. But glory is reached by
    /// points, also by those who play on for one who has left.
    static uint8_t FindWinner(uint8_t leader)
    {
        const GameState& state = Story::Match();
        const bool isForGlory =
            state.Settings.rulesGameMode == GameMode::Glory && GameModeUtils::HasReachedGlory(Story::Player(leader), state);
        // Offline, or once the leader has reached glory, the leader stands as given. Otherwise the
        // online ranking decides: if leader 2 has resigned and player 1 has not, player 1 is
        // named.
        if (isForGlory || !GameTypeUtils::IsOnline(state.Settings.gameType)) return leader;
        return state.GetPlayersSortedByRankForMultiplayerResults().front()->Id;
    }

    static std::string GetHeader()
    {
        const GameMode mode = Story::Match().Settings.rulesGameMode;
        // Relies on the order of the enumerators: a mode placed between Perfection and Might gets
        // its own title, and one outside that range the general heading.
        const bool hasGoal = mode >= GameMode::Perfection && mode <= GameMode::Might;
        return hasGoal ? Localization::Get(GameModeUtils::GetTitle(mode)) : Localization::Get("world.gameover");
    }

    static std::optional<std::string> GetDescription(uint8_t winner)
    {
        const GameState& state = Story::Match();
        // Checked before the mode, so a nearly full match gives this reason whatever its goal was.
        if (state.IsNearlyFull()) return Localization::Get("misc.matchfull");
        // Whoever is not first in the online ranking has lost. This compares addresses and does
        // not look at the winner passed in.
        const bool hasLost = state.GetPlayersSortedByRankForMultiplayerResults().at(0) != GameManager::LocalPlayer();
        switch (state.Settings.rulesGameMode) {
        case GameMode::Perfection:
            return Localization::Get(hasLost ? "gamemode.perfection.loss" : "gamemode.perfection.win");
        case GameMode::Domination:
            return Localization::Get(hasLost ? "gamemode.domination.loss" : "gamemode.domination.win");
        case GameMode::Glory:
            // Glory has three outcomes. If the score was reached, winner and losers alike read the
            // limit and the winning tribe. If it was not, losers get no popup, and the one who is
            // left reads of being the last human.
            if (GameModeUtils::HasReachedGlory(Story::Player(winner), state))
                return Localization::Get("gamemode.glory.win", LocalizationUtils::FormatNumber(state.Settings.rules.ScoreLimit),
                                         Story::LinkedTribe(winner));
            if (hasLost) return std::nullopt;
            return Localization::Get("gamemode.might.win.last.human");
        case GameMode::Might:
            // Losers are told nothing here; the winner's text depends on whether the second last
            // player resigned or was beaten.
            if (hasLost) return std::nullopt;
            return Localization::Get(GameStateUtils::SecondLastPlayerResigned(state) ? "gamemode.might.win.last.human"
                                                                                     : "gamemode.might.win");
        case GameMode::Custom:
        case GameMode::Sandbox:
            return Localization::Get("endscreen.winner", Story::RulerName(winner));
        default:
            return std::nullopt;
        }
    }
};

ReactionManager::Table EndingReactions()
{
    using ReactionManager::Row;
    return {Row<EndCommandReaction>(), Row<EndTurnReaction>(), Row<EndMatchReaction>(), Row<GameOverReaction>()};
}
