#pragma once

#include "base/DateTime.h"

#include <deque>
#include <map>

namespace Server {

/// How often each has done something lately. A restart forgets it.
template<class Key> class Tally {
public:
    explicit Tally(TimeSpan memory) : memory(memory) {}

    size_t Count(const Key& who, DateTime now)
    {
        const auto isOver = [&](DateTime time) { return now - time >= memory || time > now; }; // the clock may have been set back
        for (; !deeds.empty() && isOver(deeds.front().first); deeds.pop_front())
            if (const auto found = counts.find(deeds.front().second); --found->second == 0) counts.erase(found);
        const auto found = counts.find(who);
        return found == counts.end() ? 0 : found->second;
    }
    void Add(const Key& who, DateTime now)
    {
        deeds.emplace_back(now, who);
        ++counts[who];
    }

private:
    TimeSpan memory;
    std::deque<std::pair<DateTime, Key>> deeds; // the oldest first
    std::map<Key, size_t> counts;
};

} // namespace Server
