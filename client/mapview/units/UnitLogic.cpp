/*
 * Caches where a unit can walk and whom it can attack, and turns the answers into tile overlays
 * and a tappable icon above its head. The questions go to the rules with the state of the current
 * match, and the two lists are kept until the unit moves or a method refreshes them. Overlays
 * appear only for the local player's own units during that player's turn. The icon follows the
 * processing events: it is checked again when processing finishes, and a tap on it sends the
 * command it was made for.
 */
#include "client/mapview/units/UnitLogic.h"

#include "client/core/events/GameEvents.h"
#include "client/core/events/InputEvents.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "logic/commands/BuildCommand.h"
#include "logic/commands/CommandUtils.h"
#include "logic/model/GameState.h"
#include "logic/queries/BattleHelpers.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "stage/core/Frame.h"

#include <cmath>

namespace {

IMatchView& Match() { return Seam<IMatchView>::Get(); }

// The match must have a state here, as it is dereferenced without a test; the same holds for
// FindWalkOptions.
std::vector<WorldCoordinates> FindAttackOptions(const UnitState& unit)
{
    const GameState& state = *Match().State();
    return UnitDataExtensions::GetAttackOptions(unit, state, UnitDataExtensions::GetRange(unit.GetUnitData()));
}

std::vector<WorldCoordinates> FindWalkOptions(const UnitState& unit)
{
    const GameState& state = *Match().State();
    return UnitDataExtensions::GetMovementOptions(unit, state, UnitDataExtensions::GetMovement(unit, state));
}

bool Contains(const std::vector<WorldCoordinates>& options, WorldCoordinates target)
{
    return std::find(options.begin(), options.end(), target) != options.end();
}

HintIconType IconOf(const CommandBase& command)
{
    switch (command.GetCommandType()) {
    case CommandType::Build:
        // The command type has been checked by the case, which makes the cast valid. Of all
        // buildings only StarFishing gets an icon.
        return static_cast<const BuildCommand&>(command).Type == ImprovementData::Type::StarFishing ? HintIconType::StarFishing
                                                                                                    : HintIconType::None;
    case CommandType::Promote:
        return HintIconType::Promote;
    case CommandType::Capture:
        return HintIconType::CaptureCity;
    case CommandType::ExamineRuins:
        return HintIconType::ExamineRuins;
    default:
        return HintIconType::None;
    }
}

} // namespace

// Has to come before OnStarted and Update, which both use the unit straight away.
void UnitLogic::InitializeWithUnitReference(Unit& served) { unit = served; }

void UnitLogic::OnStarted()
{
    OnMoveComplete();
    CheckOverHeads();
    GameEvents::OnFinishedProcessing.Add(*this, &UnitLogic::CheckOverHeads);
    GameEvents::OnStartedProcessing.Add(*this, &UnitLogic::OnStartedProcessing);
}

void UnitLogic::Update()
{
    // The sine keeps alpha between 0.65 and 0.85, and one shimmer takes about 2.1 seconds (2π /
    // 3).
    if (unit->State() && unit->State()->HasEffect(UnitEffect::Invisible))
        unit->SetAlpha(std::sin(3 * float(Frame::Time())) * 0.1f + 0.75f);
}

void UnitLogic::OnMoveComplete()
{
    // Both lists were worked out from the old tile, so they are dropped and the next question
    // looks them up again.
    attackOptions.clear();
    walkOptions.clear();
    if (unit->State()) unit->UpdateObject();
}

bool UnitLogic::HasAttackOption(WorldCoordinates target)
{
    // Answers from the list alone, without asking whether the unit may still attack;
    // CanAttackAnything does ask that, and always refreshes the list.
    if (attackOptions.empty()) attackOptions = FindAttackOptions(*unit->State());
    return Contains(attackOptions, target);
}

bool UnitLogic::CanAttackAnything()
{
    if (!unit->State()->CanAttack()) return false;
    attackOptions = FindAttackOptions(*unit->State());
    return !attackOptions.empty();
}

// The order matters: CanMoveAnywhere fills walkOptions before Contains searches it.
bool UnitLogic::CanMoveTo(WorldCoordinates target) { return CanMoveAnywhere() && Contains(walkOptions, target); }

bool UnitLogic::CanMoveAnywhere()
{
    if (!unit->State()->CanMove()) return false;
    if (walkOptions.empty()) walkOptions = FindWalkOptions(*unit->State());
    return !walkOptions.empty();
}

void UnitLogic::UpdateOverlays()
{
    const PlayerState* const local = Match().LocalPlayer();
    const UnitState& state = *unit->State();
    // Players on AutoPlay get no marks either, even on their own turn.
    if (!local || local->Id != state.owner || local->AutoPlay || Match().State()->CurrentPlayer() != local->Id) return;
    const GameState& match = *Match().State();
    const MapRenderer& map = *MapRenderer::Current();
    // A target without a tile is skipped; each marked tile is also handed to the unit, which keeps
    // track of its overlays.
    const auto mark = [&](Tile* tile, OverlayType overlay) {
        if (!tile) return;
        tile->ShowOverlay(overlay);
        unit->AddOverlay(*tile);
    };

    // Refreshed even when the unit can't attack, so that later questions find a current list.
    attackOptions = FindAttackOptions(state);
    if (state.CanAttack())
        for (const WorldCoordinates target : attackOptions) {
            Tile* const tile = map.GetTileInstance(target);
            const UnitState* const enemy = tile ? tile->Data()->unit.TryGet() : nullptr;
            // A unit that can infiltrate gets Kill on each target, whoever stands there, with no
            // forecast.
            if (UnitDataExtensions::HasAbility(state, UnitAbility::Type::Infiltrate)) {
                mark(tile, OverlayType::Kill);
                continue;
            }
            if (!enemy) {
                mark(tile, OverlayType::Attack);
                continue;
            }
            // Here Kill warns the attacker about itself: with 40 health, a forecast retaliation of
            // 40 or more gives Kill, 39 gives Attack.
            const BattleResults battle = BattleHelpers::GetForecast(match, state, *enemy, true);
            mark(tile, battle.retaliationDamage >= state.health ? OverlayType::Kill : OverlayType::Attack);
            // The enemy's death indicator is separate from the tile's overlay: it needs a forecast
            // damage of at least the enemy's health, and a view to show it on.
            Unit* const view = battle.attackDamage >= enemy->health ? UnitExtensions::GetInstance(*enemy) : nullptr;
            if (!view) continue;
            view->ShowDeathIndicator();
            unit->AddOverlay(*view);
        }

    walkOptions = FindWalkOptions(state);
    // The walk list above is still refreshed for a unit that has moved; only its marks are left
    // out.
    if (state.moved) return;
    const bool skates = UnitDataExtensions::HasAbility(state, UnitAbility::Type::Skate);
    for (const WorldCoordinates target : walkOptions) {
        Tile* const tile = map.GetTileInstance(target);
        if (!tile) continue;
        const TileData& data = *tile->Data();
        // Two ways to leave: going ashore from the water, or a skater stepping onto anything but
        // ice.
        const bool leaves = ActionUtils::WillUnitEmbark(&state, data, match) == ActionUtils::EmbarkStatus::Disembark ||
                            (skates && data.terrain != TerrainData::Type::Ice);
        mark(tile, leaves ? OverlayType::Disembark : OverlayType::Walk);
    }
}

void UnitLogic::OnStartedProcessing()
{
    const GameState* const match = Match().State();
    if (!match || !unit->State() || match->CurrentPlayer() != unit->State()->owner) HideOverHeadIcon();
}

void UnitLogic::CheckOverHeads()
{
    const GameState* const match = Match().State();
    const PlayerState* const local = Match().LocalPlayer();
    const UnitState* const state = unit->State();
    // The null tests come first because the later terms read through these pointers.
    const bool isAsked = match && local && state && unit->GetTile() && Match().IsViewing(state->owner) &&
                         state->owner == match->CurrentPlayer() && !Match().IsRecap();
    // The first valid command that has an icon wins, so the order in which GetUnitActions lists
    // them decides what is shown.
    if (isAsked)
        for (const auto& command : CommandUtils::GetUnitActions(*match, *local, *unit->GetTile()->Data(), false)) {
            const HintIconType type = IconOf(*command);
            if (type == HintIconType::None || !command->IsValid(*match)) continue;
            // An icon of the same kind stays up, so repeated checks don't build it again.
            if (overHeadIcon && iconType == type) return;
            iconType = type;
            overHeadIcon = Seam<IMapScreen>::Get().ShowHint(type, state->coordinates, [this, command] { OnIconTapped(command); });
            return;
        }
    HideOverHeadIcon();
}

// By value: the icon takes what it holds with it.
void UnitLogic::OnIconTapped(std::shared_ptr<CommandBase> command)
{
    // Clearing the icon first also means that CheckOverHeads, called when Send refuses the
    // command, builds a new one instead of finding the old one in place.
    HideOverHeadIcon();
    InputEvents::OnSelectionCleared.Raise();
    if (!Match().Send(std::move(command))) CheckOverHeads();
}
