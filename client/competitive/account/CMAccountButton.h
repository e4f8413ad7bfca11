#pragma once

#include "client/assets/SpriteHandle.h"
#include "client/competitive/account/Pass.h"
#include "client/competitive/account/ProfilePicture.h"
#include "client/ui/buttons/UIButtonBase.h"

/// The pass in the corner of the tournament screen, with a badge once the player has one. A press shows it, or offers one.
class CMAccountButton final : public Kind<CMAccountButton, UIButtonBase> {
public:
    static constexpr const char *ICON_SUCCESS = "actionIcons_done", *ICON_ALERT = "actionIcons_exit";

    Ref<ProfilePicture> picture;
    Ref<Image> badgeIcon, badgeBackground;
    FIELDS_OF_DERIVED(CMAccountButton, UIButtonBase, picture, badgeIcon, badgeBackground)

    Task<> UpdateConnectionStatus();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void RefreshButton();
    void SetBadge(const char* iconId, Color color);
    void ShowPass();
    Task<> OnReconnectClicked();

    PassStatus connectionStatus;
    SpriteHandle badgeSpriteHandle;
    std::vector<Subscription> heard;
};
