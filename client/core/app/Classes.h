#pragma once

/// Lets templates name every class of the client, in all its rooms, and sets the layers. The game, the gallery and the tests call
/// this one; a new room adds its own Know…() to it. It may be said again.
void KnowClient();
