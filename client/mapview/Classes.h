#pragma once

/// Lets templates name what stands below client/mapview; once, when the program starts.
void KnowMapView();
/// The same for everything that the level is made of, here and in the rooms below, with its layers. Tests may say it again.
void KnowLevel();
/// The layers of the game, from the back to the front.
void SetLayers();
