/*
 * Turns the operator's text into a Programme whose entries have been checked, or throws at the
 * first mistake. Read parses the text, then goes through the address, the tournaments, the queues
 * and the ladder, and changes only the address's last slash and the zone of the times. Tournaments
 * and queues share CheckEntries, which differs for them only in the most slots allowed.
 */
#include "backend/server/events/Programme.h"

#include "backend/server/events/Rounds.h"
#include "backend/server/lobbies/Setup.h"
#include "base/Log.h"
#include "base/Text.h"

namespace Server {

static void DemandOfEntry(bool holds, std::string_view place, std::string_view sentence)
{
    if (!holds) throw std::runtime_error(Format("{0}: {1}", place, sentence));
}

/// Clients would take a time without zone for one of their own.
static void TakeAsUtc(DateTime& time) { time = DateTime(time.Ticks()); }

// Keys must differ within one list only; a tournament and a queue may share one. The count
// includes the entry itself, hence 1. A bad Key is reported under the Name, since the Key may be
// empty or stand twice.
template<class Entry> static void CheckEntries(const std::vector<Entry>& entries, int32_t maxSlots)
{
    for (const Entry& entry : entries) {
        DemandOfEntry(!entry.Key.empty() && std::ranges::count(entries, entry.Key, &Entry::Key) == 1, entry.Name,
                      "It needs a Key of its own.");
        DemandOfEntry(!Trim(entry.Name).empty(), entry.Key, "It needs a Name.");
        DemandOfEntry(entry.Slots >= 2 && entry.Slots <= maxSlots, entry.Key, Format("Slots go from 2 to {0}.", maxSlots));
        // The settings are tried on a lobby as the rounds would make it. A refusal is thrown anew
        // with the entry's Key in front, so the operator can find the place.
        try {
            Setup::Check(Rounds::LobbyFor(entry.Name, entry.Settings));
        } catch (const ServerException& refusal) {
            DemandOfEntry(false, entry.Key, refusal.what());
        }
    }
}

Programme Programme::Read(const std::string& text)
{
    constexpr int32_t MAX_DAYS = 3660;
    Programme read = FromJson<Programme>(text);
    if (std::optional<std::string>& address = read.Address) {
        DemandOfEntry(address->starts_with("https://") || address->starts_with("http://"), "Address", "It begins with https://.");
        if (address->ends_with('/')) address->pop_back();
    }
    CheckEntries(read.Tournaments, 64);
    for (TournamentEntry& entry : read.Tournaments) {
        // Equal times are refused too.
        DemandOfEntry(entry.Ready < entry.Start, entry.Key, "Ready comes before Start.");
        TakeAsUtc(entry.Ready);
        TakeAsUtc(entry.Start);
    }
    CheckEntries(read.Queues, 8);
    for (QueueEntry& entry : read.Queues) {
        // Either end may be missing, and then there is no order to check.
        DemandOfEntry(!entry.Opens || !entry.Closes || *entry.Opens < *entry.Closes, entry.Key, "Opens comes before Closes.");
        if (entry.Opens) TakeAsUtc(*entry.Opens);
        if (entry.Closes) TakeAsUtc(*entry.Closes);
    }
    if (std::optional<LadderEntry>& ladder = read.Ladder) {
        DemandOfEntry(ladder->Days >= 1 && ladder->Days <= MAX_DAYS, "Ladder", Format("Days go from 1 to {0}.", MAX_DAYS));
        // Without JoinDays one may join for the whole length: Days of 30 gives 30, which passes
        // the next check.
        const int32_t joinDays = ladder->JoinDays.value_or(ladder->Days);
        DemandOfEntry(joinDays >= 1 && joinDays <= ladder->Days, "Ladder", "JoinDays go from 1 to Days.");
        TakeAsUtc(ladder->First);
    }
    // As an error, since the operator's log shows nothing less.
    if (read.Tournaments.empty() && !read.Queues.empty())
        Log::Error("Warning: the events have queues but no tournament, and the game lists queues only beside one.");
    return read;
}

} // namespace Server
