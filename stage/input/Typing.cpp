/*
 * Collects strokes from window messages between Start and Stop, which both may be called twice; a
 * key that writes something can yield two strokes, one for the key and one for its text.
 */
#include "stage/input/Typing.h"

#include "stage/draw/Window.h"

#include <SDL.h>

void Typing::Start()
{
    strokes.clear();
    if (std::exchange(isListening, true)) return;
    text = Window::TakeText();
    Window::OnMessage.Add(*this, &Typing::Hear);
}

void Typing::Stop()
{
    if (!std::exchange(isListening, false)) return;
    text.End();
    Window::OnMessage.Remove(*this, &Typing::Hear);
}

void Typing::Hear(const SDL_Event& event)
{
    if (event.type == SDL_TEXTINPUT)
        strokes.push_back({event.text.text, Key::None, false});
    else if (event.type == SDL_KEYDOWN)
        strokes.push_back({"", static_cast<Key>(event.key.keysym.scancode), (event.key.keysym.mod & KMOD_CTRL) != 0});
}
