/*
 * Adds input by mouse, key and pad to any game fixture, and short ways to the HUD's parts. Input
 * is set frame by frame through `Puppet`, and each helper runs frames so that the game sees every
 * change.
 */
#pragma once

#include "client/core/events/UIEvents.h"
#include "client/hud/HudButtonBar.h"
#include "client/hud/resources/ResourceBar.h"
#include "client/mapview/icons/WorldIconContainer.h"
#include "stage/input/Input.h"
#include "stage/input/Puppet.h"
#include "tests/support/GameTest.h"

/// A GameTest, or one that continues it, with hands on the HUD.
template<class Game> class WithHud : public Game {
protected:
    WithHud() { Input::Open({}); }
    ~WithHud() override
    {
        Puppet::PullOutPad();
        Input::Close();
    }

    static HudButtonBar& Tray() { return *HudScreen::Current()->buttonBar; }
    static ResourceBar& Bar() { return *ResourceBar::GetInstance(); }

    // Counts 60 frames to the second.
    void Step(int frames = 1) { this->Run(frames / 60.0); }
    /// Until nothing is under way, not even a star.
    void Rest()
    {
        this->Idle();
        this->RunUntil([] { return !WorldIconContainer::HasActiveScoreAnimation(); });
        Step();
    }
    // Moves a frame before pressing, so the target is under the pointer first. The button stays
    // down until `Release`.
    void PressAt(Vec2 place)
    {
        Puppet::MovePointer(place);
        Step();
        Puppet::PressMouse(true);
        Step();
    }
    void Release()
    {
        Puppet::PressMouse(false);
        Step(2);
    }
    // Takes four frames, two to press and two to let go, plus `heldSeconds`.
    void Click(const Object& target, double heldSeconds = 0)
    {
        PressAt(target.Get<Box>()->World().Center());
        this->Run(heldSeconds);
        Release();
    }
    void Strike(Key key)
    {
        for (const bool isDown : {true, false}) Puppet::PressKey(key, isDown), Step();
    }
    // Plugs the pad in each time and gives it two frames before the stroke.
    void Strike(PadPart part)
    {
        Puppet::PlugInPad();
        Step(2);
        for (const bool isDown : {true, false}) Puppet::PressPad(part, isDown), Step();
    }
};

using HudTest = WithHud<GameTest>;
