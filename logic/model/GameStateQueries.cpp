#include "logic/NotBuilt.h"
#include "logic/model/GameState.h"

// Whose turn comes next, who leads, and who has won.

void GameState::EndPlayerTurn(bool) { throw NotBuilt("GameState::EndPlayerTurn"); }
int32_t GameState::GetNextPlayerIndex(int32_t) const { throw NotBuilt("GameState::GetNextPlayerIndex"); }
std::optional<int32_t> GameState::TryGetNextHumanPlayerIndex(int32_t, int32_t) const
{
    throw NotBuilt("GameState::TryGetNextHumanPlayerIndex");
}
int32_t GameState::GetLivingHumanCount() const { throw NotBuilt("GameState::GetLivingHumanCount"); }
bool GameState::TryGetWinner(const PlayerState*&) const { throw NotBuilt("GameState::TryGetWinner"); }
void GameState::RecalculatePlayerStateValues() const { throw NotBuilt("GameState::RecalculatePlayerStateValues"); }
GameState::Ranking GameState::GetPlayersSortedByRank() const { throw NotBuilt("GameState::GetPlayersSortedByRank"); }
GameState::Ranking GameState::GetPlayersSortedByRankForMultiplayerResults() const
{
    throw NotBuilt("GameState::GetPlayersSortedByRankForMultiplayerResults");
}
GameState::Ranking GameState::GetPlayersSortedForGameMode(Ranking, GameMode, bool)
{
    throw NotBuilt("GameState::GetPlayersSortedForGameMode");
}
GameState::Ranking GameState::GetPlayersSortedByElimination(const Ranking&, bool)
{
    throw NotBuilt("GameState::GetPlayersSortedByElimination");
}
void GameState::SortPlayersByScore(Ranking&) { throw NotBuilt("GameState::SortPlayersByScore"); }
void GameState::SortPlayersByCities(Ranking&) { throw NotBuilt("GameState::SortPlayersByCities"); }
void GameState::SortPlayersByCapitals(Ranking&) { throw NotBuilt("GameState::SortPlayersByCapitals"); }
void GameState::SortPlayersByElimination(Ranking&) { throw NotBuilt("GameState::SortPlayersByElimination"); }
