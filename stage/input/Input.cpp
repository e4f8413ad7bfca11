/*
 * Turns the window library's messages into a state that holds still for a frame. Hear queues
 * messages as Window::OnMessage raises them; Step, run through Stage::OnMessages, moves now to
 * before, lets the queue change the state, then reads the sticks and moves the named axes. The
 * Input queries compare now with before. Whatever has changed is noted in changed, and a later
 * message about the same thing stays queued until the next Step. The state lives in this namespace
 * and in Input's static members, and Open and Close begin and end the listening.
 */
#include "stage/input/Input.h"

#include "base/Format.h"
#include "base/Journal.h"
#include "stage/core/Frame.h"
#include "stage/core/Options.h"
#include "stage/core/Stage.h"
#include "stage/draw/Window.h"
#include "stage/input/Script.h"

#include <SDL.h>

#include <bitset>

namespace {

// A press or release shows as a difference between the two sets. Step copies now to before once a
// frame, so WentDown and WentUp hold for exactly one frame.
struct Switches {
    std::bitset<512> now, before;

    bool IsHeld(size_t which) const { return now[which]; }
    bool WentDown(size_t which) const { return now[which] && !before[which]; }
    bool WentUp(size_t which) const { return !now[which] && before[which]; }
};
Switches keys, buttons; // buttons by the library's numbers

KeyNames names;
struct AxisWay {
    float raw = 0, smooth = 0;
};
// Entry i belongs to entry i of names.axes; SetNames sizes both together.
std::vector<AxisWay> ways; // of the named axes

std::vector<Touch> touches;
// Runs parallel to touches: whatever is added to or erased from one must be added to or erased
// from the other at the same place.
std::vector<SDL_FingerID> fingers; // the library's, for each of them
std::vector<Pad> pads;
int currentPad = -1; // its id

/// Messages that have still to be taken. Once a thing has changed, its next message waits for the next frame: a press and its
/// release are both seen, and a press is seen where it was.
std::vector<SDL_Event> messages;
// Ids of things that were switched in this frame. Step empties it, which lets the waiting messages
// through.
std::vector<uint64_t> changed;

// Bases that keep the ids of different devices apart. The whole mouse is one thing, so that a
// motion after a click waits as well; a key is KEYS plus its scancode, a finger FINGERS plus its
// place in touches counted from 1.
constexpr uint64_t MOUSE = 1, KEYS = 1 << 10, FINGERS = 1 << 20, PADS = 1 << 30;
// 32 ids for each pad are enough, as PadPart ends at 22. Start on pad 2 is PADS + 64 + 6.
uint64_t IdOf(const Pad& pad, PadPart part) { return PADS + static_cast<uint64_t>(pad.id) * 32 + static_cast<uint64_t>(part); }

bool HasChanged(uint64_t thing) { return std::find(changed.begin(), changed.end(), thing) != changed.end(); }

/// False when it has to wait.
bool Switch(Switches& switches, uint64_t thing, size_t which, bool isDown)
{
    // This has to be asked before the state is compared. With down, up, down in one frame the up
    // waits; the second down equals the current state and would be swallowed instead of queueing
    // behind it.
    if (HasChanged(thing)) return false;
    // Repeated downs of a held key, ups of a key that is not held and numbers beyond the set count
    // as taken and change nothing.
    if (which >= switches.now.size() || switches.now[which] == isDown) return true;
    switches.now[which] = isDown;
    changed.push_back(thing);
    return true;
}

// ---- Fingers

void PutDown(const SDL_TouchFingerEvent& event, Vec2 position)
{
    // Takes the lowest number that is free: with 0 and 2 on the screen the new finger becomes 1. A
    // finger that ended in this frame still keeps its number.
    int number = 0;
    const auto isTaken = [&](const Touch& touch) { return touch.finger == number; };
    while (std::any_of(touches.begin(), touches.end(), isTaken)) ++number;
    touches.push_back({number, Touch::Phase::Began, position, {}});
    fingers.push_back(event.fingerId);
    // The size after the push is the place counted from 1, the same id that TakeFinger checks. So
    // Began lasts a whole frame, even if the finger moves or lifts at once.
    changed.push_back(FINGERS + touches.size());
}

/// Fingers on a laptop's pad move its pointer already.
bool IsTouchPad(SDL_TouchID device)
{
    for (int i = 0; i < SDL_GetNumTouchDevices(); ++i) // the library may only be asked about those that it has
        if (SDL_GetTouchDevice(i) == device) return SDL_GetTouchDeviceType(device) != SDL_TOUCH_DEVICE_DIRECT;
    return false;
}

bool TakeFinger(const SDL_TouchFingerEvent& event)
{
    if (IsTouchPad(event.touchId)) return true;
    // The library gives shares of the window from the upper left corner: y = 0.25 in a window 720
    // high becomes 540 from below.
    const Vec2 position = Vec2{event.x, 1 - event.y} * Window::Size();
    const auto isOver = [](const Touch& touch) { return touch.phase >= Touch::Phase::Ended; };
    const size_t place = static_cast<size_t>(std::find(fingers.begin(), fingers.end(), event.fingerId) - fingers.begin());
    // An unknown finger can only come down. Motions and lifts of one that was canceled and
    // forgotten end here without effect.
    if (place == fingers.size()) {
        if (event.type == SDL_FINGERDOWN) PutDown(event, position);
        return true;
    }
    Touch& touch = touches[place];
    // A finger that has ended waits too: if its id comes down again in the same frame, the old
    // touch must be forgotten first.
    if (HasChanged(FINGERS + place + 1) || isOver(touch)) return false;
    // Adds up over several motions in a frame, and needs the old position, so it comes before the
    // next line.
    touch.moved += position - touch.position;
    touch.position = position;
    touch.phase = event.type == SDL_FINGERUP ? Touch::Phase::Ended : Touch::Phase::Moved;
    return true;
}

void ForgetLifted()
{
    // Backwards, so that erasing does not shift the places still to be visited.
    for (size_t i = touches.size(); i-- > 0;) {
        Touch& touch = touches[i];
        if (touch.phase >= Touch::Phase::Ended) {
            touches.erase(touches.begin() + static_cast<std::ptrdiff_t>(i));
            fingers.erase(fingers.begin() + static_cast<std::ptrdiff_t>(i));
        } else {
            touch.phase = Touch::Phase::Stationary;
            touch.moved = {};
        }
    }
}

// ---- Gamepads

PadKind KindOf(SDL_GameControllerType type)
{
    switch (type) {
    case SDL_CONTROLLER_TYPE_XBOX360:
    case SDL_CONTROLLER_TYPE_XBOXONE:
        return PadKind::Xbox;
    case SDL_CONTROLLER_TYPE_PS4:
    case SDL_CONTROLLER_TYPE_PS5:
        return PadKind::PlayStation4;
    case SDL_CONTROLLER_TYPE_NINTENDO_SWITCH_PRO:
        return PadKind::SwitchPro;
    default:
        return PadKind::Other;
    }
}

void PlugIn(int device)
{
    if (Window::GetKind() != Window::Kind::Screen && !SDL_JoystickIsVirtual(device)) return; // nobody holds it
    const int id = SDL_JoystickGetDeviceInstanceID(device);
    // Compares instance ids, because the device index can pass to another pad when one is plugged
    // in or out.
    if (std::any_of(pads.begin(), pads.end(), [id](const Pad& pad) { return pad.id == id; })) return; // it would be opened twice
    if (!SDL_GameControllerOpen(device)) return;
    Pad& pad = pads.emplace_back();
    pad.id = id;
    pad.kind = KindOf(SDL_GameControllerTypeForIndex(device));
}

void PullOut(int id)
{
    // Closing makes the lookup by id fail, and by that the next Step knows that the pad can be
    // erased. Until then it stays in the list with nothing held, so WentUp is true for what was
    // held.
    if (SDL_GameController* const controller = SDL_GameControllerFromInstanceID(id)) SDL_GameControllerClose(controller);
    for (Pad& pad : pads)
        if (pad.id == id) pad.now = {};
    Input::isLost = true;
}

bool Press(int id, PadPart part, float value)
{
    for (Pad& pad : pads) {
        if (pad.id != id) continue;
        if (HasChanged(IdOf(pad, part))) return false;
        float& now = pad.now[static_cast<size_t>(part)];
        // Only crossing the half counts as a change. If a trigger reports 0.3, 0.7 and 0.2 in one
        // frame, the first two are taken and 0.2 waits, so the press is seen.
        if ((now > 0.5f) != (value > 0.5f)) changed.push_back(IdOf(pad, part));
        now = value;
    }
    return true;
}

bool TakeTrigger(const SDL_ControllerAxisEvent& event)
{
    if (event.axis < SDL_CONTROLLER_AXIS_TRIGGERLEFT) return true; // the sticks are asked once a frame
    const PadPart part = event.axis == SDL_CONTROLLER_AXIS_TRIGGERLEFT ? PadPart::LeftTrigger : PadPart::RightTrigger;
    return Press(event.which, part, static_cast<float>(event.value) / SDL_JOYSTICK_AXIS_MAX);
}

Vec2 StickOf(SDL_GameController* controller, SDL_GameControllerAxis x, SDL_GameControllerAxis y)
{
    constexpr float REST = 0.1f; // an old stick does not come back to its middle
    const auto read = [&](SDL_GameControllerAxis axis) {
        // The axis goes from −32768 to 32767, so its lower end would come out slightly below −1.
        return std::max(static_cast<float>(SDL_GameControllerGetAxis(controller, axis)) / SDL_JOYSTICK_AXIS_MAX, -1.0f);
    };
    // The library's y grows downwards.
    const Vec2 stick{read(x), -read(y)};
    // The length decides, not each axis alone: (0.08, 0.08) is about 0.113 long and is kept whole,
    // while (0.08, 0) becomes 0.
    return stick.Length() > REST ? stick : Vec2();
}

void ReadPads()
{
    const int before = currentPad;
    bool isThere = false;
    for (Pad& pad : pads) {
        SDL_GameController* const controller = SDL_GameControllerFromInstanceID(pad.id);
        pad.leftStick = controller ? StickOf(controller, SDL_CONTROLLER_AXIS_LEFTX, SDL_CONTROLLER_AXIS_LEFTY) : Vec2();
        pad.rightStick = controller ? StickOf(controller, SDL_CONTROLLER_AXIS_RIGHTX, SDL_CONTROLLER_AXIS_RIGHTY) : Vec2();
        pad.cross = {pad.Now(PadPart::Right) - pad.Now(PadPart::Left), pad.Now(PadPart::Up) - pad.Now(PadPart::Down)};
        const bool isTouched = pad.leftStick != Vec2() || pad.rightStick != Vec2() ||
                               std::any_of(pad.now.begin(), pad.now.end(), [](float part) { return part > 0.5f; });
        // If several pads are touched in one frame, the last of them in the list wins.
        if (isTouched) currentPad = pad.id;
        isThere |= pad.id == currentPad;
    }
    // The current pad has left the list, or there was none yet: the first one takes over, or −1
    // when the list is empty.
    if (!isThere) currentPad = pads.empty() ? -1 : pads.front().id;
    // Raised after the loop, so that listeners find CurrentPad and the sticks up to date, and once
    // at most per frame.
    if (currentPad != before) Input::OnCurrentPadChanged.Raise();
}

// ---- All of them

void LetGo()
{
    // before stays as it is, so WentUp reports what is let go here, and isLost tells that no hand
    // did it.
    Input::isLost = true;
    keys.now.reset();
    buttons.now.reset();
    for (Touch& touch : touches)
        if (touch.phase < Touch::Phase::Ended) touch.phase = Touch::Phase::Canceled;
    for (Pad& pad : pads) pad.now = {};
}

bool TakeMouse(const SDL_Event& event)
{
    if (HasChanged(MOUSE)) return false;
    if (event.type == SDL_MOUSEMOTION) {
        // A motion does not mark the mouse as changed, so many motions go into one frame up to the
        // first click. Move, press, move, release takes two frames: the first ends with the press,
        // the second with the release.
        Input::pointer = Window::FromPoints(event.motion.x, event.motion.y);
        Input::pointerInWindow = true;
        return true;
    }
    Input::pointer = Window::FromPoints(event.button.x, event.button.y);
    return Switch(buttons, MOUSE, event.button.button, event.type == SDL_MOUSEBUTTONDOWN);
}

/// False when it has to wait for the next frame.
bool Take(const SDL_Event& event)
{
    switch (event.type) {
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_ENTER) Input::pointerInWindow = true;
        if (event.window.event == SDL_WINDOWEVENT_LEAVE) Input::pointerInWindow = false;
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) LetGo();
        return true;
    case SDL_MOUSEMOTION:
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        return TakeMouse(event);
    case SDL_MOUSEWHEEL:
        Input::wheel += {event.wheel.preciseX, event.wheel.preciseY};
        return true;
    case SDL_TEXTINPUT:
        Input::typed += event.text.text;
        return true;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        return Switch(keys, KEYS + event.key.keysym.scancode, event.key.keysym.scancode, event.type == SDL_KEYDOWN);
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
        return TakeFinger(event.tfinger);
    case SDL_CONTROLLERDEVICEADDED:
        // Here the library's number is a device index; with a removal it is the instance id that
        // Pad::id holds.
        PlugIn(event.cdevice.which);
        return true;
    case SDL_CONTROLLERDEVICEREMOVED:
        PullOut(event.cdevice.which);
        return true;
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP:
        return Press(event.cbutton.which, static_cast<PadPart>(event.cbutton.button), event.cbutton.state);
    case SDL_CONTROLLERAXISMOTION:
        return TakeTrigger(event.caxis);
    default:
        return true;
    }
}

void Hear(const SDL_Event& event) { messages.push_back(event); }

void TakeMessages()
{
    // Packs the waiting messages to the front in place. Other things may overtake them, but
    // messages about the same thing keep their order, since what has changed stays so until the
    // next Step.
    size_t waiting = 0;
    for (size_t i = 0; i < messages.size(); ++i) {
        const bool isTaken = Take(messages[i]);
        // LetGo has released everything, so older waiting messages are dropped. A press left among
        // them would be taken in the next frame and hold its key, though its release may never
        // come.
        if (messages[i].type == SDL_WINDOWEVENT && messages[i].window.event == SDL_WINDOWEVENT_FOCUS_LOST) waiting = 0;
        if (!isTaken) messages[waiting++] = messages[i];
    }
    messages.resize(waiting);
}

bool IsAnyHeld(const std::vector<Key>& of, const std::bitset<512>& held)
{
    return std::any_of(of.begin(), of.end(), [&](Key key) { return held[static_cast<size_t>(key)]; });
}

void MoveAxes()
{
    constexpr float SPEED = 3;
    // At 60 frames a second the step is 0.05, so the way from 0 to 1 takes 20 frames.
    const float step = SPEED * Frame::UnscaledStep();
    for (size_t i = 0; i < ways.size(); ++i) {
        const KeyNames::Axis& axis = names.axes.Entry(i).second;
        auto& [raw, smooth] = ways[i];
        raw = static_cast<float>(IsAnyHeld(axis.more, keys.now)) - static_cast<float>(IsAnyHeld(axis.less, keys.now));
        if (raw * smooth < 0) smooth = 0;
        // Clamping the distance that is left makes it land on raw exactly, without swinging past.
        smooth += std::clamp(raw - smooth, -step, step);
    }
}

void Step()
{
    // The order matters from here on: the old state is kept and the marks are cleared before
    // messages are taken, and sticks and axes are read after them.
    keys.before = keys.now;
    buttons.before = buttons.now;
    Input::isLost = false;
    Input::wheel = {};
    Input::typed.clear();
    changed.clear();
    ForgetLifted();
    // Before the messages, so that a pad pulled out in this frame stays until the next Step and
    // shows its releases.
    std::erase_if(pads, [](const Pad& pad) { return !SDL_GameControllerFromInstanceID(pad.id); });
    for (Pad& pad : pads) pad.before = pad.now;
    TakeMessages();
    ReadPads();
    MoveAxes();
}

const std::vector<Key>& KeysOf(std::string_view name)
{
    if (const std::vector<Key>* const found = names.buttons.Find(name)) return *found;
    throw std::invalid_argument(Format("No keys have the name '{0}'", name));
}

const AxisWay& WayOf(std::string_view name)
{
    for (size_t i = 0; i < ways.size(); ++i)
        if (names.axes.Entry(i).first == name) return ways[i];
    throw std::invalid_argument(Format("No axis has the name '{0}'", name));
}

size_t NumberOf(MouseButton button)
{
    // In the order of MouseButton, which differs from the library's: Right is 1 here and 3 there.
    constexpr size_t NUMBERS[] = {SDL_BUTTON_LEFT, SDL_BUTTON_RIGHT, SDL_BUTTON_MIDDLE};
    return NUMBERS[static_cast<size_t>(button)];
}

} // namespace

// A capital letter gives None, as the library names letter keys by their small letters.
Key KeyWith(char sign) { return static_cast<Key>(SDL_GetScancodeFromKey(sign)); }

bool Input::IsHeld(Key key) { return keys.IsHeld(static_cast<size_t>(key)); }
bool Input::WentDown(Key key) { return keys.WentDown(static_cast<size_t>(key)); }
bool Input::WentUp(Key key) { return keys.WentUp(static_cast<size_t>(key)); }

bool Input::IsHeld(MouseButton button) { return buttons.IsHeld(NumberOf(button)); }
bool Input::WentDown(MouseButton button) { return buttons.WentDown(NumberOf(button)); }
bool Input::WentUp(MouseButton button) { return buttons.WentUp(NumberOf(button)); }

bool Input::IsHeld(std::string_view name) { return IsAnyHeld(KeysOf(name), keys.now); }
// The keys of a name act as one: if Return is held and Space joins it, a name for both does not go
// down again.
bool Input::WentDown(std::string_view name) { return IsHeld(name) && !IsAnyHeld(KeysOf(name), keys.before); }
bool Input::WentUp(std::string_view name) { return !IsHeld(name) && IsAnyHeld(KeysOf(name), keys.before); }

bool Input::HasPressOrRelease()
{
    // Lifting a finger adds nothing to changed, so ended touches are looked for separately.
    // Canceled ones do not count.
    return !changed.empty() || std::ranges::count(touches, Touch::Phase::Ended, &Touch::phase) > 0;
}

float Input::RawAxis(std::string_view name) { return WayOf(name).raw; }
float Input::Axis(std::string_view name) { return WayOf(name).smooth; }

void Input::SetNames(KeyNames to)
{
    names = std::move(to);
    // Starts the axes at 0 and keeps one way for each of them, as MoveAxes and WayOf go by the
    // same index.
    ways.assign(names.axes.Size(), {});
}

const std::vector<Touch>& Input::Touches() { return touches; }
const std::vector<Pad>& Input::Pads() { return pads; }

const Pad* Input::CurrentPad()
{
    // The pointer leads into pads and must not be kept over a Step, which can add or erase pads.
    const auto found = std::find_if(pads.begin(), pads.end(), [](const Pad& pad) { return pad.id == currentPad; });
    return found == pads.end() ? nullptr : &*found;
}

void Input::Open(const Options& options)
{
    // Opening twice would otherwise add the listeners twice.
    Close();
    const bool isAlone = Window::GetKind() != Window::Kind::Screen || !options.script.empty(); // no window has the focus
    // Set before the gamepads start. The first two stop the library from making mouse messages out
    // of fingers and the reverse, the third makes buttons go by place, as PadPart does.
    for (const auto& [hint, value] : {std::pair{SDL_HINT_TOUCH_MOUSE_EVENTS, "0"},
                                      {SDL_HINT_MOUSE_TOUCH_EVENTS, "0"},
                                      {SDL_HINT_GAMECONTROLLER_USE_BUTTON_LABELS, "0"},
                                      {SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, isAlone ? "1" : "0"}})
        SDL_SetHint(hint, value);
    // Without gamepads the rest still works, so this is no reason to throw.
    if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER)) Journal::Warning("There are no gamepads: {0}", SDL_GetError());
    Window::OnMessage.Add(&Hear);
    Stage::OnMessages.Add(&Window::ReadMessages);
    if (!options.script.empty()) Script::Open(options);
    Stage::OnMessages.Add(&Step);
}

void Input::Close()
{
    // The listener Step marks that input is open; a second Close, or the one at the start of Open,
    // does nothing.
    if (!Stage::OnMessages.Has(&Step)) return;
    Stage::OnMessages.Remove(&Step);
    Script::Close();
    Stage::OnMessages.Remove(&Window::ReadMessages);
    Window::OnMessage.Remove(&Hear);
    // Controllers are closed while their subsystem still runs. PullOut leaves the list's size
    // alone but sets isLost, which is why that is reset further down.
    for (const Pad& pad : pads) PullOut(pad.id);
    SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
    keys = buttons = {};
    touches.clear();
    fingers.clear();
    pads.clear();
    messages.clear();
    currentPad = -1;
    pointer = wheel = {};
    pointerInWindow = isLost = false;
    typed.clear();
}
