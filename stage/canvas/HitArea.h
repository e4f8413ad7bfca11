#pragma once

#include "stage/canvas/Graphic.h"

/// Catches the pointer in its box, and shows nothing.
class HitArea final : public Kind<HitArea, Graphic> {};
