/*
 * Plays the backend's part for a client under test: it holds one match, executes the commands it
 * is sent on the current state, and serializes both states for whoever fetches the game. Hub calls
 * end in Answer, and HTTP requests pass through Http to Serve. Both paths note the request in
 * asked and wait at least one frame, so a test has to run frames before a response comes. The
 * public Play and PlayOther change the same current state without going through a request.
 */
#pragma once

#include "client/core/storage/Paths.h"
#include "logic/engine/ActionManager.h"
#include "logic/engine/CommandBase.h"
#include "stage/core/Waits.h"
#include "tests/support/RecordingAdapter.h"
#include "tests/support/SignInAs.h"
#include "tools/match/play/MatchRunner.h"
#include "tools/match/prepared/PreparedMatch.h"

using Pushed = std::vector<QuennoriaCommandViewModel>;

/// The other end of the line: it keeps one match, answers a frame later, and does as the test says.
class TableServer : public RecordingAdapter {
public:
    explicit TableServer(PreparedMatch prepared) : RecordingAdapter("http://localhost"), match(std::move(prepared))
    {
        // Http keeps a reference to this object, so the server must stay where it was built.
        UseHttpClient(std::make_unique<Http>(*this));
        // The login lasts far beyond the 2026 at which StageTest freezes the clock, so it does not
        // lapse within a test.
        ClientUserData = {.User = QuennoriaUserViewModel(), .JwtToken = "a token", .ExpiresAt = DateTime({2100, 1, 1, 0, 0, 0})};
    }

    /// Of two people in their third turn, unless said otherwise. The first is signed in from now on.
    static PreparedMatch MakeMatch(std::vector<std::string> words = {"42", "--players", "2", "--size", "11", "--people", "2",
                                                                     "--turn", "3"})
    {
        PreparedMatch match = PreparedMatch::Make(std::move(words));
        const Guid account = SignInAs(Guid::New());
        // Serve sends both states to the client, so both must name the same account.
        for (GameState* state : {&match.initial, &match.current}) {
            state->Settings.gameType = GameType::Multiplayer;
            state->PlayerStates[0].AccountId = account;
        }
        return match;
    }

    /// The other player plays until it is the first one's turn, or so many commands.
    Pushed PlayOther(size_t most = 1000)
    {
        Pushed pushed;
        // The turn is checked before each command: if it is player 1's already, nothing is played
        // and the list is empty.
        for (MatchRunner runner(match.current); match.current.CurrentPlayer() != 1 && pushed.size() < most;)
            pushed.push_back(Play(runner, runner.ChooseCommand()));
        return pushed;
    }
    /// Somebody gives that command, or the server does.
    Pushed Play(const std::shared_ptr<CommandBase>& command)
    {
        MatchRunner runner(match.current);
        return {Play(runner, command)};
    }
    std::vector<uint8_t> StateBytes() const { return SerializationHelpers::ToByteArray(match.current, match.current.Version); }

    PendingResponse<ResponseViewModel> SendCommand(SendCommandBindingModel model) override
    {
        std::string error;
        // The order of the checks matters: a refused or misplaced command must not reach
        // ExecuteCommand, which changes the match. With 7 commands on the stack, only index 7 is
        // executed; 6 or 8 gets a failure. All this happens before Answer waits, so the match has
        // moved on while the reply is still held back.
        return Answer(
            "command",
            !refuses && model.Command->CommandIndex == std::ssize(match.current.CommandStack) &&
                ActionManager(match.current).ExecuteCommand(CommandBase::FromByteArray(*model.Command->SerializedData), error));
    }
    // Only the reply depends on refuses; the match itself stays as it was.
    PendingResponse<ResponseViewModel> Resign(ResignBindingModel) override { return Answer("resign", !refuses); }
    // Subscribing, unsubscribing and being done succeed even while refuses is set.
    PendingResponse<ResponseViewModel> SubscribeToGame(SubscribeToGameBindingModel) override { return Answer("subscribe"); }
    PendingResponse<ResponseViewModel> UnsubscribeToGame(UnsubscribeToGameBindingModel) override { return Answer("unsubscribe"); }
    PendingResponse<ResponseViewModel> SetParticipationDone(SetParticipationDoneBindingModel) override { return Answer("done"); }
    PendingResponse<ResponseViewModel> SaveGame(SaveGameBindingModel) override { return Answer("save", !refuses); }
    PendingResponseList<GameSummaryViewModel> GetRecentGames(RecentGamesBindingModel) override { return List("recent", recent); }
    PendingResponseList<GameSummaryViewModel> GetSavedGames() override { return List("saved", saved); }

    PreparedMatch match;
    std::vector<GameSummaryViewModel> recent, saved;
    GameSummaryViewModel summary;
    // Hub calls read it when they are made, Serve only after its wait.
    bool refuses = false;
    ErrorCode refusal = ErrorCode::GameNotFound; // over HTTP
    bool isSlow = false;                         // over HTTP, until the test says otherwise
    bool isHubSlow = false;                      // the same of its answers to commands and the like
    // Hub calls and HTTP requests in one list, in order of arrival.
    std::vector<std::string> asked;

private:
    QuennoriaCommandViewModel Play(MatchRunner& runner, const std::shared_ptr<CommandBase>& command) const
    {
        // Read before the command runs: with 7 on the stack it gets place 7, the index SendCommand
        // would demand of it.
        const auto place = static_cast<int32_t>(match.current.CommandStack.size());
        runner.Run(command);
        return {CommandBase::ToByteArray(*command, match.current.Version), place};
    }

    struct Http : ::BackendHttpClient {
        explicit Http(TableServer& server) : server(server) {}
        Task<HttpResponseMessage> SendAsync(HttpRequestMessage request) override { return server.Serve(std::move(request)); }
        TableServer& server;
    };

    // The text is taken by value, for the coroutine goes on after the caller's temporaries are
    // gone.
    PendingResponse<ResponseViewModel> Answer(std::string what, bool success = true)
    {
        asked.push_back(what);
        // The flag is looked at after each frame, so even a quick answer takes one, and a slow one
        // comes once the test clears it.
        do co_await NextFrame();
        while (isHubSlow);
        ServerResponse<ResponseViewModel> response{ResponseViewModel()};
        response.Success = success;
        co_return response;
    }
    PendingResponseList<GameSummaryViewModel> List(std::string what, std::vector<GameSummaryViewModel> games)
    {
        const ServerResponse<ResponseViewModel> answer = co_await Answer(what, !refuses);
        // A refused list still carries its games; only Success tells the difference.
        ServerResponseList<GameSummaryViewModel> response(games);
        response.Success = answer.Success;
        co_return response;
    }
    Task<HttpResponseMessage> Serve(HttpRequestMessage request)
    {
        // What follows the last slash: "a/b/upload_highscores" becomes "upload_highscores".
        // Without a slash, rfind gives npos, which plus 1 wraps to 0 and keeps the whole path.
        const std::string what = request.Address.Path.substr(request.Address.Path.rfind('/') + 1);
        asked.push_back(what);
        do co_await NextFrame();
        while (isSlow);
        // Built after the wait, so commands played in the meantime are in it.
        GameViewModel game;
        game.InitialGameStateData = SerializationHelpers::ToByteArray(match.initial, match.initial.Version);
        game.CurrentGameStateData = StateBytes();
        HttpResponseMessage response{200};
        // A refusal also travels with status 200, its error in the body. A name not listed here
        // gets the whole game.
        if (refuses)
            response.Body = ToJson(ServerResponse<ResponseViewModel>(refusal, "No", std::nullopt));
        else if (what == "get_game_summary_view_model")
            response.Body = ToJson(ServerResponse<GameSummaryViewModel>(summary));
        else if (what == "upload_highscores")
            response.Body = ToJson(ServerResponse<ResponseViewModel>(ResponseViewModel()));
        else
            response.Body = ToJson(ServerResponse<GameViewModel>(game));
        request.OnArrival(response);
        co_return response;
    }
};
