#pragma once

#include "base/Clock.h"

#include <deque>
#include <map>

namespace Server {

/// Whether so much time lies between them. The clock may have been set back since.
constexpr bool HasPassed(TimeSpan time, DateTime since, DateTime now) { return now - since >= time || since - now >= time; }

/// The clock has been set back since, by more than a usual correction: what counts from that moment counts from now. One that shows
/// another year has rather not been set yet. That may also be so just after the machine was switched on, for some forget the time;
/// and what such a clock touched would be old in a minute.
inline bool IsAhead(DateTime moment, DateTime now)
{
    return moment - now > TimeSpan::FromSeconds(10) && moment - now < TimeSpan::FromDays(365) &&
           Clock::Uptime() >= TimeSpan::FromMinutes(10);
}

/// How often each has done something lately. A restart forgets it.
template<class Key> class Tally {
public:
    explicit Tally(TimeSpan memory) : memory(memory) {}

    size_t Count(const Key& who, DateTime now)
    {
        for (; !deeds.empty() && HasPassed(memory, deeds.front().first, now); deeds.pop_front())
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
