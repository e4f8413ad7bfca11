/*
 * Writes matches and a tiny number to disk, packed and plain, and reads them back.
 * FromLZ4CompressedDisk has to understand both forms, either returning a new object or filling a
 * given one. The failures are checked by their answer and by what the log says.
 */
#include "client/core/storage/DiskSerializationHelpers.h"
#include "logic/model/GameState.h"
#include "tests/support/ClientTest.h"
#include "tests/support/FullMatch.h"

#include <fstream>

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
namespace Disk = DiskSerializationHelpers;

struct DiskTest : ClientTest {
    const std::filesystem::path file = Paths::GetSingleplayerFilePath(Guid::New());
};

TEST_F(DiskTest, BringsBackAMatchInEitherForm)
{
    const GameState match = MakeFullMatch(110);
    // The plain form comes last, because FromDisk below reads the file this loop leaves behind.
    for (const bool isPacked : {true, false}) {
        ASSERT_TRUE(isPacked ? Disk::ToDisk(Disk::ToLZ4CompressedByteArray(match, match.Version), file)
                             : Disk::ToDisk(match, file, match.Version));
        int32_t version = 0;
        const auto copy = Disk::FromLZ4CompressedDisk<GameState>(file, &version);
        ASSERT_TRUE(copy);
        EXPECT_EQ(version, 110);
        // The bytes are compared, which covers all that this version writes.
        EXPECT_EQ(SerializationHelpers::ToByteArray(*copy, 110), SerializationHelpers::ToByteArray(match, 110));
        GameState filled;
        EXPECT_TRUE(Disk::FromLZ4CompressedDisk(file, filled));
        EXPECT_EQ(filled.CurrentTurn, match.CurrentTurn);
    }
    EXPECT_TRUE(Disk::FromDisk<GameState>(file));
}

// Two bytes are the least that is needed to test the reading of the version in front.
struct Number {
    uint16_t value = 0;
    void Serialize(ByteWriter& writer, int32_t) const { writer.Write<uint16_t>(value); }
    void Deserialize(ByteReader& reader, int32_t) { value = reader.Read<uint16_t>(); }
};

/// Some versions begin like packed data.
TEST_F(DiskTest, ReadsPlainFilesOfEveryVersion)
{
    for (int32_t version = VersionManager::MIN_SUPPORTED_GAME_VERSION; version <= VersionManager::GAME_VERSION; ++version) {
        // 513 consists of the different bytes 2 and 1, so a mix-up of their order would give 258.
        ASSERT_TRUE(Disk::ToDisk(Number{513}, file, version));
        int32_t read = 0;
        const auto number = Disk::FromLZ4CompressedDisk<Number>(file, &read);
        ASSERT_TRUE(number) << version;
        EXPECT_EQ(number->value, 513);
        EXPECT_EQ(read, version);
    }
}

TEST_F(DiskTest, SaysWhatItCannotRead)
{
    int32_t version = 0;
    Number number;
    EXPECT_FALSE(Disk::FromLZ4CompressedDisk(file, number, &version));
    EXPECT_FALSE(Disk::FromDisk<Number>(""));
    EXPECT_FALSE(Disk::FromLZ4CompressedDisk<Number>(file, &version));
    // Without a file the version is the current one, not the 0 from before.
    EXPECT_EQ(version, VersionManager::GAME_VERSION);
    EXPECT_THAT(log.lines, IsEmpty()) << "a file that was never written is no fault";

    // One zero byte is neither packed data nor a whole plain file. The stream ends with the
    // statement, so the byte is on disk before it is read.
    std::ofstream(file) << '\0';
    EXPECT_FALSE(Disk::FromLZ4CompressedDisk<Number>(file));
    EXPECT_FALSE(Disk::FromLZ4CompressedDisk(file, number));
    // Opening the file again empties it.
    std::ofstream(file).close();
    EXPECT_FALSE(Disk::FromLZ4CompressedDisk(file, number));
    // Three readings leave four lines, so a single failure can be told twice.
    EXPECT_THAT(log.lines,
                ElementsAre(HasSubstr("LZ4 uncompress failed with Failed to uncompress"), HasSubstr("LZ4 uncompress failed"),
                            HasSubstr("Failed to deserialize with: "), HasSubstr("Failed to deserialize with: ")));
}

TEST_F(DiskTest, TellsWhyItCouldNotWrite)
{
    std::exception_ptr failure;
    // A folder in place of the file makes the write fail on any machine, without having to fill
    // the disk.
    std::filesystem::create_directory(file);
    EXPECT_FALSE(Disk::ToDisk(Number{}, file, 1, &failure));
    EXPECT_TRUE(failure);
    EXPECT_FALSE(Disk::IsDiskFullException(failure));
    // The second argument is what marks a full disk. No failure at all is not a full disk either.
    EXPECT_TRUE(Disk::IsDiskFullException(std::make_exception_ptr(FileError("", true))));
    EXPECT_FALSE(Disk::IsDiskFullException(nullptr));
    EXPECT_THAT(log.lines, ElementsAre(HasSubstr("Failed to save data with error")));
}

} // namespace
