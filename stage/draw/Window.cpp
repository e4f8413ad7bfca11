/*
 * Runs the program's one window through SDL, with its state kept in this file. A Blind window is
 * only a size and never starts the video system, an Offscreen one has a graphics context, and a
 * Screen one also has a desktop, a cursor and typing. Open closes what was there before it starts
 * anew. On a screen, sizes change only when ReadMessages fetches the news, and Measure then tells
 * the listeners. Places are in pixels counted from the lower left, while SDL counts points from
 * the upper left; FromPoints and ToPoints lead from one to the other.
 */
#include "stage/draw/Window.h"

#include "base/Format.h"
#include "stage/draw/Graphics.h"
#include "stage/draw/Target.h"
#include "stage/input/Puppet.h"

#include <SDL.h>
#include <epoxy/gl.h>

namespace {

struct State {
    Window::Kind kind = Window::Kind::Blind;
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    SDL_Cursor* cursor = nullptr;
    int width = 1280, height = 720;
    SDL_Point corner{}; // on the desktop, while in full screen
    SDL_Rect home{};    // where it stood before
    Edges unsafe;
} state;
// Kept apart from the state, which Close resets: tokens may outlast a window, and the next Open
// looks at this count.
int writers = 0; // who hold a token of TakeText

void Measure()
{
    int width = state.width, height = state.height;
    SDL_GL_GetDrawableSize(state.window, &width, &height);
    // Listeners hear only of real changes, however many messages come in.
    if (width == state.width && height == state.height) return;
    state.width = width;
    state.height = height;
    Window::OnResized.Raise();
}

/// How many pixels a point of the system is wide.
float PointSize()
{
    // A window 1280 points wide with 2560 pixels gives 2. The other kinds, and a width of 0, give
    // 1.
    int width = 0, height = 0;
    if (state.kind == Window::Kind::Screen) SDL_GetWindowSize(state.window, &width, &height);
    return width > 0 ? static_cast<float>(state.width) / static_cast<float>(width) : 1;
}

/// The library's form of a picture, for as long as these colours live.
std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> Wrap(std::vector<uint32_t>& plain, int width, int height)
{
    return {SDL_CreateRGBSurfaceWithFormatFrom(plain.data(), width, height, 32, width * 4, SDL_PIXELFORMAT_ARGB8888),
            &SDL_FreeSurface};
}

[[noreturn]] void Fail(const char* what, const char* why = nullptr)
{
    // The text is put together first, because closing calls the library again and could change its
    // last error.
    const std::string text = Format("Cannot open {0}: {1}", what, why ? why : SDL_GetError());
    Window::Close();
    throw std::runtime_error(text);
}

} // namespace

void Window::Open(Kind kind, int width, int height, const std::string& title)
{
    Close();
    // Set before anything is started, so that Close, also when called by Fail, knows what to shut
    // down.
    state.kind = kind;
    state.width = std::max(width, 1);
    state.height = std::max(height, 1);
    if (kind == Kind::Blind) return;
    // The library chooses its driver in SDL_Init, so the hint must be there before.
    if (kind == Kind::Offscreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (SDL_Init(SDL_INIT_VIDEO)) Fail("the display");
    if (kind == Kind::Screen && SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) // what the library takes last
        Fail("the display", "there is none; --offscreen does without");
    // These count only for windows created afterwards. No depth is asked for: what is drawn later
    // lies in front.
    for (const auto& [attribute, value] : {std::pair{SDL_GL_CONTEXT_MAJOR_VERSION, 3},
                                           {SDL_GL_CONTEXT_MINOR_VERSION, 3},
                                           {SDL_GL_CONTEXT_PROFILE_MASK, int(SDL_GL_CONTEXT_PROFILE_CORE)},
                                           {SDL_GL_DEPTH_SIZE, 0}})
        SDL_GL_SetAttribute(attribute, value);
    state.window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_UNDEFINED, SDL_WINDOWPOS_UNDEFINED, state.width, state.height,
                                    SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!state.window) Fail("a window");
    state.context = SDL_GL_CreateContext(state.window);
    if (!state.context) Fail("a window", "the graphics card or its driver does not know OpenGL 3.3");
    Graphics::Start();
    if (writers == 0) SDL_StopTextInput(); // the library begins with it
    // On a dense display the window may have more pixels than the size asked for.
    if (kind == Kind::Screen) Measure();
}

void Window::Close()
{
    // Graphics has to stop while its context still exists, and the context goes before its window.
    if (state.context) {
        Graphics::Stop();
        SDL_GL_DeleteContext(state.context);
    }
    if (state.cursor) SDL_FreeCursor(state.cursor);
    if (state.window) SDL_DestroyWindow(state.window);
    if (state.kind != Kind::Blind) SDL_QuitSubSystem(SDL_INIT_VIDEO);
    state = {};
}

Window::Kind Window::GetKind() { return state.kind; }
int Window::Width() { return state.width; }
int Window::Height() { return state.height; }

void Window::Resize(int width, int height)
{
    width = std::max(width, 1);
    height = std::max(height, 1);
    if (state.kind == Kind::Screen) {
        SDL_SetWindowSize(state.window, width, height); // the new size comes as a message
        return;
    }
    if (width == state.width && height == state.height) return;
    state.width = width;
    state.height = height;
    OnResized.Raise();
}

void Window::FitScreen()
{
    SDL_Rect room;
    int width = 0, height = 0, left = 0, right = 0, top = 0, bottom = 0;
    // The library's call gives something other than 0 when it fails; then the window stays as it
    // is.
    if (state.kind != Kind::Screen || SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(state.window), &room)) return;
    SDL_PumpEvents();                                                     // by now the frame is there
    SDL_GetWindowBordersSize(state.window, &top, &left, &bottom, &right); // none where nobody draws them
    SDL_GetWindowSize(state.window, &width, &height);
    // With 1040 usable rows, a title bar of 30 and no lower border, 1010 are left for the content.
    // The window is only ever made smaller here.
    const int widest = room.w - left - right, highest = room.h - top - bottom;
    if (width <= widest && height <= highest) return;
    SDL_SetWindowSize(state.window, std::min(width, widest), std::min(height, highest));
    // The position is that of the content, so the frame's left and upper borders are added to keep
    // them on the screen.
    SDL_SetWindowPosition(state.window, room.x + left, room.y + top);
}

Rect Window::SafeArea()
{
    const Edges& e = state.unsafe;
    // Edges wider than the window leave a size of 0, never a negative one.
    return {e.left, e.bottom, std::max(Width() - e.left - e.right, 0.0f), std::max(Height() - e.bottom - e.top, 0.0f)};
}

void Window::SetSafeArea(Edges inwards)
{
    state.unsafe = inwards;
    // Raised although the size is the same, so that whoever arranges things by it does so again.
    OnResized.Raise();
}

float Window::DotsPerInch()
{
    float dots = 0;
    if (state.kind != Kind::Screen || SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(state.window), &dots, nullptr, nullptr))
        return 0;
    return dots;
}

void Window::SetTitle(const std::string& title)
{
    if (state.window) SDL_SetWindowTitle(state.window, title.c_str());
}

void Window::SetIcon(const Pixels& picture)
{
    if (state.kind != Kind::Screen) return;
    std::vector<uint32_t> plain = picture.PlainColors();
    if (const auto surface = Wrap(plain, picture.width, picture.height)) SDL_SetWindowIcon(state.window, surface.get());
}

// The flag for full screen on the desktop contains this bit, so the test holds for the mode
// SetFullScreen chooses.
bool Window::IsFullScreen() { return state.window && SDL_GetWindowFlags(state.window) & SDL_WINDOW_FULLSCREEN; }

void Window::SetFullScreen(bool fullScreen)
{
    if (state.kind != Kind::Screen || fullScreen == IsFullScreen()) return;
    // On the way back this is the monitor that was just filled, its corner kept up to date by
    // ReadMessages. On the way in, the position is asked for and remembered as home.
    SDL_Rect place{state.corner.x, state.corner.y, 0, 0};
    SDL_GetWindowSize(state.window, &place.w, &place.h);
    if (fullScreen) {
        SDL_GetWindowPosition(state.window, &place.x, &place.y);
        state.home = place;
        state.corner = {place.x, place.y};
    }
    SDL_SetWindowFullscreen(state.window, fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    // The desktop puts it back to where it stood, also where no monitor is any more. One is for certain where it has just been: the
    // library does not hear of those that move as another is unplugged.
    if (!fullScreen && !SDL_HasIntersection(&place, &state.home))
        SDL_SetWindowPosition(state.window, place.x + std::max(place.w - state.home.w, 0) / 2,
                              place.y + std::max(place.h - state.home.h, 0) / 2);
}

bool Window::HasFocus()
{
    // Without a screen, Puppet::isAway answers for both focus and minimising.
    return state.kind == Kind::Screen ? SDL_GetWindowFlags(state.window) & SDL_WINDOW_INPUT_FOCUS : !Puppet::isAway;
}

bool Window::IsMinimised()
{
    return state.kind == Kind::Screen ? SDL_GetWindowFlags(state.window) & SDL_WINDOW_MINIMIZED : Puppet::isAway;
}

void Window::ComeToFront()
{
    if (state.kind != Kind::Screen) return;
    if (IsMinimised()) SDL_RestoreWindow(state.window);
    SDL_RaiseWindow(state.window);
}

void Window::SetVerticalSync(int pictures)
{
    // If the driver refuses the wish, a 2 falls back to 1, and 0 or less to 0.
    if (state.kind == Kind::Screen && SDL_GL_SetSwapInterval(pictures))
        SDL_GL_SetSwapInterval(pictures > 0); // more than 1 is rare
}

void Window::SetCursor(const Pixels& picture, int hotX, int hotY)
{
    if (state.kind != Kind::Screen) return;
    SDL_Cursor* const old = state.cursor;
    state.cursor = nullptr;
    if (picture.width > 0) {
        std::vector<uint32_t> plain = picture.PlainColors();
        if (const auto surface = Wrap(plain, picture.width, picture.height))
            state.cursor = SDL_CreateColorCursor(surface.get(), hotX, hotY);
    }
    SDL_SetCursor(state.cursor ? state.cursor : SDL_GetDefaultCursor());
    // Freed only now that another cursor is in use. An empty picture, or one that could not be
    // made, has led to the system's own.
    if (old) SDL_FreeCursor(old);
}

void Window::ShowCursor(bool visible)
{
    if (state.kind == Kind::Screen) SDL_ShowCursor(visible ? SDL_ENABLE : SDL_DISABLE);
}

Token Window::TakeText()
{
    // Only the first writer switches typing on, and only the last to leave switches it off. The
    // token looks at the state as it is then, so the window may have been opened anew in between.
    if (writers++ == 0 && state.kind == Kind::Screen) {
        SDL_StartTextInput();
        SDL_PumpEvents();
        SDL_FlushEvents(SDL_TEXTEDITING, SDL_TEXTINPUT); // an input method may still have had a word for who wrote before
    }
    return Token([] {
        if (--writers == 0 && state.kind == Kind::Screen) SDL_StopTextInput();
    });
}

void Window::SetTypingPlace(const Rect& place)
{
    if (state.kind != Kind::Screen) return;
    // The library wants the upper left corner, which here, with y going up, is at y + height.
    const Vec2 corner = ToPoints({place.x, place.y + place.height}), size = place.Size() / PointSize();
    const SDL_Rect rect{static_cast<int>(corner.x), static_cast<int>(corner.y), static_cast<int>(size.x),
                        static_cast<int>(size.y)};
    SDL_SetTextInputRect(&rect);
}

Vec2 Window::FromPoints(int x, int y)
{
    // With a point size of 2 and 1440 pixels of height, the point (100, 50) becomes (200, 1340).
    const Vec2 place = Vec2{static_cast<float>(x), static_cast<float>(y)} * PointSize();
    return {place.x, static_cast<float>(state.height) - place.y};
}

Vec2 Window::ToPoints(Vec2 place) { return Vec2{place.x, static_cast<float>(state.height) - place.y} / PointSize(); }

void Window::ReadMessages()
{
    if (!SDL_WasInit(SDL_INIT_EVENTS)) return;
    constexpr int MINIMISED_FRAME = 50; // in milliseconds, for no picture holds it up
    // Waiting with a null pointer leaves the message in the queue, so the loop below still gets
    // it, and a message ends the wait early.
    if (state.kind == Kind::Screen && IsMinimised()) SDL_WaitEventTimeout(nullptr, MINIMISED_FRAME);
    for (SDL_Event event; SDL_PollEvent(&event);) {
        if (event.type == SDL_QUIT) OnClose.Raise();
        const bool isWindow = event.type == SDL_WINDOWEVENT && state.kind == Kind::Screen;
        if (isWindow && event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) Measure();
        if (isWindow && event.window.event == SDL_WINDOWEVENT_MOVED) state.corner = {event.window.data1, event.window.data2};
        // Raised after the size and corner are brought up to date, so listeners already see the
        // new values.
        OnMessage.Raise(event);
    }
}

void Window::Show(const Target& frame)
{
    if (state.kind != Kind::Screen) return;
    frame.CopyToWindow();
    SDL_GL_SwapWindow(state.window);
}
