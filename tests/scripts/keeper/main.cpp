// script-keeper STORE FILE NAME: puts what `match --save` wrote into the store of a server that does not run, as an ended match in
// which the account of that name had the first seat. The director starts it.

#include "backend/server/matches/Results.h"
#include "backend/server/matches/States.h"
#include "backend/server/store/Store.h"
#include "base/AssetFolder.h"
#include "base/Clock.h"
#include "logic/data/RulesFolder.h"
#include "logic/model/GameStateSummary.h"
#include "logic/model/bytes/Serialization.h"
#include "tools/match/play/MatchFile.h"
#include "tools/match/play/MatchRunner.h"

#include <iostream>

namespace {

Server::Account& AccountCalled(Server::Store& store, const std::string& name)
{
    for (const auto& [id, account] : store.accounts.InMemory())
        if (account.User.Alias == name) return store.accounts.Change(id);
    throw std::runtime_error(name + " has never signed in.");
}

void Keep(Server::Store& store, GameState state, Server::Account& account)
{
    Server::Match match;
    GameSummaryViewModel& view = match.View;
    view.GameId = Guid::New();
    view.OwnerId = state.PlayerStates[0].AccountId = account.Key();
    state.Settings.gameName = "The long afternoon";

    Server::States states(store.database);
    const auto commands = std::exchange(state.CommandStack, {});
    states.WriteInitial(view.GameId, Server::States::Encode(state));
    MatchRunner runner(state);
    for (const std::shared_ptr<CommandBase>& command : commands) runner.Run(command);
    states.Write(view.GameId, Server::States::Encode(state));

    view.State = GameSessionState::Ended;
    view.DateCreated = view.DateEnded = Clock::UtcNow();
    view.Participators = {{.UserId = account.Key(), .Name = "", .InvitationState = PlayerInvitationState::Done}};
    view.Result = Server::Results::Of(state);
    GameStateSummary summary = GameStateSummary::Of(state);
    summary.GameType = GameType::Multiplayer; // not in the match itself, whose one person would have won at once
    view.GameSummaryData = SerializationHelpers::ToByteArray(summary, state.Version);
    account.RecentGames.insert(account.RecentGames.begin(), view.GameId);
    store.matches.Add(std::move(match));
    store.Commit();
}

} // namespace

int main(int count, char** arguments)
try {
    if (count != 4) throw std::runtime_error("script-keeper STORE FILE NAME");
    RulesFolder rules(AssetFolder() / "rules");
    QuennoriaDataManager::provider = &rules;
    Server::Store store(arguments[1]);
    Keep(store, ReadMatch(arguments[2]), AccountCalled(store, arguments[3]));
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
