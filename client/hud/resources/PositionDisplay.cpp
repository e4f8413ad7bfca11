/*
 * Shows the local player's place in the ranking as a word on a tinted ground. Events only mark the
 * label as stale, and LateUpdate then rebuilds it, so several events in one frame cost one
 * ranking.
 */
#include "client/hud/resources/PositionDisplay.h"

#include "client/core/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/events/LocalizationEvents.h"
#include "client/core/events/ResourceEvents.h"
#include "client/ui/kit/ColorConstants.h"
#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/Localization.h"
#include "logic/model/GameState.h"

#include <ranges>

static std::string NameOfRank(size_t place)
{
    const std::string names = Localization::Get("world.ranks");
    // The place counts from 0: for names "a,b,c", place 1 drops one entry and returns "b".
    for (const auto name : names | std::views::split(',') | std::views::drop(place)) return {name.begin(), name.end()};
    return std::to_string(place);
}

void PositionDisplay::OnEnabled()
{
    for (Event<>* const event : {&GameEvents::OnPassPlayer, &GameEvents::OnTurnEnded, &GameEvents::OnFinishedProcessing,
                                 &LocalizationEvents::OnLocalizationUpdated})
        heard.push_back(event->Add(*this, [this] { isStale = true; }));
    heard.push_back(ResourceEvents::OnRefreshWallets.Add(*this, [this](uint8_t) { isStale = true; })); // also of a new state
    // Whatever happened while it was disabled was not heard, so it starts out stale.
    isStale = true;
}

void PositionDisplay::LateUpdate()
{
    if (std::exchange(isStale, false)) UpdateLabel();
}

std::vector<const PlayerState*> PositionDisplay::RankPlayers(const GameState& state)
{
    // From the final turn on, online matches use the order of the results; all others keep the
    // ordinary ranking.
    const bool isResult = state.CurrentState >= GameState::State::FinalTurn && GameTypeUtils::IsOnline(state.Settings.gameType);
    return isResult ? state.GetPlayersSortedByRankForMultiplayerResults() : state.GetPlayersSortedByRank();
}

void PositionDisplay::UpdateLabel()
{
    const PlayerState* const local = GameManager::LocalPlayer();
    if (!local) return;
    ++rankCount;
    const GameState::Ranking players = RankPlayers(*GameManager::GetGameState());
    std::optional<size_t> place;
    // Stops at the local player and passes over nature. If the local player is not listed, the
    // last other entry stands; if there is none, the label stays as it was.
    for (size_t i = 0; i < players.size(); ++i) {
        if (players[i]->Id == PlayerState::NATURE_PLAYER_ID) continue;
        place = i;
        if (players[i]->Id == local->Id) break;
    }
    if (!place) return;
    label->SetText(NameOfRank(*place));
    bg->SetTint(*place == 0 ? ColorConstants::green : ColorConstants::blue);
}
