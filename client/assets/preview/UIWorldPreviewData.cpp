/*
 * Turns a drawing made of words into tile data and answers questions about it. Read passes the
 * rows to ReadRows, which counts them around the middle and lets ReadTile take each word apart;
 * towns go into a list of their own instead of into the tile. Get does this once for the game's
 * own drawing, and TryGetData then searches it tile by tile.
 */
#include "client/assets/preview/UIWorldPreviewData.h"

#include "base/Format.h"
#include "base/Text.h"
#include "stage/core/Template.h"

#include <algorithm>

namespace {

// Ignores case. None stands for an unknown name and for the word "none" alike, and ReadTile
// refuses a word that yields nothing else.
template<class E> E FindNamed(std::string_view name)
{
    for (const EnumNames::Entry& entry : NamesOf<E>().Entries())
        if (EqualIgnoringAsciiCase(entry.name, name)) return static_cast<E>(entry.value);
    return E::None;
}

/// Like f/fruit+archer. A town, like f/city4, is added to the list.
UITileData ReadTile(const std::string& word, WorldCoordinates position, std::vector<UICityPosition>* towns)
{
    using Terrain = TerrainData::Type;
    static const SmallMap<std::string, Terrain> TERRAINS{{"f", Terrain::Field}, {"t", Terrain::Forest}, {"m", Terrain::Mountain},
                                                         {"i", Terrain::Ice},   {"w", Terrain::Water},  {"o", Terrain::Ocean}};
    const auto demand = [&](bool holds) {
        if (!holds) throw std::invalid_argument(Format("A preview has no use for '{0}' at {1}", word, position));
    };
    // "f/fruit+archer" is first split into "f/fruit" and "archer", then the first part into "f"
    // and "fruit".
    const std::vector<std::string> sides = Split(word, '+'), ground = Split(sides.front(), '/');
    const Terrain* const terrain = TERRAINS.Find(ground.front());
    // Must come before the terrain is dereferenced, which is null for an unknown letter.
    demand(terrain && sides.size() <= 2 && ground.size() <= 2);
    UITileData tile{position, *terrain};
    if (sides.size() == 2) {
        tile.unitType = FindNamed<UnitData::Type>(sides[1]);
        demand(tile.unitType != UnitData::Type::None);
    }
    if (ground.size() < 2) return tile;
    const std::string& thing = ground[1];
    if (thing.starts_with("city")) {
        // Exactly one digit from 1 to 9: "city4" gives level 4, while "city0" and "city10" are
        // refused. Without a list of towns every city is refused, which holds for the tile beyond
        // the drawing and for the tribes' rows.
        demand(towns && thing.size() == 5 && thing[4] >= '1' && thing[4] <= '9');
        towns->push_back({position, thing[4] - '0'});
        return tile;
    }
    // One word is looked up among both resources and improvements, and a hit in either is enough.
    tile.resourceType = FindNamed<ResourceData::Type>(thing);
    tile.improvementType = FindNamed<ImprovementData::Type>(thing);
    demand(tile.resourceType != ResourceData::Type::None || tile.improvementType != ImprovementData::Type::None);
    return tile;
}

std::vector<UITileData> ReadRows(const std::vector<std::string>& rows, std::vector<UICityPosition>* towns)
{
    std::vector<UITileData> tiles;
    // Of 5 rows the first gets y 2 and the last y -2. No rows at all give an empty list and no
    // exception.
    int y = int(rows.size()) / 2;
    for (const std::string& row : rows) {
        std::vector<std::string> words = Split(row, ' ');
        // Several spaces in a row leave empty words behind; without them columns can be aligned by
        // eye.
        std::erase(words, "");
        if (rows.size() % 2 == 0 || words.size() % 2 == 0)
            throw std::invalid_argument(Format("A preview needs an odd number of rows and of columns: '{0}'", row));
        // Each row is centred by its own number of words, so 5 words run from x -2 to 2 and rows
        // may differ in length.
        int x = -int(words.size() / 2);
        for (const std::string& word : words) {
            // A dot makes no tile but still takes up its column, so lookups there fall back to the
            // common tile or the default.
            if (word != ".") tiles.push_back(ReadTile(word, {x, y}, towns));
            ++x;
        }
        --y;
    }
    return tiles;
}

const UITileData* FindTileAt(const std::vector<UITileData>& tiles, WorldCoordinates position)
{
    const auto found = std::ranges::find(tiles, position, &UITileData::Position);
    return found == tiles.end() ? nullptr : &*found;
}

} // namespace

bool UITileData::HasEffect(TileData::EffectType effect) const
{
    return std::ranges::find(tileEffects, effect) != tileEffects.end();
}

UIWorldPreviewData UIWorldPreviewData::Read(const Drawing& drawing)
{
    UIWorldPreviewData data;
    data.DefaultData = ReadTile(drawing.beyond, {0, 0}, nullptr);
    data.DefaultDataList = ReadRows(drawing.rows, &data.CityPositions);
    for (const auto& [tribe, rows] : drawing.tribes) data.PreviewOverrides.push_back({tribe, ReadRows(rows, nullptr)});
    return data;
}

const UIWorldPreviewData& UIWorldPreviewData::Get()
{
    // Read on the first call and kept until the program ends, so pointers into it stay valid. If
    // reading throws, the next call tries again.
    static const UIWorldPreviewData data = Read(ReadData<Drawing>("WorldPreview"));
    return data;
}

const UITileData* UIWorldPreviewData::TryGetData(WorldCoordinates position, TribeData::Type tribe) const
{
    const auto own = std::ranges::find(PreviewOverrides, tribe, &PreviewData::tribeType);
    // A tribe's tile replaces the common one as a whole: if it names only a terrain, the common
    // resource or unit does not shine through.
    const UITileData* const tile = own == PreviewOverrides.end() ? nullptr : FindTileAt(own->TileDataList, position);
    return tile ? tile : FindTileAt(DefaultDataList, position);
}

// The pointers lead into this object and hold only until PreviewOverrides changes.
std::vector<std::vector<UITileData>*> UIWorldPreviewData::AllLists()
{
    std::vector<std::vector<UITileData>*> lists{&DefaultDataList};
    for (PreviewData& own : PreviewOverrides) lists.push_back(&own.TileDataList);
    return lists;
}

void UIWorldPreviewData::Sort()
{
    // By x, then by y. The sort is stable because FindTileAt takes the first match, so among tiles
    // at one place the same one keeps winning.
    for (std::vector<UITileData>* const list : AllLists())
        std::ranges::stable_sort(*list, {}, [](const UITileData& tile) { return std::pair(tile.Position.x, tile.Position.y); });
}

void UIWorldPreviewData::ApplyOffset()
{
    // The row before the move decides: with offset (1, 0), a tile at (2, 1) stays there, while one
    // at (2, 0) goes to (3, 0).
    for (std::vector<UITileData>* const list : AllLists())
        for (UITileData& tile : *list)
            tile.Position = {tile.Position.x + offset.x - (tile.Position.y % 2 == 1), tile.Position.y + offset.y};
}
