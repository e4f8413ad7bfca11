/*
 * Shows one ladder season from the manager's cached data: its texts, a timeline that renews
 * itself, a button and the leading places. SetData fills it all and also sets ladderId and
 * hasJoined, which the button reads when it is pressed. A press then either joins, which may first
 * offer a pass, or looks for opponents and goes to the multiplayer screen. The requests run as
 * coroutines, and asking holds the current one so that a second press does nothing until it is
 * done.
 */
#include "client/competitive/ladder/LadderDetails.h"

#include "base/Clock.h"
#include "client/competitive/account/PassPopups.h"
#include "client/core/GameManager.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/menus/stats/rows/StatsRowController.h"
#include "client/online/lists/NewGames.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/screens/Visit.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/PlainName.h"
#include "client/ui/text/PlayerNames.h"
#include "client/ui/text/RichTextExtension.h"
#include "stage/core/Frame.h"
#include "stage/core/Template.h"

static constexpr int32_t NOT_PLACED = -1;

// ---- The time

void LadderDetailsTimeline::SetData(DateTime start, DateTime end)
{
    startDate = start;
    endDate = end;
    Updatetimer();
}

float LadderDetailsTimeline::Progress(DateTime start, DateTime end, DateTime now)
{
    // Also keeps the division below from a length of zero.
    if (end <= start) return 1;
    // Four days into a season of ten give 0.4. Before the start the quotient is negative and
    // becomes 0, after the end it becomes 1.
    return static_cast<float>(std::clamp((now - start).TotalSeconds() / (end - start).TotalSeconds(), 0.0, 1.0));
}

void LadderDetailsTimeline::Updatetimer()
{
    // Counts towards the start until that is reached, then towards the end. Once both are past,
    // now is no longer before next and the text says that it is over.
    const DateTime now = Clock::ServerNow(), next = now < startDate ? startDate : endDate;
    label->SetText(now < next ? Localization::Get(next == startDate ? "onlineview.ladder.begins" : "onlineview.ladder.ends",
                                                  LocalizationUtils::GetTimeString(next - now))
                              : Localization::Get("onlineview.ladder.ended"));
    slider->SetAmount(Progress(startDate, endDate, now));
    updateDelta = 0;
}

void LadderDetailsTimeline::Update()
{
    // Adds up unscaled frame time, so the text is renewed about once a second. Updatetimer sets
    // the sum back to 0, also when SetData calls it.
    if ((updateDelta += Frame::UnscaledStep()) >= UPDATE_INTERVAL) Updatetimer();
}

// ---- A place

void LadderPlacementRow::SetData(const LadderPlacementViewModel& placement)
{
    StatsRowView& row = *object.Get<StatsRowView>();
    const std::string name = PlainName(PlayerDataExtensions::NameOrNone(placement.DisplayName.value_or("")));
    // A place of 3 reads "3. name"; a player without a place gets a dash instead of the number.
    StatsRowController::LayoutLabelAndText(
        row, placement.Placement == NOT_PLACED ? Format(" - {0}", name) : Format("{0}. {1}", placement.Placement, name),
        LocalizationUtils::FormatNumber(static_cast<float>(placement.Score)), LadderManager::IsOwn(placement));
    row.SetLabelIsName(true);
    row.RunLayout();
}

Control* LadderPlacementRow::GetMainSelectable() { return object.Get<StatsRowView>()->stop->Get<Control>(); }

// ---- The season

void LadderDetails::OnCreated()
{
    playButton->OnClickedSignal.Add(*this, [this] {
        // hasJoined is read at the press, so the button follows the latest SetData.
        if (asking.IsDone()) asking = hasJoined ? OnPlayLadder() : OnJoinLadder();
    });
}

void LadderDetails::SetData(const LadderManager::CachedLadderData& season, bool isUpcoming)
{
    const LadderViewModel& ladder = season.ladderViewModel.value();
    ladderId = ladder.Id;
    hasJoined = season.hasLocalPlayerJoined;
    ladderName->SetText(PlainName(ladder.Name));
    ladderDescription->SetText(RichTextExtension::Plain(ladder.Description.value_or("")));
    ladderDescription->object.SetActive(!ladderDescription->text.empty());
    timeline->SetData(ladder.StartDate, ladder.EndDate);
    playButton->SetKey(hasJoined ? "onlineview.ladder.play" : "onlineview.ladder.join");
    // Who has joined can press it even in an upcoming season. Others need a season that has begun
    // and a last join date still ahead by the server's clock.
    playButton->SetButtonEnabled(hasJoined || (!isUpcoming && ladder.LastJoinDate > Clock::ServerNow()));

    // SetData may come again for the same view, so the old rows go before new ones are made.
    for (StatsRowView* const row : placementsHolder->Below<StatsRowView>()) row->object.Destroy();
    const LadderManager::Placements shown = ShownOf(season);
    placementHeader->SetActive(!shown.empty());
    for (const LadderPlacementViewModel& placement : shown)
        placementRowTemplate->Make(*placementsHolder).Get<LadderPlacementRow>()->SetData(placement);
}

LadderManager::Placements LadderDetails::ShownOf(const LadderManager::CachedLadderData& season)
{
    LadderManager::Placements shown = season.ladderPlacements;
    if (shown.empty()) return shown;
    // The cut comes before the unplaced are taken out, so fewer than five may be left, and no
    // lower place moves up.
    shown.resize(std::min(shown.size(), LADDER_PLACEMENTS_COUNT));
    std::erase_if(shown, [](const LadderPlacementViewModel& one) { return one.Placement == NOT_PLACED; });
    // A player in 12th place follows the first five as a sixth row. One who was among the five
    // without a place was erased above and comes back here, at the end. An empty ranking has
    // returned already and shows no own row.
    if (season.localPlayerPlacement && std::ranges::none_of(shown, &LadderManager::IsOwn))
        shown.push_back(*season.localPlayerPlacement);
    return shown;
}

Task<> LadderDetails::OnJoinLadder()
{
    LadderManager& ladders = GameManager::GetLadderManager();
    const bool hasPass = co_await ladders.IsAccountConnected();
    if (hasPass)
        co_await ladders.JoinLadder(ladderId);
    else if (!PopupManager::IsPopupShowing<ChallengermodeConnectPopup>())
        PopupManager::GetChallengermodeConnectPopup().Offer(
            [id = ladderId] { GameManager::GetLadderManager().ConnectAccount(id); });
}

Task<> LadderDetails::OnPlayLadder()
{
    // Taken before the wait, so that the end can tell whether the player is still here. Without it
    // a late answer would pull them to another screen.
    const Visit visit;
    Token loader = NetworkUtils::HoldLoader();
    const SubmitMatchmakingBindingModel wish = LadderManager::GetMatchSettingsPreset();
    const auto response = co_await NewGames::FindOpponents(*GameManager::Instance(), wish);
    // The loader ends before a refusal or a notification is shown.
    loader.End();
    if (Dialogs::ShowIfRefused(response)) co_return;
    if (response.Data && response.Data->IsWaitingForOpponents)
        NotificationManager::Notify(
            Localization::Get("wcontroller.matchmaking.waitingforplayers", PlainName(response.Data->GameName)));
    if (visit.IsStillGoingOn()) UIManager::OpenMultiplayerScreen();
}
