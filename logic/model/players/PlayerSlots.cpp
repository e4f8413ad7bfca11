/*
 * Looks players up by walking the seats, and leaves an empty entry where someone got up, so the
 * others keep their index and ForEach its order.
 */
#include "logic/model/players/PlayerSlots.h"

const PlayerData* PlayerSlots::Find(const Guid& id) const
{
    const std::optional<Seat>* seat = const_cast<PlayerSlots*>(this)->FindSeat(id);
    return seat ? &(*seat)->player : nullptr;
}

bool PlayerSlots::Add(const Guid& id, PlayerData player)
{
    if (Find(id)) return false;
    if (freeSeats.empty()) {
        freeSeats.push_back(seats.size());
        seats.emplace_back();
    }
    // The last free index is taken: after seats 0 and then 2 were left, freeSeats is {0, 2} and
    // the newcomer gets 2.
    seats[freeSeats.back()] = Seat{id, std::move(player)};
    freeSeats.pop_back();
    return true;
}

bool PlayerSlots::Remove(const Guid& id)
{
    std::optional<Seat>* seat = FindSeat(id);
    if (!seat) return false;
    seat->reset();
    freeSeats.push_back(seat - seats.data());
    return true;
}

void PlayerSlots::Clear()
{
    seats.clear();
    freeSeats.clear();
}

std::optional<PlayerSlots::Seat>* PlayerSlots::FindSeat(const Guid& id)
{
    for (std::optional<Seat>& seat : seats)
        if (seat && seat->id == id) return &seat;
    return nullptr;
}
