#pragma once

#include "client/ui/popups/BasicPopup.h"
#include "logic/model/players/PlayerProfileState.h"

class FaceView;
class TextField;

/// A face that is shuffled until it pleases, and a name. Both are copies: nobody else's change before they are saved.
class AvatarPopup : public Kind<AvatarPopup, BasicPopup> {
public:
    Ref<FaceView> face;
    Ref<UIButtonBase> randomizeButton;
    Ref<TextField> playerNameInputField;
    FIELDS_OF_DERIVED(AvatarPopup, BasicPopup, face, randomizeButton, playerNameInputField)

    /// Gives it its header, the way back, and the button that closes it and does this.
    void SetSaveAction(std::function<void()> save);
    /// Who has none gets one that was drawn.
    void SetAvatarState(const AvatarState* avatar);
    void OnRandomize();

    void Init() override;

protected:
    AvatarState currentAvatarState;
};

/// For the player who is signed in.
class UpdateAvatarPopup final : public Kind<UpdateAvatarPopup, AvatarPopup> {
public:
    /// Where no shop names the player, the name is chosen here, too.
    static bool ChoosesName();

    void SetData(const AvatarState* avatar);
    /// The name and the face. The account has the face once the server has taken it; a refusal is told.
    Task<> Save() { return Upload(currentAvatarState, UpdateName()); }

private:
    Task<> UpdateName() const;
    static Task<> Upload(AvatarState avatar, Task<> naming);
};

/// For one of the people at this device, who also has a name here.
class UpdateHotseatPlayerPopup final : public Kind<UpdateHotseatPlayerPopup, AvatarPopup> {
public:
    void SetData(const PlayerProfileState& profile);
    /// Into the list of this device, its file, and the person's seat in the next match. Gives what was saved.
    const PlayerProfileState& UpdateHotseatPlayer();

private:
    PlayerProfileState playerState;
};
