#include "client/core/settings/SettingsUtils.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/platform/analytics/InstallReferrerInfo.h"
#include "client/platform/services/AnalyticsStandIn.h"
#include "stage/system/CrashKeys.h"
#include "tests/support/ClientTest.h"

namespace analytics_test {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using Parameter = IFirebaseAnalytics::Parameter;

ENUMERATION(Colour, int32_t, Red = 0, Blue = 1);

class Analytics : public ClientTest {
protected:
    // The kind of device has to be set before the start that reads it.
    Analytics()
    {
        options.isPhone = true;
        Start();
    }
    ~Analytics() override
    {
        phone = {};
        shop = {};
    }

    /// A start of the game that reaches the next frame.
    AnalyticsManager& Begin(bool hasEngineAnalytics = false)
    {
        // A second call replaces the manager, which ends the references that earlier calls
        // returned.
        manager = std::make_unique<AnalyticsManager>(hasEngineAnalytics);
        manager->Init();
        Run();
        return *manager;
    }

    AnalyticsStandIn& phone = AnalyticsStandIn::Get();
    InstallReferrerStandIn& shop = InstallReferrerStandIn::Get();
    std::unique_ptr<AnalyticsManager> manager;
};

TEST_F(Analytics, NothingGoesWithoutConsent)
{
    LogRecorder everything;
    AnalyticsManager& analytics = Begin(true);
    // Drops what the start logged, so that the next check speaks of the event alone.
    everything.lines.clear();
    analytics.SendEvent("news", {{"badge", "on"}});
    EXPECT_THAT(everything.lines, IsEmpty());
    // Without consent the phone's service is not even asked whether it is available.
    EXPECT_EQ(phone.checks, 0);
    EXPECT_TRUE(phone.isInitialized);
    EXPECT_EQ(phone.switches, IEngineAnalytics::Switches());
    // Crash data is kept locally whether or not there is consent.
    AnalyticsManager::SetCrashMetaData("analytics_test", "kept");
    EXPECT_STREQ(CrashKeys::Get("analytics_test"), "kept");

    SettingsUtils::PrivacyConsent.Set(true);
    Run();
    EXPECT_TRUE(phone.isCollecting && phone.isEngineCollecting && phone.switches.isEnabled);
    EXPECT_EQ(phone.userId, "9F89C84A559F573636A47FF8DAED0D33"); // nobody is signed in
    analytics.SendScreenView("News");

    // Withdrawal works at once, without a frame in between. The "Settings" view sent meanwhile is
    // dropped and not queued: when the consent is back, "News" is still the only event.
    SettingsUtils::PrivacyConsent.Set(false);
    EXPECT_FALSE(phone.isCollecting || phone.isEngineCollecting || phone.switches.isEnabled);
    analytics.SendScreenView("Settings");
    SettingsUtils::PrivacyConsent.Set(true);
    EXPECT_TRUE(phone.isCollecting && phone.isEngineCollecting);
    EXPECT_EQ(phone.checks, 1);
    ASSERT_EQ(phone.events.size(), 1);
    EXPECT_EQ(phone.events[0].ToString(), "screen_view screen_name=News");
    EXPECT_THAT(phone.engineEvents, ElementsAre(Pair("screen_view", AnalyticsParameters{{"screen_name", "News"}})));
}

TEST_F(Analytics, ThePlayerIsDescribedOnceTheServiceIsReady)
{
    shop.details.referrer = "utm_source=a";
    Preferences::SetFloat("total_playtime", 1.5f);
    SettingsUtils::PrivacyConsent.Set(true);
    Begin();
    std::map<std::string, std::string> properties;
    // A property without a value is written as "nothing", so that it cannot pass for one that is
    // set to an empty text.
    for (const auto& [name, value] : phone.userProperties) properties[name] = value.value_or("nothing");
    EXPECT_THAT(properties, testing::UnorderedElementsAre(
                                Pair("user_highscore", "0"), Pair("highscore_tribe", "None"), Pair("games_played", "0"),
                                Pair("total_playtime", "1.5"), Pair("friends_added", "0"), Pair("multiplayer_ready", "False"),
                                Pair("first_utm_source", "a"), Pair("first_utm_medium", ""), Pair("first_utm_campaign", "")));
}

TEST_F(Analytics, ValuesArriveAsWhatTheyAre)
{
    const Guid id = Guid::New();
    SettingsUtils::PrivacyConsent.Set(true);
    // One value of each kind. The largest uint64_t does not fit a signed 64-bit number and travels
    // as text, while the uint8_t 200 must arrive as a number and not as a character. An empty
    // optional keeps its name and has no value.
    Begin(true).SendEvent("all", {{"real", 0.1f},
                                  {"whole", -7},
                                  {"large", std::numeric_limits<uint64_t>::max()},
                                  {"small", uint8_t{200}},
                                  {"truth", true},
                                  {"name", Colour::Blue},
                                  {"id", id},
                                  {"digits", "12"},
                                  {"none", std::optional<Colour>()}});
    ASSERT_EQ(phone.events.size(), 1);
    EXPECT_THAT(phone.events[0].parameters,
                ElementsAre(Parameter{"real", 0.1}, Parameter{"whole", int64_t{-7}}, Parameter{"large", "18446744073709551615"},
                            Parameter{"small", int64_t{200}}, Parameter{"truth", "True"}, Parameter{"name", "Blue"},
                            Parameter{"id", id.ToString()}, Parameter{"digits", "12"}, Parameter{"none", {}}));
    const AnalyticsParameters& custom = phone.engineEvents.at(0).second; // this service takes only plain kinds
    EXPECT_EQ(custom[1].second.type, AnalyticsValue::Type::Int);
    // Counted from zero these are "large", "small", "name" and "id". "small" is text here,
    // although the phone's own service got it as a number.
    for (const int i : {2, 3, 5, 6}) EXPECT_EQ(custom[i].second.type, AnalyticsValue::Type::Text) << custom[i].first;
}

TEST_F(Analytics, WithoutItsServiceAPhoneSaysSoOnce)
{
    phone.status = DependencyStatus::Outdated;
    SettingsUtils::PrivacyConsent.Set(true);
    AnalyticsManager& analytics = Begin();
    EXPECT_THAT(std::exchange(log.lines, {}), ElementsAre("Error: Could not resolve all Firebase dependencies: Outdated"));
    // Setting a consent that is already given must not lead to a second check or a second error.
    SettingsUtils::PrivacyConsent.Set(true);
    analytics.SendEvent("news");
    EXPECT_EQ(phone.checks, 1);
    EXPECT_THAT(phone.events, IsEmpty());
    EXPECT_THAT(log.lines, IsEmpty());
}

TEST_F(Analytics, ADesktopAsksNobody)
{
    // The fixture has already started as a phone, so the change needs another start.
    options.isPhone = false;
    Start();
    SettingsUtils::PrivacyConsent.Set(true);
    Begin().SendEvent("news");
    EXPECT_EQ(phone.checks + shop.questions, 0);
    EXPECT_THAT(phone.events, IsEmpty());
    EXPECT_THAT(log.lines, IsEmpty());
}

TEST_F(Analytics, TheShopIsAskedUntilItHasAnsweredOnce)
{
    using Error = IInstallReferrer::Details::Error;
    // Joins the stored origins in their fixed order and writes "-" for one that was never stored.
    const auto stored = [] {
        std::string all;
        for (const auto& origin : InstallReferrerInfo::ORIGINS) all += Preferences::GetText(origin.key, "-") + ' ';
        return all;
    };
    // A row holds the shop's answer, what is stored and how many errors are logged. A repeated key
    // is an error and stores nothing. In the third row "utm_campaign=c=d" is skipped for its
    // second equals sign, and so are the empty part and the lone "x", without an error. From a
    // whole address only the query counts, and "%20" stays encoded.
    const std::tuple<IInstallReferrer::Details, std::string, size_t> table[] = {
        {{"", Error{"no shop", 3}}, "- - - ", 2},
        {{"utm_source=a&utm_source=b", {}}, "- - - ", 1},
        {{"utm_source=a&utm_medium=b&utm_campaign=c=d&&x", {}}, "a b - ", 0},
        {{"https://shop/app?utm_campaign=c%20d&id=1#top", {}}, "- - c%20d ", 0},
        {{"?utm_source=a", {}}, "a - - ", 0},
        {{"", {}}, "- - - ", 0}};
    for (const auto& [details, expected, errors] : table) {
        // Also forgets that the shop has answered before, so that each row begins with a question.
        Preferences::Clear();
        shop.details = details;
        shop.questions = 0;
        Begin();
        EXPECT_EQ(stored(), expected) << details.referrer;
        EXPECT_EQ(std::exchange(log.lines, {}).size(), errors) << details.referrer;
        Begin();
        // After an error the second start asks again, which makes two questions. Any answer
        // without an error, even an empty one, settles it after one.
        EXPECT_EQ(shop.questions, errors ? 2 : 1) << details.referrer;
        log.lines.clear();
    }
}

} // namespace analytics_test
