#include "client/assets/LevelManager.h"

#include "base/Log.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "stage/core/Frame.h"

void LevelManager::OnStarted()
{
    if (instance) return; // the first one stays, and has told it
    instance = this;
    Log::Info("[LevelManager] Start");
    Seam<IMatchView>::Get().LevelLoaded();
}

void LevelManager::Update()
{
    constexpr int FRAMES_BETWEEN_CHECKS = 30; // what the server said last is looked through each time
    if (Frame::Number() % FRAMES_BETWEEN_CHECKS == 0) Seam<IMatchView>::Get().EnsureGameStateSynced();
}

Task<> LevelManager::PreloadAtlases()
{
    constexpr int RETRIES = SpriteAtlasManager::SPRITE_ATLAS_LOAD_RETRY_COUNT;
    const std::vector<std::string> atlases{ResourceSpriteAtlas::TERRAIN_BUILDINGS, ResourceSpriteAtlas::TERRAIN_FEATURES,
                                           ResourceSpriteAtlas::UNITS, ResourceSpriteAtlas::OVERLAYS};
    const bool isThere = co_await SpriteAtlasManager::Get().PreloadSpriteAtlases(atlases, RETRIES);
    if (!isThere) {
        std::string names;
        for (const std::string& atlas : atlases) names += (names.empty() ? "" : ", ") + atlas;
        throw std::runtime_error("Failed to load atlases used in game " + names);
    }
    // Ships of older matches. They have to be there before the first one is drawn, for a miss is remembered.
    const std::vector<std::string> uncommon{ResourceSpriteAtlas::UNITS_UNCOMMON};
    co_await SpriteAtlasManager::Get().PreloadSpriteAtlases(uncommon, RETRIES);
}
