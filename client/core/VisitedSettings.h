#pragma once

struct GameSettings;

/// Those of somebody else's lobby, while the player looks at it. They stand in front of the GameManager's preliminary settings, which
/// come back as they were (client/core/app/GameManagerNextMatch.cpp). Nothing of them is kept but the skins that the player chooses,
/// for every match online.
namespace VisitedSettings {

void Begin(GameSettings ofLobby);
void End();
bool AreInForce();

} // namespace VisitedSettings
