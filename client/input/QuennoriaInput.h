#pragma once

#include "stage/input/Touch.h"

#include <span>

class OmnicursorController;

/// The pointer, whoever moves it: the mouse, the first finger, or the cursor of a pad. That cursor is a mouse with one button,
/// and a finger while the button is down. Whichever of them was used last answers.
///
///     if (QuennoriaInput::GetMouseButtonUp(0)) Drop(QuennoriaInput::mousePosition());
///     QuennoriaInput::Omnicursor().AffixToUIElement(okButton);
struct QuennoriaInput {
    NESTED_ENUMERATION(InputMode, int32_t, MouseOrTouch = 0, Omnicursor = 1);

    static OmnicursorController& Omnicursor();
    static InputMode Mode();
    /// The pad's cursor is the pointer, and is not clicking.
    static bool isTrackingOmnicursor();
    /// A button is down, or a stick is pushed.
    static bool IsPadUsed();
    /// The same without the button that accepts.
    static bool IsPadSteered();

    static Vec2 mousePosition();
    static bool GetMouseButton(int button), GetMouseButtonDown(int button), GetMouseButtonUp(int button);
    /// Good until the next question.
    static std::span<const Touch> touches();
    static int touchCount() { return int(touches().size()); }
    /// All zero when there is no such finger.
    static Touch GetTouch(int index);

    // The same of mouse and fingers alone, whatever the mode is.
    static Vec2 GetMousePositionInternal();
    static bool GetMouseButtonInternal(int button), GetMouseButtonDownInternal(int button), GetMouseButtonUpInternal(int button);
    static std::span<const Touch> GetTouchesInternal();

    /// Looks who has the pointer, once in a frame; every question does so first.
    static void UpdateInputMode();
};
