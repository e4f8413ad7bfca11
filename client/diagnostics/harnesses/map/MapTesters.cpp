/*
 * Gives developers buttons that play effects on one tile or take away its owner or ruling city,
 * and a switch that logs the tribes' languages. Each tile button finds its tile anew through
 * GetTile when pressed, so it follows the current match, map and coordinates. Effects touch only
 * what is shown, while the removals go through Change, which alters the data of a mocked match and
 * then refreshes the map.
 */
#include "client/diagnostics/harnesses/map/MapTesters.h"

#include "client/core/GameManager.h"
#include "client/diagnostics/harnesses/PanelButton.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/icons/WorldIconContainer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/session/reactions/ReactionUtils.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"

namespace {

// UNTIL_STOPPED is handed over in place of a duration.
constexpr float SECONDS = 1, SWAY_DELAY = 0.2f, UNTIL_STOPPED = -1;

/// Of the match that is tried out.
void Change(Tile& tile, void (*change)(TileData&))
{
    // Checked before the tile is looked up: in a match that is really played nothing changes, and
    // the button's callback throws.
    if (!GameManager::mockedGameState) throw std::logic_error("This match is played, so nobody may change its tiles");
    change(*MapDataExtensions::GetTile(GameManager::mockedGameState->Map, tile.Coordinates()));
    // The view does not learn of the new data by itself here; without this it would go on showing
    // the old owner.
    MapRenderer::Current()->Refresh(false);
}

} // namespace

void TileTester::OnCreated()
{
    static constexpr std::pair<const char*, void (TileTester::*)()> BUTTONS[] = {
        {"Puff", &TileTester::SpawnPuff},
        {"Dark puff", &TileTester::SpawnDarkPuff},
        {"Explosion", &TileTester::SpawnExplosion},
        {"Shine", &TileTester::SpawnShine},
        {"Sparkles", &TileTester::SpawnSparkles},
        {"Embers", &TileTester::SpawnEmbers},
        {"Fire", &TileTester::SpawnFire},
        {"Rainbow fire", &TileTester::SpawnRainbowFire},
        {"Sway", &TileTester::Sway},
        {"Stomp", &TileTester::Stomp},
        {"Electrical stomp", &TileTester::ElectricalStomp},
        {"World damage", &TileTester::SpawnWorldDamage},
        {"Remove owner", &TileTester::RemoveOwner},
        {"Remove ruling city", &TileTester::RemoveRulingCity},
    };
    // The pointer to the method is copied into the callback, which outlives this loop.
    for (const auto& [title, press] : BUTTONS)
        PanelButton::Add(object, title, [this, press = press] {
            // The methods below dereference GetTile() unchecked and rely on this test. Whoever
            // calls them in another way must make sure of a tile first.
            if (GetTile()) (this->*press)();
        });
}

Tile* TileTester::GetTile() const
{
    const GameState* const state = GameManager::GetGameState();
    const MapRenderer* const map = MapRenderer::Current();
    const bool isChosen = coordinates != WorldCoordinates::NULL_COORDINATES;
    // Coordinates left at NULL_COORDINATES mean the first player's start tile. Null comes back
    // while there is no match or no map, as in a menu.
    return state && map ? map->GetTileInstance(isChosen ? coordinates : state->PlayerStates.at(0).startTile) : nullptr;
}

void TileTester::SpawnPuff() { GetTile()->SpawnPuff(); }
void TileTester::SpawnDarkPuff() { GetTile()->SpawnDarkPuff(); }
void TileTester::SpawnExplosion() { GetTile()->SpawnExplosion(); }
void TileTester::SpawnShine() { GetTile()->SpawnShine(SECONDS); }
void TileTester::SpawnSparkles() { GetTile()->SpawnSparkles(SECONDS); }
void TileTester::SpawnEmbers() { GetTile()->SpawnEmbers(SECONDS); }
void TileTester::SpawnFire() { GetTile()->SpawnFire(UNTIL_STOPPED); }
void TileTester::SpawnRainbowFire() { GetTile()->SpawnRainbowFire(); }
void TileTester::Sway() { GetTile()->Sway(SWAY_DELAY); }
void TileTester::Stomp() { ReactionUtils::RegularStompDamageAnimation(*GetTile()); }
void TileTester::ElectricalStomp() { ReactionUtils::ElectricStompDamageAnimation(*GetTile()); }
void TileTester::SpawnWorldDamage() { WorldIconContainer::SpawnWorldEdgeDamage(GetTile()->Coordinates()); }

void TileTester::RemoveOwner()
{
    // The change has to be a lambda without captures, since Change takes a plain function pointer.
    Change(*GetTile(), [](TileData& tile) { tile.owner = PlayerState::NO_PLAYER_ID; });
}

void TileTester::RemoveRulingCity()
{
    Change(*GetTile(), [](TileData& tile) { tile.rulingCityCoordinates = WorldCoordinates::NULL_COORDINATES; });
}

// ---- Names of cities

void GenericTester::OnCreated()
{
    PanelButton::Add(object, "City names", [this] { testCityNames = !testCityNames; });
}

void GenericTester::Update()
{
    // Looks for the match only while switched on. It then writes one line for each tribe on every
    // update, until the button is pressed again.
    const GameState* const state = testCityNames ? GameManager::GetGameState() : nullptr;
    if (!state) return;
    for (const auto& [type, tribe] : state->GetGameLogicData().AllTribeData())
        Log::Verbose("Testing city names for : {0} :: Language: {1}", type, tribe.language);
}
