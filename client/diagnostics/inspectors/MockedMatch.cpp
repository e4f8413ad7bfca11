/*
 * Creates a local match from seed, mapSize and opponents and hands it to the client in two steps:
 * GameManager::mockedGameState gets a pointer to it, then the IMatchView seam is plugged with this
 * object. State, LocalPlayer and IsViewing ask GameManager and do not read match themselves.
 * OnDestroyed undoes both steps, since the pointer leads into this object's own member.
 */
#include "client/diagnostics/inspectors/MockedMatch.h"

#include "base/SubtractiveRandom.h"
#include "client/assets/LevelManager.h"
#include "client/core/GameManager.h"
#include "client/diagnostics/inspectors/MapTools.h"
#include "client/mapview/CameraController.h"
#include "client/session/ClientBase.h"
#include "client/ui/kit/MapExtensions.h"
#include "logic/engine/ActionManager.h"
#include "logic/match/GameStateUtils.h"
#include "logic/match/StartMatchCommand.h"

GameState* MockedMatch::State() { return GameManager::GetGameState(); }
PlayerState* MockedMatch::LocalPlayer() { return GameManager::LocalPlayer(); }
bool MockedMatch::IsViewing(uint8_t playerId) { return GameManager::IsPlayerViewing(playerId); }

void MockedMatch::OnCreated()
{
    SubtractiveRandom random(seed);
    GameSettings settings;
    settings.SetBaseGameMode(GameMode::Glory);
    settings.mapPreset = MapPreset::Lakes;
    settings.mapSize = mapSize;
    settings.opponentCount = opponents;
    PlayerState person;
    person.Id = ClientBase::LOCAL_PLAYER_ID;
    person.UserName = "Ada";
    person.AccountId = Guid();
    person.tribe = TribeData::Type::Ovaro;
    person.hasChosenTribe = true;
    match = GameStateUtils::CreateLocalGame(VersionManager::GAME_VERSION, settings, std::move(person), &random);
    // A failed start is logged and no more: the match is still handed over below, in the state the
    // command left it.
    std::string error;
    if (!ActionManager(*match).ExecuteCommand(std::make_shared<StartMatchCommand>(ClientBase::LOCAL_PLAYER_ID), error))
        Log::Error("{0}", error);
    GameManager::mockedGameState = &*match;
    plug = Seam<IMatchView>::Plug(*this);
}

void MockedMatch::OnDestroyed()
{
    plug.End();
    // Another MockedMatch may have put its own state there since, and that one has to stay.
    if (match && GameManager::mockedGameState == &*match) GameManager::mockedGameState = nullptr;
}

Task<> MockedMatch::ShowMap()
{
    co_await LevelManager::PreloadAtlases();
    MapTools::ShowNewMap();
    CameraController& camera = *CameraController::Instance();
    camera.SetCameraZoom(0.2f);
    camera.CenterOnPosition(MapExtensions::ToPosition(GameManager::LocalPlayer()->startTile), 0, {}, true);
}
