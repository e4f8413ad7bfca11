/*
 * Pairs a player's online status with a game, and adds two fixed states, equality and a hash, so
 * it can serve as a key.
 */
#pragma once

#include "backend/records/Enumerations.h"
#include "backend/records/Marks.h"
#include "base/Guid.h"

/// Whether a player is there, and in which game.
struct PlayerStatus {
    ::PlayerOnlineStatus PlayerOnlineStatus = PlayerOnlineStatus::Offline;
    Guid GameId; // empty unless playing
    FIELDS_OF(PlayerStatus, PlayerOnlineStatus, GameId);

    // Only declared here, since the class is still incomplete; the constexpr definitions follow
    // below it.
    static const PlayerStatus Offline;
    static const PlayerStatus Online;
    static PlayerStatus PlayingGame(const Guid& gameId) { return {PlayerOnlineStatus::PlayingGame, gameId}; }

    friend bool operator==(const PlayerStatus&, const PlayerStatus&) = default;
};
inline constexpr PlayerStatus PlayerStatus::Offline{PlayerOnlineStatus::Offline, Guid()};
inline constexpr PlayerStatus PlayerStatus::Online{PlayerOnlineStatus::Online, Guid()};

template<> struct std::hash<PlayerStatus> {
    size_t operator()(const PlayerStatus& status) const
    {
        // Equal statuses hash alike; a status of value 1 mixes 397 into the id's hash.
        return std::hash<Guid>()(status.GameId) ^ static_cast<uint32_t>(status.PlayerOnlineStatus) * 397;
    }
};
