#pragma once

/// For developers: the whole interface so many times as large, until the program ends.
void SetGlobalUIScale(float multiplier);
