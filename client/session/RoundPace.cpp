#include "client/core/GameManager.h"
#include "client/hud/HudScreen.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/popups/PopupManager.h"
#include "logic/engine/CommandBase.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "stage/core/Frame.h"

// How long the others take: once a round has lasted a while, what computer players do among themselves passes quickly.

/// A command or an action names somebody at this device, or a tile with their land or unit.
bool ClientActionManager::ConcernsPeopleHere(const Description& type, const void* record) const
{
    const auto isHere = [&](uint8_t id) { return GameState().TryGetPlayer(id) && session.IsPlayerLocal(id); };
    return std::ranges::any_of(type.fields(), [&](const FieldDescription& field) {
        const void* const value = field.In(record);
        if (&field.type() == &Describe<uint8_t>() && field.name.ends_with("Id"))
            return isHere(*static_cast<const uint8_t*>(value));
        if (&field.type() != &Describe<WorldCoordinates>()) return false;
        const TileData* const tile = MapDataExtensions::GetTile(GameState().Map, *static_cast<const WorldCoordinates*>(value));
        return tile && (isHere(tile->owner) || (tile->unit && isHere(tile->unit->owner)));
    });
}

void ClientActionManager::NoteForPace(const CommandBase& command)
{
    const PlayerState* const giver = GameState().TryGetPlayer(command.PlayerId);
    if (session.IsPlayerLocal(command.PlayerId)) roundBegan = Frame::Time();
    isAmongOthers = giver && giver->AutoPlay && !ConcernsPeopleHere(command.GetDescription(), &command);
}

float ClientActionManager::Pace() const
{
    constexpr float QUICK = 2.5f;
    constexpr double UNHURRIED_SECONDS = 3;
    const bool isQuick = isAmongOthers && processing && !isRecapping && !IsPausedOrPausing() && !isAborting &&
                         Frame::Time() >= roundBegan + UNHURRIED_SECONDS && !session.IsSpectating();
    // What a hand moves meanwhile has its own pace.
    const HudScreen* const hud = isQuick ? HudScreen::Current() : nullptr;
    return hud && hud->Showing() && !PopupManager::PopupShowing() ? QUICK : 1;
}
