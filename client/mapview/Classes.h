#pragma once

/// Lets templates name what stands below client/mapview; once, when the program starts.
void KnowMapView();
/// The layers of the game, from the back to the front.
void SetLayers();
