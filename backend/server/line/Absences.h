#pragma once

#include "backend/server/line/Connections.h"
#include "base/DateTime.h"

#include <utility>

namespace Server {

/// Who waits for something live has to be there. This knows since when those who wait are not.
class Absences {
public:
    /// Asked again and again with all who wait. Gives those who have been offline for a minute.
    std::set<Guid> Follow(const Connections& connections, const std::set<Guid>& waiting, DateTime now)
    {
        const std::map<Guid, DateTime> earlier = std::exchange(since, {});
        std::set<Guid> gone;
        for (const Guid& user : waiting) {
            if (connections.visitors.contains(user)) continue;
            since[user] = earlier.contains(user) ? earlier.at(user) : now;
            if (now - since[user] >= TimeSpan::FromMinutes(1)) gone.insert(user);
        }
        return gone;
    }

private:
    std::map<Guid, DateTime> since;
};

} // namespace Server
