/*
 * Checks that the bar offers what the rules offer, and that a press sends the offered command once
 * or explains why it cannot. Expected builds the list from the rules, CheckButtons compares it
 * with the buttons, and Press clicks one and returns what reached the command stack. In large
 * generated matches CheckPosition goes through the explored tiles in both bars and notes the
 * offers, and PressWhatIsNew then tries those of a new kind, putting the position back after each
 * press. The later tests draw small places for single commands, refusals and popups.
 */
#include "client/assets/UIIconData.h"
#include "client/hud/actionbar/tips/SelectionTips.h"
#include "client/hud/actionbar/tips/TileTipGenerator.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/mapview/tiles/Building.h"
#include "logic/commands/UpgradeCommand.h"
#include "logic/match/GameStateUtils.h"
#include "tests/client/hud/actionbar/BarTest.h"

namespace orders_test {

/// What a button stands for, as it can be compared and read.
std::string Describe(const std::string& what, int32_t cost, bool isActive)
{
    return Format("{0} for {1}, {2}", what, cost, isActive);
}

// Offers gather during one position and are used up at its end, while the pressed names last for
// the whole test, so a kind of button that worked in one match is not pressed again in the next.
class Orders : public BarTest {
protected:
    // Two commands count as equal when their serialized bytes are, so an offered one can be
    // compared with the one on the stack even if they are different objects. The bytes are written
    // for the version of the open match.
    static std::vector<uint8_t> Bytes(const CommandBase& command) { return CommandBase::ToByteArray(command, Match().Version); }

    static int32_t CostOf(const CommandBase& command)
    {
        const GameLogicData& rules = Match().GetGameLogicData();
        if (const auto* const train = dynamic_cast<const TrainCommand*>(&command)) return rules.GetUnitData(train->Type).cost;
        if (const auto* const upgrade = dynamic_cast<const UpgradeCommand*>(&command))
            return rules.GetUnitData(upgrade->Type).cost;
        const auto* const build = dynamic_cast<const BuildCommand*>(&command);
        const int32_t cost = build ? rules.GetImprovementData(build->Type).cost : 0;
        // A button without a price reports -1, so a building that costs 0 and a command that
        // builds nothing both become -1, while a building for 5 stays 5. Training and upgrading
        // have returned their cost above, even if it is 0.
        return cost > 0 ? cost : -1;
    }

    /// By the rules alone.
    static std::multiset<std::string> Expected(const TileData& tile, bool isUnit)
    {
        const PlayerState& player = *GameManager::LocalPlayer();
        // A multiset ignores the order of the buttons, but still notices one that is shown twice
        // or is missing once.
        std::multiset<std::string> offers;
        const auto add = [&](const auto& commands) {
            // Validity decides only whether the button is active. An offer that cannot be carried
            // out now is still expected in the bar, greyed.
            for (const auto& command : commands)
                offers.insert(Describe(command->ToString(), CostOf(*command), command->IsValid(Match())));
        };
        // A selected unit brings its own actions and nothing of the tile beneath it.
        if (isUnit) {
            add(CommandUtils::GetUnitActions(Match(), player, tile, true));
            return offers;
        }
        add(CommandUtils::GetBuildableImprovements(Match(), player, tile, true));
        add(CommandUtils::GetTrainableUnits(Match(), player, tile, true));
        add(CommandUtils::GetImprovementAbilities(Match(), player, tile, true));
        const GameLogicData& rules = Match().GetGameLogicData();
        // A resource whose improvement the player could still unlock, but has not, gets a
        // suggestion in place of a command. It has no price and is inactive, hence -1 and false.
        // One that is unlocked already comes from the buildable improvements above.
        if (const ResourceState* const resource = tile.GetResource(Match(), player.Id))
            for (const ImprovementData* const improvement : rules.GetImprovementForResource(resource->type))
                if (rules.IsUnlockable(improvement->type(), &player) && !rules.IsUnlocked(improvement->type(), &player))
                    offers.insert(Describe(Format("{0}", improvement->type()), -1, false));
        return offers;
    }

    static void CheckButtons(const TileData& tile, bool isUnit)
    {
        SCOPED_TRACE(Format("at {0}", tile.coordinates));
        std::multiset<std::string> shown;
        // Starts at the value of a button without price, so those have to come first and the
        // prices must not fall from one button to the next: -1, -1, 2, 5 passes, 2, -1 does not.
        float lastCost = -1;
        for (const Ref<UIRoundButton>& button : Bar().Buttons()) {
            const ButtonOrder& order = *button->object.Get<ButtonOrder>();
            // A button holds either a command or, if that is null, a suggestion, which is written
            // the same way as in Expected so that the two sets can match.
            shown.insert(Describe(order.command ? order.command->ToString() : Format("{0}", order.suggestion),
                                  static_cast<int32_t>(button->Cost()), button->buttonActive));
            EXPECT_LE(std::exchange(lastCost, button->Cost()), button->Cost());
            EXPECT_TRUE(IsFinished(button->text())) << button->text();
            EXPECT_TRUE(button->iconContent() || button->sprite()) << button->object.name;
            // This sprite stands in for a missing icon, so having some sprite is not enough.
            EXPECT_NE(button->sprite(), UIIconData::Get().GetSprite("Unknown")) << button->object.name;
        }
        EXPECT_EQ(shown, Expected(tile, isUnit));
        // Quick actions belong to tiles in the wide bar. An empty bar is left out, since it has
        // nothing to put into a ring.
        if (!shown.empty()) EXPECT_EQ(Bar().HasQuickActions(), !isUnit && !SettingsUtils::UseCompactUI.Get());
    }

    void CheckTexts(const Tile& tile)
    {
        const PlayerState& player = *GameManager::LocalPlayer();
        // The texts are asked for directly, so this also reaches tips that the bar is not showing
        // at the moment.
        std::vector texts{SelectionTips::GetTileTip(&tile, player),
                          TileTipGenerator::GetTileTipHeader(*tile.Data(), tile.GetVisualSkinTypeForTile(), player, Match(),
                                                             Match().GetGameLogicData())};
        if (const Building* const building = tile.GetImprovement())
            texts.insert(texts.end(),
                         {SelectionTips::GetBuildingTitle(*building, player), SelectionTips::GetBuildingInfo(*building, player)});
        if (const Unit* const unit = tile.GetUnit())
            texts.insert(texts.end(), {SelectionTips::GetUnitTitle(*unit), SelectionTips::GetUnitTip(unit, player.Id, {})});
        for (const std::string& text : texts) EXPECT_TRUE(IsFinished(text)) << text;
    }

    /// Of eight crowded worlds, counted on from that one, the first in which the tribe lives to see the turn.
    static PreparedMatch MakeLargeMatch(TribeData::Type tribe, int32_t firstWorld, int32_t turn)
    {
        // The loop has no condition of its own: it ends by returning a match or by throwing.
        for (int32_t world = firstWorld;; ++world) {
            try {
                // Eight worlds in a row cover four first arguments on both kinds of map. World 5,
                // for example, gives "2" and an archipelago, because 5 % 4 + 1 is 2 and 5 % 8 is
                // not below 4.
                return PreparedMatch::Make({Format("{0}", world % 4 + 1), "--size", "30", "--players", "16", "--mode", "sandbox",
                                            "--turns", "50", "--preset", world % 8 < 4 ? "continents" : "archipelago", "--turn",
                                            Format("{0}", turn), "--tribe", EnumExtensions::GetName(tribe)});
            } catch (const std::runtime_error& error) {
                // Only a tribe that dies too early earns another try. Any other error goes on at
                // once, and so does this one after the eighth world: starting from 3, the last try
                // is 10.
                if (world == firstWorld + 7 || !std::string_view(error.what()).starts_with("Player 1 never begins")) throw;
            }
        }
    }

    /// Every tile that the person has seen and every unit there, in both bars.
    void CheckPosition()
    {
        // Throws away what opening the match has logged, so that the check at the end sees only
        // the warnings of this walk.
        TakeWarnings();
        for (const bool isCompact : {false, true}) {
            SetCompact(isCompact);
            for (const TileData& tile : Match().Map.tiles) {
                if (!tile.GetExplored(GameManager::LocalPlayer()->Id)) continue;
                // The buttons are compared without any waiting, so they have to be complete as
                // soon as the selection is made, before the bar has slid in.
                SelectTile(tile.coordinates);
                CheckButtons(tile, false);
                NoteOffers(false);
                if (Unit* const unit = TileAt(tile.coordinates).GetUnit()) {
                    InputEvents::OnUnitSelected.Raise(unit);
                    CheckButtons(tile, true);
                    NoteOffers(true);
                }
                // The texts are checked in one of the two passes, which is enough because they are
                // built without the bar.
                if (!isCompact) CheckTexts(TileAt(tile.coordinates));
            }
        }
        // Back to the wide bar before pressing, since Press works with whichever bar is current.
        SetCompact(false);
        EXPECT_THAT(TakeWarnings(), testing::Each(testing::Not(testing::HasSubstr("Tip"))));
        PressWhatIsNew();
    }

    void NoteOffers(bool isUnit)
    {
        // Suggestions carry no command and could send nothing, so they are not noted. The shared
        // pointer keeps the command alive after the bar has replaced its buttons.
        for (const Ref<UIRoundButton>& button : Bar().Buttons())
            if (const auto& command = button->object.Get<ButtonOrder>()->command)
                offers.push_back({button->object.name.substr(std::strlen("Order_")), command, Bar().Coordinates(), isUnit});
    }

    /// One button of each kind that no position before has had, with stars enough for all of them.
    void PressWhatIsNew()
    {
        // The stars are set before the copy, so they are there again each time the position is
        // restored.
        GameManager::LocalPlayer()->SetCurrency(100);
        const GameState position = Match().Copy();
        // The exchange empties the member for the next position, while the loop runs over the old
        // list.
        for (const Offer& offer : std::exchange(offers, {})) {
            // The order matters: an offer that is invalid here does not enter its name, so a later
            // position may still try that kind.
            if (!offer.command->IsValid(position) || !pressed.insert(offer.name).second) continue;
            for (const bool wantsInfo : {true, false}) {
                SCOPED_TRACE(offer.name + (wantsInfo ? ", with info" : ""));
                SettingsUtils::InfoOnBuild.Set(wantsInfo);
                offer.isUnit ? SelectUnit(offer.place) : SelectTile(offer.place);
                bool hasAsked = false;
                EXPECT_THAT(Press(Button(offer.name), hasAsked), testing::ElementsAre(Bytes(*offer.command)));
                // The address tells the played state from the restored one, as the reset below
                // puts another object in its place.
                const GameState* const played = &Match();
                // The session gets a fresh copy, because the same position is needed for the
                // second round and for later offers.
                Session().UpdateGameState(position.Copy(), StateUpdateReason::StateReset);
                RunUntil([&] {
                    // A popup that the command has brought up is answered while the old state
                    // still stands, since it could hold up the queue that the reset waits in. The
                    // wait ends when the new state is in and nothing is being processed.
                    if (&Match() == played && Popup()) Answer();
                    return &Match() != played && !Pump().IsProcessing();
                });
            }
        }
    }

    /// Presses it, and the last button of the popup that follows. Gives the commands that the session got.
    std::vector<std::vector<uint8_t>> Press(UIRoundButton& button, bool& hasAsked)
    {
        const size_t before = Match().CommandStack.size();
        button.OnButtonClicked();
        // A popup counts as a question only if nothing was sent before it. One that appears after
        // the command is a consequence and must not be confirmed here.
        if ((hasAsked = Popup() && Match().CommandStack.size() == before)) {
            EXPECT_TRUE(IsFinished(Popup()->Header() + " " + Popup()->Description())) << Popup()->Header();
            Popup()->Buttons().back()->OnButtonClicked();
        }
        Settle();
        std::vector<std::vector<uint8_t>> got;
        // The stack is compared from its old size on, so the result holds the new commands alone.
        // Empty means that nothing was sent, and two entries mean a double order.
        for (size_t i = before; i < Match().CommandStack.size(); ++i) got.push_back(Bytes(*Match().CommandStack[i]));
        return got;
    }
    static void GivePassenger(TestMatch& match)
    {
        const UnitData& warrior = match.GetGameLogicData().GetUnitData(UnitData::Type::Warrior);
        // The middle tile must already hold the ship, so this can run only on a place drawn with
        // one.
        match.Tile(1, 1).unit->passengerUnit = UnitState::Create(match, 1, 0, warrior, {1, 1}, {0, 0});
    }

    // Kept by name and place rather than by button, because the next selection replaces the
    // buttons. That is enough to select again and find the same one.
    struct Offer {
        std::string name;
        std::shared_ptr<const CommandBase> command;
        WorldCoordinates place;
        bool isUnit;
    };
    std::vector<Offer> offers;
    std::set<std::string> pressed;
};

TEST_F(Orders, InRealMatchesOfEveryTribeTheButtonsAreWhatTheRulesOfferAndGiveIt)
{
    Manager();
    int32_t count = 0;
    for (const TribeData* const tribe : GameStateUtils::GetTribes(VersionManager::GAME_VERSION)) {
        SCOPED_TRACE(Format("{0}", tribe->type()));
        // The count shifts both world and turn, so the tribes do not all play the same match: the
        // fourth starts with world 3 and is looked at on turn 16.
        OpenMatch(MakeLargeMatch(tribe->type(), count, 10 + count * 2));
        CheckPosition();
        ++count;
    }
    OpenMatch({"13", "--size", "16", "--players", "2", "--mode", "sandbox", "--turns", "50", "--preset", "archipelago", "--turn",
               "40"});
    CheckPosition();
    // An older rule version has its own data and its own byte format, and both are taken from the
    // open match.
    OpenMatch(
        {"1", "--size", "14", "--players", "3", "--mode", "sandbox", "--turns", "50", "--game-version", "98", "--turn", "15"});
    CheckPosition();
    // Guards against a run that passes because hardly anything was offered.
    EXPECT_GT(pressed.size(), 30);
}

TEST_F(Orders, EveryKindOfCommandReachesTheSessionOnce)
{
    // Whether a popup comes before the command: not at all, only while the setting for info is on,
    // or regardless of it.
    enum Asks { Never, IfWanted, Always };
    struct Case {
        std::string button, place;
        Asks asks = Never;
        Prepare prepare = {};
        std::string neighbour = "f";
    };
    // Each place is drawn with just what makes its button possible. A warrior recovers only when
    // hurt, hence 30 health, and is promoted with 3 xp; healing and boosting need a friend on the
    // neighbouring tile, and freezing and breaking ice need water or ice there.
    const Case cases[] = {
        {"capture", "f/city+warrior1"},
        {"examineruins", "f/ruin+warrior1"},
        {"recover", "f1+warrior", Never, [](TestMatch& m) { m.Tile(1, 1).unit->health = 30; }},
        {"healothers", "f1+mindbender", Never, [](TestMatch& m) { m.Tile(2, 1).unit->health = 30; }, "f1+warrior"},
        {"disembark", "w1/bridge+transportship", Never, GivePassenger},
        {"promote", "f1+warrior", Never, [](TestMatch& m) { m.Tile(1, 1).unit->xp = 3; }},
        {"freezearea", "f1+nivalu", Never, {}, "w"},
        {"breakice", "f1+warrior", Never, {}, "i"},
        {"upgrade_Scoutship", "w1+transportship", IfWanted, GivePassenger},
        {"disband", "f1+warrior", Always},
        {"boost", "f1+shaman", Never, {}, "f1+warrior"},
        {"explode", "f1+zheray"},
        {"build_StarFishing", "w/starfish+scoutship1", Never, GivePassenger},
        {"build_Farm", "f1/crop", IfWanted},
        {"build_EnchantAnimal", "t1/game", IfWanted},
        {"destroy", "f1/farm", Always},
        {"decompose", "f1/farm"},
        {"train_Rider", "f1/city", IfWanted},
    };
    for (const Case& one : cases)
        for (const bool wantsInfo : {true, false}) {
            // A command that asks in neither case would only repeat the first round.
            if (!wantsInfo && one.asks == Never) continue;
            SCOPED_TRACE(one.button + (wantsInfo ? ", with info" : ""));
            SettingsUtils::InfoOnBuild.Set(wantsInfo);
            OpenPlace(
                one.place,
                [&](TestMatch& match) {
                    // Runs before the case's own preparation, so that one can still change what is
                    // known.
                    LearnAll(match);
                    if (one.prepare) one.prepare(match);
                },
                one.neighbour);
            // A place with a unit is tested through the unit, any other through its tile. Farms,
            // crops and cities are therefore drawn without one.
            TileAt({1, 1}).GetUnit() ? SelectUnit() : SelectTile();
            Settle();
            CheckButtons(*TileAt({1, 1}).Data(), TileAt({1, 1}).GetUnit());
            // Read before the press, since the bar drops its buttons once the order is given.
            const auto wanted = Bytes(*Button(one.button).object.Get<ButtonOrder>()->command);
            bool hasAsked = false;
            EXPECT_THAT(Press(Button(one.button), hasAsked), testing::ElementsAre(wanted));
            EXPECT_EQ(hasAsked, one.asks == Always || (one.asks == IfWanted && wantsInfo));
            // An order ends the selection, so the bar has to be closed and empty afterwards.
            EXPECT_FALSE(Bar().ShouldShow());
            EXPECT_FALSE(Bar().HasButtons());
        }
}

TEST_F(Orders, WhatCannotBeDoneSaysWhyAndSendsNothing)
{
    const Prepare oneStarShort = [](TestMatch& match) {
        LearnAll(match);
        // One star below the price, so the message has to name exactly the 1 star that is missing.
        match.Player(1).SetCurrency(match.GetGameLogicData().GetUnitData(UnitData::Type::Warrior).cost - 1);
    };
    bool hasAsked = false;
    OpenPlace("f1/city", oneStarShort);
    SelectTile();
    Settle();
    EXPECT_TRUE(Button("train_Warrior").buttonExpensive);
    // Press has already answered the first popup with its last button, so the one that is still
    // open afterwards is the refusal.
    EXPECT_THAT(Press(Button("train_Warrior"), hasAsked), testing::IsEmpty());
    ASSERT_TRUE(Popup());
    EXPECT_THAT(Popup()->Description(), testing::HasSubstr(Localization::Get("actionbox.toodear", "1 star")));
    PopupManager::HideCurrentPopup();
    // Without the info popup the click goes straight to the order, which must be refused as well.
    SettingsUtils::InfoOnBuild.Set(false);
    EXPECT_THAT(Press(Button("train_Warrior"), hasAsked), testing::IsEmpty());
    SettingsUtils::InfoOnBuild.Set(true);

    OpenPlace("f1+shaman");
    SelectUnit();
    Settle();
    // The shaman stands alone, so there is nobody to boost. The button is clicked directly,
    // because Press would close the popup whose text is read next.
    Button("boost").OnButtonClicked();
    ASSERT_TRUE(Popup());
    EXPECT_EQ(Popup()->Description(), Localization::Get("actionbox.cantperformaction.boost"));

    OpenPlace("w/starfish+transportship1", [](TestMatch& match) {
        LearnAll(match);
        match.Player(1).SetCurrency(0);
        GivePassenger(match);
    });
    SelectUnit();
    Settle();
    EXPECT_TRUE(Button("upgrade_Scoutship").buttonExpensive);
    // Fishing here takes a scoutship, and this is still a transport. The press brings a popup, but
    // confirming it sends nothing.
    EXPECT_THAT(Press(Button("build_StarFishing"), hasAsked), testing::IsEmpty());
    EXPECT_TRUE(hasAsked);

    // The live state is changed, so the unit has to be selected again for the buttons to take up
    // the new stars.
    Match().GetPlayer(1).SetCurrency(50); // now it is only abroad
    SelectUnit();
    Settle();
    // Price is no obstacle any more, but the water belongs to nobody. This refusal comes as a
    // single notification and not as a popup, hence hasAsked is false.
    EXPECT_THAT(Press(Button("upgrade_Scoutship"), hasAsked), testing::IsEmpty());
    EXPECT_FALSE(hasAsked);
    EXPECT_THAT(NotificationManager::instance->Notifications(), testing::SizeIs(1));
}

TEST_F(Orders, TheEndOfASelectionClosesWhatAsksAboutItAndNothingElse)
{
    OpenPlace("f1/city", &LearnAll);
    SelectTile();
    Settle();
    // A notice that has nothing to do with the selection is opened first, so it lies under the
    // question and must be the only one left when the selection ends.
    BasicPopup& notice = PopupManager::GetBasicPopup({"What", "", {{"buttons.ok"}}});
    notice.IsNotice = true;
    notice.ShowInstant();
    Button("train_Warrior").OnButtonClicked();
    EXPECT_EQ(PopupManager::OpenPopups().size(), 2U) << "The question comes on top";
    InputEvents::OnSelectionCleared.Raise();
    EXPECT_THAT(PopupManager::OpenPopups(), testing::ElementsAre(&notice));
}

TEST_F(Orders, AFullCityIsNotTooDear)
{
    OpenPlace("f1+warrior", [](TestMatch& match) {
        // Both obstacles hold at once: there are no stars, and three warriors leave the capital no
        // room. The limit has to win, so the button is inactive without being marked as too
        // expensive.
        match.Player(1).SetCurrency(0);
        match.AddUnit(1, UnitData::Type::Warrior, 0, 1).home = {0, 0};
        match.AddUnit(1, UnitData::Type::Warrior, 1, 0).home = {0, 0};
    });
    SelectTile({0, 0});
    EXPECT_FALSE(Button("train_Warrior").buttonActive);
    EXPECT_FALSE(Button("train_Warrior").buttonExpensive);
    Button("train_Warrior").OnButtonClicked();
    EXPECT_THAT(Popup()->Description(), testing::HasSubstr(Localization::Get("tooltip.tile.limit")));
}

TEST_F(Orders, NothingIsSentOnceTheTurnIsAnothers)
{
    OpenPlace("f1+warrior", [](TestMatch& match) { match.Tile(1, 1).unit->health = 30; });
    SelectUnit();
    Settle();
    const size_t before = Match().CommandStack.size();
    // The turn passes behind the bar's back, so its button is still the active one from before.
    // The check therefore has to happen at the click. Index 1 is the second player.
    Match().CurrentPlayerIndex = 1;
    Button("recover").OnButtonClicked();
    ASSERT_TRUE(Popup());
    EXPECT_EQ(Popup()->Description(), Localization::Get("actionbox.cantperformaction.description"));
    EXPECT_EQ(Match().CommandStack.size(), before);
    Match().CurrentPlayerIndex = 0;
}

TEST_F(Orders, ALockedResourceNamesTheTechnologyThatItNeeds)
{
    OpenPlace("t1/game");
    SelectTile();
    // Nothing is known in this match, so the game on the tile yields a suggestion named after the
    // technology instead of a build button.
    EXPECT_FALSE(Button("learn_Hunting").buttonActive);
    Button("learn_Hunting").OnButtonClicked();
    ASSERT_TRUE(Popup());
    EXPECT_THAT(Popup()->Description(), testing::EndsWith(Localization::Get("tooltip.tile.extract.research", "Hunting")));
    Popup()->Buttons().back()->OnButtonClicked();
    // The bar closes with the click itself, while the tech tree may need the time of Settle to
    // open.
    EXPECT_FALSE(Bar().ShouldShow());
    Settle();
    EXPECT_EQ(UIManager::Instance->CurrentScreen(), Screens::TechTree);
    EXPECT_FALSE(Popup());
}

} // namespace orders_test
