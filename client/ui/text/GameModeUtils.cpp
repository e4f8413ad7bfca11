/*
 * Supplies the wording for game modes, difficulties and the end of a match. Titles, descriptions
 * and difficulty names come back as localization keys that the caller still has to look up,
 * whereas the win and lose messages are finished text. Those messages read the open match, and a
 * nearly full one overrides whatever the mode would say.
 */
#include "client/ui/text/GameModeUtils.h"

#include "backend/records/Enumerations.h"
#include "base/Text.h"
#include "client/core/GameManager.h"
#include "client/core/settings/SystemManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/PlayerNames.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"

/// Empty for a value without a name.
template<class E> static std::string KeyOfValue(std::string_view pattern, E value)
{
    // The key comes from the enumerator's own name: Domination gives "gamemode.domination".
    // Renaming an enumerator therefore changes the key that is looked up.
    const std::string_view name = NamesOf<E>().NameOf(static_cast<int64_t>(value));
    return name.empty() ? "" : Format(pattern, ToLowerAscii(name));
}

std::string GameModeUtils::GetTitle(GameMode mode) { return KeyOfValue("gamemode.{0}", mode); }

std::string GameModeUtils::GetDescription(GameMode mode)
{
    return mode == GameMode::Tutorial ? "" : KeyOfValue("gamemode.{0}.description", mode);
}

std::string GameModeUtils::GetDifficultyName(BotDifficulty difficulty)
{
    return KeyOfValue("gamesettings.difficulty.{0}", difficulty);
}

bool GameModeUtils::HasReachedGlory(const PlayerState& player, const GameState& state)
{
    const int32_t limit = state.Settings.rules.ScoreLimit;
    // A limit of zero or less is never reached. Testing that first also matters for the cast,
    // which would turn -1 into 4294967295.
    return limit > 0 && player.score >= static_cast<uint32_t>(limit);
}

/// Who has run for it and lost reads the same as the winner. Empty when nobody was left to run.
static std::string DescribeGlory()
{
    const GameState* const state = GameManager::GetGameState();
    const PlayerState* winner = nullptr;
    // A winner below the score limit has won in some other way, so this stays empty and
    // GetWinMessage takes its text for missing opponents.
    if (!state || !state->TryGetWinner(winner) || !winner || !GameModeUtils::HasReachedGlory(*winner, *state)) return {};
    return Localization::Get("gamemode.glory.win", LocalizationUtils::FormatNumber(state->Settings.rules.ScoreLimit),
                             ClientPlayerExtensions::GetLocalizedTribeName(winner, *state));
}

std::string GameModeUtils::GetWinMessage(GameMode mode)
{
    const GameState* const state = GameManager::GetGameState();
    if (state && state->IsNearlyFull()) return Localization::Get("misc.matchfull");
    switch (mode) {
    case GameMode::Perfection:
        return Localization::Get("gamemode.perfection.win");
    case GameMode::Domination:
        return Localization::Get("gamemode.domination.win");
    case GameMode::Glory: {
        const std::string glory = DescribeGlory();
        return glory.empty() ? Localization::Get("gamemode.glory.win.no.opponents") : glory;
    }
    case GameMode::Might:
        // Without an open match the ordinary victory text is used.
        return Localization::Get(state && GameStateUtils::SecondLastPlayerResigned(*state) ? "gamemode.might.win.no.opponents"
                                                                                           : "gamemode.might.win");
    default:
        return {};
    }
}

std::string GameModeUtils::GetLoseMessage(GameMode mode)
{
    const GameState* const state = GameManager::GetGameState();
    if (state && state->IsNearlyFull()) return Localization::Get("misc.matchfull");
    if (mode == GameMode::Glory) return DescribeGlory();
    // Modes other than these three have no text for a defeat here and give an empty one.
    if (mode != GameMode::Perfection && mode != GameMode::Domination && mode != GameMode::Sandbox) return {};
    const PlayerState* const player = GameManager::LocalPlayer();
    // In Perfection, a player who still has units has merely been outscored and reads so. One
    // without units, or no local player, gets the text of Domination, as Sandbox does.
    const bool hasLasted = mode == GameMode::Perfection && player && PlayerExtensions::CountUnits(*player, *state) > 0;
    return Localization::Get(hasLasted ? "gamemode.perfection.loss" : "gamemode.domination.loss");
}

bool GameModeUtils::HighscoreEnabled(GameMode mode)
{
    // Needs both: the mode has to be Perfection, and the system has to support highscores.
    return mode == GameMode::Perfection && SystemManager::IsHighscoreSupported();
}

bool GameTypeUtils::IsOnline(GameType type)
{
    return type == GameType::Multiplayer || type == GameType::Matchmaking || type == GameType::Competitive;
}
