#pragma once

#include "base/Task.h"
#include "client/assets/AtlasData.h"
#include "client/assets/SpriteAddress.h"
#include "logic/data/SkinData.h"
#include "logic/data/TribeData.h"
#include "stage/draw/Atlas.h"

#include <unordered_map>

/// An address, and its sprite if there is one.
struct FoundSprite {
    SpriteAddress address;
    const Sprite* sprite = nullptr;
};

/// Knows every picture of the game. Whoever draws says what is shown, and gets the picture of the right people:
///
///     SpriteAtlasManager& atlases = SpriteAtlasManager::Get();
///     const auto& found = atlases.DoSpriteLookup("House", tribe, skin, 5);        // loaded atlases only; quick enough for each frame
///     if (found.HasSprite()) picture.SetSprite(found.sprite);
///
/// A single picture by its address comes with its atlas: keep a SpriteHandle for it, or await LoadSprite. Atlases stay for the whole
/// run. What is not in the catalogue (AtlasData) does not exist; an atlas that is not in it is a mistake and throws.
class SpriteAtlasManager : public Owner {
public:
    /// The one for the whole game.
    static SpriteAtlasManager& Get();
    SpriteAtlasManager();
    ~SpriteAtlasManager() override { LetGo(); }

    /// How often a screen or a map tries again before it gives up.
    static constexpr int SPRITE_ATLAS_LOAD_RETRY_COUNT = 10;
    /// What the menus show.
    static const std::vector<std::string> MENU_ATLASES;

    // ---- What is shown

    struct SpriteLookupResult {
        const Sprite* sprite = nullptr;
        const Sprite* outlineSprite = nullptr; // a little larger, to lie below it
        bool HasSprite() const { return sprite; }
        bool HasOutline() const { return outlineSprite; }
    };
    /// The sprite for a people in its skin: the one that is made for both, else for the skin, for the tribe, or for everybody. With a
    /// level it is the highest that exists up to that one; throws when there is not even level 1. Answers are kept for the whole run,
    /// also that there is none, so the atlases have to be loaded before.
    const SpriteLookupResult& DoSpriteLookup(std::string_view baseName, TribeData::Type tribe, SkinType skin, int level = -1);
    /// How many of them were no repetitions.
    static int GetAtlasActualLookupCount() { return lookupCount; }

    // ---- By name, from loaded atlases

    /// The hint is the atlas in which it lies, if that is known. Null when there is none.
    const Sprite* GetSprite(std::string_view spriteName, std::string_view atlasHint = {}) const;
    /// Empty when no loaded atlas has it. Overlays are found only by their address.
    std::string_view GetAtlasNameForSprite(std::string_view spriteName) const;
    std::string_view GetAtlasNameForSprite(const Sprite& sprite) const { return GetAtlasNameForSprite(sprite.name); }
    int GetAtlasIndexForSprite(std::string_view spriteName) const; // -1 for none

    // ---- By address, which loads what is missing. All that is wanted together comes together.

    /// Null when there is none.
    Task<const Sprite*> LoadSprite(SpriteAddress address);
    /// The first of them that there is; else the first address without a sprite.
    Task<FoundSprite> LoadSprite(std::vector<SpriteAddress> alternatives);
    Task<std::vector<const Sprite*>> LoadSprites(std::vector<SpriteAddress> addresses);

    using SpriteCallback = std::function<void(const SpriteAddress& address, const Sprite* sprite)>;
    using SingleSpriteCallback = std::function<void(const Sprite& sprite)>;
    /// The same for those who do not wait themselves. Nobody is told anything after the owner has gone.
    static Task<> LoadSprite(Owner& owner, SpriteAddress address, SpriteCallback completion);
    static Task<> LoadSprite(Owner& owner, std::vector<SpriteAddress> alternatives, SpriteCallback completion);
    /// Not called when there is none.
    static Task<> LoadSprite(Owner& owner, std::vector<SpriteAddress> alternatives, SingleSpriteCallback completion);

    // ---- Atlases

    /// Null when that cannot be done.
    Task<Atlas*> LoadSpriteAtlas(std::string_view atlas);
    /// The page on which all its sprites lie; null when it cannot be loaded.
    Task<const Texture*> LoadSpriteAtlasTexture(std::string_view atlas);
    /// True when all are there, false when one cannot be loaded.
    Task<bool> PreloadSpriteAtlases(std::vector<std::string> atlases, int retryCount = 0);
    Task<bool> PreloadAllSpriteAtlases();

    static int GetSpriteAtlasIndex(std::string_view name); // -1 for none
    bool IsSpriteAtlasLoaded(int index) const { return GetAtlasFromIndex(index); }
    bool IsSpriteAtlasLoaded(std::string_view atlas) const;
    bool AreSpriteAtlasesLoaded(const std::vector<std::string>& atlases) const;
    Atlas* GetAtlasFromIndex(int index) const; // null when it is not loaded

private:
    struct LookupName {
        std::string_view baseName;
        TribeData::Type tribe;
        SkinType skin;
        int level;
        bool operator==(const LookupName&) const = default;
    };
    struct LookupHash {
        size_t operator()(const LookupName& name) const;
    };
    struct Lookup {
        std::string baseName; // to which its key points
        SpriteLookupResult result;
    };

    SpriteLookupResult FindStyled(const LookupName& name) const;
    std::string TrySolveSpriteNameForLevelSprites(const std::vector<std::string>& spriteNameVariants, int level) const;
    const Sprite* FindIndexed(std::string_view spriteName) const;
    Task<Atlas*> LoadKnownAtlas(int index);
    Task<bool> PreloadOnce(std::vector<std::string> atlases);
    void LoadWanted(const std::string& atlas);
    void CacheSpriteToAtlasLookup(int index);

    std::vector<Atlas*> loadedAtlases{AtlasData::raw.size()}; // in the order of the catalogue
    std::unordered_map<std::string_view, int> spriteToAtlasIndex;
    std::unordered_map<LookupName, std::unique_ptr<Lookup>, LookupHash> spriteLookupsCache;
    static inline int lookupCount = 0;
};
