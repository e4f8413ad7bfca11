/*
 * Lets keys open the HUD's screens, end the turn, move a mark over the map and select what lies
 * under it. UpdateNavigation decides in each heard frame whether keys or pointer lead, and keeps
 * that in currentNavigationType; FollowCamera then brings the mark along when the camera has left
 * it behind. While the keys lead, buttonInputMode shares them out: arrows move the mark only in
 * Map mode, and after each selection by Space GetSuitableButtonInputMode chooses the mode anew.
 * The mark itself is shared with the taps, which set it without showing it.
 */
#include "client/assets/effects/TileMark.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/hud/HudButtonBar.h"
#include "client/hud/actionbar/InteractionBar.h"
#include "client/input/InputManager.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/input/cursor/SnapSearch.h"
#include "client/input/gamepad/InputManager.h"
#include "client/input/map/ClientInteraction.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/ScreenCover.h"
#include "client/ui/screens/UIManager.h"
#include "logic/commands/CommandUtils.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "stage/core/Frame.h"

// ---- Keys for the buttons of the HUD

struct ScreenKey {
    Key key;
    Screens screen;
    HudButton button;
};
// ToggleScreen reads this table both ways, so a new row gives a screen its key and also makes it
// one from which the others can be reached.
static constexpr ScreenKey SCREEN_KEYS[] = {{Key::One, Screens::IngameMenu, HudButton::Menu},
                                            {Key::Two, Screens::StatsScreen, HudButton::Stats},
                                            {Key::Three, Screens::TechTree, HudButton::TechTree}};

/// They lead from the HUD to those screens and among them, and never away from another one, such as the curtain between two
/// players at one device.
static void ToggleScreen(const HudScreen& hud, const ScreenKey& wanted)
{
    UIManager& screens = *UIManager::Instance;
    const Screens current = screens.CurrentScreen();
    const bool isOneOfThem = std::ranges::count(SCREEN_KEYS, current, &ScreenKey::screen) > 0;
    if ((current != Screens::Hud && !isOneOfThem) || !screens.GetScreen(wanted.screen)) return;
    // Asked only for opening: a screen that is showing can be closed by its key even if the HUD no
    // longer allows its button.
    if (current != wanted.screen && !hud.Allows(wanted.button)) return;
    InputEvents::OnSelectionCleared.Raise();
    // With the statistics open, Two only goes back, while Three goes back and then shows the tech
    // tree.
    if (isOneOfThem) screens.OnBack();
    if (current != wanted.screen) screens.ShowScreen(wanted.screen);
}

void ClientInteraction::UpdateShortcuts()
{
    HudScreen* const hud = HudScreen::Current();
    if (!hud || PopupManager::PopupShowing() || ScreenCover::Current()) return;
    // The first key found ends the frame's work, so two released together open one screen, in the
    // order of the table.
    for (const ScreenKey& row : SCREEN_KEYS)
        if (InputManager::GetKeyUp(row.key)) return ToggleScreen(*hud, row);
    if (!hud->Showing() || !hud->Allows(HudButton::NextTurn)) return;
    if (InputManager::GetKeyDown(Key::Four)) hud->HoldNextTurn();
    // EndHold is called at each release of Four while the HUD shows and allows the next turn; only
    // when it returns false does the release count as a plain press of the button.
    if (InputManager::GetKeyUp(Key::Four) && !hud->EndHold()) return hud->OnNextTurn(true);
    // One Return too many, after a popup, must not lead out of the match.
    if (!InputManager::GetButtonUp("Accept") || HasSelection() || hud->buttonBar->LeadsOut()) return;
    InputManager::EatButton("Accept");
    hud->OnNextTurn(true);
}

// ---- Arrows and Space

static Vec2 Arrows() { return {InputManager::GetAxisRaw("PrimaryHorizontal"), InputManager::GetAxisRaw("PrimaryVertical")}; }

/// In a replay it plays and pauses.
static bool SpaceSelects() { return !Seam<IMatchView>::Get().IsReplay(); }

void ClientInteraction::UpdateNavigation()
{
    const bool hadKeys = currentNavigationType == NavigationType::Buttons;
    const bool hearsKeys = HudScreen::Current() && HudScreen::Current()->Showing() && !PopupManager::PopupShowing();
    // Whoever used keys in the menus goes on with them here without pressing an arrow first. In a
    // replay only the arrows bring the keys in.
    const bool hasComeByKeys = SpaceSelects() && UINavigationManager::navigationType == NavigationType::Buttons;
    if (hearsKeys && !hadKeys && (hasComeByKeys || Arrows() != Vec2() || (SpaceSelects() && InputManager::GetButton("Jump")))) {
        ChangeUINavigationType(NavigationType::Buttons); // the first arrow only shows where the mark is
        // The Space that brought the keys in must press the mark in this same frame, for by the
        // next one its GetButtonDown has passed.
        return UpdateKeySelection();
    }
    if (hearsKeys && hadKeys) {
        UpdateKeySelection();
        UpdateKeyMovement();
    }
    if (QuennoriaInput::Mode() == QuennoriaInput::InputMode::Omnicursor) {
        // Its cursor moves with the camera, too, so the pad itself is asked. The mark stays: the cursor goes on with it.
        const KorvuGamepad::InputManager* const pad = InputManager::GamepadInputManager();
        // Set directly, because ChangeUINavigationType would hide the mark.
        if (pad && (pad->IsAnyButtonHeldDown() || pad->GetPrimaryStick() != Vec2()))
            currentNavigationType = NavigationType::Mouse;
    } else if (QuennoriaInput::mousePosition() != previousMousePosition) {
        ChangeUINavigationType(NavigationType::Mouse);
    }
}

/// Whoever has been shown something far away need not search for mark or cursor: they come, too.
void ClientInteraction::FollowCamera()
{
    const CameraController* const camera = CameraController::Instance();
    // While the camera is still under way nothing follows, or the mark would be set again on tiles
    // that are merely passed.
    if (!IsLocalTurn() || !UIManager::IsHudInFront() || PopupManager::PopupShowing() || !camera || !camera->IsStanding()) return;
    const bool hasCursor = QuennoriaInput::Mode() == QuennoriaInput::InputMode::Omnicursor;
    // Keys come before the pad's cursor. With a plain mouse there is neither, and nothing has to
    // follow.
    const Tile* const last = HasKeys() ? markedTile.Get() : hasCursor ? QuennoriaInput::Omnicursor().AffixedTile() : nullptr;
    if (!last || SnapSearch::IsOnScreen(*last)) return;
    Tile* const next = MapRenderer::Current()->GetTileInstance(CameraController::Coordinates());
    // Without this test a tile that is itself off the screen would be marked, found missing in the
    // next frame, and marked again.
    if (!next || !SnapSearch::IsOnScreen(*next)) return;
    SetMarkedTile(next, true);
    if (hasCursor) QuennoriaInput::Omnicursor().AffixToTile(*next);
}

// The type is stored first because SetMarkedTile reads it to decide whether the camera goes along.
// Going to Mouse hides the mark but keeps markedTile, so the keys later resume from there.
void ClientInteraction::ChangeUINavigationType(NavigationType type)
{
    currentNavigationType = type;
    if (type == NavigationType::Mouse) tileMark->Hide();
    if (type != NavigationType::Buttons) return;
    ChangeButtonInputMode(GetSuitableButtonInputMode());
    // Counts as a move just made: an arrow that stays down waits the full delay before its first
    // step, and one let go and pressed again steps at once.
    lastAxisMovementTime = Frame::Time();
    SetMarkedTile(TileToMark(), true);
}

static bool BarHasButtons()
{
    const InteractionBar* const bar = ClientInteraction::GetInteractionBar();
    return bar && bar->HasButtons();
}

ClientInteraction::ButtonInputMode ClientInteraction::GetSuitableButtonInputMode() const
{
    const PlayerState* const local = Match().LocalPlayer();
    // Only a unit can act on the map. A selected tile whose bar has buttons therefore gives Menu,
    // and so does a unit that the local player cannot use.
    const bool canActOnMap = selectedUnit && local && selectedUnit->IsInteractableByPlayer(local->Id);
    return HasSelection() && BarHasButtons() && !canActOnMap ? ButtonInputMode::Menu : ButtonInputMode::Map;
}

void ClientInteraction::ChangeButtonInputMode(ButtonInputMode mode)
{
    buttonInputMode = mode;
    if (InteractionBar* const bar = GetInteractionBar()) bar->ShowKeySelection(mode == ButtonInputMode::Menu);
}

// The order is that of nearness to what the player last did: the mark, the selected tile, the tile
// under the pad's cursor, and only then the start tile. Null without a local player or a map, so
// callers must check.
Tile* ClientInteraction::TileToMark() const
{
    if (markedTile) return markedTile.Get();
    if (selectedTile) return selectedTile.Get();
    if (Tile* const under = QuennoriaInput::isTrackingOmnicursor() ? QuennoriaInput::Omnicursor().AffixedTile() : nullptr)
        return under;
    const PlayerState* const local = Match().LocalPlayer();
    return local && MapRenderer::Current() ? MapRenderer::Current()->GetTileInstance(local->startTile) : nullptr;
}

/// Space selects. A second one leads to the buttons of what is selected, if the first has not, and a third to the tile below it.
void ClientInteraction::UpdateKeySelection()
{
    if (!SpaceSelects()) return;
    const InteractionBar* const bar = GetInteractionBar();
    const Tile* const selected = selectedUnit ? selectedUnit->GetTile() : selectedTile.Get();
    // This asks for the unit's tile as well as a selected one, since only one of the two is set at
    // a time.
    if (selected && markedTile == selected && buttonInputMode != ButtonInputMode::Menu && bar && bar->TakesKeys()) {
        if (InputManager::GetButtonUp("Jump")) ChangeButtonInputMode(ButtonInputMode::Menu);
        // Leaving here keeps both press and release from the map; otherwise the release would
        // reach SelectTile and change the selection instead of leading to the buttons.
        return;
    }
    if (InputManager::GetButtonDown("Jump")) OnPress(markedTile.Get());
    if (!InputManager::GetButtonUp("Jump") || !markedTile) return;
    markedTile->OnRelease();
    // In Menu mode the same unit is found again, so SelectTile moves on to its tile; on a tile
    // that is selected already it clears the selection.
    SelectTile(*markedTile);
    // Has to follow SelectTile, as the answer depends on what is selected now.
    ChangeButtonInputMode(GetSuitableButtonInputMode());
}

void ClientInteraction::UpdateKeyMovement()
{
    const Vec2 arrows = Arrows();
    if (arrows == Vec2()) return lastAxisMovementTime.reset();
    // With the last step at 10.0 seconds, an arrow still held does nothing at 10.2 and steps again
    // at 10.3. Frame::SAME is taken off so that a rounding error does not cost another frame.
    const bool isDue = !lastAxisMovementTime || Frame::Time() - *lastAxisMovementTime >= AXIS_MOVEMENT_REPEAT_DELAY - Frame::SAME;
    const Tile* const from = TileToMark();
    if (!isDue || !from || buttonInputMode != ButtonInputMode::Map) return;
    const MapData& map = Match().State()->Map;
    // Up raises x and right lowers y: from (3, 5) up leads to (4, 5) and right to (3, 4). Clamping
    // keeps the mark on the map, so on one 16 wide, up from x = 15 stays at 15.
    Tile* const to =
        MapRenderer::Current()->GetTileInstance({std::clamp(from->Coordinates().x + int(arrows.y), 0, map.width - 1),
                                                 std::clamp(from->Coordinates().y - int(arrows.x), 0, map.height - 1)});
    // At the edge the time is not renewed, so an arrow in another direction need not wait for the
    // delay.
    if (markedTile == to) return;
    lastAxisMovementTime = Frame::Time();
    SetMarkedTile(to, true);
}

void ClientInteraction::SetMarkedTile(Tile* tile, bool revealShouldAccountForHUD)
{
    markedTile = tile;
    if (!tile) {
        tileMark->Hide();
        return InputEvents::OnTileMarkCleared.Raise();
    }
    tileMark->Show(*tile);
    InputEvents::OnTileMarked.Raise(tile);
    const bool isByKeys = currentNavigationType == NavigationType::Buttons;
    // While the pad's cursor is tracked the camera is left alone, unless the keys lead.
    if (isByKeys || !QuennoriaInput::isTrackingOmnicursor()) Reveal(tile, revealShouldAccountForHUD);
}

int ClientInteraction::GetImprovementTotal() const
{
    const PlayerState* const local = Match().LocalPlayer();
    if (!markedTile || !local) return 0;
    const GameState& state = *Match().State();
    const TileData& tile = *markedTile->Data();
    const GameLogicData& rules = state.GetGameLogicData();
    const auto fits = [&](const ImprovementData* improvement) { return rules.CanBuild(state, tile, local, improvement); };
    // The two lists are added: with two improvements to build now and three that could be
    // unlocked, of which one fits this tile, the result is 3. Without a mark or a local player it
    // is 0.
    return int(CommandUtils::GetBuildableImprovements(state, *local, tile, true).size()) +
           int(std::ranges::count_if(rules.GetUnlockableImprovements(local), fits));
}
