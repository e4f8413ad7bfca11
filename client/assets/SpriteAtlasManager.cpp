/*
 * Turns sprite names into pictures and loads the atlases that hold them. An atlas goes by its row
 * in AtlasData::raw, and the same number is its slot in loadedAtlases, null until it is loaded.
 * LoadKnownAtlas fills the slot and then enters the row's sprite names in spriteToAtlasIndex,
 * which the searches by name read. DoSpriteLookup rests on that index and keeps its answers, so a
 * call before the loading keeps a miss. The calls by address load first and then ask the atlas
 * itself, without the index.
 */
#include "client/assets/SpriteAtlasManager.h"

#include "base/EnumCache.h"
#include "base/Exceptions.h"
#include "base/Log.h"

const std::vector<std::string> SpriteAtlasManager::MENU_ATLASES{ResourceSpriteAtlas::TERRAIN_FEATURES,
                                                                ResourceSpriteAtlas::HEADS};

SpriteAtlasManager& SpriteAtlasManager::Get()
{
    static SpriteAtlasManager manager;
    return manager;
}

SpriteAtlasManager::SpriteAtlasManager() { Atlas::OnWanted.Add(*this, &SpriteAtlasManager::LoadWanted); }

void SpriteAtlasManager::LoadWanted(const std::string& atlas)
{
    // LoadSpriteAtlas throws for a name outside the catalogue, so the row is checked first. An
    // atlas from the other branch gets no slot here and no index entries.
    if (GetSpriteAtlasIndex(atlas) >= 0)
        LoadSpriteAtlas(atlas);
    else
        Atlas::Load(atlas); // of pictures that have no place in the catalogue
}

// ---- What is shown

size_t SpriteAtlasManager::LookupHash::operator()(const LookupName& name) const
{
    // Tribe starts at bit 40, skin at bit 16, level at the bottom. Level -1 becomes 0xFFFFFFFF and
    // runs over the skin's bits, which costs at most a collision, as operator== settles which key
    // is meant.
    const uint64_t style = uint64_t(uint32_t(name.tribe)) << 40 ^ uint64_t(uint32_t(name.skin)) << 16 ^ uint32_t(name.level);
    return std::hash<std::string_view>()(name.baseName) ^ style * 0x9E3779B97F4A7C15u;
}

const SpriteAtlasManager::SpriteLookupResult& SpriteAtlasManager::DoSpriteLookup(std::string_view baseName, TribeData::Type tribe,
                                                                                 SkinType skin, int level)
{
    LookupName name{baseName, tribe, skin, level};
    const auto known = spriteLookupsCache.find(name);
    if (known != spriteLookupsCache.end()) return known->second->result;
    // Counted before the search: a lookup that throws is not stored, so it counts again the next
    // time.
    ++lookupCount;
    auto lookup = std::make_unique<Lookup>(Lookup{std::string(baseName), FindStyled(name)});
    // The key must not point at the caller's text, which may be gone after the call. It points
    // into the Lookup instead, which lies on the heap and stays put when the map grows.
    name.baseName = lookup->baseName;
    return spriteLookupsCache.emplace(name, std::move(lookup)).first->second->result;
}

SpriteAtlasManager::SpriteLookupResult SpriteAtlasManager::FindStyled(const LookupName& name) const
{
    const std::string skin = name.skin == SkinType::Default ? "" : EnumExtensions::GetName(name.skin);
    const std::string tribe = name.tribe == TribeData::Type::None ? "" : EnumExtensions::GetName(name.tribe);
    const std::string base = std::string(name.baseName) + (name.level < 0 ? "" : "_{0}");
    // From the most special to the plainest; the first hit wins. With a level, "House" gives
    // "House_{0}_Revivu_Skeleton", "House_{0}_Skeleton", "House_{0}_Revivu" and "House_{0}". A
    // missing tribe or skin leaves its underscore behind, so such a name normally matches only at
    // a plainer step.
    std::vector<std::string> candidates{base + '_' + tribe + '_' + skin, base + '_' + skin, base + '_' + tribe, base};
    if (name.level >= 0) {
        const std::string solved = TrySolveSpriteNameForLevelSprites(candidates, name.level);
        if (solved.empty())
            throw std::runtime_error(Format("Failed to solve for spriteName: '{0}' with level: {1}", name.baseName, name.level));
        candidates = {solved};
    }
    for (const std::string& candidate : candidates)
        if (const Sprite* const sprite = FindIndexed(candidate)) return {sprite, FindIndexed(candidate + "_Outline")};
    return {};
}

/// The first variant that has a level 1, in its highest level up to the wanted one. Empty when none has.
std::string SpriteAtlasManager::TrySolveSpriteNameForLevelSprites(const std::vector<std::string>& spriteNameVariants,
                                                                  int level) const
{
    constexpr int MOST_TRIES = 255;
    // The variant is chosen before the level: if the skin's pictures end at level 2 and level 5 is
    // wanted, the skin's level 2 is taken even when the plain variant has a level 5.
    for (const std::string& variant : spriteNameVariants) {
        const std::string lowest = Format(variant, 1);
        if (GetAtlasIndexForSprite(lowest) < 0) continue;
        // Level 5 tries 5, 4, 3 and 2, then settles for 1. Level 0 tries 0 and steps up to 1.
        // Level 300 tries 300 down to 46 and then falls to 1.
        for (int tries = 0; level != 1 && tries < MOST_TRIES; ++tries) {
            if (const std::string name = Format(variant, level); GetAtlasIndexForSprite(name) >= 0) return name;
            level > 1 ? --level : ++level;
        }
        return lowest;
    }
    return {};
}

// ---- By name, from loaded atlases

const Sprite* SpriteAtlasManager::FindIndexed(std::string_view spriteName) const
{
    // A miss is silent here, unlike in GetSprite, because FindStyled expects most of its
    // candidates to fail.
    const Atlas* const atlas = GetAtlasFromIndex(GetAtlasIndexForSprite(spriteName));
    return atlas ? atlas->Find(spriteName) : nullptr;
}

const Sprite* SpriteAtlasManager::GetSprite(std::string_view spriteName, std::string_view atlasHint) const
{
    const int hinted = GetSpriteAtlasIndex(atlasHint);
    // A hint from the catalogue is final: if that atlas is not loaded, the index is not asked.
    // Overlays, which the index leaves out, can be had by name only with a hint.
    const Atlas* const atlas = GetAtlasFromIndex(hinted >= 0 ? hinted : GetAtlasIndexForSprite(spriteName));
    if (atlas) return atlas->Find(spriteName);
    Log::Error("Failed to GetSprite() for spriteName '{0}', with atlasHint '{1}'", spriteName, atlasHint);
    return nullptr;
}

int SpriteAtlasManager::GetAtlasIndexForSprite(std::string_view spriteName) const
{
    const auto found = spriteToAtlasIndex.find(spriteName);
    return found == spriteToAtlasIndex.end() ? -1 : found->second;
}

std::string_view SpriteAtlasManager::GetAtlasNameForSprite(std::string_view spriteName) const
{
    const int index = GetAtlasIndexForSprite(spriteName);
    if (index >= 0) return AtlasData::raw[index].front();
    Log::Warning("Failed to find atlas for sprite '{0}'", spriteName);
    return {};
}

void SpriteAtlasManager::CacheSpriteToAtlasLookup(int index)
{
    const std::vector<std::string_view>& row = AtlasData::raw[index];
    if (row.front() == ResourceSpriteAtlas::OVERLAYS) return;
    int collisions = 0;
    // Column 0 is the atlas's own name. For a sprite name in two atlases the one loaded first
    // keeps it, so the winner depends on the order of loading.
    for (size_t i = 1; i < row.size(); ++i) {
        const int first = spriteToAtlasIndex.emplace(row[i], index).first->second;
        if (first == index) continue;
        Log::Warning("Duplicated sprite name found: {0}, in atlases '{1}' and: {2}", row[i], AtlasData::raw[first].front(),
                     row.front());
        ++collisions;
    }
    if (collisions) Log::Warning("Number of texture collisions: {0}", collisions);
}

// ---- By address

Task<const Sprite*> SpriteAtlasManager::LoadSprite(SpriteAddress address)
{
    const Atlas* const atlas = co_await LoadSpriteAtlas(address.atlas);
    co_return atlas ? atlas->Find(address.sprite) : nullptr;
}

Task<std::vector<const Sprite*>> SpriteAtlasManager::LoadSprites(std::vector<SpriteAddress> addresses)
{
    std::vector<Task<const Sprite*>> loading;
    // All the tasks are made before the first is awaited; the results keep the order of the
    // addresses.
    for (const SpriteAddress& address : addresses) loading.push_back(LoadSprite(address));
    std::vector<const Sprite*> sprites;
    for (const Task<const Sprite*>& one : loading) sprites.push_back(co_await one);
    co_return sprites;
}

Task<FoundSprite> SpriteAtlasManager::LoadSprite(std::vector<SpriteAddress> alternatives)
{
    // Asks for the atlases of all alternatives, even when the first one has its sprite.
    const std::vector<const Sprite*> sprites = co_await LoadSprites(alternatives);
    const auto first = std::find_if(sprites.begin(), sprites.end(), [](const Sprite* sprite) { return sprite; });
    const size_t place = first == sprites.end() ? 0 : first - sprites.begin();
    FoundSprite found;
    if (!sprites.empty()) found = {alternatives[place], sprites[place]};
    co_return found;
}

Task<> SpriteAtlasManager::LoadSprite(Owner&, SpriteAddress address, SpriteCallback completion)
{
    const Sprite* const sprite = co_await Get().LoadSprite(address);
    completion(address, sprite);
}

Task<> SpriteAtlasManager::LoadSprite(Owner&, std::vector<SpriteAddress> alternatives, SpriteCallback completion)
{
    const FoundSprite found = co_await Get().LoadSprite(std::move(alternatives));
    completion(found.address, found.sprite);
}

Task<> SpriteAtlasManager::LoadSprite(Owner&, std::vector<SpriteAddress> alternatives, SingleSpriteCallback completion)
{
    const FoundSprite found = co_await Get().LoadSprite(std::move(alternatives));
    // Silent on a miss, so the caller needs a picture of its own for that case.
    if (found.sprite) completion(*found.sprite);
}

// ---- Atlases

Task<Atlas*> SpriteAtlasManager::LoadSpriteAtlas(std::string_view atlas)
{
    // Not a coroutine: an unknown name throws at the call itself, and only the index goes on, so
    // the text behind the view need not outlive the call.
    const int index = GetSpriteAtlasIndex(atlas);
    if (index < 0) throw DerevuvoException("Atlas does not exist with name " + std::string(atlas));
    return LoadKnownAtlas(index);
}

Task<Atlas*> SpriteAtlasManager::LoadKnownAtlas(int index)
{
    if (!loadedAtlases[index]) {
        const std::string name(AtlasData::raw[index].front());
        // Others may ask for the same atlas during this wait, hence the second look at the slot
        // below: only the first to return fills it and enters the names. A failure leaves the slot
        // null, so the next call tries again.
        Atlas* const atlas = co_await Atlas::Load(name);
        if (!atlas)
            Log::Error("Failed to load atlas {0} using addressables", name);
        else if (!loadedAtlases[index]) {
            loadedAtlases[index] = atlas;
            CacheSpriteToAtlasLookup(index);
        }
    }
    co_return loadedAtlases[index];
}

Task<const Texture*> SpriteAtlasManager::LoadSpriteAtlasTexture(std::string_view atlas)
{
    const Atlas* const loaded = co_await LoadSpriteAtlas(atlas);
    co_return loaded ? loaded->All().front().page : nullptr;
}

Task<bool> SpriteAtlasManager::PreloadSpriteAtlases(std::vector<std::string> atlases, int retryCount)
{
    // The count is of repetitions: 0 means one try, 10 up to eleven. Atlases that arrived in an
    // earlier round are already in their slots, so a new round asks only for the rest.
    for (;; --retryCount) {
        const bool isThere = co_await PreloadOnce(atlases);
        if (isThere || retryCount <= 0) co_return isThere;
    }
}

Task<bool> SpriteAtlasManager::PreloadOnce(std::vector<std::string> atlases)
{
    std::vector<Task<Atlas*>> loading;
    for (const std::string& atlas : atlases) loading.push_back(LoadSpriteAtlas(atlas));
    for (const Task<Atlas*>& one : loading) {
        const bool isLoaded = co_await one;
        if (!isLoaded) co_return false;
    }
    co_return true;
}

Task<bool> SpriteAtlasManager::PreloadAllSpriteAtlases()
{
    std::vector<std::string> all;
    for (const std::vector<std::string_view>& row : AtlasData::raw) all.emplace_back(row.front());
    return PreloadSpriteAtlases(std::move(all));
}

int SpriteAtlasManager::GetSpriteAtlasIndex(std::string_view name)
{
    const auto& rows = AtlasData::raw;
    const auto row = std::find_if(rows.begin(), rows.end(), [&](const auto& one) { return one.front() == name; });
    return row == rows.end() ? -1 : int(row - rows.begin());
}

bool SpriteAtlasManager::IsSpriteAtlasLoaded(std::string_view atlas) const
{
    const int index = GetSpriteAtlasIndex(atlas);
    if (index < 0) throw DerevuvoException("Atlas name does not exist: " + std::string(atlas));
    return IsSpriteAtlasLoaded(index);
}

bool SpriteAtlasManager::AreSpriteAtlasesLoaded(const std::vector<std::string>& atlases) const
{
    // True for an empty list. Stops at the first atlas that is not loaded, so an unknown name
    // after it does not throw.
    return std::all_of(atlases.begin(), atlases.end(), [&](const std::string& atlas) { return IsSpriteAtlasLoaded(atlas); });
}

Atlas* SpriteAtlasManager::GetAtlasFromIndex(int index) const
{
    // Takes the -1 of the index searches, so callers can pass their result on unchecked.
    return index >= 0 && index < int(loadedAtlases.size()) ? loadedAtlases[index] : nullptr;
}
