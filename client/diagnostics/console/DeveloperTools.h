#pragma once

#include "base/Event.h"
#include "stage/core/Kind.h"

class FPSOverlay;
class Tile;
class Unit;

/// What developers have beside the console: its commands for the whole client, the match and the selected tile told over the picture
/// (cl_state, debugTileInfo), and some buttons for matches. The boot makes one for those who ask for it; players have none.
class DeveloperTools final : public Kind<DeveloperTools> {
public:
    void OnCreated() override;
    void Update() override;

private:
    /// Commands.cpp
    void AddCommands();

    void OnSceneLoaded(const std::string& scene);
    void OnTileSelected(Tile* tile);
    void OnUnitSelected(Unit* unit);

    Ref<FPSOverlay> fps;
};
