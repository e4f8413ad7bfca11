#pragma once

#include "client/ui/buttons/UITextButton.h"
#include "client/ui/lists/IListCellNavigation.h"
#include "logic/model/players/PlayerData.h"

class FaceView;
enum class FriendActions : int32_t;

/// One of those who play along: face, name, and a button that takes him out. The row of a person at this device can be pressed,
/// to change name and face.
class FriendsRow final : public Kind<FriendsRow, UIBasicButton>, public IListCellNavigation {
public:
    Ref<FaceView> face;
    Ref<TextLocalizer> label;
    Ref<Object> editSign;
    Ref<UIButtonBase> removeButton;
    Ref<UITextButton> textButton; // in its place, for somebody who is no friend yet
    FIELDS_OF_DERIVED(FriendsRow, UIBasicButton, face, label, editSign, removeButton, textButton)

    /// One of the two buttons was pressed.
    std::function<void(FriendActions, Guid)> FriendActionCallback;

    void SetData(const PlayerData& player);
    const Guid& Id() const { return data.profile.id; }

    Control* GetMainSelectable() override;
    Control* GetAccessorySelectable() override;
    void OnCreated() override;

protected:
    float HoverScale() const override { return 1.02f; }

private:
    Control* ShownButton() const;
    void ReportAction();
    void EditProfile();

    PlayerData data;
    FriendActions buttonAction{};
};
