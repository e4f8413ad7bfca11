/*
 * Makes the short summary of a match, either from the match itself or from its bytes. All ways
 * lead through Of. ToSummaryByteArray also asks for the match that was read, because its Version
 * decides how the summary is written and the summary has no field for it.
 */
#include "logic/model/GameState.h"
#include "logic/model/GameStateSummary.h"
#include "logic/model/bytes/Serialization.h"
#include "logic/queries/PlayerExtensions.h"

GameStateSummary GameStateSummary::Of(const GameState& state)
{
    const GameSettings& settings = state.Settings;
    // Taken from the settings, not from the map, and used for both sides, so a summary always
    // shows a square.
    const auto size = static_cast<uint16_t>(settings.MapSize());
    GameStateSummary summary{.GameName = settings.gameName,
                             .CurrentTurn = state.CurrentTurn,
                             .CurrentPlayer = state.CurrentPlayer(),
                             .CurrentCommand = state.CurrentCommand,
                             .MapWidth = size,
                             .MapHeight = size,
                             .MapPreset = settings.mapPreset,
                             .GameMode = settings.baseGameMode,
                             .GameType = settings.gameType,
                             .Rules = settings.rules,
                             .IsAutoSkipEnabled = settings.IsAutoSkipEnabled};
    // Started, FinalTurn and Ended come after Lobby. Before that nobody is shown as dead, whatever
    // IsAlive would say.
    const bool hasStarted = state.CurrentState > GameState::State::Lobby;
    for (const PlayerState& player : state.PlayerStates)
        summary.PlayerSummaries.push_back({.Id = player.Id,
                                           .QuennoriaId = player.AccountId,
                                           .UserName = player.UserName,
                                           .TribeType = player.tribe,
                                           .SkinType = player.skinType,
                                           .AutoPlay = player.AutoPlay,
                                           .IsDead = hasStarted && !PlayerExtensions::IsAlive(player, state),
                                           .HasChosenTribe = player.hasChosenTribe,
                                           .Handicap = player.handicap});
    return summary;
}

std::optional<GameStateSummary> GameStateSummary::FromGameStateByteArray(std::span<const uint8_t> stateBytes, GameState* state)
{
    std::optional<GameState> read = SerializationHelpers::FromByteArray<GameState>(stateBytes);
    if (!read) return std::nullopt;
    // Has to come before the move below, which leaves nothing dependable in read.
    GameStateSummary summary = Of(*read);
    // Reached only after a successful read, so the caller's match stays untouched when the bytes
    // hold none.
    if (state) *state = std::move(*read);
    return summary;
}

std::vector<uint8_t> GameStateSummary::ToSummaryByteArray(std::span<const uint8_t> stateBytes)
{
    GameState state;
    const std::optional<GameStateSummary> summary = FromGameStateByteArray(stateBytes, &state);
    if (!summary) return {};
    return SerializationHelpers::ToByteArray(*summary, state.Version);
}
