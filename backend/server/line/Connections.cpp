/*
 * Keeps track of which connections belong to which account and which topics they follow, and sends
 * messages to them. Subscriptions are held twice, in the connection and in subscribers, and
 * Subscribe keeps the two in step. Remove undoes both and then clears the socket, which marks the
 * connection as ended.
 */
#include "backend/server/line/Connections.h"

#include "backend/records/HubMessages.h"
#include "backend/server/line/sockets/Line.h"

namespace Server {

void Connections::Add(Connection& connection) { visitors[connection.account].connections.push_back(&connection); }

void Connections::Remove(Connection& connection)
{
    // Makes a second call harmless, as when End has already removed the connection and its socket
    // then reports that it is closed.
    if (!connection.socket) return;
    // Walks a copy, because Subscribe erases from the very set.
    for (const auto& [topic, id] : std::set(connection.subscriptions)) Subscribe(connection, topic, id, false);
    if (const auto visitor = visitors.find(connection.account); visitor != visitors.end())
        std::erase(visitor->second.connections, &connection);
    connection.socket = nullptr;
}

void Connections::End(Connection& connection, const std::string& why)
{
    if (!connection.socket) return;
    connection.socket->Send(HubMessages::Close(why, false));
    connection.socket->Close();
    Remove(connection);
}

void Connections::Subscribe(Connection& connection, Topic topic, const Guid& id, bool isWanted)
{
    const std::pair key(topic, id);
    if (isWanted && connection.socket) {
        connection.subscriptions.insert(key);
        subscribers[key].insert(&connection);
    } else if (connection.subscriptions.erase(key)) {
        subscribers[key].erase(&connection);
        if (subscribers[key].empty()) subscribers.erase(key);
    }
}

Connections::Audience Connections::Of(const std::vector<Guid>& accounts) const
{
    Audience audience;
    for (const Guid& account : accounts)
        if (const auto visitor = visitors.find(account); visitor != visitors.end())
            audience.insert(visitor->second.connections.begin(), visitor->second.connections.end());
    return audience;
}

Connections::Audience Connections::Subscribers(Topic topic, const Guid& id) const
{
    const auto found = subscribers.find({topic, id});
    return found == subscribers.end() ? Audience() : found->second;
}

size_t Connections::UnreadBy(const Guid& account) const
{
    size_t size = 0;
    if (const auto visitor = visitors.find(account); visitor != visitors.end())
        for (const Connection* const connection : visitor->second.connections) size += connection->socket->Unread();
    return size;
}

/// A message alone may be larger than what is allowed.
void Connections::MakeRoom(const Guid& account, size_t size)
{
    // With 100 allowed, 60 and 30 unread and 20 to come, the connection with 60 is dropped. Among
    // equals the oldest goes. The loop relies on Drop to lower Unread.
    for (size_t unread; (unread = UnreadBy(account)) > 0 && unread + size > maxUnread;)
        (*std::ranges::max_element(visitors.at(account).connections, {}, [](const Connection* one) {
            return one->socket->Unread();
        }))->socket->Drop();
}

void Connections::Send(const Audience& audience, std::string_view message)
{
    for (const Connection* const connection : audience) {
        // The connection may have ended since the audience was gathered.
        if (!connection->socket) continue;
        MakeRoom(connection->account, message.size());
        connection->socket->Send(message);
    }
}

} // namespace Server
