#pragma once

struct GameSettings;

/// Those of somebody else's lobby, while the player looks at it. They stand in front of the GameManager's preliminary settings, which
/// come back as they were, and are never kept on the disk (client/core/app/GameManagerNextMatch.cpp).
namespace VisitedSettings {

void Begin(GameSettings ofLobby);
void End();
bool AreInForce();

} // namespace VisitedSettings
