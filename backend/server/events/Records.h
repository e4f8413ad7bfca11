#pragma once

#include "backend/records/Ladders.h"
#include "backend/server/events/Cup.h"

/// What is kept of queues and the ladder.
namespace Server {

/// One who takes part in a queue: waits, has an offer, or plays.
struct Seeker {
    Guid Account;
    DateTime JoinedAt;
    std::optional<Guid> Offer; // the same for all who have it; the tournament that comes of it has this id
    DateTime Deadline;
    bool HasAccepted = false;
    bool IsPlaying = false;
    FIELDS_OF(Seeker, Account, JoinedAt, Offer, Deadline, HasAccepted, IsPlaying);

    bool IsAsked() const { return Offer && !IsPlaying; }
};

struct Queue {
    Guid Id;
    QueueEntry Entry;
    std::vector<Seeker> Seekers; // in the order of coming, so whose offer has failed is in front again
    FIELDS_OF(Queue, Id, Entry, Seekers);

    Guid Key() const { return Id; }
};

struct Climber {
    Guid Account;
    int32_t Wins = 0, Losses = 0;
    DateTime JoinedAt;
    FIELDS_OF(Climber, Account, Wins, Losses, JoinedAt);
};

struct Bout {
    std::string Name;
    DateTime Began;
    Guid Winner, Loser;
    FIELDS_OF(Bout, Name, Began, Winner, Loser);
};

/// It is in the store from when somebody joins.
struct Season {
    LadderViewModel View;
    std::vector<Climber> Climbers; // who has got to a result earlier stands earlier
    std::vector<Bout> Bouts;
    FIELDS_OF(Season, View, Climbers, Bouts);

    Guid Key() const { return View.Id; }
};

} // namespace Server
