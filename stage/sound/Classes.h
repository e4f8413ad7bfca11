#pragma once

/// Lets templates name everything that can be heard; once, when the program starts.
void KnowSound();
