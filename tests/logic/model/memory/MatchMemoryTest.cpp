#include "tests/support/FullMatch.h"

#include "base/SubtractiveRandom.h"
#include "logic/model/StateDigest.h"

#include <atomic>
#include <cstdlib>
#include <malloc.h>
#include <new>

// This program counts what it allocates.

namespace {

std::atomic<size_t> allocations, used, mostUsed;

void* Allocate(size_t size)
{
    void* memory = std::malloc(size);
    if (!memory) throw std::bad_alloc();
    ++allocations;
    const size_t now = used += malloc_usable_size(memory);
    if (now > mostUsed) mostUsed = now;
    return memory;
}

void Release(void* memory)
{
    if (memory) used -= malloc_usable_size(memory);
    std::free(memory);
}

} // namespace

void* operator new(size_t size) { return Allocate(size); }
void* operator new[](size_t size) { return Allocate(size); }
void operator delete(void* memory) noexcept { Release(memory); }
void operator delete[](void* memory) noexcept { Release(memory); }
void operator delete(void* memory, size_t) noexcept { Release(memory); }
void operator delete[](void* memory, size_t) noexcept { Release(memory); }

namespace {

TEST(MatchMemory, TilesNeedNoneOfTheirOwn)
{
    SmallWorld::Install();
    const auto allocationsToRead = [](uint16_t size) {
        ByteWriter writer;
        MapData(size, size).Serialize(writer, 111);
        ByteReader reader(writer.Bytes());
        const size_t before = allocations;
        MapData map;
        map.Deserialize(reader, 111);
        return allocations - before;
    };
    EXPECT_EQ(allocationsToRead(30), allocationsToRead(11));
}

/// Whatever arrives, it ends as a match or as a refusal, and takes no more memory than so many bytes can ask for.
TEST(MatchMemory, DamagedMatchesHurtNobody)
{
    const GameState match = MakeFullMatch();
    const std::vector<uint8_t> sound = SerializationHelpers::ToByteArray(match, match.Version);
    SubtractiveRandom random(7);
    const auto place = [&](const std::vector<uint8_t>& bytes) { return random.Next(static_cast<int32_t>(bytes.size())); };
    const std::function<void(std::vector<uint8_t>&)> damages[]{
        [&](auto& bytes) { bytes[place(bytes)] ^= static_cast<uint8_t>(1 << random.Next(8)); },
        [&](auto& bytes) { bytes[place(bytes)] = static_cast<uint8_t>(random.Next(256)); },
        [&](auto& bytes) { bytes.resize(place(bytes) + 1); },
        [&](auto& bytes) { // a count that promises much
            const size_t at = place(bytes);
            for (size_t i = at; i < std::min(at + 2 + 2 * random.Next(2), bytes.size()); ++i) bytes[i] = i % 2 ? 0x7F : 0xFF;
        },
    };
    int32_t matches = 0;
    constexpr int32_t COPIES = 100'000;
    for (int32_t i = 0; i < COPIES; ++i) {
        std::vector<uint8_t> bytes = sound;
        for (int32_t left = 1 + random.Next(3); left > 0; --left) damages[random.Next(4)](bytes);
        const size_t before = mostUsed = used.load();
        if (const auto read = SerializationHelpers::FromByteArray<GameState>(bytes)) {
            ++matches;
            StateDigest(*read);
        }
        ASSERT_LT(mostUsed - before, 100 * sound.size() + 100'000) << "copy " << i;
    }
    EXPECT_GT(matches, COPIES / 10); // some damage changes only a number
    EXPECT_LT(matches, COPIES * 9 / 10);
}

} // namespace
