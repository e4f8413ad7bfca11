/*
 * Keeps all atlases in one map and brings their pages to the graphics card on demand. The sprite
 * lists are read from the .atlas files at the first use, so sprites can be found before their page
 * is there. Load has the page read on a worker and sent in bands, and SetPage then hands the
 * finished texture to the sprites. Loads that run side by side share the static state that limits
 * how long one frame is held up.
 */
#include "stage/draw/Atlas.h"

#include "base/Attempt.h"
#include "base/Clock.h"
#include "stage/core/Waits.h"
#include "stage/draw/PackedPage.h"
#include "stage/draw/Scenery.h"
#include "stage/draw/Texture.h"
#include "stage/system/Files.h"

static std::filesystem::path FileOf(std::string_view atlas, const char* extension)
{
    return AssetFolder() / "atlases" / (std::string(atlas) + extension);
}

/// What stands in the folder; read once.
Atlas::Atlases& Atlas::Known()
{
    static Atlases known = [] {
        Atlases atlases;
        for (const std::filesystem::path& file : ListFiles(AssetFolder() / "atlases", "*.atlas"))
            Attempt([&] {
                // An atlas enters the map only after its list has been read, so a file that throws
                // adds nothing.
                std::unique_ptr<Atlas> atlas(new Atlas(file.stem().string()));
                atlas->SetSprites(ReadAtlas(file));
                atlases.emplace(atlas->name, std::move(atlas));
            });
        return atlases;
    }();
    return known;
}

void Atlas::SetSprites(std::vector<Sprite> list)
{
    // byName refers to the names and sprites inside this deque, so nothing may be added or removed
    // afterwards. Of two sprites with the same name, emplace keeps the first.
    sprites.assign(std::make_move_iterator(list.begin()), std::make_move_iterator(list.end()));
    for (const Sprite& sprite : sprites) byName.emplace(sprite.name, &sprite);
}

void Atlas::SetPage(std::shared_ptr<Texture> page)
{
    texture = std::move(page);
    // Sprites hold a bare pointer, which the atlas keeps alive through texture. They get it before
    // OnLoaded is raised, so listeners find the atlas complete.
    for (Sprite& sprite : sprites) sprite.page = texture.get();
    Scenery::ChangeAll();
    OnLoaded.Raise();
}

Task<Atlas*> Atlas::Load(std::string name)
{
    const auto found = Known().find(name);
    if (found == Known().end()) {
        Journal::Error("There is no atlas {0}", name);
        co_return nullptr;
    }
    Atlas& atlas = *found->second;
    if (atlas.IsLoaded()) co_return &atlas;
    // A task that is done while the page is still missing has failed, so the next call tries
    // again.
    if (!atlas.loading || atlas.loading->IsDone()) atlas.loading = LoadPage(atlas); // once for all who come meanwhile
    Task<Atlas*> loading = *atlas.loading;
    co_return co_await loading;
}

/// Since the first page took something of this frame.
static bool IsFrameHeldTooLong()
{
    static int64_t frame = -1;
    static double since = 0;
    // The first call in a frame starts the clock. With a limit of 0.004, a first call at 10.000
    // and one at 10.003 answer false, one at 10.005 true.
    if (std::exchange(frame, Frame::Number()) != Frame::Number()) since = Clock::Seconds();
    return Clock::Seconds() - since >= Atlas::longestHold;
}

Task<Atlas*> Atlas::LoadPage(Atlas& atlas)
{
    try {
        // The path is put together before the worker starts, so the worker does not touch the
        // atlas.
        Task<PackedPage> reading = OnWorker([file = FileOf(atlas.name, ".page")] { return PackedPage::Read(file); });
        PackedPage page = co_await std::move(reading);
        // Shared by all loads: the first page in a frame may make room regardless of the time,
        // further ones only while the limit is not reached.
        static int64_t lastWithRoom = -1; // making room for a page may alone take longer than a frame
        while (lastWithRoom == Frame::Number() && IsFrameHeldTooLong()) co_await NextFrame();
        lastWithRoom = Frame::Number();
        PageUpload upload(std::move(page));
        // At least one band goes out between two waits, so even a limit of 0 lets the page get
        // done.
        while (upload.SendBand())
            if (IsFrameHeldTooLong()) co_await NextFrame();
        atlas.SetPage(upload.texture);
        co_return &atlas;
    } catch (const std::exception& exception) {
        // Whoever waits gets null instead of an exception.
        Journal::Error("Cannot load the atlas {0}: {1}", atlas.name, exception);
        co_return nullptr;
    }
}

const Sprite* Atlas::Find(std::string_view sprite) const
{
    const auto found = byName.find(sprite);
    return found == byName.end() ? nullptr : found->second;
}

const Sprite* Atlas::FindAnywhere(std::string_view sprite)
{
    // "Overlays/Sword" is cut at its first slash: only the atlas "Overlays" is searched, for
    // "Sword".
    const size_t slash = sprite.find('/');
    const std::string_view name = slash == sprite.npos ? sprite : sprite.substr(slash + 1);
    for (const auto& [key, atlas] : Known()) {
        if (slash != sprite.npos && key != sprite.substr(0, slash)) continue;
        if (const Sprite* const found = atlas->Find(name)) {
            // Raised at each such find until the page is there, so listeners must expect the same
            // atlas repeatedly.
            if (!atlas->IsLoaded()) OnWanted.Raise(key);
            return found;
        }
    }
    return nullptr;
}

std::vector<std::string_view> Atlas::AllSpriteNames()
{
    // The views point into the sprites. A name that two atlases share is listed twice.
    std::vector<std::string_view> names;
    for (const auto& [key, atlas] : Known())
        for (const Sprite& sprite : atlas->sprites) names.push_back(sprite.name);
    return names;
}

Atlas& Atlas::Add(std::string name, PackedAtlas packed)
{
    // The map copies the name as its key, which is why it can be moved into the atlas below.
    std::unique_ptr<Atlas>& atlas = Known()[name];
    if (atlas) throw std::invalid_argument("There is an atlas of that name already: " + name);
    atlas.reset(new Atlas(std::move(name)));
    atlas->SetSprites(std::move(packed.sprites));
    PageUpload upload{PackedPage(packed.page)};
    // Sends all bands without a pause, whatever longestHold says, so the atlas is loaded on
    // return.
    while (upload.SendBand()) {
    }
    atlas->SetPage(upload.texture);
    return *atlas;
}
