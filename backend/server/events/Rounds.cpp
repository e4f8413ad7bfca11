/*
 * Plays a tournament out by knockout: it draws pairs, opens a lobby once both players of a pair
 * are known, and carries winners on until the final has one. Begin starts this, and afterwards
 * ChangePair brings news of a game into the cup and runs GoOn within the same change. A lobby
 * carries the ids of its cup and pair in GameContext, and by these the news finds its pair.
 * DoWhatIsDue settles lobbies whose StartTime has passed, so RenewMissedLobbies must come before
 * it when the server has been away.
 */
#include "backend/server/events/Rounds.h"

#include "backend/server/events/Tournaments.h"
#include "backend/server/lobbies/Lobbies.h"
#include "backend/server/lobbies/Setup.h"
#include "backend/server/matches/Matches.h"
#include "logic/model/bytes/VersionManager.h"

namespace Server::Rounds {

using Tournaments::Reasons;

// A limit other than LIVE makes the lobby persistent, and GiveTime and RenewMissedLobbies go by
// that flag. Glory gets a score limit of 10,000, other modes -1.
Lobby LobbyFor(const std::string& name, const ExternalGameSettings& external)
{
    constexpr int32_t SCORE_OF_GLORY = 10'000;
    const auto settings = TournamentGameSettingsViewModel::FromExternalSettings(external);
    const bool isLive = settings.TimeLimit == LIVE;
    return {.View = {.Name = name,
                     .MapPreset = settings.MapPreset,
                     .MapSize = settings.MapWidth,
                     .OpponentCount = 1,
                     .GameMode = settings.GameMode,
                     .DisabledTribes = settings.DisabledTribes,
                     .IsPersistent = !isLive,
                     .TimeLimit = isLive ? LIVE : Setup::MinutesOf(settings.TimeLimit),
                     .ScoreLimit = settings.GameMode == GameMode::Glory ? SCORE_OF_GLORY : -1,
                     .Participators = Participators(),
                     .Bots = std::vector<int32_t>()},
            .Version = VersionManager::GAME_VERSION};
}

// StartTime is the deadline for accepting: once it has passed, Settle starts the game or names a
// winner without one.
static void GiveTime(LobbyGameViewModel& lobby, DateTime now)
{
    lobby.StartTime = now + (lobby.IsPersistent ? TimeSpan::FromDays(1) : TimeSpan::FromMinutes(5));
}

static void OpenLobby(Call& call, const Cup& cup, Pair& pair)
{
    Lobby lobby = LobbyFor(cup.Entry.Name, cup.Entry.Settings);
    // The three ids must stay equal: ChangePair finds the pair by this one, and Cancel deletes the
    // lobby or match by it.
    pair.Game = lobby.View.ChallengermodeGameId = lobby.View.Id = Guid::New();
    lobby.View.GameContext = GameContext{cup.Id, pair.Game};
    lobby.View.DateCreated = call.now;
    GiveTime(lobby.View, call.now);
    Lobbies::Invite(call, call.store.lobbies.Add(std::move(lobby)), {*pair.Upper, *pair.Lower}, LobbyUpdatedReason::Created);
}

static void WalkOver(Cup& cup, size_t pair, const Guid& winner, Reasons& reasons)
{
    cup.Decide(pair, winner);
    reasons[winner] = TournamentUpdateReason::Walkover;
}

/// From the first round to the final, so that what is decided on the way is followed at once.
static void GoOn(Call& call, Cup& cup, Reasons& reasons)
{
    for (size_t at = cup.Pairs.size() - 1; at >= Cup::FINAL; --at) {
        Pair& pair = cup.Pairs[at];
        // Passing over pairs that are decided, have a game or lack a player lets GoOn run after
        // each change without opening a second lobby.
        if (pair.Winner || pair.Game || !pair.Upper || !pair.Lower) continue;
        const bool isUpperThere = call.store.accounts.Find(*pair.Upper), isLowerThere = call.store.accounts.Find(*pair.Lower);
        // An account may be gone by now. If neither is there, the upper one still goes on, so that
        // the pair does not stay undecided.
        if (isUpperThere && isLowerThere)
            OpenLobby(call, cup, pair);
        else
            WalkOver(cup, at, isLowerThere ? *pair.Lower : *pair.Upper, reasons);
    }
    if (!cup.Pairs[Cup::FINAL].Winner) return;
    cup.State = TournamentState::Completed;
    cup.Ended = call.now;
}

void Begin(Call& call, const Guid& tournament)
{
    Tournaments::Change(call, tournament, [&](Cup& cup, Reasons& reasons) {
        std::vector<Guid>& seeds = cup.Confirmed;
        if (seeds.size() < 2) return Cancel(call, cup);
        // Cut before sorting, so seats go by the order of confirming: with 8 slots and 10
        // confirmed, the last two drop out however high their Elo.
        seeds.resize(std::min<size_t>(seeds.size(), cup.Entry.Slots));
        // Highest Elo first, equals in the order they confirmed. This reorders cup.Confirmed
        // itself, and Settle relies on that order later.
        std::ranges::stable_sort(seeds, std::greater(), [&](const Guid& id) { return call.store.accounts.At(id).User.Elo; });
        cup.State = TournamentState::Running;
        cup.Started = call.now;
        cup.Draw();
        for (const Pair& pair : cup.Pairs)
            if (pair.Winner) reasons[*pair.Winner] = TournamentUpdateReason::Walkover;
        GoOn(call, cup, reasons);
    });
}

void Cancel(Call& call, Cup& cup)
{
    for (const Pair& pair : cup.Pairs) {
        if (!pair.Game || pair.Winner) continue;
        // HearOfStart sets HasBegun, and from then on the game is a match and no longer a lobby.
        if (pair.HasBegun)
            Matches::Delete(call, *pair.Game, GameDeleteReason::CmCanceledGame);
        else
            Lobbies::Delete(call, *pair.Game);
    }
    cup.State = TournamentState::Cancelled;
    cup.Ended = call.now;
}

// ---- What becomes of a pair's game

static void ChangePair(Call& call, const GameContext& context, const std::function<void(Cup&, size_t, Reasons&)>& change)
{
    Tournaments::Change(call, *context.ExternalTournamentId, [&](Cup& cup, Reasons& reasons) {
        // value() throws when no pair has this game.
        change(cup, cup.FindPair(*context.ExternalMatchId).value(), reasons);
        GoOn(call, cup, reasons);
    });
}

void HearOfStart(Call& call, const GameContext& context)
{
    ChangePair(call, context, [](Cup& cup, size_t pair, Reasons&) { cup.Pairs[pair].HasBegun = true; });
}

void HearOfEnd(Call& call, const GameContext& context, const Guid& winner)
{
    ChangePair(call, context, [&](Cup& cup, size_t pair, Reasons&) { cup.Decide(pair, winner); });
}

void Forfeit(Call& call, const GameContext& context, const Guid& loser)
{
    ChangePair(call, context,
               [&](Cup& cup, size_t pair, Reasons& reasons) { WalkOver(cup, pair, cup.Pairs[pair].OpponentOf(loser), reasons); });
}

static void Settle(Call& call, const Guid& id)
{
    if (!call.store.lobbies.Find(id)) return; // cancelled while its world was made
    // A copy, because the lobby is dissolved before its players are looked at.
    const Lobby lobby = call.store.lobbies.At(id);
    if (lobby.View.GetAcceptedPlayersCount() == 2) return void(Lobbies::Start(call, id));
    Lobbies::Dissolve(call, id);
    ChangePair(call, *lobby.View.GameContext, [&](Cup& cup, size_t pair, Reasons& reasons) {
        // Confirmed is in seed order, so the higher seed wins where both qualify. With seeds A and
        // B in the lobby: if B alone has accepted, B goes on; if neither has, A does.
        const Guid winner = *std::ranges::find_if(cup.Confirmed, [&](const Guid& seed) {
            const ParticipatorViewModel* const one = FindParticipator(lobby, seed);
            return lobby.View.GetAcceptedPlayersCount() > 0 ? HasAccepted(one) : one != nullptr;
        });
        WalkOver(cup, pair, winner, reasons);
        reasons[cup.Pairs[pair].OpponentOf(winner)] = TournamentUpdateReason::GotoGameTimeout;
    });
}

static std::vector<Guid> DueLobbies(Store& store, DateTime now)
{
    // Ids are gathered first, so that callers can change or remove lobbies without disturbing the
    // walk through the store.
    std::vector<Guid> due;
    for (const auto& [id, lobby] : store.lobbies.InMemory())
        if (lobby.View.GameContext && now >= *lobby.View.StartTime) due.push_back(id);
    return due;
}

void DoWhatIsDue(Service& service, Dispatcher& dispatcher, DateTime now)
{
    for (const Guid& id : DueLobbies(service.store, now)) dispatcher.DoChore(id, [id](Call& call) { Settle(call, id); });
}

void RenewMissedLobbies(Store& store, DateTime now)
{
    for (const Guid& id : DueLobbies(store, now)) {
        const Lobby& missed = store.lobbies.At(id);
        // A persistent lobby with both players accepted needs no more time; Settle will start it.
        const bool isComplete = missed.View.IsPersistent && missed.View.GetAcceptedPlayersCount() == 2;
        if (isComplete || missed.HasTimeAgain) continue;
        Lobby& lobby = store.lobbies.Change(id);
        // Must be worked out before GiveTime overwrites StartTime. A live lobby due at 12:00 gets
        // until 12:09 if the server is back at 12:04, but until 13:30, with both invited afresh,
        // if it is back at 12:30.
        const bool isLiveAndCutOff = !lobby.View.IsPersistent && now - *lobby.View.StartTime >= TimeSpan::FromMinutes(10);
        GiveTime(lobby.View, now);
        if (isLiveAndCutOff) { // it waits as a live match does, and who was there may not be back
            lobby.View.StartTime = now + TimeSpan::FromHours(1);
            for (ParticipatorViewModel& one : *lobby.View.Participators) one.InvitationState = PlayerInvitationState::Invited;
        }
        lobby.View.DateModified = now; // or it would wait for the time of a clock that was ahead
        // A persistent lobby is renewed once; a live one may be renewed after each absence.
        lobby.HasTimeAgain = lobby.View.IsPersistent;
    }
}

} // namespace Server::Rounds
