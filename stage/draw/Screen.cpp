/*
 * Draws each frame into one Target that is kept from frame to frame, then hands it to the window.
 * Open hooks Draw and Finish to the stage's events: Draw begins the target and lets the cameras
 * paint the Scenery into it, Finish ends and shows it. isDrawing joins the two and is true only
 * between them.
 */
#include "stage/draw/Screen.h"

#include "stage/core/Stage.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Graphics.h"
#include "stage/draw/Scenery.h"
#include "stage/draw/Target.h"
#include "stage/draw/Window.h"
#include "stage/input/Input.h"
#include "stage/sound/Speaker.h"

static std::unique_ptr<Target> target;
static std::string shot; // the file for the last frame
static bool isSmooth = true, isDrawing = false;

void Screen::Open(const Options& options, const std::string& title)
{
    Window::Open(options.isOffscreen ? Window::Kind::Offscreen : Window::Kind::Screen, options.width, options.height, title);
    if (!options.hasSize) Window::FitScreen();
    if (options.unsafe != Edges()) Window::SetSafeArea(options.unsafe);
    shot = options.shot;
    Stage::OnDraw.Add(&Draw);
    Stage::OnFrameEnd.Add(&Finish);
    Window::OnClose.Add(&Stage::Quit);
    Input::Open(options); // reads the messages first
    SeeWhetherSomebodyLooks();
    Stage::OnMessages.Add(&SeeWhetherSomebodyLooks);
    Speaker::Open(options);
}

void Screen::Close()
{
    // Ends a frame that is still being drawn: with smoothing, the picture gets its colours only in
    // Target::End.
    Finish();
    if (!shot.empty() && target) target->Picture()->Read().Write(shot);
    shot.clear();
    target.reset();
    Stage::OnMessages.Remove(&SeeWhetherSomebodyLooks);
    Stage::drawsFrames = true;
    Speaker::Close();
    Input::Close();
    Stage::OnDraw.Remove(&Draw);
    Stage::OnFrameEnd.Remove(&Finish);
    Window::OnClose.Remove(&Stage::Quit);
    Window::Close();
}

View Screen::PixelView() { return {{0, 0, Window::Size().x, Window::Size().y}, Window::Width(), Window::Height()}; }

void Screen::SetSmooth(bool smooth) { isSmooth = smooth; }
bool Screen::IsSmooth() { return isSmooth; }

void Screen::SeeWhetherSomebodyLooks()
{
    Stage::drawsFrames = Window::GetKind() == Window::Kind::Screen && !Window::IsMinimised();
}

void Screen::Draw()
{
    if (!target || target->Width() != Window::Width() || target->Height() != Window::Height() || target->IsSmooth() != isSmooth) {
        target.reset(); // the memory may not do for both
        target = Target::Make(Window::Width(), Window::Height(), isSmooth);
        // The assignment inside the call also clears the setting. If it stayed true, the
        // comparison above would fail in each frame and the target would be made anew each time.
        if (!target && isSmooth) target = Target::Make(Window::Width(), Window::Height(), isSmooth = false);
    }
    if (!target) return;
    isDrawing = true;
    const std::vector<Camera*>& cameras = Camera::All();
    // The target is cleared once, so only the first camera's background counts; the others draw
    // over what is there.
    target->Begin(cameras.empty() ? BLACK : cameras[0]->background);
    for (const Camera* const camera : cameras) Scenery::Draw({camera->Seen(), Window::Width(), Window::Height()});
}

void Screen::Finish()
{
    // Close and Read call this too, so a second call for the same frame does nothing, nor does one
    // after Draw found no target.
    if (!std::exchange(isDrawing, false)) return;
    target->End();
    Window::Show(*target);
}

Pixels Screen::Read()
{
    if (!Stage::drawsFrames) Stage::Draw();
    Finish();
    return target ? target->Picture()->Read() : Pixels();
}
