/*
 * Reads the words behind a command and paces scripts that wait or press buttons. Watch and Presser
 * remember what they saw on earlier calls, so each wait needs its own Watch, asked once per frame,
 * as WaitUntilIdle does.
 */
#include "tools/quennoria/Words.h"

#include "client/core/GameManager.h"
#include "client/diagnostics/scripts/ScriptedRun.h"
#include "client/ui/screens/ISelectableContainer.h"
#include "logic/model/GameState.h"
#include "stage/canvas/Box.h"
#include "stage/canvas/controls/Control.h"
#include "tools/match/play/Arguments.h"
#include "tools/match/prepared/Idle.h"

int32_t WholeNumber(const std::string& word)
{
    // The word is passed as the value of a named argument, so that Arguments does the reading and
    // keeps it between 0 and the largest int32_t.
    return *Arguments({"the number", word}).TakeNumber("the number", 0, std::numeric_limits<int32_t>::max());
}

void RequireCount(const Words& words, size_t count)
{
    if (words.size() != count) throw std::invalid_argument(Format("{0} words belong behind it, not {1}", count, words.size()));
}

bool IsInMatch() { return GameManager::Instance() && GameManager::Instance()->IsLevelLoaded(); }

Stretch::Stretch(const Words& words)
{
    if (words.size() != 2) RequireCount(words, 1);
    turns = WholeNumber(words[0]);
    if (words.size() == 2) key = words[1];
}

bool Stretch::IsCutShort() const { return !key.empty() && WhatAsksThePerson() && ScriptedRun::Reads(key); }

bool Watch::IsOver(std::string_view underWay)
{
    constexpr double PATIENCE = 120; // seconds without a new command
    const GameState* const state = GameManager::GetGameState();
    // Every new command starts the patience afresh, so a long match may go on as long as it moves.
    if (state && std::exchange(command, state->CurrentCommand) != state->CurrentCommand) since = Frame::UnscaledTime();
    if (!underWay.empty() && Frame::UnscaledTime() - since > PATIENCE)
        throw std::runtime_error(Format("waited {0} seconds for {1}", PATIENCE, underWay));
    // Three quiet calls in a row are needed. Quiet, quiet, busy starts again from 0.
    calmFrames = underWay.empty() ? calmFrames + 1 : 0;
    return calmFrames > 2;
}

void Presser::PressDefault(ISelectableContainer& asking)
{
    constexpr double SECONDS_A_PRESS = 0.5;
    // Button and place are renewed on each call, before any early return, so the next call
    // compares with the latest sight. The first call never presses, as there was no button before
    // it.
    const Control* const was = std::exchange(button, asking.GetDefaultSelectableOrFallback());
    if (!button || !button->IsUsable()) return;
    const Vec2 before = std::exchange(place, button->object.Get<Box>()->World().Center());
    // A popup that still grows would have another button there when the finger comes down.
    if (button != was || (place - before).Length() > 1 || Frame::UnscaledTime() < nextPress) return;
    nextPress = Frame::UnscaledTime() + SECONDS_A_PRESS;
    Script::Tap(place);
}

Task<> WaitUntilIdle()
{
    for (Watch watch; !watch.IsOver(WhatIsUnderWay());) co_await Script::NextTurn();
}
