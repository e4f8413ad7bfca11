/*
 * Passes the game's questions on to the device, the game centre and the window, and adds a little
 * of its own where an answer needs it. Addresses are the largest part: they are reported without
 * their secrets, escaped, and then given to the system. The sound state can also be announced by
 * hand, through a hook that stays silent until someone sets it.
 */
#include "client/platform/NativeHelpers.h"

#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/core/settings/SystemManager.h"
#include "client/platform/DeepLink.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/platform/services/GameCenter.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/canvas/controls/TextField.h"
#include "stage/draw/Window.h"
#include "stage/system/System.h"

#include <cctype>

namespace NativeHelpers {

// ---- Addresses

static bool IsLetterOrDigit(char c) { return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); }

// The length is tested first, so that places 1 and 2 exist when they are read.
static bool IsEscape(std::string_view text)
{
    // isxdigit is undefined for negative values, and a char beyond ASCII can be negative, hence
    // the cast.
    const auto isHex = [&](size_t place) { return std::isxdigit(static_cast<unsigned char>(text[place])) != 0; };
    return text.size() > 2 && text[0] == '%' && isHex(1) && isHex(2);
}

std::string EscapeAddress(std::string_view url)
{
    // '%' is missing here on purpose: it passes only at the head of an escape, whose two digits
    // then pass as letters or digits. So "a b%20c" becomes "a%20b%20c", and the lone sign in
    // "100%" becomes "%25". Other characters are escaped byte by byte, so a letter of two bytes in
    // UTF-8 gives two escapes.
    constexpr std::string_view ALLOWED = "-_.~!*'();:@&=+$,/?#[]";
    std::string address;
    for (size_t i = 0; i < url.size(); ++i)
        if (IsLetterOrDigit(url[i]) || ALLOWED.find(url[i]) != ALLOWED.npos || IsEscape(url.substr(i)))
            address += url[i];
        else
            address += Format("%{0:X2}", static_cast<uint8_t>(url[i]));
    return address;
}

void OpenURL(const std::string& url)
{
    // The statistics get the link with its secrets cut out, while the browser below gets it whole,
    // since the page needs them.
    GameManager::GetAnalyticsManager().SendEvent("outbound_link_click", {{"link", DeepLink::WithoutSecrets(url)}});
    System::Current().OpenAddress(EscapeAddress(url));
}

// ---- The device

void OpenSettings() { PlatformServices::Device().OpenSettings(); }
bool AreNotificationsEnabled() { return PlatformServices::Device().AreNotificationsEnabled(); }
void SetIconBadgeNumber(int32_t number) { PlatformServices::Device().SetIconBadgeNumber(number); }
void MoveToBackground() { PlatformServices::Device().MoveToBackground(); }

float DPI() { return SystemManager::IsMobile() ? 320 : 96; }

Vec2 Screen() { return Window::Size(); }

// The cast gives null both when nothing is selected and when the selected control is no text
// field, and either way the height is 0.
int GetKeyboardSize() { return dynamic_cast<TextField*>(Focus::Selected()) ? PlatformServices::Device().KeyboardHeight() : 0; }

PlatformAudioState GetPlatformAudioState() { return PlatformServices::Device().AudioState(); }

// The callback is not kept, so it will not be called.
void SetPlatformAudioStateChangeListener(const std::function<void(PlatformAudioState)>&)
{
    Log::Verbose("No listener for platform audio state on this platform yet");
}

// A word that is not known here counts as MuteNone, so the sound stays on.
PlatformAudioState TeslaAudioStateToPlatformAudioState(std::string_view state)
{
    if (state == "muteAll") return PlatformAudioState::MuteAll;
    return state == "muteMusic" ? PlatformAudioState::MuteMusic : PlatformAudioState::MuteNone;
}

void SetDebugPlatformAudioState(PlatformAudioState state)
{
    if (onDebugPlatformAudioState) onDebugPlatformAudioState(state);
}

bool IsTrackpadInMomentumPhase() { return PlatformServices::Device().IsTrackpadInMomentumPhase(); }
bool IsTrackpadInNormalPhase() { return PlatformServices::Device().IsTrackpadInNormalPhase(); }

bool IsMultiplayerRestricted() { return PlatformServices::Device().IsMultiplayerRestricted(); }

std::optional<std::string> GetLegacyPlayerId() { return PlatformServices::GameCenter().LegacyPlayerId(); }
std::optional<std::string> GetTeamPlayerId() { return PlatformServices::GameCenter().TeamPlayerId(); }
std::optional<std::string> GetGamePlayerId() { return PlatformServices::GameCenter().GamePlayerId(); }

} // namespace NativeHelpers
