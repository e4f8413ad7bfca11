/*
 * Plays a match through the same inputs that a player has. Give sorts a command by how it is
 * given: by the button for the next turn, off the map, by choosing the unit and then its target,
 * or by selecting a place and pressing a button of the action bar. For the map, PointAt brings a
 * tile into reach and PlaceOf finds a pixel where a tap gets it. Camera and bar must be at rest
 * before anything is measured, and the loops that steer throw after too many steps.
 */
#include "client/diagnostics/scripts/Hand.h"

#include "client/core/GameManager.h"
#include "client/diagnostics/scripts/Gestures.h"
#include "client/hud/HudScreen.h"
#include "client/hud/actionbar/InteractionBar.h"
#include "client/hud/worldicons/UIWorldIconContainer.h"
#include "client/input/InputManager.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/input/cursor/SnapSearch.h"
#include "client/input/map/ClientInteraction.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/ui/lists/QuennoriaScrollRect.h"
#include "logic/commands/AttackCommand.h"
#include "logic/commands/MoveCommand.h"
#include "logic/model/GameState.h"
#include "stage/canvas/Box.h"
#include "stage/core/Waits.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Window.h"
#include "stage/input/Puppet.h"

#include <array>

namespace {

constexpr int MAX_STEPS = 200; // across the largest map, with room to spare

void KeepTrying(int steps, WorldCoordinates tile)
{
    // Ends a script with an error where the hand would otherwise go on forever, for example when
    // something holds the camera.
    if (steps > MAX_STEPS) throw std::runtime_error(Format("the hand does not reach {0}", tile));
}

Tile& TileAt(WorldCoordinates coordinates)
{
    Tile* const tile = MapRenderer::Current() ? MapRenderer::Current()->GetTileInstance(coordinates) : nullptr;
    // Checks the interaction as well, so that code which comes after a TileAt can use
    // ClientInteraction::Current() as it is.
    if (!tile || !ClientInteraction::Current()) throw std::runtime_error(Format("there is no tile {0}", coordinates));
    return *tile;
}

const HintIcon* BubbleAt(Vec2 place)
{
    const Graphic* const hit = Canvas::HitAt(place);
    return hit ? hit->object.Above<HintIcon>() : nullptr;
}

/// As the pointer is: the next pixel may be covered.
Vec2 OnWholePixel(Vec2 place) { return {std::round(place.x), std::round(place.y)}; }

/// Its middle, or beside that where a bubble lies over it.
Vec2 MiddleOf(WorldCoordinates tile)
{
    const Vec2 middle = OnWholePixel(SnapSearch::RaisedPoint(TileAt(tile)));
    const HintIcon* const bubble = BubbleAt(middle);
    // Four to the right of the bubble's edge, at the same height.
    return bubble ? Vec2{bubble->container->World().UpperRight().x + 4, middle.y} : middle;
}

Vec2 Middle() { return Window::Size() / 2; }

bool IsInView(Vec2 place)
{
    // The outer tenth on each side does not count: in a window of 1000 x 500, x must lie from 100
    // to 900 and y from 50 to 450. A place under the interface is out of view too.
    const Rect view = Rect::Between(Window::Size() * 0.1f, Window::Size() * 0.9f);
    return view.Contains(place) && !InputManager::IsPositionOverUIObject(place);
}

/// One step nearer on each axis.
WorldCoordinates StepTowards(WorldCoordinates from, WorldCoordinates to)
{
    // From (2, 5) to (6, 4) this gives (1, -1), and then (1, 0) three times: diagonally first,
    // then straight. On the goal itself it is (0, 0).
    return {std::clamp(to.x - from.x, -1, 1), std::clamp(to.y - from.y, -1, 1)};
}

Task<> LetCameraRest()
{
    constexpr float STILL = 0.2f, SEEN = 2; // pixels in a frame, and since the last that one saw
    // How far the camera still has to go, in pixels. The difference of two projected points turns
    // a way in the world into one on the screen.
    const auto unseen = [] {
        const CameraController* const camera = CameraController::Instance();
        return camera ? (Camera::Main()->ToScreen(camera->UnseenWay()) - Camera::Main()->ToScreen({})).Length() : 0;
    };
    while (unseen() >= SEEN) co_await NextFrame();
    // Three calm frames in a row are needed; one with movement starts the count again.
    for (int calmFrames = 0; calmFrames < 3;) {
        // The world's origin serves as a gauge: it shifts on the screen when the camera moves.
        const Vec2 before = Camera::Main()->ToScreen({});
        co_await NextFrame();
        calmFrames = (Camera::Main()->ToScreen({}) - before).Length() < STILL ? calmFrames + 1 : 0;
    }
}

// ---- How each gets to a tile

/// Where a tile can be taken hold of and brought to: the nearest to the middle of the window where nothing lies over the map.
Vec2 OpenPlace()
{
    constexpr float ROOM = 24, STEP = 16, DEGREES = 22.5f;
    const auto isOpen = [](Vec2 place) {
        // Four points around the place must be free as well, so that the hand does not come down
        // right beside a button.
        return std::ranges::all_of(std::array{Vec2{}, Vec2{ROOM, 0}, Vec2{-ROOM, 0}, Vec2{0, ROOM}, Vec2{0, -ROOM}},
                                   [place](Vec2 aside) { return IsInView(place + aside); });
    };
    // Goes outwards in rings 16 apart with 16 directions each, and takes the first open place. If
    // there is none, the middle has to do.
    for (float away = 0; away < Middle().Length(); away += STEP)
        for (float angle = 0; angle < 360; angle += DEGREES)
            if (const Vec2 place = Middle() + Vec2::FromAngle(angle) * away; isOpen(place)) return place;
    return Middle();
}

Task<> DragIntoView(Hand hand, WorldCoordinates tile)
{
    for (int steps = 0; !IsInView(Hands::PlaceOf(tile)); KeepTrying(++steps, tile)) {
        // The map follows the hand, so the way to drag is the one from the tile to where the hand
        // takes hold.
        const Vec2 from = OpenPlace(), rest = Window::Size() - from, way = from - Hands::PlaceOf(tile);
        // At most 0.8 of the distance to the nearest edge, so that the hand stays inside the
        // window. Taken hold of in the middle of 1000 x 600, the map moves by up to 240 at once,
        // and a tile farther away needs several drags.
        const Vec2 to = from + way.Unit() * std::min(way.Length(), 0.8f * std::min({from.x, from.y, rest.x, rest.y}));
        Gestures::Hold(hand, from, true);
        for (const float share : {0.1f, 1.0f}) { // the first move only takes hold of the map
            co_await NextFrame();
            hand == Hand::Mouse ? Puppet::MovePointer(Mix(from, to, share)) : Puppet::MoveFinger(0, Mix(from, to, share));
        }
        co_await Delay(0.8f); // or the map would be thrown
        Gestures::Hold(hand, to, false);
        // The loop measures the tile's place next, which is of use only when the camera stands
        // still.
        co_await LetCameraRest();
    }
}

Task<> MoveMark(WorldCoordinates tile)
{
    for (int steps = 0; ClientInteraction::Current()->MarkedTile() != &TileAt(tile); KeepTrying(++steps, tile)) {
        const Tile* const marked = ClientInteraction::Current()->MarkedTile();
        // Without a mark there is nothing to count from; one press of Up is made, and the next
        // round looks where the mark is.
        const WorldCoordinates step = marked ? StepTowards(marked->Coordinates(), tile) : WorldCoordinates{1, 0};
        co_await Gestures::PressDirection(Hand::Keys, step);
    }
}

const Tile* TileUnderCursor()
{
    const Ref<Object>& affix = QuennoriaInput::Omnicursor().CurrentAffix().Transform;
    // Null while another input is in use or the cursor has snapped to nothing.
    return Gestures::HasCursor() && affix ? affix->Get<Tile>() : nullptr;
}

bool CanCursorReach(WorldCoordinates tile) { return IsInView(MiddleOf(tile)) && SnapSearch::IsClickable(TileAt(tile)); }

Task<> MoveCursor(WorldCoordinates tile)
{
    Puppet::PlugInPad();
    // To be on the tile is not enough: it must also be in view, or the camera is moved further.
    for (int steps = 0; TileUnderCursor() != &TileAt(tile) || !CanCursorReach(tile); KeepTrying(++steps, tile)) {
        const Tile* const at = TileUnderCursor();
        const WorldCoordinates step = at ? StepTowards(at->Coordinates(), tile) : WorldCoordinates();
        // The neighbour on the way, or the goal itself while the cursor is on no tile.
        const WorldCoordinates next = at ? at->Coordinates() + step : tile;
        // There are three ways on. The right stick moves the camera when neither the neighbour nor
        // the goal can be reached; the cross goes from tile to tile; and the left stick flies
        // freely towards the goal when the cursor has no visible tile to start from or the
        // neighbour is out of reach.
        if (!CanCursorReach(next) && !CanCursorReach(tile)) {
            constexpr float PACE = 2.75f; // heights of the window in a second
            const Vec2 way = MiddleOf(next) - OpenPlace();
            // In a window 1080 high, a way of 594 is 0.55 heights and takes 0.55 / 2.75 = 0.2 s.
            // The cap of 0.3 s is reached at 0.825 heights, and the rest is left to the next
            // round.
            co_await Gestures::PushStick(true, way, std::min(way.Length() / Window::Size().y / PACE, 0.3f));
        } else if (at && SnapSearch::IsOnScreen(*at) && CanCursorReach(next)) {
            co_await Gestures::PressDirection(Hand::Pad, step);
        } else {
            // A way of no length has no direction, so the stick then goes to the right to make the
            // cursor move at all.
            const Vec2 way = MiddleOf(tile) - QuennoriaInput::Omnicursor().Position();
            co_await Gestures::PushStick(false, way == Vec2() ? Vec2{1, 0} : way, 0.1f);
        }
    }
}

/// The tile of the unit, and the one that it is sent to.
std::optional<std::pair<WorldCoordinates, WorldCoordinates>> TilesOf(const CommandBase& command)
{
    if (const auto* const move = dynamic_cast<const MoveCommand*>(&command)) return {{move->From, move->To}};
    if (const auto* const attack = dynamic_cast<const AttackCommand*>(&command)) return {{attack->Origin, attack->Target}};
    return std::nullopt;
}

bool EndsSomething(const CommandBase& command)
{
    return command.GetCommandType() == CommandType::EndTurn || command.GetCommandType() == CommandType::EndMatch;
}

// ---- How each gets to a button of the action bar

InteractionBar& ActionBar() { return *Ref(ClientInteraction::GetInteractionBar()); }

/// What has to be selected for the bar to offer a command.
struct OrderPlace {
    WorldCoordinates tile;
    // A unit and the ground below it have orders of their own, and the bar shows those of one at a
    // time.
    bool isUnit;
};

// Looks through the explored tiles for one whose offers contain the command. The first tile wins,
// and on it the unit comes before the ground.
std::optional<OrderPlace> FindInBar(const CommandBase& command)
{
    const GameState& state = *GameManager::GetGameState();
    const PlayerState& player = state.GetPlayer(command.PlayerId);
    // The offers are other objects than the command, so they are compared by what they write: the
    // same bytes mean the same kind and the same values.
    const auto bytes = [&](const CommandBase& of) { return CommandBase::ToByteArray(of, state.Version); };
    // The command's own bytes are made once, when the lambda is created, and not again for each
    // offer.
    const auto isIn = [&, wanted = bytes(command)](const auto& offers) {
        return std::ranges::any_of(offers, [&](const auto& offer) { return bytes(*offer) == wanted; });
    };
    for (const TileData& tile : state.Map.tiles) {
        if (!tile.GetExplored(player.Id)) continue;
        if (isIn(CommandUtils::GetUnitActions(state, player, tile, true))) return {{tile.coordinates, true}};
        if (isIn(CommandUtils::GetTrainableUnits(state, player, tile, true)) ||
            isIn(CommandUtils::GetBuildableImprovements(state, player, tile, true)) ||
            isIn(CommandUtils::GetImprovementAbilities(state, player, tile, true)))
            return {{tile.coordinates, false}};
    }
    return std::nullopt;
}

Task<> LetBarRest()
{
    while (ActionBar().ShouldRefresh() || IsMoving(ActionBar().object)) co_await NextFrame();
    // The buttons of quick actions get 0.05 s each on top of the usual 0.05 s: six of them make
    // 0.35 s.
    co_await Delay(0.05f * static_cast<float>(ActionBar().IsShowingQuickActions() ? ActionBar().Buttons().size() : 0) + 0.05f);
    co_await LetCameraRest();
}

Task<> ReachButton(Hand hand, Ref<UIRoundButton> button)
{
    // Serves the error message if the button is not reached.
    const WorldCoordinates tile = ActionBar().Coordinates();
    if (hand == Hand::Keys) {
        // The arrows also move the mark on the map, so the bar has to be in Menu mode before
        // MoveFocus uses them.
        if (ClientInteraction::Current()->GetCurrentButtonInputMode() != ClientInteraction::ButtonInputMode::Menu)
            co_await Gestures::Strike(Key::Space);
        co_await Gestures::MoveFocus(button->button());
    } else if (hand == Hand::Pad) {
        // Each press of the bumper moves the cursor on, until it has snapped to this very button.
        for (int steps = 0; QuennoriaInput::Omnicursor().CurrentAffix().Transform != &button->object; KeepTrying(++steps, tile))
            co_await Gestures::Strike(PadPart::RightBumper);
        co_await Delay(0.4f); // until the cursor has glided there
    } else if (Scroller* const row = button->object.Above<Scroller>()) {
        // Mouse and finger need no steering, but the button may be scrolled out of its row.
        row->BringIntoView(button->rectTransform());
        co_await NextFrame();
    }
}

Task<> SelectForOrder(Hand hand, OrderPlace place)
{
    // Asked before the first tap, so that a selection which already fits is not tapped away.
    // Another tap on the same tile can change between unit and ground, which is why up to three
    // are made.
    const auto isSelected = [&] {
        return ActionBar().Coordinates() == place.tile && (ActionBar().GetMode() == InteractionBar::Mode::Unit) == place.isUnit;
    };
    for (int taps = 0; !isSelected(); ++taps) {
        if (taps == 3) throw std::runtime_error(Format("nothing at {0} can be selected", place.tile));
        co_await Hands::Choose(hand, place.tile);
    }
}

} // namespace

Vec2 Hands::PlaceOf(WorldCoordinates tile)
{
    // From the middle to the edges of the ground, and up to the heads of those who stand there.
    constexpr float ACROSS[] = {0, -0.1f, 0.1f, -0.2f, 0.2f, -0.3f, 0.3f}, UP[] = {0, -0.1f, 0.1f, -0.2f, 0.2f, 0.3f, 0.4f, 0.5f};
    // The offsets are added in the world and not on the screen, so they keep their proportion to
    // the tile at any zoom.
    const Vec2 middle = Camera::Main()->ToWorld(MiddleOf(tile));
    for (const float up : UP)
        for (const float across : ACROSS) {
            const Vec2 place = OnWholePixel(Camera::Main()->ToScreen(middle + Vec2{across, up}));
            // Asks the map itself which tile a tap here would get, as neighbours and those who
            // stand on them may overlap this one.
            if (ClientInteraction::TileAtScreenPosition(place) == &TileAt(tile) && !BubbleAt(place)) return place;
        }
    return MiddleOf(tile); // something hides all of it: the first tap gets that, the second one the tile
}

Task<> Hands::PressOrder(Hand hand, std::string name)
{
    // The buttons may be replaced while the bar refreshes, so they are read after that.
    co_await LetBarRest();
    const std::vector<Ref<UIRoundButton>>& offered = ActionBar().Buttons();
    const auto found = std::ranges::find(offered, name, [](const Ref<UIRoundButton>& one) { return one->object.name; });
    if (found == offered.end()) throw std::runtime_error(Format("the action bar has no {0}", name));
    // A reference of its own, as offered and found point into the bar's list, which can change
    // during the frames that ReachButton takes.
    const Ref<UIRoundButton> button = *found;
    co_await ReachButton(hand, button);
    co_await Press(hand, *button->button());
}

Task<> Hands::SelectTile(Hand hand, WorldCoordinates tile) { return SelectForOrder(hand, {tile, false}); }
Task<> Hands::SelectUnit(Hand hand, WorldCoordinates tile) { return SelectForOrder(hand, {tile, true}); }

Task<> Hands::PointAt(Hand hand, WorldCoordinates tile)
{
    // Called for its throw alone: a tile that does not exist fails here, before anything moves.
    TileAt(tile);
    if (hand == Hand::Keys) {
        co_await MoveMark(tile);
        co_return;
    }
    // What the bar is about to cover looks free while it slides.
    for (const Ref<InteractionBar> bar = ClientInteraction::GetInteractionBar(); bar && IsMoving(bar->object);)
        co_await NextFrame();
    co_await LetCameraRest();
    // The conditional makes one of the two tasks, and the other is never started.
    const Task<> reach = hand == Hand::Pad ? MoveCursor(tile) : DragIntoView(hand, tile);
    co_await reach;
    // A drag leaves the pointer where it ended, and without a drag it has not moved at all.
    if (hand == Hand::Mouse) Puppet::MovePointer(PlaceOf(tile));
    co_await NextFrame();
}

Task<> Hands::Choose(Hand hand, WorldCoordinates tile)
{
    co_await PointAt(hand, tile);
    // The place is asked for after PointAt, which may have moved the camera. Keys and pad ignore
    // it and press Space or South where mark or cursor is.
    co_await Gestures::Tap(hand, PlaceOf(tile));
}

Task<> Hands::Press(Hand hand, Control& control)
{
    if (hand == Hand::Pad && !Gestures::HasCursor()) return ReachAndPress(hand, control); // it has only just been picked up
    // Return goes to whatever has the focus, so with keys the control must have been reached
    // before.
    return hand == Hand::Keys ? Gestures::Strike(Key::Return) : Gestures::Tap(hand, control.object.Get<Box>()->World().Center());
}

Task<> Hands::PressBubble(Hand hand, Ref<HintIcon> bubble)
{
    if (!bubble || hand == Hand::Keys) throw std::runtime_error("there is no bubble that this hand could press");
    co_await Delay(0.4f); // until it has its size
    co_await PointAt(hand, bubble->Coordinates());
    const Graphic* const front = Canvas::HitAt(bubble->icon->object.WorldPosition());
    // The pad does not care what lies over the icon, as it presses a button of its own for
    // bubbles.
    const bool isCovered = hand != Hand::Pad && (!front || !front->object.IsBelow(bubble->object));
    const WorldCoordinates behind = bubble->Coordinates() + WorldCoordinates{1, 1};
    if (isCovered) co_await PointAt(hand, behind); // its tile is in view, but the bubble reaches under the resources
    // The icon's position is read again here, because PointAt may have shifted the map.
    const Task<> press =
        hand == Hand::Pad ? Gestures::Strike(PadPart::North) : Gestures::Tap(hand, bubble->icon->object.WorldPosition());
    co_await press;
    // A bubble that is gone has taken the press as well.
    if (bubble && bubble->IsUsed) throw std::runtime_error("the bubble has not taken the press");
}

bool Hands::CanGive(const CommandBase& command)
{
    // The same four ways as in Give. FindInBar comes last, as it goes through the whole map.
    return TilesOf(command) || EndsSomething(command) || IsGivenOffMap(command) || FindInBar(command);
}

// Holds the command by a shared pointer of its own, so that it lives through all the frames that
// the order takes.
Task<> Hands::Give(Hand hand, std::shared_ptr<const CommandBase> command)
{
    if (EndsSomething(*command)) {
        co_await PressHudButton(hand, HudButton::NextTurn);
        co_return;
    }
    if (IsGivenOffMap(*command)) {
        co_await GiveOffMap(hand, command);
        co_return;
    }
    if (!TilesOf(*command)) {
        // Throws where no tile offers the command; CanGive tells beforehand.
        const OrderPlace place = FindInBar(*command).value();
        co_await SelectForOrder(hand, place);
        const UIRoundButton* const button = ActionBar().FindButton(*command);
        if (!button) throw std::runtime_error(Format("the action bar does not offer {0}", *command));
        // A copy, as the button may be replaced while PressOrder waits for the bar. PressOrder
        // then looks it up again by this name.
        const std::string name = button->object.name;
        co_await PressOrder(hand, name);
        co_return;
    }
    const auto tiles = TilesOf(*command).value();
    for (int taps = 0; ClientInteraction::Current()->SelectedUnit() != TileAt(tiles.first).GetUnit(); ++taps) {
        if (taps == 2)
            throw std::runtime_error(Format("the unit at {0} cannot be selected", tiles.first)); // the first may end a selection
        co_await Choose(hand, tiles.first);
    }
    // With the unit selected, choosing the second tile is what gives the move or the attack.
    co_await Choose(hand, tiles.second);
}
