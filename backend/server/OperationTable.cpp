/*
 * Holds the table that leads from the name of a hub operation, or the verb and path of an HTTP
 * one, to everything needed to run it. The constructor of Rows lists each check with its handler
 * and the operations they serve, and AddOne turns each into an Operation with flags and a prepare
 * function. Prepare reads the request into a Job; its run function, which the Dispatcher calls
 * later, does the check, then the handler, and writes the result as JSON. Much is decided from the
 * types at compile time, so a new row seldom needs more than a line.
 */
#include "backend/server/OperationTable.h"

#include "backend/server/Access.h"
#include "backend/server/accounts/Accounts.h"
#include "backend/server/accounts/Friends.h"
#include "backend/server/accounts/Presence.h"
#include "backend/server/accounts/SignIn.h"
#include "backend/server/events/Ladder.h"
#include "backend/server/events/Passes.h"
#include "backend/server/events/Queues.h"
#include "backend/server/events/Tournaments.h"
#include "backend/server/lobbies/Gatherings.h"
#include "backend/server/lobbies/Lobbies.h"
#include "backend/server/lobbies/Matchmaking.h"
#include "backend/server/matches/Matches.h"
#include "backend/server/matches/Moves.h"
#include "backend/server/scores/Scores.h"
#include "backend/server/weekly/Attempts.h"
#include "backend/server/weekly/Standings.h"

namespace Server {
namespace {

// This function and the next two do nothing when called. AddOne tells them apart by their
// addresses to decide about the token, so they must stay separate functions.
void Anybody(Call&) {}
void AnybodyKnownOrNot(Call&) {} // a valid token says who it is
void SignedIn(Call&) {}

// For operations that are accepted and answered with success, but change nothing.
void KeepNothing(Call&) {}
// The Dispatcher answers a CallError without an envelope, which makes it an error of the hub
// instead of a refusal.
void EndWithError(Call&) { throw CallError(); }

// Stands in where an operation declares void as its argument, since there can be no variable of
// type void.
struct NoArgument {};

/// The match, lobby or event that a request is about.
template<class A> Guid SubjectOf(const A& argument)
{
    // The first match wins, so a request with both a GameId and an Id is about the GameId. A field
    // that cannot become a Guid is passed over. Requests with none of these get an empty Guid and
    // so share one subject in the Dispatcher.
    if constexpr (std::is_same_v<A, Guid>)
        return argument;
    else if constexpr (requires { Guid(argument.GameId); })
        return argument.GameId;
    else if constexpr (requires { Guid(argument.LobbyId); })
        return argument.LobbyId;
    else if constexpr (requires { Guid(argument.TournamentId); })
        return argument.TournamentId;
    else if constexpr (requires { Guid(argument.QueueId); })
        return argument.QueueId;
    else if constexpr (requires { Guid(argument.Id); })
        return argument.Id;
    else
        return {};
}

/// Checks and handlers take the request, only its subject, or neither.
template<class F, class A> auto Invoke(F function, Call& call, const A& argument)
{
    // The whole request is tried first, then its subject. A function with any other second
    // parameter ends in the last branch and does not compile, so a wrong pairing in a row shows up
    // at build time.
    if constexpr (std::is_invocable_v<F, Call&, const A&>)
        return function(call, argument);
    else if constexpr (std::is_invocable_v<F, Call&, const Guid&>)
        return function(call, SubjectOf(argument));
    else
        return function(call);
}

// Filled once by its constructor and only read after that, so pointers to its operations stay
// valid.
class Rows {
public:
    Rows();

    std::map<std::string, Operation, std::less<>> operations; // by Key

    static std::string Key(HttpVerb verb, std::string_view path)
    {
        // The space keeps the two kinds of key apart: a path "/x" read with Get becomes "GET /x",
        // while hub operations are stored under their bare name. Any verb but Get counts as POST.
        return (verb == HttpVerb::Get ? "GET " : "POST ") + std::string(path);
    }

private:
    // Twins are operations that share check and handler, such as the hub and HTTP forms of the
    // same request. Each gets an entry of its own.
    template<class Check, class Handler, class... O> void Add(Check check, Handler handler, const O&... twins)
    {
        (AddOne(check, handler, twins), ...);
    }

    template<class Check, class Handler, class O> void AddOne(Check check, Handler handler, const O& row)
    {
        using Argument = std::conditional_t<std::is_void_v<typename O::Argument>, NoArgument, typename O::Argument>;
        // An upload is recognised by this field of its argument, so a new request type that has it
        // is treated as one without further mention.
        constexpr bool IS_UPLOAD = requires(Argument upload) { upload.CurrentGameStateData; };
        std::string key(row.name);
        // Rows with a path are HTTP operations and are found by verb and path only, not by name.
        // Their paths are declared without the leading slash.
        if constexpr (requires { row.path; }) key = Key(row.verb, "/" + std::string(row.path));
        // A key that is listed twice does not fail: the later row replaces the check and handler
        // of the earlier one.
        Operation& operation = operations[key];
        // Only checks that take nothing but the call can be compared with these addresses; the
        // others keep the defaults of Operation. Anybody gives false for both flags,
        // AnybodyKnownOrNot reads a token without needing it, and SignedIn gives true for both.
        // HasPass has the same type and comes out like SignedIn.
        if constexpr (std::is_same_v<Check, decltype(&Anybody)>) {
            operation.readsToken = check != &Anybody;
            operation.needsToken = operation.readsToken && check != &AnybodyKnownOrNot;
        }
        operation.isUpload = IS_UPLOAD;
        // Recognised by the result type alone, whichever handler is behind it.
        operation.givesAllMatches = std::is_same_v<typename O::Result, ServerResponseList<GameViewModel>>;
        operation.hasArgument = !std::is_same_v<Argument, NoArgument>;
        // Copies check and handler, as it is called long after the constructor has returned. Where
        // hasArgument is set, json must not be null.
        operation.prepare = [=](Job& job, [[maybe_unused]] const ParsedJson* json) {
            Argument argument{};
            if constexpr (!std::is_same_v<Argument, NoArgument>) argument = json->Read<Argument>();
            job.subject = IS_UPLOAD ? job.call.caller : SubjectOf(argument); // so an account has one upload replayed at a time
            job.isUpload = IS_UPLOAD;
            // Owns its copy of the request, because the job may wait and, after a postponement,
            // run a second time. The copy is const in here, so both runs start from the same
            // input. The names are copied now, so they must be set in the job before prepare is
            // called.
            job.run = [=, argument = std::move(argument), names = job.names](Call& call) {
                if (!call.caller.IsEmpty()) Accounts::Require(call, call.caller); // it may have gone while the call waited
                // Part of each run and not of prepare: the match or lobby may have changed while
                // the job waited, and the check must hold for the state that the handler works on.
                Invoke(check, call, argument);
                // A handler without a result only reports success: true where the operation
                // declares a boolean answer, otherwise an empty response. A failure never gets
                // here, as it leaves by exception.
                if constexpr (std::is_void_v<decltype(Invoke(handler, call, argument))>) {
                    Invoke(handler, call, argument);
                    if constexpr (std::is_same_v<typename O::Result, ServerResponse<BoolResponseViewModel>>)
                        return ToJson(typename O::Result({.Result = true}), names);
                    else
                        return ToJson(ServerResponse<ResponseViewModel>(ResponseViewModel()), names);
                } else
                    return ToJson(typename O::Result(Invoke(handler, call, argument)), names);
            };
        };
    }
};

// Who may, what is done, and the operations that do it.
Rows::Rows()
{
    using namespace Access;
    namespace O = Operations;

    // These must work before there is an account to speak of, so no token is read for them.
    Add(Anybody, SignIn::WithTicket, O::LoginSteam);
    Add(Anybody, SignIn::AsFake, O::LoginFake);
    Add(Anybody, SignIn::WithGooglePlay, O::LoginGooglePlay);
    Add(Anybody, SignIn::WithNintendo, O::LoginNintendoServiceAccount);
    Add(Anybody, SignIn::WithTesla, O::LoginTesla);
    Add(Anybody, SignIn::WithGameCenter, O::LoginIos);
    Add(Anybody, SignIn::WithGameCenterV2, O::LoginIosV2);
    Add(Anybody, Scores::GetVersioning, O::GetVersioning);
    Add(Anybody, Scores::GetNews, O::GetNews);
    Add(Anybody, Scores::GetHighscores, O::GetHighscoresHttp);

    Add(SignedIn, SignIn::WhoAmI, O::WhoAmI);
    Add(SignedIn, SignIn::Logout, O::Logout);
    Add(SignedIn, SignIn::RemoveSelf, O::DebugRemoveSelf);
    Add(SignedIn, EndWithError, O::DebugThrowException);
    Add(SignedIn, KeepNothing, O::SetFCMToken, O::SetNotificationToken, O::TrackFinishedGame);
    Add(SignedIn, Accounts::RequestNotifications, O::RequestSteamNotifications);
    Add(SignedIn, Accounts::UpdateAvatar, O::UpdateAvatar);
    Add(SignedIn, Accounts::AllowFriendRequests, O::UpdateAllowsFriendRequestsHttp);
    Add(SignedIn, Accounts::GetUsers, O::GetUserViewModelsByIds);
    Add(SignedIn, Scores::GetStartScreen, O::GetStartViewModel);

    Add(SignedIn, Friends::SearchByName, O::SearchUsers);
    Add(SignedIn, Friends::SearchByCode, O::SearchUserUsingFriendCode);
    Add(SignedIn, Friends::List, O::GetFriends);
    Add(SignedIn, Presence::GetFriendsStatuses, O::GetFriendsStatuses);
    Add(SignedIn, Friends::Ask, O::SendFriendRequest);
    Add(WasAsked, Friends::Accept, O::AcceptFriendRequest);
    Add(SignedIn, Friends::Remove, O::RemoveFriend);

    Add(SignedIn, Lobbies::Create, O::CreateLobby);
    Add(SignedIn, Lobbies::List, O::GetLobbiesInvitations);
    Add(SeesLobby, Lobbies::Get, O::GetLobby);
    Add(SeesAllLobbies, Lobbies::Subscribe, O::SubscribeToLobby);
    // Seeing the lobby is enough to respond, since whoever comes to a sharable one may not be in
    // it yet. Changing the tribe and leaving need somebody who takes part.
    Add(SeesLobby, Lobbies::Respond, O::RespondToLobbyInvitation);
    Add(TakesPartInLobby, Lobbies::ChangeTribe, O::ChangeTribeInLobby);
    Add(TakesPartInLobby, Lobbies::Leave, O::LeaveLobby);
    Add(OwnsLobby, Lobbies::ModifyPlayers, O::ModifyPlayersInLobby);
    Add(OwnsLobby, Lobbies::UpdateSettings, O::UpdateLobbySettings);
    Add(OwnsLobby, Lobbies::ActivateLink, O::ActivateLobbyLinkInvitations);
    Add(OwnsLobby, Lobbies::Delete, O::DeleteLobby);
    Add(MayStartLobby, Lobbies::Start, O::StartLobbyGame);

    Add(SignedIn, Matchmaking::Submit, O::SubmitMatchmakingRequest);
    Add(IsInSearch, Matchmaking::Get, O::GetMatchmakingGameById);
    Add(IsInSearch, Matchmaking::Leave, O::LeaveMatchmakingGame);
    // Names no search, so there is none to check, unlike in the two rows above.
    Add(SignedIn, Matchmaking::LeaveAll, O::LeaveAllMatchmakingGames);

    Add(SignedIn, Gatherings::Create, O::CreateGame, O::CreateGameHttp);
    Add(IsInGathering, Gatherings::Respond, O::RespondToInvitation);
    Add(IsInGathering, Gatherings::PickTribe, O::PickTribe);
    Add(OwnsGathering, Gatherings::Start, O::StartGame);

    Add(SignedIn, Matches::GetListing, O::GetGameListings, O::GetGameListingsV2, O::GetGameListingsV3);
    Add(SignedIn, Matches::GetOwnedGames, O::GetGamesByOwner);
    Add(SignedIn, Matches::GetGames, O::GetGamesByParticipation);
    Add(SignedIn, Matches::GetOwnedSummaries, O::GetGameSummariesByOwner);
    Add(SignedIn, Matches::GetSummaries, O::GetGameSummariesByParticipation);
    Add(SignedIn, Matches::GetRecent, O::GetRecentGames);
    Add(SignedIn, Matches::GetSaved, O::GetSavedGames);
    // The handlers of this row and of MayWatch come from Attempts, because the id may belong to a
    // weekly attempt as well as to a match.
    Add(KnowsOfMatch, Attempts::GetSummary, O::GetGameSummaryViewModelByIdAsync, O::GetGameSummaryViewModelByIdHttp);
    Add(HasSeat, Matches::GetGame, O::JoinGame, O::JoinGameHttp, O::GetGameViewModelByIdAsync, O::GetGameViewModelByIdHttp);
    Add(MayWatch, Attempts::GetGame, O::SpectateGame, O::SpectateGameHttp, O::GetGameSpectateViewModelByIdAsync);
    // No seat is needed: an ended match can be saved by whoever is signed in.
    Add(AfterTheEnd, Matches::Save, O::SaveGame);
    Add(HasSeat, Matches::SetFailedParse, O::SetParticipationFailedParse);
    Add(HasFinished, Matches::SetDone, O::SetParticipationDone);

    Add(HasSeatOrMayWatch, Matches::Subscribe, O::SubscribeToGame);
    // Needs no check of the match, so a subscription can be given up whatever has become of it.
    Add(SignedIn, Matches::Unsubscribe, O::UnsubscribeToGame);
    Add(OfStatuses, Presence::Subscribe, O::SubscribeToGameParticipantsStatuses);
    // Summaries go to all participants unasked, and an ended match has no news for others.
    Add(OfAllSummaries, KeepNothing, O::SubscribeToGameSummaries);
    Add(SignedIn, KeepNothing, O::SubscribeToParticipatingGameSummaries, O::UnsubscribeToParticipatingGameSummaries);

    Add(IsOnTheMove, Moves::SendCommand, O::SendCommand);
    // Resigning does not depend on whose turn it is, only on still being in play.
    Add(StillPlays, Moves::Resign, O::Resign);
    Add(MaySkip, Moves::Skip, O::SkipTurn);
    Add(MayKick, Moves::Kick, O::Kick);
    Add(MayRemind, Moves::Remind, O::RemindPlayer);

    Add(SignedIn, Scores::UploadHighscore, O::UploadHighscores, O::UploadHighscoresHttp);
    Add(SignedIn, Scores::GetHighscores, O::GetHighscores);
    Add(SignedIn, Scores::UploadTribeRatings, O::UploadTribeRating, O::UploadTribeRatingHttp);
    Add(SignedIn, Scores::GetTribeRatings, O::GetTribeRatings, O::GetTribeRatingsHttp);
    Add(SignedIn, Scores::ClearTribeRatings, O::ClearTribeRatings, O::ClearTribeRatingsHttp);
    Add(SignedIn, Scores::UploadGameCount, O::UploadNumSingleplayerGames, O::UploadNumSingleplayerGamesHttp);

    // The only row that serves callers with and without a token.
    Add(AnybodyKnownOrNot, Standings::Get, O::GetWeeklyChallengeDataHttp);
    Add(SignedIn, Attempts::Start, O::StartWeeklyChallengeHttp);
    // Start comes before this: without an attempt of the caller's own under this id the upload is
    // refused.
    Add(OwnsAttempt, Attempts::Upload, O::UploadWeeklyChallengeHighscoresHttp);

    // The four rows about passes ask only for a signed-in caller, as HasPass would shut out
    // everyone who has yet to get one.
    Add(SignedIn, Passes::GetStatus, O::GetChallengermodeConnectionStatus);
    Add(SignedIn, Passes::Start, O::StartOauthFlow);
    Add(SignedIn, Passes::Connect, O::ConnectChallengermode);
    Add(SignedIn, Passes::Link, O::LinkAccountAsync);

    Add(SignedIn, Tournaments::List, O::GetTournamentList);
    Add(SignedIn, Tournaments::Get, O::GetTournament);
    Add(SignedIn, Tournaments::Subscribe, O::SubscribeToTournaments);
    Add(SignedIn, Tournaments::Unsubscribe, O::UnSubscribeToTournaments);
    Add(HasPass, Tournaments::SignUp, O::SignupToTournament);
    // Confirming and leaving look for the caller among the entrants and do not ask for the pass
    // again.
    Add(HasSignedUp, Tournaments::Confirm, O::ConfirmTournament);
    Add(HasSignedUp, Tournaments::Leave, O::LeaveTournament);

    Add(SignedIn, Queues::List, O::ListMatchmakingQueues);
    Add(SignedIn, Queues::GetOwn, O::GetTournamentMatchmakingInfo);
    Add(HasPass, Queues::Join, O::JoinTournamentMatchmaking);
    // As soon as there is an offer, leaving is refused and the way on is to respond to it.
    Add(WaitsInQueue, Queues::Leave, O::LeaveTournamentMatchmaking);
    Add(HasOffer, Queues::Respond, O::RespondTournamentMatchmakingOffer);

    Add(SignedIn, Ladder::GetSeasons, O::GetRecurringLadder);
    Add(SignedIn, Ladder::GetDetails, O::GetLadderDetails);
    Add(SignedIn, Ladder::GetPlacements, O::GetLadderPlacements);
    Add(SignedIn, Ladder::GetMatches, O::GetLadderMatches);
    Add(HasPass, Ladder::Join, O::JoinLadder);
}

const Operation* FindOperation(std::string_view key)
{
    // Built at the first lookup; the language makes sure that this happens once, even if several
    // threads ask together. An unknown key gives null.
    static const Rows rows;
    const auto found = rows.operations.find(key);
    return found == rows.operations.end() ? nullptr : &found->second;
}

} // namespace

// HTTP keys contain a space, so a name with one is turned away here. Otherwise a hub message named
// "GET /x" would reach an HTTP row.
const Operation* FindHubOperation(std::string_view name) { return name.find(' ') == name.npos ? FindOperation(name) : nullptr; }

// The path must begin with its slash and match exactly, as the keys were made that way.
const Operation* FindHttpOperation(HttpVerb verb, std::string_view path) { return FindOperation(Rows::Key(verb, path)); }

} // namespace Server
