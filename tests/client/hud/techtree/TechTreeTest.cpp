/*
 * Drives the technology tree of a running match and checks its layout, the states and prices of
 * its nodes, the popups they open and how both follow the match. The fixture opens a match and
 * shows the screen; a test then changes the match, through Arrange or directly through Me(), lets
 * frames run and reads the nodes and popups back. Where a test writes into the state directly, it
 * may have to raise the game event itself before the screen takes notice. Tree() and Me() look
 * their object up at each call, so they stay right after a screen or a state has been replaced.
 */
#include "client/assets/UIIconData.h"
#include "client/core/events/GameEvents.h"
#include "client/hud/techtree/TechPopup.h"
#include "client/hud/techtree/TechView.h"
#include "logic/data/GameLogicData.h"
#include "stage/draw/Window.h"
#include "tests/client/hud/HudTest.h"
#include "tests/client/session/story/StoryTest.h"
#include "tests/support/CountedMemory.h"
#include "tests/support/TableServer.h"
#include "tools/match/prepared/Arrangement.h"
#include "tools/match/prepared/Rehearsal.h"

namespace tech_tree_test {

using State = TechItem::State;
using Tech = TechData::Type;
using testing::HasSubstr;
using testing::Not;

class TechTree : public WithHud<StoryTest> {
protected:
    ~TechTree() override { Stage::Clear(); } // while the server is still there

    void OpenTree(const std::string& tribe = "rodevan")
    {
        OpenMatch({"42", "--players", "2", "--mode", "perfection", "--tribe", tribe});
        UIManager::Instance->ShowScreen(Screens::TechTree);
        Run(0.1);
    }
    static TechView& Tree() { return *TechView::Current(); }
    static PlayerState& Me() { return *GameManager::LocalPlayer(); }
    static State StateOf(Tech tech) { return Ref(Tree().FindItem(tech))->GetState(); }
    // Goes through the button of the node, so the way from the press to the popup is tested along
    // with what the popup shows.
    static TechPopup& Open(TechItem& item)
    {
        item.button->OnButtonClicked();
        return *Ref(PopupManager::GetCurrentPopup<TechPopup>());
    }
    static TechPopup& Open(Tech tech) { return Open(*Ref(Tree().FindItem(tech))); }

    // A picture counts as its own when it differs from the sprite named "Unknown". Hidden images
    // are looked at too, and a holder without images fails, since the loop alone would then pass
    // without having checked anything.
    static void ExpectOwnPicture(const Object& holder)
    {
        const std::vector<Image*> images = holder.Below<Image>(Hidden::Include);
        EXPECT_FALSE(images.empty());
        for (const Image* const image : images) EXPECT_NE(image->sprite.Get(), UIIconData::Get().GetSprite("Unknown"));
    }

    /// Of its letters, as they are seen: the tree may be shrunk.
    static float SizeOf(const Label& name) { return name.ShownFontSize() * name.object.World().y.Length(); }

    /// Every tag as if it were shown, and as wide as it may get; a name has to stay on its own disc.
    static void ExpectRoomOfItsOwn(const TechItem& item)
    {
        // Measured from the middle of the price widget and not from its present width: 54 by 24,
        // for each node alike.
        const auto tagOf = [](const TechItem& node) {
            const Vec2 middle = node.resourceWidget->object.Get<Box>()->World().Center(), half{27, 12};
            return Rect::Between(middle - half, middle + half);
        };
        constexpr float ROUNDING = 11, RIM = 2; // of a disc, on which a price may lie
        const Rect tag = tagOf(item), disc = item.rectTransform().World();
        // The tag has round ends. Taking 11 off each side of 54 by 24 leaves a core of 32 by 2,
        // and whatever lies within 11 of that core is the tag.
        const Vec2 low = tag.LowerLeft() + Vec2{ROUNDING, ROUNDING}, high = tag.UpperRight() - Vec2{ROUNDING, ROUNDING};
        for (const TechItem* const other : Tree().Items()) {
            if (other == &item) continue;
            const Vec2 middle = other->rectTransform().World().Center();
            // Clamping the middle of the other disc to the core gives the nearest point of the
            // core. The distance from there, less the rounding, is the distance to the edge of the
            // tag; it may be up to 2 shorter than the radius, so a tag may just lie on a rim.
            const Vec2 nearest{std::clamp(middle.x, low.x, high.x), std::clamp(middle.y, low.y, high.y)};
            EXPECT_GT((disc.Center() - middle).Length(), disc.width * 1.15f) << other->object.name;
            EXPECT_GT((nearest - middle).Length() - ROUNDING, disc.width / 2 - RIM) << other->object.name;
            if (!other->isBasicNode()) EXPECT_FALSE(tag.Touches(tagOf(*other))) << other->object.name;
        }
        const Label& name = item.label->TextComponent();
        // Letter by letter, because the box of a label says little about where its text ends. Each
        // middle has to be more than 3 inside the rim, and half a letter below it has to be still
        // above the tag.
        for (const Character& letter : name.Characters()) {
            const Vec2 middle = name.object.ToWorld((letter.lowerLeft + letter.upperRight) / 2);
            EXPECT_LT((middle - disc.Center()).Length(), disc.width / 2 - 3);
            EXPECT_GT(middle.y - SizeOf(name) / 2, tag.UpperRight().y);
        }
    }

    static void ExpectAllIsExplained(TechItem& item)
    {
        TechPopup& popup = Open(item);
        // A brace that is left in a text is a placeholder that nobody has filled in.
        EXPECT_THAT(popup.Header() + popup.Description(), Not(HasSubstr("{")));
        EXPECT_THAT(popup.UnlockButtons().size(), testing::AllOf(testing::Le(4), item.iconContainer->object.Children().size()));
        for (const Ref<TechUnlockButton>& button : popup.UnlockButtons()) {
            SCOPED_TRACE(button->label->Key());
            EXPECT_TRUE(Localization::HaveKey(button->label->Key()));
            ExpectOwnPicture(button->iconContainer->object);
            button->OnButtonClicked();
            // Has to stop here: if no second popup came up, the Hide below would close the very
            // popup whose buttons are being walked through.
            ASSERT_NE(Popup(), &popup);
            EXPECT_THAT(Popup()->Header() + Popup()->Description(), Not(HasSubstr("{")));
            Popup()->Hide();
        }
        popup.Hide();
    }

    // Filled only by the test that opens a multiplayer game. The manager is given its address and
    // not a copy, so it has to outlive whatever on the stage may still use it.
    std::optional<TableServer> server;
};

TEST_F(TechTree, WhoeverChoosesOnHasReadWhatWasTold)
{
    OpenTree();
    Me().SetCurrency(100);
    Rehearsal::Play("NewTask", 1, 1, Completion([] {}));
    // The popup of the task has to be showing before the node is pressed; only then does the
    // single popup a second later prove that the two do not pile up.
    RunUntil([] { return Popup(); });
    TechPopup& popup = Open(Tech::Hunting);
    Run(1);
    EXPECT_THAT(PopupManager::OpenPopups(), testing::SizeIs(1));
    EXPECT_EQ(popup.buttonData().back().state, PopupButtonData::States::Selected);
}

TEST_F(TechTree, IsWholeForEveryTribeUnderAllRules)
{
    OpenTree();
    RemoveMap();
    for (const int32_t version : {59, 96, 104, VersionManager::GAME_VERSION}) {
        Match().Version = version;
        for (const TribeData* const tribe : Match().GetGameLogicData().GetAllTribes()) {
            SCOPED_TRACE(Format("{0} in version {1}", tribe->type(), version));
            Me().tribe = tribe->type();
            Me().availableTech = {}; // all is known, so the names stand under their pictures
            for (const TechData* const tech : Match().GetGameLogicData().GetAllTechForTribe(tribe))
                Me().availableTech.push_back(tech->type());
            // The technologies were written past the game's own ways of learning, so what was
            // cached for the tribe before would no longer match them. The frame after this lets
            // the tree take up the new tribe.
            Me().unlockedTechCache = {};
            Run(1.0 / 60);
            std::vector<const TechData*> shown;
            for (TechItem* const item : Tree().Items()) {
                SCOPED_TRACE(item->object.name);
                // Noted before basic nodes are skipped, so these are among the 26 that are
                // compared with the rules, in whatever order.
                shown.push_back(item->GetTechData());
                if (item->isBasicNode()) continue;
                ExpectRoomOfItsOwn(*item);
                EXPECT_FALSE(item->label->TextComponent().IsCut());
                EXPECT_GE(SizeOf(item->label->TextComponent()), 10.99f);
                ExpectOwnPicture(item->iconContainer->object);
                ExpectAllIsExplained(*item);
            }
            EXPECT_EQ(shown.size(), 26);
            EXPECT_THAT(shown, testing::UnorderedElementsAreArray(Match().GetGameLogicData().GetAllTechForTribe(tribe)));
        }
    }
    // Three nodes far to the right, below and above are held to their places within 1. A layout
    // that is turned, mirrored or stretched would pass the checks of distance above, but not this
    // one.
    for (const auto& [tech, place] :
         {std::pair{Tech::Farming, Vec2{140, -2}}, {Tech::Mathematics, {-50, -399}}, {Tech::Chivalry, {-36, 400}}})
        EXPECT_LT((Tree().FindItem(tech)->rectTransform().position - place).Length(), 1);
}

TEST_F(TechTree, OpensWithEverythingInViewOrSaysWhereTheRestLies)
{
    OpenTree();
    const Vec2 before = Window::Size();
    for (const auto& [window, arrows] :
         {std::pair{Vec2{1280, 720}, ""}, {{1000, 1000}, ""}, {{384, 688}, "LeftRight"}, {{1280, 480}, "BelowAbove"}}) {
        SCOPED_TRACE(arrows);
        Window::Resize(int(window.x), int(window.y));
        Run(0.5);
        std::string shown;
        // Joins the names of the visible arrows in the order of the children: "LeftRight" means
        // these two and no other, and an empty text means that nothing lies outside the view.
        for (const Object* const arrow : Tree().moreLeft->Parent()->Children()) shown += arrow->IsActive() ? arrow->name : "";
        EXPECT_EQ(shown, arrows);
        for (TechItem* const item : Tree().Items()) {
            const Vec2 middle = item->rectTransform().World().Center();
            const Graphic* const front = Canvas::HitAt(middle);
            // Without arrows each node has to be in front at its own middle, so none may be
            // outside the window or covered. With arrows some nodes are out of view, and it only
            // matters that no arrow sits on a disc.
            if (shown.empty()) EXPECT_TRUE(front && &front->object == &item->object) << item->object.name;
            const float radius = item->rectTransform().World().width / 2;
            for (const Object* const arrow : Tree().moreLeft->Parent()->Children())
                if (arrow->IsActive()) EXPECT_GT((arrow->Get<Box>()->World().Center() - middle).Length(), radius);
        }
    }
    Window::Resize(int(before.x), int(before.y));
}

TEST_F(TechTree, ATribeLearnsEverythingThroughThePopups)
{
    OpenTree("vazorav");
    for (int learnt = 0; Me().availableTech.size() < 26; ++learnt) {
        ASSERT_LT(learnt, 26);
        // Alternates between little and plenty, so that both sides of the price are seen: with 5
        // stars a price of 5 is still Available and one of 6 is Expensive.
        Arrange("stars", learnt % 2 ? "500" : "5");
        const GameLogicData& rules = Match().GetGameLogicData();
        TechItem* next = nullptr;
        for (TechItem* const item : Tree().Items()) {
            const auto isKnown = [&](const TechItem& node) { return rules.IsUnlocked(node.GetTechData()->type(), &Me()); };
            const int32_t price = rules.GetTechPrice(item->GetTechData(), &Me(), Match());
            // The order of the questions counts: a known node is Complete whatever it costs, its
            // parent is asked about only when it is not known, and the price matters only under a
            // known parent.
            EXPECT_EQ(item->GetState(), isKnown(*item)              ? State::Complete
                                        : !isKnown(*item->Parent()) ? State::Unavailable
                                        : price > Me().currency     ? State::Expensive
                                                                    : State::Available);
            EXPECT_EQ(item->resourceWidget->Amount(), price);
            if (item->resourceWidget->object.IsActive()) next = item;
        }
        ASSERT_TRUE(next);
        // The node was chosen by its visible price, which may be more than the 5 stars of an even
        // round.
        Arrange("stars", "500");
        Open(*next).Buttons().back()->OnButtonClicked();
        AnswerAll();
        EXPECT_EQ(next->GetState(), State::Complete);
    }
    EXPECT_THAT(Tree().infoText->text, HasSubstr("33"));
}

TEST_F(TechTree, AnOpenPopupFollowsStarsPricesAndANewState)
{
    OpenTree();
    Arrange("stars", "0");
    TechPopup& popup = Open(Tech::Mining);
    const float price = popup.resourceWidget->Amount();
    EXPECT_FALSE(popup.Buttons().back()->ButtonEnabled());

    Arrange("stars", "50");
    EXPECT_TRUE(popup.Buttons().back()->ButtonEnabled());
    // One more city makes technologies dearer. The state is changed behind the game's back, so the
    // event is raised by hand to make the popup look again.
    Me().cities += 1;
    GameEvents::OnFinishedProcessing.Raise();
    EXPECT_GT(popup.resourceWidget->Amount(), price);

    // The open popup now gets a whole new state, with the extra city gone and no stars. It has to
    // stay open, read the new player and not the old one, and still have working buttons.
    GameState replaced = Match().Copy();
    replaced.GetPlayer(1).SetCurrency(0);
    replaced.GetPlayer(1).cities -= 1;
    Session().UpdateGameStateImmediate(std::move(replaced), StateUpdateReason::Unknown);
    Step(2);
    GameEvents::OnFinishedProcessing.Raise();
    ASSERT_TRUE(popup.IsShowing());
    EXPECT_FALSE(popup.Buttons().back()->ButtonEnabled());
    popup.UnlockButtons().front()->OnButtonClicked();
    EXPECT_NE(Popup(), &popup);

    Session().ResetGameState(StateUpdateReason::StateReset);
    AnswerAll();
    EXPECT_EQ(Tree().FindItem(Tech::Mining)->resourceWidget->Amount(), price);
}

TEST_F(TechTree, NothingIsLearntInTheTurnOfAnother)
{
    OpenTree();
    Arrange("stars", "50");
    TechPopup& popup = Open(Tech::Mining);
    Match().CurrentPlayerIndex = 1;
    GameEvents::OnStartedProcessing.Raise();
    EXPECT_FALSE(popup.Buttons().back()->ButtonEnabled());
    // Calls the node directly, past the disabled button, so the refusal has to be in the node or
    // behind it as well. The turn is handed back before the check, and with 50 stars a Mining that
    // is still Available was not bought.
    Tree().FindItem(Tech::Mining)->OnResearchTech(0, nullptr);
    Match().CurrentPlayerIndex = 0;
    Idle();
    EXPECT_EQ(StateOf(Tech::Mining), State::Available);
}

TEST_F(TechTree, WhoOnlyWatchesIsOfferedNothing)
{
    // The right side of an assignment is evaluated first. Without this call the server would be
    // made before the manager is there.
    Manager();
    Manager().backend = &server.emplace(TableServer::MakeMatch());
    Manager().OpenMultiplayerGame(Guid::New());
    AnswerAll();
    Arrange("stars", "50");
    UIManager::Instance->ShowScreen(Screens::TechTree);
    const std::vector<TechItem*> items = Tree().Items();
    TechItem& forSale = **std::ranges::find(items, State::Available, &TechItem::GetState);
    EXPECT_EQ(Open(forSale).Buttons().size(), 2);
    // A player who is played by the computer is only watched, so a popup opened from now on has
    // one button less.
    Me().AutoPlay = true;
    EXPECT_EQ(Open(forSale).Buttons().size(), 1);
}

TEST_F(TechTree, TheNextPlayerAtTheDeviceNeverSeesTheTreeOfTheLastOne)
{
    OpenMatch({"42", "--players", "2", "--size", "11", "--people", "2", "--tribe", "vazorav", "--turn", "2"});
    AnswerAll();
    UIManager::Instance->ShowScreen(Screens::TechTree);
    // Holds when each node on show belongs to the tribe of the local player and its look agrees
    // with its state.
    const auto showsOwnTree = [] {
        const GameLogicData& rules = Match().GetGameLogicData();
        const auto own = rules.GetAllTechForTribe(Me().tribe);
        return std::ranges::all_of(Tree().Items(), [&](const TechItem* item) {
            return std::ranges::count(own, item->GetTechData()) && item->Complete() == (item->GetState() == State::Complete);
        });
    };
    HudScreen::Current()->DoNextTurn();
    // The condition does the checking too: it is asked again and again during the handover, so a
    // tree of the wrong player would be caught while it is on and not just at the end. It also
    // answers what is asked, or the second player's turn would never begin.
    RunUntil([&] {
        EXPECT_TRUE(!Tree().IsOn() || showsOwnTree());
        if (WhatAsksThePerson()) Answer();
        return Me().Id == 2 && WhatIsUnderWay().empty() && !WhatAsksThePerson();
    });
    UIManager::Instance->ShowScreen(Screens::TechTree);
    EXPECT_TRUE(showsOwnTree());
}

TEST_F(TechTree, ADragThatBeganOnANodeOpensNothing)
{
    OpenTree();
    Run(2);
    const Box& node = Tree().FindItem(Tech::Mining)->rectTransform();
    const Vec2 start = node.World().Center();
    PressAt(start);
    for (const float way : {20.0f, 40.0f, 60.0f}) Puppet::MovePointer(start + Vec2{0, way}), Step();
    Step(60); // or the tree would be thrown
    Release();
    EXPECT_FALSE(Popup());
    EXPECT_GT(node.World().Center().y, start.y);
    // The same node still answers to a plain click, so the drag has not left it unable to be
    // pressed.
    Click(node.object);
    EXPECT_TRUE(Popup());
}

TEST_F(TechTree, AtRestItMakesNothingAndLaysNothingOut)
{
    OpenTree();
    Run(5);
    Step();
    const size_t before = CountedMemory::allocations;
    Step(10);
    EXPECT_EQ(CountedMemory::allocations - before, 0u); // either would allocate
}

TEST_F(TechTree, BlockingSparesWhatIsKnownAndWhatIsNamed)
{
    OpenTree();
    Arrange("stars", "50");
    Arrange("learn", "riding");
    // The list names what stays open and not what is to be blocked: Mining is on it, Riding is
    // already known, and Shields is neither.
    Tree().ForceBlockTechnologies({Tech::Mining});
    EXPECT_EQ(StateOf(Tech::Mining), State::Available);
    EXPECT_EQ(StateOf(Tech::Riding), State::Complete);
    EXPECT_EQ(StateOf(Tech::Shields), State::Unavailable);
}

TEST_F(TechTree, TheHeadClosesOnlyTheTree)
{
    OpenTree();
    for (const bool escapes : {false, true}) {
        // Lies beneath the tree, so that closing once too often would show.
        UIManager::Instance->ShowScreen(Screens::StatsScreen);
        UIManager::Instance->ShowScreen(Screens::TechTree);
        Tree().Items().front()->button->OnButtonClicked();
        Run(0.05);
        EXPECT_TRUE(Tree().Showing());
        // The second request to close comes 0.05 seconds after the first, while the tree is still
        // showing. Both together may take away one screen only, and the statistics have to remain.
        escapes ? Escape() : Tree().Items().front()->button->OnButtonClicked();
        for (int frame = 0; frame < 30; ++frame) Run(1.0 / 60);
        EXPECT_EQ(UIManager::Instance->CurrentScreen(), Screens::StatsScreen);
        EXPECT_FALSE(Popup());
    }
}

} // namespace tech_tree_test
