#include "client/core/storage/DiskSerializationHelpers.h"
#include "tests/bench/Yardstick.h"
#include "tests/support/LateMatch.h"

/// What is saved of a match: how it began and how it stands.
struct TwoStates {
    const GameState& initial;
    const GameState& current;
    void Serialize(ByteWriter& writer, int32_t version) const
    {
        initial.Serialize(writer, version);
        current.Serialize(writer, version);
    }
    void Deserialize(ByteReader&, int32_t) {}
};

/// After nearly every order, while somebody plays.
static void PackMatchToSave(benchmark::State& state)
{
    const TestMatch match = MakeLateMatch();
    const TwoStates save{match, match};
    MeasureInSorts(state, 0.5, [&] { DiskSerializationHelpers::ToLZ4CompressedByteArray(save, match.Version); });
}
BENCHMARK(PackMatchToSave)->Unit(benchmark::kMicrosecond);
