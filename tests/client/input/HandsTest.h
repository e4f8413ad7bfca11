/*
 * Gives client tests a simulated mouse, finger, keyboard and pad over a drawn match. A test calls
 * Begin, feeds input through Puppet by way of the helpers, which run frames so that the client can
 * react, and then reads Outcome or the cursor. Commands end in Send, which keeps the valid ones in
 * a list and leaves the match as it was. OpenHands opens the input for as long as the fixture
 * lives.
 */
#pragma once

#include "client/diagnostics/scripts/Hand.h"
#include "client/input/InputManager.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/input/map/ClientInteraction.h"
#include "client/mapview/units/Unit.h"
#include "client/ui/screens/UIManager.h"
#include "stage/core/Options.h"
#include "stage/core/Waits.h"
#include "stage/draw/Window.h"
#include "stage/input/Input.h"
#include "stage/input/Puppet.h"
#include "tests/client/mapview/MapTest.h"
#include "tests/support/LogRecorder.h"

#include <SDL.h>

inline constexpr Hand ALL_HANDS[] = {Hand::Mouse, Hand::Finger, Hand::Keys, Hand::Pad};

/// While it lives the puppet is heard; afterwards it has let go of everything.
struct OpenHands {
    OpenHands() { Input::Open({}); }
    ~OpenHands()
    {
        // The pad is pulled out while the puppet is still heard. The input blocker and the
        // cursor's tile snapping outlast a test, so they are set back for the next one.
        Puppet::PullOutPad();
        Input::Close();
        InputManager::ResetInputBlocker();
        QuennoriaInput::Omnicursor().EnableTileSnapping = true;
    }

    static void LoseFocus()
    {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
        Window::OnMessage.Raise(event);
    }
};

/// The level with a drawn match, seen by player 1, and hands on it. Commands are noted and not run.
class HandsTest : public MapTest {
protected:
    static constexpr double FRAME = 1.0 / 60;

    HandsTest() { local = 1; }
    ~HandsTest() override
    {
        // This body runs before the member hands is destroyed, so the stage is cleared while the
        // input is still open.
        Stage::Clear();
        EXPECT_THAT(journal.entries, testing::Each(testing::StartsWith("Warning")));
    }

    /// Anew, with the camera on the middle of the map and the mouse in a corner.
    void Begin(const std::vector<std::string>& rows)
    {
        Stage::Clear();
        Show(rows);
        inputPlug.End();
        UIManager::Instance->ShowScreen(Screens::Hud, true);
        match->Player(1).AutoPlay = false;
        CameraController::Instance()->SetPosition(CameraController::Instance()->GetWorldCameraBounds().Center());
        sent.clear();
        // Two moves, so that the second changes the place even if the pointer already lay at 5, 5.
        MoveMouse({20, 20});
        MoveMouse({5, 5});
    }

    bool Send(std::shared_ptr<CommandBase> command) override
    {
        // Since no command is run, each one is judged against the match as the test set it up, not
        // as earlier commands would have left it.
        if (!takesCommands || !command->IsValid(*match)) return false;
        sent.push_back(std::move(command));
        return true;
    }

    bool Order(std::shared_ptr<CommandBase> command) override { return Send(std::move(command)); }

    void Step(int frames = 1) { Run(frames * FRAME); }
    void Do(Task<> task)
    {
        // The task is passed in and not captured, so it lives in the coroutine's own frame. An
        // exception from it becomes a failure of the test.
        const auto watch = [](Task<> task) -> Task<> {
            try {
                co_await task;
            } catch (const std::exception& error) {
                ADD_FAILURE() << error.what();
            }
        };
        for (const Task<> watched = watch(std::move(task)); !watched.IsDone();) Step();
    }
    void MoveMouse(Vec2 to)
    {
        Puppet::MovePointer(to);
        Step();
    }
    void Strike(Key key)
    {
        // Down and up get a frame each, so that the client sees both.
        for (const bool isDown : {true, false}) {
            Puppet::PressKey(key, isDown);
            Step();
        }
    }
    void Strike(PadPart part)
    {
        for (const bool isDown : {true, false}) {
            Puppet::PressPad(part, isDown);
            Step();
        }
    }
    /// The pad takes the pointer.
    void TakePad()
    {
        Puppet::PlugInPad();
        Step(2);
        Strike(PadPart::North);
    }

    Vec2 PlaceOf(int x, int y) { return Camera::Main()->ToScreen(View(x, y).Position() + Vec2{0, 0.08f}); }
    static ClientInteraction& Interaction() { return *ClientInteraction::Current(); }
    static OmnicursorController& Cursor() { return QuennoriaInput::Omnicursor(); }

    static std::string NameOf(const Tile* tile)
    {
        return tile ? Format("{0} {1}", tile->Coordinates().x, tile->Coordinates().y) : "";
    }
    /// What is selected and what was sent, such as "unit 1 1", or "move" when that has ended the selection.
    std::string Outcome()
    {
        std::string words;
        for (const auto& command : sent) words += ", " + command->Id();
        if (const Unit* const unit = Interaction().SelectedUnit()) words += ", unit " + NameOf(unit->GetTile());
        if (const Tile* const tile = Interaction().SelectedTile()) words += ", tile " + NameOf(tile);
        // Each part begins with a comma and a space, and the first pair is cut off: ", move, unit
        // 1 1" becomes "move, unit 1 1". With nothing sent or selected the string stays empty.
        return words.erase(0, 2);
    }

    std::vector<std::shared_ptr<CommandBase>> sent;
    bool takesCommands = true;

private:
    OpenHands hands;
};
