/*
 * Counts for each kind of input how many blocks lie on it, so that several callers can block the
 * same kind without knowing of each other; it is free at 0. A mask is spread over the counts of
 * its kinds, and the canvases are updated after each change. Block ties a disable to its enable by
 * a token, while a reset clears the counts and makes earlier tokens void.
 */
#include "base/Log.h"
#include "client/input/InputManager.h"

#include "client/diagnostics/console/DebugConsole.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/screens/UIManager.h"
#include "stage/canvas/controls/Focus.h"

static std::map<InputType, int32_t> blockers{
    {InputType::Camera, 0}, {InputType::Map, 0}, {InputType::Input, 0}, {InputType::UI, 0}, {InputType::Loading, 0}};
static InputType enabledInputs = InputManager::GameInputs; // only told to listeners; the counts decide
static int blockerResets = 0;

static bool Includes(InputType mask, InputType kind) { return int32_t(mask) & int32_t(kind); }

static void UpdateCanvases()
{
    UIManager::UpdateCanvasInteraction();
    UIBlackFader::UpdateCanvasInteraction();
}

static void CountBlocks(InputType input, int change, std::string_view message)
{
    InputEvents::OnEnabledInputChanged.Raise(enabledInputs);
    // A count stops at 0, so one enable too many is not carried over: the next disable still
    // brings it to 1.
    for (auto& [kind, count] : blockers)
        if (Includes(input, kind)) count = std::max(0, count + change);
    Log::Verbose(message, input, blockers[InputType::Input], blockers[InputType::Camera], blockers[InputType::Map],
                 blockers[InputType::UI], blockers[InputType::Loading]);
    UpdateCanvases();
}

void InputManager::DisableInput(InputType input)
{
    enabledInputs = InputType(int32_t(enabledInputs) & ~int32_t(input));
    CountBlocks(input, 1,
                "[InputManager] Disable input {0}. Blocking status (Input: {1}, Camera: {2}, Map: {3}), UI {4}, Loading {5})");
}

void InputManager::EnableInput(InputType input)
{
    enabledInputs = enabledInputs | input;
    CountBlocks(input, -1,
                "[InputManager] Enable input {0}. Blocking status (Input: {1}, Camera: {2}, Map: {3}, UI {4}, Loading {5})");
}

Token InputManager::Block(InputType input)
{
    DisableInput(input);
    // After a reset the token's share in the count is gone, and lowering it again would undo a
    // newer block. It therefore acts only if no reset has come since.
    return Token([input, resets = blockerResets] {
        if (resets == blockerResets) EnableInput(input);
    });
}

void InputManager::ResetInputBlocker()
{
    Log::Verbose("[InputManager] Resetting input blockers");
    ++blockerResets;
    for (auto& [kind, count] : blockers) count = 0;
    UpdateCanvases();
}

void InputManager::DisableAllInput()
{
    // A switch of its own beside the counts: GetButtonUp lets the interface's navigation through a
    // block for as long as this is true.
    Focus::moves = false;
    DisableInput(AllInputs);
}

void InputManager::EnableAllInput()
{
    EnableInput(AllInputs);
    Focus::moves = true;
}

void InputManager::BlockInputIfShowingLoadingScreen()
{
    if (UIBlackFader::IsBlocking()) DisableInputDuringLoadingScreen();
}

bool InputManager::IsEnabled(InputType input)
{
    // One blocked kind in the mask is enough for a no: with Camera at 0 and Map at 1, asking for
    // both gives false.
    return std::ranges::none_of(blockers, [&](const auto& entry) { return Includes(input, entry.first) && entry.second > 0; });
}

bool InputManager::IsKeyInputEnabled() { return !DebugConsole::IsOpen() && IsEnabled(InputType::Input); }
bool InputManager::IsBlocked() { return DebugConsole::IsOpen() || !IsEnabled(InputType::Camera); }
const std::map<InputType, int32_t>& InputManager::Blockers() { return blockers; }
