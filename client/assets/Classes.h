#pragma once

/// Lets templates name what stands below client/assets; once, when the program starts.
void KnowAssets();
