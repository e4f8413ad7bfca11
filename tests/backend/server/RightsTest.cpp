/*
 * Holds a table of rights against the running server: for each listed operation it names an
 * argument and the answer due to each of six roles. The fixture collects the operations, and
 * SetTheScene plays out a past for the roles and returns the table. The test then makes each call
 * as each role and compares the whole text of the store with what it was before. A refusal that
 * writes something fails, and a granted change is undone by a restart from the kept copy. An
 * operation without a row fails as well.
 */
#include "backend/server/events/Programme.h"
#include "base/Text.h"
#include "logic/model/players/AvatarState.h"
#include "tests/backend/server/Served.h"
#include "tests/support/RawClient.h"

namespace server_test {

/// Nobody, a stranger, one who is only invited, a waiting and a moving player, and the owner.
constexpr std::string_view ROLES = "nsiwmo";
// Try renders its results in these same words, so a plain comparison of strings decides each case.
const std::string GRANTED = "granted", NO_TOKEN = "401", CALL_ERROR = "an error";

// One answer shared by several roles, whose letters stand together, so "iwm" means three of them.
// Neither constructor is explicit, which lets the table write {"o"} for a grant and {"s",
// MissingLobby} for a refusal.
struct Outcome {
    Outcome(std::string roles, std::string text = GRANTED) : roles(std::move(roles)), text(std::move(text)) {}
    Outcome(std::string roles, ErrorCode code) : Outcome(std::move(roles), EnumText(code)) {}

    std::string roles, text;
};

// One row of the table. Operations are names parted by spaces, each tried with the same JSON
// argument; the first outcome that names a role counts for it.
struct Right {
    std::string operations;
    std::string argument;
    std::vector<Outcome> outcomes = {{"siwmo"}}; // a role that is not named is turned away for want of a token
};

/// Every call meets the same store: after one that has changed it, the server starts anew from a copy.
class Rights : public testing::Test {
protected:
    // How an operation is reached: with overHttp set it is an HTTP request, without it a call
    // through the hub.
    struct Way {
        bool hasArgument;
        // The path is only a view, so the text behind it must outlive the map.
        std::optional<std::pair<HttpVerb, std::string_view>> overHttp;
    };

    Rights()
    {
        Clock::Freeze(DateTime({2026, 12, 30, 12, 0, 0})); // no day ends meanwhile
        Operations::ForEach([&]<class Row>(const Row& row) {
            Way& way = ways[std::string(row.name)] = {!std::is_void_v<typename Row::Argument>};
            // The rows differ in type, and the requires expression is settled for each at compile
            // time, so a hub row needs no path member.
            if constexpr (requires { row.path; }) way.overHttp = {row.verb, row.path};
        });
    }
    ~Rights() override { Clock::Thaw(); }

    // Has to run before KeepStore. It fills tokens and leaves the server running.
    std::vector<Right> SetTheScene();

    // The server is stopped first, so it does not write to the file while it is copied. Without an
    // overwrite option copy_file fails on an existing target, so a second call in one test would
    // throw.
    void KeepStore()
    {
        server.Stop();
        std::filesystem::copy_file(server.options.store, copy);
        StartWithALatePlayer();
    }
    // StartWithALatePlayer gives back the time it takes, so the restored server meets the same
    // moment as well as the same data.
    void PutStoreBack()
    {
        server.Stop();
        std::filesystem::copy_file(copy, server.options.store, std::filesystem::copy_options::overwrite_existing);
        StartWithALatePlayer();
    }
    /// A turn that is over at the start begins again, so the last of its time runs out only then.
    void StartWithALatePlayer()
    {
        // In the test the clock stands at 13:00:00, goes back to 12:59:30 for the start and
        // returns to 13:00:00 with the server up. A turn due at 13:00:00 is thus still open when
        // the server starts.
        constexpr TimeSpan LAST_OF_THE_TURN = TimeSpan::FromSeconds(30);
        Clock::Advance(-LAST_OF_THE_TURN);
        server.Start();
        Clock::Advance(LAST_OF_THE_TURN);
    }

    // Boils down whatever happens to one text: granted, the name of an error code, an HTTP status
    // or CALL_ERROR. Each call gets a new client, since a connection does not outlive a restart.
    std::string Try(char role, const std::string& operation, const std::string& argument)
    {
        // A name that Operations does not list throws here, so a misspelt entry in the table
        // cannot pass unnoticed.
        const Way& way = ways.at(operation);
        const auto textOf = [](const ServerResponse<ResponseViewModel>& envelope) {
            EXPECT_TRUE(envelope.Success || envelope.ErrorMessage);
            return envelope.Success ? GRANTED : EnumText(envelope.ErrorCode);
        };
        // No token is stored for n, so the subscript creates an empty one for nobody.
        RawClient client(server.Port(), tokens[role]);
        if (way.overHttp) {
            const auto [status, body] = client.Ask(way.overHttp->first, way.overHttp->second, way.hasArgument ? argument : "");
            return status == 200 ? textOf(EnvelopeOf(ParsedJson(body))) : std::to_string(status);
        }
        // 101 is the status of a connection switched to WebSocket. With any other the call is not
        // sent, so a refused token shows here as its status.
        if (const int status = client.OpenHub(); status != 101) return std::to_string(status);
        // The bool serves as the count: one copy of the argument if the operation takes one,
        // otherwise an empty list.
        client.Send(HubMessages::Invocation("1", operation, std::vector<std::string>(way.hasArgument, argument)));
        const HubMessages::Message answer = client.ReadAnswer();
        return answer.result ? textOf(EnvelopeOf(*answer.result)) : CALL_ERROR;
    }
    /// Without its data, which may be a record or a list.
    static ServerResponse<ResponseViewModel> EnvelopeOf(const ParsedJson& json)
    {
        // Both spellings of the member are accepted, but one of them has to be there for value().
        const auto success = json.Member("Success") ? json.Member("Success") : json.Member("success");
        // Returns before the data is touched; only a refusal is read in full, for its code.
        if (success.value().Read<bool>()) return ServerResponse<ResponseViewModel>(ResponseViewModel());
        return json.Read<ServerResponse<ResponseViewModel>>();
    }

    // The limit is set very high, or the long run of calls could be refused for its rate instead
    // of its rights.
    TestServer server{Server::Options{.limits = {.callsPerSecond = 1e6}}};
    // Needs server to be declared first, as members are built in the order of their declaration.
    const std::filesystem::path copy = server.options.store.parent_path() / "copy.db";
    std::map<std::string, Way> ways;
    // Keyed by role letter. The people are gone once SetTheScene returns, but their tokens are
    // used after every restart.
    std::map<char, std::string> tokens;
};

std::vector<Right> Rights::SetTheScene()
{
    using enum ErrorCode;
    // The clock goes back before Early logs in, so login, start and upload all happen a week ago.
    // Whoever calls this has to move the clock on again.
    const auto attemptOfLastWeek = [&] {
        Clock::Advance(-TimeSpan::FromDays(7));
        Person early(server.Address(), "Early");
        const auto upload = GiveUp(Granted(early.StartWeeklyChallengeHttp({})));
        Granted(early.UploadWeeklyChallengeHighscoresHttp(upload));
        return upload.GameId;
    };
    const Guid lastWeeks = attemptOfLastWeek();
    Clock::Advance(TimeSpan::FromDays(7));

    const DateTime now = Clock::UtcNow();
    server.Stop();
    // The assignment sets the option and names the file at once. The stream is a temporary that
    // closes at the end of the statement, so the file is complete before the server starts.
    std::ofstream(server.options.events = copy.parent_path() / "events.json") << ToJson(Server::Programme{
        .Tournaments = {{.Key = "cup", .Name = "Cup", .Slots = 4, .Ready = now, .Start = now + TimeSpan::FromDays(1)}},
        .Queues = {{.Key = "duel", .Name = "Duel", .Slots = 2}},
        .Ladder = Server::LadderEntry{.Name = "Ladder", .First = now, .Days = 7}});
    server.Start();
    // People connect as they are constructed, so they are made only after the restart, which would
    // cut them off.
    Person stranger(server.Address(), "s"), invited(server.Address(), "i"), waiting(server.Address(), "w"),
        moving(server.Address(), "m"), owner(server.Address(), "o"), other(server.Address(), "Other");
    // Counting from 1 passes over n. The list must keep the order of ROLES: s is stranger, i
    // invited, w waiting, m moving and o owner.
    for (size_t role = 1; Person* const person : {&stranger, &invited, &waiting, &moving, &owner}) {
        tokens[ROLES[role++]] = person->storedToken.value();
        if (person == &owner || person == &stranger) continue;
        Befriend(owner, *person);
    }
    // Both requests stay open. Accepting one from Other therefore works for i alone, since the
    // owner is the sender of his and not the receiver.
    Granted(other.SendFriendRequest({invited.id}));
    Granted(owner.SendFriendRequest({other.id}));

    // Invited never accepts, which keeps that role merely invited in each lobby. The table counts
    // on moving being player 2 once a match has started.
    const auto makeLobby = [&] {
        const Guid id = Granted(owner.CreateLobby(LobbyOf({&moving, &waiting, &invited}))).Id;
        for (Person* const person : {&moving, &waiting}) Granted(person->RespondToLobbyInvitation({id, true}));
        return id;
    };
    // Four equal lobbies that part ways: one stays as it is, one is opened by link, one becomes a
    // running match and one a finished match. A started match keeps the id of its lobby.
    const Guid lobby = makeLobby(), shared = makeLobby(), game = makeLobby(), ended = makeLobby();
    Granted(owner.ActivateLobbyLinkInvitations({shared}));
    for (const Guid& id : {game, ended}) Granted(owner.StartLobbyGame({id}));
    for (Person* const person : {&moving, &waiting}) Granted(person->Resign({ended}));
    // With the others resigned, the owner plays on until the match ends. CatchUp brings pushed
    // commands into his state before the loop looks at it again.
    for (owner.Join(ended); owner.state.CurrentState != GameState::State::Ended; owner.CatchUp()) owner.Move();
    // This must be the last match he joins, because Request takes the id and the length of the
    // command stack from it for the table.
    owner.Join(game);
    owner.EndTurn();

    const auto tribe = static_cast<int32_t>(GameStateUtils::GetTribes(VERSION)[0]->type());
    const Guid gathering = Granted(owner.CreateGame(GameWith({&moving, &waiting, &invited}))).Id;
    const Guid ready = Granted(owner.CreateGame(GameWith({&moving, &waiting}))).Id;
    // All three accept both games but pick a tribe only in ready, which can then be started. In
    // gathering only the owner picks, and the table expects the next pick from moving alone.
    for (Person* const person : {&owner, &moving, &waiting}) {
        for (const Guid& id : {gathering, ready}) Granted(person->RespondToInvitation({id, true}));
        Granted(person->PickTribe({ready, tribe}));
    }
    Granted(owner.PickTribe({gathering, tribe}));

    const SubmitMatchmakingBindingModel wish{.Version = VERSION, .OpponentCount = 2};
    for (Person* const person : {&invited, &waiting}) Granted(person->SubmitMatchmakingRequest(wish));
    // Two opponents make a party of three, so this third request completes it and its summary
    // carries the id of the lobby. Asked any earlier, value() would have nothing to give.
    const auto search = *Granted(moving.SubmitMatchmakingRequest(wish)).MatchmakingGameSummaryViewModel;
    const Guid ownerless = search.LobbyId.value();
    for (Person* const person : {&waiting, &moving}) Granted(person->RespondToLobbyInvitation({ownerless, true}));
    const auto [initial, played] = PlayAlone();
    // Moving has begun this week's challenge without uploading, while the owner has uploaded his.
    // The rows on starting, uploading and watching rest on this difference.
    const auto begun = GiveUp(Granted(moving.StartWeeklyChallengeHttp({})));
    const auto finished = GiveUp(Granted(owner.StartWeeklyChallengeHttp({})));
    Granted(owner.UploadWeeklyChallengeHighscoresHttp(finished));

    // Takes all that follows the first equals sign, so the code must be the last thing in the
    // address.
    const auto codeOf = [](Person& person) {
        const std::string address = *Granted(person.StartOauthFlow({})).Url;
        return address.substr(address.find('=') + 1);
    };
    // The stranger is left out, which is why the table expects CmGameAccountNotLinked for him.
    for (Person* const person : {&invited, &waiting, &moving, &owner}) Granted(person->LinkAccountAsync(codeOf(*person)));
    const Guid cup = Granted(owner.GetTournamentList({})).Tournaments->at(0).Id;
    const Guid queue = Granted(owner.GetTournamentMatchmakingInfo()).QueueId;
    const Guid season = Granted(owner.GetRecurringLadder()).Current.value().Id;
    Granted(owner.SignupToTournament({cup}));
    // The queue has two slots: owner and moving fill them and have an offer to respond to, while
    // waiting comes third and can still leave the queue.
    for (Person* const person : {&owner, &moving, &waiting}) Granted(person->JoinTournamentMatchmaking({queue}));
    const std::string ofEvents =
        Format(R"({{"TournamentId":"{0}","TournamentIds":["{0}"],"QueueId":"{1}","LadderId":"{2}"}})", cup, queue, season);

    // One id goes under several names, so operations with different arguments can share a row.
    // UserId is moving, so Kick is aimed at the late player. What is added must begin with a
    // comma: with ,"IsAutoSkip":true the text ends in "Accepted":true,"IsAutoSkip":true}.
    const auto about = [&](const Guid& id, const std::string& more = "") {
        const std::string text = ToJson(id);
        return "{\"GameId\":" + text + ",\"LobbyId\":" + text + ",\"Id\":" + text + ",\"GameIds\":[" + text + "],\"LobbyIds\":[" +
               text + "],\"UserId\":" + ToJson(moving.id) + ",\"Subscribe\":true,\"Accepted\":true" + more + "}";
    };
    const auto befriending = [](const Person& whom) { return ToJson(FriendRequestBindingModel{whom.id}); };
    const std::string spectate = "SpectateGame GetGameSpectateViewModelByIdAsync";
    const std::string watch = spectate + " GetGameSummaryViewModelByIdAsync";
    const std::string watchOverHttp = "SpectateGameHttp GetGameSummaryViewModelByIdHttp";
    const std::string manage = "ActivateLobbyLinkInvitations ModifyPlayersInLobby DeleteLobby";
    const Guid unknown = Guid::New();
    // The arguments are built now, though they are sent only after the restart. An operation has
    // several rows where the right depends on its object, as GetLobby does for lobby, shared and
    // ownerless. In SendCommand the shift of -1 repeats the owner's end of turn at the index it
    // already has, and he is granted it; moving's own command takes the next free index. A role
    // left out of a row is expected to get 401, so rows have to name all five that hold a token.
    return {
        {"LoginSteam", ToJson(TestServer::TicketOf("New")), {{"nsiwmo"}}},
        {"LoginFake LoginGooglePlay LoginNintendoServiceAccount LoginTesla LoginIos LoginIosV2",
         R"({"UserName":"o","AuthCode":"o","NsaIdToken":"o","UserId":"o","TeamPlayerId":"o"})",
         {{"nsiwmo", LoginFailed}}},
        {"GetVersioning GetNews GetHighscoresHttp", "{}", {{"nsiwmo"}}},

        {"WhoAmI Logout DebugRemoveSelf SetNotificationToken TrackFinishedGame RequestSteamNotifications GetStartViewModel "
         "UpdateAllowsFriendRequestsHttp SearchUsers GetFriends GetFriendsStatuses GetLobbiesInvitations GetGameListings "
         "GetGameListingsV2 GetGameListingsV3 GetGamesByOwner GetGamesByParticipation GetGameSummariesByOwner GetRecentGames "
         "GetGameSummariesByParticipation GetSavedGames LeaveAllMatchmakingGames UnsubscribeToGame GetHighscores "
         "SubscribeToParticipatingGameSummaries UnsubscribeToParticipatingGameSummaries UploadTribeRating UploadTribeRatingHttp "
         "GetTribeRatings GetTribeRatingsHttp ClearTribeRatings ClearTribeRatingsHttp UploadNumSingleplayerGames "
         "UploadNumSingleplayerGamesHttp",
         "{}"},
        {"SetFCMToken", R"("token")"},
        {"DebugThrowException", R"("now")", {{"siwmo", CALL_ERROR}}},
        {"UpdateAvatar", ToJson(AvatarBindingModel{SerializationHelpers::ToByteArray(AvatarState(), VERSION)})},
        {"UploadHighscores UploadHighscoresHttp",
         ToJson(UploadHighscoresBindingModel{States::Encode(initial), States::Encode(played)})},
        {"GetUserViewModelsByIds", ToJson(std::vector{other.id})},
        {"GetUserViewModelsByIds", ToJson(std::vector{unknown}), {{"siwmo", UserNotFound}}},
        {"SearchUserUsingFriendCode", ToJson(SearchUsersBindingModel{other.cachedUser->FriendCode})},
        {"SendFriendRequest", befriending(other)},
        {"AcceptFriendRequest", befriending(other), {{"i"}, {"swmo", InvalidFriendshipStatus}}},
        {"RemoveFriend", befriending(owner), {{"iwm"}, {"so", FriendshipNotFound}}},

        {"CreateLobby", ToJson(LobbyOf({}))},
        {"CreateLobby", ToJson(LobbyOf({&invited})), {{"io"}, {"swm", StateProhibitsOperation}}},
        {"GetLobby SubscribeToLobby RespondToLobbyInvitation", about(lobby), {{"iwmo"}, {"s", MissingLobby}}},
        {"GetLobby SubscribeToLobby RespondToLobbyInvitation", about(shared)},
        {"GetLobby SubscribeToLobby RespondToLobbyInvitation", about(ownerless), {{"iwm"}, {"so", MissingLobby}}},
        {"GetLobby StartLobbyGame " + manage, about(game), {{"siwmo", MissingLobby}}},
        {"ChangeTribeInLobby", about(shared), {{"iwmo"}, {"s", MissingLobby}}},
        {"LeaveLobby", ToJson(shared), {{"iwmo"}, {"s", MissingLobby}}},
        {manage + " UpdateLobbySettings",
         about(shared, ",\"GameMode\":" + ToJson(GameMode::Might)),
         {{"o"}, {"siwm", StateProhibitsOperation}}},
        {manage + " UpdateLobbySettings", about(ownerless), {{"siwmo", StateProhibitsOperation}}},
        {"StartLobbyGame", about(shared), {{"o"}, {"siwm", StartGameFailed}}},
        {"StartLobbyGame", about(ownerless), {{"siwmo", StartGameFailed}}},
        {"SubmitMatchmakingRequest", ToJson(wish)},
        {"GetMatchmakingGameById LeaveMatchmakingGame", ToJson(search.Id), {{"iwm"}, {"so", GameNotFound}}},

        {"CreateGame CreateGameHttp",
         ToJson(GameWith({&invited})),
         {{"o"}, {"swm", StateProhibitsOperation}, {"i", GameCreationNoPlayers}}},
        {"RespondToInvitation", about(gathering), {{"iwmo"}, {"s", StateProhibitsOperation}}},
        {"PickTribe",
         about(gathering, ",\"TribeType\":" + ToJson(tribe)),
         {{"m"}, {"wo", PickTribeFailed}, {"si", StateProhibitsOperation}}},
        {"StartGame", about(ready), {{"o"}, {"siwm", StateProhibitsOperation}}},
        {"RespondToInvitation PickTribe StartGame", about(game), {{"siwmo", StateProhibitsOperation}}},
        {"Resign SkipTurn SetParticipationDone", about(gathering), {{"siwmo", StateProhibitsOperation}}},

        {"GetGameSummaryViewModelByIdAsync", ToJson(game)},
        {"GetGameSummaryViewModelByIdHttp", about(game)},
        {"JoinGame GetGameViewModelByIdAsync", ToJson(game), {{"wmo"}, {"si", PlayerNotFound}}},
        {"JoinGame GetGameSummaryViewModelByIdAsync " + spectate, ToJson(unknown), {{"siwmo", GameNotFound}}},
        {"JoinGameHttp GetGameViewModelByIdHttp SubscribeToGameParticipantsStatuses SetParticipationFailedParse",
         about(game),
         {{"wmo"}, {"si", PlayerNotFound}}},
        {"SubscribeToGame SubscribeToGameSummaries", about(game), {{"wmo"}, {"si", ReplayGameStillOngoing}}},
        {spectate, ToJson(game), {{"siwmo", ReplayGameStillOngoing}}},
        {"SpectateGameHttp SaveGame", about(game), {{"siwmo", ReplayGameStillOngoing}}},
        {spectate, ToJson(ended)},
        {"SpectateGameHttp SaveGame SubscribeToGame SubscribeToGameSummaries", about(ended)},
        {"SendCommand", ToJson(owner.Request(EndTurnCommand(2))), {{"m"}, {"siwo", InvalidUserCommand}}},
        {"SendCommand", ToJson(owner.Request(EndTurnCommand(1), -1)), {{"o"}, {"siwm", InvalidUserCommand}}},
        {"Resign", about(game), {{"wmo"}, {"si", StateProhibitsOperation}}},
        {"Resign SkipTurn", about(ended), {{"siwmo", StateProhibitsOperation}}},
        {"SkipTurn", about(game), {{"wo"}, {"sim", StateProhibitsOperation}}},
        {"SkipTurn", about(game, ",\"IsAutoSkip\":true"), {{"wmo"}, {"si", StateProhibitsOperation}}},
        {"Kick", about(game), {{"wo"}, {"sim", KickPlayerFailed}}},
        {"Kick", ToJson(KickBindingModel{game, waiting.id}), {{"siwmo", KickPlayerFailed}}},
        {"RemindPlayer", about(game), {{"wo"}, {"sim", RemindPlayerFailed}}},
        {"SetParticipationDone", about(game), {{"siwmo", StateProhibitsOperation}}},
        {"SetParticipationDone", about(ended), {{"wmo"}, {"si", StateProhibitsOperation}}},

        {"GetWeeklyChallengeDataHttp", "{}", {{"nsiwmo"}}},
        {"StartWeeklyChallengeHttp", "{}", {{"siw"}, {"mo", StateProhibitsOperation}}},
        {"UploadWeeklyChallengeHighscoresHttp", ToJson(begun), {{"m"}, {"siwo", GameNotFound}}},
        {"UploadWeeklyChallengeHighscoresHttp", ToJson(finished), {{"o"}, {"siwm", GameNotFound}}},
        {"UploadHighscoresHttp", ToJson(finished), {{"siwmo", StateProhibitsOperation}}},
        {watch, ToJson(begun.GameId), {{"siwmo", ReplayGameStillOngoing}}},
        {watch, ToJson(finished.GameId), {{"o"}, {"siwm", ReplayGameStillOngoing}}},
        {watch, ToJson(lastWeeks)},
        {watchOverHttp, about(finished.GameId), {{"o"}, {"siwm", ReplayGameStillOngoing}}},
        {watchOverHttp + " SubscribeToGame", about(lastWeeks)},
        {"SaveGame JoinGameHttp", about(finished.GameId), {{"siwmo", GameNotFound}}},

        {"GetChallengermodeConnectionStatus StartOauthFlow GetTournamentList GetTournamentMatchmakingInfo ListMatchmakingQueues "
         "GetRecurringLadder",
         "{}"},
        {"ConnectChallengermode LinkAccountAsync", "{}", {{"iwmo"}, {"s", CmGameAccountNotLinked}}},
        {"ConnectChallengermode LinkAccountAsync",
         Format(R"({{"AuthCode":"{0}","Ott":"{0}"}})", codeOf(owner)),
         {{"siwmo", CmUserAuthenticationFailed}}},
        {"GetTournament", ToJson(cup)},
        {"GetLadderDetails GetLadderPlacements", ToJson(season)},
        {"GetTournament GetLadderDetails GetLadderPlacements", ToJson(unknown), {{"siwmo", CmUnknown}}},
        {"SubscribeToTournaments UnSubscribeToTournaments GetLadderMatches", ofEvents},
        {"SignupToTournament JoinTournamentMatchmaking JoinLadder", ofEvents, {{"iwmo"}, {"s", CmGameAccountNotLinked}}},
        {"SignupToTournament JoinTournamentMatchmaking JoinLadder", "{}", {{"iwmo", CmUnknown}, {"s", CmGameAccountNotLinked}}},
        {"ConfirmTournament LeaveTournament", ofEvents, {{"o"}, {"siwm", CmStateProhibitsOperation}}},
        {"LeaveTournamentMatchmaking", ofEvents, {{"w"}, {"simo", CmStateProhibitsOperation}}},
        {"RespondTournamentMatchmakingOffer", ofEvents, {{"mo"}, {"siw", CmStateProhibitsOperation}}},
    };
}

TEST_F(Rights, EveryOperationAnswersEveryRoleAsItShouldAndARefusalChangesNothing)
{
    const std::vector<Right> rights = SetTheScene();
    server.Stop();
    // The hour passes while the server is down. It makes moving late, which is why the table lets
    // waiting and owner skip or kick that player.
    Clock::Advance(TimeSpan::FromHours(1));
    KeepStore();
    // Read after the start, so that whatever a start writes is already included. Each later
    // restart has to lead to this same text, or the calls after it would seem to change the store.
    const std::string before = AllInStore(server);
    std::map<std::string, Way> untried = ways;
    for (const Right& right : rights)
        for (const std::string& operation : Split(right.operations, ' ')) {
            untried.erase(operation);
            for (const char role : ROLES) {
                SCOPED_TRACE(operation + " as " + role + " with " + right.argument.substr(0, 60));
                // For s and the outcomes {"o"}, {"siwm", StartGameFailed} the second is found and
                // gives the text; for n none is found, so 401 is due.
                const auto expected = std::ranges::find_if(
                    right.outcomes, [&](const Outcome& one) { return one.roles.find(role) != one.roles.npos; });
                const std::string outcome = Try(role, operation, right.argument);
                EXPECT_EQ(outcome, expected == right.outcomes.end() ? NO_TOKEN : expected->text);
                // An untouched store needs no restart. A changed one is put back even if an
                // expectation has failed, so one wrong answer does not spoil the calls that
                // follow.
                if (AllInStore(server) == before) continue;
                EXPECT_EQ(outcome, GRANTED) << "and the store has changed";
                PutStoreBack();
            }
        }
    // What is left was named in no row, so a new operation fails here until its rights are written
    // down.
    for (const auto& [operation, way] : untried) ADD_FAILURE() << operation << " has no row";
}

} // namespace server_test
