/*
 * Runs the adapter's operations against the peer and compares what was sent, what was logged and
 * whether a login came first. The fixture opens a hub connection, then Check performs one call at
 * a time and inspects the newest request or message the peer recorded. The big table ends by
 * comparing its number of distinct targets with the number of operations, so a new operation needs
 * a new row. The other tests cover the log lines that depend on an answer, the packing of
 * highscores, and the pushes that travel from the peer to the adapter's hooks.
 */
#include "base/LZ4Pickler.h"
#include "tests/backend/client/LineTest.h"

#include <set>

class Operation : public LineTest {
protected:
    Operation()
    {
        Connect();
        // The peer completes hub calls only while it has a result to give. Without this line the
        // hub rows would get no answer.
        peer.AnswerCalls(R"({"success":true})");
    }

    /// With a token that is not valid: what goes where, a piece of the argument, and the line in the log.
    void Check(const std::function<bool()>& call, const std::string& where, const std::string& argument,
               const std::string& logged = "", int logins = 0)
    {
        SCOPED_TRACE(where);
        // A set, so a target that is checked twice counts once in the total at the end of the
        // table.
        checked.insert(where);
        // Done before each call, so that a login made for an earlier row cannot hide whether this
        // operation asks for one itself.
        adapter.InvalidateToken();
        adapter.log.clear();
        adapter.logins = 0;
        // Requests and messages are added up, so a call that goes out both ways, or twice, fails
        // as surely as one that sends nothing. The peer records a message before it answers it, so
        // the count is up to date once the call has finished.
        const size_t before = peer.Requests().size() + peer.Messages().size();
        EXPECT_TRUE(call());
        // Stops this row here, since the code below takes the last entry for the one this call
        // sent.
        ASSERT_EQ(peer.Requests().size() + peer.Messages().size(), before + 1);

        std::string sent;
        // A slash marks an HTTP row, written as verb and path. Hub rows give the bare method name.
        if (where.find('/') != where.npos) {
            const Peer::Request request = peer.Requests().back();
            EXPECT_EQ(request.verb + ' ' + request.target, where);
            sent = request.body;
        } else {
            // The arguments must follow the target directly and close the message, because the
            // text is cut by position below.
            const std::string message = peer.Messages().back(), head = R"("target":")" + where + R"(","arguments":)";
            // Has to be an assertion: if the head were not found, find would return npos and the
            // cut below would start at a meaningless place.
            ASSERT_THAT(message, HasSubstr(head));
            sent = message.substr(message.find(head) + head.size());
            // Takes off the brace that closes the whole message. From
            // {...,"target":"JoinGame","arguments":["x"]} this leaves ["x"].
            sent.pop_back();
        }
        // The first character of the argument picks the comparison. An empty argument demands an
        // empty body. One that starts with a quote, such as "tribeType":7, may stand anywhere in
        // what was sent. Anything else must be its beginning: [] means a call without arguments,
        // and {" means an object with at least one field.
        if (argument.empty() || argument[0] != '"')
            EXPECT_EQ(argument.empty() ? sent : sent.substr(0, Fill(argument).size()), Fill(argument));
        else
            EXPECT_THAT(sent, HasSubstr(Fill(argument)));
        // Compares the whole log, so a row without a text also proves that the operation logs
        // nothing.
        EXPECT_EQ(adapter.log, logged.empty() ? std::vector<std::string>() : std::vector{"Debug: " + Fill(logged)});
        EXPECT_EQ(adapter.logins, logins);
    }
    // For operations that log in when the token is not valid. Check still expects one new entry at
    // the peer, so the login that the adapter counts must not reach the peer as a request of its
    // own.
    void SignsInFirst(const std::function<bool()>& call, const std::string& where, const std::string& argument,
                      const std::string& logged)
    {
        Check(call, where, argument, logged, 1);
    }
    std::string Fill(std::string text) const
    {
        // Searches from the start after each replacement, which ends only because neither the id
        // nor the address contains a placeholder. The 4 and the 9 are the lengths of the two
        // placeholders.
        for (size_t at; (at = text.find("<id>")) != text.npos;) text.replace(at, 4, ID);
        for (size_t at; (at = text.find("<address>")) != text.npos;) text.replace(at, 9, line.Address());
        return text;
    }
    template<class T> static bool Succeeds(Task<T> task) { return Finish(task).Success; }
    // A task without a result has no Success to read, so reaching its end counts as success.
    static bool Succeeds(Task<> task) { return Finish(task), true; }

    const Guid id = *Guid::Parse(ID);
    std::set<std::string> checked;
};

// One row per operation. Field names show which way a model went: hub arguments begin with a small
// letter, as in "gameId", while HTTP bodies keep the capital, as in "TournamentId". Models are
// mostly left at their defaults, and a value is set where the row looks for it in the argument or
// the log.
TEST_F(Operation, EachGoesWhereItShouldAndSaysSo)
{
    SteamLoginBindingModel steam;
    // Above 2147483647, the largest signed 32-bit number, so a handle squeezed into an int would
    // show up as negative in the body or the log.
    steam.SteamAuthTicket = {.Handle = 4'000'000'000};
    const LoginGameCenterBindingModel ios{{}, "G:1", "T:1", "Ada"};
    const LoginGameCenterV2BindingModel iosV2{.LegacyGameCenterId = "G:2", .Username = "Bo"};
    const LoginFakeBindingModel fake{{}, "Cy"};
    // Takes away the sign-in text the fixture set for this path, so that login_fake gets the same
    // default reply as the paths that were given none.
    peer.Answer("/api/auth/login_fake", {});

// Wraps the call in a lambda, so that it runs inside Check, after the token is made invalid and
// the counts are taken. Written as a plain argument it would run too early.
#define CALL(...) [&] { return Succeeds(adapter.__VA_ARGS__); }
    Check(CALL(LoginSteam(steam)), "POST /api/auth/login_steam", R"("Handle":4000000000)", "Login::Steam (handle=4000000000)");
    // An AuthCode that was never set is written as null and not left out.
    Check(CALL(LoginGooglePlay(LoginGooglePlayBindingModel())), "POST /api/auth/login_google_play", R"("AuthCode":null)",
          "Login::GooglePlay<address>/");
    Check(CALL(LoginNintendoServiceAccount(LoginNintendoServiceAccountBindingModel())),
          "POST /api/auth/login_nintendo_service_account", R"({")", "Login::NintendoServiceAccount");
    Check(CALL(LoginTesla(LoginTeslaBindingModel())), "POST /api/auth/login_tesla", R"({")", "Login::Tesla");
    Check(CALL(LoginIos(ios)), "POST /api/auth/login_ios", R"("GameCenterId":"G:1")", "Login::Ios, Id: G:1, userName: Ada");
    Check(CALL(LoginIosV2(iosV2)), "POST /api/auth/login_ios_v2", R"("LegacyGameCenterId":"G:2")",
          "Login::Ios, Id: G:2, userName: Bo");
    Check(CALL(LoginFake(fake)), "POST /api/auth/login_fake", R"("UserName":"Cy")", "Login::Fake (Cy)");
    // A GET with nothing to send, so the empty argument demands an empty body. No login is
    // expected here although the token is invalid.
    Check(CALL(WhoAmI()), "GET /api/auth/whoami", "", "whoami");
    Check(CALL(Logout()), "POST /api/auth/logout", "");
    Check(CALL(DebugRemoveSelf()), "POST /api/auth/debug_remove_self", "");
    // The id in the log comes from the peer, which numbers its negotiations from one. The
    // fixture's connection is the first, hence id-1.
    Check(CALL(DebugThrowException("boo")), "DebugThrowException", R"(["boo"])",
          "Calling GameHub::DebugThrowException(boo).\tHubConnectionId: id-1.");
    Check(CALL(SetFCMToken("push")), "SetFCMToken", R"(["push"])", "FCM token received");
    // The enum travels as the number 3 but is logged by its name.
    Check(CALL(SetNotificationToken({"push", NotificationBackendType::TeslaDev})), "SetNotificationToken",
          R"([{"token":"push","notificationBackend":3}])", "Notification token received TeslaDev");
    // An empty id stays an empty string in the body and does not become null.
    Check(CALL(RequestSteamNotifications("")), "POST /api/auth/steam_notifications", R"({"SteamId":""})",
          "Requesting steam notifications.");
    Check(CALL(UpdateAvatar(AvatarBindingModel())), "UpdateAvatar", R"([{")", "Updating avatar");
    Check(CALL(UpdateAllowsFriendRequestsHttp(AllowsFriendRequestsBindingModel())), "POST /api/auth/update_allow_friend_requests",
          R"({")");
    Check(CALL(SearchUserUsingFriendCode({"abc"})), "SearchUserUsingFriendCode", R"("searchString":"abc")",
          "Searching for user with friend code: abc");
    // The search text looks like a format placeholder and must come through unchanged, both in the
    // argument and in the log.
    Check(CALL(SearchUsers({"{0}"})), "SearchUsers", R"("searchString":"{0}")", "Searching for users: {0}");
    // One argument that is an empty list, which is not the same as the [] of a call without
    // arguments.
    Check(CALL(GetUserViewModelsByIds({})), "GetUserViewModelsByIds", "[[]]", "Getting users by id");
    Check(CALL(GetFriends()), "GetFriends", "[]", "Getting friends");
    Check(CALL(GetFriendsStatuses()), "GetFriendsStatuses", "[]", "Getting friends statuses");
    Check(CALL(SubscribeToGameParticipantsStatuses(SubscribeToGameParticipantsStatusesBindingModel())),
          "SubscribeToGameParticipantsStatuses", R"([{")", "Subscribing to game participants");
    Check(CALL(SendFriendRequest({id})), "SendFriendRequest", R"("friendUserId":"<id>")", "Sending friend request: <id>");
    Check(CALL(AcceptFriendRequest({id})), "AcceptFriendRequest", R"("friendUserId":"<id>")", "Accepting friend request: <id>");
    Check(CALL(RemoveFriend({id})), "RemoveFriend", R"("friendUserId":"<id>")", "Removing friend: <id>");
    Check(CALL(CreateGame(CreateGameBindingModel())), "CreateGame", "[{", "Creating new game");
    // The HTTP form logs in first, unlike the hub form in the row above, which expects no login
    // with the same invalid token.
    SignsInFirst(CALL(CreateGameHttp(CreateGameBindingModel())), "POST /api/game/create_game", R"({")", "Creating game.");
    Check(CALL(SubmitMatchmakingRequest(SubmitMatchmakingBindingModel())), "SubmitMatchmakingRequest", R"([{")",
          "Submitting matchmaking request");
    Check(CALL(GetGameViewModelByIdAsync(id)), "GetGameViewModelByIdAsync", R"(["<id>"])");
    SignsInFirst(CALL(GetGameViewModelByIdHttp(GetGameViewModelBindingModel())), "POST /api/game/get_game_view_model", R"({")",
                 "Getting game.");
    Check(CALL(GetGameSummaryViewModelByIdAsync(id)), "GetGameSummaryViewModelByIdAsync", R"(["<id>"])");
    SignsInFirst(CALL(GetGameSummaryViewModelByIdHttp(GetGameViewModelBindingModel())),
                 "POST /api/game/get_game_summary_view_model", R"({")", "Getting game summary.");
    Check(CALL(TrackFinishedGame({"car", GameType::PassAndPlay})), "TrackFinishedGame", R"("deviceId":"car")",
          "Submitting finshed game request car PassAndPlay");
    Check(CALL(JoinGame(id)), "JoinGame", R"(["<id>"])", "Joining game <id>");
    SignsInFirst(CALL(JoinGameHttp(JoinGameBindingModel())), "POST /api/game/join_game", R"({")", "Joining game.");
    Check(CALL(GetGamesByOwner()), "GetGamesByOwner", "[]");
    Check(CALL(GetGamesByParticipation()), "GetGamesByParticipation", "[]");
    Check(CALL(GetGameSummariesByOwner()), "GetGameSummariesByOwner", "[]");
    Check(CALL(GetGameSummariesByParticipation()), "GetGameSummariesByParticipation", "[]");
    Check(CALL(GetGameListings()), "GetGameListings", "[]");
    Check(CALL(GetGameListingsV2()), "GetGameListingsV2", "[]");
    Check(CALL(GetGameListingsV3()), "GetGameListingsV3", "[]");
    // A negative id must keep its sign.
    Check(CALL(GetMatchmakingGameById(-5)), "GetMatchmakingGameById", "[-5]");
    Check(CALL(GetGameSpectateViewModelByIdAsync(id)), "GetGameSpectateViewModelByIdAsync", R"(["<id>"])");
    Check(CALL(SpectateGame(id)), "SpectateGame", R"(["<id>"])", "Downloading game to spectate: <id>");
    SignsInFirst(CALL(SpectateGameHttp(SpectateGameBindingModel())), "POST /api/game/spectate_game", R"({")", "Spectating game.");
    Check(CALL(SaveGame(SaveGameBindingModel())), "SaveGame", R"([{")");
    Check(CALL(GetSavedGames()), "GetSavedGames", "[]");
    Check(CALL(GetRecentGames(RecentGamesBindingModel())), "GetRecentGames", R"([{")");
    Check(CALL(SendCommand({id})), "SendCommand", R"("gameId":"<id>")", "Sending command <id>");
    Check(CALL(PickTribe({id, 7})), "PickTribe", R"("tribeType":7)", "Picking tribe. GameId: <id>, TribeType: 7");
    Check(CALL(StartGame({id})), "StartGame", R"("gameId":"<id>")", "Starting game. GameId: <id>");
    // The default answer is a refusal. JSON writes it as false, the log as False.
    Check(CALL(RespondToInvitation({id})), "RespondToInvitation", R"("accepted":false)",
          "Responding to game invitation: <id> (accepted = False)");
    Check(CALL(SkipTurn(SkipTurnBindingModel())), "SkipTurn", R"([{")");
    Check(CALL(Resign(ResignBindingModel())), "Resign", R"([{")");
    Check(CALL(Kick(KickBindingModel())), "Kick", R"([{")");
    Check(CALL(RemindPlayer(RemindPlayerBindingModel())), "RemindPlayer", R"([{")");
    Check(CALL(SetParticipationDone(SetParticipationDoneBindingModel())), "SetParticipationDone", R"([{")");
    Check(CALL(SetParticipationFailedParse(SetParticipationHasFailedParseBindingModel())), "SetParticipationFailedParse",
          R"([{")");
    // This is 2 to the power of 53, plus 1, the first whole number a double cannot hold. An id
    // that passed through a double would arrive as 9007199254740992.
    Check(CALL(LeaveMatchmakingGame(9007199254740993)), "LeaveMatchmakingGame", "[9007199254740993]");
    Check(CALL(LeaveAllMatchmakingGames()), "LeaveAllMatchmakingGames", "[]");
    Check(CALL(SubscribeToGame({id})), "SubscribeToGame", R"("subscriptionType":0)", "Subscribing to Game, <id>");
    // The same id twice: duplicates are neither dropped from the argument nor from the log, where
    // a comma without a space joins them.
    Check(CALL(SubscribeToGameSummaries({std::vector{id, id}})), "SubscribeToGameSummaries", R"("gameIds":["<id>","<id>"])",
          "Subscribing to game summaries: <id>,<id>");
    Check(CALL(SubscribeToParticipatingGameSummaries()), "SubscribeToParticipatingGameSummaries", "[]",
          "Subscribing to participating game summaries");
    // Together with the SubscribeToGame row this pins both numbers: 0 is logged as Game, 1 as
    // GameSummary.
    Check(CALL(UnsubscribeToGame({id, SubscriptionType::GameSummary})), "UnsubscribeToGame", R"("subscriptionType":1)",
          "Unsubscribing to GameSummary, <id>");
    Check(CALL(UnsubscribeToParticipatingGameSummaries()), "UnsubscribeToParticipatingGameSummaries", "[]",
          "Unsubscribing to all summaries by participation");
    Check(CALL(CreateLobby(CreateLobbyBindingModel())), "CreateLobby", R"([{")", "Creating lobby");
    Check(CALL(DeleteLobby(DeleteLobbyBindingModel())), "DeleteLobby", R"([{")", "Deleting lobby");
    Check(CALL(ModifyPlayersInLobby(ModifyPlayersInLobbyBindingModel())), "ModifyPlayersInLobby", R"("bots":null)",
          "Modify players in lobby");
    Check(CALL(SubscribeToLobby(SubscribeToLobbyBindingModel())), "SubscribeToLobby", R"([{")", "Subscribed to lobby");
    Check(CALL(GetLobby(GetLobbyBindingModel())), "GetLobby", R"([{")", "Get lobby");
    // The argument is a model type that shares its name with the method. Outside the adapter the
    // bare name means the type.
    Check(CALL(RespondToLobbyInvitation(RespondToLobbyInvitation())), "RespondToLobbyInvitation", R"([{")",
          "Respond to invitation lobby");
    Check(CALL(ActivateLobbyLinkInvitations(ActivateLobbyLinkInvitationsBindingModel())), "ActivateLobbyLinkInvitations",
          R"([{")", "Activate link lobby invitations");
    Check(CALL(ChangeTribeInLobby(ChangeTribeInLobbyModel())), "ChangeTribeInLobby", R"([{")", "Change tribe in lobby");
    Check(CALL(GetLobbiesInvitations()), "GetLobbiesInvitations", "[]", "Get lobby invitations");
    Check(CALL(UpdateLobbySettings(UpdateLobbySettingsBindingModel())), "UpdateLobbySettings", R"([{")", "Update lobby");
    Check(CALL(StartLobbyGame(StartLobbyBindingModel())), "StartLobbyGame", R"([{")", "Start lobby");
    Check(CALL(LeaveLobby(id)), "LeaveLobby", R"(["<id>"])", "Leave lobby");
    // The caller's true is overwritten: compression has not been switched on, so the flag must say
    // that the data is plain. Only the first letter of the field name becomes small, hence
    // lZ4Compressed.
    Check(CALL(UploadHighscores({.LZ4Compressed = true})), "UploadHighscores", R"("lZ4Compressed":false)",
          "Uploading highscores.");
    // The HTTP form sends the caller's flag as it was given.
    SignsInFirst(CALL(UploadHighscoresHttp({.LZ4Compressed = true})), "POST /api/game/upload_highscores",
                 R"("LZ4Compressed":true)", "Uploading highscores.");
    Check(CALL(GetHighscores({.TribeType = 12})), "GetHighscores", R"("tribeType":12)", "Retrieve highscores. TribeType: 12");
    // A tribe that is not set goes out as null and is logged as none.
    Check(CALL(GetHighscoresHttp(TribeHighscoresBindingModel())), "POST /api/game/get_highscores", R"("TribeType":null)",
          "Retrieve highscores (httpclient). TribeType: none");
    Check(CALL(UploadTribeRating(UploadTribeRatingBindingModel())), "UploadTribeRating", R"([{")", "Uploading tribe rating.");
    SignsInFirst(CALL(UploadTribeRatingHttp(UploadTribeRatingBindingModel())), "POST /api/game/upload_triberating", R"({")",
                 "Uploading tribe rating.");
    Check(CALL(GetTribeRatings()), "GetTribeRatings", "[]", "Retrieving tribe ratings.");
    // A POST with an empty body, where the hub form sends an empty argument list.
    SignsInFirst(CALL(GetTribeRatingsHttp()), "POST /api/game/get_triberating", "", "Retrieving tribe ratings.");
    Check(CALL(ClearTribeRatings()), "ClearTribeRatings", "[]", "Clearing tribe ratings.");
    SignsInFirst(CALL(ClearTribeRatingsHttp()), "POST /api/game/clear_triberating", "", "Clearing tribe ratings.");
    Check(CALL(UploadNumSingleplayerGames(UploadNumSingleplayerGamesBindingModel())), "UploadNumSingleplayerGames", R"([{")",
          "Uploading number of played singleplayer games.");
    SignsInFirst(CALL(UploadNumSingleplayerGamesHttp(UploadNumSingleplayerGamesBindingModel())),
                 "POST /api/game/upload_numsingleplayergames", R"({")", "Uploading number of played singleplayer games.");
    Check(CALL(StartWeeklyChallengeHttp(WeeklyChallengeBindingModel())), "POST /api/game/start_weekly_challenge", R"({")",
          "Start weekly challenge (httpclient).");
    Check(CALL(GetWeeklyChallengeDataHttp(WeeklyChallengeBindingModel())), "POST /api/game/get_weekly_challenge_data", R"({")",
          "Retrieve weekly challenge data (httpclient).");
    SignsInFirst(CALL(UploadWeeklyChallengeHighscoresHttp(UploadWeeklyChallengeGameBindingModel())),
                 "POST /api/game/upload_weekly_challenge_highscores", R"({")", "Uploading weekly challenge highscore.");
    // The log line holds the full address of the request, with the line's address in front of the
    // path.
    SignsInFirst(CALL(GetStartViewModel(StartBindingModel())), "POST /api/start/get_start_viewmodel", R"("LastSeenNews")",
                 "Getting start viewmodel. <address>/api/start/get_start_viewmodel");
    // A date that is not given is still sent, as null.
    Check(CALL(GetNews(std::nullopt)), "POST /api/news/get_news", R"({"StartDate":null})", "Getting news.");
    Check(CALL(GetVersioning(VersioningBindingModel())), "POST /api/start/get_versioning", R"({")",
          "Getting versioning viewmodel.");
    // The caller passes a bare string and the operation wraps it in an object.
    Check(CALL(LinkAccountAsync("once")), "POST /api/auth/link_cm_account", R"({"Ott":"once"})");
    Check(CALL(StartOauthFlow(CmStartOAuthFlowBindingModel())), "POST /api/cm/start_oauth_flow", R"({")");
    Check(CALL(ConnectChallengermode(CmConnectChallengermodeBindingModel())), "POST /api/cm/connect_challengermode", R"({")");
    Check(CALL(GetChallengermodeConnectionStatus()), "GetChallengermodeConnectionStatus", "[]");
    Check(CALL(GetTournamentList(GetTournamentListBindingModel())), "GetTournamentList", R"([{")");
    Check(CALL(GetTournament(id)), "GetTournament", R"(["<id>"])");
    Check(CALL(SubscribeToTournaments(SubscribeToTournamentsBindingModel())), "SubscribeToTournaments", R"([{")",
          "Subscribing to tournaments");
    Check(CALL(UnSubscribeToTournaments(UnsubscribeToTournamentsBindingModel())), "UnSubscribeToTournaments", R"([{")",
          "Unsubscribing from tournaments");
    Check(CALL(SignupToTournament({id})), "POST /api/cm/signup_tournament", R"("TournamentId":"<id>")",
          "Signup to tournament: <id>");
    Check(CALL(ConfirmTournament({id})), "POST /api/cm/confirm_tournament", R"("TournamentId":"<id>")",
          "Confirm for tournament: <id>");
    Check(CALL(LeaveTournament({id})), "POST /api/cm/leave_tournament", R"("TournamentId":"<id>")", "Leaving tournament: <id>");
    Check(CALL(ListMatchmakingQueues()), "GET /api/cm/list_matchmaking", "");
    Check(CALL(JoinTournamentMatchmaking(JoinTournamentMatchmakingBindingModel())), "POST /api/cm/join_matchmaking", R"({")");
    Check(CALL(LeaveTournamentMatchmaking(LeaveTournamentMatchmakingBindingModel())), "POST /api/cm/leave_matchmaking", R"({")");
    Check(CALL(RespondTournamentMatchmakingOffer(RespondTournamentMatchmakingBindingModel())),
          "POST /api/cm/respond_matchmaking_offer", R"({")");
    Check(CALL(GetTournamentMatchmakingInfo()), "GetTournamentMatchmakingInfo", "[]");
    Check(CALL(GetRecurringLadder()), "GetRecurringLadder", "[]");
    Check(CALL(GetLadderDetails(id)), "GetLadderDetails", R"(["<id>"])");
    Check(CALL(GetLadderPlacements(id)), "GetLadderPlacements", R"(["<id>"])");
    Check(CALL(GetLadderMatches(GetLadderMatchesBindingModel())), "GetLadderMatches", R"([{")");
    Check(CALL(JoinLadder({id})), "POST /api/cm/join_ladder", R"("LadderId":"<id>")", "Join ladder: <id>");
#undef CALL

    size_t all = 0;
    // The lambda is generic and ignores what it is given, as only the number of calls matters. The
    // check compares counts and not names, so a failure here does not tell which operation has no
    // row.
    Operations::ForEach([&](const auto&) { ++all; });
    EXPECT_EQ(checked.size(), all);
    // Errors the adapter handed to ServerResponseHelpers::OnError would otherwise go unnoticed, as
    // a row looks only at its own result.
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(Operation, TheGameThatCameIsLogged)
{
    // Replaces the fixture's bare success with an answer that carries a game.
    peer.AnswerCalls(Fill(R"({"success":true,"data":{"id":"<id>"}})"));
    adapter.log.clear();
    Finish(adapter.CreateGame({}));
    // Asks with a default Guid, so the id found in the log must come from the answer and not from
    // the request.
    Finish(adapter.JoinGame(Guid()));
    EXPECT_EQ(Finish(adapter.SpectateGame(Guid())).Data->Id, id);
    // Contains rather than equality, since each operation also logs a line when it starts.
    for (const char* text : {"Debug: Game created: <id>", "Debug: Game joined: <id>", "Debug: Game loaded: <id>"})
        EXPECT_THAT(adapter.log, Contains(Fill(text)));
}

// The counterpart of the UploadHighscores row in the table: with the option on, the operation
// packs the data and sets the flag itself.
TEST_F(Operation, HighscoresArePickledWhenAskedFor)
{
    // 5000 equal bytes, so that packing has something to gain.
    const std::vector<uint8_t> match(5000, 7);
    adapter.ConfigureLZ4Compression([](LZ4Options& options) { options.UseLZ4Compression = true; });
    Finish(adapter.UploadHighscores({match, std::nullopt}));
    // Reads the message back through the client's own parser, which yields the model as a server
    // would see it.
    const auto sent = HubMessages::Read(peer.Messages().back()).arguments.at(0).Read<UploadHighscoresBindingModel>();
    EXPECT_TRUE(sent.LZ4Compressed);
    // Unpacking must give back exactly the bytes that went in. If the field had not been sent,
    // value() would throw and fail the test.
    EXPECT_EQ(LZ4Pickler::Unpickle(sent.InitialGameStateData.value()), match);
    // State that was not given stays absent and does not turn into a packed empty block.
    EXPECT_FALSE(sent.CurrentGameStateData);
}

// Sends one push for each row and checks that the hook of the same name heard its arguments, in
// the order sent.
TEST_F(Operation, EachPushReachesItsHook)
{
    struct Row {
        std::string name, arguments, heard;
    };
    // The wire form begins field names with a small letter and the expected form with a capital. A
    // match therefore shows that the argument was read into a model and written out again, not
    // passed on as raw text.
    const std::string game = R"({"gameId":"<id>"})", hasGame = R"("GameId":"<id>")", thing = R"({"id":"<id>"})",
                      hasId = R"("Id":"<id>")", bare = R"("<id>")";
    // Where a push has a second argument, the expected piece spans the end of the first: "} 10" is
    // the closing brace of the model, a space and the number. The matchmaking id is again one that
    // a double would round.
    const Row rows[] = {
        {"OnNotify", R"("Hello")", R"("Hello")"},
        {"OnCommand", game, hasGame},
        {"OnGameStateUpdated", game + ",10", "} 10"},
        {"OnGameSummaryUpdated", game + ",6", "} 6"},
        {"OnGameDeleted", bare + ",1", bare + " 1"},
        {"OnMatchmakingGameUpdated", "9007199254740993,2", "9007199254740993 2"},
        {"OnPlayerResigned", R"({"kicked":true})", R"("Kicked":true)"},
        {"OnPlayerSkipped", R"({"skipCount":2})", R"("SkipCount":2)"},
        {"OnInvitation", bare, bare},
        {"OnLobbyInvitation", thing, hasId},
        {"OnGameReadyToStart", bare, bare},
        {"OnFriendsUpdated", R"([{"friendshipStatus":3,"user":)" + UserText() + "}]", R"("FriendshipStatus":3)"},
        {"OnPlayerStatusUpdated", bare + R"(,{"playerOnlineStatus":2})", R"("PlayerOnlineStatus":2)"},
        {"OnLobbyUpdated", thing, hasId},
        {"OnUserUpdated", UserText(), R"("Alias":"Ada")"},
        {"OnFriendRequestReceived", bare, bare},
        {"OnFriendRequestAccepted", bare, bare},
        {"OnActionableGamesUpdated", "4", " 4"},
        {"OnTournamentUpdated", thing + ",1", "} 1"},
        {"OnTournamentPersonalUpdated", R"({"tournamentId":"<id>"})", R"("TournamentId":"<id>")"},
        {"OnTournamentMatchmakingUpdated", "{},2", "} 2"},
    };
    // Fill runs over the finished frame, so it also replaces the ids inside the arguments.
    for (const Row& row : rows)
        peer.Send(Fill(R"({"type":1,"target":")" + row.name + R"(","arguments":[)" + row.arguments + "]}\x1E"));
    // A marker. Pushes on one connection arrive in order, so once this one is heard, the rows
    // before it have been handled too.
    peer.Send(Notice("end"));
    ASSERT_TRUE(RunUntil([&] { return !adapter.told.empty() && adapter.told.back() == R"(OnNotify "end")"; }));
    // One entry more than the rows, for the marker. An assertion, because the loop below indexes
    // by row. The hub's log is printed to show why a push was not delivered.
    ASSERT_EQ(adapter.told.size(), std::size(rows) + 1) << testing::PrintToString(adapter.hubLog);
    for (size_t i = 0; i < std::size(rows); ++i) {
        // The space after the name keeps a longer hook name with the same beginning from matching.
        EXPECT_THAT(adapter.told[i], testing::StartsWith(rows[i].name + ' '));
        EXPECT_THAT(adapter.told[i], HasSubstr(Fill(rows[i].heard)));
    }
}
