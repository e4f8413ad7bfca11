#pragma once

#include "backend/records/ErrorCode.h"
#include "base/Event.h"
#include "base/Format.h"

#include <filesystem>
#include <optional>

enum class SkinType : int32_t;

/// One language that the player can choose.
struct Languages {
    std::string name;  // in English
    std::string code;  // "en", "pt-BR"
    std::string label; // in itself
    bool isAsianLanguage = false;

    std::string ToString() const { return name; }
    friend bool operator==(const Languages&, const Languages&) = default;
};

/// An answer of the server, with one record or a list.
template<class R>
concept Response = requires(const R& response)
{
    response.Success, response.ErrorCode, response.ErrorMessage;
};

/// Every word that the player reads, by its key:
///
///     label.SetText(Localization::Get("action.info.build", name));
///
/// A language is a folder assets/texts/CODE with a JSON file for each room, and a line in assets/texts/languages.json; without texts
/// it is not offered (assets/texts/README.md). What it lacks is answered in English, and what English lacks with the key itself.
/// Places are those of Format; a text that is asked for without arguments keeps them.
class Localization {
public:
    using Languages = ::Languages;

    static constexpr std::string_view LANG_CODE_VAVEZOD = "lang-el", LANG_CODE_DEFAULT = "en", LANG_NAME_DEFAULT = "English",
                                      LANG_CODE_AUTO = "Automatic";
    static const Languages FALLBACK_LANGUAGE, AUTO_LANGUAGE;

    // ---- Texts

    template<class... A> static std::string Get(std::string_view key, const A&... arguments)
    {
        return GetWith(key, std::initializer_list<FormatArgument>{arguments...});
    }
    /// A skin may have a text of its own, under the key with "_" and its name behind it.
    template<class... A> static std::string GetSkinned(SkinType skin, std::string_view key, const A&... arguments)
    {
        return GetSkinnedWith(skin, key, std::initializer_list<FormatArgument>{arguments...});
    }
    static std::string GetWith(std::string_view key, FormatArguments arguments);
    static std::string GetSkinnedWith(SkinType skin, std::string_view key, FormatArguments arguments);
    static bool HaveKey(std::string_view key);

    /// What happened, and what to do. The message is shown for codes that have no text of their own.
    static std::string GetErrorMessage(ErrorCode code, const std::optional<std::string>& message = {});
    /// Why the server has refused. Where the code does not tell, it is the server's sentence, in the player's language if
    /// refusals.json has it. Empty for a success.
    static std::string GetErrorMessage(const Response auto& response)
    {
        return response.Success ? "" : GetReason(response.ErrorCode, response.ErrorMessage);
    }
    static std::string GetReason(ErrorCode code, const std::optional<std::string>& sentence);
    /// The same for where the server speaks for itself: in English in its own words.
    static std::string GetRefusal(ErrorCode code, const std::optional<std::string>& sentence);

    static inline bool warnOnMissingKey = false;
    static inline Event<std::string_view> OnMissingKey;

    // ---- The language

    /// Takes the language of --language, else the player's, and follows the settings from then on. Until then it is English.
    static void Init();
    /// Forgets everything, and reads from these folders from now on: the first one lists the languages, and its texts hold over
    /// those of the next. None means assets/texts.
    static void Reset(std::vector<std::filesystem::path> sources = {});

    static const Languages& Language();
    static void SetLanguage(const Languages& language);
    static void SetCurrentLanguageFromCode(std::string_view code) { SetLanguage(GetLanguageFromCode(code)); }
    static bool IsAsianLanguage() { return Language().isAsianLanguage; }
    static void AppendLanguagesToList(std::vector<Languages>& list);
    static void DebugNextLanguage();

    /// English where none fits.
    static Languages GetLanguageFromCode(std::string_view code);
    static Languages GetAutoLanguage();
    /// The first of the system's that there is, without its country: "pt". Empty where there is none of them.
    static std::string GetSystemLanguage();
    static std::string SystemLanguageToLanguageCode(std::string_view systemLanguage);
    static std::string LanguageCodeEnsureFullCultural(std::string_view code);
    static bool IsAsianLanguageCode(std::string_view code) { return code == "ja" || code == "ko"; }
    /// The name of the culture in which dates are written: "en-US".
    static std::string GetCultureInfo();
};
