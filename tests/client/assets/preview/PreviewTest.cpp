/*
 * Tests the small world preview: how its grid of tiles follows the size of its box, how tiles are
 * reused, and what the data for a tribe puts on them. The fixture loads the real rules and makes
 * the preview from its template; SetPreview then chooses tribe and look, and Resize lets two
 * frames pass after a new size. The last test needs no stage and works on text given in place.
 */
#include "client/assets/preview/UIWorldPreview.h"
#include "logic/data/GameLogicData.h"
#include "tests/client/mapview/MapTest.h"

#include <set>

namespace preview_test {

using Tribe = TribeData::Type;
using Terrain = TerrainData::Type;

class Preview : public MapTest {
protected:
    // The folder is set before Install, which reads from it. The member rules calls this and
    // stands before preview, so the rules are in place when the template is made.
    static const GameLogicData& RealRules()
    {
        SmallWorld::folder = "assets/rules";
        return SmallWorld::Install();
    }
    const TribeData* Of(Tribe tribe) const { return rules.TryGetData(tribe); }
    size_t CountObjects() const { return preview.object.Below<Box>(Hidden::Include).size(); }
    void Resize(Vec2 size)
    {
        preview.object.Get<Box>()->SetSize(size);
        Run(2 / 60.0);
    }

    const GameLogicData& rules = RealRules();
    UIWorldPreview& preview = *Template::Get("preview/WorldPreview").Make().Get<UIWorldPreview>();
};

TEST_F(Preview, TheGridGrowsShrinksAndGrowsAgainWithoutAHole)
{
    // shown is what is visible, made what exists: shrinking from 207 tiles to 15 only hides the
    // rest, and growing to 63 takes them from there without making one.
    struct Row {
        Vec2 size;
        size_t shown, made;
    };
    preview.object.Get<Box>()->SetSize({});
    preview.SetPreview(Of(Tribe::Zizerazo), SkinType::Default);
    EXPECT_TRUE(preview.tilesParent->object.Children().empty());
    for (const Row& row :
         {Row{{402, 200}, 77, 77}, Row{{600, 420}, 207, 207}, Row{{190, 80}, 15, 207}, Row{{402, 160}, 63, 207}}) {
        Resize(row.size);
        const std::vector<UITile*> shown = preview.object.Below<UITile>();
        EXPECT_EQ(shown.size(), row.shown);
        EXPECT_EQ(preview.tilesParent->object.Children().size(), row.made);
        // Seventeen by seventeen points, edges included, must each lie in the diamond of some
        // tile, whose half width is 48.11 and half height 28.8. A point 24 across and 14 up from a
        // centre gives 0.50 + 0.49, which is inside.
        for (float x = -0.5f; x <= 0.5f; x += 0.0625f)
            for (float y = -0.5f; y <= 0.5f; y += 0.0625f)
                ASSERT_TRUE(std::ranges::any_of(shown,
                                                [&](const UITile* tile) {
                                                    const Vec2 from = row.size * Vec2{x, y} - tile->object.WorldPosition();
                                                    return std::abs(from.x) / 48.11f + std::abs(from.y) / 28.8f < 1.001f;
                                                }))
                    << x << ' ' << y << " of " << row.size.x;
    }
    EXPECT_EQ(preview.TryGetTile({-3, 4})->object.name, "UITile_-3_4");
    EXPECT_NEAR(preview.TryGetTile({0, 4})->object.position.x, -48.11, 0.01); // the top row is always shifted
    EXPECT_FALSE(preview.TryGetTile({0, 5}));
    EXPECT_EQ(preview.tilesParent->object.Children().back()->name, "UITile unused");
}

TEST_F(Preview, DrawsAtOnceOnlyWhatIsNewAndKeepsNothing)
{
    const std::vector<const TribeData*> tribes = rules.GetAllTribes();
    // Each box made raises the age by one, and so does the probe itself; the difference of 1 at
    // the end therefore means that nothing else was made.
    const auto youngest = [&] { return Object::Make("Probe").Add<Box>().Age(); };
    for (const TribeData* const tribe : tribes) preview.SetPreview(tribe, SkinType::Default);
    const size_t afterOneRound = CountObjects();
    ASSERT_GT(afterOneRound, 77u);
    // Seven full rounds end with the last tribe, so the SetPreview below repeats what is already
    // shown.
    for (size_t i = 0; i < 7 * tribes.size(); ++i) preview.SetPreview(tribes[i % tribes.size()], SkinType::Default);
    EXPECT_EQ(CountObjects(), afterOneRound);

    const uint64_t before = youngest();
    preview.SetPreview(tribes.back(), SkinType::Default);
    Run(0.1);
    EXPECT_EQ(youngest(), before + 1);
}

TEST_F(Preview, AMixGivesTheLookAndTheTribeWhatStandsThere)
{
    const auto capital = [&] { return preview.TryGetTile({-1, 0})->cityRenderer->object.Below<Image>(); };
    preview.SetPreview(Of(Tribe::Vavezod), SkinType::Default, Of(Tribe::Dravik));
    EXPECT_TRUE(preview.TryGetTile({0, 0})->object.Find("Unit/FireDragon"));
    EXPECT_EQ(preview.TryGetTile({0, 0})->Tile->sprite->name, "ground_dravik");
    EXPECT_THAT(capital().front()->sprite->name, testing::EndsWith("_dravik"));
    EXPECT_EQ(capital().size(), 40u);
    preview.SetPreview(Of(Tribe::Rezurude), SkinType::Default);
    EXPECT_EQ(capital().size(), 80u);
}

TEST_F(Preview, NoTribeIsShownWhatItCannotHave)
{
    for (const TribeData* const tribe : rules.GetAllTribes()) {
        // None is allowed for everybody. Techs name the common units and buildings, so GetOverride
        // turns them into the tribe's own before the tiles are checked against them.
        std::set units{UnitData::Type::None};
        std::set buildings{ImprovementData::Type::None};
        if (tribe->bonus == TribeData::BonusEnum::Spores) buildings.insert(ImprovementData::Type::Fungi);
        for (const TechData* const tech : rules.GetAllTechForTribe(tribe)) {
            for (const UnitData* const unit : tech->unitUnlocks) units.insert(rules.GetOverride(unit, tribe)->type());
            for (const ImprovementData* const building : tech->improvementUnlocks)
                buildings.insert(rules.GetOverride(building, tribe)->type());
        }
        for (const UITileData& common : UIWorldPreviewData::Get().DefaultDataList) {
            const UITileData& tile = *UIWorldPreviewData::Get().TryGetData(common.Position, tribe->type());
            EXPECT_TRUE(units.contains(tile.unitType)) << Format("{0}: {1}", tribe->type(), tile.unitType);
            EXPECT_TRUE(buildings.contains(tile.improvementType)) << Format("{0}: {1}", tribe->type(), tile.improvementType);
        }
    }
}

TEST(PreviewData, ATribeReplacesOnlyWhatItNames)
{
    // The middle cell is (0, 0) and y grows upwards, so the m at the right of the top row is (1,
    // 1). The single row of Zaraz is laid over the middle one: i replaces the field at (-1, 0),
    // and a dot keeps what was there, such as the rider.
    UIWorldPreviewData data =
        UIWorldPreviewData::Read({"o", {"m m m", "f/city3 t/game+rider w", "f f f"}, {{Tribe::Zaraz, {"i . ."}}}});
    EXPECT_EQ(data.TryGetData({-1, 0}, Tribe::Zaraz)->terrainType, Terrain::Ice);
    EXPECT_EQ(data.TryGetData({-1, 0}, Tribe::Ovaro)->terrainType, Terrain::Field);
    EXPECT_EQ(data.TryGetData({0, 0}, Tribe::Zaraz)->unitType, UnitData::Type::Rider);
    EXPECT_EQ(data.TryGetData({1, 1}, Tribe::Zaraz)->terrainType, Terrain::Mountain);
    EXPECT_FALSE(data.TryGetData({2, 0}, Tribe::Zaraz));
    for (const char* const row : {"f f", "x", "f/frut", "f+nobody", "f/city"})
        EXPECT_THROW(UIWorldPreviewData::Read({"o", {row}, {}}), std::invalid_argument) << row;

    // Adding (2, 1) takes (4, 2) to (6, 3) and (4, -3) to (6, -2), but (4, 3) ends in column 5,
    // one short of the plain sum. Sort then goes by x and, where x is equal, by y.
    data.DefaultDataList = {{{4, 3}}, {{4, 2}}, {{4, -3}}};
    data.offset = {2, 1};
    data.ApplyOffset();
    data.Sort();
    std::vector<WorldCoordinates> places;
    for (const UITileData& tile : data.DefaultDataList) places.push_back(tile.Position);
    EXPECT_EQ(places, (std::vector<WorldCoordinates>{{5, 4}, {6, -2}, {6, 3}}));
}

} // namespace preview_test
