/*
 * Finds other players through the backend, by name or by friend code. The shared base enables the
 * search button through Qualifies as the text changes, and a press or a submit runs OnSearch,
 * which starts the derived LoadSearchResult unless a search is under way. That coroutine holds the
 * token of BeginSearch while it waits, ends it, and stops if the popup has closed meanwhile. A
 * name fills a list from which one is chosen, a code leads to one person directly; both end in
 * OnShowFriendPopup.
 */
#include "client/multiplayer/people/friends/SearchPopups.h"

#include "base/Log.h"
#include "client/multiplayer/people/friends/FriendInfoPopup.h"
#include "client/multiplayer/people/friends/FriendsCategoryContainer.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/lists/FriendUtils.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/text/StringUtils.h"
#include "logic/model/players/PlayerDataUtils.h"
#include "stage/canvas/controls/TextField.h"

#include <unicode/uchar.h>
#include <unicode/unistr.h>

// ---- What both do

void SearchPopup::Init()
{
    BasicPopup::Init();
    inputfield->OnChanged.Add(*this, &SearchPopup::OnInputChanged);
    // A submit does not ask whether the button is enabled, which is why each LoadSearchResult
    // tests the text again.
    inputfield->OnSubmitted.Add(*this, [this](const std::string&) { OnSearch(); }).Forget();
}

void SearchPopup::Show(Vec2 origin)
{
    if (IsShowing()) return;
    SetHeader(Localization::Get("friendlist.new.title"));
    SetDescription(Localization::Get(descriptionKey));
    // The search button has to stay the last one, since SearchButton() takes the back of the list.
    // It starts disabled and waits for a text that qualifies.
    SetButtonData(
        {{"buttons.back"}, {"friendlist.new.Search", PopupButtonData::States::Disabled, [this] { OnSearch(); }, -1, false}});
    BasicPopup::Show(origin);
    Select(inputfield.Get());
}

Control* SearchPopup::GetStandardDefault() { return inputfield.Get(); }

void SearchPopup::ResetPopup()
{
    BasicPopup::ResetPopup();
    PlayerPickedCallback = nullptr;
    inputfield->SetText({});
}

void SearchPopup::OnInputChanged(const std::string& text)
{
    // Outside a showing there may be no buttons, and SearchButton() takes the last one unchecked.
    if (!IsShowing()) return;
    SearchButton().SetButtonEnabled(Qualifies(text) && !isSearching);
    WireNavigation();
}

void SearchPopup::OnSearch()
{
    if (!isSearching) LoadSearchResult();
}

Token SearchPopup::BeginSearch()
{
    isSearching = true;
    SearchButton().SetButtonEnabled(false);
    // The end of the token undoes both lines above. The loader's own token lives in the capture,
    // so it is held for as long as this function object exists.
    return Token([this, loader = std::make_shared<Token>(NetworkUtils::HoldLoader())] {
        isSearching = false;
        if (IsShowing()) SearchButton().SetButtonEnabled(true);
    });
}

void SearchPopup::Select(Control* control)
{
    SetCurrentSelectable(control);
    WireNavigation();
    ReturnFocus();
}

void SearchPopup::OnShowFriendPopup(PlayerData found)
{
    // Bound to this showing by its number: if the popup has been closed and opened again before
    // the friend request is answered, the newer showing stays open.
    const auto close = [this, searchedIn = ShowingNumber()] {
        if (IsShowing(searchedIn)) Hide();
    };
    FriendInfoPopup& popup = PopupManager::GetFriendInfoPopup();
    popup.OnFriendActionComplete = [close](FriendActions action, bool success) {
        if (action == FriendActions::Add && success) close();
    };
    // The callback is copied, since the popup closes before the pick is reported and ResetPopup
    // clears the member.
    if (PlayerPickedCallback)
        popup.PlayerPickedCallback = [close, pick = PlayerPickedCallback](const PlayerData& player) { close(), pick(player); };
    // A search can find one's own account, which has to be marked before the data is handed over.
    if (found.profile.id == AccountManager::PlayerAccountId()) found.state = PlayerData::State::IsYou;
    popup.SetData(found);
    popup.Show();
    popup.Refill(); // results do not follow what happens after the search
}

// ---- By name

void SearchFriendPopup::Init()
{
    using Category = FriendsCategoryContainer;
    SearchPopup::Init();
    friendsCategory->disableFlags = Category::AlreadyFriend | Category::FriendRequestSent | Category::Unmigrated;
    friendsCategory->selectCallback = [this](const PlayerData& found) { OnShowFriendPopup(found); };
    ClearList();
}

void SearchFriendPopup::ResetPopup()
{
    SearchPopup::ResetPopup();
    ClearList();
}

bool SearchFriendPopup::Qualifies(const std::string& text) const { return StringUtils::CountLetters(text) >= MIN_LETTERS; }

Routine SearchFriendPopup::LoadSearchResult()
{
    // Old results go before the text is tested, so a submit with a single letter leaves an empty
    // list and sends no request.
    ClearList();
    if (!Qualifies(inputfield->Text())) co_return WireNavigation();
    Log::Verbose("Should search friend : {0}", inputfield->Text());
    const SearchUsersBindingModel request{.SearchString = inputfield->Text(), .AllowCrossPlay = true};
    Token searching = BeginSearch();
    const auto response = co_await QuennoriaBackendAdapter::Instance().SearchUsers(request);
    // Ended before the results are handled, so that the search button is enabled again by the time
    // it may be given the focus below.
    searching.End();
    if (!IsShowing()) co_return; // it is on its way out
    if (response.Success && response.Data && !response.Data->empty()) {
        Log::Verbose("result : {0}", response.Data->size());
        ShowResults(PlayerDataUtils::PlayerDataFromFriendViewModels(*response.Data));
        co_return Select(friendsCategory->GetButton(0));
    }
    // The note about no results is for an answer that succeeded and was empty. A failure gets an
    // error popup instead.
    noResultContainer->SetActive(response.Success);
    Select(SearchButton().button());
    if (!response.Success) PopupManager::ShowErrorPopup(Localization::GetErrorMessage(response));
}

void SearchFriendPopup::Refresh(const SmallMap<Guid, PlayerData>& friendDatas)
{
    std::vector<PlayerData> kept = friendsCategory->Data();
    // If nobody was taken out, the list and the focus stay untouched. If two of five results are
    // in the map, the other three are shown anew.
    if (std::erase_if(kept, [&](const PlayerData& found) { return friendDatas.Find(found.profile.id); }) == 0) return;
    ShowResults(std::move(kept));
    // The row that had the focus may be among those taken out.
    Select(GetCurrentSelectableOrFallback());
}

void SearchFriendPopup::ClearList()
{
    noResultContainer->SetActive(false);
    ShowResults({});
}

void SearchFriendPopup::ShowResults(std::vector<PlayerData> results)
{
    // Has to come before the next line, which moves the results away.
    friendsCategory->object.SetActive(!results.empty());
    friendsCategory->SetData(std::move(results), {}, true);
}

// ---- By code

std::string SearchFriendCodePopup::FilteredInputString(std::string_view typed)
{
    // Goes by code points, as a letter outside the basic plane takes two UTF-16 units; moveIndex32
    // steps over both. Typed "ab1cdefghijkl" becomes "abcde-fghij": the digit is skipped, and the
    // loop ends after ten letters.
    const auto text = icu::UnicodeString::fromUTF8(typed);
    icu::UnicodeString code;
    size_t letters = 0;
    for (int32_t at = 0; at < text.length() && letters < MAX_LETTERS; at = text.moveIndex32(at, 1)) {
        if (!u_isalpha(text.char32At(at))) continue;
        // The dash comes just before the sixth letter, so five letters stand without one and it
        // can be deleted backwards. A typed dash is no letter and is dropped above, hence it never
        // doubles.
        if (letters++ == MAX_LETTERS / 2) code += u'-';
        code += text.char32At(at);
    }
    std::string bytes;
    return code.toUTF8String(bytes);
}

bool SearchFriendCodePopup::Qualifies(const std::string& text) const
{
    return StringUtils::CountLetters(text) == FRIEND_CODE_INPUT_LENGTH;
}

void SearchFriendCodePopup::OnInputChanged(const std::string& text)
{
    // Shaping a shaped text changes nothing, so if SetText reports a change in its turn, that call
    // finds both equal and goes no further.
    if (const std::string shaped = FilteredInputString(text); shaped != text) inputfield->SetText(shaped);
    // Passes on what the field holds now, for the text that came in may be the unshaped one.
    SearchPopup::OnInputChanged(inputfield->Text());
}

Routine SearchFriendCodePopup::LoadSearchResult()
{
    if (!Qualifies(inputfield->Text())) co_return;
    Log::Verbose("Should search friend code: {0}", inputfield->Text());
    const SearchUsersBindingModel request{.SearchString = QuennoriaUserViewModel::FilteredFriendCode(inputfield->Text()),
                                          .AllowCrossPlay = true};
    Token searching = BeginSearch();
    const auto response = co_await QuennoriaBackendAdapter::Instance().SearchUserUsingFriendCode(request);
    searching.End();
    if (!IsShowing()) co_return;
    Select(SearchButton().button());
    if (!response.Success && response.ErrorCode != ErrorCode::UserNotFound) // whose own text speaks of a name
        PopupManager::ShowErrorPopup(Localization::GetErrorMessage(response));
    else if (!response.Data || !response.Data->User)
        PopupManager::ShowErrorPopup(Localization::Get("friendlist.new.error2.title"));
    else
        OnShowFriendPopup(PlayerDataUtils::GetPlayerData(*response.Data));
}
