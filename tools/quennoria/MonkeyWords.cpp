/*
 * Lets a seeded random player loose on the program, then checks that it can still be brought to
 * the start screen, into a new match and back. LetLoose runs these parts in order. Monkey picks
 * weighted actions and plays them as input; its choices come from one random sequence, so the
 * order in which numbers are drawn is part of what a seed means. The functions after it use Escape
 * and default buttons, and throw after a fixed number of presses.
 */
#include "tools/quennoria/MonkeyWords.h"

#include "base/SubtractiveRandom.h"
#include "client/core/GameManager.h"
#include "client/diagnostics/scripts/ScriptedRun.h"
#include "client/mapview/MapRenderer.h"
#include "client/menus/result/ResultScreen.h"
#include "client/menus/tribes/SelectTribePopup.h"
#include "client/ui/buttons/UIToggleButton.h"
#include "client/ui/kit/MapExtensions.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/TextLocalizer.h"
#include "logic/model/GameState.h"
#include "stage/canvas/Canvas.h"
#include "stage/canvas/Graphic.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Screen.h"
#include "stage/draw/Window.h"
#include "stage/input/Puppet.h"
#include "tools/match/prepared/Idle.h"
#include "tools/quennoria/Words.h"

#include <iostream>

namespace {

class Monkey {
public:
    Monkey(int32_t seed, int32_t steps) : seed(seed), steps(steps), random(seed) {}

    Task<> Play()
    {
        constexpr int32_t DRAWN = 8;
        const Vec2 size = Window::Size();
        for (step = 1; step <= steps; ++step) {
            // Repeated in the waited frames as well, since a new Quit can appear in any of them.
            KeepOffQuit();
            co_await Act();
            if (step % DRAWN == 0) Screen::Read(); // a script draws nothing by itself, and that may fail, too
            // The length is drawn once per step: in seven of eight cases 0 to 11 frames, otherwise
            // 0 to 119. With 0 frames the next action follows at once.
            for (int32_t frames = random.Next(8) ? random.Next(12) : random.Next(120); frames > 0; --frames) {
                KeepOffQuit();
                co_await Script::NextTurn();
            }
        }
        Tell("goes home");
        Window::Resize(static_cast<int>(size.x), static_cast<int>(size.y));
        for (const Ref<Control>& control : quitControls)
            if (control) control->interactive = true;
    }

private:
    using Action = Task<> (Monkey::*)();

    Task<> Act()
    {
        static constexpr std::pair<int32_t, Action> ACTIONS[] = {
            {40, &Monkey::PressControl}, {15, &Monkey::TapTile}, {8, &Monkey::TapAnywhere},
            {8, &Monkey::Drag},          {5, &Monkey::Type},     {5, &Monkey::Escape},
            {2, &Monkey::TurnWheel},     {1, &Monkey::Resize},   {1, &Monkey::ChangeLanguage}};
        static constexpr std::pair<int32_t, Action> OF_DESKTOP[] = {{9, &Monkey::PressKey}, {6, &Monkey::UsePad}};
        std::vector<std::pair<int32_t, Action>> actions(std::begin(ACTIONS), std::end(ACTIONS));
        if (Script::usesFinger)
            actions.emplace_back(1, &Monkey::LookAway);
        else
            actions.insert(actions.end(), std::begin(OF_DESKTOP), std::end(OF_DESKTOP));
        int32_t sum = 0;
        for (const auto& [weight, action] : actions) sum += weight;
        // The weights add up to 100 on the desktop and to 86 with a finger. The number drawn is
        // lowered by one weight after another until it falls below 0: 42 becomes 2 after
        // PressControl's 40 and -13 after TapTile's 15, so a tile is tapped.
        int32_t chosen = random.Next(sum);
        for (const auto& [weight, action] : actions)
            if ((chosen -= weight) < 0) return (this->*action)();
        throw std::logic_error("no action has been chosen");
    }

    // Flushed at once, so the line is out even if the deed that follows ends the program.
    void Tell(const std::string& deed) const { std::cerr << Format("monkey {0}, step {1}: {2}", seed, step, deed) << std::endl; }

    // The list must not be empty, and the result refers into it.
    template<class T> const T& AnyOf(const std::vector<T>& list)
    {
        return list[static_cast<size_t>(random.Next(static_cast<int32_t>(list.size())))];
    }
    Vec2 AnyPlace()
    {
        const Vec2 size = Window::Size();
        // Braces evaluate from left to right, so a seed draws x and y in the same order
        // everywhere; for the arguments of a plain function call the order would be open.
        return {static_cast<float>(random.NextDouble()) * size.x, static_cast<float>(random.NextDouble()) * size.y};
    }
    template<class E> E AnyNamed() { return static_cast<E>(AnyOf(NamesOf<E>().Entries()).value); }

    /// Whoever finds Quit finds it dead.
    void KeepOffQuit()
    {
        for (const Canvas* const canvas : Canvas::All())
            for (const Graphic* const graphic : canvas->Graphics()) {
                // Known by the key of its text, so it is found in whichever language the monkey
                // has chosen.
                const auto* const localizer = graphic->object.Get<TextLocalizer>();
                Control* const control =
                    localizer && localizer->Key() == "startmenu.quit" ? graphic->object.Above<Control>() : nullptr;
                // Controls that are off already are passed over: they are not listed twice, and
                // Play does not wake one that was off for another reason.
                if (!control || !control->interactive) continue;
                control->interactive = false;
                quitControls.emplace_back(control);
            }
    }

    // ---- What it does

    Task<> PressControl()
    {
        std::vector<Control*> controls;
        for (const Canvas* const canvas : Canvas::All())
            for (Control* const control : canvas->object.Below<Control>()) {
                const Box* const box = control->object.Get<Box>();
                if (!box || !control->IsUsable()) continue;
                // A control counts only if its centre, where the tap will go, hits the control
                // itself or something inside it. One that lies covered is left out.
                const Graphic* const hit = Canvas::HitAt(box->World().Center());
                if (hit && (&hit->object == &control->object || hit->object.IsBelow(control->object)))
                    controls.push_back(control);
            }
        if (controls.empty()) return TapAnywhere();
        const Control& control = *AnyOf(controls);
        Tell("presses " + Script::PathOf(control.object));
        return Script::Tap(control.object.Get<Box>()->World().Center());
    }

    Task<> TapTile()
    {
        const GameState* const state = IsInMatch() ? GameManager::GetGameState() : nullptr;
        if (!state || !Camera::Main() || state->Map.tiles.empty()) return TapAnywhere();
        std::vector<std::pair<WorldCoordinates, Vec2>> tiles;
        for (const TileData& tile : state->Map.tiles) {
            const Vec2 place = Camera::Main()->ToScreen(MapExtensions::ToPosition(tile.coordinates));
            // The choice is among tiles whose place lies inside the window; if there are none, the
            // tap goes anywhere.
            if (Rect::Between({}, Window::Size()).Contains(place)) tiles.emplace_back(tile.coordinates, place);
        }
        if (tiles.empty()) return TapAnywhere();
        const auto& [tile, place] = AnyOf(tiles);
        Tell(Format("taps tile {0}", tile));
        return Script::Tap(place);
    }

    Task<> TapAnywhere()
    {
        const Vec2 place = AnyPlace();
        Tell(Format("taps {0} {1}", place.x, place.y));
        return Script::Tap(place);
    }

    Task<> Drag()
    {
        const Vec2 from = AnyPlace(), to = AnyPlace();
        // At least 1, as the loop divides by it. With 4 frames the places are at 0.25, 0.5, 0.75
        // and 1 of the way, so the drag has arrived before it is released.
        const int32_t frames = 1 + random.Next(30);
        Tell(Format("drags from {0} {1} to {2} {3} in {4} frames", from.x, from.y, to.x, to.y, frames));
        if (Script::usesFinger)
            Puppet::PutFinger(0, from);
        else {
            Puppet::MovePointer(from);
            Puppet::PressMouse(true);
        }
        for (int32_t i = 1; i <= frames; ++i) {
            co_await Script::NextTurn();
            const Vec2 place = Mix(from, to, static_cast<float>(i) / static_cast<float>(frames));
            Script::usesFinger ? Puppet::MoveFinger(0, place) : Puppet::MovePointer(place);
        }
        Script::usesFinger ? Puppet::LiftFinger(0, to) : Puppet::PressMouse(false);
    }

    Task<> Type()
    {
        // Texts that are apt to upset an input field: placeholders, markup, a quote, several
        // scripts, an emoji, and an e whose accent is a code point of its own.
        static const std::vector<std::string> TEXTS{"a",    "Ostrevel", " ",  "{0}", "<b>", "ёж",   "日本",
                                                    "한국", "12345",    "-1", "\"",  "%s",  "🦊", "e\u0301"};
        const std::string& text = AnyOf(TEXTS);
        Tell("types " + text);
        Puppet::Type(text);
        // Nothing is awaited, but co_return makes this a coroutine, which gives it the Task that
        // ACTIONS expects.
        co_return;
    }

    Task<> Strike(Key key)
    {
        Tell(Format("strikes {0}", key));
        Puppet::PressKey(key, true);
        // Held for 0 to 19 frames; with 0 the press and the release fall into the same frame.
        for (int32_t frames = random.Next(20); frames > 0; --frames) co_await Script::NextTurn();
        Puppet::PressKey(key, false);
    }
    Task<> Escape() { return Strike(Key::Escape); }
    Task<> PressKey() { return Strike(AnyNamed<Key>()); }

    Task<> UsePad()
    {
        Puppet::PlugInPad();
        if (random.Next(2)) {
            const auto part = AnyNamed<PadPart>();
            Tell(Format("presses {0} of the pad", part));
            Puppet::PressPad(part, true);
            for (int32_t frames = random.Next(20); frames > 0; --frames) co_await Script::NextTurn();
            Puppet::PressPad(part, false);
        } else {
            const bool isRight = random.Next(2);
            // Each axis is -1, 0 or 1, as the upper bound is excluded. Both can be 0, which leaves
            // the stick in the middle.
            const Vec2 to{static_cast<float>(random.Next(-1, 2)), static_cast<float>(random.Next(-1, 2))};
            Tell(Format("pushes the {0} stick to {1} {2}", isRight ? "right" : "left", to.x, to.y));
            Puppet::PushStick(isRight, to);
            for (int32_t frames = random.Next(40); frames > 0; --frames) co_await Script::NextTurn();
            Puppet::PushStick(isRight, {});
        }
    }

    Task<> TurnWheel()
    {
        const int32_t by = random.Next(-5, 6);
        Tell(Format("turns the wheel by {0}", by));
        Puppet::TurnWheel({0, static_cast<float>(by)});
        co_return;
    }

    /// To something else on the phone.
    Task<> LookAway()
    {
        Tell("looks away");
        Puppet::GoAway(true);
        for (int32_t frames = random.Next(60); frames > 0; --frames) co_await Script::NextTurn();
        Puppet::GoAway(false);
    }

    Task<> Resize()
    {
        const int32_t width = random.Next(480, 1921), height = random.Next(480, 1201);
        Tell(Format("makes the window {0} × {1}", width, height));
        Window::Resize(width, height);
        co_return;
    }

    Task<> ChangeLanguage()
    {
        std::vector<Languages> languages;
        Localization::AppendLanguagesToList(languages);
        const Languages& language = AnyOf(languages);
        Tell("speaks " + language.name);
        Localization::SetLanguage(language);
        co_return;
    }

    const int32_t seed, steps;
    // Counts from 1. After the loop it stands at steps + 1, the number told with going home.
    int32_t step = 0;
    SubtractiveRandom random;
    // Held as Refs, because a control may be gone by the time Play wants to switch it on again.
    std::vector<Ref<Control>> quitControls;
};

// ---- Afterwards

Task<> Strike(Key key)
{
    // Held for one frame, followed by 20 frames in which the menus can react before the caller
    // looks.
    Puppet::PressKey(key, true);
    co_await Script::NextTurn();
    Puppet::PressKey(key, false);
    for (int frames = 0; frames < 20; ++frames) co_await Script::NextTurn();
}

std::string DescribePlace()
{
    const Screens top = UIManager::Exists() ? UIManager::Instance->CurrentScreen() : Screens::None;
    const PopupBase* const popup = PopupManager::GetCurrentPopup();
    return Format("{0}{1}", top, popup ? " with " + Script::PathOf(popup->object) : "");
}

/// Escape everywhere; what does not go by it is answered by its button.
Task<> GoToStartScreen()
{
    constexpr int MAX_PRESSES = 60;
    Presser presser;
    for (int presses = 0;; ++presses) {
        co_await WaitUntilIdle();
        PopupBase* const popup = PopupManager::GetCurrentPopup();
        if (!IsInMatch() && !popup && UIManager::Instance->CurrentScreen() == Screens::StartScreen) break;
        // Tested after the way out, so the last press still gets its chance to have worked.
        if (presses == MAX_PRESSES) throw std::runtime_error("nothing leads back from " + DescribePlace());
        co_await Strike(Key::Escape);
        // If the popup in front has changed, Escape had its effect and everything is looked at
        // anew. Beyond this line popup is either still the current one or null, so a closed popup
        // is not touched.
        if (PopupManager::GetCurrentPopup() != popup) continue;
        if (popup)
            presser.PressDefault(*popup);
        else if (ResultScreen::IsShowing())
            presser.PressDefault(*ResultScreen::instance);
    }
}

Task<> BeginMatch()
{
    constexpr int MAX_PRESSES = 20;
    co_await Script::Press([]() -> Object& { return ScriptedRun::FindControl("startmenu.newgame"); });
    for (int presses = 0; !IsInMatch(); ++presses) {
        for (int frames = 0; frames < 40; ++frames) co_await Script::NextTurn();
        co_await WaitUntilIdle();
        if (IsInMatch()) break;
        if (presses == MAX_PRESSES) throw std::runtime_error("no match begins from " + DescribePlace());
        ISelectableContainer* const asking = WhatAsksThePerson();
        const auto* const tribe = dynamic_cast<const SelectTribePopup*>(asking);
        const bool isAtHome = tribe && !tribe->disableButton->Value(); // the monkey has sent it there
        ISelectableContainer& front = asking ? *asking : *UIManager::Instance->GetCurrentScreen();
        // If the popup's tribe is switched off, its disable button is pressed instead of the
        // default one. Otherwise the default of the question in front is taken, or that of the
        // screen if nothing asks.
        const Ref next = isAtHome ? *tribe->disableButton->button() : *front.GetDefaultSelectableOrFallback();
        const Task<> pressing = Script::Press([next]() -> Object& { return next->object; }); // it may have been scrolled away
        co_await pressing;
    }
}

Task<> LetLoose(Words words)
{
    RequireCount(words, 2);
    Monkey monkey(WholeNumber(words[0]), WholeNumber(words[1]));
    co_await monkey.Play();
    co_await GoToStartScreen();
    // A match that can still be begun shows that the menus work after the monkey, not merely that
    // the program has survived.
    co_await BeginMatch();
    co_await GoToStartScreen();
}

} // namespace

void AddMonkeyWords() { Script::AddWord("monkey", &LetLoose); }
