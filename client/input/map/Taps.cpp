#include "client/assets/audio/AudioManager.h"
#include "client/assets/effects/DamageIndicator.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/settings/SystemManager.h"
#include "client/hud/actionbar/InteractionBar.h"
#include "client/input/InputManager.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/input/map/ClientInteraction.h"
#include "client/input/map/WorldMouseCatcher.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/icons/UIWorldIconBase.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/ui/kit/MapExtensions.h"
#include "client/ui/text/GameModeUtils.h"
#include "logic/commands/AttackCommand.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/BattleHelpers.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "stage/canvas/Canvas.h"
#include "stage/canvas/Graphic.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/controls/Pointing.h"
#include "stage/core/Frame.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Window.h"

/// There its ring lies.
static bool IsInMiddle(const Tile& tile, Vec2 place)
{
    constexpr Vec2 SIZE{MapRenderer::TILE_WIDTH / 2, MapRenderer::TILE_HEIGHT / 2};
    const Vec2 corner = tile.Position() - SIZE / 2;
    return Rect{corner.x, corner.y, SIZE.x, SIZE.y}.Contains(place);
}

Tile* ClientInteraction::TileAtScreenPosition(Vec2 position)
{
    const MapRenderer* const map = MapRenderer::Current();
    if (!map) return nullptr;
    const Vec2 place = Camera::Main()->ToWorld(position);
    const Unit* const selected = Current() ? Current()->SelectedUnit() : nullptr;
    Tile* const ground = map->GetTileInstance(MapExtensions::ToWorldCoordinates(place));
    const auto unlessSelected = [&](Tile* tile) { return Current() && tile == Current()->SelectedTile() ? ground : tile; };

    Tile* const below = map->GetTileInstance(MapExtensions::ScreenToWorldCoordinates(place));
    if (below && below->HasOverlay() && IsInMiddle(*below, place)) return below;
    if (const Unit* const unit = map->GetUnitSeenAt(place, selected)) return unlessSelected(unit->GetTile());
    if (selected && selected->IsSeenAt(place)) return selected->GetTile();
    if (ground && ground->HasOverlay()) return ground;
    Tile* const town = map->GetTownSeenAt(place);
    return town ? unlessSelected(town) : ground;
}

/// The pad's ring means the tile on which it rests, whatever is drawn there.
static Tile* TileOfPad()
{
    const OmnicursorController& cursor = QuennoriaInput::Omnicursor();
    const bool isSnapping = QuennoriaInput::Mode() == QuennoriaInput::InputMode::Omnicursor && cursor.EnableTileSnapping;
    return isSnapping ? cursor.AffixedTile() : nullptr;
}

static Tile* TileOfPointer(Vec2 position)
{
    Tile* const held = TileOfPad();
    return held ? held : ClientInteraction::TileAtScreenPosition(position);
}

/// The one that was meant where the touch came down, for the match may have moved the map since. Null where that was a button.
static Tile* TileOfPress(const QuennoriaTouch& touch)
{
    if (Tile* const held = TileOfPad()) return held;
    const Vec2 place = Camera::Main()->ToScreen(touch.startPlace);
    const Graphic* const hit = Canvas::HitAt(place);
    const bool isOnBubble = hit && hit->object.Above<UIWorldIconBase>(); // which has gone with the map
    const InteractionBar* const bar = ClientInteraction::GetInteractionBar();
    if (isOnBubble || (bar && bar->Claims(touch.startPosition, place))) return nullptr;
    return ClientInteraction::TileAtScreenPosition(place);
}

/// The action bar, its ring or a bubble has got it. A popup's button has not: from there people come back to the unit.
static bool IsCovered(const QuennoriaTouch& touch)
{
    if (TileOfPad()) return false;
    const Graphic* const hit = Canvas::HitAt(touch.position);
    return hit ? hit->object.Above<InteractionBar>() || hit->object.Above<UIWorldIconBase>() : !TileOfPress(touch);
}

/// A quick hand taps a unit and its target in one go, and goes on to the next. Where something has come over one of them, or an order
/// is still being shown, the tap after that is not for the unit that is selected.
void ClientInteraction::NoteMissedTaps(bool isHeard)
{
    constexpr double IN_ONE_GO = 0.5; // seconds from a press to the end of the next
    if (isHeard) reachedFor = nullptr;
    if (missTime && Frame::UnscaledTime() > *missTime + IN_ONE_GO) missTime.reset();
    const PlayerState* const local = Match().LocalPlayer();
    for (const QuennoriaTouch& touch : InputManager::CurrentTouches()) {
        if (!touch.IsValidTap()) { // it moves the map
            reachedFor = nullptr;
            missTime.reset();
            continue;
        }
        const bool hasBegun = touch.phase == Touch::Phase::Began;
        if (!hasBegun && touch.phase != Touch::Phase::Ended) continue;
        if (!hasBegun && touch.beganOnInterface) continue; // a popup may have gone with it, and uncovered the card
        Tile* const tile = TileOfPointer(Camera::Main()->ToScreen(touch.startPlace)); // whatever lies over it
        Unit* const unit = tile ? tile->GetUnit() : nullptr;
        const bool isOwn = unit && unit->State() && local && unit->State()->owner == local->Id;
        if (hasBegun && !isHeard && !touch.beganOnInterface && isOwn) reachedFor = unit;
        if (!IsCovered(touch)) continue;
        missedTile = tile;
        missTime = Frame::UnscaledTime();
    }
}

/// Pointing has looked already in this frame.
static bool RestsOnInterface(Vec2 position)
{
    const Pointer* const mouse = Pointing::Current() ? Pointing::Current()->Record(-1) : nullptr;
    return mouse && mouse->position == position ? bool(mouse->hit) : InputManager::IsPositionOverUIObject(position);
}

void ClientInteraction::UpdatePointer()
{
    for (const QuennoriaTouch& touch : InputManager::CurrentTouches()) UpdateTouch(touch);
    if (InputManager::HasTouches()) return;

    WorldMouseCatcher::StopSunriseTimer();
    const Vec2 position = InputManager::GetInputPosition();
    if (currentNavigationType == NavigationType::Buttons)
        UpdateHover(markedTile.Get());
    else if (!SystemManager::IsMobile() && !InputManager::OutsideWindow() && !RestsOnInterface(position))
        UpdateHover(TileOfPointer(position));
}

void ClientInteraction::UpdateTouch(const QuennoriaTouch& touch)
{
    const bool isInWindow = Rect::Between({}, Window::Size()).Contains(touch.position);
    if (!isInWindow || InputManager::IsPositionOverUIObject(touch.position)) return;
    Tile* const tile = TileOfPointer(touch.position);
    UpdateHover(tile);
    if (touch.phase == Touch::Phase::Began) {
        if (!tile) WorldMouseCatcher::StartSunriseTimer();
        OnPress(TileOfPress(touch));
    } else if (touch.IsActive()) {
        if (tile && tile->GetUnit() && touch.IsValidLongPress(QuennoriaTouch::TAP_TIME)) StartHoverUnit(*tile->GetUnit());
    } else if (!touch.beganOnInterface) {
        if (Tile* const pressed = TileOfPress(touch)) {
            pressed->OnRelease();
            if (touch.phase == Touch::Phase::Ended && touch.IsValidTap()) SelectTile(*pressed);
        }
        if (SystemManager::ShouldUseTouchInterface()) StopHoverUnit();
    }
}

// ---- Resting on a tile

void ClientInteraction::UpdateHover(Tile* tile)
{
    if (const Ref<Tile> before = std::exchange(currentTile, tile); before != tile) {
        StopHoverUnit();
        if (before) before->OnHoverEnd();
        if (tile) tile->OnHoverStart();
    }
    if (!tile) return;
    WorldMouseCatcher::StopSunriseTimer();
    if (tile->GetUnit() && Frame::Time() - tile->HoverStartedTime > hoverDelay) StartHoverUnit(*tile->GetUnit());
}

/// In the turn that is being played. The unit's own mark also stands for rest and training.
static bool HasStruck(const GameState& state, const UnitState& unit)
{
    for (size_t i = std::min<size_t>(state.CurrentCommand, state.CommandStack.size()); i > 0; --i) {
        const CommandBase& command = *state.CommandStack[i - 1];
        if (command.GetCommandType() == CommandType::EndTurn) return false;
        if (const auto* const blow = dynamic_cast<const AttackCommand*>(&command); blow && blow->UnitId == unit.id) return true;
    }
    return false;
}

void ClientInteraction::StartHoverUnit(Unit& unit)
{
    if (!selectedUnit || hoveredUnit == &unit) return;
    const UnitState &own = *selectedUnit->State(), &enemy = *unit.State();
    if (enemy.owner == own.owner || unit.GetTile()->IsHidden() || unit.IsInvisibleForLocalPlayer()) return;
    // After its blow the pointer still rests there, and what a second one would do reads as what the first has done.
    if (own.attacked && HasStruck(*Match().State(), own)) return;
    hoveredUnit = unit;
    ShowBubbles(false);

    const GameState& state = *Match().State();
    BattleResults battle;
    if (UnitDataExtensions::HasAbility(own, UnitAbility::Type::Infiltrate)) { // it strikes as another, and is gone
        const Held<UnitState> attacker = UnitDataExtensions::GetInfiltrationAttackUnitState(own.coordinates, own.owner, state);
        battle = {BattleHelpers::GetBattleResults(state, *attacker, enemy, false).attackDamage, attacker->health};
    } else {
        battle = BattleHelpers::GetForecast(state, own, enemy, false);
    }
    damageIndicator->Show(unit, battle.attackDamage, enemy.health, 0);
    if (battle.retaliationDamage != -1)
        retaliationDamageIndicator->Show(*selectedUnit, battle.retaliationDamage, own.health, 0.2f);
}

void ClientInteraction::StopHoverUnit()
{
    hoveredUnit = nullptr;
    damageIndicator->Hide();
    retaliationDamageIndicator->Hide();
    ShowBubbles(true);
}

void ClientInteraction::ShowBubbles(bool show)
{
    if (!bubbles) return; // the level is being taken down
    bubbles->SetAlpha(show ? 1 : 0);
    bubbles->SetCatchesPointer(show);
}

// ---- Pressing it

void ClientInteraction::OnPress(Tile* tile)
{
    if (!tile) return;
    tile->OnPress();
    CountPress(*tile);
    lastClickedFrame = Frame::Number();
    lastTileClick = tile;
}

/// No command tells of it, so it happens only where nobody else plays the match again, as the server does for a highscore.
static void RouseBunny(GameState& state, Tile& tile)
{
    const PlayerState* const nature = state.TryGetPlayer(PlayerState::NATURE_PLAYER_ID);
    const UnitData* const bunny = state.GetGameLogicData().TryGetData(UnitData::Type::Bunny);
    if (!nature || !bunny) return;
    TileData& data = *MapDataExtensions::GetTile(state.Map, tile.Coordinates());
    Held<UnitState> unit = ActionUtils::TrainUnit(state, *nature, data, *bunny);
    unit->moved = unit->attacked = false;
    AudioManager::PlaySFXAtTile(SFXTypes::Plop, tile.Coordinates());
    tile.RenderUnit();
    tile.SpawnPuff();
    if (data.IsBeingCaptured(state)) tile.SpawnFire(-1);
}

/// Whoever keeps knocking on his own empty land finds out who lives below.
void ClientInteraction::CountPress(Tile& tile)
{
    constexpr int32_t KNOCKS = 16; // between the first and the last
    GameState& state = *Match().State();
    const TileData& data = *tile.Data();
    const PlayerState* const local = Match().LocalPlayer();
    const bool counts = lastTileClick == &tile && !data.IsWater() && !data.unit && local && data.owner == local->Id &&
                        Match().IsViewing(data.owner) && state.Settings.gameType == GameType::SinglePlayer &&
                        !GameModeUtils::HighscoreEnabled(state.Settings.baseGameMode) && !Match().IsReplay();
    if (counts && consecutiveClicks++ < KNOCKS) return;
    if (counts && lastClickedFrame != Frame::Number()) RouseBunny(state, tile);
    consecutiveClicks = 0;
}
