#pragma once

/// Lets templates name what stands below client/assets, and loads the pictures that they name; once, when the program starts.
void KnowAssets();
