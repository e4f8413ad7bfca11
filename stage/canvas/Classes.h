#pragma once

/// Lets templates name everything that can stand on a canvas; once, when the program starts.
void KnowCanvas();
