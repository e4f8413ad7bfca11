#include "client/platform/NativeHelpers.h"
#include "client/platform/messaging/ApplePushNotificationMessagingManager.h"
#include "client/platform/messaging/FirebaseMessagingManager.h"
#include "stage/system/CrashKeys.h"
#include "tests/support/OnlineTest.h"

namespace messaging_test {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using Message = IFirebaseMessaging::Message;

/// A phone with a server.
class Messaging : public OnlineTest {
protected:
    Messaging()
    {
        options.isPhone = true;
        Start();
    }
    ~Messaging() override
    {
        push.answers = {};
        DeviceStandIn::Get() = {};
    }

    /// What was logged of the token since the last call.
    std::vector<std::string> TakeNews()
    {
        std::vector<std::string> news;
        // Cuts each line after its first space, so that the text can be compared without what the
        // logger puts before it.
        for (const std::string& line : std::exchange(everything.lines, {}))
            if (line.find("Registration Token") != line.npos) news.push_back(line.substr(line.find(' ') + 1));
        return news;
    }
    void Login()
    {
        // Closes the connection first so that a full sign-in takes place, and returns when the
        // follow-up work, such as sending the token, has settled.
        Await(Backend().CloseConnection());
        Await(GameManager::GetLoginManager().LoginAsync(true, false));
        WaitUntil([] { return Backend().IsConnected(); });
        Settle();
    }

    MessagingStandIn& push = MessagingStandIn::Get();
    // Records at the Verbose level, so that the search for secrets covers the most detailed lines
    // too.
    LogRecorder everything{Logger::LoggingLevel::Verbose};
};

TEST_F(Messaging, ATokenThatWasRefusedIsSentWithTheNextSignIn)
{
    constexpr const char *RECEIVED = "Received Registration Token", *SENT = "Already sent Registration Token, skipping";
    SignIn();
    EXPECT_THAT(TakeNews(), ElementsAre(RECEIVED));
    Login();
    // The token is the same as before, so the second sign-in skips it.
    EXPECT_THAT(TakeNews(), ElementsAre(RECEIVED, SENT));

    push.answers.token = "another token";
    Await(Backend().CloseConnection());
    // The new token arrives while the connection is closed and cannot be delivered. The empty one
    // after it is dropped without an attempt.
    push.OnTokenReceived.Raise(push.answers.token);
    push.OnTokenReceived.Raise(std::nullopt);
    Run(1);
    EXPECT_THAT(TakeNews(), ElementsAre(RECEIVED, "The server has not taken the Registration Token: ConnectionError", RECEIVED,
                                        "Invalid Registration Token (is null or empty), skipping"));
    Login();
    // Nothing is skipped here: a token counts as sent once the server has taken it, and the failed
    // attempt did not do that. The sign-in after this one skips it again.
    EXPECT_THAT(TakeNews(), ElementsAre(RECEIVED));
    Login();
    EXPECT_THAT(TakeNews(), ElementsAre(RECEIVED, SENT));
}

TEST_F(Messaging, OtherPhonesSendTheirTokenWhenItComes)
{
    ApplePushNotificationMessagingManager other;
    EXPECT_FALSE(Await(other.RequestPushNotificationPermissions()));
    other.SendToken("refused"); // nobody has signed in yet: the game has not even begun
    Run(1);
    SignIn();
    TakeNews();
    // The first round sends the token, since the attempt before the sign-in did not count; the
    // second finds it sent already.
    for (int i = 0; i < 2; ++i) {
        other.SendToken("refused");
        Settle();
    }
    EXPECT_THAT(TakeNews(), ElementsAre("Received Registration Token", "Received Registration Token",
                                        "Already sent Registration Token, skipping"));
}

TEST_F(Messaging, ATapOnANoticeOpensItsLink)
{
    SignIn();
    // Puts the link into the message's data as well, beside a secret of its own, so that the check
    // of the log below covers each way in which it could be printed.
    const auto receive = [this](bool wasOpened, const std::string& url) {
        push.OnMessageReceived.Raise({.wasOpened = wasOpened,
                                      .notification = IFirebaseMessaging::Notification{"Your turn", "in a match"},
                                      .from = "the server",
                                      .link = url,
                                      .data = {{"kind", "turn"}, {"url", url}, {"page", url}, {"ott", "secret"}}});
        Idle();
        return UIManager::Instance->CurrentScreen();
    };
    // A notice that was not tapped must leave the screen as it is, though its title is still kept
    // for crash reports.
    EXPECT_EQ(receive(false, "quennoria://multiplayerscreen"), Screens::StartScreen);
    EXPECT_STREQ(CrashKeys::Get("last_notification_title"), "Your turn");
    EXPECT_EQ(receive(true, "quennoria://somewhere?ott=secret"), Screens::StartScreen);
    EXPECT_EQ(receive(true, "no link?code=secret"), Screens::StartScreen);
    EXPECT_THAT(TakeErrors(), ElementsAre("Error: Failed to process deeplink no link?code=…: It is no link"));
    EXPECT_THAT(everything.lines, Not(Contains(HasSubstr("secret"))));
    // A message with neither notification nor link must pass without harm, and the next one must
    // still be followed.
    push.OnMessageReceived.Raise({.wasOpened = true});
    EXPECT_EQ(receive(true, "quennoria://multiplayerscreen"), Screens::MultiplayerScreen);
}

TEST_F(Messaging, WhoeverHasRefusedNoticesIsLedToTheSettings)
{
    DeviceStandIn& phone = DeviceStandIn::Get();
    // Set before Manager() is called, so that the game finds the notices switched off from its
    // beginning.
    phone.notificationsEnabled = false;
    Manager();
    EXPECT_FALSE(GameManager::IsMultiplayerEnabled());
    // The refusal arrives as an exception, which must end as a plain false for the caller and as
    // an error in the log.
    push.answers.failure = std::make_exception_ptr(IFirebaseMessaging::Error(IFirebaseMessaging::ErrorCode::Refused, "No"));
    EXPECT_FALSE(Await(GameManager::GetMessagingManager().RequestPushNotificationPermissions()));
    EXPECT_THAT(everything.lines, Contains(HasSubstr("Error.Refused:  No")));
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Failed to get firebase token")));
}

} // namespace messaging_test
