/*
 * Ties the developers' view of a match to the client's events. Creation subscribes to scene loads
 * and selections; the selection handlers only store a tile in GameManager::debugTile, and Update
 * reads it back on each frame, together with the settings that switch the texts on. So a selection
 * made while the tile text is off still counts once it is turned on.
 */
#include "client/diagnostics/console/DeveloperTools.h"

#include "client/assets/UIIconData.h"
#include "client/core/GameManager.h"
#include "client/core/events/InputEvents.h"
#include "client/core/settings/Config.h"
#include "client/diagnostics/console/DebugCanvas.h"
#include "client/diagnostics/console/DebugUtils.h"
#include "client/diagnostics/inspectors/MapTools.h"
#include "client/diagnostics/overlay/DebugOverlay.h"
#include "client/diagnostics/overlay/FPSOverlay.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/resources/ResourceManager.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/session/ClientBase.h"
#include "stage/core/Stage.h"
#include "stage/system/Chance.h"

namespace {

void ShowTestNotification()
{
    if (Chance::Below(2) == 0)
        NotificationManager::Notify("Test notification message...");
    else
        NotificationManager::Notify("Test notification message with longer text. This will hopefully row break.",
                                    "Entering Village!", UIIconData::Get().GetSprite("Resource"));
}

// The title is also the key by which a button is removed again, so each must be unique on the
// panel.
const std::pair<const char*, void (*)()> MATCH_BUTTONS[] = {
    {"Score", [] { Log::Verbose("Local player currently have : {0} Score", ResourceManager::LocalPlayerScore()); }},
    {"Currency", [] { Log::Verbose("Local player currently have : {0} currency", ResourceManager::LocalPlayerCurrency()); }},
    {"Test notification", &ShowTestNotification},
};

} // namespace

void DeveloperTools::OnCreated()
{
    fps = object.Add<FPSOverlay>();
    AddCommands();
    Stage::OnSceneLoaded.Add(*this, &DeveloperTools::OnSceneLoaded);
    InputEvents::OnTileSelected.Add(*this, &DeveloperTools::OnTileSelected);
    InputEvents::OnUnitSelected.Add(*this, &DeveloperTools::OnUnitSelected);
}

void DeveloperTools::OnSceneLoaded(const std::string& scene)
{
    if (MapRenderer* const map = MapRenderer::Current()) map->object.Add<MapTools>();
    // Match buttons exist in the level scene only. If the first scene is another one, RemoveButton
    // is called for titles that were never added.
    for (const auto& [title, press] : MATCH_BUTTONS)
        if (scene == GameManager::LEVEL_SCENE)
            DebugCanvas::AddButton(title, press);
        else
            DebugCanvas::RemoveButton(title);
}

void DeveloperTools::OnTileSelected(Tile* tile)
{
    // Deselecting sends null, which is ignored, so the last tile stays on show.
    if (tile) GameManager::debugTile = tile;
}

void DeveloperTools::OnUnitSelected(Unit* unit)
{
    if (unit) GameManager::debugTile = unit->GetTile();
}

void DeveloperTools::Update()
{
    const GameState* const match = GameManager::GetGameState();
    if (!match) return;
    const float half = static_cast<float>(DebugOverlay::Width() / 2), height = static_cast<float>(DebugOverlay::Height());
    float left = 0; // they stand side by side
    const auto beginColumn = [&] {
        // The first column starts at 0 and sets left to half, so the next starts there: on a width
        // of 1920, at 0 and 960. The tile text alone therefore takes the left half. The rectangle
        // is drawn relative to the new origin.
        DebugOverlay::SetOrigin(std::exchange(left, half), 0);
        DebugOverlay::DrawRect(0, 0, half, height, BLACK.WithAlpha(0.7f)); // or a bright tile swallows the letters
    };
    if (const int detail = Config::showClientState.IntValue(); detail > 0) {
        beginColumn();
        DebugUtils::LogState(match, GameManager::Client(), detail);
    }
    const Tile* const tile = GameManager::debugTile.Get();
    if (tile && Config::debugTileInfo.IntValue() > 0) {
        beginColumn();
        DebugUtils::LogTile(tile, match);
    }
    // The origin outlasts this call, so it goes back to the corner for whoever draws next.
    DebugOverlay::SetOrigin(0, 0);
}
