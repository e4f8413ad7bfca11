/*
 * Fills a column of categories with people and keeps it up to date. News only sets isStale; Update
 * then calls LoadFriends, which fetches the friends and passes them through ShowFriends and
 * Rebuild to Fill. Fill reuses the category containers, while Rebuild carries the selection, focus
 * and cursor over to the same person's new button. Presses come back from the containers and
 * either pick the person or open the info popup.
 */
#include "client/multiplayer/people/friends/FriendsListComponent.h"

#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/settings/SystemManager.h"
#include "client/input/InputManager.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/multiplayer/people/friends/FriendCategories.h"
#include "client/multiplayer/people/friends/FriendInfoPopup.h"
#include "client/multiplayer/people/friends/FriendsCategoryContainer.h"
#include "client/multiplayer/people/friends/SearchPopups.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/AccountManager.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/ui/lists/ListNotice.h"
#include "client/ui/lists/Rows.h"
#include "client/ui/lists/ScrollingColumn.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/screens/UINavigationManager.h"
#include "logic/model/GameSettings.h"
#include "logic/model/players/HotseatProfilesState.h"
#include "stage/canvas/controls/PullToRefresh.h"
#include "stage/core/Template.h"

/// Says so in the banner if the friends could not be fetched.
static bool TellOfFailedFetch()
{
    // The result tells the caller whether a banner is up already, so that it doesn't announce a
    // success over it.
    const auto* const failure = AccountManager::GetFriendErrorResponse();
    if (failure) NetworkUtils::ShowLoaderNetworkError(*failure, NetworkUtils::RESULT_DURATION);
    return failure;
}

void FriendsListComponent::OnCreated()
{
    buttonRow->buttonComp->OnClickedSignal.Add(*this, &FriendsListComponent::OnAddFriend);
    refresher = object.Above<PullToRefresh>();
    NetworkUtils::TellOfPulling(*refresher);
    refresher->OnReleased.Add(*this, [this] { OnRefreshList(); }).Forget();
    // Only a default: a test that the owner has set before this stays.
    if (!IsPicked) IsPicked = [](const Guid& person) { return GameManager::PreliminaryGameSettings().HavePlayer(person); };
}

void FriendsListComponent::OnEnabled()
{
    // The handlers only set flags, so several events before the next Update cost one load.
    // hasOtherFriends is set by this event alone, because the search popup needs no refresh when
    // just a status changes.
    heard.push_back(BackendEvents::OnRefreshFriends.Add(*this, [this](const auto&) { isStale = hasOtherFriends = true; }));
    heard.push_back(BackendEvents::OnPlayersStatusesUpdated.Add(*this, [this] { isStale = true; }));
    heard.push_back(BackendEvents::OnBackendConnectionChanged.Add(*this, [this](ConnectionChangeEvent) { isStale = true; }));
}

void FriendsListComponent::Update()
{
    if (!isStale || !IsOnline()) return;
    // A refill could put another person on the button under the finger, or destroy it. isStale
    // stays set, so the load follows in a later frame, once the press has ended.
    if (std::ranges::any_of(friendCategories, [](const auto& category) { return category->IsPressed(); })) return;
    LoadFriends("friendlist.reloading");
}

// ---- Where its people come from

Routine FriendsListComponent::Show()
{
    if (ListType == FriendsListType::None) co_return Log::Warning("FriendsList :: Show :: ListType : None");
    // Entries of another type must not stand there while the new ones load. With the same type the
    // old entries and the scroll position stay until fresh data replaces them.
    if (std::exchange(lastFriendsListType, ListType) != ListType) {
        Fill({});
        object.Above<ScrollingColumn>()->ScrollToTop();
    }
    refresher->SetEnabled(IsOnline());
    buttonRow->object.SetActive(IsOnline() && SystemManager::ShouldAllowFriendSearch());
    notice->Hide();
    // These lists come from the profiles on this device and need neither a fetch nor a loader.
    if (!IsOnline()) co_return Rebuild(FriendCategories::OfThisDevice(GameManager::GetHotseatProfilesState().players));
    // Read before the wait: a failed fetch is told only if there was a connection when the loading
    // began.
    const bool isConnected = QuennoriaBackendAdapter::Instance().IsConnected();
    co_await LoadFriends("friendlist.loading");
    if (isConnected) TellOfFailedFetch();
}

Routine FriendsListComponent::LoadFriends(std::string loaderKey)
{
    // Cleared before the fetch, not after it, so that news arriving during the wait sets it again
    // and leads to another load.
    isStale = false;
    const Task<AccountManager::Friends> fetching = AccountManager::GetFriends(false);
    // Friends that are known already give a finished task, and then an empty token keeps the
    // loader from flashing up. Otherwise the token holds the loader until the list is filled.
    const Token loader = fetching.IsDone() ? Token() : NetworkUtils::HoldLoader(loaderKey);
    const AccountManager::Friends friends = co_await fetching;
    ShowFriends(friends);
}

Routine FriendsListComponent::OnRefreshList()
{
    const Token pulled = NetworkUtils::HoldPulled(*refresher);
    Token loader = NetworkUtils::HoldLoader("friendlist.reloading", 0);
    QuennoriaBackendAdapter& backend = QuennoriaBackendAdapter::Instance();
    if (GameManager::IsNetworkEnabled()) co_await backend.EnsureAuthenticatedAsync();
    // Asked only after the attempt to sign in, so a connection that this attempt has made counts.
    const bool isConnected = backend.IsConnected();
    if (isConnected) co_await AccountManager::TryGetFriendsFromServer(true); // what it brings is heard like a push
    // Ended by hand, so that the loader is released before one of the results below takes the
    // banner.
    loader.End();
    // One of three results is told: no connection, the error of the fetch, which TellOfFailedFetch
    // shows itself, or that the list is up to date.
    if (!isConnected)
        NetworkUtils::ShowLoaderError(Localization::Get("friendlist.loaderror"), NetworkUtils::RESULT_DURATION);
    else if (!TellOfFailedFetch())
        NetworkUtils::ShowLoader(Localization::Get("friendlist.uptodate"), 0, NetworkUtils::RESULT_DURATION);
}

void FriendsListComponent::ShowFriends(const SmallMap<Guid, PlayerData>& friends)
{
    const bool picks = ListType == FriendsListType::FriendsPicker;
    Rebuild(picks ? FriendCategories::ToPickFrom(friends) : FriendCategories::OfFriends(friends));
    SearchFriendPopup* const search = PopupManager::GetCurrentPopup<SearchFriendPopup>();
    // The exchange stands first so that the flag is cleared even when no search popup is open;
    // otherwise an old change would refresh a popup opened later.
    if (std::exchange(hasOtherFriends, false) && search && !picks) search->Refresh(friends);
    // An empty list means two things: the friends are loaded and there are none, or they never
    // arrived, and then the notice offers another try.
    if (!friendCategories.empty())
        notice->Hide();
    else if (AccountManager::HasLoadedFriends())
        notice->ShowEmpty("friendlist.empty", "friendlist.empty.hint");
    else
        notice->ShowFailed(Localization::Get("friendlist.loaderror"), [this] { OnRefreshList(); });
}

// ---- Its entries

void FriendsListComponent::Rebuild(std::vector<FriendCategory> categories)
{
    ISelectableContainer& around = *object.Above<ISelectableContainer>();
    Control* const before = around.CurrentSelectable();
    // Has to be found before Fill, which gives the buttons to other people or destroys them.
    // Without a person, as when the button above the list is selected, nothing is moved
    // afterwards. The tests of person below also guard the use of before.
    const std::optional<PlayerData> person = PersonAt(before);
    // While a popup is open the focus may be due to return to this button later; then PopupManager
    // must learn of the new one as well.
    const bool hadFocus = person && before->HasFocus(), awaitedFocus = person && before == PopupManager::LastSelection();
    const bool hadCursor = person && QuennoriaInput::Omnicursor().IsCursorAffixedToChildOf(before->object);
    Fill(std::move(categories));
    if (person) {
        // Whoever has left the list passes the selection on to the first entry, or to the button
        // above if no category is left.
        Control* const now = ControlOf(*person) ? ControlOf(*person) : FirstSelectable();
        around.SetCurrentSelectable(now);
        if (hadFocus) UINavigationManager::Select(now);
        if (hadCursor && now) QuennoriaInput::Omnicursor().AffixToUIElement(now->object.Get<Box>());
        if (awaitedFocus) PopupManager::SetLastSelection(now);
    }
    OnRebuilt.Dispatch();
}

void FriendsListComponent::Fill(std::vector<FriendCategory> categories)
{
    // Works like the buttons within a category: from three categories to two, the last is
    // destroyed and the first two are filled again.
    for (; friendCategories.size() > categories.size(); friendCategories.pop_back()) friendCategories.back()->object.Destroy();
    while (friendCategories.size() < categories.size())
        friendCategories.emplace_back(friendsCategoryTemplate->Make(*container).Get<FriendsCategoryContainer>());
    for (size_t i = 0; i < categories.size(); ++i) {
        FriendCategory& category = categories[i];
        FriendsCategoryContainer& shown = *friendCategories[i];
        // Takes what follows the first dot, so "friendlist.empty" would give "empty". Without a
        // dot, npos + 1 wraps to 0 and the whole key is used. It must be read before SetData moves
        // the key away.
        shown.object.name = category.headerKey.substr(category.headerKey.find('.') + 1);
        // Flags and isPicked come before SetData, which dims the entries by them at once.
        shown.disableFlags = category.disableFlags;
        shown.isPicked = IsPicked;
        // picks is captured by value, because the categories are gone by the time somebody
        // presses.
        shown.selectCallback = [this, picks = category.picks](const PlayerData& entry) {
            picks ? OnPlayerPicked(entry) : OnShowplayerInfo(entry);
        };
        shown.SetData(std::move(category.entries), std::move(category.headerKey), category.isSorted);
    }
}

void FriendsListComponent::RefreshItems()
{
    for (const Ref<FriendsCategoryContainer>& category : friendCategories) category->RefreshItems();
}

// Returns a copy, so the person outlives the refill that replaces the entries. It relies on
// buttons and entries having the same order.
std::optional<PlayerData> FriendsListComponent::PersonAt(const Control* control) const
{
    for (const Ref<FriendsCategoryContainer>& category : friendCategories)
        for (int32_t i = 0; const PlayerData& entry : category->Data())
            if (category->GetButton(i++) == control) return entry;
    return {};
}

Control* FriendsListComponent::ControlOf(const PlayerData& person) const
{
    // Computer players are told apart by difficulty, since a picked one gets a new id; everybody
    // else is matched by id. If a person is in several categories, the first match wins.
    const auto isSame = [&](const PlayerData& entry) {
        if (entry.type != PlayerData::Type::Bot) return entry.profile.id == person.profile.id;
        return person.type == entry.type && person.botDifficulty == entry.botDifficulty;
    };
    for (const Ref<FriendsCategoryContainer>& category : friendCategories)
        if (const auto found = std::ranges::find_if(category->Data(), isSame); found != category->Data().end())
            return category->GetButton(static_cast<int32_t>(found - category->Data().begin()));
    return nullptr;
}

Control* FriendsListComponent::FirstSelectable() const
{
    if (!friendCategories.empty()) return friendCategories.front()->GetButton(0);
    return buttonRow->object.IsActive() ? buttonRow->GetMainSelectable() : nullptr;
}

// ---- What is pressed

void FriendsListComponent::OnShowplayerInfo(const PlayerData& player)
{
    FriendInfoPopup& popup = PopupManager::GetFriendInfoPopup(player);
    popup.Show(InputManager::GetInputPosition());
    // The press that opened the popup has held back the reload in Update, so the popup is brought
    // up to date by itself.
    if (isStale) popup.Refill(); // news have waited for this press to end
}

void FriendsListComponent::OnPlayerPicked(PlayerData player)
{
    // Each pick gets its own id, so the same computer player can be picked twice and count as two.
    // The parameter is a copy, and the entry in the list keeps its id.
    if (player.type == PlayerData::Type::Bot) player.profile.id = Guid::New();
    GameManager::GetAnalyticsManager().SendEvent("friends_add");
    Log::Verbose("friend.profile.id: {0}", player.profile.id);
    // Called through a copy, so that the callback may replace or clear PlayerPickedCallback while
    // it runs.
    if (const auto pick = PlayerPickedCallback) pick(player);
}

void FriendsListComponent::OnAddFriend()
{
    const bool byCode = SystemManager::ShouldUseFriendCodes();
    GameManager::GetAnalyticsManager().SendEvent(byCode ? "friends_code_add_popup_view" : "friends_add_popup_view");
    // Both popups are handled through their common base; the cast gives the two branches one type.
    SearchPopup& popup =
        byCode ? static_cast<SearchPopup&>(PopupManager::GetSearchFriendCodePopup()) : PopupManager::GetSearchFriendPopup();
    // Only a picker hands its callback on, so that somebody found by searching is picked just like
    // an entry of the list.
    if (ListType == FriendsListType::FriendsPicker) popup.PlayerPickedCallback = PlayerPickedCallback;
    popup.Show();
}
