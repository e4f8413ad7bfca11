/*
 * Makes the land under the camera heard. At most every half second the known tiles around the
 * camera vote, and the winning climate and skin choose a clip. Two voices take turns, so the old
 * land fades out on one while the new land fades in on the other. MapClimates has to fill
 * climateTribeMap first, or no climate but the sea finds a clip.
 */
#include "client/assets/audio/AudioManager.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "logic/data/GameLogicData.h"
#include "logic/data/QuennoriaDataManager.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "stage/core/Frame.h"
#include "stage/sound/Sound.h"
#include "stage/system/Chance.h"

#include <algorithm>
#include <array>

namespace {

constexpr int NO_CLIMATE = -1, SEA_CLIMATE = 0;

struct Land {
    int climate = NO_CLIMATE;
    SkinType skin = SkinType::Default;
    float votes = 0;
};

/// Each known tile around that place has a vote, water only half a one. Of those that are level, the first wins.
Land VoteForLand(GameState& state, const MapRenderer& map, WorldCoordinates center)
{
    const PlayerState* const viewer = Seam<IMatchView>::Get().LocalPlayer();
    constexpr int RADIUS = 2;
    std::array<Land, (2 * RADIUS + 1) * (2 * RADIUS + 1)> lands; // as many as there are voters
    const auto vote = [&lands](Land cast) {
        // Slots fill from the front, so the search ends at the slot of the same land or at the
        // first empty one. Radius 2 gives 25 slots, one for each tile of the square, so there is
        // always one to dereference.
        const auto isFree = [&](const Land& l) { return !l.votes || (l.climate == cast.climate && l.skin == cast.skin); };
        Land& land = *std::ranges::find_if(lands, isFree);
        cast.votes += land.votes;
        land = cast;
    };
    MapDataExtensions::AnyInArea(state.Map, center, RADIUS, true, [&](const TileData& tile) {
        const Tile* const view = map.GetTileInstance(tile.coordinates);
        if (viewer && !tile.GetExplored(viewer->Id)) return false;
        if (tile.IsWater())
            vote({SEA_CLIMATE, SkinType::Default, 0.5f});
        else if (view)
            vote({tile.climate, std::max(view->GetVisualSkinTypeForTile(), SkinType::Default), 1});
        return false;
    });
    // Three water tiles make 1.5 and lose to two tiles of one land with 2. If nobody voted, the
    // first slot is still a default Land, whose NO_CLIMATE leads to silence.
    return *std::ranges::max_element(lands, {}, &Land::votes);
}

} // namespace

void AudioManager::MapClimates()
{
    for (const MusicData::TribeAudio& land : musicData.NatureAudioClips) {
        const GameLogicData* const rules = QuennoriaDataManager::GetLatestGameLogicData();
        const TribeData* const tribe = rules ? rules->TryGetData(land.type) : nullptr;
        // Where several tribes share a climate, the last one listed gives it its sound.
        if (tribe && tribe->category != TribeData::CategoryEnum::Hidden) climateTribeMap[tribe->climate] = land.type;
    }
}

void AudioManager::UpdateAmbience()
{
    constexpr float SECONDS_BETWEEN_VOTES = 0.5f;
    ambienceUpdateDelay -= Frame::Step();
    if (ambienceUpdateDelay > 0 || !trackCameraMovement) return;
    const MapRenderer* const map = MapRenderer::Current();
    GameState* const state = Seam<IMatchView>::Get().State();
    if (!map || !state || !map->IsRendered()) return;
    // Set only once the map is ready; until then each frame tries again.
    ambienceUpdateDelay = SECONDS_BETWEEN_VOTES;
    const WorldCoordinates center = CameraController::Coordinates();
    if (center == WorldCoordinates::NULL_COORDINATES) return;
    const Land land = VoteForLand(*state, *map, center);
    SetAmbienceClimate(land.climate, land.skin);
}

void AudioManager::SetAmbienceClimate(int climate, SkinType skin)
{
    const Source* const fading = FindSource(fadeOutSource);
    // While the voice of the land before is still fading out, neither voice is free.
    // currentAmbienceClimate stays as it was, so a later vote asks again.
    if (climate == currentAmbienceClimate || (fading && fading->fade.IsRunning())) return;
    const auto tribe = climateTribeMap.find(climate);
    const Sound* const clip = climate == SEA_CLIMATE           ? musicData.WaterAmbience
                              : tribe != climateTribeMap.end() ? GetNatureTribeAudio(tribe->second, skin)
                                                               : nullptr;
    fadeOutSource = currentAmbienceSource;
    FadeAudioSource(fadeOutSource, 0, ambienceFadeOutTime, Ease::InSine, [this] { fadeOutSource = AudioSourceTypes::None; });

    const bool wasFirst = currentAmbienceSource == AudioSourceTypes::Ambience_1;
    currentAmbienceSource = wasFirst ? AudioSourceTypes::Ambience_2 : AudioSourceTypes::Ambience_1;
    // Stored even when there is no clip, so silence counts as reached and the next equal vote
    // returns early.
    currentAmbienceClimate = climate;
    Voice* const voice = GetAudioSource(currentAmbienceSource);
    if (!clip || !voice) return;
    voice->Stop();
    voice->sound = clip;
    // Starts somewhere within the clip, so that coming back to a land does not always sound the
    // same.
    voice->time = Chance::Between(0, clip->Length());
    voice->Play();
    FadeAudioSource(currentAmbienceSource, 1, ambienceFadeInTime, Ease::OutSine);
}
