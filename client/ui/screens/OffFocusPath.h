#pragma once

#include "stage/core/Kind.h"

/// Marks the controls from its object downwards as none that the focus has to reach: they have a button of the pad to
/// themselves, or are for the pad's cursor.
class OffFocusPath final : public Kind<OffFocusPath> {};
