/*
 * Boils a match down to one 64-bit number by writing its fields to a buffer and hashing the bytes.
 * The writing follows the field lists through WriteFields, with exceptions for members that would
 * make equal matches differ. Everything is written in the layout of the state's own version, so
 * the digest also depends on that version.
 */
#include "logic/model/bytes/StateDigest.h"

#include "base/Sort.h"
#include "logic/model/GameState.h"

#include <xxhash.h>

namespace {

// As the handler of an exception it writes nothing, and since the field then counts as handled, it
// is skipped altogether.
constexpr auto LEFT_OUT = [](const auto&) {};

/// The entries that say something, by player.
template<class Map, class F> auto Sorted(const Map& map, F&& saysSomething)
{
    // These point into the map, so it must not change while the result is in use.
    std::vector<const typename Map::value_type*> entries;
    for (const auto& entry : map)
        if (saysSomething(entry.second)) entries.push_back(&entry);
    // Ordering by player makes the bytes independent of the order in which the map walks its
    // entries.
    Sort(std::span(entries), [](const auto* a, const auto* b) { return a->first < b->first; });
    return entries;
}

std::vector<uint8_t> ToBytes(const DiplomacyRelation& relation, int32_t version)
{
    ByteWriter writer;
    WriteFields(writer, relation, version);
    return std::move(writer.Bytes());
}

void WritePlayer(ByteWriter& writer, const PlayerState& player, int32_t version)
{
    WriteFields(writer, player, version, Except(&PlayerState::color, LEFT_OUT), // -1 comes back from the bytes as a real colour
                Except(&PlayerState::aggressions,
                       [&](const auto& aggressions) {
                           if (version >= VersionManager::DIPLOMACY_VERSION) return; // from then on they follow from opinions
                           // Zero entries are dropped: {1: 0, 2: 5} writes the same bytes as {2:
                           // 5}, namely the player 2 and the number 5.
                           for (const auto* entry : Sorted(aggressions, [](int32_t value) { return value != 0; })) {
                               writer.Write<uint8_t>(entry->first);
                               writer.Write<int32_t>(entry->second);
                           }
                       }),
                Except(&PlayerState::relations, [&](const auto& relations) {
                    // A relation counts as unused when its bytes equal those of a new one, so
                    // differences in fields that this version does not write are ignored.
                    const std::vector<uint8_t> unused = ToBytes(DiplomacyRelation(), version);
                    for (const auto* entry :
                         Sorted(relations, [&](const auto& relation) { return ToBytes(relation, version) != unused; })) {
                        writer.Write<uint8_t>(entry->first);
                        writer.WriteBytes(ToBytes(entry->second, version));
                    }
                }));
}

} // namespace

uint64_t StateDigest(const GameState& state)
{
    ByteWriter writer;
    // Exceptions reach only the fields of the record they are given for, not those of nested
    // records. The players are therefore written one by one through WritePlayer, in list order and
    // without a count.
    WriteFields(writer, state, state.Version, Except(&GameState::Settings, LEFT_OUT), Except(&GameState::CommandStack, LEFT_OUT),
                Except(&GameState::PlayerStates, [&](const PlayerList& players) {
                    for (const PlayerState& player : players) WritePlayer(writer, player, state.Version);
                }));
    // The seed is part of the result, so digests can be compared only if it is the same
    // everywhere.
    return XXH64(writer.Bytes().data(), writer.Size(), 0);
}
