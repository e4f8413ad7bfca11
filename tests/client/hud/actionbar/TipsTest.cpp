/*
 * Checks the words the action bar and its popups show about a tile, a unit, a building or a
 * technology. Each test lays out a small match from a short place string, may change it through a
 * Prepare function, and then compares the text with a localization key or with the exact wording.
 * Tile tips are asked straight from SelectionTips, while unit tips and titles are read from the
 * bar after a selection. The tables carry most of the rules: neighbouring rows often differ in one
 * condition, and that condition decides which tip wins.
 */
#include "client/hud/actionbar/UnitPopup.h"
#include "client/hud/actionbar/UnitStatsRow.h"
#include "client/hud/actionbar/tips/BuildingUtils.h"
#include "client/hud/actionbar/tips/SelectionTips.h"
#include "client/hud/actionbar/tips/TileTipGenerator.h"
#include "client/ui/text/CommandExtensions.h"
#include "client/ui/text/TechUtils.h"
#include "logic/commands/ResearchCommand.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "tests/client/hud/actionbar/BarTest.h"

namespace tips_test {

using testing::ElementsAre;
using testing::HasSubstr;

class Tips : public BarTest {
protected:
    // One row of a table. An empty key means that no tip may appear at all.
    struct Case {
        std::string key, place;
        Prepare prepare = {};
        // What lies beside the place. The row with the hidden cloak reaches it as tile (2, 1), so
        // it has to be laid out before prepare runs.
        std::string neighbour = "f";
    };
    // The tests look at this same tile later through TileAt({1, 1}), so both coordinates have to
    // change together.
    static TileData& Place(TestMatch& match) { return match.Tile(1, 1); }
    static void Learn(TestMatch& match, TechData::Type tech) { match.Player(1).availableTech.push_back(tech); }
    // Needs a place with an improvement, since the pointer is followed unchecked.
    static void Connect(TestMatch& match) { Place(match).improvement->connectedToCapitalOfPlayer = 1; }
    // Sets the state player 1 holds towards player 2. The relation in the other direction is not
    // touched here.
    static void Relate(TestMatch& match, DiplomacyRelationState state)
    {
        PlayerDiplomacyExtensions::GetRelation(match.Player(1), 2).State = state;
    }

    /// The text of the key, with anything in its places.
    static void ExpectText(const std::string& text, const std::string& key)
    {
        EXPECT_TRUE(IsFinished(text)) << text;
        // The loop at the end only looks for pieces of text, so that there is nothing unwanted has
        // to be checked here.
        if (key.empty()) EXPECT_EQ(text, "");
        // Applies only if the bar shows the text of the key unchanged. Its last character must
        // then lie on the first line, so the tip has to fit without wrapping.
        if (const Label& tip = *Bar().description; !key.empty() && tip.text == Localization::Get(key))
            EXPECT_EQ(tip.Characters().back().line, 0) << text;
        // Cuts the pattern at its placeholders, so "Costs {0} stars" gives "Costs " and "0}
        // stars", and the second is shortened to " stars". A piece without a closing brace is kept
        // whole, because npos + 1 wraps round to 0. Each piece has to occur in the text, but their
        // order is not checked.
        for (const std::string& piece : Split(Localization::Get(key), '{'))
            EXPECT_THAT(text, HasSubstr(piece.substr(piece.find('}') + 1))) << key;
    }
    // Keeps the order in which the rows are found, which the caller relies on when it matches them
    // one by one.
    static std::vector<std::string> Values(const UnitPopup& popup)
    {
        std::vector<std::string> values;
        for (const UnitStatsRow* const row : popup.statsList->object.Below<UnitStatsRow>())
            values.push_back(row->statsValueLabel->Text());
        return values;
    }
};

TEST_F(Tips, ATileSaysWhatItOffersOrWhatStandsInTheWay)
{
    using Effect = TileData::EffectType;
    // Rows that share a place show what changes the answer. An own city asks for a road until
    // Connect links it to the capital, and then tells to choose a unit. A ruin in the mountains
    // asks for research until LearnAll has run.
    const Case cases[] = {
        {"tooltip.tile.explore", "f/ruin", [](TestMatch& m) { Place(m).SetExplored(1, false); }},
        {"tooltip.tile.riot", "f1/city", [](TestMatch& m) { Place(m).improvement->AddEffect(ImprovementEffect::robbed); }},
        {"tooltip.tile.limit", "f1/city+warrior",
         [](TestMatch& m) {
             // A second warrior counts the city at (1, 1) as its home although it is added
             // elsewhere.
             m.AddUnit(1, UnitData::Type::Warrior, 0, 1).home = {1, 1};
         }},
        {"tooltip.tile.road", "f1/city"},
        {"tooltip.tile.capture.enemy", "f1/city+warrior2", Connect},
        {"", "f1/city+warrior", Connect},
        {"tooltip.tile.choose_unit", "f1/city", Connect},
        {"", "f1/city+warrior2",
         [](TestMatch& m) {
             // Linked to the capital as in the row that expects the enemy's capture tip, so that
             // peace is the one difference and must silence it.
             Connect(m);
             Relate(m, DiplomacyRelationState::Peace);
         }},
        {"tooltip.tile.capture.tip", "f2/city+warrior"},
        {"tooltip.unit.ally", "f2/city", [](TestMatch& m) { Relate(m, DiplomacyRelationState::Peace); }},
        {"tooltip.unit.enemy.brokenpeace", "f2/city", [](TestMatch& m) { Relate(m, DiplomacyRelationState::BrokenPeace); }},
        {"tooltip.tile.capture", "f2/city+warrior1"},
        {"tooltip.tile.capture", "f/city+warrior2"},
        {"", "f/city+warrior2", [](TestMatch& m) { m.CurrentState = GameState::State::FinalTurn; }},
        {"tooltip.tile.capture.tip", "f/city+cloak2", [](TestMatch& m) { Place(m).unit->AddEffect(UnitEffect::Invisible); }},
        {"tooltip.tile.produces", "f1/market", [](TestMatch& m) { Place(m).improvement->level = 2; }},
        {"", "f1/market"},
        {"tooltip.tile.level.vazorav", "i1/icebank"},
        {"tooltip.tile.level.max", "i1/icebank", [](TestMatch& m) { Place(m).improvement->level = 5; }},
        {"tooltip.tile.level.next", "f1/temple"},
        {"tooltip.tile.level.max", "f1/temple", [](TestMatch& m) { Place(m).improvement->level = 5; }},
        {"tooltip.tile.sailing", "w1/port", LearnAll},
        {"tooltip.tile.research", "w1/port"},
        {"tooltip.tile.monuments", "f1/monument1"},
        {"tooltip.tile.ruin", "f/ruin"},
        {"", "f/ruin", [](TestMatch& m) { m.CurrentState = GameState::State::FinalTurn; }},
        {"tooltip.tile.research", "m/ruin"},
        {"tooltip.tile.ruin", "m/ruin", LearnAll},
        {"tooltip.tile.lighthouse.discovered_by", "w/lighthouse"},
        {"actionbox.building.decomposing.info", "f1/temple",
         [](TestMatch& m) { Place(m).improvement->AddEffect(ImprovementEffect::decomposing); }},
        {"tooltip.tile.freelance", "w/starfish", LearnAll},
        {"tooltip.tile.outside", "f/crop", LearnAll},
        {"tooltip.tile.blocked", "f1/crop+warrior2", LearnAll},
        {"tooltip.tile.extract.upgrade", "f1/crop", LearnAll},
        {"tooltip.tile.extract.convert", "t1/game", [](TestMatch& m) { Learn(m, TechData::Type::ForestMagic); }},
        {"tooltip.tile.extract.research", "t1/game"},
        {"tooltip.tile.research", "m"},
        {"tooltip.tile.flooded", "m", [](TestMatch& m) { Place(m).AddEffect(Effect::Flooded); }},
        {"tooltip.tile.tentacle", "f",
         [](TestMatch& m) {
             // Replaces whatever effects the tile had. With both present, the tentacle is the one
             // to be told.
             Place(m).effects = {Effect::Flooded, Effect::Tentacle};
         }},
        {"", "f"},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.place);
        OpenPlace(one.place, one.prepare);
        // Asked without selecting anything, so a unit on the tile does not turn the answer into a
        // unit tip.
        ExpectText(SelectionTips::GetTileTip(&TileAt({1, 1}), *GameManager::LocalPlayer()), one.key);
    }
}

TEST_F(Tips, OnlyWhoStandsOutsideACityWaitsAfterAPeace)
{
    for (const bool isInside : {false, true}) {
        OpenPlace(isInside ? "f2/city+warrior1" : "f2/city",
                  [](TestMatch& m) { Relate(m, DiplomacyRelationState::BrokenPeace); });
        const std::string tip = SelectionTips::GetTileTip(&TileAt({1, 1}), *GameManager::LocalPlayer());
        // The two values must differ: outside the city the tip has to end with the broken peace
        // text, and with the warrior inside it must not.
        EXPECT_NE(tip.ends_with(Localization::Get("tooltip.unit.enemy.brokenpeace")), isInside) << tip;
    }
}

TEST_F(Tips, AUnitSaysWhatToDoNext)
{
    // Both flags are set, so neither a move nor an attack is left. Needs a unit on the place.
    const Prepare spent = [](TestMatch& m) { Place(m).unit->moved = Place(m).unit->attacked = true; };
    // The dragon egg is told to grow later with LearnAll alone, and now once the turn is 3 as
    // well.
    const Prepare grown = [](TestMatch& m) {
        LearnAll(m);
        m.CurrentTurn = 3;
    };
    // Two rows have the same enemy in an own city under peace but different keys. Both hold
    // because ExpectText looks for pieces, so one tip may carry both sentences.
    const Case cases[] = {
        {"tooltip.unit.city.capture", "f/city+warrior1"},
        {"tooltip.unit.city.capture.next", "f/city+warrior1", spent},
        {"", "f/city+warrior1",
         [&](TestMatch& m) {
             // The same spent warrior is promised the capture for the next turn in the row above.
             // In the final turn no next one comes, so the tip must be empty.
             spent(m);
             m.CurrentState = GameState::State::FinalTurn;
         }},
        {"tooltip.unit.detect", "f1+warrior", [](TestMatch& m) { m.Tile(2, 1).unit->AddEffect(UnitEffect::Invisible); },
         "f+cloak2"},
        {"tooltip.unit.actions.none", "f1+warrior", spent},
        {"tooltip.unit.action.selectaction", "f1+warrior",
         [&](TestMatch& m) {
             // Spent like the row before, which expects that no actions are left. The three wins
             // are what still gives this warrior something to choose.
             spent(m);
             Place(m).unit->xp = 3;
         }},
        {"tooltip.unit.actions.move", "f1+warrior"},
        {"tooltip.unit.actions.attack", "f1+warrior", {}, "f+warrior2"},
        {"tooltip.unit.action.cannotupgrade", "w+transportship1", LearnAll},
        {"tooltip.unit.ally", "f+warrior2", [](TestMatch& m) { Relate(m, DiplomacyRelationState::Peace); }},
        {"tooltip.unit.enemy", "f+warrior2"},
        {"tooltip.unit.enemy.territory", "f1+warrior2"},
        {"tooltip.unit.enemy.brokenpeace", "f+warrior2", [](TestMatch& m) { Relate(m, DiplomacyRelationState::BrokenPeace); }},
        {"tooltip.unit.enemy.city", "f1/city+warrior2", [](TestMatch& m) { Relate(m, DiplomacyRelationState::Peace); }},
        {"tooltip.unit.ally", "f1/city+warrior2", [](TestMatch& m) { Relate(m, DiplomacyRelationState::Peace); }},
        {"tooltip.unit.enemy.city.war", "f1/city+warrior2"},
        {"tooltip.unit.grow.later", "f1+dragonegg", LearnAll},
        {"tooltip.unit.grow.now", "f1+dragonegg", grown},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.place);
        OpenPlace(one.place, one.prepare, one.neighbour);
        // The bar describes the selection, so the unit has to be selected before the description
        // is read.
        SelectUnit();
        ExpectText(Bar().description->text, one.key);
    }
}

TEST_F(Tips, TitlesNameWhatIsThereButNoStranger)
{
    using Effect = TileData::EffectType;
    // Place, change and the end of the expected title. Only the end is compared, so the row of the
    // frozen bunny leaves open what it is called.
    const std::tuple<std::string, Prepare, std::string> cases[] = {
        {"f2/fruit", {}, "Field, Fruit (unknown tribe)"},
        {"f1",
         [](TestMatch& m) {
             // Both effects are set, yet the title is to mention only the flood.
             Place(m).hasRoad = true, Place(m).effects = {Effect::Swamped, Effect::Flooded};
         },
         "Field, road (flooded)"},
        {"f/city", {}, "Village"},
        {"f1/temple", {}, "Temple level 1/6"},
        {"w/lighthouse", {}, "Northern Lighthouse"},
        {"f+bunny9", [](TestMatch& m) { Place(m).unit->xp = 1, Place(m).unit->AddEffect(UnitEffect::Frozen); },
         " (frozen) (1/3\u00A0wins)"},
    };
    for (const auto& [place, prepare, title] : cases) {
        OpenPlace(place, prepare);
        // The header follows what is selected: the unit where one stands, otherwise the tile.
        TileAt({1, 1}).GetUnit() ? SelectUnit() : SelectTile();
        EXPECT_THAT(Bar().header->text, testing::EndsWith(title));
    }
}

TEST_F(Tips, WhatTheMatchLacksGivesAWarningAndNoTip)
{
    OpenPlace("f1/temple");
    // A copy, so that setting its growth rate to zero leaves the rules of the match alone.
    ImprovementData neverGrowing = Match().GetGameLogicData().GetImprovementData(ImprovementData::Type::Temple);
    neverGrowing.growthRate = 0;
    // Passes the temple's data whichever tile is asked about. Tile (1, 1) has a temple and fails
    // on the growth rate, while (0, 1) has no improvement to go with the data.
    const auto tipAt = [&](WorldCoordinates place) {
        return TileTipGenerator::GetTileTip(*TileAt(place).Data(), {}, *GameManager::LocalPlayer(), &neverGrowing, nullptr,
                                            nullptr);
    };
    // Drops what opening the place may have logged, so that the last check sees just the warnings
    // of the two calls.
    TakeWarnings();
    EXPECT_EQ(tipAt({1, 1}), "");
    EXPECT_EQ(tipAt({0, 1}), "");
    // Exactly two warnings, in the order of the calls above.
    EXPECT_THAT(TakeWarnings(), ElementsAre(HasSubstr("growth rate"), HasSubstr("no state")));
}

TEST_F(Tips, EveryBuildingTechnologyAndUnitOfTheRulesIsToldInWords)
{
    OpenPlace("f1");
    const GameLogicData& rules = Match().GetGameLogicData();
    for (const auto& [type, improvement] : rules.AllImprovementData()) {
        const std::string text = BuildingUtils::GetInfo({}, *rules.TryGetData(type));
        // Hidden types may have no text, but what they have must still be finished.
        EXPECT_TRUE(IsFinished(text) && (rules.TryGetData(type)->hidden || !text.empty())) << Format("{0}: {1}", type, text);
    }
    for (const auto& [type, tech] : rules.AllTechData()) {
        const std::string text = TechUtils::GetInfo(rules.GetTechData(type));
        // A text that is there ends with a full stop and a blank, as in the riding example at the
        // end of this test.
        EXPECT_TRUE(IsFinished(text) && (text.empty() || text.ends_with(". "))) << text;
    }
    for (const auto& [type, unit] : rules.AllUnitData()) {
        // Built from the rules alone, without a unit of the match, so it has to cope with having
        // no health, owner or effects to show.
        UnitPopup& popup = PopupManager::GetUnitPopup({.unitData = rules.TryGetData(type)});
        popup.ShowInstant();
        for (const Label* const label : popup.object.Below<Label>()) EXPECT_TRUE(IsFinished(label->text)) << label->text;
        popup.Hide();
    }
    EXPECT_EQ(BuildingUtils::GetInfo({}, rules.GetImprovementData(ImprovementData::Type::Farm), nullptr,
                                     GameManager::LocalPlayer(), TileAt({1, 1}).Data()),
              "Brings 2 inhabitants to Osa. Needs a tile with Crop.");
    // Comes after the farm check, which expects the name Osa. The tribe decides which unit Riding
    // unlocks, here the Hexapod.
    Match().GetPlayer(1).tribe = TribeData::Type::Doruvuv;
    const ResearchCommand riding(1, TechData::Type::Riding);
    EXPECT_EQ(CommandExtensions::GetInfo(&riding), "Learn Riding. Your cities can train: Hexapod. ");
}

TEST_F(Tips, WhoIsCalledCostsWhatTheCallCostsAndIsToldInNumbers)
{
    OpenPlace("t1/game", [](TestMatch& match) { Learn(match, TechData::Type::ForestMagic); });
    SelectTile();
    // The button is there because the player has learned ForestMagic and the selected tile holds
    // game.
    Button("build_EnchantAnimal").OnButtonClicked();
    const GameLogicData& rules = Match().GetGameLogicData();
    const ImprovementData& call = rules.GetImprovementData(ImprovementData::Type::EnchantAnimal);
    const UnitData& beast = rules.GetUnitData(ImprovementExtensions::CreatesUnit(call));
    // The numbers must stand on a line of their own, worded just as DescribeNumbers does it.
    EXPECT_THAT(Popup()->Description(), HasSubstr("\n" + UnitPopup::DescribeNumbers(beast, SkinType::Default)));
    Popup()->Hide();
    // The popup is given only the unit's data and still has to show the price of the call that
    // creates it.
    EXPECT_EQ(PopupManager::GetUnitPopup({.unitData = &beast}).cost(), static_cast<float>(call.cost));
    // Keeps the check above meaningful: with equal prices it would pass whichever one the popup
    // took.
    EXPECT_NE(call.cost, beast.cost);
}

TEST_F(Tips, ThePopupOfAUnitShowsItsBonusesWithoutNoise)
{
    // One health and two effects at once, so that the rows have to show changed values.
    OpenPlace("f1+mermaidwarrior", [](TestMatch& match) {
        Place(match).unit->health = 1;
        Place(match).unit->effects = {UnitEffect::Boosted, UnitEffect::Poisoned};
    });
    SelectUnit();
    Bar().OnInfoButtonClicked();
    UnitPopup* const popup = PopupManager::GetCurrentPopup<UnitPopup>();
    ASSERT_TRUE(popup);
    // One matcher for each row, in order. The second and fourth show an addition, the third a
    // factor, and the last is a bare number because nothing changes it.
    EXPECT_THAT(Values(*popup), ElementsAre(testing::StartsWith("1/"), testing::EndsWith(" (+0.5)"), testing::EndsWith(" (x0.7)"),
                                            testing::EndsWith(" (+1)"), "1"));

    // Swimming has no button, and the one that follows it is still the right one.
    const std::vector<UITextButton*> abilities = popup->abilityButtonContainer->object.Below<UITextButton>();
    // Stops here if the count is wrong, because the next line takes the first button without
    // looking.
    ASSERT_THAT(abilities, testing::SizeIs(1));
    abilities.front()->OnButtonClicked();
    EXPECT_EQ(Popup()->Description(), Localization::Get("tooltip.ability.Dash"));

    OpenPlace("f1+giant");
    SelectUnit();
    Bar().OnInfoButtonClicked();
    // Compared whole, so any sentence about wins would make it fail.
    EXPECT_EQ(Popup()->Description(), "From Osa.") << "its wins do not count";
}

} // namespace tips_test
