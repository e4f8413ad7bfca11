#pragma once

/// Lets templates name what stands below client/input, and gives the keys their names; once, when the program starts.
void KnowInput();
