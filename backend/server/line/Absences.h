#pragma once

#include "backend/server/line/Connections.h"
#include "base/DateTime.h"

#include <algorithm>
#include <utility>

namespace Server {

/// Who waits for something live has to be there. This knows for how long those who wait have not been.
class Absences {
public:
    /// Asked again and again with all who wait. Gives those who have been offline for a minute.
    std::set<Guid> Follow(const Connections& connections, const std::set<Guid>& waiting, DateTime now)
    {
        constexpr TimeSpan LONGEST_STEP = TimeSpan::FromSeconds(10); // more is a leap of the clock, in which nobody was missed
        const TimeSpan step = std::clamp(now - std::exchange(lastTime, now), TimeSpan(), LONGEST_STEP);
        const std::map<Guid, TimeSpan> earlier = std::exchange(missing, {});
        std::set<Guid> gone;
        for (const Guid& user : waiting) {
            if (connections.visitors.contains(user)) continue;
            const auto known = earlier.find(user);
            missing[user] = known == earlier.end() ? TimeSpan() : known->second + step;
            if (missing[user] >= TimeSpan::FromMinutes(1)) gone.insert(user);
        }
        return gone;
    }

private:
    std::map<Guid, TimeSpan> missing;
    DateTime lastTime;
};

} // namespace Server
