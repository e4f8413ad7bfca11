/*
 * Checks that badges, city plates, fog and other parts of the map can be told apart and are put
 * back in order when the match, the settings or the screen change. Most tests draw a small map,
 * change the state behind it, redraw and read colours, positions or visibility from the objects.
 * In the rows of Show the last one is y = 0, and x grows to the right. The last two tests need no
 * map and try the pickers and the curve by themselves.
 */
#include "client/core/seams/IMapScreen.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/mapview/BezierCurve.h"
#include "client/mapview/cities/City.h"
#include "client/mapview/units/LayerData.h"
#include "logic/model/GameSkin.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "tests/client/mapview/MapTest.h"

#include <cmath>

namespace {

class ReadableMapTest : public MapTest, protected IMapScreen {
protected:
    UnitStatusDisplay& BadgeAt(int x, int y) { return *View(x, y).GetUnit()->object.Below<UnitStatusDisplay>().at(0); }

    bool IsReplay() override { return isReplay; }
    bool ShowsLabels() override { return false; } // once it is plugged in

    bool isReplay = false;
};

// Relative luminance as used for contrast on the web: the sRGB curve is undone for each channel
// before the three are weighed. Black gives 0 and white 1.
float Luminance(Color color)
{
    const auto linear = [](float v) { return v <= 0.04045f ? v / 12.92f : std::pow((v + 0.055f) / 1.055f, 2.4f); };
    return 0.2126f * linear(color.r) + 0.7152f * linear(color.g) + 0.0722f * linear(color.b);
}

// The order of the two colours does not matter, because the larger of the ratio and its inverse is
// taken. Equal colours give 1, black and white 1.05 / 0.05 = 21.
float Contrast(Color a, Color b)
{
    const float ratio = (Luminance(a) + 0.05f) / (Luminance(b) + 0.05f);
    return std::max(ratio, 1 / ratio);
}

} // namespace

TEST_F(ReadableMapTest, SignAndNumberOfABadgeHoldOnEveryColor)
{
    Show({"f+warrior1"});
    std::vector<Color> plates;
    for (const int32_t color : {0xFFFFFF, 0xF7CB15, 0x26262C})
        for (const int health : {100, 70, 30}) {
            match->Player(1).color = color;
            match->Tile(0, 0).unit->health = health;
            Map().Refresh(true);
            const UnitStatusDisplay& badge = BadgeAt(0, 0);
            const Color plate = badge.object.Find("Left/Type/Plate")->Get<Picture>()->tint, owner = badge.typeBg->tint;
            // The owner's colour lies on the plate with its own alpha, so the sign has to stand
            // out from the mixture of both.
            EXPECT_GE(Contrast(badge.typeIcon->tint, Mix(plate, owner, owner.a)), 3) << color;
            EXPECT_GE(Contrast(badge.healthLabel->tint, badge.healthPlate->tint), 3) << health;
            EXPECT_GE(Contrast(badge.healthLabel->tint, badge.healthBg->tint), 3) << health;
            plates.push_back(badge.healthPlate->tint);
        }
    // The first two entries are both from the white player, at 100 and at 70 health, so only the
    // wound can make them differ.
    EXPECT_NE(plates[0], plates[1]) << "a wound is seen without knowing the unit";
}

TEST_F(ReadableMapTest, OnlyTheHalfOfABadgeBesideATownGivesWay)
{
    // The towns are at (0, 1) and (2, 1), the warriors at (1, 0) and (2, 0). A town one step up in
    // y lowers the left half, a town one step on in x the right half. The first warrior has
    // neither, the second has a town at y + 1.
    Show({"f1/city f          f2/city", "f        f+warrior1 f+warrior1"});
    const auto isLowered = [&](int x) {
        const UnitStatusDisplay& badge = BadgeAt(x, 0);
        return std::pair(badge.left->position.y < 0, badge.right->position.y < 0);
    };
    EXPECT_EQ(isLowered(1), std::pair(false, false)) << "it stands in front of both";
    EXPECT_EQ(isLowered(2), std::pair(true, false));
    // Now there is a town on both sides of the warrior at (0, 0), so both halves go down.
    Show({"f1/city f          ", "f+warrior1 f1/city"});
    EXPECT_EQ(isLowered(0), std::pair(true, true));
    // A town that belongs to nobody lowers nothing; it does so from the moment it has an owner.
    Show({"f          f", "f+warrior1 f/city"});
    EXPECT_EQ(isLowered(0), std::pair(false, false));
    match->Tile(1, 0).owner = 1;
    // Only the town's tile is drawn again, so the badge on the tile beside it has to be told from
    // there.
    View(1, 0).Render();
    EXPECT_EQ(isLowered(0), std::pair(false, true)) << "the town has come after it";
}

TEST_F(ReadableMapTest, BadgesAndPlatesGoWhenTheScreenShowsNoLabels)
{
    Show({"f1/city+warrior"});
    const CityStatusDisplay& plate = *View(0, 0).object.Below<CityStatusDisplay>().at(0);
    EXPECT_TRUE(plate.object.IsActive());
    // From here on ShowsLabels answers false, until the token goes at the end of the test. The
    // plate is only switched off, so the reference to it stays good.
    const Token plug = Seam<IMapScreen>::Plug(*this);
    Map().Refresh(true);
    EXPECT_FALSE(plate.object.IsActive());
    EXPECT_TRUE(View(0, 0).GetUnit()->object.Below<UnitStatusDisplay>().empty());
}

// The plate is moved down for a selected city and then given back with the whole map. When the
// city is drawn and selected anew, the plate has to go down again and must not count as lowered
// from its earlier use.
TEST_F(ReadableMapTest, APlateFromThePoolMakesRoomAgain)
{
    Show({"f1/city"});
    View(0, 0).object.Below<City>().at(0)->OnCitySelected();
    Run();
    Map().Clear();
    Map().RenderMap();
    View(0, 0).object.Below<City>().at(0)->OnCitySelected();
    Run(0.3);
    EXPECT_FLOAT_EQ(View(0, 0).object.Below<CityStatusDisplay>().at(0)->object.position.y, -0.2f);
}

// The city is at (1, 1), "before" is the tile at (0, 0) and "beside" the one at (0, 1). A giant at
// (0, 0) lowers the plate by 0.2 even when the city is not selected, but with a warrior at (0, 1)
// as well it stays at 0. Selecting lowers it too, unless one of the warriors is there.
TEST_F(ReadableMapTest, APlateGivesWayToAFaceButNotBetweenBadges)
{
    const struct {
        const char *before, *beside;
        bool isSelected, isLowered;
    } cases[] = {
        {"f", "f", false, false},          {"f", "f", true, true},
        {"f+giant1", "f", false, true},    {"f+rider1", "f", true, true},
        {"f+warrior1", "f", false, false}, {"f+warrior1", "f", true, false},
        {"f", "f+warrior1", true, false},  {"f+giant1", "f+warrior1", false, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(Format("{0} and {1}", c.before, c.beside));
        // Show of MapTest does not clear the stage, so the level of the case before has to go
        // first.
        Stage::Clear();
        Show({Format("{0} f1/city", c.beside), Format("{0} f", c.before)});
        City& town = *View(1, 1).object.Below<City>().at(0);
        if (c.isSelected) town.OnCitySelected();
        Run(0.3);
        EXPECT_FLOAT_EQ(town.object.Below<CityStatusDisplay>().at(0)->object.position.y, c.isLowered ? -0.2f : 0);
    }
}

TEST_F(ReadableMapTest, FollowsTheFogOfAReplayAndTheSkinOfTheGame)
{
    local = 1;
    isReplay = true;
    Show({"f1 f"});
    // Nobody has explored this tile now, so whether its cloud is shown depends on the setting
    // alone.
    match->Tile(1, 0).explorers.clear();
    for (const bool hasFog : {false, true}) {
        SettingsUtils::ReplayEnableFog.Set(hasFog);
        // Nothing is rendered in between: the change of the setting has to reach the tile by
        // itself.
        EXPECT_EQ(View(1, 0).fogOfWarRenderer->object.IsActive(), hasFog);
    }
    const Ref<::Tile> before = View(0, 0);
    GameSkin::OnGameSkinChanged.Raise();
    Run();
    // The change of skin makes the tiles anew, and a Ref is false once its object is gone.
    // References to tiles do not outlive it.
    EXPECT_FALSE(before);
    EXPECT_TRUE(Map().IsRendered());
}

// AnimateHide leaves the middle at scale 0, and the object is kept for later use. Both Render and
// the clearing of effects must bring it back to 1; the run after ClearEffects also shows that the
// shrinking was stopped and not merely undone for a moment.
TEST_F(ReadableMapTest, TentaclesThatShrankAreWholeWhenTheyAreNextWanted)
{
    Show({"w+siren1"});
    TentacleContainer& tentacles = View(0, 0).Tentacles();
    tentacles.AnimateHide(1);
    Run(1);
    const Object& middle = *tentacles.object.Find("tentacleCenter");
    EXPECT_EQ(middle.scale.x, 0);
    tentacles.Render();
    EXPECT_EQ(middle.scale.x, 1);
    tentacles.AnimateHide(1);
    Map().ClearEffects(); // as when a replay goes elsewhere
    Run(1);
    EXPECT_EQ(middle.scale.x, 1);
}

// The beast stands in the middle of 3 x 3 water tiles, so it has eight neighbours and eight arms.
// The arms lie on several tiles, therefore all tiles are searched, and the centre piece is left
// out of the count.
TEST_F(ReadableMapTest, AFrozenBeastStretchesOutNoArms)
{
    Show({"w w w", "w w+siren1 w", "w w w"});
    const auto countArms = [&] {
        int count = 0;
        for (const TileData& tile : match->Map.tiles)
            for (const QuennoriaSpriteRenderer* const part :
                 View(tile.coordinates.x, tile.coordinates.y).Tentacles().object.Below<QuennoriaSpriteRenderer>())
                count += part->GetSpriteName().starts_with("tentacle") && part->GetSpriteName() != "tentacleCenter";
        return count;
    };
    UnitState& beast = *match->Tile(1, 1).unit;
    // Frozen comes between two free states, to show that the arms also return.
    for (const bool isFrozen : {false, true, false}) {
        isFrozen ? beast.AddEffect(UnitEffect::Frozen) : beast.RemoveEffect(UnitEffect::Frozen);
        ActionUtils::UpdateTentacles(*match);
        Map().Refresh(true);
        // Drawing the unit alone goes another way than Refresh and must not bring back the arms of
        // a frozen beast.
        View(1, 1).GetUnit()->UpdateObject(); // as when somebody else has fallen
        EXPECT_EQ(countArms(), isFrozen ? 0 : 8);
    }
}

TEST_F(ReadableMapTest, PickersShowTheirLevelAndTheirStyle)
{
    Object& object = Object::Make("Mill");
    QuennoriaSpriteRenderer& picture = object.Add<QuennoriaSpriteRenderer>();
    LevelPicker& levels = object.Add<LevelPicker>();
    levels.spriteRenderer = picture;
    for (const char* const name : {"Windmill_0", "Windmill_1"})
        levels.sprites.push_back(SpriteAtlasManager::Get().GetSprite(name));
    // There are only two sprites, so level 7 takes the last one.
    levels.SetLevel(7, SkinType::DarkElf);
    EXPECT_TRUE(picture.GetSpriteName().starts_with("Windmill_1"));
    EXPECT_EQ(levels.GetSprite(1), nullptr);

    StylePickerAddressable& styles = object.Add<StylePickerAddressable>();
    styles.spriteRenderer = picture;
    styles.atlas = SpriteAtlasManager::Get().GetAtlasNameForSprite("Windmill_3");
    styles.baseID = "Windmill";
    styles.SetStyle(3);
    // The style's picture is looked at only after a run, unlike that of the level, which is there
    // at once.
    Run();
    EXPECT_EQ(picture.GetSpriteName(), "Windmill_3");

    Unit::LayerData layer;
    layer.spriteRenderer = picture;
    EXPECT_EQ(layer.GetSpriteRenderer(), &picture);
    layer.layerType = Unit::LayerData::LayerTypes::Climate;
    // A climate layer gives no renderer, although one is set.
    EXPECT_EQ(layer.GetSpriteRenderer(), nullptr);
}

TEST_F(ReadableMapTest, ACurveRunsFromItsFirstPointToItsLast)
{
    const Vec2 controls[]{{0, 0}, {0, 4}, {2, 4}, {2, 0}};
    const Line& line = BezierCurve::GenerateLineWithPath(controls, Object::Make("Curve"), 3);
    // Three samples at t = 0, 0.5 and 1 follow the starting point, which therefore stands there
    // twice. The middle one is x = (3 * 2 + 2) / 8 = 1 and y = (3 * 4 + 3 * 4) / 8 = 3.
    EXPECT_EQ(line.points, (std::vector<Vec2>{{0, 0}, {0, 0}, {1, 3}, {2, 0}}));
}
