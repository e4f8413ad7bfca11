#include "tests/support/ClientTest.h"

#include <fstream>

namespace {

namespace fs = std::filesystem;

struct PathsTest : ClientTest {
    const Guid nobody, anna = *Guid::Parse("0000000a-0000-0000-0000-000000000000"),
                       ben = *Guid::Parse("0000000b-0000-0000-0000-000000000000");

    Guid FolderOf(const Guid& account)
    {
        Paths::account = account;
        return *Guid::Parse(Paths::GetUserDirectory().filename().string());
    }
};

/// Nobody ever gets the matches of somebody else.
TEST_F(PathsTest, EveryAccountHasAFolderOfItsOwn)
{
    const struct {
        const char* what;
        Guid account;
        std::vector<Guid> folders; // the last one was used last
        Guid expected;
        bool isNobodysLeft;
    } cases[] = {
        {"the very first start", nobody, {}, nobody, true},
        {"what was played before the first sign-in goes along", anna, {nobody}, anna, false},
        {"only once", ben, {anna}, ben, false},
        {"and only to those who have nothing", anna, {anna, nobody}, anna, true},
        {"offline after a sign-in", nobody, {anna}, anna, false},
        {"offline, two accounts", nobody, {ben, anna}, anna, false},
        {"offline, but some never signed in", nobody, {nobody, anna}, nobody, true},
        {"a second account", ben, {anna}, ben, false},
    };
    for (const auto& c : cases) {
        fs::remove_all(options.data);
        Start();
        fs::create_directories(DataFolder() / "Cache");
        fs::file_time_type time = fs::file_time_type::clock::now() - std::chrono::hours(1);
        for (const Guid& folder : c.folders) {
            fs::create_directories(DataFolder() / folder.ToString());
            std::ofstream(DataFolder() / folder.ToString() / "whose") << folder.ToString();
            fs::last_write_time(DataFolder() / folder.ToString(), time += std::chrono::minutes(1));
        }
        EXPECT_EQ(FolderOf(c.account), c.expected) << c.what;
        EXPECT_TRUE(fs::exists(DataFolder() / c.expected.ToString())) << c.what;
        EXPECT_EQ(fs::exists(DataFolder() / nobody.ToString()), c.isNobodysLeft) << c.what;
    }
    EXPECT_FALSE(fs::exists(DataFolder() / ben.ToString() / "whose")) << "his folder is not anna's";
}

/// Playing changes what lies deep in a folder, and not the folder's own time.
TEST_F(PathsTest, OfflineItIsTheFolderThatWasPlayedInLast)
{
    FolderOf(anna);
    FolderOf(ben);
    EXPECT_EQ(FolderOf(nobody), ben);
    Start();
    FolderOf(anna);
    Start();
    EXPECT_EQ(FolderOf(nobody), anna);
}

TEST_F(PathsTest, WhatCannotGoAlongIsPlayedWhereItIs)
{
    fs::create_directories(DataFolder() / nobody.ToString());
    fs::create_symlink("nowhere", DataFolder() / anna.ToString()); // nothing can be renamed to that
    EXPECT_EQ(FolderOf(anna), nobody);
    fs::remove(DataFolder() / anna.ToString());
    EXPECT_EQ(FolderOf(anna), anna);
}

TEST_F(PathsTest, EachKindOfMatchHasItsPlace)
{
    Paths::account = anna;
    const fs::path own = DataFolder() / anna.ToString();
    EXPECT_EQ(Paths::GetHotseatFilePath(ben), own / "Data/Hotseat" / (ben.ToString() + ".state"));
    EXPECT_EQ(Paths::GetHotseatProfilesStatePath(), own / "Settings/hotseatprofiles.state");
    EXPECT_EQ(Paths::GetTribeRatingsCachePath(), own / "Cache/ratings.json");
    EXPECT_EQ(Paths::GetVersioningCachePath(), DataFolder() / "Cache/versioning.json");
    EXPECT_TRUE(fs::exists(own / "Data/Hotseat")) << "one can write at once";
}

} // namespace
