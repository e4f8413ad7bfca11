/*
 * Works out who plays next, whether the match is decided and how the players rank. Turns go round
 * PlayerStates as a ring, past those who are not alive. TryGetWinner ranks the players and then
 * tries the ways to end one after another; older versions take TryGetWinnerV69 instead. A ranking
 * first refreshes capitalCountCache, then sorts by what the mode counts, and last moves the
 * eliminated and nature to the end. That order matters, because the sort by capitals reads the
 * cache.
 */
#include "base/Sort.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"

// Whose turn comes next, who leads, and who has won.

/// The next player who is alive; after a whole round the one who was there. Past the last player a new turn begins.
static int32_t FindNextPlayer(const GameState& state, int32_t index, bool& newTurn)
{
    const auto count = static_cast<int32_t>(state.PlayerStates.size());
    // No more steps than players, so the search ends even when nobody is alive.
    for (int32_t steps = 0; steps < count; ++steps) {
        // With 4 players, index 3 goes to 4, wraps to 0 and begins a turn. Index -1 goes to 0
        // without beginning one, so it can stand for the time before the first player.
        if (++index >= count || index < 0) {
            index = 0;
            newTurn = true;
        }
        if (PlayerExtensions::IsAlive(state.PlayerStates[index], state)) break;
    }
    return index;
}

void GameState::EndPlayerTurn(bool newTurn)
{
    // FindNextPlayer sets newTurn but never clears it. A caller who passes true gets a new turn
    // without a wrap, and a wrap on top of that still adds just one.
    CurrentPlayerIndex = static_cast<uint8_t>(FindNextPlayer(*this, CurrentPlayerIndex, newTurn));
    if (newTurn) ++CurrentTurn;
}

int32_t GameState::GetNextPlayerIndex(int32_t index) const
{
    bool newTurn = false;
    return FindNextPlayer(*this, index, newTurn);
}

std::optional<int32_t> GameState::TryGetNextHumanPlayerIndex(int32_t index, int32_t iterations) const
{
    const auto count = static_cast<int32_t>(PlayerStates.size());
    // Unlike FindNextPlayer it looks at the starting index too: with 3 players, index 2 and no
    // limit it tries 2, 0 and 1. With 0 iterations it finds nobody.
    for (int32_t left = iterations == -1 ? count : iterations; left > 0 && count > 0; --left, ++index) {
        if (index < 0 || index >= count) index = 0;
        const PlayerState& player = PlayerStates[index];
        Log::Verbose("- checking player: {0} (Id: {1})", index, player.Id);
        if (!player.AutoPlay && PlayerExtensions::IsAlive(player, *this)) return index;
    }
    return std::nullopt;
}

int32_t GameState::GetLivingHumanCount() const
{
    return static_cast<int32_t>(std::count_if(PlayerStates.begin(), PlayerStates.end(), [&](const PlayerState& player) {
        return !player.AutoPlay && PlayerExtensions::IsAlive(player, *this);
    }));
}

// ---- Who wins

/// Before ESPORT_VERSION only the player whose turn it was could win, unless time was up.
static bool TryGetWinnerV69(const GameState& state, const PlayerState*& winner)
{
    const PlayerState* best = nullptr;
    int32_t alive = 0, people = 0;
    for (const PlayerState& player : state.PlayerStates) {
        if (!PlayerExtensions::IsAlive(player, state)) continue;
        // A tie stays with the earlier seat, and a score of 0 never leads, so best can remain
        // null.
        if (player.score > (best ? best->score : 0)) best = &player;
        if (player.Id != PlayerState::NATURE_PLAYER_ID) ++alive;
        if (!player.AutoPlay) ++people;
    }
    const GameRules& rules = state.Settings.rules;
    winner = state.TryGetPlayer(state.CurrentPlayer());
    // Tested before the turn limit, so here the winner is still the player whose turn it is, not
    // the one with the best score.
    if (people == 0 || (alive == 1 && rules.WinByExtermination)) return true;
    if (rules.TurnLimit > 0) {
        // With a turn limit the best score replaces the current player even before time is up, and
        // the goals below are not looked at.
        winner = best;
        return state.CurrentTurn >= static_cast<uint32_t>(rules.TurnLimit);
    }
    if (!winner) return false;
    // PlayerCount leaves nature out: 3 players and nature make 3 capitals to hold.
    if (rules.WinByCapital && PlayerExtensions::CountCapitals(*winner, state) == state.PlayerCount()) return true;
    return rules.ScoreLimit >= 1 && winner->score >= static_cast<uint32_t>(rules.ScoreLimit);
}

/// Nobody is left to play against, or to play at all.
static bool IsDeserted(const GameState& state)
{
    const int32_t people = GameStateUtils::CountRealAlivePlayers(state);
    // None left ends any match and two or more let it go on. A single one ends it only online, so
    // one person can play on against bots elsewhere.
    if (people != 1) return people == 0;
    const GameSettings& settings = state.Settings;
    const bool isOnline = settings.gameType == GameType::Multiplayer || settings.gameType == GameType::Competitive;
    // Glory was an exception at first.
    return isOnline && (state.Version >= VersionManager::LOBBY_VERSION_2 || settings.baseGameMode != GameMode::Glory);
}

// CurrentCommand has 16 bits and ends at 65535, so this leaves 535 commands before it would wrap
// to 0.
bool GameState::IsNearlyFull() const { return CurrentCommand >= 65000; }

bool GameState::TryGetWinner(const PlayerState*& winner) const
{
    // A nearly full match of an old version goes on below, so that it too is decided by rank.
    if (Version < VersionManager::ESPORT_VERSION && !IsNearlyFull()) return TryGetWinnerV69(*this, winner);

    const Ranking ranking = GetPlayersSortedByRank();
    winner = ranking.empty() ? nullptr : ranking.front();
    const GameRules& rules = Settings.rules;
    if (IsNearlyFull() || IsDeserted(*this)) return true;
    if (rules.WinByExtermination && GameStateUtils::CountAlivePlayers(*this) == 1) return true;
    // A turn limit settles the matter alone; capitals and score count only without one.
    if (rules.TurnLimit > 0) return CurrentTurn >= static_cast<uint32_t>(rules.TurnLimit);
    // The cache is fresh, because the ranking above has just counted the capitals.
    if (rules.WinByCapital && winner->capitalCountCache == PlayerCount()) return true;
    return rules.ScoreLimit >= 1 && winner->score >= static_cast<uint32_t>(rules.ScoreLimit);
}

// ---- Rankings

void GameState::RecalculatePlayerStateValues() const
{
    // The cache can be written through a const player, which lets the const rankings fill it.
    for (const PlayerState& player : PlayerStates) player.capitalCountCache = PlayerExtensions::CountCapitals(player, *this);
}

static GameState::Ranking Rank(const GameState& state, bool shouldIgnoreResigns)
{
    state.RecalculatePlayerStateValues();
    GameState::Ranking players;
    for (const PlayerState& player : state.PlayerStates) players.push_back(&player);
    // The order follows rulesGameMode, while IsDeserted asks for baseGameMode; the two are
    // separate settings.
    return GameState::GetPlayersSortedForGameMode(std::move(players), state.Settings.rulesGameMode, shouldIgnoreResigns);
}

GameState::Ranking GameState::GetPlayersSortedByRank() const { return Rank(*this, true); }

// Here those who resigned go behind the remaining players; GetPlayersSortedByRank leaves them in
// place until they are wiped out.
GameState::Ranking GameState::GetPlayersSortedByRankForMultiplayerResults() const { return Rank(*this, false); }

GameState::Ranking GameState::GetPlayersSortedForGameMode(Ranking players, GameMode mode, bool shouldIgnoreResigns)
{
    if (mode == GameMode::Domination)
        SortPlayersByCities(players);
    else if (mode == GameMode::Might)
        SortPlayersByCapitals(players);
    else
        SortPlayersByScore(players);
    return GetPlayersSortedByElimination(players, shouldIgnoreResigns);
}

GameState::Ranking GameState::GetPlayersSortedByElimination(const Ranking& players, bool shouldIgnoreResigns)
{
    // Each group takes its players in the order given, so those who remain keep the order of the
    // mode. Nature has its own group and comes last, wiped out or not.
    Ranking remaining, eliminated, nature;
    for (const PlayerState* player : players) {
        const bool isOut = player->wipedAtCommandIndex != -1 || (!shouldIgnoreResigns && player->resignedAtCommandIndex != -1);
        (player->Id == PlayerState::NATURE_PLAYER_ID ? nature : isOut ? eliminated : remaining).push_back(player);
    }
    SortPlayersByElimination(eliminated);
    remaining.insert(remaining.end(), eliminated.begin(), eliminated.end());
    remaining.insert(remaining.end(), nature.begin(), nature.end());
    return remaining;
}

/// The highest first.
template<class F> static void SortDescending(GameState::Ranking& players, F&& key)
{
    Sort(std::span(players), [&](const PlayerState* a, const PlayerState* b) { return key(*a) > key(*b); });
}

void GameState::SortPlayersByScore(Ranking& players)
{
    SortDescending(players, [](const PlayerState& player) { return player.score; });
}

void GameState::SortPlayersByCities(Ranking& players)
{
    // Pairs compare their first part first: 3 cities with 900 points go before 2 cities with 5000.
    // The score only breaks ties.
    SortDescending(players, [](const PlayerState& player) { return std::pair(player.cities, player.score); });
}

void GameState::SortPlayersByCapitals(Ranking& players)
{
    SortDescending(players, [](const PlayerState& player) { return std::pair(player.capitalCountCache, player.score); });
}

void GameState::SortPlayersByElimination(Ranking& players)
{
    SortDescending(players, [](const PlayerState& player) {
        // Whoever went out later ranks higher, and a resignation counts before a wipe: resigned at
        // 120 and wiped at 300 gives 120, behind someone wiped at 200.
        return player.resignedAtCommandIndex >= 0 ? player.resignedAtCommandIndex : player.wipedAtCommandIndex;
    });
}
