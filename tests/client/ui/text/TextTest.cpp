/*
 * Checks how words, numbers, dates and names reach the player and how a language is chosen for
 * them. The TextTest fixture writes a few tiny translations into its own folder, loads them beside
 * the real texts and resets Localization afterwards, since that state is shared by the whole
 * process. Tests then switch languages through SettingsUtils::Language or by code, and read back
 * through Localization, the formatting helpers or a label. Clock and time zone also shape the
 * results, so the expected dates rest on the test clock.
 */
#include "client/core/settings/SettingsUtils.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/LongLanguage.h"
#include "client/ui/text/PlayerNames.h"
#include "client/ui/text/ResourceUtils.h"
#include "client/ui/text/RichTextExtension.h"
#include "client/ui/text/StringUtils.h"
#include "client/ui/text/TextLocalizer.h"
#include "client/ui/text/VavezodLanguage.h"
#include "logic/data/ImprovementData.h"
#include "logic/model/players/PlayerData.h"
#include "stage/system/System.h"
#include "tests/support/ClientTest.h"

#include <unicode/timezone.h>

class TextTest : public ClientTest {
protected:
    TextTest()
    {
        // Arabic is listed but disabled, which lets a test show that a stored "ar" ends up as
        // English.
        ReplaceFile(folder / "languages.json", R"([{"name": "English", "code": "en"}, {"name": "Japanese", "code": "ja"},
            {"name": "Portuguese", "code": "pt-BR"}, {"name": "Spanish", "code": "es-MX"}, {"name": "Vavezod", "code": "lang-el"}, {"name": "French", "code": "fr-FR"},
            {"name": "Arabic", "code": "ar", "enabled": false}])");
        // The suffix _Ninja marks a variant for that skin; a skin without a variant, such as
        // Ranger, gets the plain "Hat".
        ReplaceFile(folder / "en/a.json", R"({"a.two": "{0} and {1}", "a.hat": "Hat", "a.hat_Ninja": "Hood"})");
        // Japanese deliberately lacks a.two, so that falling back to English can be seen.
        ReplaceFile(folder / "ja/a.json", R"({"a.hat": "帽子"})");
        for (const char* const file : {"pt-BR/a.json", "es-MX/a.json"}) ReplaceFile(folder / file, R"({"language": "-"})");
        // The files must exist before this point, because Init reads them. A test that writes
        // another file has to repeat both calls.
        Localization::Reset({folder, AssetFolder() / "texts"});
        Localization::Init();
    }
    ~TextTest() override { Localization::Reset(); }

    // This initializer runs before the constructor body, which already writes into the folder.
    const std::filesystem::path folder = options.data / "texts";
};

TEST_F(TextTest, ReadsAsThePlayerExpects)
{
    using namespace LocalizationUtils;
    const auto time = [](double seconds) { return GetTimeString(TimeSpan::FromSeconds(seconds)); };
    // Cuts off the time after " - ". With the clock at noon, 0.1 days later is 14:24 today and 0.6
    // days later is 02:24 tomorrow. A moment already past gets its date, even on the same day.
    const auto day = [](double days) {
        const std::string date = GetDateString(Clock::UtcNow() + TimeSpan::FromDays(days));
        return date.substr(0, date.find(" - "));
    };
    PlayerData player;
    // Angle brackets in a name are shown full-width so that they can't act as tags. The cut to 5
    // characters then leaves the three of the tag and two of the thirty x's.
    player.profile.name = "<b>" + std::string(30, 'x');
    // A duration moves to the larger unit only when it exceeds one of it: 3600 seconds are still
    // "60 minutes", and 25 hours are "1 day". GetTimeStringHours rounds, with the half going down:
    // 90 minutes give 1 hour, 91 give 2. FormatNumber rounds halves away from zero, so 2.5 becomes
    // 3 and -2.5 becomes -3. Truncating "ab😀" to 3 drops the emoji whole, as it counts for more
    // than one. A letter outside ASCII is hashed as "?", and lengthening leaves tags and
    // placeholders untouched.
    const std::pair<std::string, std::string> texts[] = {
        {time(86400), "24 hours"},
        {time(25 * 3600), "1 day"},
        {time(49 * 3600), "2 days"},
        {time(3600), "60 minutes"},
        {time(90), "1 minute"},
        {time(60), "60 seconds"},
        {time(1), "1 second"},
        {time(-70), "0 seconds"},
        {GetShortTimeString(TimeSpan::FromSeconds(-249)), "04:09"},
        {GetShortTimeString(TimeSpan::FromHours(49)), "02:01:00:00"},
        {GetTimeStringHours(TimeSpan::FromMinutes(90)), "1 hour"},
        {GetTimeStringHours(TimeSpan::FromMinutes(91)), "2 hours"},
        {day(0.1), "Today"},
        {day(0.6), "Tomorrow"},
        {day(3), "Sunday"},
        {day(7), "January 8"},
        {day(-0.1), "January 1"},
        {AddOrdinal(0), "0"},
        {AddOrdinal(101), "101st"},
        {AddOrdinal(111), "111th"},
        {AddOrdinal(22), "22nd"},
        {AddOrdinal(3), "3rd"},
        {FormatNumber(1234567), "1,234,567"},
        {FormatNumber(2.5f), "3"},
        {FormatNumber(-2.5f), "-3"},
        {GetPrettyList({"a"}), "a"},
        {GetPrettyList({"a", "b", "c"}), "a, b and c"},
        {CapitalizeAndEndSentence("юг"), "Юг."},
        {JoinSentences({"", "A.", "", "B!", "C"}), "A. B! C"},
        {JoinSentences({"森です。", "行きます！", "A"}), "森です。行きます！ A"},
        {Localization::Get("a.two"), "{0} and {1}"},
        {Localization::Get("a.none", 1), "a.none"},
        {Localization::GetSkinned(SkinType::Ninja, "a.hat"), "Hood"},
        {Localization::GetSkinned(SkinType::Ranger, "a.hat"), "Hat"},
        {Localization::GetErrorMessage(ErrorCode::MissingData), "Something went wrong: MissingData (1026). Try again."},
        {Localization::GetErrorMessage(ErrorCode::MissingData, "no <b>"), "Something went wrong: no ＜b＞ (1026). Try again."},
        {ResourceUtils::GetResourceEntryText({{1, 2, 0}, {}, {1, 0, 5}}), "2 stars, 1 inhabitant"},
        {StringUtils::Truncate("ab😀", 3), "ab"},
        {StringUtils::TruncateFront("😀ab", 3), "ab"},
        {PlayerDataExtensions::GetPresentableName(player, 5), "＜b＞xx"},
        {HashGenerator::GenerateMd5Hash("abc"), "900150983CD24FB0D6963F7D28E17F72"},
        {HashGenerator::GenerateMd5Hash("é"), HashGenerator::GenerateMd5Hash("?")},
        {LongLanguage::Lengthen("Play"), "[Plááýý]"},
        {LongLanguage::Lengthen("<b>Go</b> to {0:N0}"), "[<b>Göö</b> tö {0:N0}]"},
    };
    for (const auto& [read, expected] : texts) EXPECT_EQ(read, expected);
    // Neither the missing key a.none nor a.two read without arguments is logged. This has to be
    // checked before the next call, which does log.
    EXPECT_THAT(log.lines, testing::IsEmpty());
    // One argument for two placeholders can't be filled in, so the key comes back with a marker
    // and one line is logged.
    EXPECT_EQ(Localization::Get("a.two", 1), "a.two<format error>");
    EXPECT_EQ(log.lines.size(), 1u);
}

TEST_F(TextTest, ADayIsThatOfThePlayersClock)
{
    // The default zone belongs to the whole process, so it is kept here and put back at the end.
    // ICU hands over a copy that the caller owns, hence the unique_ptr.
    const std::unique_ptr<icu::TimeZone> before(icu::TimeZone::createDefault());
    // Fourteen hours after noon is 02:00 UTC on January 2. In New York, five hours behind, that is
    // still 21:00 on January 1; in Tokyo, nine hours ahead, it is 11:00 on January 2.
    const DateTime noon = Clock::UtcNow(), evening = noon + TimeSpan::FromHours(14); // the test's clock begins at noon
    const std::array<const char*, 3> cases[] = {
        {"UTC", "Tomorrow - 2:00\u202fAM", "January 2"},
        {"America/New_York", "Today - 9:00\u202fPM", "January 1"},
        {"Asia/Tokyo", "Tomorrow - 11:00\u202fAM", "January 2"},
    };
    for (const auto& [zone, date, day] : cases) {
        // adoptDefault takes ownership of the new zone, so nothing is freed here, whereas
        // setDefault below copies and leaves the saved zone to its unique_ptr.
        icu::TimeZone::adoptDefault(icu::TimeZone::createTimeZone(zone));
        EXPECT_EQ(LocalizationUtils::GetDateString(evening), date) << zone;
        EXPECT_EQ(LocalizationUtils::GetDayString(evening), day) << zone;
    }
    icu::TimeZone::setDefault(*before);
}

TEST_F(TextTest, ARefusalGivesItsReasonInThePlayersLanguage)
{
    using enum ErrorCode;
    struct Case {
        ErrorCode code;
        const char *sentence, *english, *spanish; // what is read: a key, or else the words themselves
    };
    // For ConnectionError and code 401 the sentence is ignored in favour of a general text. A
    // known sentence such as the one about the invitation is turned into a key and so gets
    // translated. The sentence for GameNotFound is shown as it stands in English but gives way to
    // the code's own text in Spanish. A missing or empty sentence also falls back to the code's
    // text, and tags in a sentence are made harmless.
    const Case cases[] = {
        {ConnectionError, "Connection to server failed", "error.code.404", "error.code.404"},
        {ErrorCode(401), "Unauthorized", "error.code.500", "error.code.500"},
        {GameNotFound, "There is no such match.", "There is no such match.", "error.code.1005"},
        {GameNotFound, nullptr, "error.code.1005", "error.code.1005"},
        {StateProhibitsOperation, "Accept the invitation first.", "refusal.lobby.accept", "refusal.lobby.accept"},
        {StateProhibitsOperation, "", "error.code.1021", "error.code.1021"},
        {StateProhibitsOperation, "Back at <b>noon</b>", "Back at ＜b＞noon＜/b＞", "Back at ＜b＞noon＜/b＞"},
        {CmUnknown, "No idea", "No idea", "No idea"},
    };
    for (const char* const language : {"en", "es-MX"}) {
        Localization::SetCurrentLanguageFromCode(language);
        for (const auto& [code, sentence, english, spanish] : cases) {
            // A null pointer must become an empty optional, since a std::string can't be built
            // from it. An empty sentence stays a value of its own, so both cases reach GetRefusal.
            const std::optional<std::string> said = sentence ? std::optional<std::string>(sentence) : std::nullopt;
            const std::string read = Localization::Language().code == "en" ? english : spanish;
            // The table holds keys and plain words in the same columns; what exists as a key is
            // looked up in the current language, and the rest is compared literally.
            EXPECT_EQ(Localization::GetRefusal(code, said), Localization::HaveKey(read) ? Localization::Get(read) : read);
        }
    }
}

// Runs on the plain ClientTest fixture, because the short language list of TextTest has no German,
// Italian, Russian or Korean. It therefore has to call Init itself.
TEST_F(ClientTest, EachLanguageHasItsOwnNumbersAndJoints)
{
    const struct {
        const char *code, *number, *tenths, *percent, *labelled, *amount, *list;
    } cases[] = {
        {"en", "12,345,678", "1,234.5", "50%", "x: y", "3 days", "a, b and c"},
        {"de-DE", "12.345.678", "1.234,5", "50%", "x: y", "3 Tage", "a, b und c"},
        {"fr-FR", "12\u202F345\u202F678", "1\u202F234,5", "50\u202F%", "x\u202F: y", "3 jours", "a, b et c"},
        {"it-IT", "12.345.678", "1.234,5", "50%", "x: y", "3 giorni", "a, b e c"},
        {"es-MX", "12,345,678", "1,234.5", "50%", "x: y", "3 días", "a, b y c"},
        {"pt-BR", "12.345.678", "1.234,5", "50%", "x: y", "3 dias", "a, b e c"},
        {"ru", "12\u00A0345\u00A0678", "1\u00A0234,5", "50%", "x: y", "3\u00A0дн.", "a, b и c"},
        {"ja", "12,345,678", "1,234.5", "50%", "x: y", "3\u00A0日", "a、bとc"},
        {"ko", "12,345,678", "1,234.5", "50%", "x: y", "3일", "a, b, c"},
        {"lang-el", "12,345,678", "1,234.5", "50%", "x: y", nullptr, nullptr},
    };
    Localization::Init();
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.code);
        SettingsUtils::Language.Set(expected.code);
        EXPECT_EQ(LocalizationUtils::FormatNumber(12345678), expected.number);
        EXPECT_EQ(LocalizationUtils::FormatTenths(12345), expected.tenths);
        EXPECT_EQ(LocalizationUtils::FormatPercent(50), expected.percent);
        EXPECT_EQ(Localization::Get("common.labelled", "x", "y"), expected.labelled);
        // The last language has no expected amount or list. Without this line a null pointer would
        // be compared with a string.
        if (!expected.amount) continue;
        EXPECT_EQ(LocalizationUtils::GetTimeString(TimeSpan::FromDays(3)), expected.amount);
        EXPECT_EQ(LocalizationUtils::GetPrettyList({"a", "b", "c"}), expected.list);
    }
}

TEST_F(TextTest, FindsTheNearestLanguage)
{
    // Columns are the stored value, the language chosen and the culture used for formatting.
    // "ja-JP" finds "ja" but keeps its own culture, and a stored number such as 8 leads to es-MX.
    // Unlike the system's languages below, a stored "pt-PT" doesn't settle for pt-BR but becomes
    // English.
    const std::array<const char*, 3> cases[] = {{"ja-JP", "ja", "ja-JP"}, {"pt-PT", "en", "en-US"}, {"8", "es-MX", "es-MX"},
                                                {"13", "en", "en-US"},    {"ar", "en", "en-US"},    {"long", "en", "en-US"},
                                                {"10", "lang-el", "en"},  {"xx-FR", "en", "en-US"}};
    for (const auto& [stored, code, culture] : cases) {
        SettingsUtils::Language.Set(SettingsUtils::CheckLegacyLanguageSaveCode(stored));
        EXPECT_EQ(Localization::Language().code, code) << stored;
        EXPECT_EQ(Localization::GetCultureInfo(), culture) << stored;
    }
}

TEST_F(TextTest, SpeaksTheFirstOfTheSystemsLanguagesThatItHas)
{
    // Takes the place of the system for as long as it lives; the destructor withdraws it, so that
    // later tests don't call a dead object.
    struct Desktop : System {
        Desktop() { Replace(this); }
        ~Desktop() override { Replace(nullptr); }
        std::vector<std::string> Languages() override { return wanted; }
        std::vector<std::string> wanted;
    } desktop;
    // The order of wishes decides, and another region will do: "ca" isn't on offer, so "es-ES" is
    // met by es-MX before French is considered. When nothing fits, or the list is empty, it is
    // English.
    const std::pair<std::vector<std::string>, const char*> cases[] = {
        {{"ca", "es-ES", "fr"}, "es-MX"},
        {{"zh-TW", "ja-JP"}, "ja"},
        {{"sv", "en-GB", "pt-PT"}, "en"},
        {{"sv", "pt-PT"}, "pt-BR"},
        {{"sv"}, "en"},
        {{}, "en"},
    };
    for (const auto& [wanted, code] : cases) {
        desktop.wanted = wanted;
        EXPECT_EQ(Localization::GetAutoLanguage().code, code);
    }
}

TEST_F(TextTest, TheVavezodSayTheSameWordsAlike)
{
    // The first list holds the syllables that words are built from, the second the names that stay
    // as they are, including one of two words.
    const VavezodLanguage tongue({"va", "zel", "ithu"}, {"Zumedi", "App Store"});
    const std::string welcome = tongue.Translate("A city of the Zumedi: <b>City</b>, {0:N0} or 3, CITY's");
    // Translated words keep their length, so the four letters of "city" follow "A " from index 2.
    // They can be "va" twice or "ithu" once; "zel" would leave a single letter that no syllable
    // fills.
    const std::string city = welcome.substr(2, 4);
    std::string raised = city;
    raised[0] = char(std::toupper(raised[0]));
    EXPECT_TRUE(city == "vava" || city == "ithu") << city;
    // The same word comes out the same wherever it stands. "City" and "CITY" both give it with a
    // capital, while tags, placeholders, numbers and the ending 's are kept.
    EXPECT_EQ(welcome, "A " + city + " va zel Zumedi: <b>" + raised + "</b>, {0:N0} va 3, " + raised + "'s");
    EXPECT_EQ(tongue.Translate("App Store"), "App Store");

    SettingsUtils::Language.Set("lang-el");
    EXPECT_EQ(Localization::Get("language"), "Vavezod");
    EXPECT_EQ(Localization::Get("tribes.zumedi"), "Zumedi");
    const std::string hat = Localization::Get("a.hat");
    // Which syllable is picked isn't fixed here, just that three letters remain three.
    EXPECT_EQ(hat.size(), 3u);
    EXPECT_NE(hat, "Hat");
}

TEST_F(TextTest, ALabelFollowsTheLanguageUnlessItWasGivenAText)
{
    Object& object = Object::Make("Text");
    object.Add<Box>();
    const Label& label = object.Add<Label>();
    TextLocalizer& text = object.Add<TextLocalizer>();
    text.SetKey("a.hat");
    Run();
    // The label must follow this change by itself, as the key isn't set again.
    SettingsUtils::Language.Set("ja");
    EXPECT_EQ(label.text, "帽子");
    text.SetText("Mine");
    // Once a text was given, arguments don't touch the label, but they are remembered: the next
    // key, a.two, is filled with x and y.
    text.SetArguments({"x", "y"});
    EXPECT_EQ(label.text, "Mine");
    text.SetKey("a.two");
    EXPECT_EQ(label.text, "x and y") << "what a language lacks is English";
}

TEST_F(TextTest, ADamagedTranslationIsAnErrorAndEnglish)
{
    // The JSON breaks off inside a string. It is a second file for Spanish, so the a.json beside
    // it remains readable.
    ReplaceFile(folder / "es-MX/b.json", R"({"a.hat": "Sombre)");
    // The fixture has already loaded the texts, so they must be read again for the damaged file to
    // be noticed.
    Localization::Reset({folder, AssetFolder() / "texts"});
    Localization::Init();
    SettingsUtils::Language.Set("es-MX");
    EXPECT_EQ(Localization::Get("a.hat"), "Hat");
    EXPECT_THAT(journal.entries, testing::ElementsAre(testing::StartsWith("Error: ")));
}

TEST_F(TextTest, OnlyATribesLinkNamesAPlayer)
{
    EXPECT_EQ(RichTextExtension::GetTribeID("Tribe_3"), 3);
    // No number, one beyond the 255 that a player's id can hold, trailing letters, and a link of
    // another kind.
    for (const char* const id : {"Tribe_", "Tribe_256", "Tribe_3x", "Opinion_3"})
        EXPECT_FALSE(RichTextExtension::GetTribeID(id)) << id;
}
