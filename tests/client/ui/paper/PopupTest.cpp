/*
 * Plays with popups as a player would, by clicks, drags, focus moves and Cancel, and checks which
 * handlers ran, what is still open and whether the input of the map is free again. The popups come
 * from PopupManager, which pools them: a reference to a closed one may soon mean the next one
 * opened. Noting gives a button a handler that writes into notes, so a test can compare calls and
 * their order. The last test leaves popups for the curtain, which blocks the same input.
 */
#include "base/Completion.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/events/GameEvents.h"
#include "client/core/events/UIEvents.h"
#include "client/ui/buttons/FocusFrame.h"
#include "client/ui/buttons/UIBasicButton.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/popups/IconPopup.h"
#include "client/ui/popups/PopupLayout.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/popups/PopupScroller.h"
#include "client/ui/screens/UINavigationManager.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/canvas/text/Label.h"
#include "tests/client/ui/paper/KitTest.h"

#include <random>
#include <set>

using testing::ElementsAre;

class PopupTest : public KitTest {
protected:
    using States = PopupButtonData::States;

    PopupTest() { UINavigationManager::ChangeInputMode(UINavigationManager::NavigationType::Buttons); } // the mouse has no focus

    // Raises just the release and runs no frame, so whatever Cancel does has to be done when the
    // call returns.
    static void Cancel() { InputEvents::OnButtonUp.Raise(Buttons::Cancel); }
    // The half second lets it finish growing, so that a click afterwards meets the buttons where
    // they stay.
    BasicPopup& Open(std::vector<PopupButtonData> buttons = {{"buttons.ok"}}, std::string description = "Why")
    {
        BasicPopup& popup = PopupManager::GetBasicPopup({"what", std::move(description), std::move(buttons)});
        popup.Show();
        Run(0.5);
        return popup;
    }
    // The last word of a note is whether a popup was showing at the moment of the call. That is
    // how a test sees that the popup had closed before its handler ran.
    UIButtonBase::ButtonAction Noting(std::string what)
    {
        return [this, what](int id, const Pointer*) {
            notes.push_back(Format("{0} {1} {2}", what, id, PopupManager::PopupShowing()));
        };
    }

    std::vector<std::string> notes;
};

TEST_F(PopupTest, AButtonClosesBeforeItsHandlerRunsAndCancelChoosesTheFirst)
{
    const std::vector<PopupButtonData> buttons{{"buttons.back", States::None, Noting("back"), 3},
                                               {"buttons.ok", States::Selected, Noting("ok"), 4}};
    BasicPopup& popup = Open(buttons);
    EXPECT_EQ(popup.Header(), "What");
    EXPECT_TRUE(popup.Buttons()[1]->button()->HasFocus());
    Click(popup.Buttons()[1]->object);
    EXPECT_EQ(&Open(buttons), &popup);
    Cancel();
    // A handler without parameters is not called by Cancel, though its button is the first:
    // "simple" is missing from the notes below.
    Open({{"buttons.ok", States::None, [&] { notes.emplace_back("simple"); }}});
    Cancel();
    // The words for false come from Format as well, so the test does not depend on how it writes a
    // bool.
    EXPECT_THAT(notes, ElementsAre(Format("ok 4 {0}", false), Format("back 3 {0}", false)));
    EXPECT_FALSE(PopupManager::PopupShowing());
}

TEST_F(PopupTest, CancelGivesNoConsent)
{
    std::vector<bool> answers;
    const auto ask = [&]() -> BasicPopup& {
        BasicPopup& popup = PopupManager::GetServerConsentPopup([&](bool yes) { answers.push_back(yes); });
        popup.ShowInstant();
        return popup;
    };
    // Four ways out, with one answer for each: Cancel, closing from outside and the top button say
    // no, and just the first button says yes.
    ask(), Cancel();
    ask(), PopupManager::HideCurrentPopup();
    Click(ask().TopButton()->object);
    Click(ask().Buttons()[0]->object);
    EXPECT_THAT(answers, ElementsAre(false, false, false, true));
}

TEST_F(PopupTest, APooledOneKeepsNothingOfItsLastCaller)
{
    int hidden = 0, completed = 0;
    BasicPopup& first = PopupManager::GetBasicPopup();
    // Everything set from here on is what the next caller must not find: the lock against Cancel,
    // the callback, the disabled top button and the handlers.
    first.IsUnskippable = true;
    first.HideCallback = [&] { ++hidden; };
    first.SetTopButtonData(PopupButtonData("buttons.back", States::Disabled));
    first.SetButtonData(
        {{"buttons.ok", States::None, Noting("old")}, {"buttons.ok", States::None, Completion([&] { ++completed; })}});
    first.ShowInstant();
    Cancel();
    EXPECT_TRUE(first.IsShowing());
    EXPECT_FALSE(InputManager::IsEnabled(InputType::Map));
    first.Hide();
    Run(0.1);
    // The Completion was told although nobody pressed its button, so whoever waits for it is not
    // left hanging. The plain handler "old" stays silent, as the empty notes at the end show.
    EXPECT_EQ(completed, 1);

    BasicPopup& plain = PopupManager::GetBasicPopup();
    ASSERT_EQ(&plain, &first);
    plain.ShowInstant();
    // A plain popup leaves the input free while it shows; the unskippable one above blocked the
    // map. A leftover flag would show here.
    EXPECT_TRUE(IsInputFree());
    EXPECT_TRUE(plain.TopButton()->ButtonEnabled());
    Cancel();
    EXPECT_FALSE(plain.IsShowing());
    // Still 1 after the same object has closed twice: the callback went with its first showing.
    EXPECT_EQ(hidden, 1);
    EXPECT_THAT(notes, testing::IsEmpty());
}

TEST_F(PopupTest, AQuestionThatIsNoLongerAskedClosesWhereverItLiesAndChoosesNothing)
{
    bool isAsked = true;
    const auto ask = [&](auto&& mark) {
        BasicPopup& popup = PopupManager::GetBasicPopup({"what", "", {{"buttons.back", States::None, Noting("back")}}});
        mark(popup);
        popup.ShowInstant();
        return Ref(popup);
    };
    const auto asks = [&](BasicPopup& popup) {
        popup.IsUnskippable = true;
        popup.StillAsked = [&] { return isAsked; };
    };
    // The popup without a question lies between the two that have one, so closing them has to
    // reach below the top of the stack and leave the middle alone.
    const auto first = ask(asks), told = ask([](BasicPopup&) {}), second = ask(asks);
    GameEvents::OnFinishedProcessing.Raise();
    EXPECT_EQ(PopupManager::OpenPopups().size(), 3U);
    isAsked = false;
    BackendEvents::OnLobbiesUpdated.Raise();
    EXPECT_THAT(PopupManager::OpenPopups(), ElementsAre(told));
    EXPECT_THAT(notes, testing::IsEmpty());

    // It is one of the two that have just closed, and isAsked is still false. Had it kept the old
    // StillAsked, CloseLapsed would close it at once.
    const auto next = ask([](BasicPopup&) {});
    EXPECT_TRUE(next == first || next == second);
    PopupManager::CloseLapsed();
    EXPECT_TRUE(next->IsShowing()) << "its last caller's question is not its own";
}

TEST_F(PopupTest, WhatComesByItselfIsNotPressedByAccident)
{
    PopupBase::surpriseSeconds = 0.4f;
    BasicPopup& popup = PopupManager::GetBasicPopup({"what", "", {{"buttons.ok", States::Selected, Noting("ok")}}});
    popup.Show();
    // The click ends 0.3 + 3/60 = 0.35 seconds after Show, still within the 0.4, so neither it nor
    // Cancel counts.
    Run(0.3);
    Click(popup.Buttons()[0]->object);
    Cancel();
    EXPECT_THAT(notes, testing::IsEmpty());
    InputEvents::OnButtonDown.Raise(Buttons::Cancel);
    // The press falls into the next frame, at about 0.37 seconds, and the release comes long after
    // 0.4. What matters is when the button went down, for the mouse as for Cancel.
    Point(MiddleOf(popup.Buttons()[0]->object), true);
    Run(0.4);
    Point(MiddleOf(popup.Buttons()[0]->object));
    Cancel();
    EXPECT_TRUE(popup.IsShowing()) << "It went down too early";
    Click(popup.Buttons()[0]->object);
    EXPECT_THAT(notes, testing::SizeIs(1));
}

TEST_F(PopupTest, TheSecondClickOfADoubleOneAnswersNothing)
{
    // Once for a popup that is there at once and once for one that grows. The first click ends
    // 0.25 seconds after Show and is ignored, the second begins after 0.45 and is the one note.
    for (const bool isThereAtOnce : {true, false}) {
        notes.clear();
        BasicPopup& popup = PopupManager::GetBasicPopup({"what", "", {{"buttons.ok", States::Selected, Noting("ok")}}});
        popup.fullscreenVariant = isThereAtOnce;
        popup.Show();
        Run(0.2);
        Click(popup.Buttons()[0]->object);
        EXPECT_TRUE(popup.IsShowing());
        Run(0.2);
        Click(popup.Buttons()[0]->object);
        EXPECT_THAT(notes, testing::SizeIs(1));
    }
}

TEST_F(PopupTest, ANoticeStaysWhereOnesClickMeantSomethingElse)
{
    BasicPopup &called = Open(), &notice = Open();
    notice.IsNotice = true;
    // It passes over the notice on top and closes the called one below. The second call finds
    // nothing but the notice and leaves it, while Cancel closes it.
    PopupManager::HideCurrentPopup();
    EXPECT_THAT(PopupManager::OpenPopups(), ElementsAre(&notice));
    PopupManager::HideCurrentPopup();
    EXPECT_FALSE(called.IsShowing());
    EXPECT_TRUE(notice.IsShowing());
    Cancel();
    EXPECT_FALSE(notice.IsShowing());
}

TEST_F(PopupTest, TheyAreFoundByExactClassAndDimEachOtherButNotTheMap)
{
    IconPopup& icon = PopupManager::GetIconPopup();
    icon.identifier = "city";
    icon.ShowInstant();
    // The open IconPopup does not count as a BasicPopup here, and the search for an empty
    // identifier finds nothing.
    EXPECT_FALSE(PopupManager::IsPopupShowing<BasicPopup>());
    EXPECT_EQ(PopupManager::TryGetOpenPopup<IconPopup>("city"), &icon);
    EXPECT_EQ(PopupManager::TryGetOpenPopup<IconPopup>(""), nullptr);
    // One popup leaves the corner of the window free for the map; with a second one something
    // there takes the hit.
    EXPECT_EQ(Canvas::HitAt({20, 20}), nullptr);
    Open();
    EXPECT_NE(Canvas::HitAt({20, 20}), nullptr);

    int changes = 0;
    const Subscription heard = UIEvents::OnPopupStackChanged.Add(icon, [&] { ++changes; });
    PopupManager::RemoveAllPopups();
    EXPECT_EQ(changes, 3);
}

TEST_F(PopupTest, TheFocusStaysInTheFrontOneAndReturns)
{
    Object& behind = Make("buttons/Blue");
    behind.Get<Box>()->SetPosition({0, -300});
    Focus::Select(behind.Get<Control>());
    BasicPopup& popup = PopupManager::GetBasicPopup({"what", "", {{"buttons.ok"}}});
    popup.Show();
    Run(0.1); // it still grows
    // The search for a neighbour has to end at the popup's edge even while it grows, or keys would
    // reach the button behind it.
    EXPECT_EQ(popup.Buttons()[0]->button()->Next(FocusDirection::Down), nullptr);
    BasicPopup& above = PopupManager::GetBasicPopup({"what", "", {{"buttons.ok"}}});
    above.ShowInstant();
    Run(0.5);
    EXPECT_TRUE(above.Buttons()[0]->button()->HasFocus());
    // Each closing hands the focus one level down: first to the popup below, then to the button
    // that had it before any popup came.
    Cancel();
    EXPECT_TRUE(popup.Buttons()[0]->button()->HasFocus());
    Cancel();
    EXPECT_TRUE(behind.Get<Control>()->HasFocus());

    Object& beside = Make("buttons/Blue");
    Focus::Select(nullptr);
    FocusFrame::Remember(beside); // as the pad does, which has gone on from where keys were
    popup.ShowInstant();
    Cancel();
    EXPECT_TRUE(beside.Get<Control>()->HasFocus());
}

TEST_F(PopupTest, WhoIsAboutToPressAButtonDoesNotPressWhatHasComeMeanwhile)
{
    const PopupButtonData back("buttons.back"), start("buttons.start", States::Selected),
        accept("buttons.accept", States::Selected),
        decline("buttons.decline", States::None, nullptr, -1, true, ColorConstants::redButtonColorStates);
    // The new buttons arrive while the popup is open. In the first two cases the focus rests on
    // back, although start is Selected. The third offers no buttons.back: the focus goes to
    // accept, and DefaultSelectable is null.
    const struct {
        std::vector<PopupButtonData> before, after;
        size_t focus;
    } cases[] = {{{PopupButtonData::Back()}, {back, start}, 0},
                 {{back, accept}, {back, start}, 0}, // also who has accepted, and presses once more
                 {{PopupButtonData::Back()}, {decline, accept}, 1}};
    for (const auto& c : cases) {
        BasicPopup& popup = Open(c.before);
        popup.SetButtonData(c.after);
        const Control* const expected = popup.Buttons()[c.focus]->button();
        EXPECT_EQ(Focus::Selected(), expected);
        EXPECT_EQ(popup.DefaultSelectable(), c.focus == 0 ? expected : nullptr);
    }
}

TEST_F(PopupTest, ItScrollsWhileItIsHigherThanTheWindow)
{
    std::string lines = "Line";
    for (int i = 0; i < 27; ++i) lines += "\nLine";
    BasicPopup& popup = Open({{"buttons.ok"}}, lines);
    // The same 28 lines need scrolling at 720 and fit at 1080. The first window comes again at the
    // end, so that the way back from fitting to scrolling is tried too.
    const struct {
        int width, height;
        float limit;
        bool scrolls;
    } windows[] = {{1280, 720, 700, true}, {1920, 1080, 848, false}, {1280, 720, 700, true}};
    for (const auto& [width, height, limit, scrolls] : windows) {
        Window::Resize(width, height);
        Run(0.1);
        EXPECT_NEAR(PopupLayout::HeightLimit(), limit, 0.01);
        EXPECT_EQ(popup.IsScrolling(), scrolls) << height;
        // Scrolling makes it 20 units wider. Its height stays at least one unit below the limit
        // just when it does not scroll.
        EXPECT_EQ(popup.rectTransform().size.x, scrolls ? 422 : 402);
        EXPECT_EQ(popup.rectTransform().size.y < limit - 1, !scrolls);
    }
}

TEST_F(PopupTest, ADragThatBeginsWhileItGrowsScrollsIt)
{
    std::string lines = "Line";
    for (int i = 0; i < 60; ++i) lines += "\nLine";
    BasicPopup& popup = PopupManager::GetBasicPopup({"what", lines, {{"buttons.ok"}}});
    popup.Show();
    Run(0.2);
    Drag(Window::Size() / 2, {0, 300});
    // Normalized().y is 1 at the start of the text and 0 at its end, so below 0.9 more than a
    // tenth has gone by.
    EXPECT_LT(popup.ScrollRectTransform().object.Get<Scroller>()->Normalized().y, 0.9f);
}

TEST_F(PopupTest, KeysReadALongTextFromEndToEnd)
{
    std::string lines = "Line";
    for (int i = 0; i < 60; ++i) lines += "\nLine";
    BasicPopup& popup = Open({{"buttons.ok"}}, lines);
    const Scroller& list = *popup.ScrollRectTransform().object.Get<Scroller>();
    // The first key may move the list by at most 0.3 from where it stood; twenty more must reach
    // the other end. Up then starts where Down has stopped.
    for (const auto& [way, end] : {std::pair{FocusDirection::Down, 0}, {FocusDirection::Up, 1}}) {
        Focus::Go(way);
        EXPECT_NEAR(list.Normalized().y, 1 - end, 0.3);
        for (int i = 0; i < 20; ++i) Focus::Go(way);
        EXPECT_NEAR(list.Normalized().y, end, 0.001);
    }
    EXPECT_TRUE(popup.Buttons()[0]->button()->HasFocus());
}

TEST_F(PopupTest, LongButtonsStandOneAboveTheOther)
{
    const auto& row = Open({{"buttons.back"}, {"buttons.ok"}}).Buttons();
    EXPECT_EQ(MiddleOf(row[0]->object).y, MiddleOf(row[1]->object).y);
    const auto& stack = Open({{"Stay a little longer"}, {"Leave and come back"}, {"Leave"}}).Buttons();
    EXPECT_LT(MiddleOf(stack[0]->object).y, MiddleOf(stack[1]->object).y);
    EXPECT_LT(MiddleOf(stack[1]->object).y, MiddleOf(stack[2]->object).y);
}

TEST_F(PopupTest, TheWayBackLooksTheSameAloneAndBesideAnother)
{
    const auto colorOfFirst = [this](std::vector<PopupButtonData> buttons) {
        return Open(std::move(buttons)).Buttons().front()->bgColorStates.defaultColor;
    };
    // The colour belongs to the way back itself, not to the first place: "buttons.ok" standing
    // first gets another one.
    const Color back = colorOfFirst({{"buttons.back"}, {"buttons.ok"}});
    EXPECT_EQ(colorOfFirst({PopupButtonData::Back()}), back);
    EXPECT_NE(colorOfFirst({{"buttons.ok"}}), back);
}

TEST_F(PopupTest, ADraggedOneGivesALittleAndNeverKeepsTheMapBlocked)
{
    BasicPopup& popup = Open();
    // 150 pixels are 100 units at the scale 1.5, and the content follows by about 45. The mouse
    // stays down, so Hide comes in the middle of the drag and has to free the input without a
    // release.
    Drag(MiddleOf(popup.header->object), {150, 0}, false);
    EXPECT_NEAR(popup.scroller->content->rectTransform().position.x, 45, 1); // of 100 units
    EXPECT_FALSE(IsInputFree());
    popup.Hide();
    EXPECT_TRUE(IsInputFree());
}

TEST_F(PopupTest, TheStackAgreesWithAPlainListWhateverIsDone)
{
    // A fixed seed, so that a failure comes again at the same step.
    std::minstd_rand random(28);
    std::vector<BasicPopup*> list;
    std::set<const void*> popups, layers;
    // The most popups open at one time. As many different ones in the end mean that the pool made
    // a new one just when the others were in use.
    size_t most = 0;
    int depth = 0;
    std::function<void()> show;
    const auto hideAny = [&] {
        if (!list.empty()) list[random() % list.size()]->Hide();
    };
    // Opens or hides popups from inside a handler or callback: a third of the time it shows one, a
    // sixth it hides one, else nothing. At depth 3 it stops, or callbacks could call each other
    // without end.
    const auto meddle = [&] {
        if (++depth < 3) random() % 3 == 0 ? show() : random() % 4 == 0 ? hideAny() : void();
        --depth;
    };
    show = [&] {
        if (list.size() >= 4) return;
        BasicPopup& popup = PopupManager::GetBasicPopup();
        // Both buttons hold copies of this handler that share one counter, so a single press is
        // allowed for the whole showing, not one for each button.
        const auto once = [&, calls = std::make_shared<int>(0)](int, const Pointer*) {
            EXPECT_EQ(++*calls, 1);
            meddle();
        };
        popup.SetButtonData({{"A", States::None, once}, {"B", States::Selected, once}});
        popup.IsUnskippable = random() % 5 == 0;
        popup.forceScrollerBg = random() % 5 == 0;
        // The list loses the popup before meddle runs, so that deeds within the callback already
        // see it gone. Erasing exactly one also catches a callback that comes twice.
        popup.HideCallback = [&, self = &popup] {
            EXPECT_EQ(std::erase(list, self), 1u);
            meddle();
        };
        list.push_back(&popup);
        random() % 4 ? popup.ShowInstant() : popup.Show();
        popups.insert(&popup);
        layers.insert(popup.scroller.Get());
        most = std::max(most, list.size());
    };
    for (int step = 0; step < 10'000 && !HasFailure(); ++step) {
        const auto deed = random() % 16;
        if (deed < 4 || list.empty())
            show();
        else if (deed < 7)
            Click(list.back()->Buttons()[random() % 2]->object);
        else if (deed < 10)
            Cancel();
        else if (deed < 14)
            Point(MiddleOf(list.back()->object) + Vec2{float(random() % 200), -float(random() % 100)}, random() % 3);
        else
            deed == 14 ? hideAny() : PopupManager::RemoveAllPopups();
        ASSERT_TRUE(std::ranges::equal(PopupManager::OpenPopups(), list, [](auto& open, auto* own) { return open == own; }))
            << step;
    }
    while (!list.empty()) PopupManager::RemoveAllPopups();
    // Moves the mouse away and lets its button go, as a hovered or dragged popup would otherwise
    // spoil the last two checks.
    Point({-1, -1});
    EXPECT_EQ(popups.size(), most);
    EXPECT_EQ(layers.size(), most);
    EXPECT_TRUE(IsInputFree());
    EXPECT_FALSE(IsAnythingHovered());
}

TEST_F(PopupTest, TheCurtainHoldsOneBlockInWhateverOrderItIsAsked)
{
    int middles = 0;
    // Each leaves the curtain in another state after 0.2 seconds: on its way down, on its way up,
    // or in the first part of both.
    const std::function<void()> befores[] = {
        [] { UIBlackFader::FadeIn(0.5f); },
        [] { UIBlackFader::FadeIn(0), UIBlackFader::FadeOut(0.5f); },
        [&] { UIBlackFader::FadeInOut(1, [&] { ++middles; }); },
    };
    for (const auto& before : befores) {
        before();
        Run(0.2);
        bool isDown = false;
        UIBlackFader::FadeIn(0.5f, [&] { isDown = true; });
        Run(2);
        EXPECT_TRUE(isDown && UIBlackFader::IsShowing() && !IsInputFree());
        EXPECT_EQ(UIBlackFader::instance->canvasGroup->alpha, 1);
        UIBlackFader::FadeOut(0.5f);
        Run(1);
        // One FadeOut is enough, even where FadeIn was asked for twice: the block is held once and
        // not counted.
        EXPECT_TRUE(!UIBlackFader::IsShowing() && IsInputFree());
    }
    // The FadeInOut was overtaken by another FadeIn after 0.2 of its time, and still its middle
    // was called, once.
    EXPECT_EQ(middles, 1);
}
