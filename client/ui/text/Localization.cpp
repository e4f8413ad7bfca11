/*
 * Answers a key with a text in the chosen language, and keeps track of which language that is. The
 * state lies in library: Init fills the list of languages and picks one, ShowSelectedLanguage puts
 * it in force, and FindTerm looks there first and then in English. TermsOf reads or makes the
 * texts of a language at the first request and keeps them. For errors, the methods choose between
 * a text for the code and the server's own sentence. After Reset, Init has to run again.
 */
#include "client/ui/text/Localization.h"

#include "base/Attempt.h"
#include "base/Log.h"
#include "client/assets/SeasonManager.h"
#include "client/core/events/LocalizationEvents.h"
#include "client/core/seams/Seam.h"
#include "client/core/settings/Config.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/ui/text/LongLanguage.h"
#include "client/ui/text/MatchNames.h"
#include "client/ui/text/RichTextExtension.h"
#include "client/ui/text/VavezodLanguage.h"
#include "logic/data/SkinData.h"
#include "stage/canvas/text/Fonts.h"
#include "stage/system/Files.h"
#include "stage/system/System.h"

#include <nlohmann/json.hpp>

const Languages Localization::FALLBACK_LANGUAGE{"English", "en", "English"};
const Languages Localization::AUTO_LANGUAGE{"Automatic", "Automatic", "Automatic"};

namespace {

using Terms = std::map<std::string, std::string, std::less<>>;

constexpr const char* LABEL_KEY = "language";

// selectedLanguage is the choice, shownCode the language in which texts are given out. Before Init
// they can differ, since SetLanguage then changes the choice alone.
struct Library {
    std::vector<std::filesystem::path> sources;
    std::map<std::string, Terms, std::less<>> terms; // by code; read when they are first asked for
    std::vector<Languages> languages;
    Languages selectedLanguage = Localization::FALLBACK_LANGUAGE;
    std::string shownCode{Localization::LANG_CODE_DEFAULT};
    bool initialized = false;
    Token matchNames;
} library;

const std::vector<std::filesystem::path>& Sources()
{
    if (library.sources.empty()) library.sources = {AssetFolder() / "texts"};
    return library.sources;
}

nlohmann::json ReadTextFile(const std::filesystem::path& file)
{
    try {
        return nlohmann::json::parse(ReadFile(file));
    } catch (const nlohmann::json::exception& error) {
        // The parser does not know the file, so its error is thrown on with the path in front.
        throw std::runtime_error(Format("{0}: {1}", file.string(), error));
    }
}

// The reference holds until Reset, as a map does not move its entries when others are added. The
// two made languages rely on this: they call the method again for English and walk through that
// result.
const Terms& TermsOf(std::string_view code)
{
    if (const auto known = library.terms.find(code); known != library.terms.end()) return known->second;
    Terms terms;
    const auto makeOfEnglish = [&](const auto& change) {
        for (const auto& [key, text] : TermsOf(Localization::LANG_CODE_DEFAULT)) terms.emplace(key, change(text));
    };
    if (code == LongLanguage::CODE) {
        makeOfEnglish(&LongLanguage::Lengthen);
    } else if (code == Localization::LANG_CODE_VAVEZOD) {
        const VavezodLanguage tongue;
        makeOfEnglish([&](const std::string& text) { return tongue.Translate(text); });
        // Set after the translating, so that it replaces the label made from the English one.
        terms[LABEL_KEY] = VavezodLanguage::NAME;
    } else {
        for (const std::filesystem::path& source : Sources())
            for (const std::filesystem::path& file : ListFiles(source / code, "*.json")) {
                // merge leaves keys alone that are already there, so an earlier source wins over a
                // later one.
                const auto read = [&] { terms.merge(ReadTextFile(file).get<Terms>()); };
                code == Localization::LANG_CODE_DEFAULT ? read() : void(Attempt(read)); // what a translation lacks is English
            }
    }
    return library.terms[std::string(code)] = std::move(terms);
}

const std::string* FindTerm(std::string_view key)
{
    // A key that the shown language lacks is looked up in English, one key at a time, so a half
    // translated language shows a mixture.
    for (const std::string_view code : {std::string_view(library.shownCode), Localization::LANG_CODE_DEFAULT}) {
        const Terms& terms = TermsOf(code);
        if (const auto term = terms.find(key); term != terms.end()) return &term->second;
    }
    return nullptr;
}

// Without arguments the text goes out as it stands. One that cannot be filled is logged and shown
// as its key with a mark behind it, so a bad translation does not throw into the interface.
std::string FillPlaces(std::string_view key, const std::string& text, FormatArguments arguments)
{
    try {
        return arguments.empty() ? text : FormatWith(text, arguments);
    } catch (const FormatError& error) {
        Log::Error("Failed string format for key [{0}] and value [{1}] and language {2} with error: {3}", key, text,
                   library.selectedLanguage, error);
        return std::string(key) + "<format error>";
    }
}

/// How a language calls itself; none when nobody has translated anything yet.
std::optional<std::string> LabelOf(const std::string& name, const std::string& code)
{
    if (code == Localization::LANG_CODE_VAVEZOD) return name; // which spares most players its making
    const Terms& terms = TermsOf(code);
    if (terms.empty()) return std::nullopt;
    const auto label = terms.find(LABEL_KEY);
    return label == terms.end() ? name : label->second;
}

// The first source alone gives the list. Asking for the label loads the texts of each enabled
// language except LANG_CODE_VAVEZOD, and a language without texts is left out.
std::vector<Languages> ReadLanguages()
{
    std::vector<Languages> languages;
    for (const nlohmann::json& line : ReadTextFile(Sources().front() / "languages.json")) {
        if (!line.value("enabled", true)) continue;
        const std::string name = line.at("name"), code = line.at("code");
        if (const std::optional<std::string> label = LabelOf(name, code))
            languages.push_back({name, code, *label, Localization::IsAsianLanguageCode(code)});
    }
    return languages;
}

void ShowSelectedLanguage()
{
    // Set before the event is raised, so that listeners who fetch their texts anew get them in the
    // new language.
    library.shownCode = library.selectedLanguage.code;
    Fonts::SetLanguage(Localization::LanguageCodeEnsureFullCultural(library.shownCode));
    LocalizationEvents::OnLocalizationUpdated.Raise();
}

void FollowLanguageSetting(const std::string& key)
{
    // Other settings are stored through the same event and are passed over here.
    if (key == SettingsUtils::Language.key) Localization::SetCurrentLanguageFromCode(SettingsUtils::Language.Get());
}

} // namespace

// ---- Texts

std::string Localization::GetWith(std::string_view key, FormatArguments arguments)
{
    if (key.empty()) return {};
    // Swapped before the lookup, so the warning and the event for a missing text name the new key
    // too.
    if (key == "unit.names.bunny" && SeasonManager::IsChristmas()) key = "unit.names.santa";
    if (const std::string* const text = FindTerm(key)) return FillPlaces(key, *text, arguments);
    if (warnOnMissingKey) Log::Warning("Localization manager :: Couldn't find key : |{0}| in the localization data", key);
    OnMissingKey.Raise(key);
    return std::string(key);
}

// Where no text is found, GetWith takes over with the plain key, and with its warning if that is
// missing as well.
std::string Localization::GetSkinnedWith(SkinType skin, std::string_view key, FormatArguments arguments)
{
    const std::string* const text = skin == SkinType::Default ? FindTerm(key) : FindTerm(Format("{0}_{1}", key, skin));
    return text ? FillPlaces(key, *text, arguments) : GetWith(key, arguments);
}

bool Localization::HaveKey(std::string_view key) { return FindTerm(key); }

// Code 7 would look for "error.code.7". Without such a text, "error.unknown" is filled with the
// message, or with EnumText of the code if there is none, and with the number.
std::string Localization::GetErrorMessage(ErrorCode code, const std::optional<std::string>& message)
{
    const auto number = static_cast<int32_t>(code);
    const std::string key = Format("error.code.{0}", number);
    return HaveKey(key) ? Get(key, number)
                        : Get("error.unknown", RichTextExtension::Plain(message.value_or(EnumText(code))), number);
}

// Counts 100 to 599 as a status. ConnectionError is taken out, so that it is answered under its
// own code.
static bool IsStatusOfHttp(ErrorCode code)
{
    return code >= ErrorCode(100) && code < ErrorCode(600) && code != ErrorCode::ConnectionError;
}

/// In the player's language, if there is a text that reads so in English.
static std::string Translate(const std::string& sentence)
{
    constexpr std::string_view FAMILY = "refusal.";
    const Terms& english = TermsOf(Localization::LANG_CODE_DEFAULT);
    // The map is sorted, so the keys of the family lie in one run that starts at lower_bound. The
    // sentence has to equal the English text exactly, and the first match is taken.
    for (auto term = english.lower_bound(FAMILY); term != english.end() && term->first.starts_with(FAMILY); ++term)
        if (term->second == sentence) return Localization::Get(term->first);
    return RichTextExtension::Plain(sentence);
}

// A status of HTTP is told as InternalServerError, whatever its number. LoginFailed and
// StateProhibitsOperation can have several causes, so the sentence goes before the text of the
// code; for other codes it counts where the code has no text. With an empty sentence the code has
// to do.
std::string Localization::GetReason(ErrorCode code, const std::optional<std::string>& sentence)
{
    if (IsStatusOfHttp(code)) return GetErrorMessage(ErrorCode::InternalServerError);
    const bool hasManyReasons = code == ErrorCode::LoginFailed || code == ErrorCode::StateProhibitsOperation;
    const bool isToldByCode = !hasManyReasons && HaveKey(Format("error.code.{0}", static_cast<int32_t>(code)));
    return isToldByCode || sentence.value_or("").empty() ? GetErrorMessage(code) : Translate(*sentence);
}

// Differs from GetReason while English is shown: there a sentence goes out as it came, even if the
// code has a text of its own.
std::string Localization::GetRefusal(ErrorCode code, const std::optional<std::string>& sentence)
{
    const bool hasSpoken = !sentence.value_or("").empty() && code != ErrorCode::ConnectionError && !IsStatusOfHttp(code);
    return hasSpoken && library.shownCode == LANG_CODE_DEFAULT ? RichTextExtension::Plain(*sentence) : GetReason(code, sentence);
}

// ---- The language

void Localization::Init()
{
    if (library.initialized) return;
    // The list has to stand before GetLanguageFromCode searches it.
    library.languages = ReadLanguages();
    // Config::language goes before the stored setting. The long language is put together here,
    // without a look at the list.
    library.selectedLanguage = Config::language == LongLanguage::CODE
                                   ? Languages{"Long", *Config::language, "Long"}
                                   : GetLanguageFromCode(Config::language.value_or(
                                         SettingsUtils::CheckLegacyLanguageSaveCode(SettingsUtils::Language.Get())));
    ShowSelectedLanguage();
    for (const Languages& language : library.languages)
        if (language.code == "ar")
            throw std::runtime_error("Excluded language enabled: " + language.code); // no screen is mirrored
    SettingsUtils::OnStored.Add(&FollowLanguageSetting);
    static MatchNames matchNames;
    library.matchNames = Seam<IMatchNames>::Plug(matchNames);
    // Set last, so that after an Init that threw on the way the next call does the work again.
    library.initialized = true;
}

void Localization::Reset(std::vector<std::filesystem::path> sources)
{
    // Taken off here because the next Init adds it again.
    SettingsUtils::OnStored.Remove(&FollowLanguageSetting);
    // Ends every reference that TermsOf and FindTerm have given out.
    library = {};
    library.sources = std::move(sources);
}

const Languages& Localization::Language() { return library.selectedLanguage; }

// Before Init the choice is noted and announced, but the texts stay English and "Automatic" is not
// resolved, as there is no list to search. Afterwards OnLocalizationUpdated comes first and
// OnLanguageChanged second.
void Localization::SetLanguage(const Languages& language)
{
    if (language == library.selectedLanguage) return;
    library.selectedLanguage = library.initialized && language.code == LANG_CODE_AUTO ? GetAutoLanguage() : language;
    if (library.initialized) ShowSelectedLanguage();
    LocalizationEvents::OnLanguageChanged.Raise(library.selectedLanguage);
}

void Localization::AppendLanguagesToList(std::vector<Languages>& list)
{
    Init();
    list.insert(list.end(), library.languages.begin(), library.languages.end());
}

void Localization::DebugNextLanguage()
{
    const std::vector<Languages>& all = library.languages;
    if (all.empty()) return;
    const auto current = std::ranges::find(all, Language().code, &Languages::code);
    // Goes round: the last of three has index 2, and 3 % 3 leads back to 0. A language outside the
    // list goes on to index 1, or to 0 if there is just one.
    library.selectedLanguage = all[(current == all.end() ? 1 : size_t(current - all.begin()) + 1) % all.size()];
    ShowSelectedLanguage();
}

// An exact match goes first, then the first two letters: "fr-FR" finds "fr" if the list has no
// "fr-FR". The shortened code is not cut again, so the search ends in English at the latest.
Languages Localization::GetLanguageFromCode(std::string_view code)
{
    if (code == LANG_CODE_AUTO) return GetAutoLanguage();
    const auto found = std::ranges::find(library.languages, code, &Languages::code);
    if (found != library.languages.end()) return *found;
    return code.size() > 2 ? GetLanguageFromCode(code.substr(0, 2)) : FALLBACK_LANGUAGE;
}

Languages Localization::GetAutoLanguage() { return GetLanguageFromCode(SystemLanguageToLanguageCode(GetSystemLanguage())); }

std::string Localization::GetSystemLanguage()
{
    for (const std::string& wanted : System::Current().Languages()) {
        const std::string language = wanted.substr(0, wanted.find('-'));
        // "en" is tested by itself, because the mapping also answers "en" for what it does not
        // know. From "sv-SE", "pt-PT" the first is passed over and "pt" returned.
        if (language == LANG_CODE_DEFAULT || SystemLanguageToLanguageCode(language) != LANG_CODE_DEFAULT) return language;
    }
    return "";
}

// Expects the two letters without a country: "pt" gives "pt-BR", while "sv" and an empty text give
// "en".
std::string Localization::SystemLanguageToLanguageCode(std::string_view systemLanguage)
{
    for (const std::string_view code : {"fr-FR", "de-DE", "it-IT", "ja-JP", "ko-KR", "pt-BR", "ru-RU", "es-MX"})
        if (code.substr(0, 2) == systemLanguage) return std::string(code);
    return std::string(LANG_CODE_DEFAULT);
}

// "ja" becomes "ja-JP", and a code such as "pt-BR" passes unchanged. The two made languages are no
// real cultures, so they are written as English, like an empty code.
std::string Localization::LanguageCodeEnsureFullCultural(std::string_view code)
{
    for (const std::string_view full : {"en-US", "ru-RU", "ja-JP", "ko-KR"})
        if (full.substr(0, 2) == code) return std::string(full);
    return std::string(code.empty() || code == LANG_CODE_VAVEZOD || code == LongLanguage::CODE ? LANG_CODE_DEFAULT : code);
}

std::string Localization::GetCultureInfo()
{
    // Where the system does not support Asian languages, dates and numbers are written as in
    // English, though the texts stay in the chosen language.
    if (IsAsianLanguage() && !SystemManager::IsAsianSupported()) return std::string(LANG_CODE_DEFAULT);
    return LanguageCodeEnsureFullCultural(Language().code);
}
