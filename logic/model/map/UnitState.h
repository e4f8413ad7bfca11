#pragma once

#include "logic/data/SkinData.h"
#include "logic/data/UnitData.h"
#include "logic/model/bytes/RecordBytes.h"
#include "logic/model/map/WorldCoordinates.h"
#include "logic/model/support/Held.h"
#include "logic/model/support/ShortList.h"

struct GameState;
struct PlayerState;

ENUMERATION(UnitEffect, uint16_t, Frozen = 0, Poisoned = 1, Boosted = 2, Invisible = 3, Bubble = 4);

/// One unit. It stands on a tile, which holds it, or is the passenger of another unit. What its kind can do is asked in
/// UnitDataExtensions.
struct UnitState {
    /// More passengers than this inside one another are no match that was ever played.
    static constexpr int32_t MAX_PASSENGERS = 8;

    uint32_t id = 0;       // from GameState::GetNextUnitId; 0 is none
    uint32_t leader = 0;   // the unit in front, for a part of a unit that covers several tiles
    uint32_t follower = 0; // the unit behind
    uint8_t owner = 0;
    int16_t style = -1; // the climate that its look comes from; -1 is that of its tribe
    SkinType skinType = SkinType::Default;
    UnitData::Type type = UnitData::Type::None;
    WorldCoordinates coordinates;
    WorldCoordinates home;                       // the city that supports it; NULL_COORDINATES for none
    WorldCoordinates previousTurnEndCoordinates; // where its last turn ended; not saved
    Held<UnitState> passengerUnit;
    uint16_t health = 10; // in tenths of what players see
    uint16_t promotionLevel = 0;
    uint16_t xp = 0; // enemies it has killed
    bool moved = false;
    bool attacked = false;
    GridDirection direction = GridDirection::S;
    bool flipped = false;
    uint16_t createdTurn = 0;
    ShortList<UnitEffect, 6> effects;

    /// A new unit that faces the middle of the map. Its id is still 0.
    static Held<UnitState> Create(const GameState& state, uint8_t playerId, uint32_t currentTurn, const UnitData& unitData,
                                  WorldCoordinates coordinates, WorldCoordinates home);

    /// What its kind is by the rules of its match. A kind that they don't know has all numbers 0 and no abilities.
    const ::UnitData& GetUnitData() const { return *definition; }
    /// Makes it a unit of that kind.
    void SetUnitData(const ::UnitData& unitData);

    bool HasEffect(UnitEffect effect) const;
    void AddEffect(UnitEffect effect);
    void RemoveEffect(UnitEffect effect);
    bool HasFollower() const { return follower != 0; }
    bool HasLeader() const { return leader != 0; }
    /// SW when there is nobody.
    GridDirection FollowerDirection(const GameState& state) const;
    GridDirection LeaderDirection(const GameState& state) const;
    /// Nothing more to do this turn, for the unit and all that follow it.
    void MakeExhauseted(GameState& state);
    void DisableFollowers(GameState& state) const;

    bool CanMove() const;
    bool CanAttack() const;
    /// The price of the unit and of its passenger.
    int32_t GetFullCost(const GameState& state) const;

    // ---- Who is who to whom (UnitStateQueries.cpp)

    /// It belongs to the player or is protected from it by peace.
    bool HasActivePeaceTreaty(const GameState& state, const PlayerState& player) const;
    bool IsFreezable(const GameState& state, const PlayerState& player) const;
    /// The viewer does not see it, though it sees the tile.
    bool IsInvisible(const GameState& state, uint8_t viewerId) const;
    /// Somebody whom its owner can't see stands beside it.
    bool IsDetectingHiddenUnits(const GameState& state) const;

    std::string ToString() const;

    FIELDS_OF(UnitState, id, owner, type | As<uint16_t>(), follower, leader, coordinates, home, health, promotionLevel, xp, moved,
              attacked, flipped, createdTurn, passengerUnit, effects, style, direction | As<uint8_t>(),
              skinType | As<uint16_t>() | Since{VersionManager::TRIBE_SKINS_VERSION_2})
    void Serialize(ByteWriter& writer, int32_t version) const;
    void Deserialize(ByteReader& reader, int32_t version);

private:
    void Read(ByteReader& reader, int32_t version, int32_t passengersLeft);

    static const ::UnitData UNKNOWN;
    const ::UnitData* definition = &UNKNOWN;
};
