/*
 * Drives the controls of the interface with a simulated pointer, the focus and the clock, and
 * checks what they show and whom they tell. Most tests make a control from a named template, let
 * it run so that its layout settles, act on it, and run on until a glide or fade is over before
 * they measure. Places on the screen are in pixels and content is in units, 1.5 pixels to the
 * unit, which explains the factors in the expected numbers.
 */
#include "client/core/seams/Seam.h"
#include "client/ui/buttons/UIToggleButton.h"
#include "client/ui/kit/geometry/RectExtensions.h"
#include "client/ui/lists/QuennoriaScrollRect.h"
#include "client/ui/lists/Rows.h"
#include "client/ui/lists/ScrollingColumn.h"
#include "client/ui/lists/UIHorizontalList.h"
#include "client/ui/overlays/UISpinner.h"
#include "client/ui/screens/UINavigationManager.h"
#include "client/ui/widgets/QuennoriaInputTextField.h"
#include "client/ui/widgets/RadialRaycastableImage.h"
#include "client/ui/widgets/Stars.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/canvas/controls/PullToRefresh.h"
#include "tests/client/ui/paper/KitTest.h"

using testing::ElementsAre;

class ControlsTest : public KitTest {
protected:
    // Gives five items with the ids 10 to 50 and Normal, index 1, selected. That first selection
    // is not reported, so chosen is still empty when the list is returned.
    UIHorizontalList& MakeChoice()
    {
        UIHorizontalList& list = *Make("fields/HorizontalList").Get<UIHorizontalList>();
        list.IndexSelectedCallback = [this](int index) { chosen.push_back(index); };
        list.SetData({"Easy", "Normal", "Hard", "Crazy", "Worse"}, std::vector{10, 20, 30, 40, 50}, 1, false);
        Run();
        return list;
    }

    // Indexes, not ids, in the order in which the list reports them.
    std::vector<int> chosen;
};

TEST_F(ControlsTest, AToggleFlipsOnlyWhereAClickCounts)
{
    QuennoriaScrollRect& list = *Make("surfaces/List").Get<QuennoriaScrollRect>();
    std::vector<UIToggleButton*> toggles;
    for (int i = 0; i < 20; ++i)
        toggles.push_back(Make("rows/Switch", &list.content->object).Find("Toggle")->Get<UIToggleButton>());
    Run();
    UIToggleButton& toggle = *toggles[4];
    // 150 pixels are 100 units, of which the first step uses up 10. The drag starts on the toggle
    // and still must not flip it.
    Drag(MiddleOf(toggle.object), {0, 150});
    EXPECT_NEAR(list.content->position.y, 90, 0.5); // the first step only begins the drag
    EXPECT_TRUE(toggle.Value());
    Click(toggle.object);
    EXPECT_FALSE(toggle.Value());
    EXPECT_NE(toggle.bgColorStates.defaultColor, toggles[5]->bgColorStates.defaultColor);

    EXPECT_EQ(toggle.buttonState, UIButtonBase::ButtonStates::None) << "It does not stay lit";

    int refused = 0;
    toggle.OnClickedWhenDisabled.Add(toggle, [&](int, const Pointer*) { ++refused; });
    EXPECT_TRUE(IsAnythingHovered());
    // The pointer has not moved, so the hover has to end because the button is disabled.
    toggle.SetButtonEnabled(false);
    EXPECT_FALSE(IsAnythingHovered());
    toggle.Submitted();
    Click(toggle.object);
    EXPECT_FALSE(toggle.Value());
    // One refusal comes from Submitted() and one from the click.
    EXPECT_EQ(refused, 2);
}

TEST_F(ControlsTest, AHorizontalListNeverRestsOnADisabledItem)
{
    UIHorizontalList& list = MakeChoice();
    int refused = 0;
    list.OnSelectDisabledItemCallback = [&] { ++refused; };
    list.SetItemEnabled(2, false);
    const auto place = [&](size_t index) { return MiddleOf(list.Items()[index]->object); };
    Click(list.Items()[2]->object);
    EXPECT_EQ(refused, 1);
    Focus::Select(list.GetCurrentSelectable());
    // The focus steps over the disabled item 2, from 1 to 3.
    Focus::Go(FocusDirection::Right);
    Run(1);
    // Pulling the row one place to the right would bring item 2 to the middle. Items 1 and 3 are
    // equally near, and the list settles on 1.
    Drag(place(3), place(3) - place(2)); // onto the disabled one: of its two neighbours the lower wins
    Run(1);
    EXPECT_THAT(chosen, ElementsAre(3, 1));
    EXPECT_NEAR(place(1).x, MiddleOf(list.object).x, 0.5);
}

TEST_F(ControlsTest, ADoubleClickOnAWordChoosesThatOne)
{
    UIHorizontalList& list = MakeChoice();
    // The place is read once and stays fixed while the list glides under it. After the first click
    // item 2 is in the middle and item 3 lies here, so the third click chooses 3. The second, 0.25
    // seconds after the first, is taken as part of a double click.
    const Vec2 place = MiddleOf(list.Items()[2]->object);
    for (const double pause : {0.25, 0.3, 0.5}) {
        for (const bool isDown : {true, false}) Point(place, isDown);
        Run(pause);
    }
    EXPECT_THAT(chosen, ElementsAre(2, 3)); // only the third click is one by itself

    for (const size_t other : {4, 3}) Click(list.Items()[other]->object); // at once, but not on one spot
    Run(1);
    EXPECT_THAT(chosen, ElementsAre(2, 3, 4, 3));
}

TEST_F(ControlsTest, AHorizontalListIsMadeAnewOnlyForOtherWords)
{
    UIHorizontalList& list = MakeChoice();
    const Ref<UIHorizontalListItem> first = list.Items()[0];
    // The words are the same, so the items are kept. Empty ids leave the former ones in place,
    // which is why index 3 still gives 40.
    list.SetData({"Easy", "Normal", "Hard", "Crazy", "Worse"}, {}, 3, false);
    EXPECT_TRUE(first);
    EXPECT_EQ(list.GetIdForIndex(list.SelectedIndex()), 40);
    // Another order of the words makes new items, and the old reference goes empty. 99 is past the
    // end and becomes 4, the last index.
    list.SetData({"Normal", "Easy", "Hard", "Crazy", "Worse"}, {}, 99, false);
    EXPECT_FALSE(first);
    EXPECT_EQ(list.SelectedIndex(), 4);
    EXPECT_THAT(chosen, testing::IsEmpty());

    list.SelectItem(0);
    // Item 0 is reported when its glide is cut short. The glide to id 30 is broken off as the list
    // is switched off, so index 2 is not reported; the last call selects 1 at once.
    list.SelectId(30); // ends the first way before it begins its own
    list.object.SetActive(false);
    list.object.SetActive(true);
    list.SelectItem(1, true);
    EXPECT_THAT(chosen, ElementsAre(0, 1));
}

TEST_F(ControlsTest, AListThatIsPulledDownShowsItsSignUntilItHasLoaded)
{
    Object& list = *Make("screens/RefreshableListScreen").Find("List");
    Run(0.5);
    Drag(MiddleOf(list), {0, -500});
    Run(1);
    // The sign stays until End() is called, however long the loading takes.
    ASSERT_TRUE(list.Get<PullToRefresh>()->IsOpen());
    EXPECT_TRUE(list.Find("Sign")->IsActive());
    list.Get<PullToRefresh>()->End();
    Run(1);
    EXPECT_FALSE(list.Find("Sign")->IsActive());
}

TEST_F(ControlsTest, KeysWalkAListToItsEndAndPassNoToggle)
{
    Object& screen = Make("screens/ListScreen");
    screen.Find("Action")->SetActive(true);
    // Holds the expected order: fifteen times a face and a switch, then the button row, then the
    // action outside the list. Next() is asked without moving the focus, so rows out of sight have
    // to be found too.
    std::vector<Control*> way;
    for (int i = 0; i < 15; ++i) {
        way.push_back(Make("rows/Face", screen.Find("List/Content")).Find("Sheet")->Get<Control>());
        way.push_back(Make("rows/Switch", screen.Find("List/Content")).Find("Toggle")->Get<Control>());
    }
    way.push_back(Make("rows/Button", screen.Find("List/Content")).Find("Button")->Get<Control>());
    way.push_back(screen.Find("Action")->Get<Control>());
    Run(0.5);
    for (size_t i = 1; i < way.size(); ++i) EXPECT_EQ(way[i - 1]->Next(FocusDirection::Down), way[i]) << i;
}

TEST_F(ControlsTest, AListGlidesAfterTheFocusAndKeepsItsFrameInSight)
{
    Scroller& list = *Make("surfaces/List").Get<Scroller>();
    for (int i = 0; i < 20; ++i) Make("rows/Face", &list.content->object);
    UINavigationManager::ChangeInputMode(UINavigationManager::NavigationType::Buttons);
    Run();
    Focus::Select(list.object.Below<Control>().front());
    const auto roomBelow = [&] { return Focus::Selected()->object.Get<Box>()->World().y - list.object.Get<Box>()->World().y; };
    // Ten steps without a frame between them put the focus on a row below the visible part. The
    // list has not moved yet, so the distance is negative.
    for (int i = 0; i < 10; ++i) Focus::Go(FocusDirection::Down);
    EXPECT_LT(roomBelow(), 0) << "it does not jump";
    Run(0.25);
    // 32 units at 1.5 pixels each leave 48 pixels below the focused row.
    EXPECT_NEAR(roomBelow(), 32 * 1.5, 0.5);
}

TEST_F(ControlsTest, AListUnderFingersHasNoBar)
{
    // Puts the edition back when the test is left, also when the ASSERT below ends it early.
    const Token back([] { SystemManager::edition = SystemManager::Edition::Desktop; });
    for (const auto edition : {SystemManager::Edition::Desktop, SystemManager::Edition::Phone}) {
        SystemManager::edition = edition;
        Object& list = Make("surfaces/List");
        for (int i = 0; i < 20; ++i) Make("rows/Face", list.Find("Content"));
        Run();
        ASSERT_TRUE(list.Get<ScrollingColumn>()->IsScrolling());
        EXPECT_EQ(list.Find("Bar")->IsActive(), edition == SystemManager::Edition::Desktop);
    }
}

TEST_F(ControlsTest, ADragGoesOnFromWhereItsContentWasMoved)
{
    QuennoriaScrollRect& list = *Make("surfaces/List").Get<QuennoriaScrollRect>();
    for (int i = 0; i < 30; ++i) Make("rows/Face", &list.content->object);
    Run();
    // false keeps the pointer down, so the drag is still going on when the content is moved.
    Drag(MiddleOf(list.object), {0, 150}, false);
    const float before = list.content->position.y;
    list.OffsetContent({0, 200});
    Point(mouse->position + Vec2{0, 15}, true);
    // The last 15 pixels add 10 units to the shifted position. A drag that reckoned from its
    // starting point would lose the 200.
    EXPECT_NEAR(list.content->position.y, before + 200 + 10, 0.5);
}

TEST_F(ControlsTest, APageIsLetGoWhenTheListInItGoesUnderAFinger)
{
    QuennoriaScrollRect& page = *Make("surfaces/List").Get<QuennoriaScrollRect>();
    UIHorizontalList& list = *Make("fields/HorizontalList", &page.content->object).Get<UIHorizontalList>();
    list.SetData({"Easy", "Normal", "Hard"}, {}, 1, false);
    for (int i = 0; i < 20; ++i) Make("rows/Face", &page.content->object);
    Run();
    // The pointer goes down on the inner list, but an upward drag belongs to the page. The page
    // must not stay in a drag whose starting object is gone.
    Drag(MiddleOf(list.object), {0, 80}, false);
    ASSERT_TRUE(page.IsDragging());
    list.object.SetActive(false);
    EXPECT_FALSE(page.IsDragging());
}

TEST_F(ControlsTest, TheSpinnerShowsOnlyWorkThatLasts)
{
    UISpinner& spinner = *Make("overlays/Busy").Get<UISpinner>();
    spinner.Init();
    const struct {
        int begun, ended;
        double seconds;
        float alpha;
    } steps[] = {{1, 0, 0.9, 0}, {0, 1, 1, 0}, {2, 0, 1.3, 1}, {0, 1, 1, 1}, {0, 3, 0.3, 0}, {1, 0, 1.3, 1}};
    for (const auto& [begun, ended, seconds, alpha] : steps) {
        for (int i = 0; i < begun; ++i) UISpinner::IncreaseSpinnerCount();
        for (int i = 0; i < ended; ++i) UISpinner::DecreaseSpinnerCount();
        Run(seconds);
        EXPECT_EQ(spinner.spinnerCnvsGroup->alpha, alpha) << spinner.info;
    }
}

TEST_F(ControlsTest, AScreenKeepsClearOfNotchesAndItsVeilDoesNot)
{
    Object& screen = Make("screens/Screen");
    screen.Find("Veil")->SetActive(true);
    Window::SetSafeArea({.left = 90, .top = 60});
    Run(0.5);
    const Rect place = screen.Get<Box>()->World();
    EXPECT_NEAR(place.x, 90, 0.1);
    EXPECT_NEAR(place.UpperRight().y, 1152 - 60, 0.1);
    // This point lies left of and above the safe area, so only something that reaches under the
    // notches can be hit here.
    EXPECT_NE(Canvas::HitAt({2, 1150}), nullptr);
    // The safe area belongs to the window and not to the test, so it is reset for the tests that
    // follow.
    Window::SetSafeArea({});
}

TEST_F(ControlsTest, BackgroundsReachUnderTheNotches)
{
    Window::SetSafeArea({.left = 90, .top = 60});
    Object& screen = Make("screens/Screen");
    Object& fade =
        Template::Define("Fade", "Fade:\n Box whole\n ScrollerGradient solidTop=Top\n Top:\n  Box alongTop").Make(screen);
    Object& sky = Template::Define("Sky", "Sky:\n Box whole\n UISafeAreaPreventer preventType=All").Make(screen);
    Run(0.5);
    EXPECT_NEAR(fade.Get<Box>()->World().x, 0, 0.1);
    EXPECT_NEAR(fade.Find("Top")->Get<Box>()->World().height, 60, 0.1);
    // The sky has to cover the whole window of 2048 by 1152 although the screen it is in keeps
    // clear of the notches.
    EXPECT_TRUE(RectExtensions::Contains(sky.Get<Box>()->World(), {0, 0, 2048, 1152}));
    Window::SetSafeArea({});
}

TEST_F(ControlsTest, AHeaderLeavesRoomForTheSignBesideIt)
{
    Object& head = Template::Define("Head", "Head:\n Box size=(300 40)\n PopupHeaderContainer masterComponent=Sign "
                                            "slaveComponent=Text spacing=10\n Sign:\n  Box size=40\n Text:\n  Box size=40")
                       .Make(UIManager::Instance->GetCurrentScreen()->object);
    for (const bool hasSign : {true, false}) {
        head.Find("Sign")->SetActive(hasSign);
        Run();
        // 300 - 40 - 10 = 250. Without the sign its spacing goes as well, and the text gets the
        // full 300.
        EXPECT_EQ(head.Find("Text")->Get<Box>()->size.x, hasSign ? 250 : 300);
    }
}

TEST_F(ControlsTest, RowsAreChainedFromAboveToBelow)
{
    Control &up = *Make("buttons/Blue").Get<Control>(), &down = *Make("buttons/Blue").Get<Control>();
    // Without rows, the controls above and below are linked to each other directly.
    UIUtils::UpdateNavigationOnListCells({}, &up, &down);
    EXPECT_EQ(up.Next(FocusDirection::Down), &down);
    IListCellNavigation* const rows[] = {Make("rows/Button").Get<ButtonRow>(), Make("rows/Face").Get<FaceRow>()};
    UIUtils::UpdateNavigationOnListCells(rows, &up, &down);
    const Control* const chain[] = {&up, rows[0]->GetMainSelectable(), rows[1]->GetMainSelectable(), &down};
    for (size_t i = 1; i < std::size(chain); ++i) {
        EXPECT_EQ(chain[i - 1]->Next(FocusDirection::Down), chain[i]);
        EXPECT_EQ(chain[i]->Next(FocusDirection::Up), chain[i - 1]);
    }
}

TEST_F(ControlsTest, StarsCountWhatWasReached)
{
    StarContainer& record = *Make("widgets/Record").Get<StarContainer>();
    const struct {
        GameMode mode;
        float value;
        int stars;
    } records[] = {{GameMode::Perfection, -1, -1},   {GameMode::Perfection, 2999, 0},  {GameMode::Perfection, 3000, 1},
                   {GameMode::Domination, 94.5f, 2}, {GameMode::Domination, 95.5f, 3}, {GameMode::Perfection, 10000, 2}};
    for (const auto& [mode, value, stars] : records) {
        record.gameMode = mode;
        record.SetRating(value);
        EXPECT_EQ(record.Stars(), stars) << value;
        EXPECT_EQ(record.object.IsActive(), stars >= 0);
    }
    EXPECT_EQ(record.messageLabel->text, "Your best: 10,000\nNext star at 50,000");
    record.SetPreviousScore(100);
    // Stars that are already earned are hidden first and come up over time; 10,000 gives two of
    // the three.
    record.Animate(1, 0.5f);
    EXPECT_FALSE(record.stars[0]->Active());
    Run(2);
    EXPECT_TRUE(record.stars[1]->Active() && !record.stars[2]->Active());
}

TEST_F(ControlsTest, APieIsHitOnlyWhereItIsFilled)
{
    Object& object = Object::Make("Pie", &UIManager::Instance->GetCurrentScreen()->object);
    object.Add<Box>();
    auto& pie = object.Add<RadialRaycastableImage>();
    pie.amount = 0.25f;
    Run();
    EXPECT_TRUE(pie.Hits(object.ToWorld({-25, -25})));
    // The first two points lie in other quarters. The last two lie in the filled one, but too near
    // the middle and, about 68 from it, beyond the rim.
    for (const Vec2 miss : {Vec2{25, -25}, {-25, 25}, {-2, -2}, {-48, -48}}) EXPECT_FALSE(pie.Hits(object.ToWorld(miss)));
}

TEST_F(ControlsTest, AKeyboardOutsideTheGameTypesIntoAField)
{
    struct Keyboard : IVirtualKeyboard {
        std::shared_ptr<VirtualKeyboardTextEntryHandler> handler;
        void BeginSimpleTextEntrySession(std::shared_ptr<VirtualKeyboardTextEntryHandler> to, const std::string&, int) override
        {
            handler = to;
        }
        void DismissSession(const VirtualKeyboardTextEntryHandler&) override { handler = nullptr; }
    } keyboard;
    // Declared after the keyboard, so the plug is pulled before the keyboard is destroyed.
    const Token plug = Seam<IVirtualKeyboard>::Plug(keyboard);
    TextField& field = *Make("fields/Text").Get<TextField>();
    Run();
    field.object.Get<QuennoriaInputTextField>()->SetEnabled(true);
    Click(field.object);
    // A copy of its own keeps the session alive when the keyboard drops its handler and the field
    // is destroyed.
    const auto session = keyboard.handler;
    ASSERT_TRUE(session);
    session->OnTextEntryUpdated("keyboard", "Pezo", 2);
    session->OnTextEntrySubmitted("keyboard", "Pezo");
    Run(0.1);
    EXPECT_EQ(field.Text(), "Pezo");
    EXPECT_FALSE(field.IsEditing() || keyboard.handler);
    field.object.Destroy();
    // A word that arrives late must not reach the field that is gone.
    session->OnTextEntryUpdated("keyboard", "late", 0);
    Run(0.1);
}
