#pragma once

#include "client/platform/services/Device.h"
#include "stage/core/Geometry.h"

#include <functional>
#include <optional>
#include <string>

/// What the game asks of the system around it.
///
///     NativeHelpers::OpenURL("https://example.org/a page");
namespace NativeHelpers {

/// Shows a page in the browser, or begins a letter. Whoever opens one goes this way, for the statistics hear of it.
void OpenURL(const std::string& url);
/// What no address may hold is written as %20 and the like. What is written so already stays.
std::string EscapeAddress(std::string_view url);

/// The phone's page about the game.
void OpenSettings();
/// The phone shows the game's notices.
bool AreNotificationsEnabled();
void SetIconBadgeNumber(int32_t number);
void MoveToBackground();

/// How dense the screen is taken to be. People sit at a window, and systems misreport their density, so the edition decides.
float DPI();
/// In pixels.
Vec2 Screen();
/// What a keyboard on the screen covers, in pixels: nothing while no text field has the focus.
int GetKeyboardSize();

PlatformAudioState GetPlatformAudioState();
/// None of our systems tells when it changes; who sets a volume asks anew.
void SetPlatformAudioStateChangeListener(const std::function<void(PlatformAudioState)>& callback);

bool IsTrackpadInMomentumPhase();
bool IsTrackpadInNormalPhase();

/// The phone forbids playing with others.
bool IsMultiplayerRestricted();

// Who the player is at the game centre, where there is one
std::optional<std::string> GetLegacyPlayerId();
std::optional<std::string> GetTeamPlayerId();
std::optional<std::string> GetGamePlayerId();

// ---- What other systems need, and ours do not

/// They tell of the wheel only when they are asked to.
inline void InitScrollWheelListener() {}
inline void SetWindowTitle(std::string_view) {}
inline int32_t GetBundleVersion() { return 0; }
inline std::optional<std::string> GetApplicationSupportPath() { return std::nullopt; }
/// What a car says of its sound: "muteAll", "muteMusic" or something else.
PlatformAudioState TeslaAudioStateToPlatformAudioState(std::string_view state);
/// For developers: tells this one as if the device had changed to it.
inline std::function<void(PlatformAudioState)> onDebugPlatformAudioState;
void SetDebugPlatformAudioState(PlatformAudioState state);

} // namespace NativeHelpers
