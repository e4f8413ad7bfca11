#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// One step of an explorer, who walks alone and shows a player the land. No unit on the map stands for it.
class ScoutMoveAction : public Action<ActionType::ScoutMove> {
public:
    static constexpr int32_t EXPLORER_SEARCH_DISTANCE = 4; // how far unexplored land attracts it

    NESTED_ENUMERATION(ScoutBehaviourType, int32_t, Default = 0, GoToNearestVillage = 1);

    uint32_t UnitId = 0;
    uint32_t RemainingMoves = 0; // this one included
    uint32_t Seed = 0;
    WorldCoordinates From;
    std::vector<WorldCoordinates> Path; // the tiles so far

    // Not in the bytes.
    WorldCoordinates To; // chosen when the step is made
    ScoutBehaviourType ScoutBehaviour = ScoutBehaviourType::Default;

    ScoutMoveAction() = default;
    ScoutMoveAction(uint8_t playerId, uint32_t unitId, uint32_t remainingMoves, uint32_t seed, WorldCoordinates from,
                    std::vector<WorldCoordinates> path, ScoutBehaviourType scoutBehaviour = ScoutBehaviourType::Default)
        : Action(playerId), UnitId(unitId), RemainingMoves(remainingMoves), Seed(seed), From(from), Path(std::move(path)),
          ScoutBehaviour(scoutBehaviour)
    {}

    /// A new explorer sets out from there.
    static void SendOut(GameState& gameState, uint8_t playerId, WorldCoordinates from,
                        ScoutBehaviourType behaviour = ScoutBehaviourType::Default);

    FIELDS_OF_DERIVED(ScoutMoveAction, ActionBase, UnitId, RemainingMoves, Seed, From, Path | Counted<int32_t>())

    void Execute(GameState& gameState) override;
};
