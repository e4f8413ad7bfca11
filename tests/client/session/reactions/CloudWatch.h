/*
 * Reports what would tell a player something about a tile still under a cloud. Sounds and wanted
 * tiles arrive through events, while effects and the camera's own aims are found by Look, which
 * compares the present frame with the one it saw last. Places are judged in Check, which calls
 * onLeak for a hidden tile. The action handed to Before is shared by all of this: it decides
 * whether a blow is in sight and whether the camera may face the clouds.
 */
#pragma once

#include "client/assets/audio/AudioManager.h"
#include "client/assets/effects/Fire.h"
#include "client/assets/effects/Puff.h"
#include "client/assets/effects/Shine.h"
#include "client/assets/effects/Sparkles.h"
#include "client/assets/effects/WeaponGFX.h"
#include "client/core/events/CameraEvents.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/icons/UIWorldScoreBase.h"
#include "client/mapview/tiles/Tile.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/ui/kit/MapExtensions.h"
#include "client/ui/screens/UIManager.h"
#include "logic/rules/city/InfiltrateAction.h"
#include "logic/rules/unit/AttackAction.h"
#include "logic/rules/unit/FreezeUnitAction.h"

/// Holds every effect, number, sound and aim of the camera against the clouds. It is told each action before its reaction plays,
/// and looks after each frame.
class CloudWatch : public Owner {
public:
    /// Gets what was given away.
    explicit CloudWatch(std::function<void(const std::string&)> onLeak) : onLeak(std::move(onLeak))
    {
        hearing = AudioManager::OnEffectAsked.Add(*this, [this](SFXTypes sound, WorldCoordinates place) {
            // A blow with one end in sight may be heard at both: when a unit strikes out of a
            // cloud at a seen tile, the sound at its hidden origin is no leak. Sounds elsewhere
            // are checked even then.
            if (!IsBlowInSight() || std::ranges::count(EndsOfBlow(), place) == 0) Check(Format("The sound {0}", sound), place);
        });
        following = CameraEvents::OnTileWanted.Add(*this, [this](WorldCoordinates place) {
            // The focus reached so far is judged first. The flag set afterwards makes the next
            // look skip the focus that this request brings about.
            LookAtCamera();
            CheckAim(place);
            isRevealing = true; // where the camera has to be for that is its own affair
        });
    }

    int effects = 0, aims = 0; // that it has seen

    void Before(std::shared_ptr<const ActionBase> action)
    {
        Look(); // at what the last one has left in this frame
        // Set after Look, so that what is left over is judged by the action that was playing until
        // now.
        playing = std::move(action);
    }

    void Look()
    {
        if (!MapRenderer::Current()) return;
        LookAtCamera();
        // An effect is checked at the first look that finds it in use. Once a look finds it out of
        // use it leaves the set, so its next use is checked again.
        std::set<const Component*> now;
        for (const char* const holder : {"../Pool", "../World/Icons"})
            for (IPooledObject* const pooled : MapRenderer::Current()->object.Find(holder)->Below<IPooledObject>())
                if (const auto* const effect = dynamic_cast<Component*>(pooled); pooled->IsUsed) {
                    now.insert(effect);
                    if (!running.contains(effect)) CheckEffect(*effect);
                }
        running = std::move(now);
    }

private:
    template<class... T> static bool IsOneOf(const Component& effect) { return (... || dynamic_cast<const T*>(&effect)); }

    void LookAtCamera()
    {
        const Vec2 focus = CameraController::Instance()->LastCameraFocus();
        const WorldCoordinates middle = MapExtensions::ToWorldCoordinates(focus);
        const bool isNew = std::exchange(lastFocus, focus) != focus;
        const bool isOverMap = UIManager::Instance->CurrentScreen() != Screens::TechTree;
        // The exchange comes first, so each look that gets here clears the flag even if the focus
        // has not moved. Only a focus exactly on the position of a tile counts as an aim, which
        // leaves out points between tiles.
        if (!std::exchange(isRevealing, false) && isNew && isOverMap && focus == MapExtensions::ToPosition(middle))
            CheckAim(middle);
    }

    void CheckEffect(const Component& effect)
    {
        const std::string& name = effect.object.name;
        // Counts kinds that no branch below checks as well.
        ++effects;
        if (const auto* const gain = dynamic_cast<const UIWorldScoreBase*>(&effect)) {
            // A gain has two ends, and one that is not given as a place on the map has no tile to
            // check.
            for (const ResourceEventPositionData& end : {gain->Data()->from, gain->Data()->to})
                if (end.type == ResourceEventPositionData::PositionType::WorldCoordinate) Check(name, end.worldCoordinate);
        } else if (const auto* const number = dynamic_cast<const UIWorldIconBase*>(&effect))
            Check(name, number->Coordinates());
        else if (IsOneOf<WeaponGFX>(effect) && !IsBlowInSight())
            onLeak(Format("{0} strikes where nobody sees it", name));
        else if (IsOneOf<Puff, Shine, Sparkles, Fire>(effect) && name != "RainbowFire")
            Check(name, MapExtensions::ToWorldCoordinates(effect.object.WorldPosition()));
    }

    void CheckAim(WorldCoordinates place)
    {
        using enum ActionType;
        static const std::set<ActionType> MAY_LOOK_AT_CLOUDS{StartMatch, Meet};
        ++aims;
        // Until the first action is told, aims are counted but not checked.
        if (playing && !MAY_LOOK_AT_CLOUDS.contains(playing->GetActionType())) Check("The camera", place);
    }

    void Check(const std::string& what, WorldCoordinates place) const
    {
        // A place without a tile gives nothing away.
        if (const Tile* const tile = ReactionUtils::TileAt(place); tile && tile->IsHidden())
            onLeak(Format("{0} gives the cloud at {1} away", what, place));
    }

    template<class A> void AddEnds(std::vector<WorldCoordinates>& ends) const
    {
        if (const auto* const blow = dynamic_cast<const A*>(playing.get())) ends = {blow->Origin, blow->Target};
    }
    std::vector<WorldCoordinates> EndsOfBlow() const
    {
        std::vector<WorldCoordinates> ends;
        AddEnds<AttackAction>(ends);
        AddEnds<FreezeUnitAction>(ends);
        AddEnds<InfiltrateAction>(ends);
        return ends;
    }
    // Without a blow the list is empty and this is false, so a weapon effect that starts then is
    // reported.
    bool IsBlowInSight() const { return std::ranges::any_of(EndsOfBlow(), &ReactionUtils::SeenTile); }

    const std::function<void(const std::string&)> onLeak;
    std::shared_ptr<const ActionBase> playing;
    std::set<const Component*> running;
    Vec2 lastFocus;
    bool isRevealing = false;
    Subscription hearing, following;
};
