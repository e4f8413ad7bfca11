/*
 * Checks the frame in which records are saved: a version in four bytes, then the fields in their
 * declared order. A sample record with differing kinds of field goes there and back, is compared
 * byte by byte, and is cut short at each length to see it refused. The rest covers what depends on
 * versions, and a hash whose results must be the same everywhere.
 */
#include "logic/model/bytes/RecordBytes.h"
#include "logic/model/map/WorldCoordinates.h"
#include "logic/model/support/Held.h"
#include "logic/model/support/XXHash.h"
#include "tests/support/LogRecorder.h"

namespace envelope_test {

using ::testing::ElementsAre;
using ::testing::StartsWith;

// 300 does not fit into one byte, so a field that is stored too narrowly shows up.
enum class Mood : int32_t { Calm, Angry = 300 };

/// A record with one of each kind of field.
struct Sample {
    Mood mood = Mood::Calm;
    int32_t height = -1;
    std::string name;
    std::optional<Guid> account;
    std::vector<Mood> moods;
    SmallMap<uint8_t, int32_t> grudges;
    Held<WorldCoordinates> home;
    bool isLate = false;

    // As sets the stored width, Counted the width of the count, and Since the first version that
    // has the field.
    FIELDS_OF(Sample, mood | As<uint16_t>(), height | As<int16_t>(), name, account, moods | As<int16_t>() | Counted<uint8_t>(),
              grudges, home, isLate | Since{60})
    void Serialize(ByteWriter& writer, int32_t version) const { WriteFields(writer, *this, version); }
    void Deserialize(ByteReader& reader, int32_t version) { ReadFields(reader, *this, version); }
};

Sample Filled()
{
    Sample sample{Mood::Angry, -2, "abc", Guid(), {Mood::Angry}, {{5, 1}, {2, -1}}, {}, true};
    sample.home.emplace(3, 4);
    return sample;
}

TEST(Envelope, RecordsComeBackFromTheirBytes)
{
    const Sample sample = Filled();
    const std::vector<uint8_t> bytes = SerializationHelpers::ToByteArray(sample, 60);
    int32_t version = 0;
    const auto read = SerializationHelpers::FromByteArray<Sample>(bytes, &version);
    ASSERT_TRUE(read);
    EXPECT_EQ(version, 60);
    EXPECT_EQ(PrintFields(*read), PrintFields(sample));
    EXPECT_EQ(SerializationHelpers::PeekVersion(bytes), 60);

    const std::string id = Guid().ToString();
    // After the version 60 come 300 as 2C 01, -2 as FE FF, the name after its length, and 36, the
    // length of the id's text.
    std::vector<uint8_t> expected{60, 0, 0, 0, 0x2C, 1, 0xFE, 0xFF, 3, 'a', 'b', 'c', 36};
    expected.insert(expected.end(), id.begin(), id.end());
    // One mood after a one-byte count, then two grudges after a two-byte count, in the order they
    // were put in, 5 before 2. The 1 before 3 and 4 says that there is a home, and the last 1 is
    // isLate.
    for (const uint8_t byte :
         {1, 0x2C, 1, /**/ 2, 0, 5, 1, 0, 0, 0, 2, 255, 255, 255, 255, /**/ 1, 3, 0, 0, 0, 4, 0, 0, 0, /**/ 1})
        expected.push_back(byte);
    EXPECT_EQ(bytes, expected);

    const std::vector<uint8_t> older = SerializationHelpers::ToByteArray(sample, 59);
    // Version 59 lacks only the byte of isLate, which therefore comes back as its default, false.
    EXPECT_EQ(older.size(), bytes.size() - 1);
    EXPECT_FALSE(SerializationHelpers::FromByteArray<Sample>(older)->isLate);
}

TEST(Envelope, BadBytesAreRefusedWithOneWarning)
{
    LogRecorder log;
    int32_t version = 0;
    // Empty input counts as nothing saved: no record, no warning, and the current version as the
    // answer.
    EXPECT_FALSE(SerializationHelpers::FromByteArray<Sample>({}, &version));
    EXPECT_EQ(version, VersionManager::GAME_VERSION);
    EXPECT_TRUE(log.lines.empty());

    const std::vector<uint8_t> bytes = SerializationHelpers::ToByteArray(Filled(), 60);
    for (size_t size = 1; size < bytes.size(); ++size) {
        log.lines.clear();
        EXPECT_FALSE(SerializationHelpers::FromByteArray<Sample>(std::span(bytes).first(size), &version)) << size;
        // With fewer than four bytes the version itself cannot be read, so the current one is
        // reported instead.
        EXPECT_EQ(version, size < 4 ? VersionManager::GAME_VERSION : 60);
        EXPECT_THAT(log.lines, ElementsAre(StartsWith("Warning: Failed to deserialize with error ")));
    }
    Sample nameless = Filled();
    nameless.account.reset(); // can be written, but nobody can be found by it
    EXPECT_FALSE(SerializationHelpers::FromByteArray<Sample>(SerializationHelpers::ToByteArray(nameless, 60)));

    log.lines.clear();
    EXPECT_FALSE(SerializationHelpers::PeekVersion(std::span(bytes).first(3)));
    EXPECT_THAT(log.lines, ElementsAre(StartsWith("Error: Failed to peek version with error ")));

    Sample moody = Filled();
    // A one-byte count ends at 255. Writing must throw, or the count would wrap round to 0.
    moody.moods.resize(256); // one more than its count can say
    EXPECT_THROW(SerializationHelpers::ToByteArray(moody, 60), std::exception);
}

TEST(Versions, ChooseTheRulesData)
{
    // A data version stays in force until the next step: 14 and 39 both use 5, for example.
    for (const auto& [game, data] : std::initializer_list<std::pair<int32_t, int32_t>>{
             {0, 1},   {8, 1},   {9, 2},   {13, 4},  {14, 5},  {39, 5},   {49, 8},   {50, 9},   {79, 10},  {80, 11},
             {81, 12}, {94, 14}, {95, 15}, {96, 16}, {99, 17}, {104, 19}, {106, 20}, {109, 21}, {110, 22}, {111, 22}})
        EXPECT_EQ(VersionManager::GetGameLogicDataVersionFromGameVersion(game), data) << game;
    EXPECT_TRUE(VersionManager::IsGameVersionTooOld(50));
    EXPECT_TRUE(VersionManager::IsGameVersionSupported(51));
    EXPECT_FALSE(VersionManager::IsGameVersionSupported(VersionManager::GAME_VERSION + 1));
    EXPECT_FALSE(VersionManager::IsGameVersionTooOld(VersionManager::GAME_VERSION + 1));
}

TEST(Versions, ReleasesCompareByNumber)
{
    // As text, "2.10" would come before "2.9.1"; as numbers, 10 is more than 9.
    EXPECT_LT(*SemanticVersion::Parse("2.9.1"), *SemanticVersion::Parse("2.10"));
    EXPECT_EQ(SemanticVersion::Parse("2.10")->ToString(), "2.10.0.0");
    for (const char* bad : {"", "1", "1.", "1.2.3.4.5", "-1", "1a"}) EXPECT_FALSE(SemanticVersion::Parse(bad)) << bad;
}

TEST(RandomHash, IsTheSameOnEveryMachine)
{
    EXPECT_EQ(XXHash(12345).GetHash(3, 7), 0xCC2E657Eu);
    EXPECT_EQ(XXHash(-1).GetHash(3, 7), 0x88283FB1u);
    // The upper end is left out, so -5 to 5 spans ten values. This hash ends in 2 as a decimal
    // number, which gives -5 + 2 = -3.
    EXPECT_EQ(XXHash(12345).Range(-5, 5, 3, 7), -5 + static_cast<int32_t>(0xCC2E657Eu % 10));
    EXPECT_FLOAT_EQ(XXHash(12345).Value(3, 7), 0.79758295f);
    EXPECT_FLOAT_EQ(XXHash(12345).Range(2.0f, 4.0f, 3, 7), 2 + 2 * 0.79758295f);
    // An empty range has no value to give, and its width of 0 could not be a divisor.
    EXPECT_THROW(XXHash(1).Range(3, 3, 1), std::invalid_argument);
}

} // namespace envelope_test
