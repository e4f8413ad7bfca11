/*
 * Links the player's account with the tournaments' service, using the token that the link carries
 * as "ott". HandleAsync looks for what stands in the way and opens one popup: for the login, for
 * online play, or, when nothing is missing, for the player's consent. Only the OK of the last one
 * leads to VerifyAccountsAsync and so to the server. A link that must wait lies in the Preferences
 * under one key, where Postpone puts it and ForgetLink removes it. The buttons work after
 * HandleAsync has returned, so they hold the intent through Self and set its State themselves.
 */
#include "client/platform/deeplinks/LinkCmAccountIntent.h"

#include "base/Log.h"
#include "client/competitive/tournaments/TournamentManager.h"
#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/multiplayer/matches/checklist/LoginOverlay.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/AccountManager.h"
#include "client/online/signin/LoginManager.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/PlainName.h"
#include "stage/system/Preferences.h"

static void ForgetLink()
{
    // With nothing stored there is nothing to write, so the Save is spared.
    if (!Preferences::Has(LinkCmAccountIntent::VERIFICATION_URI_KEY)) return;
    Preferences::Remove(LinkCmAccountIntent::VERIFICATION_URI_KEY);
    Preferences::Save();
}

// Fills in the texts; the caller still sets the buttons and calls Show. HandleAsync asks for the
// identifier to see whether such a popup already stands, so a popup that must not open twice needs
// one.
static BasicPopup& MakePopup(std::string header, const char* descriptionKey, const char* identifier = "")
{
    BasicPopup& popup = PopupManager::GetBasicPopup();
    popup.identifier = identifier;
    popup.SetHeader(std::move(header));
    popup.SetDescription(Localization::Get(descriptionKey));
    return popup;
}

bool LinkCmAccountIntent::CanBeQueuedAfterIntent(const Intent& other) const
{
    // The cast gives null for another kind of intent, which makes this true. After an intent of
    // the same kind it is false even if the two tokens differ, whereas the base compares the
    // links' texts.
    return !dynamic_cast<const LinkCmAccountIntent*>(&other);
}

Task<> LinkCmAccountIntent::HandleAsync()
{
    const QuennoriaBackendAdapter& backend = QuennoriaBackendAdapter::Instance();
    const auto query = Uri.QueryMap();
    const auto token = query.find("ott");
    State = ProcessState::Failed; // unless the player is asked
    if (token == query.end()) co_return;
    // The first connection will bring it back; where none may be made, the player hears what is missing.
    if (backend.ConnectionStatus == ConnectionStatus::None && GameManager::IsMultiplayerEnabled()) co_return Postpone();
    // The player is already being asked, so no second popup opens, and the state stays Failed.
    if (PopupManager::IsPopupShowing<BasicPopup>(CM_LOGIN_POPUP_ID)) co_return;
    if (!backend.IsAuthenticated()) {
        // While the login runs, this makes ProcessAsync turn away a second call. Afterwards Failed
        // is again the default for the returns below.
        State = ProcessState::Processing;
        co_await GameManager::GetLoginManager().LoginAsync(false, false);
        State = ProcessState::Failed;
        // Who may not even ask the server is not told that it cannot be reached.
        if (!backend.IsAuthenticated() && GameManager::IsMultiplayerEnabled()) co_return AskForLogin();
    }
    // Looked up after the login, so that a popup which opened during that wait counts as well.
    if (PopupManager::IsPopupShowing<BasicPopup>(CM_VERIFICATION_POPUP_ID)) co_return;
    // No overlay and a hidden one are treated alike.
    LoginOverlay* const overlay = LoginOverlay::Get();
    const bool isOverlayShowing = overlay && overlay->object.IsActive();
    // Where online play is allowed, the overlay makes room for the question. Where it is not, an
    // overlay that already shows takes the place of the popup.
    if (GameManager::IsMultiplayerEnabled()) {
        if (isOverlayShowing) overlay->Hide();
        AskForConsent(token->second);
    } else if (!isOverlayShowing)
        AskForOnlinePlay();
}

void LinkCmAccountIntent::Postpone()
{
    // There is one key, so a newer link replaces the one that waited before.
    Preferences::SetText(VERIFICATION_URI_KEY, Uri.text);
    Preferences::Save();
}

void LinkCmAccountIntent::GiveUp()
{
    // Without this the stored link would come back although the player has declined.
    ForgetLink();
    State = ProcessState::Cancelled;
}

std::shared_ptr<LinkCmAccountIntent> LinkCmAccountIntent::Self()
{
    // Works only while a shared_ptr owns the intent; otherwise shared_from_this throws. The static
    // cast is enough, since the object is of this class.
    return std::static_pointer_cast<LinkCmAccountIntent>(shared_from_this());
}

// ---- What the player is asked. Escape chooses the first button.

void LinkCmAccountIntent::AskForLogin()
{
    // Stored before the popup shows, so the link outlasts a game that is closed with the popup
    // open. The button takes it out again through GiveUp.
    Postpone();
    BasicPopup& popup = MakePopup(Localization::Get("onlineview.nogames.intro", PlainName(AccountManager::Alias())),
                                  "onlineview.loaderror", CM_LOGIN_POPUP_ID);
    const auto back = [self = Self()](int, const Pointer*) { self->GiveUp(); };
    popup.SetButtonData({PopupButtonData::Back(back)});
    popup.Show();
}

void LinkCmAccountIntent::AskForConsent(const std::string& token)
{
    // The question is being put now, so the stored copy has done its work, whatever the answer
    // will be.
    ForgetLink();
    State = ProcessState::Processing;
    BasicPopup& popup = MakePopup(Localization::Get("esport.verifyaccount.title"), "esport.verifyaccount.description");
    // The token is captured by value, because the string belongs to the query in HandleAsync,
    // which is gone when the button is pressed. On OK the state runs from Cancelled, set by
    // HideCallback, to Processing here, and then to Processed or Failed in VerifyAccountsAsync.
    const auto link = [self = Self(), token](int, const Pointer*) {
        self->State = ProcessState::Processing; // the popup has hidden before
        VerifyAccountsAsync(self, token);
    };
    popup.SetButtonData(
        {{"buttons.back", PopupButtonData::States::Selected}, {"buttons.ok", PopupButtonData::States::Selected, link}});
    // Covers each way of closing the popup. After the back button nothing else follows, and
    // Cancelled remains.
    popup.HideCallback = [self = Self()] { self->State = ProcessState::Cancelled; };
    popup.Show();
}

void LinkCmAccountIntent::AskForOnlinePlay()
{
    Postpone();
    BasicPopup& popup = MakePopup(Localization::Get("esport.verifyaccount.title"), "esport.verifyaccount.description.login",
                                  CM_VERIFICATION_POPUP_ID);
    const auto back = [self = Self()](int, const Pointer*) { self->GiveUp(); };
    // Unlike the back button, this leaves the link stored, since it is needed again once the
    // player can go online.
    const auto ok = [self = Self()](int, const Pointer*) { ShowWhatIsMissing(self); };
    popup.SetButtonData(
        {{"buttons.back", PopupButtonData::States::Selected, back}, {"buttons.ok", PopupButtonData::States::Selected, ok}});
    popup.Show();
}

// Nobody awaits this or VerifyAccountsAsync when a button starts them. The shared_ptr among the
// parameters keeps the intent alive until they end.
Task<> LinkCmAccountIntent::ShowWhatIsMissing(std::shared_ptr<LinkCmAccountIntent> intent)
{
    // What was missing may have been settled while the popup stood open.
    if (GameManager::IsMultiplayerEnabled()) co_return;
    if (IsInMatch()) { // only the menu has the checklist, and this screen shows it by itself
        const bool isThere = co_await intent->ReturnToStartScene("[DeepLinking] Failed to return to start scene");
        if (isThere) co_await OpenMenuScreen(&UIManager::OpenMultiplayerScreen);
    } else if (UIManager::Instance->CurrentScreen() != Screens::MultiplayerScreen)
        LoginOverlay::Get()->Show([intent] { intent->GiveUp(); });
}

Task<> LinkCmAccountIntent::VerifyAccountsAsync(std::shared_ptr<LinkCmAccountIntent> intent, std::string token)
{
    const auto response = co_await QuennoriaBackendAdapter::Instance().LinkAccountAsync(token);
    // A call that succeeds can still report that the account was not linked, so the flag in the
    // data is needed too.
    const bool isLinked = response.Success && response.Data && response.Data->SuccessfullyLinkedAccount;
    intent->State = isLinked ? ProcessState::Processed : ProcessState::Failed;
    if (!isLinked) co_return;
    Log::Info("[DeepLinking] Successfully linked account: {0}", intent->Uri.Printed());
    NotificationManager::Notify(Localization::Get("esport.verifyaccount.success"),
                                Localization::Get("esport.verifyaccount.service.cm"));
    co_await GameManager::GetTournamentManager().UpdateConnectionStatus(); // whoever hears of it reads it there
    BackendEvents::OnAccountLinked.Raise(true);
}
