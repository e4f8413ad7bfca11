/*
 * ShowSprites draws a table of pictures with one row for each people, the tribes in the left half
 * and the skins in the right. Fill waits for the atlases, gets both lists from FindPeoples and
 * calls ShowPeople for each row. That looks up a fixed list of sprite names for the tribe and
 * skin, and Show makes an object for each sprite found.
 */
#include "base/EnumCache.h"
#include "client/assets/SpriteData.h"
#include "logic/data/GameLogicData.h"
#include "logic/data/RulesFolder.h"
#include "stage/canvas/text/Label.h"
#include "stage/core/Stage.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Picture.h"
#include "stage/draw/Screen.h"
#include "stage/system/Files.h"
#include "tools/gallery/Gallery.h"

namespace {

constexpr float ROW = 1, COLUMN = 0.655f, HALF = 9.5f;

struct People {
    TribeData::Type tribe;
    SkinType skin = SkinType::Default;
    std::string name;
};

/// All tribes, and all skins, each on the tribe that can wear it.
std::array<std::vector<People>, 2> FindPeoples()
{
    RulesFolder rules(AssetFolder() / "rules");
    QuennoriaDataManager::provider = &rules;
    std::vector<People> tribes, skins;
    for (const TribeData* const tribe : QuennoriaDataManager::GetLatestGameLogicData()->GetAllTribes()) {
        const std::string& name = EnumExtensions::GetName(tribe->type());
        tribes.push_back({tribe->type(), SkinType::Default, name});
        // A tribe with several skins gives several rows on the right, one without skins gives
        // none.
        for (const SkinType skin : tribe->skins)
            skins.push_back({tribe->type(), skin, EnumExtensions::GetName(skin) + "\n" + name});
    }
    return {tribes, skins};
}

void Show(const Sprite* sprite, Vec2 position, float scale, int order)
{
    Object& object = Object::Make("Picture");
    object.SetPosition(position);
    object.SetScale(scale);
    Picture& picture = object.Add<Picture>();
    picture.SetSprite(sprite);
    picture.SetOrder(order);
}

void ShowPeople(const People& people, Vec2 start)
{
    Object& name = Object::Make("Name");
    name.SetPosition(start);
    Label& label = name.Add<Label>();
    label.SetFontSize(17);
    label.SetText(people.name);

    struct {
        const char* base;
        float scale;
    } const shown[]{{SpriteData::TILE_FIELD, 0.65f},
                    {SpriteData::TILE_FOREST, 0.65f},
                    {SpriteData::TILE_MOUNTAIN, 0.65f},
                    {SpriteData::RESOURCE_FRUIT, 1},
                    {SpriteData::RESOURCE_GAME, 1},
                    {"House_1", 1.5f},
                    {"House_2", 1.5f},
                    {"House_3", 1.5f},
                    {"House_4", 1.5f},
                    {"House_5", 1.5f},
                    {"House_7", 1.5f},
                    {"Monument3", 0.9f},
                    {SpriteData::UNIT_HEADS, 1.8f}};
    Vec2 at = start + Vec2{0.85f, -0.2f};
    for (const auto& s : shown) {
        const auto& found = SpriteAtlasManager::Get().DoSpriteLookup(s.base, people.tribe, people.skin);
        // The outline gets the lower order, so it lies behind its sprite.
        if (found.HasOutline()) Show(found.outlineSprite, at, s.scale, 0);
        if (found.HasSprite()) Show(found.sprite, at, s.scale, 1);
        // Moves on even where nothing was found, so that a picture has the same column in all
        // rows.
        at.x += COLUMN;
    }
}

Task<> Fill()
{
    const bool isThere = co_await SpriteAtlasManager::Get().PreloadAllSpriteAtlases();
    if (!isThere) throw std::runtime_error("There are no pictures; build the target atlases");
    const auto peoples = FindPeoples();
    // Tribes start at x = -0.95 * 9.5 = -9.025 and skins at 0.05 * 9.5 = 0.475. Row 0 is at y =
    // 7.5 and row 15 at -7.5, which the camera's size of 8.1 still takes in.
    for (size_t half = 0; half < peoples.size(); ++half)
        for (size_t i = 0; i < peoples[half].size(); ++i) ShowPeople(peoples[half][i], {(half - 0.95f) * HALF, (7.5f - i) * ROW});
}

} // namespace

int ShowSprites(const Arguments& arguments)
{
    const Options options = Options::Parse(arguments);
    Screen::Open(options, "Quennoria: sprites");
    Camera& camera = Object::Make("Camera").Add<Camera>();
    camera.size = 8.1f;
    camera.background = {0.62f, 0.66f, 0.7f};
    Fill();
    const int exitCode = Stage::Run(options);
    Screen::Close();
    return exitCode;
}
