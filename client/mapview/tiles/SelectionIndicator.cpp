/*
 * Keeps one marker on the map in step with the input events, which it joins in OnCreated and which
 * are its only way in. Each handler ends in Hide for a null selection, or in Mark, which shows one
 * of the two pictures, hides the other and moves the marker. The area of a city is handled apart
 * from Mark, by the handlers themselves.
 */
#include "client/mapview/tiles/SelectionIndicator.h"

#include "client/core/events/InputEvents.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/cities/City.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/ui/kit/ColorConstants.h"
#include "logic/model/map/TileData.h"
#include "logic/model/players/PlayerState.h"

static uint8_t LocalId()
{
    const PlayerState* const local = Seam<IMatchView>::Get().LocalPlayer();
    return local ? local->Id : PlayerState::NO_PLAYER_ID;
}

void SelectionIndicator::OnCreated()
{
    InputEvents::OnTileSelected.Add(*this, &SelectionIndicator::OnTileSelected);
    InputEvents::OnBuildingSelected.Add(*this, &SelectionIndicator::OnBuildingSelected);
    InputEvents::OnUnitSelected.Add(*this, &SelectionIndicator::OnUnitSelected);
    InputEvents::OnSelectionCleared.Add(*this, &SelectionIndicator::Hide);
    Hide();
}

void SelectionIndicator::Hide()
{
    cityAreaSelection->Hide();
    object.SetActive(false);
}

void SelectionIndicator::Mark(const Tile& tile, Picture& shown, Picture& hidden, bool canAct)
{
    shown.object.SetActive(true);
    hidden.object.SetActive(false);
    shown.SetTint(canAct ? ColorConstants::blue : ColorConstants::darkGray);
    // The tile must have data in the current match, since the pointer is used unchecked.
    const TileData& data = *tile.Data();
    object.SetWorldPosition(tile.Position() + Vec2{0, data.IsWater() || data.IsWetland() ? Tile::WATER_SELECTION_Y_OFFSET : 0});
    object.SetActive(true);
}

void SelectionIndicator::OnTileSelected(Tile* tile)
{
    if (!tile) return Hide();
    Mark(*tile, *tileSelectionSprite, *unitSelectionSprite, tile->IsInteractableByPlayer(LocalId()));
    // The cast gives null both for no building and for one that is no city, so either takes an old
    // city area away.
    if (const City* const city = dynamic_cast<City*>(tile->GetImprovement()))
        cityAreaSelection->Show(*city);
    else
        cityAreaSelection->Hide();
}

void SelectionIndicator::OnBuildingSelected(Building* building) { OnTileSelected(building ? building->GetTile() : nullptr); }

void SelectionIndicator::OnUnitSelected(Unit* unit)
{
    if (!unit) return Hide();
    cityAreaSelection->Hide();
    Mark(*unit->GetTile(), *unitSelectionSprite, *tileSelectionSprite, unit->IsInteractableByPlayer(LocalId()));
}
