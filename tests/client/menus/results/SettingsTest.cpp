/*
 * These tests drive the settings screen through its live controls and compare what it shows with
 * what is stored, then check which version notes are offered and how a few device texts are
 * worded. A change counts as kept when it survives Restart, so the expected values are worked out
 * before it and read from a newly opened screen after it. Stored preferences and static settings
 * outlive a single step, which is why the steps reset or write them explicitly before relying on
 * them.
 */
#include "client/menus/about/DebugContainer.h"
#include "client/menus/about/WhatsNewController.h"
#include "client/menus/consent/ConsentContainer.h"
#include "client/menus/settings/SettingsScreen.h"
#include "client/ui/lists/UIHorizontalList.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/popups/SpecialPopups.h"
#include "stage/canvas/layout/Row.h"
#include "stage/draw/Screen.h"
#include "stage/draw/Window.h"
#include "tests/client/menus/results/MenuTest.h"

namespace settings_test {

using Settings = MenuTest;

// The values stand in the order in which Below finds the switches. Two results can therefore be
// compared place by place, as is done across the restart.
std::vector<bool> ValuesOf(const Object& screen)
{
    std::vector<bool> values;
    for (const UIToggleButton* const toggle : screen.Below<UIToggleButton>()) values.push_back(toggle->Value());
    return values;
}

TEST_F(Settings, LookingChangesNothingAndEveryChangeIsBackAfterARestart)
{
    // An eighth is exact in a float, so the strict comparison after opening may be used. It also
    // lies between two tenths, so a screen that rounded the volume to a step on opening would be
    // noticed.
    SettingsUtils::Volume.Set(0.125f);
    UseServer(); // with it come the switches of replays
    Object& screen = OpenScreen(Screens::Settings);
    EXPECT_EQ(SettingsUtils::Volume.Get(), 0.125f);
    EXPECT_THAT(TextsOf(screen), testing::Contains("Volume 12"));
    EXPECT_THAT(log.lines, testing::Not(testing::Contains(testing::HasSubstr("discrepancy"))));

    // The expectation is made before any click: the opposite of what the screen shows now.
    std::vector<bool> flipped = ValuesOf(screen);
    flipped.flip();
    // The count catches a missing switch, which two equally short lists would hide.
    EXPECT_EQ(flipped.size(), 11u);
    for (UIToggleButton* const toggle : screen.Below<UIToggleButton>()) toggle->OnButtonClicked();
    // One press goes to the next full tenth: 0.125 becomes 0.2 and not 0.225, as the check after
    // the restart expects.
    screen.Below<Slider>().front()->Take(FocusDirection::Right);
    screen.Below<UIHorizontalList>()[0]->Step(-1);
    screen.Below<UIHorizontalList>()[1]->Step(1);
    Run(0.1);
    UIManager::Instance->ShowScreen(Screens::StartScreen); // while both still slide
    Run(1);
    EXPECT_TRUE(Screen::IsSmooth());
    // Smoothness is a static value and would still be on after the restart. Turned off by hand
    // here, it can come back only from what was stored.
    Screen::SetSmooth(false);

    Restart();
    EXPECT_TRUE(Screen::IsSmooth());
    const Object& again = OpenScreen(Screens::Settings);
    EXPECT_EQ(ValuesOf(again), flipped);
    EXPECT_FLOAT_EQ(SettingsUtils::Volume.Get(), 0.2f);
    EXPECT_EQ(SettingsUtils::Language.Get(), "Automatic");
    EXPECT_EQ(again.Below<UIHorizontalList>()[1]->SelectedIndex(), 1);
}

TEST_F(Settings, TheLanguageWaitsUntilAPopupIsGoneThatIsWrittenInTheOldOne)
{
    OpenScreen(Screens::Settings).Below<UIHorizontalList>()[0]->Step(1);
    Dialogs::Tell("buttons.ok", "");
    // Five seconds are more than the two that suffice once the popup is gone, so the language is
    // really held back and not just slow.
    Run(5);
    EXPECT_EQ(SettingsUtils::Language.Get(), "Automatic");
    PopupManager::HideCurrentPopup();
    Run(2);
    EXPECT_EQ(SettingsUtils::Language.Get(), "en");
}

TEST_F(Settings, SizesAreOfferedWhereTheyMakeADifference)
{
    const auto lists = [this] { return OpenScreen(Screens::Settings).Below<UIHorizontalList>().size(); };
    EXPECT_EQ(lists(), 2u);
    // The screen is left before the window changes, so the next call of the lambda opens it anew
    // at the new size.
    UIManager::Instance->ShowScreen(Screens::StartScreen);
    const Vec2 before = Window::Size();
    Window::Resize(300, 500);
    EXPECT_EQ(lists(), 1u) << "that of the languages";
    Window::Resize(int(before.x), int(before.y));
}

TEST_F(Settings, ASwitchThatIsAddedInCodeTellsItsValues)
{
    SettingsScreen& screen = *OpenScreen(Screens::Settings).Get<SettingsScreen>();
    const float height = screen.container->size.y;
    SettingsScreen::CreateVerticalSpacer(200, *screen.container);
    Box& row = *SettingsScreen::CreateHorizontalLayoutGroup(8, *screen.container).object.Get<Box>();
    // The callback hears the starting value without a click and then the flipped one, hence true
    // followed by false.
    std::vector<bool> told;
    const auto& added = screen.CreateSettingsButtonContainer(
        "settings.ambience", true, [&](bool is) { told.push_back(is); }, row);
    Run(0.1);
    added.button->OnButtonClicked();
    EXPECT_THAT(told, testing::ElementsAre(true, false));
    // The spacer alone accounts for 200, so the height must exceed that by something for the row
    // as well.
    EXPECT_GT(screen.container->size.y, height + 200);
}

TEST_F(Settings, TheNewestVersionIsToldOnceAndNeverToABeginner)
{
    struct Case {
        std::vector<std::string> versions;
        std::string newest;
        int32_t stored;
    };
    const auto dataOf = [](const std::vector<std::string>& versions) {
        WhatsNewInVersionData data;
        for (const std::string& version : versions) {
            WhatsNewInVersionDataEntry& entry = data.entries.emplace_back();
            entry.version = version;
            entry.nonLocalizedHeader = entry.nonLocalizedDescription = "New";
        }
        return data;
    };
    const std::string& key = WhatsNewController::PLAYERPREFS_WHATSNEW_SEEN_VERSION;
    // A beginner is offered nothing, yet the version is noted as seen: 1.0 becomes 1 * 10000 + 0 *
    // 100 - 1 = 9999.
    EXPECT_FALSE(WhatsNewController::TryGetWhatsNewEntry(dataOf({"1.0"}), false));
    EXPECT_EQ(Preferences::GetInt(key), 9999);

    SettingsUtils::IsFirstTime.Set(false);
    for (const Case& c : {Case{{"2.0", "2.1", "2.1.0"}, "2.1.0", 20100},
                          {{"2.1"}, "2.1", 20099},
                          {{"2.1.3.9", "2.1.3"}, "2.1.3.9", 20103},
                          {{"", "3", "x.y", "1." + std::string(40, '9')}, "", 0}}) {
        Preferences::SetInt(key, 0);
        const WhatsNewInVersionData data = dataOf(c.versions);
        const auto* const entry = WhatsNewController::TryGetWhatsNewEntry(data, false);
        EXPECT_EQ(entry ? entry->version : "", c.newest);
        EXPECT_EQ(Preferences::GetInt(key), c.stored);
        // Once noted, the same data yields nothing more, unless the last argument is true. The
        // entries are compared as pointers into data.
        EXPECT_FALSE(WhatsNewController::TryGetWhatsNewEntry(data, false));
        EXPECT_EQ(WhatsNewController::TryGetWhatsNewEntry(data, true), entry);
    }

    // The last case left 0 stored, so the first restart finds unseen news and the second one does
    // not. Writing before each restart puts the current numbers where the restart reads them.
    Preferences::Write();
    for (const bool isShown : {true, false}) {
        Restart();
        EXPECT_EQ(PopupManager::IsPopupShowing<WhatsNewPopup>(), isShown);
        Preferences::Write();
    }
}

TEST_F(Settings, WithoutAnAddressThePrivacyLinkGoesWithItsWords)
{
    EXPECT_EQ(ConsentContainer::GetLinkedText("consent.disabled.info"), "The game tells us nothing about how you play.");
}

TEST(Device, IsDescribedShortly)
{
    // The diagonal is the root of 1080² + 2400², about 2632 pixels, and divided by 420 per inch
    // that makes 6.3. With a density of 0 there is nothing to divide by, and the inches are left
    // out.
    EXPECT_EQ(DebugContainer::DescribeScreen({1080, 2400}, 420), "1080x2400, 6.3\"");
    EXPECT_EQ(DebugContainer::DescribeScreen({1280, 720}, 0), "1280x720");
    // What follows the slash goes first, then the length counts: 23 letters stay whole, while 24
    // are cut to 20 and three dots.
    EXPECT_EQ(DebugContainer::ShortenSystemName(std::string(23, 'a') + " / b"), std::string(23, 'a'));
    EXPECT_EQ(DebugContainer::ShortenSystemName(std::string(24, 'a')), std::string(20, 'a') + "...");
}

} // namespace settings_test
