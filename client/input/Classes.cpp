/*
 * Registers the input classes for use in templates, after those of the canvas, and then gives the
 * keys the names read from the data KeyNames.
 */
#include "client/input/Classes.h"

#include "client/input/InputManager.h"
#include "client/input/QuennoriaInputModule.h"
#include "client/input/cursor/InputSystemCursorOverride.h"
#include "client/input/cursor/SnapMarkers.h"
#include "stage/canvas/Classes.h"
#include "stage/core/Template.h"
#include "stage/input/Input.h"

void KnowInput()
{
    KnowCanvas();
    Know<InputManager, QuennoriaInputModule, InputSystemCursorOverride, CustomOmnicursorSnapTarget, IgnoredByOmnicursorRaycast>();
    Input::SetNames(ReadData<KeyNames>("KeyNames"));
}
