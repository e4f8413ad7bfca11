#pragma once

#include "base/Event.h"
#include "base/Task.h"
#include "stage/draw/PackAtlas.h"

#include <deque>
#include <limits>
#include <map>

/// Sprites that share one page. What there is, and how large, is known from the start; the page is loaded when somebody asks:
///
///     Atlas* const atlas = co_await Atlas::Load("Units");     // null when that cannot be done
///     picture.SetSprite(atlas->Find("Sword"));
///
/// Sprites may be shown before: they appear once the page is there. Atlases stay for the whole run.
class Atlas {
public:
    const std::string name;

    static Task<Atlas*> Load(std::string name);
    bool IsLoaded() const { return texture != nullptr; }

    /// Null when there is none; names count exactly.
    const Sprite* Find(std::string_view sprite) const;
    const std::deque<Sprite>& All() const { return sprites; }

    /// "Sword" or "Overlays/Sword"; when several atlases have one, the first by name. Tells OnWanted when its page is not loaded.
    static const Sprite* FindAnywhere(std::string_view sprite);
    static std::vector<std::string_view> AllSpriteNames();
    /// Somebody wants to show a sprite of an atlas that is not loaded.
    static inline Event<const std::string&> OnWanted;
    /// A page has come, and with it the pictures that were shown already.
    static inline Event<> OnLoaded;
    /// For how many seconds of one frame pages may hold it up. Without a limit they come soonest, but what moves stumbles.
    static inline double longestHold = std::numeric_limits<double>::infinity();

    /// An atlas that comes from no file.
    static Atlas& Add(std::string name, PackedAtlas packed);

private:
    explicit Atlas(std::string name) : name(std::move(name)) {}

    using Atlases = std::map<std::string, std::unique_ptr<Atlas>, std::less<>>;
    static Atlases& Known();
    static Task<Atlas*> LoadPage(Atlas& atlas);
    void SetSprites(std::vector<Sprite> list);
    void SetPage(std::shared_ptr<Texture> page);

    std::deque<Sprite> sprites;
    std::map<std::string_view, const Sprite*> byName;
    std::shared_ptr<Texture> texture;
    std::optional<Task<Atlas*>> loading;
};
