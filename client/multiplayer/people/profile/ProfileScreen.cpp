/*
 * Shows the signed-in player's account and lets him change parts of it. Almost everything shown is
 * read afresh from AccountManager by UpdateValues, which runs when the screen is enabled, when a
 * backend or language event arrives, and after a save or a refresh. Presses go the other way: they
 * ask the server, put its answer into the account, and the rows are then filled from there. The
 * screen keeps no copy of the player, so there is nothing that could fall out of step.
 */
#include "client/multiplayer/people/profile/ProfileScreen.h"

#include "base/Log.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/events/LocalizationEvents.h"
#include "client/core/settings/BuildConfig.h"
#include "client/core/settings/SystemManager.h"
#include "client/menus/stats/rows/StatsRowController.h"
#include "client/multiplayer/people/Copying.h"
#include "client/multiplayer/people/profile/AvatarPopups.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/AccountManager.h"
#include "client/platform/NativeHelpers.h"
#include "client/ui/buttons/PlayerButton.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/text/LocalizationUtils.h"
#include "logic/model/bytes/VersionManager.h"
#include "stage/canvas/controls/PullToRefresh.h"
#include "stage/canvas/controls/TextField.h"

// Empty while there is no user model, so the row and the copying both work with an empty code
// then.
static std::string OwnFriendCode()
{
    const QuennoriaUserViewModel* const user = AccountManager::UserModel();
    return user ? user->GetPresentableFriendCode() : "";
}

void ProfileScreen::OnCreated()
{
    playerButton->OnClickedSignal.Add(*this, &ProfileScreen::EditAvatar);
    editButton->OnClickedSignal.Add(*this, &ProfileScreen::EditAvatar);
    faqButton->OnClickedSignal.Add(*this, &ProfileScreen::ShowFaq);
    allowsFriendRequestsButton->OnClickedSignal.Add(*this, [this] { SwitchFriendRequests(); });
    // Where the name is not chosen here the row gets no handler, and UpdateValues leaves out its
    // hint by the same test.
    if (UpdateAvatarPopup::ChoosesName()) aliasRow->OnClickedSignal().Add(*this, &ProfileScreen::EditName);
    friendCodeRow->OnClickedSignal().Add(*this, &ProfileScreen::FriendCodeClicked);
    NetworkUtils::TellOfPulling(*refresher);
    refresher->OnReleased.Add(*this, [this] { OnRefresh(); }).Forget();

    // ShowFaq builds its address from the home page, so without one the button's whole parent is
    // hidden.
    faqButton->object.Parent()->SetActive(!URLs::Current().HOMEPAGE.empty());
    if (SystemManager::IsSwitch())
        for (const Ref<Object>& element : hiddenSwitchElements) element->SetActive(false);
}

// The subscriptions last until OnDisabled clears them. What changed in the meantime was not heard,
// hence the UpdateValues at the end.
void ProfileScreen::OnEnabled()
{
    heard.push_back(BackendEvents::OnRefreshUser.Add(*this, [this](const QuennoriaUserViewModel& user) {
        // The event carries a user, who need not be the one signed in; others are passed over.
        if (user.QuennoriaId == AccountManager::PlayerAccountId()) UpdateValues();
    }));
    heard.push_back(BackendEvents::OnRefreshFriends.Add(*this, [this](const auto&) { UpdateValues(); }));
    heard.push_back(LocalizationEvents::OnLocalizationUpdated.Add(*this, [this] { UpdateValues(); }));
    UpdateValues();
}

// Works without a user model, too: the games and the rating then read 0.
void ProfileScreen::UpdateValues()
{
    const QuennoriaUserViewModel* const user = AccountManager::UserModel();
    const auto show = [](StatsRowView& row, std::string_view key, int32_t number) {
        StatsRowController::LayoutLabelAndText(row, Localization::Get(key), LocalizationUtils::FormatNumber(number), false);
    };
    StatsRowController::LayoutLabelAndTextAndSubtext(
        *aliasRow, Localization::Get("mplayerstats.alias"), PlainName(AccountManager::Alias()),
        UpdateAvatarPopup::ChoosesName() ? Localization::Get("mplayerstats.alias.hint") : "", false);
    show(*friendsRow, "mplayerstats.friends", AccountManager::GetFriendCount());
    show(*gamesRow, "mplayerstats.games", user ? user->NumMultiplayergames.value_or(0) : 0);
    show(*ratingRow, "mplayerstats.rating", user ? user->MultiplayerRating.value_or(0) : 0);
    StatsRowController::LayoutLabelAndText(*versionRow, Localization::Get("mplayerstats.gameversion"),
                                           std::to_string(VersionManager::GAME_VERSION), false);
    StatsRowController::LayoutLabelAndTextAndSubtext(*friendCodeRow, Localization::Get("mplayerstats.friendcode"),
                                                     PlainName(OwnFriendCode()),
                                                     Localization::Get("mplayerstats.friendcode.hint"), false);
    playerButton->SetAvatarState(AccountManager::GetAvatarState());
    // The key names what a press will do, not how things stand: with AllowsFriendRequests false it
    // offers to allow them. Without a user it offers to disallow them.
    allowsFriendRequestsButton->SetKey(user && !user->AllowsFriendRequests ? "mplayerstats.allowfriendrequests"
                                                                           : "mplayerstats.disallowfriendrequests");
}

// ---- What is pressed

void ProfileScreen::EditAvatar() { ShowAvatarPopup(); }

void ProfileScreen::EditName()
{
    UpdateAvatarPopup& popup = ShowAvatarPopup();
    popup.SetCurrentSelectable(popup.playerNameInputField.Get());
}

// The face is loaded before the popup is shown, and the popup is handed back so that EditName can
// move the selection to the name field.
UpdateAvatarPopup& ProfileScreen::ShowAvatarPopup()
{
    UpdateAvatarPopup& popup = PopupManager::GetUpdateAvatarPopup();
    popup.SetData(AccountManager::GetAvatarState());
    popup.SetSaveAction([this, &popup] { ShowSavedAvatar(popup.Save()); });
    popup.Show();
    return popup;
}

// A refused face ends the task in the ordinary way after its error popup, so the values are read
// again then as well and show what the account really holds.
Task<> ProfileScreen::ShowSavedAvatar(Task<> saving)
{
    co_await saving;
    UpdateValues();
}

void ProfileScreen::FriendCodeClicked()
{
    CopyAndTell(OwnFriendCode(), "mplayerstats.friendcode.clipboard", "onlineview.clipboard.title");
}

// Asks the server for the opposite of the present setting and changes the account only once that
// has succeeded.
Task<> ProfileScreen::SwitchFriendRequests()
{
    if (!AccountManager::UserModel()) co_return;
    const Guid account = AccountManager::UserModel()->QuennoriaId;
    const AllowsFriendRequestsBindingModel request{!AccountManager::UserModel()->AllowsFriendRequests};
    // Off until the answer is there, or a second press would send another request based on the
    // same old setting. The token switches it on again and holds its own reference to the button,
    // which it tests first.
    allowsFriendRequestsButton->SetButtonEnabled(false);
    Token waiting([button = allowsFriendRequestsButton] {
        if (button) button->SetButtonEnabled(true);
    });
    const auto response = co_await QuennoriaBackendAdapter::Instance().UpdateAllowsFriendRequestsHttp(request);
    waiting.End();
    // With another screen or a popup in front, the focus is left where it is.
    if (Showing() && !PopupManager::PopupShowing()) ShowCompleted(); // the focus comes back
    if (!response.Success) co_return PopupManager::ShowErrorPopup(Localization::GetErrorMessage(response));
    // The model is fetched again, because it may have been replaced or belong to someone else
    // after the wait. Only the one field is changed in the fresh copy, so anything newer in the
    // others survives.
    const QuennoriaUserViewModel* const user = AccountManager::UserModel();
    if (!user || user->QuennoriaId != account) co_return;
    QuennoriaUserViewModel changed = *user;
    changed.AllowsFriendRequests = request.AllowsFriendRequests;
    AccountManager::CacheUserProfileData(std::move(changed));
}

void ProfileScreen::ShowFaq()
{
    const std::string& home = URLs::Current().HOMEPAGE;
    // Exactly one slash ends up before "support/", whether or not the home page ends with one.
    NativeHelpers::OpenURL(home + (home.ends_with('/') ? "support/" : "/support/"));
}

// Signs in if need be, asks the server who the player is, and caches the answer before the rows
// are filled from it. On failure the rows keep what they showed.
Routine ProfileScreen::OnRefresh()
{
    constexpr float TOLD_FOR = NetworkUtils::RESULT_DURATION;
    // Never ended by hand: it is held until the routine is over, whichever way it leaves.
    const Token pulled = NetworkUtils::HoldPulled(*refresher);
    Token loader = NetworkUtils::HoldLoader("mplayerstats.reloading");
    QuennoriaBackendAdapter& backend = QuennoriaBackendAdapter::Instance();
    co_await backend.EnsureAuthenticatedAsync();
    if (!backend.IsAuthenticated()) {
        // The waiting loader is ended before the result is shown, here and after WhoAmI, as both
        // use the same display.
        loader.End();
        co_return NetworkUtils::ShowLoaderError(Localization::Get("mplayerstats.loaderror"), TOLD_FOR);
    }
    Log::Verbose("Refresh player info");
    const auto response = co_await backend.WhoAmI();
    loader.End();
    if (!response.Success) co_return NetworkUtils::ShowLoaderNetworkError(response, TOLD_FOR);
    if (response.Data && response.Data->User) AccountManager::CacheUserProfileData(*response.Data->User);
    UpdateValues();
    NetworkUtils::ShowLoader(Localization::Get("mplayerstats.uptodate"), 0, TOLD_FOR);
}
