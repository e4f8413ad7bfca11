#pragma once

#include "base/Enumeration.h"

#include <filesystem>
#include <string>
#include <vector>

/// Whether the device wants to be quiet.
ENUMERATION(PlatformAudioState, int32_t, MuteNone = 0, MuteMusic = 1, MuteAll = 2);

/// What a phone tells of itself and does for the game. This class answers for a device that has none of it, such as a desktop.
class IDevice {
public:
    virtual ~IDevice() = default;

    /// It shows the game's notices.
    virtual bool AreNotificationsEnabled() { return false; }
    /// Opens its page about the game, where the player can allow them.
    virtual void OpenSettings() {}
    /// What the keyboard on the screen covers, in pixels.
    virtual int KeyboardHeight() { return 0; }
    /// The player lets it turn the picture.
    virtual bool AllowsAutorotation() { return true; }
    /// With false the picture stays upright, however the device is held.
    virtual void SetAutorotation(bool) {}
    virtual PlatformAudioState AudioState() { return PlatformAudioState::MuteNone; }
    /// The fingers have left the trackpad, and the list rolls on.
    virtual bool IsTrackpadInMomentumPhase() { return false; }
    virtual bool IsTrackpadInNormalPhase() { return false; }
    /// On the game's icon.
    virtual void SetIconBadgeNumber(int32_t) {}
    virtual void MoveToBackground() {}
    /// It forbids playing with others, as parents can wish.
    virtual bool IsMultiplayerRestricted() { return false; }
    /// Offers the player all ways to send that file.
    virtual void ShareFile(const std::filesystem::path&, const std::string& /*subject*/, const std::string& /*text*/) {}
};

/// Answers as it is told and keeps what it is asked to do, in tests and under --platform phone.
class DeviceStandIn final : public IDevice {
public:
    static DeviceStandIn& Get();

    bool notificationsEnabled = true, allowsAutorotation = true;
    int keyboardHeight = 0;
    PlatformAudioState audioState = PlatformAudioState::MuteNone;
    bool isTrackpadInMomentumPhase = false, isTrackpadInNormalPhase = false, isMultiplayerRestricted = false;

    int settingsOpened = 0, movedToBackground = 0;
    bool isRotating = true;
    int32_t iconBadge = 0;
    struct Shared {
        std::string name, content, subject, text;
    };
    std::vector<Shared> shared;

    bool AreNotificationsEnabled() override { return notificationsEnabled; }
    void OpenSettings() override { ++settingsOpened; }
    int KeyboardHeight() override { return keyboardHeight; }
    bool AllowsAutorotation() override { return allowsAutorotation; }
    void SetAutorotation(bool isOn) override { isRotating = isOn; }
    PlatformAudioState AudioState() override { return audioState; }
    bool IsTrackpadInMomentumPhase() override { return isTrackpadInMomentumPhase; }
    bool IsTrackpadInNormalPhase() override { return isTrackpadInNormalPhase; }
    void SetIconBadgeNumber(int32_t number) override { iconBadge = number; }
    void MoveToBackground() override { ++movedToBackground; }
    bool IsMultiplayerRestricted() override { return isMultiplayerRestricted; }
    void ShareFile(const std::filesystem::path& file, const std::string& subject, const std::string& text) override;
};

namespace PlatformServices {
/// On a phone the DeviceStandIn.
IDevice& Device();
} // namespace PlatformServices
