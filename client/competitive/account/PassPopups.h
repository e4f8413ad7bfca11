#pragma once

#include "backend/records/Challengermode.h"
#include "client/competitive/account/ProfilePicture.h"
#include "client/ui/popups/BasicPopup.h"

/// Offers a tournament pass. Its picture opens the server's page of events.
class ChallengermodeConnectPopup final : public Kind<ChallengermodeConnectPopup, BasicPopup> {
public:
    Ref<UIButtonBase> picture;
    FIELDS_OF_DERIVED(ChallengermodeConnectPopup, BasicPopup, picture)

    /// Fills and shows it. Cancel says no, and so does whatever else closes it.
    void Offer(std::function<void()> onYes, std::function<void()> onNo = {});

    void Init() override;
};

/// The player's pass. Its buttons are the caller's.
class ChallengermodeAccountPopup final : public Kind<ChallengermodeAccountPopup, BasicPopup> {
public:
    Ref<ProfilePicture> picture;
    Ref<UITextButton> profileLink;
    Ref<Label> connectionStatusLabel;
    FIELDS_OF_DERIVED(ChallengermodeAccountPopup, BasicPopup, picture, profileLink, connectionStatusLabel)

    void SetUserData(const std::optional<UserViewModel>& data);
    /// A finished text; an empty one takes no room.
    void SetConnectionStatus(std::string text);

    void Init() override;
    using BasicPopup::Show;
    void Show(Vec2 origin) override;

private:
    std::optional<UserViewModel> userData;
};
