/*
 * Decides what a tap on a tile means, and keeps the selection right while the match changes.
 * SelectTile tries the tap as an order for the selected unit first, then as the choice of a unit,
 * then of the ground. Orders go to the session as commands, and one that it takes ends the
 * selection. A full clearing goes through InputEvents::OnSelectionCleared, while a change from one
 * thing to another drops the old one directly. The unit's coordinates are kept beside it, because
 * after a map refresh it is found by them.
 */
#include "base/Log.h"
#include "client/assets/audio/AudioManager.h"
#include "client/assets/audio/AudioUtils.h"
#include "client/core/events/InputEvents.h"
#include "client/core/seams/IMatchView.h"
#include "client/hud/actionbar/InteractionBar.h"
#include "client/input/map/ClientInteraction.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"
#include "logic/commands/AttackCommand.h"
#include "logic/commands/MoveCommand.h"
#include "logic/model/GameState.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"

// ---- A tap

void ClientInteraction::SelectTile(Tile& tile)
{
    PopupManager::HideCurrentPopup();
    // Set without SetMarkedTile, so a tap shows no mark and moves no camera, but the keys go on
    // from here.
    markedTile = tile;
    if (selectedTile == &tile) return ClearSelection();
    // Must come before the choice of a unit, or a tap on an enemy within reach would select it
    // instead of attacking.
    if (selectedUnit && TryOrder(tile)) return;

    Unit* const unit = tile.GetUnit();
    if (tile.IsHidden()) {
        // A tap into the clouds with a unit selected only ends the selection; the puff and its
        // sound are for a tap with no unit selected.
        if (!selectedUnit) {
            tile.SpawnCloudPuff();
            AudioManager::PlaySFXAtTile(AudioUtils::GetCloudForCoordinate(tile.Coordinates()), tile.Coordinates());
        }
        ClearSelection();
    } else if (unit && unit->GetVisible() && selectedUnit != unit) {
        SelectUnit(unit);
    } else {
        // Repeated taps on a unit that get no order go down a level: the first selects the unit,
        // the second its tile, the third clears. A unit that is not visible also ends up here, so
        // the tap does not give it away.
        DeselectUnit();
        DeselectTile();
        selectedTile = tile;
        ++selectionCount;
        tile.OnSelected();
        RevealSelected(tile);
    }
}

/// True when the tap was meant as an order for the selected unit, whether or not the session takes it now.
bool ClientInteraction::TryOrder(const Tile& target)
{
    const UnitState& unit = *selectedUnit->State();
    if (!IsLocalTurn() || unit.owner != Match().LocalPlayer()->Id) return false;
    const bool canMove = selectedUnit->CanMoveTo(target.Coordinates());
    if (!canMove && !selectedUnit->CanAttack(target.Coordinates())) return false;
    // An earlier tap was swallowed by something lying over the map. If it was meant for neither
    // this target nor the selected unit, the player had already turned to something else, and this
    // tap must not send the old unit off. It is then handled as an ordinary selection.
    if (missTime && missedTile != &target && missedTile != selectedUnit->GetTile()) {
        DeselectUnit(); // the hand has gone on
        return false;
    }
    if (canMove) {
        ValidateMove(*selectedUnit, target);
        return true;
    }
    // A refused attack keeps the unit selected, and still counts as an order, so the enemy is not
    // selected instead.
    if (Match().Send(std::make_shared<AttackCommand>(unit.owner, unit, target.Coordinates()))) ClearSelection();
    return true;
}

/// A ship is lost when it lands, so a dear one asks first.
void ClientInteraction::ValidateMove(const Unit& unit, const Tile& target)
{
    constexpr int32_t CHEAP = 10;
    const UnitData& data = unit.State()->GetUnitData();
    const bool lands =
        ActionUtils::WillUnitEmbark(unit.State(), *target.Data(), *Match().State()) == ActionUtils::EmbarkStatus::Disembark;
    const uint32_t id = unit.State()->id;
    const WorldCoordinates to = target.Coordinates();
    // Landing with a unit of cost 10 goes ahead at once, with 11 it asks. A move that does not
    // land never asks.
    if (!lands || data.cost <= CHEAP) return SendMove(id, to, false);

    // Holds the id and not the unit, since the match may go on while the popup is open; SendMove
    // looks the unit up again.
    const std::function<void()> move = [self = Ref(this), id, to] {
        if (self) self->SendMove(id, to, true);
    };
    const std::string name = Localization::Get(data.displayName());
    BasicPopup& popup = PopupManager::GetBasicPopup();
    popup.SetHeader(Localization::Get("world.unit.disembark.title", name));
    popup.SetDescription(Localization::Get("world.unit.disembark.message", name));
    popup.SetButtonData({{"buttons.back"}, {"buttons.ok", PopupButtonData::States::Selected, move}});
    popup.EndWithTurn();
    // Taken after EndWithTurn and joined to the condition found there, so the question lapses with
    // the turn and also when another unit, or none, is selected.
    popup.StillAsked = [isSameTurn = popup.StillAsked, self = Ref(this), id] {
        return isSameTurn() && self && self->selectedUnit && self->selectedUnit->State()->id == id;
    };
    popup.Show(Camera::Main()->ToScreen(target.Position()));
}

void ClientInteraction::SendMove(uint32_t unitId, WorldCoordinates target, bool isConfirmed)
{
    // The unit may have gone since the question was asked; then nothing is sent.
    const UnitState* const unit = Match().State() ? Match().State()->TryGetUnit(unitId) : nullptr;
    const PlayerState* const local = Match().LocalPlayer();
    if (!unit || !local) return;
    auto command = std::make_shared<MoveCommand>(local->Id, *unit, target);
    if (isConfirmed ? Match().Order(std::move(command)) : Match().Send(std::move(command))) ClearSelection();
}

// ---- What is selected

void ClientInteraction::SelectUnit(Unit* unit)
{
    // With null only the unit is dropped, and a selected tile stays.
    if (unit) DeselectTile();
    DeselectUnit();
    if (!unit) return;
    const Tile* const tile = unit->GetTile();
    selectedUnit = unit;
    ++selectionCount;
    Log::Verbose("Selected unit with id: {0}", unit->State()->id);
    selectedUnitCoordinates = tile->Coordinates();
    unit->OnSelected();
    if (unit->IsGone()) return;
    if (unit->State()->type == UnitData::Type::Crab && unit->Owner() && unit->Owner()->skinType == SkinType::Swamp)
        AudioManager::PlaySFXAtTile(SFXTypes::Toad, tile->Coordinates());
    AudioManager::PlaySFXAtTile(SFXTypes::Press, tile->Coordinates());
    RevealSelected(*tile);
}

void ClientInteraction::Reselect(Unit& unit)
{
    // If the player tapped one of their own units while the map heard nothing, that choice wins,
    // and reselecting another one is ignored.
    if (!reachedFor || reachedFor == &unit) SelectUnit(&unit);
}

void ClientInteraction::DeselectUnit()
{
    // Emptied before the call, so whatever OnDeselected sets off already finds no unit selected.
    if (const Ref<Unit> unit = std::exchange(selectedUnit, nullptr)) unit->OnDeselected();
    // A missed tap matters only to orders for the unit that was selected then, so it is forgotten
    // with it.
    missTime.reset();
    selectedUnitCoordinates = WorldCoordinates::NULL_COORDINATES;
    StopHoverUnit();
}

void ClientInteraction::DeselectTile()
{
    if (const Ref<Tile> tile = std::exchange(selectedTile, nullptr)) tile->OnDeselected();
}

// The work is done in OnSelectionCleared, which hears the event between OnEnabled and OnDisabled.
void ClientInteraction::ClearSelection() { InputEvents::OnSelectionCleared.Raise(); }

void ClientInteraction::OnSelectionCleared()
{
    ChangeButtonInputMode(ButtonInputMode::Map);
    DeselectUnit();
    DeselectTile();
    PopupManager::CloseLapsed(); // what was asked about the unit
}

void ClientInteraction::OnSelectNextUnit(uint8_t playerId)
{
    const MapRenderer* const map = MapRenderer::Current();
    if (!map || !Match().State()) return;
    const std::vector<Unit*>& units = map->RenderedUnits();
    // The search starts after the last unit found and ends with that one: with four units and last
    // index 2 it tries 3, 0, 1, 2. If none can act, nothing happens.
    for (size_t step = 1; step <= units.size(); ++step) {
        const size_t index = (lastSelectedUnitIndex + step) % units.size();
        const UnitState* const unit = units[index]->State();
        if (!units[index]->GetTile()) continue; // an explorer, who is only shown on its way
        if (!unit || unit->owner != playerId || selectedUnit == units[index]) continue;
        if (!UnitDataExtensions::CanPerformAnyAction(*unit, *Match().State())) continue;
        lastSelectedUnitIndex = index;
        // The camera may need time to get there, so the unit is looked up again by id on arrival.
        // If selectionCount was 7 at the start and a tap has made it 8, the arrival selects
        // nothing; merely clearing does not raise the count.
        const auto select = [self = Ref(this), id = unit->id, before = selectionCount] {
            Unit* const found = MapRenderer::Current() ? MapRenderer::Current()->GetUnitInstance(id) : nullptr;
            if (!self || !found || self->selectionCount != before) return; // another was tapped on the way
            if (self->currentNavigationType == NavigationType::Buttons) self->SetMarkedTile(found->GetTile(), true);
            self->SelectUnit(found);
        };
        return CameraController::Instance()->CenterOnPosition(units[index]->GetTile()->Position(), 1, Completion(select));
    }
}

// ---- When the match changes under it

void ClientInteraction::OnTurnStarted()
{
    if (!IsLocalTurn() || !HasSelection()) return;
    if (InteractionBar* const bar = GetInteractionBar()) bar->ForceResetMode();
    // Called again on what is still selected from before the turn. SelectUnit would also play its
    // sound and might move the camera.
    if (selectedTile)
        selectedTile->OnSelected();
    else
        selectedUnit->OnSelected();
}

bool ClientInteraction::TryUpdateSelection(Unit& unit)
{
    if (selectedUnit != &unit) return false;
    if (unit.GetTile()->IsHidden() || unit.IsInvisibleForLocalPlayer()) {
        ClearSelection(); // or it could be followed through the clouds
        return false;
    }
    // Has to follow each step of the unit, or UpdateAfterMapRefresh would look for it on the tile
    // it has left.
    selectedUnitCoordinates = unit.GetTile()->Coordinates();
    Log::Verbose("Update Selected unit with id: {0}", unit.State()->id);
    unit.UpdateSelection();
    return true;
}

bool ClientInteraction::TryDeselectUnit(Unit& unit)
{
    // Checked apart from the selection, as the hovered unit is an enemy of the selected one. The
    // result speaks of the selection only.
    if (hoveredUnit == &unit) StopHoverUnit();
    if (selectedUnit != &unit) return false;
    ClearSelection();
    return true;
}

void ClientInteraction::UpdateAfterMapRefresh()
{
    // Null coordinates mean that no unit was selected. Otherwise the unit now standing on that
    // tile takes the place of the old reference, and an empty tile ends the selection.
    if (selectedUnitCoordinates != WorldCoordinates::NULL_COORDINATES) {
        const Tile* const tile = MapRenderer::Current()->GetTileInstance(selectedUnitCoordinates);
        if (!tile || !tile->GetUnit()) {
            Log::Error("Failed to find selected unit at {0} after map refresh", selectedUnitCoordinates);
            return ClearSelection();
        }
        selectedUnit = tile->GetUnit();
    }
    if (InteractionBar* const bar = GetInteractionBar()) bar->UpdateAfterMapRefresh();
}
