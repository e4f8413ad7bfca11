/*
 * Plays by feeding the Puppet with presses, drags and stick pushes, then looking at the client's
 * state a few frames later and going on until the goal is reached. Give is the top: it turns a
 * command into an end-turn press, two chosen tiles or a button of the action bar. Those run
 * through Choose, PointAt and PressOrder down to Tap, Strike and Hold. The loops that seek a
 * target count their rounds and throw when they run out; the waits for camera and bar to settle
 * have no such limit.
 */
#include "client/input/hands/Hand.h"

#include "client/core/app/GameManager.h"
#include "client/hud/HudButtonBar.h"
#include "client/hud/actionbar/InteractionBar.h"
#include "client/hud/worldicons/UIWorldIconContainer.h"
#include "client/input/InputManager.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/input/cursor/SnapSearch.h"
#include "client/input/map/ClientInteraction.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/ui/lists/QuennoriaScrollRect.h"
#include "logic/commands/AttackCommand.h"
#include "logic/commands/MoveCommand.h"
#include "logic/model/GameState.h"
#include "stage/canvas/Box.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/core/Waits.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Window.h"
#include "stage/input/Puppet.h"

namespace {

constexpr int MAX_STEPS = 200; // across the largest map, with room to spare

// Sits in the increment of the seeking loops, so 200 rounds may pass, and the end of the 201st
// throws before the loop's condition is looked at again.
void KeepTrying(int steps, WorldCoordinates tile)
{
    if (steps > MAX_STEPS) throw std::runtime_error(Format("the hand does not reach {0}", tile));
}

Tile& TileAt(WorldCoordinates coordinates)
{
    Tile* const tile = MapRenderer::Current() ? MapRenderer::Current()->GetTileInstance(coordinates) : nullptr;
    // Asks for ClientInteraction too, so that callers may use its Current() once a tile has been
    // found.
    if (!tile || !ClientInteraction::Current()) throw std::runtime_error(Format("there is no tile {0}", coordinates));
    return *tile;
}

/// Its middle, or beside that where a bubble lies over it.
Vec2 PlaceOf(WorldCoordinates tile)
{
    const Vec2 middle = SnapSearch::RaisedPoint(TileAt(tile));
    const Graphic* const hit = Canvas::HitAt(middle);
    const HintIcon* const bubble = hit ? hit->object.Above<HintIcon>() : nullptr;
    // Keeps the height and goes 4 to the right of the bubble's edge: an edge at 300 gives x = 304.
    // The answer holds just for the present view, so callers ask again after the map has moved.
    return bubble ? Vec2{bubble->container->World().UpperRight().x + 4, middle.y} : middle;
}

Vec2 Middle() { return Window::Size() / 2; }

bool IsInView(WorldCoordinates tile)
{
    // Leaves a margin of a tenth on each side: in a window of 1000 by 600, x must lie within 100
    // to 900 and y within 60 to 540. A tile beneath a UI object counts as out of view even inside
    // that.
    const Rect view = Rect::Between(Window::Size() * 0.1f, Window::Size() * 0.9f);
    return view.Contains(PlaceOf(tile)) && !InputManager::IsPositionOverUIObject(PlaceOf(tile));
}

/// One step nearer on each axis.
WorldCoordinates StepTowards(WorldCoordinates from, WorldCoordinates to)
{
    // From {2, 5} to {4, 4} this is {1, -1}, a diagonal step; at the goal it is {0, 0}.
    return {std::clamp(to.x - from.x, -1, 1), std::clamp(to.y - from.y, -1, 1)};
}

Task<> LetCameraRest()
{
    constexpr float STILL = 0.2f; // pixels in a frame
    // Watches where the world's origin falls on the screen. Three calm frames in a row are needed,
    // and one that moves starts the count again, so a short pause within a glide does not pass for
    // rest.
    for (int calmFrames = 0; calmFrames < 3;) {
        const Vec2 before = Camera::Main()->ToScreen({});
        co_await NextFrame();
        calmFrames = (Camera::Main()->ToScreen({}) - before).Length() < STILL ? calmFrames + 1 : 0;
    }
}

// ---- What a hand presses

/// Mouse and finger where they are told, the others where they are.
void Hold(Hand hand, Vec2 place, bool isDown)
{
    if (hand == Hand::Mouse) {
        // The pointer goes first, so that the button changes at the new place and not at the old
        // one.
        Puppet::MovePointer(place);
        Puppet::PressMouse(isDown);
    }
    if (hand == Hand::Finger) isDown ? Puppet::PutFinger(0, place) : Puppet::LiftFinger(0, place);
    // Space and South act on the mark or the cursor, which must have been brought to the target
    // before; the place is ignored.
    if (hand == Hand::Keys) Puppet::PressKey(Key::Space, isDown);
    if (hand == Hand::Pad) Puppet::PressPad(PadPart::South, isDown);
}

Task<> Tap(Hand hand, Vec2 place)
{
    // Down and up get a frame each. Input such as ControllerState finds a press by comparing two
    // frames, and both within one frame would cancel out.
    for (const bool isDown : {true, false}) {
        Hold(hand, place, isDown);
        co_await NextFrame();
    }
}

/// Up is x + 1, and right is y − 1.
Task<> PressDirection(Hand hand, WorldCoordinates step)
{
    for (const bool isDown : {true, false}) {
        // A diagonal step holds two directions in the same frame: {1, -1} presses Up and Right
        // together. A step of {0, 0} presses nothing and just lets two frames pass. A hand other
        // than Keys is taken for the pad.
        const auto press = [&](Key key, PadPart part) {
            hand == Hand::Keys ? Puppet::PressKey(key, isDown) : Puppet::PressPad(part, isDown);
        };
        if (step.x > 0) press(Key::Up, PadPart::Up);
        if (step.x < 0) press(Key::Down, PadPart::Down);
        if (step.y > 0) press(Key::Left, PadPart::Left);
        if (step.y < 0) press(Key::Right, PadPart::Right);
        co_await NextFrame();
    }
}

Task<> Strike(Key key)
{
    for (const bool isDown : {true, false}) {
        Puppet::PressKey(key, isDown);
        co_await NextFrame();
    }
}

Task<> Strike(PadPart part)
{
    Puppet::PlugInPad();
    for (const bool isDown : {true, false}) {
        Puppet::PressPad(part, isDown);
        co_await NextFrame();
    }
}

Task<> PushStick(bool isRight, Vec2 direction, float seconds)
{
    // The direction is cut to length 1, so how far things move depends on the seconds and not on
    // how far away the target is.
    Puppet::PushStick(isRight, direction.Unit());
    co_await Delay(seconds);
    Puppet::PushStick(isRight, {});
    // Time for cursor or map to come to rest before the caller looks again.
    co_await Delay(0.1f);
}

// ---- How each gets to a tile

Task<> DragIntoView(Hand hand, WorldCoordinates tile)
{
    for (int steps = 0; !IsInView(tile); KeepTrying(++steps, tile)) {
        // The way the map has to travel, hence from the tile to the middle and not the reverse.
        const Vec2 way = Middle() - PlaceOf(tile), from = Middle();
        // Limits one drag to 0.8 of half the shorter side, so it ends inside the window. At 1000
        // by 600 that is 240: for a tile at (1100, 300) the drag goes from (500, 300) to (260,
        // 300), and further rounds do the rest.
        const Vec2 to = from + way.Unit() * std::min(way.Length(), 0.8f * std::min(from.x, from.y));
        Hold(hand, from, true);
        for (const float share : {0.1f, 1.0f}) { // the first move only takes hold of the map
            co_await NextFrame();
            hand == Hand::Mouse ? Puppet::MovePointer(Mix(from, to, share)) : Puppet::MoveFinger(0, Mix(from, to, share));
        }
        co_await Delay(0.8f); // or the map would be thrown
        Hold(hand, to, false);
        co_await LetCameraRest();
    }
}

Task<> MoveMark(WorldCoordinates tile)
{
    for (int steps = 0; ClientInteraction::Current()->MarkedTile() != &TileAt(tile); KeepTrying(++steps, tile)) {
        // Read anew in each round, so a press that did not move the mark costs a round and not the
        // result. With no mark there is nothing to step from, and Up is pressed instead.
        const Tile* const marked = ClientInteraction::Current()->MarkedTile();
        const WorldCoordinates step = marked ? StepTowards(marked->Coordinates(), tile) : WorldCoordinates{1, 0};
        co_await PressDirection(Hand::Keys, step);
    }
}

const Tile* TileUnderCursor()
{
    const bool hasCursor = QuennoriaInput::Mode() == QuennoriaInput::InputMode::Omnicursor;
    // The cursor may also cling to things that are no tile, such as a button; the result is null
    // then, as it is in another input mode.
    const Ref<Object>& affix = QuennoriaInput::Omnicursor().CurrentAffix().Transform;
    return hasCursor && affix ? affix->Get<Tile>() : nullptr;
}

bool CanCursorReach(WorldCoordinates tile) { return IsInView(tile) && SnapSearch::IsClickable(TileAt(tile)); }

Task<> MoveCursor(WorldCoordinates tile)
{
    Puppet::PlugInPad();
    // Clinging to the tile is not enough: it must be in view and clickable as well, or the tap
    // that follows could miss it.
    for (int steps = 0; TileUnderCursor() != &TileAt(tile) || !CanCursorReach(tile); KeepTrying(++steps, tile)) {
        const Tile* const at = TileUnderCursor();
        const WorldCoordinates step = at ? StepTowards(at->Coordinates(), tile) : WorldCoordinates();
        // With the cursor on {2, 2} and the goal {4, 2}, next is {3, 2}. If the cursor is on the
        // goal but that is out of view, the step is {0, 0} and next is the goal itself, so the
        // branch below brings it in. Without a tile under the cursor, the goal is approached
        // directly.
        const WorldCoordinates next = at ? at->Coordinates() + step : tile;
        if (!CanCursorReach(next)) {
            // The right stick is pushed the way that the next tile lies from the middle of the
            // window.
            co_await PushStick(true, PlaceOf(next) - Middle(), 0.3f);
        } else if (at) {
            co_await PressDirection(Hand::Pad, step);
        } else {
            const Vec2 way = PlaceOf(tile) - QuennoriaInput::Omnicursor().Position();
            // A zero vector has no direction to push in, so right stands in for it. The push is
            // short, as the cursor is steered freely here and could run past the tile.
            co_await PushStick(false, way == Vec2() ? Vec2{1, 0} : way, 0.1f);
        }
    }
}

/// The tile of the unit, and the one that it is sent to.
std::optional<std::pair<WorldCoordinates, WorldCoordinates>> TilesOf(const CommandBase& command)
{
    // Commands of other kinds give nothing, which sends Give to the action bar.
    if (const auto* const move = dynamic_cast<const MoveCommand*>(&command)) return {{move->From, move->To}};
    if (const auto* const attack = dynamic_cast<const AttackCommand*>(&command)) return {{attack->Origin, attack->Target}};
    return std::nullopt;
}

bool EndsSomething(const CommandBase& command)
{
    return command.GetCommandType() == CommandType::EndTurn || command.GetCommandType() == CommandType::EndMatch;
}

Task<> EndTurn(Hand hand)
{
    const HudButtonBar& bar = *Ref(HudScreen::Current())->buttonBar;
    if (!bar.IsShowing()) co_await Strike(Key::Escape); // a selection has taken its place
    // Keys and pad have a shortcut, West being the place that ButtonMappings::DEFAULT gives to
    // EndTurn. Mouse and finger tap the button itself, which is why the bar has to be showing by
    // now.
    const Task<> press = hand == Hand::Keys  ? Strike(Key::Four)
                         : hand == Hand::Pad ? Strike(PadPart::West)
                                             : Hands::Press(hand, *bar.nextTurnButton->button());
    co_await press;
}

// ---- How each gets to a button of the action bar

InteractionBar& ActionBar() { return *Ref(ClientInteraction::GetInteractionBar()); }

/// What has to be selected for the bar to offer a command.
struct OrderPlace {
    // The two go together: a unit and the ground it stands on share the coordinates but lead to
    // different buttons.
    WorldCoordinates tile;
    bool isUnit;
};

std::optional<OrderPlace> FindInBar(const CommandBase& command)
{
    const GameState& state = *GameManager::GetGameState();
    const PlayerState& player = state.GetPlayer(command.PlayerId);
    // Commands are compared by their serialised bytes, so two objects with the same content count
    // as equal. Both sides must be written with the same version.
    const auto bytes = [&](const CommandBase& of) { return CommandBase::ToByteArray(of, state.Version); };
    const auto isIn = [&, wanted = bytes(command)](const auto& offers) {
        return std::ranges::any_of(offers, [&](const auto& offer) { return bytes(*offer) == wanted; });
    };
    // The first tile that offers the command wins. On each, the unit's actions are asked before
    // what the tile itself offers, and tiles the player has not explored are passed over.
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
    // Quick actions get 0.05 seconds per button on top: five buttons make 0.3 seconds, an ordinary
    // bar 0.05.
    co_await Delay(0.05f * static_cast<float>(ActionBar().IsShowingQuickActions() ? ActionBar().Buttons().size() : 0) + 0.05f);
    co_await LetCameraRest();
}

/// The first arrow on the shortest way from the focus to the control.
Key ArrowTowards(const Control& goal)
{
    constexpr std::pair<FocusDirection, Key> ARROWS[] = {{FocusDirection::Right, Key::Right},
                                                         {FocusDirection::Left, Key::Left},
                                                         {FocusDirection::Up, Key::Up},
                                                         {FocusDirection::Down, Key::Down}};
    using Step = std::pair<const Control*, Key>;
    // A breadth-first search over the neighbours of the focus. An entry holds a control and the
    // arrow that began the way to it, so the first hit lies on a shortest way.
    std::vector<Step> reached{{Focus::Selected(), Key::Right}};
    // The list grows while it is walked, hence the index. With nothing selected the first entry is
    // null, the loop ends at once and the function throws.
    for (size_t i = 0; i < reached.size() && reached[i].first; ++i)
        for (const auto& [direction, key] : ARROWS) {
            // Neighbours of the start get their own arrow, later ones inherit it: if Right leads
            // to a control and Down from there to the goal, the answer is Right.
            const Step next{reached[i].first->Next(direction), i == 0 ? key : reached[i].second};
            if (next.first == &goal) return next.second;
            // A control already listed is left out, or a ring of neighbours would keep the search
            // going for ever.
            if (next.first && !std::ranges::count(reached, next.first, &Step::first)) reached.push_back(next);
        }
    throw std::runtime_error(Format("no arrows lead to {0}", goal.object.name));
}

Task<> ReachButton(Hand hand, Ref<UIRoundButton> button)
{
    // Serves only to name a place should KeepTrying throw.
    const WorldCoordinates tile = ActionBar().Coordinates();
    if (hand == Hand::Keys) {
        if (ClientInteraction::Current()->GetCurrentButtonInputMode() != ClientInteraction::ButtonInputMode::Menu)
            co_await Strike(Key::Space);
        for (int steps = 0; !button->button()->HasFocus(); KeepTrying(++steps, tile)) {
            // Searched again from the present focus after each press, so a focus that went
            // elsewhere is followed up.
            const Key arrow = ArrowTowards(*button->button());
            co_await Strike(arrow);
            co_await Delay(0.1f);
        }
    } else if (hand == Hand::Pad) {
        // Steps along with the bumper until the cursor clings to the button's own object.
        for (int steps = 0; QuennoriaInput::Omnicursor().CurrentAffix().Transform != &button->object; KeepTrying(++steps, tile))
            co_await Strike(PadPart::RightBumper);
        co_await Delay(0.4f); // until the cursor has glided there
    } else if (Scroller* const row = button->object.Above<Scroller>()) {
        row->BringIntoView(button->rectTransform());
        // The row needs a frame to move before Press reads the button's centre.
        co_await NextFrame();
    }
}

Task<> SelectForOrder(Hand hand, OrderPlace place)
{
    const auto isSelected = [&] {
        // Both have to agree: a tap that picked the unit when the tile was wanted has the right
        // coordinates and still leads to another tap.
        return ActionBar().Coordinates() == place.tile && (ActionBar().GetMode() == InteractionBar::Mode::Unit) == place.isUnit;
    };
    for (int taps = 0; !isSelected(); ++taps) {
        if (taps == 3) throw std::runtime_error(Format("nothing at {0} can be selected", place.tile));
        co_await Hands::Choose(hand, place.tile);
    }
}

} // namespace

Task<> Hands::PressOrder(Hand hand, std::string name)
{
    // Buttons that are being replaced or still sliding would give a wrong list or a wrong place.
    co_await LetBarRest();
    const std::vector<Ref<UIRoundButton>>& offered = ActionBar().Buttons();
    const auto found = std::ranges::find(offered, name, [](const Ref<UIRoundButton>& one) { return one->object.name; });
    if (found == offered.end()) throw std::runtime_error(Format("the action bar has no {0}", name));
    // A Ref of its own, since the bar's list may change while the hand is on its way.
    const Ref<UIRoundButton> button = *found;
    co_await ReachButton(hand, button);
    co_await Press(hand, *button->button());
}

Task<> Hands::PointAt(Hand hand, WorldCoordinates tile)
{
    // Called for its exception: a missing tile or ClientInteraction ends the call before anything
    // is pressed.
    TileAt(tile);
    if (hand == Hand::Keys) {
        co_await MoveMark(tile);
        co_return;
    }
    // What the bar is about to cover looks free while it slides.
    for (const Ref<InteractionBar> bar = ClientInteraction::GetInteractionBar(); bar && IsMoving(bar->object);)
        co_await NextFrame();
    // Places on the screen are worked out from the camera and would be stale if it still moved.
    co_await LetCameraRest();
    const Task<> reach = hand == Hand::Pad ? MoveCursor(tile) : DragIntoView(hand, tile);
    co_await reach;
    // DragIntoView leaves the pointer where the drag ended, or untouched if the tile was in view
    // from the start.
    if (hand == Hand::Mouse) Puppet::MovePointer(PlaceOf(tile));
    co_await NextFrame();
}

Task<> Hands::Choose(Hand hand, WorldCoordinates tile)
{
    co_await PointAt(hand, tile);
    // The place is asked for again, as PointAt may have moved the map.
    co_await Tap(hand, PlaceOf(tile));
}

Task<> Hands::Press(Hand hand, Control& control)
{
    // The centre matters to mouse and finger alone; Tap has the pad press South wherever its
    // cursor is.
    return hand == Hand::Keys ? Strike(Key::Return) : Tap(hand, control.object.Get<Box>()->World().Center());
}

Task<> Hands::SteerTo(Ref<Object> target)
{
    constexpr int MAX_PUSHES = 60;
    const OmnicursorController& cursor = QuennoriaInput::Omnicursor();
    Puppet::PlugInPad();
    co_await Delay(0.5f); // until all has its place
    for (int pushes = 0;; ++pushes) {
        if (pushes == MAX_PUSHES) throw std::runtime_error(Format("the pad does not get to {0}", target->name));
        // Measured anew in each round, because scrolling moves the target and pushing moves the
        // cursor.
        const Vec2 place = target->Get<Box>()->World().Center(), way = place - cursor.Position();
        const Scroller* const list = target->Above<Scroller>();
        const Rect view = list ? list->object.Get<Box>()->World() : Rect();
        // Scrolling comes before steering: a target outside its list's view cannot be pointed at.
        // The stick gets the vertical distance alone.
        if (list && !view.Contains(place)) {
            co_await PushStick(true, {0, place.y - view.Center().y}, 0.1f);
        } else if (cursor.CurrentAffix().Transform.Get() != target.Get()) {
            co_await PushStick(false, way == Vec2() ? Vec2{1, 0} : way, 0.05f);
        } else
            break;
        co_await Delay(0.3f);
    }
    co_await Strike(PadPart::South);
}

Task<> Hands::PressBubble(Hand hand)
{
    const std::vector<HintIcon*> bubbles = UIWorldIconContainer::instance->object.Below<HintIcon>();
    if (bubbles.empty() || hand == Hand::Keys) throw std::runtime_error("there is no bubble that this hand could press");
    // Held as a Ref because the bubble may vanish during the waits below, and the last check has
    // to notice that.
    const Ref bubble = *bubbles.front();
    co_await Delay(0.4f); // until it has its size
    co_await PointAt(hand, bubble->Coordinates());
    // The pad uses North, the place of Hint in ButtonMappings::DEFAULT. The others tap the icon
    // itself, since the place that PointAt chose lies beside the bubble on purpose.
    const Task<> press = hand == Hand::Pad ? Strike(PadPart::North) : Tap(hand, bubble->icon->object.WorldPosition());
    co_await press;
    if (bubble && bubble->IsUsed) throw std::runtime_error("the bubble has not taken the press");
}

// Ordered by cost: the search through the whole map runs last, for commands that are neither sent
// to a tile nor end something.
bool Hands::CanGive(const CommandBase& command) { return TilesOf(command) || EndsSomething(command) || FindInBar(command); }

Task<> Hands::Give(Hand hand, std::shared_ptr<const CommandBase> command)
{
    if (EndsSomething(*command)) {
        co_await EndTurn(hand);
        co_return;
    }
    if (!TilesOf(*command)) {
        // Throws std::bad_optional_access when no tile offers the command; CanGive tells
        // beforehand.
        const OrderPlace place = FindInBar(*command).value();
        co_await SelectForOrder(hand, place);
        const UIRoundButton* const button = ActionBar().FindButton(*command);
        if (!button) throw std::runtime_error(Format("the action bar does not offer {0}", *command));
        // Copied before the wait, since PressOrder looks the button up again by name and this
        // pointer may not outlast a refresh of the bar.
        const std::string name = button->object.name;
        co_await PressOrder(hand, name);
        co_return;
    }
    const auto tiles = TilesOf(*command).value();
    // A unit that is already selected is not tapped again. For a move from {2, 2} to {3, 2} the
    // hand chooses {2, 2} if need be, and then {3, 2}.
    for (int taps = 0; ClientInteraction::Current()->SelectedUnit() != TileAt(tiles.first).GetUnit(); ++taps) {
        if (taps == 2)
            throw std::runtime_error(Format("the unit at {0} cannot be selected", tiles.first)); // the first may end a selection
        co_await Choose(hand, tiles.first);
    }
    co_await Choose(hand, tiles.second);
}
