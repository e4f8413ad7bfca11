#pragma once

/// Tells templates the names of what screens stand on: the stack, the scale, the focus, texts and the helpers of the kit.
void KnowScreens();
