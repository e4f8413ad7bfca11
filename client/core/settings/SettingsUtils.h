#pragma once

#include "client/core/events/SettingsEvents.h"

#include <optional>
#include <string>

/// Something that the player can set. It is read from the preferences once a run. A new value is in force and told before Set
/// comes back, and saved with the frame.
template<class T> class Setting {
public:
    /// What happens when somebody sets the value that it has already.
    enum class Same : uint8_t {
        Told,
        Silent,
        SilentOnceKnown, // told when nobody has read or set it before in this run
    };

    const std::string key;

    Setting(std::string key, T otherwise, SettingsType type = SettingsType::None, Same same = Same::Told)
        : key(std::move(key)), otherwise(std::move(otherwise)), type(type), same(same)
    {}
    virtual ~Setting() = default;

    virtual T Get() const { return Known() ? *Known() : Known().emplace(Read()); }
    virtual void Set(T value);

protected:
    T Read() const;
    void Store(const T& value) const;
    void Tell() const;

private:
    std::optional<T>& Known() const;

    const T otherwise; // when nobody has set it
    const SettingsType type;
    const Same same;
    mutable std::optional<T> known;
    mutable int start = 0; // in which it became known
};

/// Everything that the player can set, with what holds until then:
///
///     if (SettingsUtils::ConfirmTurn.Get()) Ask();
///     SettingsUtils::Volume.Set(0.5f);
class SettingsUtils {
    using Same = Setting<bool>::Same;
    using Type = ::SettingsType;

    /// The screen decides it; what somebody sets is only kept.
    struct CompactUI : Setting<bool> {
        using Setting::Setting;
        bool Get() const override;
    };
    /// Read anew each time.
    struct Uncached : Setting<std::string> {
        using Setting::Setting;
        std::string Get() const override { return Read(); }
    };
    /// May be asked and answered anew at any time. Where no consent is needed, there always is one.
    struct ServerConsent : Setting<bool> {
        using Setting::Setting;
        bool Get() const override;
        void Set(bool value) override;
    };

public:
    using SettingsType = ::SettingsType;

    static inline Setting<float> Volume{"volume", 1, Type::Volume};
    static inline Setting<float> ScaleLimit{"scaleLimit", -1}; // below 0 the interface chooses its scale
    static inline Setting<std::string> Language{"languageCode", "en", Type::Language};
    static inline Setting<bool> SoundEffects{"soundEffects", true, Type::SoundEffects};
    static inline Setting<bool> Ambience{"ambience", true, Type::Ambience};
    static inline Setting<bool> TribeMusic{"tribeMusic", true, Type::TribeMusic};
    static inline Setting<bool> Suggestions{"suggestions", true, Type::Suggestions};
    static inline Setting<bool> InfoOnBuild{"infoOnBuild", true, Type::InfoOnBuild};
    static inline Setting<bool> ConfirmTurn{"confirmTurn", false, Type::ConfirmTurn};
    static inline Setting<bool> PrivacyConsent{"privacyConsent", false, Type::PrivacyConsent};
    static inline CompactUI UseCompactUI{"useCompactUI", false, Type::UseCompactUI, Same::SilentOnceKnown};
    static inline Setting<bool> UseAntiAliasing{"useAntiAliasing", false, Type::UseAntiAliasing, Same::SilentOnceKnown};
    static inline Setting<bool> FullScreen{"fullScreen", false};
    static inline Setting<bool> ReplaySharedFog{"replaySharedFog", false, Type::ReplaySharedFog, Same::Silent};
    static inline Setting<bool> ReplayEnableFog{"replayEnableFog", true, Type::ReplayEnableFog, Same::Silent};
    static inline Setting<bool> ReplayEnableAutoFocus{"replayEnableAutoFocus", true, Type::ReplayEnableAutoFocus, Same::Silent};
    static inline ServerConsent HasServerConsent{"quennoria_server_consent", false, Type::ServerConsent};
    static inline Setting<bool> IsFirstTime{"isFirstTime", true};
    static inline Uncached LastSeenSystemMessage{"quennoria_last_seen_system_message", ""};

    /// The player has answered, whatever it was.
    static bool HasPrivacyConsentKey();
    static bool HasServerConsentKey();

    /// Whoever has to act on a new value at once (sound, texts, scale) hears its key before everybody else hears OnSettingsUpdated.
    static inline Event<const std::string&> OnStored;

    /// A run begins: opens the preferences and forgets what was read from others.
    static void Open();

    /// The code of a language for which older builds kept a number, as text. Codes stay as they are.
    static std::string CheckLegacyLanguageSaveCode(const std::string& saved);

private:
    template<class T> friend class Setting;
    static inline int start = 0;
};
