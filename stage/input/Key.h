#pragma once

#include "base/Enumeration.h"

/// The keys by their places on the keyboard, with the numbers that the window library gives them.
ENUMERATION(Key, int32_t, None = 0, A = 4, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z = 29,
            One = 30, Two, Three, Four, Five, Six, Seven, Eight, Nine, Zero, Return = 40, Escape, Backspace, Tab, Space, Minus,
            Plus, F1 = 58, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12, Insert = 73, Home, PageUp, Delete, End, PageDown,
            Right = 79, Left, Down, Up, KeypadMinus = 86, KeypadPlus, KeypadEnter, LeftControl = 224, LeftShift, LeftAlt,
            LeftSuper, RightControl, RightShift, RightAlt, RightSuper);

/// The one on which the sign stands in the user's layout. None where it takes another key to write it, or stands on a digit's.
Key KeyWith(char sign);

ENUMERATION(MouseButton, uint8_t, Left, Right, Middle);
