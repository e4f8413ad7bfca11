/*
 * Creates units, loads and saves them, and keeps track of what they can still do this turn. A unit
 * carries both its type and a pointer to the data of that kind; SetUnitData and Read set the
 * pointer, and the ability checks go through it. The moved and attacked flags together with the
 * effects decide whether it may act. Units that span several tiles are chained by id through
 * follower, and exhausting one passes down that chain.
 */
#include "logic/model/map/UnitState.h"

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/support/ArrayExtensions.h"

// Stands in until a kind is set or when loading finds none, so GetUnitData always has something to
// return.
const ::UnitData UnitState::UNKNOWN;

static bool HasAbility(const UnitData& unitData, UnitAbility::Type ability)
{
    return ArrayExtensions::Contains(unitData.unitAbilities, ability);
}

Held<UnitState> UnitState::Create(const GameState& state, uint8_t playerId, uint32_t currentTurn, const ::UnitData& unitData,
                                  WorldCoordinates coordinates, WorldCoordinates home)
{
    const WorldCoordinates center(state.Map.width / 2, state.Map.height / 2);
    Held<UnitState> unit = MakeHeld<UnitState>();
    unit->SetUnitData(unitData);
    unit->owner = playerId;
    unit->coordinates = coordinates;
    // An independent unit belongs to no city, so the home passed in is dropped.
    unit->home = HasAbility(unitData, UnitAbility::Type::Independent) ? WorldCoordinates::NULL_COORDINATES : home;
    unit->health = static_cast<uint16_t>(unitData.health);
    unit->createdTurn = static_cast<uint16_t>(currentTurn);
    // The vector runs from the unit to the middle; the other way round it would face the edge. On
    // a map of 16 by 16, a unit at (3, 8) gets (5, 0).
    unit->direction = WorldCoordinates::GetDirectionFromDistanceVector(center - coordinates);
    return unit;
}

void UnitState::SetUnitData(const ::UnitData& unitData)
{
    // Only the address is kept, so unitData must outlive the unit. Type and definition change
    // together, or abilities and saved type would disagree.
    definition = &unitData;
    type = unitData.type();
}

bool UnitState::HasEffect(UnitEffect effect) const { return ArrayExtensions::Contains(effects, effect); }

// An effect added twice is held once, so a single RemoveEffect ends it.
void UnitState::AddEffect(UnitEffect effect) { ArrayExtensions::AddOnce(effects, effect); }

void UnitState::RemoveEffect(UnitEffect effect) { ArrayExtensions::Remove(effects, effect); }

static GridDirection DirectionTo(const GameState& state, const UnitState& unit, uint32_t otherId)
{
    const UnitState* other = state.TryGetUnit(otherId);
    return other ? WorldCoordinates::GetDirection(unit.coordinates, other->coordinates) : GridDirection::SW;
}

GridDirection UnitState::FollowerDirection(const GameState& state) const { return DirectionTo(state, *this, follower); }

GridDirection UnitState::LeaderDirection(const GameState& state) const { return DirectionTo(state, *this, leader); }

void UnitState::MakeExhauseted(GameState& state)
{
    moved = attacked = true;
    RemoveEffect(UnitEffect::Boosted);
    // This goes only towards the followers; a leader in front keeps its turn.
    DisableFollowers(state);
}

void UnitState::DisableFollowers(GameState& state) const
{
    uint32_t next = follower;
    // In a match from outside, units may follow each other in a ring.
    for (size_t left = state.Map.tiles.size(); next != 0 && left > 0; --left) {
        // A follower that can't be found ends the chain, and units behind it keep their turn.
        UnitState* unit = state.TryGetUnit(next);
        if (!unit) return;
        unit->moved = unit->attacked = true;
        next = unit->follower;
    }
}

// Having attacked doesn't matter here; only moved and Frozen hold a unit back.
bool UnitState::CanMove() const { return !moved && !HasEffect(UnitEffect::Frozen); }

bool UnitState::CanAttack() const
{
    if (attacked || HasEffect(UnitEffect::Frozen)) return false;
    // A diver has to surface before it attacks; other invisible units may strike while hidden.
    if (HasEffect(UnitEffect::Invisible) && HasAbility(GetUnitData(), UnitAbility::Type::Dive)) return false;
    // Moving uses up the attack, except for units with Dash.
    return !moved || HasAbility(GetUnitData(), UnitAbility::Type::Dash);
}

int32_t UnitState::GetFullCost(const GameState& state) const
{
    const auto cost = [&](::UnitData::Type kind) {
        const ::UnitData* data = state.GetGameLogicData().TryGetData(kind);
        return data ? data->cost : 0;
    };
    // A kind unknown to the rules costs 0. A unit of 5 that carries one of 3 gives 8.
    return cost(type) + (passengerUnit ? cost(passengerUnit->type) : 0);
}

std::string UnitState::ToString() const
{
    return Format("Unit (Id: {0}, Owner: {1}, Type: {2}, Coordinates: {3})", id, owner, type, coordinates);
}

void UnitState::Serialize(ByteWriter& writer, int32_t version) const { WriteFields(writer, *this, version); }

void UnitState::Deserialize(ByteReader& reader, int32_t version) { Read(reader, version, MAX_PASSENGERS); }

void UnitState::Read(ByteReader& reader, int32_t version, int32_t passengersLeft)
{
    // The passenger is read apart from the other fields because the countdown must go with it. The
    // outermost unit starts with 8, so eight passengers inside one another load and a ninth
    // throws, which bounds the recursion on damaged data.
    ReadFields(reader, *this, version, Except(&UnitState::passengerUnit, [&](Held<UnitState>& passenger) {
                   passenger = {};
                   if (!reader.ReadBool()) return;
                   if (passengersLeft == 0) throw ReadError("Too many units inside one another");
                   passenger.emplace().Read(reader, version, passengersLeft - 1);
               }));
    // The definition isn't saved, so it is looked up once type has been read, in the rules of that
    // version. An unknown type is logged and loading goes on.
    const ::UnitData* data = GameState::FindGameLogicData(version).TryGetData(type);
    if (!data) Log::Error("Could not find unitData for {0} in version {1}", type, version);
    definition = data ? data : &UNKNOWN;
}
