/*
 * Carries each setting between the preferences, a value remembered in the setting itself and the
 * listeners. Open begins a run by raising a shared counter, which makes every remembered value
 * stale without visiting the settings. Set remembers and stores a value before it tells anybody,
 * so a listener that calls Get already receives the new one. Server consent goes its own way: it
 * is read from the preferences each time and depends on whether the edition asks for it.
 */
#include "client/core/settings/SettingsUtils.h"

#include "client/core/events/SystemEvents.h"
#include "client/core/settings/PlayerPrefsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/core/storage/Paths.h"

// The value passed in is also the fallback. A stored number other than 1 reads as false.
static void ReadValue(const std::string& key, bool& value) { value = PlayerPrefsUtils::GetBoolValue(key, value); }
static void ReadValue(const std::string& key, float& value) { value = Preferences::GetFloat(key, value); }
static void ReadValue(const std::string& key, std::string& value) { value = Preferences::GetText(key, value); }

static void StoreValue(const std::string& key, bool value) { PlayerPrefsUtils::SetBoolValue(key, value); }
static void StoreValue(const std::string& key, float value) { Preferences::SetFloat(key, value); }
static void StoreValue(const std::string& key, const std::string& value) { Preferences::SetText(key, value); }

template<class T> std::optional<T>& Setting<T>::Known() const
{
    // The setting takes over the current run's number and drops its value if the two differed:
    // known in run 1, it is forgotten at the first access after Open has made it run 2.
    if (std::exchange(start, SettingsUtils::start) != SettingsUtils::start) known.reset();
    return known;
}

template<class T> T Setting<T>::Read() const
{
    T value = otherwise;
    ReadValue(key, value);
    return value;
}

template<class T> void Setting<T>::Store(const T& value) const
{
    StoreValue(key, value);
    Preferences::Save();
}

template<class T> void Setting<T>::Tell() const
{
    SettingsUtils::OnStored.Raise(key);
    if (type != SettingsType::None) SettingsEvents::OnSettingsUpdated.Raise(type);
}

template<class T> void Setting<T>::Set(T value)
{
    if (same == Same::Silent && value == Get()) return;
    // This must be worked out before the next line overwrites the old value. Known does not read
    // the preferences, so an empty one differs from any value and the first Set is told.
    const bool isTold = same != Same::SilentOnceKnown || value != Known();
    Known() = value;
    Store(value);
    if (isTold) Tell();
}

// The members are defined in this file, so another type needs a line here and its own ReadValue
// and StoreValue.
template class Setting<bool>;
template class Setting<float>;
template class Setting<std::string>;

bool SettingsUtils::CompactUI::Get() const { return SystemManager::ShouldUseMobileUI(); }

bool SettingsUtils::ServerConsent::Get() const { return !SystemManager::ShouldRequireServerConsent() || Read(); }

void SettingsUtils::ServerConsent::Set(bool value)
{
    const bool isNew = value != Get();
    // An answer that changes nothing is still stored if there was none: a first "no" equals the
    // default false, but from then on HasServerConsentKey is true.
    if (isNew || !HasServerConsentKey()) Store(value);
    if (!isNew) return;
    Tell();
    SystemEvents::OnMultiplayerEnabledUpdated.Raise();
}

bool SettingsUtils::HasPrivacyConsentKey() { return Preferences::Has(PrivacyConsent.key); }

bool SettingsUtils::HasServerConsentKey()
{
    return !SystemManager::ShouldRequireServerConsent() || Preferences::Has(HasServerConsent.key);
}

void SettingsUtils::Open()
{
    ++start;
    Preferences::Open(Paths::GetPreferencesPath());
    if (!Preferences::Has("language")) return;
    // An old number moves to the new key as a code, so 5 becomes "ru". Removing the old key
    // afterwards keeps the next start from overwriting a later choice.
    Preferences::SetText(Language.key, CheckLegacyLanguageSaveCode(std::to_string(Preferences::GetInt("language"))));
    Preferences::Remove("language");
    Preferences::Save();
}

std::string SettingsUtils::CheckLegacyLanguageSaveCode(const std::string& saved)
{
    static const std::map<std::string, std::string> CODES{
        {"-99", "Automatic"}, {"0", "Automatic"}, {"1", "Automatic"}, {"2", "en"},    {"3", "en"},
        {"4", "pt-BR"},       {"5", "ru"},        {"6", "it-IT"},     {"7", "fr-FR"}, {"8", "es-MX"},
        {"9", "de-DE"},       {"10", "lang-el"},  {"11", "ja"},       {"12", "ko"},   {"", "en"},
    };
    const auto code = CODES.find(saved);
    return code == CODES.end() ? saved : code->second;
}
