/*
 * Brings the client's running match into a wanted situation by changing its state directly,
 * without commands. Arrange takes a word for the situation and a value, which is an amount for
 * stars, a name for learn and otherwise the Id of another player. The helpers change the state in
 * place, and at the end events are raised for the wallets and for finished processing. Words that
 * Arrange doesn't know itself go on to ArrangeTerms, which throws if they mean nothing there
 * either.
 */
#include "tools/match/prepared/Arrangement.h"

#include "base/EnumCache.h"
#include "base/Format.h"
#include "client/core/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/events/ResourceEvents.h"
#include "client/mapview/MapRenderer.h"
#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"

#include <stdexcept>

// Changes only what the first player holds about the second, so it takes a call for each
// direction.
static void ArrangeTerms(std::string_view what, PlayerState& player, const PlayerState& other, int32_t turn)
{
    DiplomacyRelation& relation = PlayerDiplomacyExtensions::GetRelation(player, other.Id);
    // Players who have met before keep the turn of their first meeting. For "meet" this block is
    // all there is to do.
    if (!PlayerExtensions::KnowsPlayer(player, other.Id)) {
        player.knownPlayers.push_back(other.Id);
        relation.FirstMeet = turn;
    }
    if (what == "peace")
        relation.State = DiplomacyRelationState::Peace;
    else if (what == "broken")
        relation.State = DiplomacyRelationState::BrokenPeace;
    else if (what == "war")
        relation.LastAttackTurn = turn;
    else if (what != "meet")
        throw std::invalid_argument(Format("{0} cannot be arranged", what));
}

static void ArrangeFall(GameState& state, const PlayerState& winner, PlayerState& loser)
{
    // The land changes hands before the loser is marked as killed by the winner in the current
    // turn.
    for (TileData& tile : state.Map.tiles)
        if (tile.owner == loser.Id) tile.owner = winner.Id;
    loser.killerId = winner.Id;
    loser.killedTurn = state.CurrentTurn;
}

static void ArrangeSight(GameState& state, const PlayerState& viewer, const PlayerState& other)
{
    // Uncovers just the tiles the other player owns, not the way there.
    for (TileData& tile : state.Map.tiles)
        if (tile.owner == other.Id) tile.SetExplored(viewer.Id, true);
    // Needed because the tiles were uncovered behind the renderer's back.
    MapRenderer::Current()->Refresh(false);
}

static void ArrangeOnline(GameState& state, PlayerState& awaited)
{
    state.Settings.gameType = GameType::Multiplayer;
    // With AutoPlay off and the turn theirs, the match waits for this player as for a person.
    awaited.AutoPlay = false;
    // The index is a place in the list and not an Id: Id 3 in the third place gives 2.
    state.CurrentPlayerIndex =
        static_cast<uint8_t>(std::ranges::find(state.PlayerStates, awaited.Id, &PlayerState::Id) - state.PlayerStates.begin());
}

void Arrange(std::string_view what, std::string_view value)
{
    GameState& state = *GameManager::GetGameState();
    PlayerState& local = *GameManager::LocalPlayer();
    // Converted only on demand, as std::stoi throws on text such as the name that "learn" takes.
    const auto number = [&] { return std::stoi(std::string(value)); };
    const auto other = [&]() -> PlayerState& { return state.GetPlayer(static_cast<uint8_t>(number())); };
    if (what == "stars")
        local.SetCurrency(number());
    else if (what == "learn") {
        // A name that is unknown, not open to the tribe or already learned adds nothing and raises
        // no error.
        for (const TechData* const tech : state.GetGameLogicData().GetAllTechForTribe(local.tribe))
            if (EnumExtensions::GetName(tech->type()) == value && !PlayerExtensions::HasTech(local, tech->type()))
                local.availableTech.push_back(tech->type());
    } else if (what == "fall")
        ArrangeFall(state, local, other());
    else if (what == "online")
        ArrangeOnline(state, other());
    else if (what == "glory")
        other().score = static_cast<uint32_t>(state.Settings.rules.ScoreLimit);
    else if (what == "see")
        ArrangeSight(state, local, other());
    else {
        // Both directions are set, or the two players would disagree about their relation.
        ArrangeTerms(what, local, other(), static_cast<int32_t>(state.CurrentTurn));
        ArrangeTerms(what, other(), local, static_cast<int32_t>(state.CurrentTurn));
    }
    // Reached only if nothing above has thrown.
    ResourceEvents::OnRefreshWallets.Raise(local.Id);
    GameEvents::OnFinishedProcessing.Raise();
}
