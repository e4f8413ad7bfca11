/*
 * Keeps the store in step with the announced programme and drives tournaments, their rounds and
 * queues. Open renews what fell due while the server was away and then makes the first
 * DoWhatIsDue, which reads the file before it follows the calendar. HearOfEnd passes the result of
 * a match on to the ladder or the bracket, and the remaining functions answer questions that the
 * event code shares.
 */
#include "backend/server/events/Events.h"

#include "backend/server/accounts/Accounts.h"
#include "backend/server/events/Ladder.h"
#include "backend/server/events/Queues.h"
#include "backend/server/events/Rounds.h"
#include "backend/server/events/Tournaments.h"

namespace Server::Events {

static void FollowFile(Service& service, Dispatcher& dispatcher)
{
    static const Guid SUBJECT = Guid::New();
    service.eventsFile.ReadIfChanged([&](const std::string& text) { service.newProgramme = Programme::Read(text); });
    // A programme that was read stays here until the chore's Afterwards callback resets it. Until
    // then each call hands the chore over again, even if the file has not changed.
    if (!service.newProgramme) return;
    dispatcher.DoChore(SUBJECT, [](Call& call) {
        const Programme& programme = *call.service.newProgramme;
        if (call.store.programme.Find(Programme::ONLY_KEY))
            call.store.programme.Change(Programme::ONLY_KEY) = programme;
        else
            call.store.programme.Add(programme);
        Queues::Announce(call, programme.Queues);
        Tournaments::Announce(call, programme.Tournaments);
        call.Afterwards([&call] { call.service.newProgramme.reset(); });
    });
}

void Open(Service& service, Dispatcher& dispatcher, DateTime now)
{
    // The renewals are committed before anything is judged to be due. The other way round,
    // deadlines that passed during the absence would count against the players.
    Tournaments::RenewMissedCheckins(service.store, now);
    Rounds::RenewMissedLobbies(service.store, now);
    Queues::RenewOffers(service.store, now);
    service.store.Commit();
    // Without an events option an empty programme goes through the same chore, and so replaces one
    // that an earlier run left in the store.
    if (service.options.events.empty()) service.newProgramme.emplace();
    DoWhatIsDue(service, dispatcher, now);
}

void DoWhatIsDue(Service& service, Dispatcher& dispatcher, DateTime now)
{
    FollowFile(service, dispatcher);
    Tournaments::DoWhatIsDue(service, dispatcher, now);
    Rounds::DoWhatIsDue(service, dispatcher, now);
    Queues::DoWhatIsDue(service, dispatcher, now);
}

void HearOfEnd(Call& call, const Match& match)
{
    // Matches outside the events leave here, before their result is read.
    if (!match.View.GameContext && !match.Season) return;
    const Guid winner = match.View.Result->PlayerRankings->at(0).QuennoriaUserId.value();
    if (match.Season)
        Ladder::Count(call, match, winner);
    else
        Rounds::HearOfEnd(call, *match.View.GameContext, winner);
}

void Forget(Call& call)
{
    Queues::Forget(call);
    Tournaments::Forget(call);
    call.store.database.Run("DELETE FROM pass_codes WHERE account = ?", {call.caller.ToString()});
}

const Programme& Announced(Store& store)
{
    // Stands in until a programme is stored, so callers need no null check.
    static const Programme NOTHING;
    const Programme* const programme = store.programme.Find(Programme::ONLY_KEY);
    return programme ? *programme : NOTHING;
}

bool Admits(const ExternalGameSettings& settings, Platform platform)
{
    if (PlatformExtensions::IsMobile(platform)) return settings.AllowMobilePlayers;
    // A platform that is neither mobile nor a computer is let in whatever the settings say.
    return settings.AllowSteamPlayers || !PlatformExtensions::IsComputer(platform);
}

bool AdmitsCaller(Call& call, const ExternalGameSettings& settings)
{
    return Admits(settings, Accounts::Require(call, call.caller).User.GameVersions->at(0).Platform);
}

void RefuseUnknown() { Refuse(ErrorCode::CmUnknown, "This server has no such event."); }

void DemandMoment(bool isRight, const char* sentence)
{
    if (!isRight) Refuse(ErrorCode::CmStateProhibitsOperation, sentence);
}

} // namespace Server::Events
