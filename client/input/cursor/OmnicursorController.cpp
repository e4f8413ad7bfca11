/*
 * Steers the pad's cursor with the stick or the cross and ties it to tiles and controls. It keeps
 * two places: the drawn one, which runs freely with the stick, and the simulated mouse position,
 * which the game takes for the pointer. In each frame it first follows what has come to the front,
 * then moves or rests, and last places the picture. Moving looks for a target ahead, and resting
 * lets the drawn place glide to the simulated one. currentAffix names the target, and affixOnMap
 * keeps the map's while something else is in front.
 */
#include "client/input/cursor/OmnicursorController.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "client/assets/LevelManager.h"
#include "client/assets/audio/AudioManager.h"
#include "client/core/events/UIEvents.h"
#include "client/core/seams/IMapControl.h"
#include "client/core/seams/Seam.h"
#include "client/input/InputManager.h"
#include "client/input/cursor/InputSystemCursorOverride.h"
#include "client/input/cursor/SnapSearch.h"
#include "client/input/gamepad/InputManager.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/ui/buttons/FocusFrame.h"
#include "client/ui/kit/motion/AnimationCurves.h"
#include "client/ui/kit/scrolling/ScrollRectHighlightHelper.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/screens/UINavigationManager.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/canvas/controls/Slider.h"
#include "stage/core/Frame.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Window.h"

using KorvuGamepad::LogicalButton;

static constexpr float AT_REST = 0.001f; // squared, of the stick and of the speed

static float Squared(Vec2 v) { return v.x * v.x + v.y * v.y; }
static bool HasMap() { return MapRenderer::Current() && Camera::Main(); }

static Slider* SliderOf(const Box* control) { return control ? control->object.Above<Slider>() : nullptr; }

/// Its middle; of a slider the handle, where a click changes nothing and a drag begins.
static Vec2 AimAt(const Box& control)
{
    const Slider* const slider = SliderOf(&control);
    // A slider without a handle is aimed at like any other control.
    return (slider && slider->handle ? *slider->handle : control).World().Center();
}

OmnicursorController::OmnicursorController()
{
    OverrideToPosition({float(Window::Width() / 2), float(Window::Height() / 2)});
    UIEvents::OnQuickActionsOpen.Add(*this, &OmnicursorController::OnQuickActionsOpen);
}

OmnicursorController::~OmnicursorController()
{
    UIEvents::OnQuickActionsOpen.Remove(*this, &OmnicursorController::OnQuickActionsOpen);
}

// ---- Its button. The pad is asked anew each time, so that the map and the interface hear of a click in the same frame.

static bool AskAccept(bool (KorvuGamepad::InputManager::*how)(LogicalButton) const)
{
    static bool isLost = false; // until it goes down again
    const KorvuGamepad::InputManager* const pad = InputManager::GamepadInputManager();
    // Whether a press counts is decided in the frame in which it begins and holds until the next
    // one. All three questions share isLost, so a lost press gives neither a hold nor a release
    // later.
    if (pad && pad->IsPressedThisFrame(LogicalButton::Accept)) isLost = PopupManager::HasJustInterrupted();
    return pad && !isLost && (pad->*how)(LogicalButton::Accept);
}

bool OmnicursorController::IsPrimaryButtonDown() const { return AskAccept(&KorvuGamepad::InputManager::IsPressedThisFrame); }
bool OmnicursorController::IsPrimaryButtonUp() const { return AskAccept(&KorvuGamepad::InputManager::IsReleasedThisFrame); }
bool OmnicursorController::IsPrimaryButtonHeld() const { return AskAccept(&KorvuGamepad::InputManager::IsHeldDown); }

// ---- Where others put it

void OmnicursorController::AffixToUIElement(Box* element)
{
    if (!element || !element->object.Above<Canvas>()) return Log::Warning("Canvas not found");
    // The reference is taken before the listeners run, so that element need not be touched after
    // them. The affix is set last and overwrites whatever they did to it.
    const Ref<Object> object = element->object;
    InvokeAffixCallback(*element);
    currentAffix = {object, AffixMode::ScreenCanvas};
}

void OmnicursorController::AffixToTile(const Tile& tile)
{
    // This only names the tile. The simulated position gets there when Move or FollowAffix next
    // runs, unless the caller sets it, as TakeUp does.
    currentAffix = {tile.object, AffixMode::Tile};
    lastTileAffix = tile.object;
}

void OmnicursorController::InvokeAffixCallback(Box& element)
{
    InputEvents::OnOmnicursorSnapToUIElement.Raise(&element);
    for (IOmnicursorAffixCallback* const listener : element.object.GetAll<IOmnicursorAffixCallback>())
        listener->OnOmnicursorAffixToObject();
}

static bool IsMapInFront() { return !OmnicursorController::IsOverlayActive() && !PopupManager::PopupShowing(); }

/// Of a strip, its chosen word.
static Box* PlaceOf(Control* control)
{
    Box* const whole = control ? control->object.Get<Box>() : nullptr;
    if (!whole || SnapSearch::FindSnapTarget(control->object) == whole) return whole;
    // The control is no target itself, so whatever lies at its middle is asked. It has to be below
    // the control, or something that covers it would be taken for its word; failing that, the
    // whole control is the place.
    const Graphic* const hit = Canvas::HitAt(whole->World().Center());
    Box* const word = hit && hit->object.IsBelow(control->object) ? SnapSearch::FindSnapTarget(hit->object) : nullptr;
    return word ? word : whole;
}

/// Which keys would have there: of a word, its strip.
static Control* ControlOf(const Box& place)
{
    Control* control = place.object.Above<Control>();
    // Climbs past controls that keys cannot leave in any direction, and gives null if there is no
    // other above them.
    while (control && control->neighbours.way == Way::Nowhere)
        control = control->object.Parent() ? control->object.Parent()->Above<Control>() : nullptr;
    return control;
}

void OmnicursorController::TakeUp(Vec2 mouse)
{
    // Noted first, so that FollowFront sees no change afterwards and leaves the place chosen here
    // alone.
    front = CurrentFront();
    if (IsMapInFront()) {
        OverrideToPosition(InputManager::IsPositionOverUIObject(mouse) ? Window::Size() / 2 : mouse);
        const IMapControl& map = Seam<IMapControl>::Get();
        // This has to follow OverrideToPosition, which clears every affix. If keys were at work on
        // the map, the cursor goes on from their tile and not from the mouse.
        if (Tile* const marked = map.HasKeys() ? map.MarkedTile() : nullptr; marked && SnapsToTiles()) {
            AffixToTile(*marked);
            simulatedMousePosition = SnapSearch::RaisedPoint(*marked);
        }
        return;
    }
    const Box* const place = PlaceOf(UINavigationManager::GetNextPressed());
    // OverrideToPosition would wipe the map's affix as well. It is put back afterwards, as the map
    // needs it once the popup or screen has gone.
    const AffixState onMap = affixOnMap;
    OverrideToPosition(place ? AimAt(*place) : Window::Size() / 2);
    affixOnMap = onMap;
    if (place) currentAffix = {place->object, AffixMode::ScreenCanvas};
}

void OmnicursorController::OverrideToPosition(Vec2 place)
{
    // All three are set alike, or the next frame at rest would let the cursor glide in from its
    // old place.
    position = simulatedMousePosition = idleSnapStartPosition = place;
    currentAffix = affixOnMap = {};
    lastTileAffix = nullptr;
}

bool OmnicursorController::RestoreTileAffix()
{
    // False also when a tile is affixed already; true only if the affix has really been changed.
    if (!lastTileAffix || AffixedTile() || !EnableTileSnapping || !IsMapInFront()) return false;
    currentAffix = {lastTileAffix, AffixMode::Tile};
    return true;
}

bool OmnicursorController::IsCursorAffixedToChildOf(const Object& parent) const
{
    const Box* const control = AffixedControl();
    return control && (&control->object == &parent || control->object.IsBelow(parent));
}

bool OmnicursorController::IsOverlayActive()
{
    return UIBlackFader::IsShowing() || PopupManager::IsUnskippablePopupShowing() || !UIManager::IsHudInFront();
}

Tile* OmnicursorController::AffixedTile() const
{
    return currentAffix.Transform && currentAffix.Mode == AffixMode::Tile ? currentAffix.Transform->Get<Tile>() : nullptr;
}

Box* OmnicursorController::AffixedControl() const
{
    return currentAffix.Transform && currentAffix.Mode != AffixMode::Tile ? currentAffix.Transform->Get<Box>() : nullptr;
}

bool OmnicursorController::SnapsToTiles() const { return EnableTileSnapping && HasMap() && IsMapInFront(); }

// ---- What lies in front

OmnicursorController::Front OmnicursorController::CurrentFront()
{
    const PopupBase* const popup = PopupManager::GetCurrentPopup();
    // A change of either value makes a new front, so the container may stay the same while the
    // number tells of another showing.
    return {UINavigationManager::Front(), popup ? popup->ShowingNumber() : 0};
}

bool OmnicursorController::IsInFront() const
{
    const Box* const control = AffixedControl();
    // With neither control nor tile this is false, so an empty affix never counts as being in
    // front.
    if (!control) return AffixedTile() && IsMapInFront();
    // What stands beside a screen, such as the tabs of the hub, is in front with it.
    const bool isScreen = dynamic_cast<const UIScreenBase*>(front.container);
    return isScreen ? control->object.IsActiveInTree() : control->object.Above<ISelectableContainer>() == front.container;
}

/// Whatever comes to the front has it where keys would begin there, unless somebody has put it there already. The map has it back
/// where it was.
void OmnicursorController::FollowFront()
{
    const Front now = CurrentFront();
    // The exchange comes first, so the new front is noted even if the cursor already lies in it
    // and nothing else happens.
    if (std::exchange(front, now) != now && !IsInFront()) {
        // Off the map the affix is emptied on purpose: FollowAffix then asks the navigation for a
        // control to begin with.
        currentAffix = IsMapInFront() ? affixOnMap : AffixState();
        if (Tile* const first = SnapsToTiles() && !currentAffix.Transform ? Seam<IMapControl>::Get().TileToMark() : nullptr)
            AffixToTile(*first);
    }
    // It has to come after the restoring above, or the affix of a closed popup would overwrite the
    // one that the map is to get back.
    if (IsMapInFront()) affixOnMap = currentAffix;
}

// ---- Each frame

void OmnicursorController::UpdateControllerOverridePosition()
{
    if (!InputManager::GamepadInputManager()) return;
    FollowFront();
    const Vec2 direction = ReadDirection();
    // Both limits are compared with the square of the length. Between them neither Rest nor Move
    // runs, so the cursor stands still and wasControllerMoving keeps its value.
    if (Squared(direction) <= AT_REST)
        Rest();
    else if (Squared(direction) >= stickThreshold)
        Move(direction);
    if (const auto& picture = InputSystemCursorOverride::INSTANCE) {
        picture->SetPosition(position);
        const Box* const control = AffixedControl();
        // While the cursor moves it hovers over nothing, even if it already has a target.
        picture->SetHover(currentAffix.Transform && !wasControllerMoving, control ? &control->object : nullptr);
    }
}

Vec2 OmnicursorController::ReadDirection()
{
    constexpr float CROSS_SPEED = 5.1f;
    const KorvuGamepad::InputManager& pad = *InputManager::GamepadInputManager();
    // The stick goes before the cross. Its length passes through the curve, and its direction
    // stays as it is.
    if (const Vec2 stick = pad.GetPrimaryStick(); Squared(stick) > AT_REST)
        return stick.Unit() * AnimationCurves::Get().stickSensitivityCurve(stick.Length());
    // Only the frame of the press counts, so one press of the cross is one step, however long it
    // is held.
    const auto axis = [&](LogicalButton less, LogicalButton more) {
        return pad.IsPressedThisFrame(less) ? -1.0f : pad.IsPressedThisFrame(more) ? 1.0f : 0.0f;
    };
    const Vec2 cross{axis(LogicalButton::MoveLeft, LogicalButton::MoveRight),
                     axis(LogicalButton::MoveDown, LogicalButton::MoveUp)};
    // Left and right change the slider's value. The empty direction then makes the cursor rest, so
    // it stays on the handle.
    if (Slider* const slider = SliderOf(AffixedControl()); slider && cross.x != 0) {
        slider->Take(cross.x < 0 ? FocusDirection::Left : FocusDirection::Right);
        return {};
    }
    // A press becomes a push of the free cursor only if no step to a neighbouring tile was
    // possible.
    return cross == Vec2() || StepToNeighbour(cross) ? Vec2() : cross * CROSS_SPEED;
}

bool OmnicursorController::StepToNeighbour(Vec2 cross)
{
    const Tile* const from = AffixedTile();
    if (!from || !EnableTileSnapping || !HasMap()) return false;
    // The axes of the map are turned against the screen: from (5, 5), up leads to (6, 5) and right
    // to (5, 4).
    Tile* const to =
        MapRenderer::Current()->GetTileInstance({from->Coordinates().x + int(cross.y), from->Coordinates().y - int(cross.x)});
    // A tile that is out of sight or under the HUD is no place to step from; the cross then pushes
    // the cursor instead.
    if (!to || !SnapSearch::IsOnScreen(*from) || SnapSearch::IsCoveredByHud(*from)) return false;
    if (!SnapSearch::IsClickable(*to) && !SnapSearch::IsUnderResources(*to)) return false;
    LevelManager::GetClientInteraction().SetMarkedTile(to, true);
    if (CameraController* const camera = CameraController::Instance()) camera->RevealTile(to, true, 1, true);
    AffixToTile(*to);
    // Rest announces only what Move has led to, and a step does not pass through Move.
    AnnounceAffix();
    return true;
}

// ---- While it moves

void OmnicursorController::Move(Vec2 direction)
{
    const Vec2 screen = Window::Size();
    // Pixels for this frame at a direction of length 1. On a screen 1920 wide, with a speedup of 1
    // and a step of 1/60 second, that is 1920 * 0.08 / 60 = 2.56.
    const float pace = std::max(screen.x, screen.y) * 0.08f * controllerSpeedup * Frame::UnscaledStep();
    if (const auto& picture = InputSystemCursorOverride::INSTANCE) picture->UserIsMovingCursor();
    // No new target is sought during a click, so what was pressed stays the target until the
    // release.
    if (!IsClicking()) {
        const float speed = direction.Length() * pace;
        if (!wasControllerMoving) BeginMoving(speed);
        smoothedDirection = Mix(smoothedDirection, direction, 0.5f);
        smoothedSpeed = Mix(smoothedSpeed, speed, 0.95f);
        // A short nudge does not reach this at once: a steady 0.6 gives 0.3, then 0.45, and snaps
        // with 0.525 in the third frame.
        if (smoothedDirection.Length() >= 0.5f) SnapInDirection(smoothedDirection);
        if (const Box* const control = AffixedControl()) simulatedMousePosition = AimAt(*control);
        if (const Tile* const tile = AffixedTile(); tile && EnableTileSnapping && HasMap())
            simulatedMousePosition = SnapSearch::RaisedPoint(*tile);
    }
    position += direction * pace;
    position = {std::clamp(position.x, 0.0f, screen.x), std::clamp(position.y, 0.0f, screen.y)};
    wasControllerMoving = true;
    const bool dragsSlider = IsPrimaryButtonHeld() && SliderOf(AffixedControl());
    // With a target the simulated position stays on it while the drawn one runs ahead. In the
    // frame of the release it does not move either, so the click ends where it last was; only a
    // dragged slider follows throughout.
    if (dragsSlider || (!currentAffix.Transform && !IsPrimaryButtonUp())) simulatedMousePosition = position;
    // Grows by one in a second of pushing, from the 1 that Rest sets up to 2.
    controllerSpeedup = std::min(controllerSpeedup + Frame::UnscaledStep(), 2.0f);
}

void OmnicursorController::BeginMoving(float speed)
{
    // The glide of the last rest may not be over, so the movement starts from where the pointer
    // really is.
    position = simulatedMousePosition;
    smoothedDirection = {};
    smoothedSpeed = speed;
    // Whatever lies under the cursor at the start, and its present target, are left out of the
    // search, or the cursor would snap straight back to what it is leaving.
    excluded.clear();
    for (const Canvas* const canvas : Canvas::All())
        for (const Graphic* const hit : canvas->HitsAt(position))
            if (Box* const target = SnapSearch::FindSnapTarget(hit->object)) excluded.emplace_back(target->object);
    if (currentAffix.Transform) excluded.push_back(currentAffix.Transform);
    InputEvents::OnOmnicursorStartMoving.Raise();
}

/// Where nothing lies ahead, keys still know the next row of the list, or of the popup that the cursor does not leave.
Box* OmnicursorController::FindNextRow(Vec2 direction) const
{
    const Box* const from = AffixedControl();
    // A target that is not among the excluded ones was reached during this push. Then no further
    // row is given, or holding the stick would run through the list in every frame.
    const bool hasLeft = !from || !std::ranges::count(excluded, currentAffix.Transform);
    // Only a push that is more vertical than horizontal asks for a row.
    if (hasLeft || std::abs(direction.x) >= std::abs(direction.y)) return nullptr;
    const Control* const control = ControlOf(*from);
    const Scroller* list = control ? control->object.Above<Scroller>() : nullptr;
    while (list && !list->vertical) list = list->object.Parent() ? list->object.Parent()->Above<Scroller>() : nullptr;
    const Object* const popup = UINavigationManager::FrontScope();
    // A popup sets the bounds if there is one, otherwise the list does. With neither there is no
    // next row.
    const Object* const around = popup || !list ? popup : &list->object;
    Control* const next =
        control && around ? control->Next(direction.y > 0 ? FocusDirection::Up : FocusDirection::Down) : nullptr;
    return next && next->object.IsBelow(*around) ? PlaceOf(next) : nullptr;
}

void OmnicursorController::SnapInDirection(Vec2 direction)
{
    // The search starts at the drawn position, which has moved on, and not at the target that the
    // pointer is still tied to.
    SnapSearch::Found found = SnapSearch::InDirection(position, direction, excluded, SnapsToTiles());
    if (!found.tile && !found.control) found.control = FindNextRow(direction);
    if (!found.tile && !found.control) return;
    LevelManager::GetClientInteraction().SetMarkedTile(found.tile, false);
    AffixTo(found);
    // Kept apart from the affix, so that a control reached later does not make RestoreTileAffix
    // forget the tile.
    if (found.tile) lastTileAffix = currentAffix.Transform;
}

void OmnicursorController::AffixTo(const SnapSearch::Found& found)
{
    // With nothing found the old affix stays, and with both the control wins, as it is set last.
    if (found.tile) currentAffix = {found.tile->object, AffixMode::Tile};
    if (found.control) currentAffix = {found.control->object, AffixMode::ScreenCanvas};
}

// ---- While it rests

void OmnicursorController::Rest()
{
    constexpr float GLIDE_SECONDS = 0.05f;
    controllerSpeedup = 1;
    // Only the first frame at rest sets the start of the glide and announces the target.
    // FollowAffix reads the same flag, so it may be cleared only at the end.
    if (wasControllerMoving) {
        idleSnapStartPosition = position;
        idleSnapStartTime = Clock::Seconds();
        AnnounceAffix();
    }
    // With its button down it is a finger on the map: if it followed its tile, it would drag the camera on and on.
    if (!IsClicking()) FollowAffix();
    // The start of the glide drifts on with the last speed, so the cursor does not stop dead. The
    // speed loses a tenth in each frame and ends below 0.1: 0.11 becomes 0.099 and so 0.
    idleSnapStartPosition += smoothedDirection * smoothedSpeed;
    smoothedSpeed = smoothedSpeed * 0.9f < 0.1f ? 0 : smoothedSpeed * 0.9f;
    const float share = std::clamp(float(Clock::Seconds() - idleSnapStartTime) / GLIDE_SECONDS, 0.0f, 1.0f);
    // The square makes it start gently: after 0.025 of the 0.05 seconds share is 0.5, and a
    // quarter of the way is done. From 1 on, the drawn place is the simulated one.
    position = Mix(idleSnapStartPosition, simulatedMousePosition, share * share);
    wasControllerMoving = false;
}

/// Its screen or popup remembers it, as it does the focus.
static void Remember(const Box& place)
{
    if (const Control* const control = ControlOf(place)) FocusFrame::Remember(control->object);
}

void OmnicursorController::AnnounceAffix()
{
    if (Box* const control = AffixedControl()) {
        Remember(*control);
        InvokeAffixCallback(*control);
    } else if (Tile* const tile = AffixedTile(); tile && EnableTileSnapping)
        InputEvents::OnOmnicursorSnapToTile.Raise(tile);
    AudioManager::PlaySFX(SFXTypes::Snap);
}

static void ScrollIntoView(Box& control)
{
    // The nearest list for each direction is sought separately, as a row that scrolls sideways may
    // lie in a list that scrolls down.
    const Scroller *across = nullptr, *down = nullptr;
    for (const Object* at = control.object.Parent(); at; at = at->Parent()) {
        const Scroller* const scroller = at->Get<Scroller>();
        if (scroller && scroller->horizontal && !across) across = scroller;
        if (scroller && scroller->vertical && !down) down = scroller;
    }
    // A list that scrolls both ways is found twice but asked once.
    for (const Scroller* const scroller : {down, across == down ? nullptr : across})
        if (auto* const helper = scroller ? scroller->object.Get<ScrollRectHighlightHelper>() : nullptr)
            helper->ScrollToObject(&control);
}

/// The list that the other stick is moving, once that has taken the control out of sight; else null.
static const Box* ListThatHides(const Box& control)
{
    const Scroller* list = control.object.Above<Scroller>();
    while (list && !list->IsDragging()) list = list->object.Parent() ? list->object.Parent()->Above<Scroller>() : nullptr;
    const Box* const view = list ? list->object.Get<Box>() : nullptr;
    // The middle decides, so a control that is only partly cut off keeps the cursor.
    return view && !view->World().Contains(control.World().Center()) ? view : nullptr;
}

// Tries in turn the tile, the control if it is still active, and what the navigation suggests off
// the map. Only if none of these applies does it look for the nearest target.
void OmnicursorController::FollowAffix()
{
    if (const Tile* const tile = AffixedTile(); tile && SnapsToTiles()) {
        simulatedMousePosition = SnapSearch::RaisedPoint(*tile);
    } else if (Box* const control = AffixedControl(); control && control->object.IsActiveInTree()) {
        // Only in the first frame at rest; done in every frame, it would pull the list back while
        // the other stick moves it.
        if (wasControllerMoving) ScrollIntoView(*control);
        // The new target is sought halfway between the cursor and the middle of the list, which
        // draws the cursor back into view.
        if (const Box* const list = ListThatHides(*control))
            AffixTo(SnapSearch::Nearest(Mix(position, list->World().Center(), 0.5f), false));
        else
            simulatedMousePosition = AimAt(*control);
    } else if (const Box* const next = IsMapInFront() ? nullptr : PlaceOf(UINavigationManager::GetSuggestedSelectable())) {
        currentAffix = {next->object, AffixMode::ScreenCanvas};
        simulatedMousePosition = AimAt(*next);
    } else if (currentAffix.Transform || (HasMap() && !quickActionsOpen && !RestoreTileAffix())) {
        // Reached with a target that can no longer be followed, or with none on a map where no
        // quick actions are open and no earlier tile could be restored. Returning here keeps
        // searchedInVain, which the other ways reset.
        return SnapByDistance();
    }
    searchedInVain.reset();
}

static Tile* FindFreeMarkedTile()
{
    Tile* const tile = Seam<IMapControl>::Get().MarkedTile();
    return tile && SnapSearch::IsOnScreen(*tile) && SnapSearch::IsClickable(*tile) ? tile : nullptr;
}

void OmnicursorController::SnapByDistance()
{
    // Position, camera view and the number of graphics stand for all that could change the result.
    // While they stay equal, a search that found nothing is not repeated in every frame.
    Surroundings now{position, HasMap() ? Camera::Main()->Seen() : Rect()};
    for (const Canvas* const canvas : Canvas::All()) now.graphics += canvas->Graphics().size();
    if (searchedInVain == now) return;
    SnapSearch::Found found = SnapSearch::Nearest(position, SnapsToTiles());
    // A popup of the ring leaves it between two tiles. The nearest control is then the action bar's, on its way off the screen.
    const bool isAdrift = !found.tile && !(found.control && found.control->World().Contains(position));
    if (Tile* const marked = isAdrift && SnapsToTiles() ? FindFreeMarkedTile() : nullptr) found = {nullptr, marked};
    // Remembered only after a failure; any find clears it.
    searchedInVain = found.tile || found.control ? std::nullopt : std::optional(now);
    AffixTo(found);
}
