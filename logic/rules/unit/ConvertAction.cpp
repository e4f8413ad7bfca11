/*
 * Hands a unit over to the owner of the unit that converts it, together with its passenger and the
 * parts linked to it. The first unit changes owner right here, while linked parts and score follow
 * through pushed actions. Both units have their turn used up, and the new owner sees what the
 * converted unit sees.
 */
#include "logic/rules/unit/ConvertAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/score/DecreaseScoreAction.h"
#include "logic/score/IncreaseScoreAction.h"
#include "logic/score/ScoreSheet.h"

void ConvertAction::Execute(GameState& gameState)
{
    TileData* origin = MapDataExtensions::GetTile(gameState.Map, Origin);
    TileData* target = MapDataExtensions::GetTile(gameState.Map, Target);
    if (!origin || !origin->unit || !target || !target->unit || target->unit->owner == PlayerId) return;
    UnitState &converter = *origin->unit, &convert = *target->unit;
    PlayerState* newOwner = gameState.TryGetPlayer(converter.owner);
    if (!newOwner) return;

    // All parts of a long unit change sides, one after the other.
    for (const uint32_t id : {convert.follower, convert.leader}) {
        // The check on the owner ends the chain. In a unit of three parts hit in the middle, both
        // neighbors get an action; when theirs run, the middle already has the new owner and is
        // not converted again.
        const UnitState* part = id == 0 ? nullptr : gameState.TryGetUnit(id);
        // The unit converted here is the converter of the next part. That works because it has its
        // new owner by the time the pushed action runs.
        if (part && part->owner != newOwner->Id) PushAction<ConvertAction>(gameState, PlayerId, Target, part->coordinates);
    }

    converter.attacked = true;
    // A unit with Escape may still walk after converting.
    if (!UnitDataExtensions::HasAbility(converter, UnitAbility::Type::Escape)) converter.moved = true;

    // The old owner is kept, since the score below must be taken from that player.
    const uint8_t previousOwner = std::exchange(convert.owner, newOwner->Id);
    convert.moved = convert.attacked = true;
    if (convert.passengerUnit) convert.passengerUnit->owner = newOwner->Id;
    // An Independent unit keeps the home it has, and so does its passenger. Others move to the new
    // owner's present capital.
    if (!UnitDataExtensions::HasAbility(convert, UnitAbility::Type::Independent)) {
        PreviousHomeTown = convert.home;
        NewHomeTown = PlayerExtensions::GetCurrentCapitalCoordinates(*newOwner, gameState);
        convert.home = NewHomeTown;
        if (convert.passengerUnit) convert.passengerUnit->home = NewHomeTown;
    }

    // Since then the unit's score changes sides with it.
    if (gameState.Version >= VersionManager::SCORE_FIXES) {
        const int32_t score = ScoreSheet::GetUnitScore(convert, gameState);
        PushAction<IncreaseScoreAction>(gameState, PlayerId, score, Target, 0);
        PushAction<DecreaseScoreAction>(gameState, previousOwner, score);
    }
    const int32_t sightRange = UnitDataExtensions::GetSightRange(convert.GetUnitData());
    ActionUtils::ExploreFromTile(gameState, *newOwner, *target, sightRange, true);
}

std::string ConvertAction::ToString() const { return Text("{0} (PlayerId: {1}, Origin: {2}, Target: {3})", Origin, Target); }
