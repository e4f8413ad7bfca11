#pragma once

#include "stage/core/Kind.h"

/// Keys and pads find no way out of its object: the nearest control of one below it is below it, too.
class FocusScope final : public Kind<FocusScope> {};
