/*
 * Works out from connections, subscriptions and games whether a player is offline, online or
 * playing, and how many games wait for them. The visitor entry of a connected account keeps the
 * status and the count last told. TellStatus and Recount compare with these and send only what
 * differs. Arrive has to run first, since without an entry both do nothing.
 */
#include "backend/server/accounts/Presence.h"

#include "backend/server/accounts/Accounts.h"
#include "base/Clock.h"

namespace Server::Presence {

// Playing means that one of the account's connections is subscribed to the commands of a running
// match that is in memory. The first such match found is the one named.
PlayerStatus StatusOf(Service& service, const Guid& account)
{
    const Connections::Audience connections = service.connections.Of({account});
    for (const Connection* const connection : connections)
        for (const auto& [topic, id] : connection->subscriptions)
            if (const auto match = service.store.matches.InMemory().find(id);
                topic == Topic::Commands && match != service.store.matches.InMemory().end() && match->second.IsRunning())
                return PlayerStatus::PlayingGame(id);
    return connections.empty() ? PlayerStatus::Offline : PlayerStatus::Online;
}

int32_t CountActionable(Service& service, const Guid& id)
{
    const Account* const account = service.store.accounts.Find(id);
    if (!account) return 0;
    int32_t count = 0;
    for (const Guid& game : service.store.matches.WithoutGone(account->Games)) {
        const Match& match = service.store.matches.At(game);
        // FindParticipator is used without a check, so each match in an account's list of games
        // must have that account among its participators. A match in which one is both on the move
        // and invited counts once.
        count += match.OnTheMove == id || FindParticipator(match, id)->InvitationState == PlayerInvitationState::Invited;
    }
    for (const auto& [key, lobby] : service.store.lobbies.InMemory())
        count += TakesPart(FindParticipator(lobby, id)) && lobby.View.GetWaitingForPlayersCount() == 0 &&
                 LobbyHelpers::IsActionable(lobby.View, id, Clock::UtcNow());
    return count;
}

void Arrive(Service& service, Connection& connection)
{
    service.connections.Add(connection);
    // The entry exists only once the connection has been added. With a limit of 3, a fourth
    // connection ends the first in the list rather than being turned away itself.
    Connections::Visitor& visitor = service.connections.visitors.at(connection.account);
    if (visitor.connections.size() > service.options.limits.connectionsOfAccount)
        service.connections.End(*visitor.connections.front(), "You are connected from too many places.");
    // Noted without being sent, so the next Recount pushes only if the number has moved since the
    // arrival.
    visitor.toldActionable = CountActionable(service, connection.account);
    TellStatus(service, connection.account);
}

void TellStatus(Service& service, const Guid& id)
{
    const auto visitor = service.connections.visitors.find(id);
    if (visitor == service.connections.visitors.end()) return;
    const PlayerStatus status = StatusOf(service, id);
    const bool hasChanged = std::exchange(visitor->second.toldStatus, status) != status;
    // The entry goes with the last connection. The iterator is void after this, so the comparison
    // with the told status has to come before.
    if (status == PlayerStatus::Offline) service.connections.visitors.erase(visitor);
    const Account* const account = service.store.accounts.Find(id);
    if (!hasChanged || !account) return;
    Connections::Audience audience = service.connections.Of(Accounts::FriendsOf(*account));
    // Besides friends, those who follow the statuses of one of the account's games are told, even
    // if they are strangers.
    for (const Guid& game : account->Games) audience.merge(service.connections.Subscribers(Topic::Statuses, game));
    service.connections.Send(audience, HubMessages::Push(Callbacks::OnPlayerStatusUpdated.name, id, status));
}

void Recount(Call& call, std::vector<Guid> accounts)
{
    // Keeps the service and its own copy of the ids. Counting waits until the call is done, and
    // each visitor is looked up then, as they may have left.
    call.Afterwards([&service = call.service, accounts = std::move(accounts)] {
        for (const Guid& id : accounts) {
            const auto visitor = service.connections.visitors.find(id);
            if (visitor == service.connections.visitors.end()) continue;
            const int32_t count = CountActionable(service, id);
            if (std::exchange(visitor->second.toldActionable, count) != count)
                service.connections.Send(service.connections.Of({id}),
                                         HubMessages::Push(Callbacks::OnActionableGamesUpdated.name, count));
        }
    });
}

static PlayersStatusesResponse StatusesOf(Call& call, const std::vector<Guid>& accounts)
{
    PlayersStatusesResponse response;
    auto& statuses = response.Statuses.emplace();
    for (const Guid& id : accounts) statuses[id.ToString()] = StatusOf(call.service, id);
    return response;
}

PlayersStatusesResponse GetFriendsStatuses(Call& call)
{
    return StatusesOf(call, Accounts::FriendsOf(Accounts::Require(call, call.caller)));
}

PlayersStatusesResponse Subscribe(Call& call, const SubscribeToGameParticipantsStatusesBindingModel& request)
{
    call.Subscribe(Topic::Statuses, request.GameId, request.Subscribe);
    return StatusesOf(call, IdsOf(call.store.matches.At(request.GameId)));
}

} // namespace Server::Presence
