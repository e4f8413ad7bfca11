/*
 * Backs the two popups in which a face and a name are edited. The shared base keeps a working copy
 * of the face and draws a random one on request; each popup adds its own way of saving. The online
 * popup sends the name first and the face second, and the account shows the face only after the
 * server has accepted it. The local popup writes to the device's list, to the seat and to the file
 * at once.
 */
#include "client/multiplayer/people/profile/AvatarPopups.h"

#include "client/core/GameManager.h"
#include "client/core/settings/SystemManager.h"
#include "client/multiplayer/people/FaceView.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/text/StringUtils.h"
#include "logic/model/GameSettings.h"
#include "logic/model/bytes/Serialization.h"
#include "logic/model/players/AvatarExtensions.h"
#include "logic/model/players/HotseatProfilesState.h"
#include "stage/canvas/controls/TextField.h"

void AvatarPopup::Init()
{
    BasicPopup::Init();
    randomizeButton->OnClickedSignal.Add(*this, &AvatarPopup::OnRandomize);
}

void AvatarPopup::SetSaveAction(std::function<void()> save)
{
    SetHeader(Localization::Get("updateavatar.title"));
    SetButtonData({{"buttons.back"}, {"updateavatar.save", PopupButtonData::States::Selected, std::move(save)}});
}

// Null draws a new face, which is also how OnRandomize shuffles. The control is handed the popup's
// own copy, so that copy has to be set before the face is loaded.
void AvatarPopup::SetAvatarState(const AvatarState* avatar)
{
    constexpr int32_t UNSEEDED = -1;
    currentAvatarState = avatar ? *avatar : AvatarExtensions::CreateRandomState(VersionManager::AVATAR_VERSION, UNSEEDED);
    face->LoadAvatarState(&currentAvatarState);
}

void AvatarPopup::OnRandomize() { SetAvatarState(nullptr); }

// ---- On the server

bool UpdateAvatarPopup::ChoosesName() { return SystemManager::IsSteam(); }

void UpdateAvatarPopup::SetData(const AvatarState* avatar)
{
    SetAvatarState(avatar);
    playerNameInputField->object.SetActive(ChoosesName());
    playerNameInputField->SetText(AccountManager::HasChosenName() ? AccountManager::GetFallbackName() : "");
}

// A name of blanks alone counts as empty, and then the task is an empty one and the old name
// stays.
Task<> UpdateAvatarPopup::UpdateName() const
{
    const std::string name = StringUtils::TrimBlanks(playerNameInputField->Text());
    return ChoosesName() && !name.empty() ? AccountManager::SetAlias(name) : Task<>();
}

Task<> UpdateAvatarPopup::Upload(AvatarState avatar, Task<> naming)
{
    QuennoriaBackendAdapter& backend = QuennoriaBackendAdapter::Instance();
    if (!backend.ClientUserData || !backend.ClientUserData->User) co_return;
    // The player may change while the server is asked, so the id is kept here and compared before
    // the face goes into the account.
    const Guid account = AccountManager::PlayerAccountId();
    const AvatarBindingModel request{SerializationHelpers::ToByteArray(avatar, VersionManager::AVATAR_VERSION)};
    Token loader = NetworkUtils::HoldLoader();
    if (!naming.IsDone()) co_await naming; // its answer brings the old face along
    const auto response = co_await backend.UpdateAvatar(request);
    loader.End();
    if (!response.Success)
        PopupManager::ShowErrorPopup(Localization::GetErrorMessage(response));
    else if (account == AccountManager::PlayerAccountId())
        AccountManager::SetAvatarData(*request.AvatarStateData);
}

// ---- At this device

void UpdateHotseatPlayerPopup::SetData(const PlayerProfileState& profile)
{
    playerState = profile;
    SetAvatarState(profile.avatarState.TryGet());
    playerNameInputField->SetText(profile.name);
}

// SetData must have come first, since its id picks the entry and the seat. A person without a seat
// in the next match is only changed in the list.
const PlayerProfileState& UpdateHotseatPlayerPopup::UpdateHotseatPlayer()
{
    playerState.avatarState = MakeHeld<AvatarState>(currentAvatarState);
    playerState.name = StringUtils::TrimBlanks(playerNameInputField->Text());
    for (PlayerProfileState& profile : GameManager::GetHotseatProfilesState().players)
        if (profile.id == playerState.id) profile = playerState;
    if (PlayerData* const seat = GameManager::PreliminaryGameSettings().GetPlayer(playerState.id)) seat->profile = playerState;
    GameManager::SaveHotseatProfilesState();
    return playerState;
}
