/*
 * Tests what surrounds the single screens: the scale of the canvas, the stack of screens with its
 * links, the network banner, the wiring of the focus and the checks for untidy layouts. MakeMenu
 * and MakePanel build small scenes from template text, so a case is mostly a few lines of that
 * notation. The long test of the stack repeats each deed on a plain vector and compares the two.
 * The last test makes the shipped templates themselves and looks for empty references.
 */
#include "client/core/app/Classes.h"
#include "client/core/events/InputEvents.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/diagnostics/scripts/Tidiness.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/notifications/TopAlert.h"
#include "client/input/InputManager.h"
#include "client/ui/kit/PadWiring.h"
#include "client/ui/kit/Validation.h"
#include "client/ui/kit/motion/RoughEase.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/screens/UINavigationManager.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/clips/Classes.h"
#include "stage/core/Template.h"
#include "stage/draw/Window.h"
#include "tests/support/ClientTest.h"

#include <random>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class ScreensTest : public ClientTest {
protected:
    ScreensTest() { KnowClient(); }
    ~ScreensTest() override { Window::Resize(1280, 720); }

    static constexpr Screens SOME[] = {Screens::StartScreen, Screens::Settings, Screens::About, Screens::MultiplayerScreen,
                                       Screens::TournamentScreen};

    UIManager& MakeMenu()
    {
        std::string text =
            "Menu: <interface/Interface>\n  Canvas:\n    UIManager type=StartMenu startScreen=StartScreen\n    Screens:\n";
        for (const Screens screen : SOME)
            text += Format("      +{0}:\n        Box whole\n        UIScreenBase screenType={0}\n", screen);
        Template::Define("Menu", text).Make();
        return *UIManager::Instance;
    }

    /// The lines are what lies on a canvas.
    Object& MakePanel(const std::string& lines)
    {
        Stage::Clear();
        // The root is named P, which is why complaints about a panel begin with "P/". Lines have
        // to be indented by a space at least to lie below it.
        Object& panel = Template::Define("Panel", "P:\n Canvas\n" + lines).Make();
        Run();
        return panel;
    }
};

TEST_F(ScreensTest, TheWindowOrThePlayerChoosesTheScale)
{
    // The units are the window divided by the scale: 1920 / 1536 is 1.25, 3840 / 1536 is 2.5, and
    // the phone has 720 / 480 = 1.5.
    const struct {
        int width, height;
        Vec2 units;
    } windows[] = {{1280, 720, {1280, 720}},
                   {1920, 1080, {1536, 864}},
                   {3840, 2160, {1536, 864}},
                   {2560, 1440, {1463, 823}},
                   {720, 1280, {480, 853}}};
    for (const auto& [width, height, units] : windows) {
        Stage::Clear();
        options.isPhone = width < height;
        Start();
        MakeMenu();
        Window::Resize(width, height);
        SettingsUtils::ScaleLimit.Set(-1);
        Run();
        EXPECT_LT((UIManager::GetCanvas()->Size() - units).Length(), 1) << width;
        // A wish far too high is cut to what leaves 480 units on the shorter side, and to 2.5 at
        // most: 720 gives 1.5, 1080 gives 2.25, and 2160 would give 4.5 but gets 2.5.
        SettingsUtils::ScaleLimit.Set(19);
        Run();
        EXPECT_FLOAT_EQ(UIManager::GetCanvas()->scale, std::min(2.5f, float(std::min(width, height)) / 480)) << width;
    }
}

TEST_F(ScreensTest, ExactlyTheTopScreenShowsWhateverIsAskedFor)
{
    UIManager& manager = MakeMenu();
    std::vector<Screens> stack{Screens::StartScreen};
    std::minstd_rand random(1);
    for (int step = 0; step < 10'000; ++step) {
        const Screens screen = SOME[random() % std::size(SOME)];
        if (const auto deed = random() % 8; deed < 3) {
            manager.ShowScreen(screen);
            // Asking for the screen on top changes nothing, but one that lies deeper is pushed
            // again, so a screen can stand in the stack twice.
            if (stack.back() != screen) stack.push_back(screen);
        } else if (deed < 7) {
            manager.OnBack();
            // The way back ends at the first screen, which stays.
            if (stack.size() > 1) stack.pop_back();
        } else {
            const Screens target = step % 5 ? screen : Screens::News; // which this scene lacks
            const auto path = UIConstants::GetDeepLinkPath(target);
            const bool leadsThere = !path.empty() && target != Screens::News;
            manager.OpenDeepLink({target});
            // A link replaces the whole stack by its path. One that leads nowhere leaves the stack
            // alone and writes a single line to the log.
            if (leadsThere) stack.assign(path.begin(), path.end());
            // The exchange empties the log, so that the next link counts from zero.
            ASSERT_EQ(std::exchange(log.lines, {}).size(), leadsThere ? 0u : 1u);
        }
        ASSERT_EQ(manager.PreviousScreen(), stack.size() > 1 ? stack.end()[-2] : Screens::None);
        for (const Screens one : SOME) ASSERT_EQ(manager.GetScreen(one)->object.IsActive(), one == stack.back()) << step;
    }
    EXPECT_THAT(journal.entries, IsEmpty());
}

TEST_F(ScreensTest, AQueuedLinkOpensInTheNextMenu)
{
    // Queued before there is a manager. The menu takes it up as it is made, and Back then leads to
    // a screen of the link's path that was not opened by itself.
    UIManager::SetQueuedDeeplink(UIDeepLinkData{Screens::TournamentScreen});
    UIManager& manager = MakeMenu();
    EXPECT_EQ(manager.CurrentScreen(), Screens::TournamentScreen);
    EXPECT_FALSE(UIManager::HasQueuedDeeplink());
    manager.OnBack();
    EXPECT_TRUE(manager.GetScreen(Screens::MultiplayerScreen)->Showing());
}

TEST_F(ScreensTest, CancelLeavesAFieldBeforeItsScreen)
{
    UIManager& manager = MakeMenu();
    UIScreenBase& screen = *manager.ShowScreen(Screens::Settings);
    Focus::Select(Template::Get("kit/fields/Text").Make(screen.object).Get<Control>());
    // The first Cancel is used up by the field and the second one closes the screen.
    for (const bool stays : {true, false}) {
        InputEvents::OnButtonUp.Raise(Buttons::Cancel);
        EXPECT_EQ(screen.Showing(), stays);
    }
}

TEST_F(ScreensTest, ACancelledLoaderEndsQuietly)
{
    MakeMenu();
    const TopAlert& banner = *NotificationManager::instance->networkAlert;
    NetworkUtils::ShowLoader("first", 400);
    NetworkUtils::HideLoader();
    NetworkUtils::ShowLoader("second", 400);
    // The delay of 400 ms counts from the second call: nothing shows at 0.35 seconds, and "second"
    // does at 0.45. The cancelled first loader must not bring its own text.
    Run(0.35);
    EXPECT_FALSE(banner.Showing());
    Run(0.1);
    EXPECT_EQ(banner.Message(), "second");
    // The error comes before the third loader's delay is over. After one second that delay has
    // passed, and "failed" must still stand; after 2.2 seconds its own two are over.
    NetworkUtils::ShowLoader("third", 400);
    NetworkUtils::ShowLoaderError("failed", 2);
    Run(1);
    EXPECT_EQ(banner.Message(), "failed");
    Run(1.2);
    EXPECT_FALSE(banner.Showing());
    EXPECT_THAT(journal.entries, IsEmpty());
}

TEST_F(ScreensTest, TidinessNamesEachFaultAndNothingElse)
{
    // It ends within the Label's line, so that each case goes on with the fields of that Label.
    const std::string text = " A:\n  Box size=(200 30)\n  Label ", button = " A:\n  Box\n  HitArea\n  Control\n";
    const std::string far = "Box position=(0 -900)\n    HitArea\n    Control\n";
    const std::string list =
        " S:\n  Box size=300\n  Scroller content=C\n  C:\n   Box size=(300 2000)\n   A:\n    Box\n    Label text=One\n";
    // An image with a text on it. Over a scrolling list an opaque one hides what passes below, so
    // nothing is said; White/50 lets the list show through, and the texts overlap.
    const auto remark = [](std::string tint) { return " R:\n  Box\n  Image tint=" + tint + "\n  B:\n   Box\n   Label text=Two"; };
    // A null complaint means that nothing may be found. Otherwise exactly one remark is expected,
    // so a case also fails if its fault is named twice or brings another with it.
    const std::pair<std::string, const char*> cases[] = {
        {text + "text=Fine", nullptr},
        {text + "wrap=no text=\"Far too many words for so small a box\"", "P/A is cut"},
        {text + "wrap=no overflow=Ellipsis text=\"Far too many words for so small a box\"", nullptr},
        {text + "minFontSize=5 maxFontSize=18 wrap=no text=\"Far too many words for so small a box, and more\"", "P/A is shrunk"},
        {text + "text=\"\U0010FFFD\"", "P/A lacks a glyph"},
        {text + "text=One\n B:\n  Box\n  Label text=Two", "P/B overlaps P/A"},
        {text + "text=One\n" + remark("White"), "P/R/B overlaps P/A"},
        {list + remark("White"), nullptr},
        {list + remark("White/50"), "P/R/B overlaps P/S/C/A"},
        {text + "text=\"{0} stars\"", "P/A shows a place"},
        {text + "text=\"a.b<format error>\"", "P/A shows a format error"},
        {button, nullptr},
        {button + " B:\n  Box\n  HitArea", "P/A is covered by P/B"},
        {" A:\n    " + far, "P/A lies outside"},
        {" S:\n  Box size=300\n  Scroller content=C\n  C:\n   Box size=(300 2000)\n   A:\n    " + far, nullptr},
        {button + " B:\n  Box position=(200 0)\n  Control neighbours={way=Nowhere}", "P/B cannot be reached"},
        {button + " B:\n  Box position=(200 0)\n  Control neighbours={way=Nowhere}\n  OffFocusPath", nullptr},
    };
    for (const auto& [lines, complaint] : cases) {
        const Object& panel = MakePanel(lines);
        const std::vector<std::string> found = Tidiness::Check(panel, UINavigationManager::FindFirstNavigableSelectable(panel));
        if (complaint)
            EXPECT_THAT(found, ElementsAre(HasSubstr(complaint))) << lines;
        else
            EXPECT_THAT(found, IsEmpty()) << lines;
    }
}

TEST_F(ScreensTest, WiringLeavesEmptyWhereNobodyLies)
{
    const Object& panel =
        MakePanel(" A:\n  Box position=(-200 0)\n  Control\n B:\n  Box\n  Control\n C:\n  Box position=(200 0)\n  Control");
    const std::vector<Control*> row = panel.Below<Control>();
    for (const bool useCenter : {false, true}) {
        UIUtils::SetExplicitNavigation(panel, useCenter, 1);
        // Below gives the controls in the order of the lines, so row[1] is the one in the middle.
        // It has a neighbour on both sides and none above; null is right there, rather than the
        // nearest one elsewhere.
        EXPECT_EQ(row[1]->Next(FocusDirection::Left), row[0]);
        EXPECT_EQ(row[1]->Next(FocusDirection::Right), row[2]);
        EXPECT_EQ(row[1]->Next(FocusDirection::Up), nullptr);
        EXPECT_EQ(row[2]->Next(FocusDirection::Right), nullptr);
    }
}

TEST_F(ScreensTest, WiringStepsFromCellToCellOfAGrid)
{
    // 333 / 111 and 348 / 116 make three columns and three rows. Cell 4 has 5 to its right and 1
    // above; cell 5 ends its row and must not go on to 6.
    std::string lines = " G:\n  Box size=(333 348)\n  Grid cell=(111 116)\n";
    for (int i = 0; i < 9; ++i) lines += Format("  C{0}:\n   Box\n   Control\n", i);
    const Object& panel = MakePanel(lines);
    const std::vector<Control*> cells = panel.Below<Control>();
    UIUtils::SetExplicitNavigation(panel, false, 1);
    for (size_t i = 0; i < cells.size(); ++i) {
        EXPECT_EQ(cells[i]->Next(FocusDirection::Right), i % 3 < 2 ? cells[i + 1] : nullptr) << i;
        EXPECT_EQ(cells[i]->Next(FocusDirection::Up), i >= 3 ? cells[i - 3] : nullptr) << i;
    }
}

TEST_F(ScreensTest, AnEvenRoughEaseZigzagsAroundTheLine)
{
    const Ease ease = RoughEase::Create({.points = 4, .randomize = false});
    // With four points and no chance the curve leaves the line by 0.2 at each inner quarter,
    // below, above and below again. Halfway between 0.7 and 0.55 it crosses the line, at 0.625.
    for (const Vec2 point : {Vec2{0, 0}, {0.25f, 0.05f}, {0.5f, 0.7f}, {0.625f, 0.625f}, {0.75f, 0.55f}, {1, 1}})
        EXPECT_NEAR(ease(point.x), point.y, 1e-5) << point.x;
}

/// Those of the gallery have classes that only it knows, and the test scenes make matches, which their scripts look at.
TEST_F(ScreensTest, EveryTemplateIsMadeAndMissesNoReference)
{
    const std::filesystem::path folder = AssetFolder() / "templates";
    KnowClips();
    // What is made hangs on an inactive shelf, so the search for components below has to include
    // hidden ones.
    Object& shelf = Object::Make("Shelf");
    shelf.SetActive(false);
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        const std::string name = entry.path().lexically_relative(folder).replace_extension();
        if (entry.path().extension() != ".stage" || name.starts_with("gallery/") || name.starts_with("scenes/Test")) continue;
        // Caught for each template, so that one which cannot be made does not keep the others from
        // being tried.
        try {
            const Object& made = Template::Get(name).Make(shelf);
            ValidationTracker tracker(made);
            for (Component* const part : made.Below<Component>(Hidden::Include))
                Validate::AllPublicVariablesNotNull(*part, tracker);
            EXPECT_EQ(tracker.GetErrorString(), "") << name;
        } catch (const std::exception& error) {
            ADD_FAILURE() << error.what();
        }
    }
}
