#pragma once

/// Lets templates name everything that can be drawn; once, when the program starts.
void KnowDrawing();
