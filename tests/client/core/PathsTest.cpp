/*
 * Checks which folder belongs to whom and where each kind of file lies in it. A test sets
 * Paths::account and asks for a path, and that question may itself create a folder or rename one.
 * On a phone everything lies with the account. Elsewhere, matches and settings of the device lie
 * in the folder of nobody, and only what is tied to an account lies with the account. Start begins
 * a new run over the same data, and the times of the folders tell who played last.
 */
#include "tests/support/ClientTest.h"

#include <fstream>

namespace {

namespace fs = std::filesystem;

struct PathsTest : ClientTest {
    void UsePhone()
    {
        options.isPhone = true;
        Start();
    }
    // Writes past Paths, so nothing is moved while a test is being prepared. The time is set last,
    // since writing would change it.
    static void Put(const Guid& account, const fs::path& file, const std::string& content, int minutesAgo = 0)
    {
        const fs::path path = DataFolder() / account.ToString() / file;
        fs::create_directories(path.parent_path());
        std::ofstream(path) << content;
        fs::last_write_time(path, fs::file_time_type::clock::now() - std::chrono::minutes(minutesAgo));
    }
    // Looks into the folder of nobody, which is the one of the device unless it is a phone. A
    // missing file reads like an empty one.
    std::string Get(const fs::path& file) const
    {
        const fs::path path = DataFolder() / nobody.ToString() / file;
        return fs::exists(path) ? ReadFile(path) : "";
    }
    const Guid nobody, anna = *Guid::Parse("0000000a-0000-0000-0000-000000000000"),
                       ben = *Guid::Parse("0000000b-0000-0000-0000-000000000000");

    // This is more than a question: it changes the account and can move folders on disk. The name
    // of the folder must be a Guid.
    Guid FolderOf(const Guid& account)
    {
        Paths::account = account;
        return *Guid::Parse(Paths::GetUserDirectory().filename().string());
    }
};

/// Nobody ever gets the matches of somebody else.
TEST_F(PathsTest, OnAPhoneEveryAccountHasAFolderOfItsOwn)
{
    options.isPhone = true;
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
    // Each case starts from an empty disk and a new run, so no decision of the one before is
    // remembered.
    for (const auto& c : cases) {
        fs::remove_all(options.data);
        Start();
        // This folder belongs to no account and must not be taken for one.
        fs::create_directories(DataFolder() / "Cache");
        fs::file_time_type time = fs::file_time_type::clock::now() - std::chrono::hours(1);
        for (const Guid& folder : c.folders) {
            fs::create_directories(DataFolder() / folder.ToString());
            std::ofstream(DataFolder() / folder.ToString() / "whose") << folder.ToString();
            // The folders lie a minute apart, so ben at 59 and anna at 58 minutes ago make anna
            // the last. The time is set after the file is written, as a new file changes the time
            // of its folder.
            fs::last_write_time(DataFolder() / folder.ToString(), time += std::chrono::minutes(1));
        }
        EXPECT_EQ(FolderOf(c.account), c.expected) << c.what;
        EXPECT_TRUE(fs::exists(DataFolder() / c.expected.ToString())) << c.what;
        // Where the folder of nobody went along with an account it was renamed and not copied, so
        // it must be gone.
        EXPECT_EQ(fs::exists(DataFolder() / nobody.ToString()), c.isNobodysLeft) << c.what;
    }
    // This looks at what the last case left on disk.
    EXPECT_FALSE(fs::exists(DataFolder() / ben.ToString() / "whose")) << "his folder is not anna's";
}

/// Playing changes what lies deep in a folder, and not the folder's own time.
TEST_F(PathsTest, OfflineItIsTheFolderThatWasPlayedInLast)
{
    FolderOf(anna);
    FolderOf(ben);
    EXPECT_EQ(FolderOf(nobody), ben);
    Start();
    // Ben's folder is the newer one until now, so asking for anna's has to leave a mark that
    // outlasts the run.
    FolderOf(anna);
    Start();
    EXPECT_EQ(FolderOf(nobody), anna);
}

TEST_F(PathsTest, WhatCannotGoAlongIsPlayedWhereItIs)
{
    UsePhone();
    fs::create_directories(DataFolder() / nobody.ToString());
    fs::create_symlink("nowhere", DataFolder() / anna.ToString()); // nothing can be renamed to that
    // If the move fails, the old folder is used on, so the matches are not out of reach. With the
    // obstacle gone, the next question moves them.
    EXPECT_EQ(FolderOf(anna), nobody);
    fs::remove(DataFolder() / anna.ToString());
    EXPECT_EQ(FolderOf(anna), anna);
}

TEST_F(PathsTest, EachKindOfMatchHasItsPlace)
{
    for (const bool isPhone : {false, true}) {
        options.isPhone = isPhone;
        Start();
        Paths::account = anna;
        // On a phone both are the same folder.
        const fs::path own = DataFolder() / anna.ToString(), device = isPhone ? own : DataFolder() / nobody.ToString();
        const std::string file = ben.ToString() + ".state";
        EXPECT_EQ(Paths::GetSingleplayerFilePath(ben), device / "Data/Singleplayer" / file);
        EXPECT_EQ(Paths::GetHotseatFilePath(ben), device / "Data/Hotseat" / file);
        EXPECT_EQ(Paths::GetWeeklyChallengeFilePath(ben), own / "Data/WeeklyChallenge" / file);
        EXPECT_EQ(Paths::GetMultiplayerFilePath(ben), own / "Data/Multiplayer" / file);
        EXPECT_EQ(Paths::GetHotseatProfilesStatePath(), device / "Settings/hotseatprofiles.state");
        EXPECT_EQ(Paths::GetTribeRatingsCachePath(), device / "Cache/ratings.json");
        // This one lies beside the accounts, whoever is playing.
        EXPECT_EQ(Paths::GetVersioningCachePath(), DataFolder() / "Cache/versioning.json");
        EXPECT_TRUE(fs::exists(device / "Data/Hotseat")) << "one can write at once";
    }
}

/// Older versions kept all of it with the account.
TEST_F(PathsTest, WhatBelongsToTheDeviceComesHomeFromTheAccountsAndReplacesNothing)
{
    const fs::path alone = "Data/Singleplayer", shared = "Data/Hotseat";
    const std::string first = anna.ToString() + ".state", second = ben.ToString() + ".state";
    // Of the matches alone just the latest comes home, and here the time of the file decides:
    // ben's is ten minutes newer, although anna's account was used last.
    Put(anna, alone / first, "older", 20);
    Put(anna, shared / first, "anna's");
    Put(anna, "Settings/Domination.state", "anna's");
    Put(anna, "Settings/Custom.state", "anna's");
    Put(anna, "Cache/ratings.json", "anna's");
    Put(anna, "Data/WeeklyChallenge" / fs::path(first), "anna's");
    Put(ben, alone / second, "newer", 10);
    Put(ben, shared / first, "ben's");
    Put(ben, shared / second, "ben's");
    Put(ben, "Settings/Domination.state", "ben's");
    Put(nobody, "Settings/Custom.state", "the device's");
    const auto now = fs::file_time_type::clock::now();
    // These times decide where both have the same file, as with Domination: anna comes first. They
    // are set after all writing, which would change them.
    fs::last_write_time(DataFolder() / ben.ToString(), now - std::chrono::hours(1));
    fs::last_write_time(DataFolder() / anna.ToString(), now);

    // The second round has to find nothing more to do.
    for (int start = 0; start < 2; ++start) {
        Paths::BringHomeWhatBelongsToTheDevice();
        EXPECT_EQ(Get(alone / first), "");
        EXPECT_EQ(Get(alone / second), "newer");
        EXPECT_EQ(Get(shared / first), "anna's");
        EXPECT_EQ(Get(shared / second), "ben's");
        EXPECT_EQ(Get("Settings/Domination.state"), "anna's");
        EXPECT_EQ(Get("Settings/Custom.state"), "the device's");
        EXPECT_EQ(Get("Cache/ratings.json"), "anna's");
    }
    EXPECT_EQ(ReadFile(Paths::GetWeeklyChallengeFilePath(anna)), "anna's") << "offline it is the account that was used last";
    EXPECT_EQ(ReadFile(DataFolder() / ben.ToString() / shared / first), "ben's") << "what has no room stays where it is";

    UsePhone();
    Put(ben, "Settings/Might.state", "ben's");
    Paths::BringHomeWhatBelongsToTheDevice();
    // On a phone nothing is brought home, because each account keeps its own.
    EXPECT_EQ(Get("Settings/Might.state"), "");
}

} // namespace
