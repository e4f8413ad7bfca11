/*
 * Makes up the messages of a mouse, a keyboard, fingers and a gamepad, and raises them at
 * Window::OnMessage, where Input queues them like those of real devices. Places are converted back
 * to what the library would report. The gamepad is mixed: it is a virtual joystick of the library,
 * its buttons and triggers go out as messages, but its sticks are set on the device, because Input
 * reads those from there. PlugInPad has to come before anything else that concerns the pad.
 */
#include "stage/input/Puppet.h"

#include "base/Format.h"
#include "stage/draw/Window.h"

#include <SDL.h>

// The opened virtual joystick, or null while none is plugged in; PullOutPad closes it.
static SDL_Joystick* pad = nullptr;

static void Send(SDL_Event& event, uint32_t type)
{
    // The event is a union whose parts all begin with the type, so it can be set last, whichever
    // part the caller filled. Input's Hear copies the event, so it may live on the caller's stack.
    event.type = type;
    Window::OnMessage.Raise(event);
}

void Puppet::GoAway(bool goes)
{
    // Set before the message goes out, so that its listeners see the new state.
    isAway = goes;
    SDL_Event event{};
    event.window.event = isAway ? SDL_WINDOWEVENT_FOCUS_LOST : SDL_WINDOWEVENT_FOCUS_GAINED;
    Send(event, SDL_WINDOWEVENT);
}

void Puppet::MovePointer(Vec2 to)
{
    // Kept unrounded, while the message carries whole points; Input::pointer can therefore differ
    // a little from it.
    pointer = to;
    const Vec2 points = Window::ToPoints(to);
    SDL_Event event{};
    event.motion.x = static_cast<int>(std::lround(points.x));
    event.motion.y = static_cast<int>(std::lround(points.y));
    Send(event, SDL_MOUSEMOTION);
}

void Puppet::PressMouse(bool isDown)
{
    if (isDown) OnPress.Raise();
    // Read after OnPress, so a listener that moves the pointer still decides where the press
    // lands.
    const Vec2 points = Window::ToPoints(pointer);
    SDL_Event event{};
    event.button.button = SDL_BUTTON_LEFT;
    event.button.state = isDown ? SDL_PRESSED : SDL_RELEASED;
    event.button.x = static_cast<int>(std::lround(points.x));
    event.button.y = static_cast<int>(std::lround(points.y));
    Send(event, isDown ? SDL_MOUSEBUTTONDOWN : SDL_MOUSEBUTTONUP);
}

void Puppet::TurnWheel(Vec2 by)
{
    SDL_Event event{};
    event.wheel.preciseX = by.x;
    event.wheel.preciseY = by.y;
    Send(event, SDL_MOUSEWHEEL);
}

void Puppet::PressKey(Key key, bool isDown)
{
    if (isDown) OnPress.Raise();
    constexpr int MODIFIERS[] = {KMOD_LCTRL, KMOD_LSHIFT, KMOD_LALT, KMOD_LGUI, KMOD_RCTRL, KMOD_RSHIFT, KMOD_RALT, KMOD_RGUI};
    // Outlives the call: a modifier stays in it until its own release, and keys pressed meanwhile
    // carry it in their messages.
    static int held = 0;
    if (key >= Key::LeftControl) {
        // The table follows the order of the keys from LeftControl to RightSuper: LeftShift is
        // 225, gives index 1 and so KMOD_LSHIFT. A new key after RightSuper would reach beyond its
        // end.
        const int modifier = MODIFIERS[static_cast<int>(key) - static_cast<int>(Key::LeftControl)];
        held = isDown ? held | modifier : held & ~modifier;
    }
    SDL_Event event{};
    event.key.state = isDown ? SDL_PRESSED : SDL_RELEASED;
    event.key.keysym.scancode = static_cast<SDL_Scancode>(key);
    event.key.keysym.sym = SDL_GetKeyFromScancode(event.key.keysym.scancode);
    event.key.keysym.mod = static_cast<uint16_t>(held);
    Send(event, isDown ? SDL_KEYDOWN : SDL_KEYUP);
}

void Puppet::Type(const std::string& text)
{
    // In UTF-8 the bytes after the first of a letter have the form 10xxxxxx.
    const auto isInLetter = [&](size_t at) { return at < text.size() && (text[at] & 0xC0) == 0x80; };
    for (size_t at = 0; at < text.size();) { // a message holds only so much
        SDL_Event event{};
        // One byte is left for the closing zero. With a field of 32 bytes, 31 are tried first; if
        // a letter of three bytes begins at byte 30, the piece shrinks to 30 and the letter goes
        // whole into the next one. Empty text sends nothing.
        size_t length = std::min(text.size() - at, sizeof event.text.text - 1);
        while (length > 1 && isInLetter(at + length)) --length;
        text.copy(event.text.text, length, at);
        at += length;
        Send(event, SDL_TEXTINPUT);
    }
}

static void SendFinger(int finger, Vec2 at, uint32_t type)
{
    constexpr SDL_FingerID FIRST = 1000; // none of a real hand
    SDL_Event event{};
    event.tfinger.fingerId = FIRST + finger;
    event.tfinger.x = at.x / Window::Size().x;
    // The reverse of TakeFinger's conversion: 540 in a window 720 high becomes 0.25 from above.
    event.tfinger.y = 1 - at.y / Window::Size().y;
    Send(event, type);
}

void Puppet::PutFinger(int finger, Vec2 at)
{
    OnPress.Raise();
    SendFinger(finger, at, SDL_FINGERDOWN);
}
void Puppet::MoveFinger(int finger, Vec2 to) { SendFinger(finger, to, SDL_FINGERMOTION); }
// Needs a place as well, since Input moves the touch to wherever the lift is reported.
void Puppet::LiftFinger(int finger, Vec2 at) { SendFinger(finger, at, SDL_FINGERUP); }

void Puppet::PlugInPad()
{
    // Needs the library's gamepad subsystem, which Input::Open starts. Input learns of the new pad
    // through the library's own message, so presses sent before that is taken find no pad and are
    // dropped.
    if (pad) return;
    SDL_VirtualJoystickDesc description{};
    description.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION;
    description.type = SDL_JOYSTICK_TYPE_GAMECONTROLLER;
    description.naxes = SDL_CONTROLLER_AXIS_MAX;
    description.nbuttons = SDL_CONTROLLER_BUTTON_MAX;
    const int device = SDL_JoystickAttachVirtualEx(&description);
    pad = device < 0 ? nullptr : SDL_JoystickOpen(device);
    if (!pad) throw std::runtime_error(Format("There is no gamepad for a script: {0}", SDL_GetError()));
}

void Puppet::PullOutPad()
{
    if (!pad) return;
    // Asked for before closing, as the handle is gone afterwards, and detaching needs the device's
    // current index, which has to be searched by this id.
    const SDL_JoystickID id = SDL_JoystickInstanceID(pad);
    SDL_JoystickClose(std::exchange(pad, nullptr));
    // Downwards, so that detaching does not shift the indices still to come.
    for (int device = SDL_NumJoysticks(); device-- > 0;)
        if (SDL_JoystickGetDeviceInstanceID(device) == id) SDL_JoystickDetachVirtual(device);
}

void Puppet::PressPad(PadPart part, bool isDown)
{
    // Raised even when no pad is plugged in; the message is not.
    if (isDown) OnPress.Raise();
    if (!pad) return;
    SDL_Event event{};
    if (part == PadPart::LeftTrigger || part == PadPart::RightTrigger) {
        event.caxis.which = SDL_JoystickInstanceID(pad);
        event.caxis.axis = part == PadPart::LeftTrigger ? SDL_CONTROLLER_AXIS_TRIGGERLEFT : SDL_CONTROLLER_AXIS_TRIGGERRIGHT;
        // Fully pulled or not at all: TakeTrigger turns this into 1 or 0.
        event.caxis.value = isDown ? SDL_JOYSTICK_AXIS_MAX : 0;
        return Send(event, SDL_CONTROLLERAXISMOTION);
    }
    event.cbutton.which = SDL_JoystickInstanceID(pad);
    event.cbutton.button = static_cast<uint8_t>(part);
    event.cbutton.state = isDown ? SDL_PRESSED : SDL_RELEASED;
    Send(event, isDown ? SDL_CONTROLLERBUTTONDOWN : SDL_CONTROLLERBUTTONUP);
}

void Puppet::PushStick(bool isRight, Vec2 to)
{
    if (!pad) return;
    const auto value = [](float share) {
        // Clamped first, so that the result fits 16 bits: −1 becomes −32767 and 2 becomes 32767.
        return static_cast<int16_t>(std::lround(std::clamp(share, -1.0f, 1.0f) * SDL_JOYSTICK_AXIS_MAX));
    };
    const int x = isRight ? SDL_CONTROLLER_AXIS_RIGHTX : SDL_CONTROLLER_AXIS_LEFTX;
    SDL_JoystickSetVirtualAxis(pad, x, value(to.x));
    // The y axis follows its x axis in the library's numbering and grows downwards, hence the
    // minus that StickOf undoes.
    SDL_JoystickSetVirtualAxis(pad, x + 1, value(-to.y));
}
