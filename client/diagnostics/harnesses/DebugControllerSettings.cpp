/*
 * Dispatches OnUpdateTriggered on a button press or when a countdown runs out. The counter begins
 * at 0, so the first update that counts dispatches at once.
 */
#include "client/diagnostics/harnesses/DebugControllerSettings.h"

#include "client/diagnostics/harnesses/PanelButton.h"
#include "stage/core/Frame.h"

void DebugControllerSettings::OnCreated()
{
    PanelButton::Add(object, "Toggle auto randomize", [this] { autoRandomize = !autoRandomize; });
    PanelButton::Add(object, "Update", [this] { UpdateByButtonPress(); });
}

void DebugControllerSettings::UpdateByButtonPress()
{
    // A press by hand also restarts the wait.
    counter = randomizeInterval;
    OnUpdateTriggered.Dispatch();
}

void DebugControllerSettings::Update()
{
    if (!autoRandomize || DebugCanvas::IsShowing()) return;
    counter -= Frame::Step();
    if (counter <= 0) UpdateByButtonPress();
}
