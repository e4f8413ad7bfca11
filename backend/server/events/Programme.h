#pragma once

#include "backend/records/Tournaments.h"

namespace Server {

struct TournamentEntry {
    std::string Key, Name;
    std::optional<std::string> Description, Host, Contact, Logo;
    bool Official = false;
    int32_t Slots = 0;
    DateTime Ready, Start;
    ExternalGameSettings Settings;
    FIELDS_OF(TournamentEntry, Key | Required(), Name | Required(), Description, Host, Contact, Logo, Official,
              Slots | Required(), Ready | Required(), Start | Required(), Settings);
};

struct QueueEntry {
    std::string Key, Name;
    std::optional<std::string> Description, Host, Logo;
    int32_t Slots = 0;
    std::optional<DateTime> Opens, Closes;
    ExternalGameSettings Settings;
    FIELDS_OF(QueueEntry, Key | Required(), Name | Required(), Description, Host, Logo, Slots | Required(), Opens, Closes,
              Settings);

    bool IsOpenAt(DateTime now) const { return now >= Opens.value_or(now) && !(Closes && now >= *Closes); }
};

struct LadderEntry {
    std::string Name;
    std::optional<std::string> Description;
    DateTime First;
    int32_t Days = 0;
    std::optional<int32_t> JoinDays;
    FIELDS_OF(LadderEntry, Name | Required(), Description, First | Required(), Days | Required(), JoinDays);
};

/// The events that the operator announces, as they stand in the file; docs/server.md tells of each line. The last good one is kept
/// in the store, so a mistake in the file cancels nothing, not even at a start.
struct Programme {
    std::optional<std::string> Address;
    std::vector<TournamentEntry> Tournaments;
    std::vector<QueueEntry> Queues;
    std::optional<LadderEntry> Ladder;
    FIELDS_OF(Programme, Address, Tournaments, Queues, Ladder);

    /// Throws a sentence that names the place of what is wrong.
    static Programme Read(const std::string& text);

    static constexpr int64_t ONLY_KEY = 0;
    int64_t Key() const { return ONLY_KEY; }
};

} // namespace Server
