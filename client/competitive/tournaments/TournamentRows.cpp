/*
 * Draws the list rows of tournaments and queues, whose texts and counters follow the server's
 * clock. SetData stores a shared record and draws it; after that Update calls RefreshRow at
 * intervals to draw the same record again. An edit made to the record in place therefore shows by
 * itself, while a new record put in its place has to come through SetData. Each kind of row has an
 * InfoLineOf that chooses its line of text by state and time.
 */
#include "client/competitive/tournaments/TournamentRows.h"

#include "base/Clock.h"
#include "client/competitive/tournaments/Standing.h"
#include "client/competitive/tournaments/TournamentInfoPopup.h"
#include "client/competitive/tournaments/TournamentMatchmakingInfoPopup.h"
#include "client/core/GameManager.h"
#include "client/platform/NativeHelpers.h"
#include "client/ui/kit/Clickable.h"
#include "client/ui/kit/ColorUtil.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/PlainName.h"
#include "stage/core/Frame.h"

void EventRow::OnCreated()
{
    MatchRow::OnCreated();
    // The counter stands beside the sheet, so it gets a click signal of its own that ends in the
    // same handler.
    Signal& pressed = RectTransformClickSignalFactory::GetOrCreateClickableSignal(*joined->object.Get<Box>());
    pressed.Add(*this, [this] { OnButtonClicked(); });
}

void EventRow::SetTournamentIcon(const Sprite* logo)
{
    icon->object.SetActive(true);
    // The event's own logo wins; without one, IsOfficial chooses between the two built-in sprites.
    icon->SetSprite(logo ? SpriteRef(logo) : IsOfficial() ? officialTournamentSprite : basicTournamentSprite);
}

void EventRow::ShowCounter(std::string value, bool countsConfirmed, bool isGreen)
{
    joined->SetValue(std::move(value));
    joined->SetLabel(
        Localization::Get(countsConfirmed ? "onlineview.tournament.info.confirmed" : "onlineview.tournament.info.joined"));
    joined->SetBackgroundColor(Color::Named(isGreen ? "DimGreen" : "Dusk"));
}

void EventRow::Update()
{
    // Counts unscaled time, so the texts keep moving when the game's time is slowed or stopped.
    // The timer goes back to zero instead of keeping the rest: a frame of 3.5 seconds brings one
    // refresh, not three.
    if ((updateTimer += Frame::UnscaledStep()) < TIME_UPDATE_INTERVAL) return;
    updateTimer = 0;
    RefreshRow();
}

// ---- A tournament

static std::string InfoLineOf(const TournamentViewModel& tournament, DateTime now)
{
    using enum TournamentState;
    // The state goes before the clock: a tournament that is called off, under way or over never
    // shows its date, even if its start still lies ahead.
    if (IsCalledOff(tournament.State)) return Localization::Get("onlineview.tournament.state.cancelled");
    if (tournament.State == Starting || tournament.State == Running)
        return Localization::Get("onlineview.tournament.state.ongoing");
    if (tournament.State == Concluded || tournament.State == Completed)
        return Localization::Get("onlineview.tournament.state.ended");
    if (!tournament.ScheduledStartTime) return "";
    const DateTime start = *tournament.ScheduledStartTime;
    const std::string date = LocalizationUtils::GetDateString(start);
    // A player who has confirmed sees that in green where the countdown would be.
    if (StandingIn(tournament).HasConfirmed)
        return Format("{0}\n<color=#{2}>{1}</color>", date, Localization::Get("onlineview.tournament.info.confirmed"),
                      ColorUtil::ColorToHex(ColorConstants::green));
    // The start can pass before the state changes; then the date stands alone, without a
    // countdown.
    return start > now ? Format("{0}\n{1}", date, LocalizationUtils::GetCountdownString(start)) : date;
}

void TournamentInfoRow::SetData(SharedTournament tournament)
{
    tournamentViewModel = std::move(tournament);
    RefreshRow();
}

void TournamentInfoRow::RefreshRow()
{
    const bool isPublished = tournamentViewModel && tournamentViewModel->State == TournamentState::Published;
    joined->object.SetActive(isPublished);
    officialBadge->SetActive(IsOfficial());
    // Has to return here, since everything below reads the record. The counter and the badge are
    // already hidden by then, as both tests above fail for null.
    if (!tournamentViewModel) return SetTexts(Localization::Get("gameinfo.nodata.title"), Localization::Get("gameinfo.nodata"));

    const TournamentViewModel& tournament = *tournamentViewModel;
    const DateTime now = Clock::ServerNow();
    // Without a ReadyTime, now is compared with itself, so the tournament counts as ready. With
    // one at 18:00, the row shows those registered, say 9, at 17:59, and those confirmed of all
    // slots, say 5/16, from 18:00 on.
    const bool isReady = now >= tournament.ReadyTime.value_or(now);
    const auto confirmed =
        tournament.Members ? std::ranges::count(*tournament.Members, true, &TournamentMemberViewModel::IsConfirmed) : 0;
    ShowCounter(isReady ? Format("{0}/{1}", confirmed, tournament.TotalSlots) : Format("{0}", tournament.NumberRegistered),
                isReady, isReady);
    const TournamentPersonalViewModel own = StandingIn(tournament);
    // The first match wins, so a cancelled tournament never asks for anything. YourTurn needs all
    // three: signed up, not yet confirmed, and the ready time reached.
    SetLook(tournament.State == TournamentState::Cancelled    ? Look::Waiting
            : own.PariticipationComplete                      ? Look::Ended
            : own.HasSignedUp && !own.HasConfirmed && isReady ? Look::YourTurn
                                                              : Look::Waiting);
    SetTexts(PlainName(tournament.Name), InfoLineOf(tournament, now));
}

void TournamentInfoRow::Open() { TournamentInfoPopup::Open(tournamentViewModel); }

void TournamentInfoRow::GetChallengermodeApp() const
{
    if (tournamentViewModel) NativeHelpers::OpenURL(tournamentViewModel->OverviewUrl.value_or(""));
}

// ---- A queue

static std::string InfoLineOf(const TournamentMatchmakingQueueViewModel& queue, DateTime now)
{
    using enum TournamentMatchmakingOfferState;
    const auto withTime = [](const std::string& text, TimeSpan span) {
        // Held at zero, so a deadline that has passed while the record still says Open does not
        // show a negative time.
        return Format("{0} ({1})", text, LocalizationUtils::GetShortTimeString(std::max(span, TimeSpan())));
    };
    // Queueing goes before any offer, and its time counts up: since 12:00:00, it is 90 seconds at
    // 12:01:30. Offers count down: with a deadline of 12:02:00, 30 seconds are left at that
    // moment.
    if (const std::optional<DateTime> since = QueueingSince(queue))
        return withTime(Localization::Get("onlineview.tournament.matchmaking.state.queing"), now - *since);
    // A default offer stands in when there is none, so the tests below need no null check.
    const TournamentMatchmakingOffer offer = OfferOf(queue) ? *OfferOf(queue) : TournamentMatchmakingOffer();
    if (offer.State == Open)
        return withTime(Localization::Get("onlineview.tournament.matchmaking.state.ready"), offer.Deadline - now);
    if (offer.State == HasAccepted)
        return withTime(
            Localization::Get("onlineview.tournament.matchmaking.state.waiting", offer.NumberAccepted, offer.TotalSlots),
            offer.Deadline - now);
    return Localization::Get(offer.State == Playing ? "onlineview.tournament.matchmaking.state.running"
                                                    : "onlineview.tournament.matchmaking.info.row");
}

void TournamentMatchmakingInfoRow::SetData(SharedQueue queue)
{
    matchmakingTournamentViewModel = std::move(queue);
    RefreshRow();
}

void TournamentMatchmakingInfoRow::RefreshRow()
{
    // Null leaves the row as it was, unlike a tournament's row, which then says that there is no
    // data.
    if (!matchmakingTournamentViewModel) return;
    const TournamentMatchmakingQueueViewModel& queue = *matchmakingTournamentViewModel;
    // An offer is passed over while the player queues, as in InfoLineOf; otherwise the counter
    // would show acceptances beside a text about waiting. With 6 of 8 accepted it reads 6/8, and
    // it is green once the player is among them.
    const TournamentMatchmakingOffer* const offer = QueueingSince(queue) ? nullptr : OfferOf(queue);
    officialBadge->SetActive(true);
    if (offer)
        ShowCounter(Format("{0}/{1}", offer->NumberAccepted, offer->TotalSlots), true,
                    offer->State == TournamentMatchmakingOfferState::HasAccepted);
    else
        ShowCounter(Format("{0}/{1}", queue.WaitingCount, queue.TournamentSlots), false, false);
    // Only an offer still to be answered is the player's turn; after accepting, the row goes back
    // to Waiting.
    SetLook(offer && offer->State == TournamentMatchmakingOfferState::Open ? Look::YourTurn : Look::Waiting);
    SetTexts(PlainName(queue.Name), InfoLineOf(queue, Clock::ServerNow()));
}

// Opens the tournament itself only when the offer has one and is Playing; in all other cases the
// queue's popup opens. The order of the tests matters, as OfferOf is dereferenced only once
// TournamentOf has given an id. Nothing of the row is read after the wait, so it need not outlive
// it.
Task<> TournamentMatchmakingInfoRow::ShowTournamentInfo()
{
    const SharedQueue queue = matchmakingTournamentViewModel;
    if (!queue || !TournamentOf(*queue) || OfferOf(*queue)->State != TournamentMatchmakingOfferState::Playing)
        co_return TournamentMatchmakingInfoPopup::Open(queue);
    const SharedTournament tournament = co_await GameManager::GetTournamentManager().GetTournament(*TournamentOf(*queue), false);
    TournamentInfoPopup::Open(tournament);
}
