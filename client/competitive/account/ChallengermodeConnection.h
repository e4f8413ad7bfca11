#pragma once

#include "client/competitive/account/Pass.h"
#include "client/competitive/account/ProfilePicture.h"
#include "client/ui/buttons/UIBasicButton.h"
#include "client/ui/lists/Rows.h"

/// The player's pass as a row. A press opens its page, if it has one.
class CMAccountInfoRow final : public Kind<CMAccountInfoRow, UIBasicButton>, public IListCellNavigation {
public:
    Ref<ProfilePicture> picture;
    Ref<Label> header;
    FIELDS_OF_DERIVED(CMAccountInfoRow, UIBasicButton, picture, header)

    void SetData(const UserViewModel& data);

    Control* GetMainSelectable() override { return button(); }
    Control* GetAccessorySelectable() override { return button(); }

private:
    void RaiseClick(const Pointer* pointer) override;
    float HoverScale() const override { return 1.03f; }

    std::string link;
};

/// A picture that opens the server's page of events.
class CMConnectInfoRow final : public Kind<CMConnectInfoRow> {
public:
    Ref<UIButtonBase> picture;
    FIELDS_OF(CMConnectInfoRow, picture)

    void OnCreated() override;
};

/// The end of the tournament screen's list: the player's pass, or what one is for and the button that gets it.
class ChallengermodeConnection final : public Kind<ChallengermodeConnection, UIBasicComponent> {
public:
    Ref<CMConnectInfoRow> connectInfoRow;
    Ref<CMAccountInfoRow> accountInfoRow;
    Ref<TextLocalizer> description;
    Ref<ButtonRow> connectButton;
    FIELDS_OF(ChallengermodeConnection, connectInfoRow, accountInfoRow, description, connectButton)

    Signal OnChanged; // other controls are there now

    Task<> UpdateConnectionStatus();
    void ShowStatus(const PassStatus& status);

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnConnectButtonClicked();
    Task<> Reconnect();

    PassStatus connectionStatus;
    std::vector<Subscription> heard;
};
