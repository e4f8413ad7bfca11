/*
 * Checks the players' settings against the real store: their defaults, the order in which a change
 * takes hold and is told, which of them repeat an unchanged value, and what outlives a deletion or
 * a restart. The fixture listens to OnSettingsUpdated from its construction on and gathers the
 * names until a test takes them with Told(). A Start() in the midst of a test begins a new run, so
 * what is read after it has to come from the store or from the options.
 */
#include "client/core/events/SystemEvents.h"
#include "client/core/settings/PlayerPrefsUtils.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "tests/support/ClientTest.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct SettingsTest : ClientTest, Owner {
    std::vector<std::string> told;
    // Declared after told and so destroyed before it, because the callback writes into that
    // vector.
    const Subscription settings =
        SettingsEvents::OnSettingsUpdated.Add(*this, [this](SettingsType t) { told.push_back(EnumText(t)); });

    // Leaves told empty, so that each expectation covers just the changes since the call before.
    std::vector<std::string> Told() { return std::exchange(told, {}); }
};

TEST_F(SettingsTest, AreAsPlayersExpectBeforeTheyChoose)
{
    EXPECT_EQ(SettingsUtils::Volume.Get(), 1);
    EXPECT_EQ(SettingsUtils::ScaleLimit.Get(), -1);
    EXPECT_EQ(SettingsUtils::Language.Get(), "en");
    EXPECT_EQ(SettingsUtils::LastSeenSystemMessage.Get(), "");
    for (const Setting<bool>* const on :
         {&SettingsUtils::SoundEffects, &SettingsUtils::Ambience, &SettingsUtils::TribeMusic, &SettingsUtils::Suggestions,
          &SettingsUtils::InfoOnBuild, &SettingsUtils::ReplayEnableFog, &SettingsUtils::ReplayEnableAutoFocus,
          &SettingsUtils::IsFirstTime})
        EXPECT_TRUE(on->Get()) << on->key;
    for (const Setting<bool>* const off : {&SettingsUtils::ConfirmTurn, &SettingsUtils::ReplaySharedFog,
                                           &SettingsUtils::UseAntiAliasing, &SettingsUtils::PrivacyConsent})
        EXPECT_FALSE(off->Get()) << off->key;
}

/// Whoever hears of a change may read it.
TEST_F(SettingsTest, AreInForceBeforeAnybodyHearsAndSavedWithTheFrame)
{
    std::vector<std::string> order;
    const Subscription stored =
        SettingsUtils::OnStored.Add(*this, [&](const std::string& key) { order.push_back("stored " + key); });
    const Subscription updated = SettingsEvents::OnSettingsUpdated.Add(
        *this, [&](SettingsType) { order.push_back(Format("told {0}", SettingsUtils::Volume.Get())); });
    SettingsUtils::Volume.Set(0.5f);
    EXPECT_THAT(order, ElementsAre("stored volume", "told 0.5"));
    // Writes the file here without waiting for a frame. The expected text has a tab between key
    // and value.
    Preferences::WriteIfWanted();
    EXPECT_THAT(ReadFile(Paths::GetPreferencesPath()), HasSubstr("volume\t0.5"));
    Start();
    EXPECT_EQ(SettingsUtils::Volume.Get(), 0.5f);
}

TEST_F(SettingsTest, DifferInWhetherTheSameValueIsTold)
{
    // All three get the value they already have by default. ReplayEnableFog keeps quiet, while the
    // other two tell even so.
    SettingsUtils::ConfirmTurn.Set(false);
    SettingsUtils::ReplayEnableFog.Set(true);
    SettingsUtils::UseAntiAliasing.Set(false);
    EXPECT_THAT(Told(), ElementsAre("ConfirmTurn", "UseAntiAliasing"));
    // The second time UseAntiAliasing is quiet as well, since false was set just before;
    // ConfirmTurn tells again. IsFirstTime really goes from true to false and still tells nothing.
    SettingsUtils::ConfirmTurn.Set(false);
    SettingsUtils::UseAntiAliasing.Set(false);
    SettingsUtils::IsFirstTime.Set(false);
    EXPECT_THAT(Told(), ElementsAre("ConfirmTurn"));
    SettingsUtils::ReplayEnableFog.Set(false);
    SettingsUtils::UseAntiAliasing.Set(true);
    EXPECT_THAT(Told(), ElementsAre("ReplayEnableFog", "UseAntiAliasing"));
}

TEST_F(SettingsTest, StayForThisRunWhenEverythingIsDeleted)
{
    SettingsUtils::Language.Set("ru");
    SettingsUtils::LastSeenSystemMessage.Set("news");
    // Language is held in memory and keeps "ru" until the next start, though its record is gone.
    PlayerPrefsUtils::Clear();
    EXPECT_EQ(SettingsUtils::Language.Get(), "ru");
    EXPECT_EQ(SettingsUtils::LastSeenSystemMessage.Get(), "") << "the one that is read anew each time";
    Start();
    EXPECT_EQ(SettingsUtils::Language.Get(), "en");
}

TEST_F(SettingsTest, TranslateTheNumbersOfOlderBuilds)
{
    Preferences::SetInt("language", 5);
    Start();
    EXPECT_EQ(SettingsUtils::Language.Get(), "ru");
    // The first start has removed the old number, so "ru" can now come only from what that start
    // stored in its place.
    Start();
    EXPECT_EQ(SettingsUtils::Language.Get(), "ru");
    EXPECT_FALSE(Preferences::Has("language"));
    EXPECT_EQ(SettingsUtils::CheckLegacyLanguageSaveCode("13"), "13");
}

TEST_F(SettingsTest, AskForAConsentOnlyWhereDataGoSomewhere)
{
    int multiplayer = 0;
    const Subscription heard = SystemEvents::OnMultiplayerEnabledUpdated.Add(*this, [&] { ++multiplayer; });
    // Without a server the consent counts as given and as answered.
    EXPECT_TRUE(SettingsUtils::HasServerConsentKey());
    EXPECT_TRUE(SettingsUtils::HasServerConsent.Get());

    options.server = "http://127.0.0.1:1";
    Start();
    EXPECT_FALSE(SettingsUtils::HasServerConsentKey());
    EXPECT_FALSE(SettingsUtils::HasServerConsent.Get());
    // The value was false already, so just the key appears. Of the two Set calls in this test,
    // only the one that changes the value is told and raises the multiplayer event.
    SettingsUtils::HasServerConsent.Set(false);
    EXPECT_TRUE(SettingsUtils::HasServerConsentKey()) << "no is an answer, too";
    EXPECT_EQ(multiplayer, 0);
    SettingsUtils::HasServerConsent.Set(true);
    EXPECT_TRUE(SettingsUtils::HasServerConsent.Get());
    EXPECT_THAT(Told(), ElementsAre("ServerConsent"));
    EXPECT_EQ(multiplayer, 1);
}

TEST_F(SettingsTest, TheScreenDecidesHowCompactTheInterfaceIs)
{
    // What is set by hand does not come back: Get() stays false here and turns true after a start
    // with isPhone.
    SettingsUtils::UseCompactUI.Set(true);
    EXPECT_FALSE(SettingsUtils::UseCompactUI.Get());
    options.isPhone = true;
    Start();
    EXPECT_TRUE(SettingsUtils::UseCompactUI.Get());
}

TEST_F(SettingsTest, RecordsThatCannotBeReadAreNew)
{
    using Scores = SmallMap<std::string, int32_t>;
    EXPECT_TRUE(PlayerPrefsUtils::GetJsonObject<Scores>("scores").IsEmpty());
    Preferences::SetText("scores", R"({"Ovaro": 12})");
    EXPECT_EQ(PlayerPrefsUtils::GetJsonObject<Scores>("scores").At("Ovaro"), 12);
    Preferences::SetText("scores", "twelve");
    // Neither the missing record nor the readable one has logged anything, so the single line
    // expected below belongs to "twelve", which gives an empty map instead of an exception.
    EXPECT_THAT(log.lines, IsEmpty());
    EXPECT_TRUE(PlayerPrefsUtils::GetJsonObject<Scores>("scores").IsEmpty());
    EXPECT_THAT(log.lines, ElementsAre(HasSubstr("Failed to load scores from string twelve with exception")));
}

} // namespace
