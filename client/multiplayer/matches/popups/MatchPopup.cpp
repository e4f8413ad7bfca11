/*
 * Fills and empties what the popups of a match and of a lobby have in common: the sign and name at
 * the head, the buttons, and the seats in the grid. Init has to come first, as the other methods
 * use the parts it finds without a check. Seats are appended to playerButtons, which Refill and
 * ResetPopup empty again. The token from Refill has to outlive the adding of new seats, because
 * its end looks for the one to focus by name.
 */
#include "client/multiplayer/matches/popups/MatchPopup.h"

#include "client/assets/SpriteData.h"
#include "client/competitive/account/ServerPages.h"
#include "client/core/GameManager.h"
#include "client/menus/stats/infobuttons/MatchInfoButtons.h"
#include "client/platform/NativeHelpers.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/ui/buttons/PlayerButton.h"
#include "client/ui/screens/UINavigationManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/PlainName.h"
#include "client/ui/text/TextLocalizer.h"
#include "stage/core/Template.h"

void MatchPopup::Init()
{
    BasicPopup::Init();
    AutoCapitalizeHeader = false;
    facts = content->object.Find("Facts");
    grid = content->object.Find("Seats");
    FindPart(headerIcon, "List/Content/Head/Sign");
    FindPart(mapSizeButton, "List/Content/Facts/MapSize");
    FindPart(gameModeButton, "List/Content/Facts/GameMode");
    FindPart(timerInfoButton, "List/Content/Facts/Timer");
    FindPart(moreInfoButton, "List/Content/Facts/More");
    headerIcon->object.SetParent(headerIcon->object.Parent(), Keep::Local, 0);
    // The address is read at the click and not here, so each ShowName changes what the sign opens.
    headerIcon->OnClickedSignal.Add(*this, [this] { NativeHelpers::OpenURL(headerIconAddress); });
    iconSpriteHandle.SetCompletion([this](SpriteHandle& handle) { headerIcon->object.Get<Image>()->SetSprite(handle.sprite); });
}

void MatchPopup::Show(Vec2 origin)
{
    // A call while it is already open ends here, so that one opening counts as one view.
    if (IsShowing()) return;
    BasicPopup::Show(origin);
    GameManager::GetAnalyticsManager().SendEvent(GetEventNames().view);
}

void MatchPopup::CountClick(const char* option) const
{
    GameManager::GetAnalyticsManager().SendEvent(GetEventNames().click, {{"option", option}});
}

PopupButtonData MatchPopup::BackButton()
{
    PopupButtonData back = PopupButtonData::Back();
    back.simpleCallback = [this] { CountClick("back"); };
    return back;
}

PopupButtonData MatchPopup::OkButton()
{
    // Counted as "back" too, so the statistics do not tell the two buttons apart.
    return {"buttons.ok", PopupButtonData::States::Selected, [this] { CountClick("back"); }};
}

void MatchPopup::ResetPopup()
{
    BasicPopup::ResetPopup();
    ClearPlayerButtons();
}

void MatchPopup::OnDisabled()
{
    BasicPopup::OnDisabled();
    heard.clear();
}

// ---- Its head

std::string MatchPopup::MatchPageOf(const std::optional<Guid>& externalMatchId)
{
    return externalMatchId ? ServerPages::OfMatch(*externalMatchId) : "";
}

void MatchPopup::ShowName(std::string_view name, bool isLive, bool isOfTournament, const std::optional<Guid>& externalMatchId)
{
    SetHeader(PlainName(name));
    // ShowNoData hides both, and the same popup may be filled with a readable match afterwards.
    facts->SetActive(true);
    grid->SetActive(true);
    // The address stays empty for a live match outside a tournament, and for a tournament match
    // without an external id. The sign is then shown but disabled. If a match is both live and of
    // a tournament, the tournament's sign wins.
    headerIconAddress = isOfTournament ? MatchPageOf(externalMatchId) : "";
    headerIcon->SetActive(isLive || isOfTournament);
    headerIcon->SetButtonEnabled(!headerIconAddress.empty());
    if (isLive || isOfTournament)
        iconSpriteHandle.Request(SpriteData::GetUISpriteAddress(isOfTournament ? "externalIcons_cm" : "live-icon"));
}

void MatchPopup::ShowNoData()
{
    SetHeader(Localization::Get("gameinfo.nodata.title"));
    SetDescription(Localization::Get("gameinfo.nodata"));
    for (Object* const part : {&headerIcon->object, facts.Get(), grid.Get()}) part->SetActive(false);
    // What cannot be read offers no leaving or deleting, only the way back.
    SetLeaveButton({}, {});
    SetButtonData({OkButton()});
}

// A key needs an action with it: the action is called without a check, and an empty std::function
// throws when called.
void MatchPopup::SetLeaveButton(const std::string& key, std::function<void()> action)
{
    if (key.empty()) return SetTopButtonData({});
    SetTopButtonData(PopupButtonData(
        key, PopupButtonData::States::None, [action](int, const Pointer*) { action(); }, -1, false));
}

void MatchPopup::SetButtonData(std::vector<PopupButtonData> buttons)
{
    // Only text and state are compared, in order and number. A new callback under the same text
    // and state is dropped, so callbacks should look up what they need when pressed instead of
    // holding values from the time of the call.
    const auto isSame = [](const PopupButtonData& a, const PopupButtonData& b) { return a.text == b.text && a.state == b.state; };
    std::ranges::equal(buttons, buttonData(), isSame) ? RefreshButtonState() : BasicPopup::SetButtonData(std::move(buttons));
}

// ---- Its seats

void MatchPopup::ClearPlayerButtons()
{
    // The list is emptied before the first seat is destroyed, so Seats() does not show half of a
    // grid that is going. A seat that is gone already is skipped.
    for (const Ref<PlayerButton>& seat : std::exchange(playerButtons, {}))
        if (seat) seat->object.Destroy();
}

Token MatchPopup::Refill()
{
    // Taken before the seats go, since the focused control may be one of them.
    const std::string focused = CurrentSelectable() ? CurrentSelectable()->object.name : "";
    ClearPlayerButtons();
    return Token([this, focused] {
        // A closed popup must not take the focus, and a selection that outlived the refill, such
        // as a button below the grid, is left alone.
        if (!IsShowing() || UINavigationManager::IsValidSelectable(CurrentSelectable())) return;
        for (Control* const control : object.Below<Control>())
            if (control->object.name == focused) SetCurrentSelectable(control);
        ReturnFocus();
    });
}

PlayerButton& MatchPopup::MakeSeat(std::string_view from, std::function<void()> onClicked)
{
    PlayerButton& seat = *Template::Get(from).Make(*grid).Get<PlayerButton>();
    // Numbered by place, from one: after two seats comes "Seat3". Refill finds the focus again by
    // this name, so the same place has to get the same name each time.
    seat.object.name = Format("Seat{0}", playerButtons.size() + 1);
    // Has to be asked before the next line moves onClicked away.
    seat.SetButtonEnabled(static_cast<bool>(onClicked));
    seat.OnClickedSignal.Add(*this, std::move(onClicked));
    playerButtons.emplace_back(seat);
    return seat;
}

PlayerButton& MatchPopup::AddSeat(const PlayerData& player, std::function<void()> onClicked, bool isDead, bool isBot)
{
    PlayerButton& seat = MakeSeat("matches/popups/Seat", std::move(onClicked));
    seat.SetFriendData(player, isDead, isBot);
    return seat;
}

PlayerButton& MatchPopup::AddEmptySeat(const std::string& key, std::function<void()> onClicked, std::string_view from)
{
    PlayerButton& seat = MakeSeat(from, std::move(onClicked));
    seat.label->SetKey(key);
    return seat;
}
