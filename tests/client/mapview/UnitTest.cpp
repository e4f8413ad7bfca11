/*
 * Checks what a unit tells the player: the marks on the tiles around it, its colours, the hints
 * above it, the warning of hidden enemies and how it moves and holds together. The test stands in
 * for the screen as well, so hints and commands end up in its fields instead of in an interface. A
 * typical test changes the UnitState in the match, has the view updated and reads the pictures.
 */
#include "client/mapview/units/Unit.h"
#include "client/assets/PrefabManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/events/InputEvents.h"
#include "client/core/seams/IMapScreen.h"
#include "client/mapview/units/SegmentConnector.h"
#include "client/mapview/units/SweatDrops.h"
#include "logic/engine/CommandBase.h"
#include "tests/client/mapview/MapTest.h"

#include <set>

/// A person, player 1, whose turn it is.
class UnitTest : public MapTest, IMapScreen {
protected:
    // Plugging in the screen has to wait until the level is made, and the map is then rendered
    // again so that its hints come to this one. AutoPlay belongs to the match that MapTest::Show
    // makes, so it cannot be set any earlier.
    void Show(const std::vector<std::string>& rows)
    {
        local = 1;
        MapTest::Show(rows);
        screenPlug = Seam<IMapScreen>::Plug(*this); // after the level's own interface
        Map().RenderMap();
        Run();
        match->Player(1).AutoPlay = false;
    }
    Unit& At(int x, int y) { return *View(x, y).GetUnit(); }
    Picture& Body(Unit& unit) { return *unit.object.Find("Pictures/Body")->Get<Picture>(); }

    /// What lies on the tiles: w walk, d disembark, a attack, k kill.
    std::vector<std::string> Marks()
    {
        std::vector<std::string> rows;
        // From the highest y down, so that the rows read like those given to Show.
        for (int y = match->Map.height - 1; y >= 0; --y) {
            rows.emplace_back();
            for (int x = 0; x < match->Map.width; ++x) {
                const ::Tile& tile = View(x, y);
                const std::string& sprite = tile.overlayRenderer->sprite->name;
                // The place in SPRITES picks the letter of "wdak", so both have to keep the same
                // order. An unknown sprite gives 4, the closing zero of the text, which matches no
                // expected mark.
                const auto type = std::find(std::begin(SPRITES), std::end(SPRITES), sprite) - std::begin(SPRITES);
                rows.back() += tile.overlayRenderer->object.IsActive() ? "wdak"[type] : '.';
            }
        }
        return rows;
    }

    Token ShowHint(HintIconType type, WorldCoordinates, std::function<void()> whenTapped) override
    {
        icon = type;
        tapped = std::move(whenTapped);
        // The hint lasts as long as its token, so icon tells whether somebody still holds one.
        return Token([this] { icon = HintIconType::None; });
    }
    // Writes down the type and carries nothing out, so the match stays as it was even after a
    // command is accepted.
    bool Send(std::shared_ptr<CommandBase> command) override
    {
        sent.push_back(command->GetCommandType());
        return accepts;
    }

    HintIconType icon = HintIconType::None;
    std::function<void()> tapped;
    std::vector<CommandType> sent;
    bool accepts = true;

private:
    static constexpr const char* SPRITES[]{"MoveTarget", "DisembarkTarget", "attackTarget", "killTarget"};
    Token screenPlug;
};

using Rows = std::vector<std::string>;

TEST_F(UnitTest, ASelectedUnitMarksWhereItCanGoAndWhoWouldDie)
{
    Show({"f            f           f", //
          "f+warrior2   f1+warrior  f+giant2", "f            f           f"});
    Unit &unit = At(1, 1), &weak = At(0, 1), &strong = At(2, 1);
    // Both warriors are nearly dead and the giant is not. The weak one is marked a and sweats, the
    // giant is marked k and does not: it is the sweat that tells which enemy would fall, and not
    // the k.
    match->Tile(0, 1).unit->health = match->Tile(1, 1).unit->health = 10;
    unit.OnSelected();
    EXPECT_EQ(Marks(), (Rows{"www", "a.k", "www"}));
    const auto sweating = [&] {
        return std::vector{weak.object.Below<SweatDrops>().size(), strong.object.Below<SweatDrops>().size()};
    };
    EXPECT_EQ(sweating(), (std::vector<size_t>{1, 0}));

    weak.DestroyView();
    Run();
    // The drops hung on a unit that is now gone. They are still found among the hidden objects, so
    // they were given back and not destroyed with it.
    EXPECT_EQ(Stage::Root().Below<SweatDrops>(Hidden::Include).size(), 1u) << "they belong to the pool";
    // Having moved takes away the tiles to walk to but leaves the targets.
    match->Tile(1, 1).unit->moved = true;
    unit.UpdateSelection();
    EXPECT_EQ(Marks(), (Rows{"...", "a.k", "..."})) << "it has gone, but can still hit somebody";
    unit.OnDeselected();
    EXPECT_EQ(Marks(), (Rows{"...", "...", "..."}));

    strong.OnSelected();
    EXPECT_EQ(Marks(), (Rows{"...", "...", "..."})) << "it belongs to somebody else";
}

TEST_F(UnitTest, WhoHasNoHeadSweatsToo)
{
    Show({"f+warrior1 w+jelly2"});
    match->Tile(1, 0).unit->health = 10;
    At(0, 0).OnSelected();
    EXPECT_EQ(At(1, 0).object.Below<SweatDrops>().size(), 1u);
}

// The strength of the overlay and the outline show whether the unit can still act. Having moved
// gives 0.4 and no outline, unless an enemy stands beside it, which brings back 0 and the outline.
// Frozen gives 0.8, also when the unit is boosted.
TEST_F(UnitTest, ColoursTellHowAUnitIs)
{
    Show({"f1+warrior f f+warrior2"});
    Unit& unit = At(0, 0);
    UnitState& state = *match->Tile(0, 0).unit;
    const auto outline = [&] { return unit.object.Find("Pictures/Body/Outline")->IsActive(); };
    EXPECT_FLOAT_EQ(Body(unit).overlayStrength, 0);
    EXPECT_TRUE(outline());
    state.moved = true;
    unit.UpdateObject();
    EXPECT_FLOAT_EQ(Body(unit).overlayStrength, 0.4f) << "nothing more to do";
    EXPECT_FALSE(outline());
    match->AddUnit(2, UnitData::Type::Warrior, 1, 0);
    unit.UpdateObject();
    EXPECT_FLOAT_EQ(Body(unit).overlayStrength, 0) << "there is somebody to hit";
    EXPECT_TRUE(outline());
    state.AddEffect(UnitEffect::Boosted);
    state.AddEffect(UnitEffect::Frozen);
    unit.UpdateObject();
    EXPECT_FLOAT_EQ(Body(unit).overlayStrength, 0.8f);
}

TEST_F(UnitTest, TheInvisibleShimmerUntilTheyAreSeen)
{
    Show({"f1+warrior"});
    UnitState& state = *match->Tile(0, 0).unit;
    state.AddEffect(UnitEffect::Invisible);
    // Start at the wrong ends, so that the first sample replaces both. Thirty samples over 3 s
    // catch the alpha near 0.65 and near 0.85.
    float low = 1, high = 0;
    for (int i = 0; i < 30; ++i) {
        Run(0.1);
        low = std::min(low, Body(At(0, 0)).tint.a);
        high = std::max(high, Body(At(0, 0)).tint.a);
    }
    EXPECT_NEAR(low, 0.65f, 0.01f);
    EXPECT_NEAR(high, 0.85f, 0.01f);
    state.RemoveEffect(UnitEffect::Invisible);
    View(0, 0).RenderUnit();
    // Drawing the unit again makes it opaque at once, without a run.
    EXPECT_FLOAT_EQ(Body(At(0, 0)).tint.a, 1);
}

// The hidden unit is drawn, yet it is the badge of its neighbour that has to change. The warning
// is broken off fifty times while its picture may be moving, and the picture must not have drifted
// from its first place.
TEST_F(UnitTest, ADotWarnsOfThoseWhoHide)
{
    Show({"f1+warrior f+cloak2"});
    Object& dot = *At(0, 0).spriteContainer->Below<UnitStatusDisplay>().at(0)->detectObject;
    Object& picture = *At(0, 0).spriteContainer->Below<UnitStatusDisplay>().at(0)->detectBg->object.Parent()->Children().at(0);
    const Vec2 place = picture.position;
    EXPECT_FALSE(dot.IsActive());
    for (int i = 0; i < 50; ++i) {
        match->Tile(1, 0).unit->AddEffect(UnitEffect::Invisible);
        View(1, 0).RenderUnit(); // the one beside it is told
        EXPECT_TRUE(dot.IsActive());
        Run(0.1);
        match->Tile(1, 0).unit->RemoveEffect(UnitEffect::Invisible);
        View(1, 0).RenderUnit();
        EXPECT_FALSE(dot.IsActive());
    }
    EXPECT_EQ(picture.position, place);
}

TEST_F(UnitTest, OneTapDoesWhatLiesAtHand)
{
    Show({"f/ruin+warrior1 f+warrior1 f1/city"});
    EXPECT_EQ(icon, HintIconType::ExamineRuins);
    accepts = false;
    // The function is taken out before it is called, because a refused command shows the hint
    // again and sets tapped anew. Otherwise it would be replaced while it still runs.
    std::exchange(tapped, nullptr)();
    EXPECT_EQ(sent, std::vector{CommandType::ExamineRuins});
    EXPECT_EQ(icon, HintIconType::ExamineRuins) << "it was refused, so it is still to be done";
    accepts = true;
    std::exchange(tapped, nullptr)();
    EXPECT_EQ(icon, HintIconType::None);
    // The ruin is still there, as Send changes nothing, so the end of processing offers it again.
    GameEvents::OnFinishedProcessing.Raise();
    EXPECT_EQ(icon, HintIconType::ExamineRuins);
    At(0, 0).DestroyView();
    EXPECT_EQ(icon, HintIconType::None);
}

// The bubble stays for 1 s: it is there after 0.5 s and gone after 1.1 s. Its Completion is called
// once in either case, and the run of 2 s after the tap shows that the time running out does not
// call it again.
TEST_F(UnitTest, ABubbleAboveATileBurstsInTime)
{
    Show({"f1"});
    int taps = 0, bursts = 0;
    const auto show = [&](HintIconType type) {
        View(0, 0).ShowIconBubble(
            type, [&] { ++taps; }, 1, Completion([&] { ++bursts; }));
    };
    show(HintIconType::CityRewardPark);
    Run(0.5);
    EXPECT_EQ(icon, HintIconType::CityRewardPark);
    Run(0.6);
    EXPECT_EQ(icon, HintIconType::None);
    EXPECT_EQ(std::pair(taps, bursts), std::pair(0, 1));
    show(HintIconType::CityRewardPark);
    std::exchange(tapped, nullptr)();
    EXPECT_EQ(icon, HintIconType::None);
    Run(2);
    EXPECT_EQ(std::pair(taps, bursts), std::pair(1, 2)) << "who waits for it goes on, also when it was tapped";
}

TEST_F(UnitTest, AMoveEndsWhereItLeads)
{
    Show({"f f f1+warrior"});
    Unit& unit = At(2, 0);
    int calls = 0;
    // A path of one tile, where the unit already stands, releases the caller at once.
    unit.Move(std::array{WorldCoordinates(2, 0)}, true, Completion([&] { ++calls; }));
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(View(2, 0).GetUnit(), &unit);

    // The match is changed first, the unit and its coordinates together; the view follows. Move
    // takes its path from the end to the start, so the goal (0, 0) comes first and the tile it
    // leaves comes last.
    match->Tile(0, 0).unit = std::exchange(match->Tile(2, 0).unit, {});
    match->Tile(0, 0).unit->coordinates = {0, 0};
    unit.Move(std::array{WorldCoordinates(0, 0), WorldCoordinates(1, 0), WorldCoordinates(2, 0)}, true,
              Completion([&] { ++calls; }));
    Run(0.4);
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(View(2, 0).GetUnit(), nullptr);
    EXPECT_EQ(View(0, 0).GetUnit(), &unit);
    EXPECT_EQ(unit.object.position, View(0, 0).object.position);
    EXPECT_TRUE(unit.Flipped()) << "it went to the west";
    EXPECT_TRUE(match->Tile(0, 0).unit->flipped) << "the match remembers it";
    EXPECT_EQ(Map().RenderedUnits().size(), 1u);
}

TEST_F(UnitTest, EveryKindHasPicturesThatFitTogether)
{
    // What is given when no type is asked for. Only number 0 and the warrior may share it, so a
    // kind without pictures of its own is found by name.
    const Template* const standIn = PrefabManager::GetPrefab(UnitData::Type::None, TribeData::Type::None, SkinType::Default);
    for (const auto& [name, number] : NamesOf<UnitData::Type>().Entries()) {
        const Template* const shows = PrefabManager::GetPrefab(UnitData::Type(number), TribeData::Type::None, SkinType::Default);
        EXPECT_TRUE(shows != standIn || number == 0 || UnitData::Type(number) == UnitData::Type::Warrior) << name;
        std::vector<std::string> errors;
        SkinVisualsReference& pictures = *shows->Make().Get<SkinVisualsReference>();
        EXPECT_TRUE(pictures.IsValid(errors)) << name << ": " << errors.front();
        std::set<const Picture*> parts;
        // A picture listed twice in the same unit fails to be inserted the second time.
        for (const auto& part : pictures.visualParts) EXPECT_TRUE(parts.insert(part.visualPart.Get()).second) << name;
    }
}

// The two units are linked on both sides, and the segment is to follow the head's connector and
// turn only with the head. When the head is gone and leader is back at 0, the connecting piece has
// to disappear.
TEST_F(UnitTest, ALongUnitHoldsTogether)
{
    Show({"f1+segment f1+centipede"});
    UnitState &head = *match->Tile(1, 0).unit, &part = *match->Tile(0, 0).unit;
    head.follower = part.id;
    part.leader = head.id;
    part.flipped = true;
    Map().Refresh(true);
    Run();
    const SegmentConnector& connector = *At(0, 0).connector;
    EXPECT_EQ(connector.master.Get(), &At(1, 0));
    EXPECT_TRUE(connector.connector->IsActiveInTree());
    EXPECT_FALSE(At(0, 0).Flipped()) << "only the head turns round";
    // Takes the head out of the match, so the reference to it must not be used from here on.
    match->Tile(1, 0).unit = {};
    part.leader = 0;
    Map().Refresh(true);
    Run();
    EXPECT_FALSE(connector.connector->IsActiveInTree());
}
