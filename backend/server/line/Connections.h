#pragma once

#include "backend/records/PlayerStatus.h"

#include <map>
#include <set>
#include <string>
#include <vector>

namespace Server {

class Socket;

enum class Topic : uint8_t { Commands, Statuses, Lobby, Tournament };

/// One client on the hub.
struct Connection {
    Guid account;
    std::vector<uint8_t> tokenHash;
    Socket* socket = nullptr; // null once it has ended
    std::set<std::pair<Topic, Guid>> subscriptions;
};

/// Who is there, and what each wants to hear of. A restart forgets this, and nothing else.
class Connections {
public:
    explicit Connections(size_t maxUnread) : maxUnread(maxUnread) {}

    using Audience = std::set<Connection*>;
    /// An account with at least one connection.
    struct Visitor {
        std::vector<Connection*> connections; // the oldest first
        PlayerStatus toldStatus;
        int32_t toldActionable = 0;
    };

    void Add(Connection& connection);
    /// The visitor stays, until the others have been told (Presence::TellStatus).
    void Remove(Connection& connection);
    /// Tells the client not to come back, and closes.
    void End(Connection& connection, const std::string& why);
    void Subscribe(Connection& connection, Topic topic, const Guid& id, bool isWanted);

    /// Those of the accounts.
    Audience Of(const std::vector<Guid>& accounts) const;
    Audience Subscribers(Topic topic, const Guid& id) const;
    void Send(const Audience& audience, std::string_view message);
    /// Bytes, over all its connections.
    size_t UnreadBy(const Guid& account) const;

    std::map<Guid, Visitor> visitors;

private:
    void MakeRoom(const Guid& account, size_t size);

    const size_t maxUnread;
    std::map<std::pair<Topic, Guid>, Audience> subscribers;
};

} // namespace Server
