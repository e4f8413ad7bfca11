#include "client/assets/audio/AudioManager.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/platform/GraphicsUtils.h"
#include "client/platform/NativeHelpers.h"
#include "client/platform/services/AnalyticsStandIn.h"
#include "client/ui/overlays/ScreenKeyboardManager.h"
#include "logic/turns/EndTurnCommand.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/canvas/controls/TextField.h"
#include "stage/draw/Screen.h"
#include "stage/input/Puppet.h"
#include "stage/system/CrashKeys.h"
#include "stage/system/System.h"
#include "tests/support/GameTest.h"

namespace device_test {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Takes the place of the system for as long as it lives and records addresses instead of opening a
// browser. The destructor takes it out again, so it must not outlive the test that needs it.
struct SystemWithoutBrowser final : System {
    SystemWithoutBrowser() { Replace(this); }
    ~SystemWithoutBrowser() override { Replace(nullptr); }
    void Open(const std::string& address) override { opened.push_back(address); }
    std::vector<std::string> opened;
};

class Device : public GameTest {
protected:
    Device()
    {
        options.isPhone = true;
        Start();
    }
    ~Device() override
    {
        phone = {};
        AnalyticsStandIn::Get() = {};
    }

    DeviceStandIn& phone = DeviceStandIn::Get();
};

TEST_F(Device, AnAddressIsOpenedAsItIsMeant)
{
    SystemWithoutBrowser system;
    // What is not allowed in an address is escaped as UTF-8 bytes, so "ü" becomes "%C3%BC". An
    // escape that is already there, like "%3A", stays as it is, while the lone "%" of "50%"
    // becomes "%25".
    const std::pair<const char*, const char*> table[] = {{"https://a/b c?d=ü", "https://a/b%20c?d=%C3%BC"},
                                                         {"https://a/?state=x%3Ay&p=50%", "https://a/?state=x%3Ay&p=50%25"},
                                                         {"https://a/#b[1]{\"}", "https://a/#b[1]%7B%22%7D"},
                                                         {"mailto:a@b?subject=c", "mailto:a@b?subject=c"}};
    for (const auto& [url, opened] : table) {
        NativeHelpers::OpenURL(url);
        EXPECT_EQ(system.opened.back(), opened);
    }
    SettingsUtils::PrivacyConsent.Set(true);
    Manager();
    // Leaves the event of the link as the first one in the list.
    AnalyticsStandIn::Get().events.clear();
    NativeHelpers::OpenURL("https://a/pass?code=secret&state=b");
    ASSERT_FALSE(AnalyticsStandIn::Get().events.empty());
    // The value of "code" is masked in what analytics gets, while the browser gets the address in
    // full.
    EXPECT_EQ(AnalyticsStandIn::Get().events[0].ToString(), "outbound_link_click link=https://a/pass?code=…&state=b");
    EXPECT_THAT(system.opened.back(), HasSubstr("secret"));
}

TEST_F(Device, EachMuteStateSilencesItsGroups)
{
    using enum PlatformAudioState;
    constexpr float SILENCE = -100;
    Manager();
    // Each row tells whether the music and the other groups can be heard. MuteMusic silences
    // "MusicVolume" only; the music of the menu goes with the effects.
    for (const auto& [state, music, others] :
         {std::tuple(MuteAll, false, false), {MuteMusic, false, true}, {MuteNone, true, true}}) {
        phone.audioState = state;
        AudioManager::VolumeChanged();
        EXPECT_EQ(AudioManager::GetMixerFloat("MusicVolume") > SILENCE, music) << EnumText(state);
        for (const char* const group : {"SFXVolume", "AmbienceVolume", "MenuMusicVolume"})
            EXPECT_EQ(AudioManager::GetMixerFloat(group) > SILENCE, others) << EnumText(state) << group;
    }
}

TEST_F(Device, TheGameFollowsItsPhone)
{
    SettingsUtils::PrivacyConsent.Set(false);
    Manager();
    EXPECT_TRUE(phone.isRotating);
    // Both notes have to carry the number of the frame that has just run, so they are compared
    // before another frame passes.
    const auto go = [this](bool isAway, const char* paused, const char* focused) {
        Puppet::GoAway(isAway);
        Run();
        EXPECT_EQ(CrashKeys::Get(paused), std::to_string(Frame::Number()));
        EXPECT_EQ(CrashKeys::Get(focused), std::to_string(Frame::Number()));
    };
    go(true, "last_pause_frame", "last_unfocus_frame");
    // Changed while the game is away, so it can take effect only if the game asks again on its
    // return.
    phone.allowsAutorotation = false;
    go(false, "last_unpause_frame", "last_focus_frame");
    EXPECT_FALSE(phone.isRotating);

    GameManager::SetActionableGamesCount(3);
    EXPECT_EQ(phone.iconBadge, 3);
    UIManager::Instance->GetCurrentScreen()->OnButtonUp(Buttons::Cancel);
    EXPECT_EQ(phone.movedToBackground, 1);

    std::vector<float> heights;
    const Subscription heard = ScreenKeyboardManager::OnTouchScreenHeightChanged.Add(
        *GameManager::Instance(), [&](float height) { heights.push_back(height); });
    // A height alone is not reported. It counts once a text field has the focus, which gives 500,
    // and losing the focus gives 0.
    phone.keyboardHeight = 500;
    Run();
    EXPECT_THAT(heights, IsEmpty()); // nobody types
    TextField& field = Object::Make("field").Add<TextField>();
    field.label = Object::Make("label").Add<Label>();
    Focus::Select(&field);
    Run();
    Focus::Select(nullptr);
    Run();
    EXPECT_THAT(heights, ElementsAre(500, 0));
}

TEST_F(Device, LittleMemoryMeansPlainPicturesForThisRun)
{
    SettingsUtils::UseAntiAliasing.Set(true);
    Manager();
    EXPECT_TRUE(Screen::IsSmooth());
    // The rate is shared by the whole process and is put back by hand at the end, or later tests
    // would run with 30.
    const double usual = Stage::highestRate;
    GraphicsUtils::ReduceGraphicsSettings();
    EXPECT_FALSE(Screen::IsSmooth());
    EXPECT_EQ(Stage::highestRate, 30);
    // The player's choice stays stored. Only the current run is drawn more plainly.
    EXPECT_TRUE(SettingsUtils::UseAntiAliasing.Get());
    Stage::highestRate = usual;
}

/// All but those of notices, of pushes and of a window that was put away.
TEST_F(Device, AMatchLeavesWordOfWhatItDid)
{
    OpenMatch();
    Session().SendCommand(std::make_shared<EndTurnCommand>(Match().CurrentPlayer()));
    AnswerAll();
    Leave();
    const std::pair<const char*, const char*> table[] = {{"loaded_scene", "StartScene"},
                                                         {"application_language", "English"},
                                                         {"game_mode", "Glory"},
                                                         {"game_type", "SinglePlayer"},
                                                         {"last_executed_command_type", "EndTurn"}};
    for (const auto& [key, value] : table) EXPECT_STREQ(CrashKeys::Get(key), value) << key;
    EXPECT_EQ(CrashKeys::Get("last_frame"), std::to_string(Frame::Number()));
    // These values depend on how the run went, so it is only checked that each of them was
    // written.
    for (const char* const key : {"loaded_scene_frame", "return_to_menu_frame", "last_opened_game_frame",
                                  "last_executed_command_number", "last_executed_command_frame"})
        EXPECT_TRUE(CrashKeys::Get(key)) << key;
}

} // namespace device_test
