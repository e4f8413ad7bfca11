/*
 * Loads a list from the server and rebuilds its rows so that focus and scroll position survive.
 * ReloadAsync runs the derived class's LoadAsync and then marks the list stale; the next Update
 * stops the running build and starts Rebuild, which picks BuildListAsync, or AddStartMessages
 * while online play is not usable. A builder waits in UntilAtRest, holds the token of Refill while
 * it adds rows through PlaceRow, and the end of that token runs FinishList, which drops the
 * leftovers and settles navigation and focus.
 */
#include "client/multiplayer/matches/hub/NetworkListScreen.h"

#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/multiplayer/matches/checklist/LoginDetails.h"
#include "client/multiplayer/matches/hub/MultiplayerSelectionScreen.h"
#include "client/multiplayer/matches/rows/MultiplayerInfoRow.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/LoginManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/buttons/FocusFrame.h"
#include "client/ui/kit/PadWiring.h"
#include "client/ui/lists/ListNotice.h"
#include "client/ui/lists/Rows.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/screens/ScreenCover.h"
#include "client/ui/screens/UINavigationManager.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/canvas/controls/PullToRefresh.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/canvas/layout/Layout.h"
#include "stage/core/Waits.h"

bool NetworkListScreen::IsOnlineUsable()
{
    return QuennoriaBackendAdapter::Instance().IsConnected() && GameManager::IsNetworkEnabled();
}

/// By keys or pad. A popup gives the focus back when it closes.
static bool IsMarked(const Control& control)
{
    // The omnicursor marks a control by being attached to something in it, so the selected control
    // is not asked in that mode.
    if (QuennoriaInput::Mode() == QuennoriaInput::InputMode::Omnicursor)
        return QuennoriaInput::Omnicursor().IsCursorAffixedToChildOf(control.object);
    // While a popup is open the selection is its own; what was selected before it stands for the
    // list's mark.
    const Control* const marked = PopupManager::PopupShowing() ? PopupManager::LastSelection() : Focus::Selected();
    return UINavigationManager::navigationType == UINavigationManager::NavigationType::Buttons && marked == &control;
}

// Looked up by path at each call. Show and Hide call it even when isInHub is false, so a hub has
// to stand beside every such screen.
MultiplayerSelectionScreen& NetworkListScreen::Hub() const { return *object.Find("../Hub")->Get<MultiplayerSelectionScreen>(); }

// ---- Coming and going

void NetworkListScreen::OnCreated()
{
    // These paths are a contract with the template: Scroller and PullToRefresh sit on the parent
    // of Content, and the checklist is a child of Content, ahead of the rows, on which PlaceRow
    // counts.
    container = object.Find("List/Content");
    scroller = container->Parent()->Get<Scroller>();
    refresher = container->Parent()->Get<PullToRefresh>();
    loginDetails = container->Find("Checklist")->Get<LoginDetails>();
    notice = object.Find("Notice")->Get<ListNotice>();
    tabRoom = object.Find("Head/Tabs")->Get<UISpacer>();
}

void NetworkListScreen::OnEnabled()
{
    heard.push_back(BackendEvents::OnBackendConnectionChanged.Add(
        *this, [this](ConnectionChangeEvent change) { OnBackendConnectionChanged(change); }));
    heard.push_back(refresher->OnFarEnough.Add(*this, [this] {
        if (!QuennoriaBackendAdapter::Instance().IsConnected()) return;
        NetworkUtils::ShowLoader(Localization::Get("onlineview.reloading.release"), 0);
        // The token of an earlier pull is dropped first, so that its action does not hide the
        // banner just shown.
        pullBanner.Forget();
        // Runs when the pull is cancelled or released, or the screen goes. It holds the hub by
        // Ref, as the hub may be gone by then, and spares a connecting banner.
        pullBanner = Token([hub = Ref(Hub())] {
            if (!hub || !hub->IsConnectingBannerShowing()) NetworkUtils::HideLoader();
        });
    }));
    heard.push_back(refresher->OnCancelled.Add(*this, [this] { pullBanner.End(); }));
    heard.push_back(refresher->OnReleased.Add(*this, [this] { OnRefreshGames(); }));
}

void NetworkListScreen::OnDisabled()
{
    heard.clear();
    // A build waiting for its next frame or for an answer must not fill a list that is off.
    building.Stop();
    pullBanner.End();
}

void NetworkListScreen::Show(bool instant)
{
    if (ClientBase* const client = GameManager::Client()) client->Reset();
    MultiplayerSelectionScreen& hub = Hub();
    // Has to come first: it switches the tabs and buttons that AboveList, TopPadding and
    // FocusWithoutRows read below.
    if (isInHub) hub.Show(true);
    if (isInHub) hub.UpdateScreenSelectionListSelectedIndex(screenType);
    Control* const tab = AboveList();
    // Asked before the focus is set below, while it still tells how the player got here.
    const bool hasComeByTab = tab && IsMarked(*tab);
    UIScreenBase::Show(instant);
    SetScreenPadding(isInHub ? hub.TopPadding() : 0);
    SetCurrentSelectable(hasComeByTab ? tab : FocusWithoutRows());
    // Whoever came by a tab stays on it when rows arrive. Otherwise the focus is only provisional,
    // and KeepFocus moves it on to the first row.
    provisionalFocus = hasComeByTab ? nullptr : CurrentSelectable();
    // Fills the list at once; Reload marks it stale when loading ends, and Update then puts the
    // real rows in place of these messages.
    building = AddStartMessages();
    Reload(false);
}

void NetworkListScreen::Hide(bool instant)
{
    UIScreenBase::Hide(instant);
    ClearList();
    // The hub itself decides whether it goes; between two of its lists it stays.
    Hub().Hide(false);
}

void NetworkListScreen::SetScreenPadding(int topPadding)
{
    // The template already leaves room for a list without tabs. With tabs 170 − 100 = 70 is added;
    // 100 gives 0 and a screen outside the hub −100, and both hide the spacer.
    const int room = topPadding - MultiplayerSelectionScreen::TOP_PADDING_TAB_DISABLED;
    tabRoom->object.SetActive(room > 0);
    tabRoom->SetHeight(static_cast<float>(room));
}

// ---- Loading

void NetworkListScreen::OnBackendConnectionChanged(ConnectionChangeEvent change)
{
    const bool isBack = change.Status == ConnectionStatus::Connected || change.Status == ConnectionStatus::Reconnected;
    // A connection alone is not enough: if the server has switched its network off, the list is
    // only rebuilt, with the start messages. The reload is forced because what is known may date
    // from before the break.
    if (isBack && IsOnlineUsable())
        Reload(true);
    else
        RefreshUI();
}

Task<> NetworkListScreen::ReloadAsync(bool forceReload)
{
    if (!IsOnlineUsable()) co_return;
    // Made before the banner, so it ends after it: locals go in reverse order. As a token it also
    // marks the list stale when loading is broken off, and the Ref covers a screen that is gone by
    // then.
    const Token rebuild([screen = Ref(*this)] {
        if (screen) screen->RefreshUI();
    });
    const Token banner = forceReload ? NetworkUtils::HoldLoader("onlineview.reloading", 0) : NetworkUtils::HoldLoader();
    co_await LoadAsync(forceReload);
}

Task<> NetworkListScreen::OnRefreshGames()
{
    // Every way out of here, the early return without a connection included, tells the pulled list
    // that the refresh is over.
    const Token pulled([list = refresher] {
        if (list) list->End();
    });
    // The request to release goes before the banner of the reload comes.
    pullBanner.End();
    if (!IsOnlineUsable()) co_return;
    co_await ReloadAsync(true);
    // All of this is asked after the wait: meanwhile the screen may have been left, the connection
    // lost, or an error shown that this message would cover.
    if (IsOn() && IsOnlineUsable() && !NetworkUtils::WasLastAnError())
        NetworkUtils::ShowLoader(Localization::Get(upToDateKey), 0, NetworkUtils::RESULT_DURATION);
}

void NetworkListScreen::OnReconnectBackendAsync(int, const Pointer*)
{
    GameManager::GetLoginManager().Login(false, false);
    RefreshUI();
}

void NetworkListScreen::ShowKnown()
{
    NetworkUtils::CancelLoader();
    RefreshUI();
}

// ---- Building

void NetworkListScreen::Update()
{
    // The mark is cleared before the build starts, so a RefreshUI during the build is not lost but
    // leads to another one in a later frame.
    if (!std::exchange(isStale, false)) return;
    building.Stop();
    building = Rebuild();
}

Task<> NetworkListScreen::Rebuild()
{
    // Read once, so that the choice of the build and the return after it agree even if the
    // connection changes in between.
    const bool isOnline = IsOnlineUsable();
    Task<> build = isOnline ? BuildListAsync() : AddStartMessages();
    // Stopping Rebuild destroys its locals, and this token passes the stop on to the inner build,
    // which would otherwise go on beside its successor.
    const Token ends([build]() mutable { build.Stop(); });
    co_await build;
    if (!isOnline) co_return;
    // Only now, after the build has settled the focus with the server's rows, does that focus
    // count as the player's own.
    provisionalFocus = nullptr;
    if (isInHub) co_await Hub().UpdateFriendsBadgeAsync();
}

Task<> NetworkListScreen::AddStartMessages()
{
    co_await UntilAtRest();
    // Taken only after the wait, since rows must not move under a finger. It lives to the end of
    // the function, so FinishList sees all that was added.
    const Token filling = Refill();
    NetworkScreenHelpers::AddStartMessagesCommon(this, *loginDetails, loadingKey);
    if (greetsWhileLoading && IsOnlineUsable()) AddInfoRow().Greet(Localization::Get(loadingKey));
}

bool NetworkListScreen::AddMessagesUnlessSignedIn()
{
    if (!GameManager::IsMultiplayerEnabled()) {
        loginDetails->ShowLoginDetails();
        return false;
    }
    // The connection can stand before the sign-in is through; until then a message takes the place
    // of the rows, and the caller has to stop.
    if (!QuennoriaBackendAdapter::Instance().IsAuthenticated()) {
        NetworkScreenHelpers::AddMultiplayerLoadingMessage(*this, loadingKey);
        Log::Info("[MultiplayerIssue] Not yet authenticated...");
        return false;
    }
    Log::Info("[MultiplayerIssue] All is good!");
    return true;
}

bool NetworkListScreen::IsAtRest() const
{
    const auto isPressed = [](const UIButtonBase* button) { return button->buttonState == UIButtonBase::ButtonStates::Down; };
    // The buttons of the checklist count too, as it lies in the same container.
    return !scroller->IsDragging() && std::ranges::none_of(container->Below<UIButtonBase>(), isPressed);
}

Task<> NetworkListScreen::UntilAtRest()
{
    while (!IsAtRest()) co_await NextFrame();
}

// ---- Its rows

Token NetworkListScreen::Refill()
{
    const Control* const current = CurrentSelectable();
    // Read before the rows are cleared. Only a marked row whose centre is inside the visible part
    // is followed later, so a list that was scrolled away from its mark is not pulled back.
    isMarkInView = current && current->object.IsBelow(*container) && IsMarked(*current) &&
                   scroller->object.Get<Box>()->World().Contains(current->object.Get<Box>()->World().Center());
    // Must be set before ClearList, which otherwise destroys the rows instead of keeping them for
    // reuse.
    isRefilling = true;
    ClearList();
    loginDetails->ClearList();
    notice->Hide();
    // The token holds a plain this, so it must not outlive the screen; builders keep it as a
    // local.
    return Token([this] { FinishList(); });
}

void NetworkListScreen::ClearList()
{
    // During a refill the rows are set aside by name, and of two with the same name only the
    // first; the other is destroyed. Outside a refill, as in Hide, all are destroyed.
    for (Row& row : std::exchange(rows, {}))
        if (isRefilling && !formerRows.contains(row.name))
            formerRows[row.name] = row.object;
        else if (row.object)
            row.object->Destroy();
}

void NetworkListScreen::FinishList()
{
    isRefilling = false;
    // What is still here was not added again. It goes before navigation and focus are worked out,
    // so that these are based on the new rows.
    for (const auto& [name, row] : std::exchange(formerRows, {}))
        if (row) row->Destroy();
    UpdateNavigation();
    KeepFocus();
    const Control* const current = CurrentSelectable();
    if (!isMarkInView || !current || !current->object.IsBelow(*container)) return;
    Layout::Now(*scroller->object.Get<Box>()); // there may be new rows above it
    scroller->BringIntoView(*current->object.Get<Box>());
    FocusFrame::ScrollTo(*current->object.Get<Box>()); // and the list no longer glides to where it was
}

Object& NetworkListScreen::PlaceRow(const Template& from, const std::string& name)
{
    // The key holds the template's name too, so a match that changes to another kind of row gets a
    // new object. Extracting the entry saves the row from FinishList; a match that moves from one
    // section to another keeps its object.
    const auto former = formerRows.extract(from.Name() + name);
    Object& row = former && former.mapped() ? *former.mapped() : from.Make(*container);
    row.name = name;
    rows.push_back({from.Name() + name, row});
    // Counted after the row is added: the first row gets place 1, as the checklist has place 0. A
    // row already in its place is not touched.
    const auto place = static_cast<int>(rows.size()); // the checklist is before them all
    if (row.Place() != place) row.SetParent(container.Get(), Keep::Local, place);
    return row;
}

void NetworkListScreen::AddHeader(const std::string& key)
{
    // The checklist's lines count as something above. The spacer's name comes from the key, so it
    // is found again at the next refill.
    if (!rows.empty() || !loginDetails->Rows().empty()) AddRow<UISpacer>(Template::Get("kit/rows/Spacer"), "Over " + key);
    AddRow<HeaderRow>(Template::Get("kit/rows/Header"), key).label->SetKey(key);
}

MultiplayerInfoRow& NetworkListScreen::AddInfoRow()
{
    // Named by the number of rows before it: after three rows it is Info3. That is unique within a
    // refill, and a line at the same position is reused.
    auto& row = AddRow<MultiplayerInfoRow>(Template::Get("matches/rows/Info"), Format("Info{0}", rows.size()));
    // A reused line may still have the link action of its former text.
    row.SetDescriptionLinkCallback({});
    return row;
}

ButtonRow& NetworkListScreen::AddButtonRow(std::string buttonText, UIButtonBase::ButtonAction action)
{
    // The text is also the row's name, so it may be moved away only after this call.
    auto& row = AddRow<ButtonRow>(Template::Get("kit/rows/Button"), buttonText);
    row.buttonComp->SetText(std::move(buttonText));
    // A reused button still has the action of the last build; without the reset one click would
    // run both.
    row.buttonComp->ResetEvents();
    row.buttonComp->OnClicked.Add(*this, std::move(action));
    return row;
}

void NetworkListScreen::AddFailure()
{
    AddInfoRow().SetTexts(Localization::Get("list.failed"), NetworkUtils::LastError());
    AddButtonRow(Localization::Get("list.retry"), [this](int, const Pointer*) { Reload(true); });
}

void NetworkListScreen::ShowFailure()
{
    notice->ShowFailed(NetworkUtils::LastError(), [this] { Reload(true); });
}

// ---- Keys and pad

Control* NetworkListScreen::AboveList() const { return Hub().SelectedTab(); }

// Takes the first button unasked, so in the hub at least one tray button has to be active.
Control* NetworkListScreen::FocusWithoutRows() const { return isInHub ? Hub().TrayButtons().front() : AboveList(); }

void NetworkListScreen::UpdateNavigation()
{
    const std::vector<IListCellNavigation*> cells = container->Below<IListCellNavigation>();
    const std::vector<Control*> tray = isInHub ? Hub().TrayButtons() : std::vector<Control*>();
    Control* const tab = AboveList();
    Control* const back = backButton ? backButton->button() : nullptr;
    // The first row leads up to the tab, or without tabs to the back button, and the last leads
    // down to the first tray button.
    UIUtils::UpdateNavigationOnListCells(cells, tab ? tab : back, tray.empty() ? nullptr : tray.front());
    if (tab) UIUtils::SetSelectOnUp(*tab, back);
    if (tab && back) UIUtils::SetSelectOnDown(*back, tab);
    for (size_t i = 0; i < tray.size(); ++i) {
        // All tray buttons go up to where the first one goes, so the rows must have been linked
        // before this loop.
        UIUtils::SetSelectOnUp(*tray[i], tray.front()->neighbours.up.Get());
        // The ends get null, so the tray does not wrap around: of four buttons the first has
        // nothing to its left and the fourth nothing to its right.
        UIUtils::SetSelectOnLeft(*tray[i], i > 0 ? tray[i - 1] : nullptr);
        UIUtils::SetSelectOnRight(*tray[i], i + 1 < tray.size() ? tray[i + 1] : nullptr);
    }
}

void NetworkListScreen::KeepFocus()
{
    Control* first = UINavigationManager::FindFirstNavigableSelectable(*container);
    if (!first) first = FocusWithoutRows();
    SetDefaultSelectable(first);
    Control* const current = CurrentSelectable();
    const bool isProvisional = current && current == provisionalFocus.Get();
    // A focus that the player has moved differs from the provisional one and is kept as long as
    // its control is valid.
    if (UINavigationManager::IsValidSelectable(current) && !isProvisional) return;
    SetCurrentSelectable(first);
    // The focus on a start message stays provisional, so it moves on once more when the server's
    // rows come.
    if (isProvisional) provisionalFocus = first;
    // Under a popup or a cover only the remembered control changes; the real focus is not taken
    // away from what lies on top.
    if (PopupManager::PopupShowing() || ScreenCover::Current()) return;
    UINavigationManager::Select(first);
    QuennoriaInput::Omnicursor().AffixToUIElement(first->object.Get<Box>());
}
