#pragma once

#include "logic/model/players/PlayerData.h"

/// The seats of a match that is being set up, by the id of who sits there. Who gets up leaves the seat free, and the next one takes
/// the seat that was left last.
class PlayerSlots {
public:
    PlayerData* Find(const Guid& id) { return const_cast<PlayerData*>(std::as_const(*this).Find(id)); }
    const PlayerData* Find(const Guid& id) const;
    /// False when the id has a seat already.
    bool Add(const Guid& id, PlayerData player);
    /// False when the id has none.
    bool Remove(const Guid& id);
    void Clear();
    int32_t Count() const { return static_cast<int32_t>(seats.size() - freeSeats.size()); }

    /// Calls use(id, player) from seat to seat.
    template<class F> void ForEach(F&& use) const
    {
        for (const std::optional<Seat>& seat : seats)
            if (seat) use(seat->id, seat->player);
    }

private:
    struct Seat {
        Guid id;
        PlayerData player;
    };
    std::optional<Seat>* FindSeat(const Guid& id);

    std::vector<std::optional<Seat>> seats;
    std::vector<size_t> freeSeats; // the one that was left last is at the end
};
