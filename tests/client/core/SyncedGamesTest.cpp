/*
 * Plays one match on several devices in turn and checks that the state played last reaches each of
 * them through a shared cloud. On() builds a Device and a manager over the folder of that name,
 * runs the given play and lets a minute pass, so that saves get uploaded before both are
 * destroyed. Live() moves things on by running frames and calling Update() on the manager. The
 * pointers device and games lead to locals of On(), so they may be used only within a play.
 */
#include "base/Clock.h"
#include "client/core/storage/SyncedLocalGameDataManager.h"
#include "tests/support/ClientTest.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using Bytes = std::vector<uint8_t>;
using MetaData = SyncedGameMetaData;

/// The player's cloud. What a device writes while it is not connected comes later, as a version of its own.
struct Cloud {
    struct Version {
        MetaData metaData;
        Bytes bytes;
    };
    // A name may stand in versions more than once. That is a conflict, and it comes about when a
    // test appends late to versions by hand.
    std::vector<Version> versions, late;

    void Remove(const std::string& name)
    {
        std::erase_if(versions, [&](const Version& v) { return v.metaData.name == name; });
    }
    std::vector<std::string> Contents() const
    {
        std::vector<std::string> contents;
        for (const Version& v : versions) contents.emplace_back(v.bytes.begin(), v.bytes.end());
        return contents;
    }
};

template<class T> Task<T> Answer(T answer)
{
    // The promise is kept before its task is handed out, so no answer of a Device is ever pending.
    const Promise<T> promise;
    promise.Set(std::move(answer));
    return promise.GetTask();
}

struct Device : NativeSyncedLocalGames {
    Cloud& cloud;
    const std::string name;
    bool isConnected = true;
    int refusals = 0;

    Device(Cloud& cloud, std::string name) : cloud(cloud), name(std::move(name)) {}

    Task<std::vector<MetaData>> NativeFetchSavedGames() override
    {
        std::vector<MetaData> all;
        for (const Cloud::Version& v : cloud.versions) all.push_back(v.metaData);
        return Answer(all);
    }
    Task<std::optional<MetaData>> NativeSaveGame(Bytes bytes, std::string game) override
    {
        // Each refusal uses up one count and answers without metadata, which is how a failed
        // upload looks to the manager. The cloud stays as it was.
        if (refusals > 0) return --refusals, Answer(std::optional<MetaData>());
        const MetaData written{name, game, static_cast<double>(Clock::UtcNow().UnixSeconds())};
        // With a connection the new version takes the place of all others of that name. Without
        // one, versions is left alone and the write goes to late.
        if (isConnected) cloud.Remove(game);
        (isConnected ? cloud.versions : cloud.late).push_back({written, bytes});
        return Answer(std::optional(written));
    }
    Task<Bytes> NativeLoadGame(MetaData version) override
    {
        for (const Cloud::Version& v : cloud.versions)
            if (v.metaData == version) return Answer(v.bytes);
        // A version that has been replaced in the meantime matches nothing and gives empty bytes,
        // not those of its successor.
        return Answer(Bytes());
    }
    Task<bool> NativeDeleteGame(std::string game) override { return cloud.Remove(game), Answer(true); }
    Task<bool> NativeResolveConflicts(std::vector<MetaData> versions, Bytes bytes) override
    {
        // The list must not be empty, for its first entry names the game. All its versions go, and
        // the chosen bytes come back as one new version with this device's name and the present
        // time.
        cloud.Remove(versions[0].name);
        NativeSaveGame(bytes, versions[0].name);
        return Answer(true);
    }
};

/// Somebody with two devices and one match.
class SyncedGamesTest : public ClientTest {
protected:
    // On() points options.data at a device's folder. It is put back here because this body runs
    // before the destructor of ClientTest.
    ~SyncedGamesTest() override { options.data = root; }

    /// The player takes the device, does something on it, and puts it away a minute later.
    void On(const std::string& name, const std::function<void()>& play, bool isConnected = true)
    {
        // A name used again finds the files it left behind, as a real device would. This has to be
        // set before Start(), so that the run begins in that folder.
        options.data = root / name;
        Start();
        Device system(cloud, name);
        SyncedLocalGameDataManager manager(system);
        device = &system;
        games = &manager;
        system.isConnected = isConnected;
        manager.Init();
        if (isConnected) manager.SyncGames();
        Live(1);
        play();
        Live(60);
    }
    void Live(int seconds)
    {
        // Four updates for each second: Live(6) makes 24 of them, a quarter of a second apart.
        for (int i = 0; i < seconds * 4; ++i) {
            Run(0.25, 4);
            games->Update();
        }
    }
    void Play(const std::string& content)
    {
        // The mark has to come before the save. A save without it stays on the device, as the end
        // of AFailedUploadIsTriedAgain shows.
        games->MarkDirtyPassAndPlayGame(match);
        Save(content);
    }
    void Save(const std::string& content)
    {
        // The test writes the local file itself and gives the manager the same bytes, so Local()
        // and the upload start out equal.
        ReplaceFile(Paths::GetHotseatFilePath(match), content);
        games->SavePassAndPlayGame(Bytes(content.begin(), content.end()), match);
    }
    std::string Local() const
    {
        const auto file = Paths::GetHotseatFilePath(match);
        return std::filesystem::exists(file) ? ReadFile(file) : "none";
    }

    const std::filesystem::path root = options.data;
    const Guid match = Guid::New();
    Cloud cloud;
    Device* device = nullptr;
    SyncedLocalGameDataManager* games = nullptr;
};

TEST_F(SyncedGamesTest, TwoDevicesShareTheirMatches)
{
    On("laptop", [&] {
        games->MarkNewPassAndPlayGame(match);
        Save("turn 1");
    });
    On("desk", [&] {
        EXPECT_EQ(Local(), "turn 1");
        Play("turn 2");
    });
    On("laptop", [&] { EXPECT_EQ(Local(), "turn 2"); });

    // Both play on from there, and the laptop hears of it only when it is connected again.
    On(
        "laptop", [&] { Play("turn 3 on the train"); }, false);
    On("desk", [&] { Play("turn 3 at the desk"); });
    // Now the laptop's write arrives beside the desk's under the same name. The desk played after
    // the laptop, so its version has the later time and wins at the next sync.
    cloud.versions.insert(cloud.versions.end(), cloud.late.begin(), cloud.late.end());
    EXPECT_EQ(cloud.versions.size(), 2u);
    On("laptop", [&] { EXPECT_EQ(Local(), "turn 3 at the desk") << "the last one who played is right"; });
    EXPECT_THAT(cloud.Contents(), ElementsAre("turn 3 at the desk"));

    // The file is removed by hand, and the manager is told of it so that the other devices can
    // follow.
    On("desk", [&] {
        std::filesystem::remove(Paths::GetHotseatFilePath(match));
        games->DeletePassAndPlayGame(match);
    });
    On("laptop", [&] { EXPECT_EQ(Local(), "none"); });
    // A deletion is itself a version, whose content is the single byte 0x1f. It made the laptop
    // drop its copy and is still there after that.
    EXPECT_THAT(cloud.Contents(), ElementsAre("\x1f")) << "others may still have to hear of it";
    // With five more minutes gone, the marker is cleared away by the end of the next device's
    // turn.
    Clock::Advance(TimeSpan::FromMinutes(5));
    On("an old one", [&] { EXPECT_EQ(Local(), "none"); });
    EXPECT_THAT(cloud.Contents(), IsEmpty());
    EXPECT_THAT(log.lines, IsEmpty());
}

TEST_F(SyncedGamesTest, AFailedUploadIsTriedAgain)
{
    On("desk", [&] {
        // The first attempt uses up the refusal, so the cloud is still empty after 6 seconds.
        // After 12 the second attempt has gone through.
        device->refusals = 1;
        Play("turn 1");
        Live(6);
        EXPECT_THAT(cloud.Contents(), IsEmpty());
        Live(6);
        EXPECT_THAT(cloud.Contents(), ElementsAre("turn 1"));

        device->refusals = 1;
        Play("turn 2");
        // Sends turn 2 off before turn 3 exists, so the refusal falls on turn 2. Trying that one
        // again must not put it over turn 3.
        games->FlushSaves();
        Play("turn 3");
        Live(12);
        EXPECT_THAT(cloud.Contents(), ElementsAre("turn 3")) << "the newer one";
        // There is no dirty mark for this save, so the minute that On() adds after the play brings
        // nothing new to the cloud.
        Save("nobody has played");
    });
    EXPECT_THAT(cloud.Contents(), ElementsAre("turn 3"));
}

TEST_F(SyncedGamesTest, AnOpenMatchHearsThatItWasPlayedElsewhere)
{
    On("desk", [&] {
        std::vector<SyncedGame> changed;
        const Subscription heard =
            games->OnLocalGameChanged.Add(*games, [&](const SyncedGame& game) { changed.push_back(game); });
        // Times are seconds since 1970, so 1e10 lies far beyond the present and is newer than
        // whatever the device has. The name is "pp_" and the id of the match.
        const MetaData version{"laptop", "pp_" + match.ToString(), 1e10};
        cloud.versions.push_back({version, {'2'}});
        device->OnChanged.Raise(version);
        // Hearing of the same version twice must lead to one change, not two.
        device->OnChanged.Raise(version);
        Live(1);
        EXPECT_THAT(changed, ElementsAre(SyncedGame{SyncedGame::Kind::PassAndPlay, match}));
        EXPECT_EQ(Local(), "2");

        // From here on the match counts as being played on this device, so even a version with the
        // later time 2e10 does not replace the file.
        games->MarkDirtyPassAndPlayGame(match);
        const MetaData later{"laptop", version.name, 2e10};
        cloud.versions[0] = {later, {'3'}};
        device->OnChanged.Raise(later);
        Live(1);
        EXPECT_EQ(Local(), "2") << "somebody is playing here";
    });
}

TEST_F(SyncedGamesTest, AMatchThatCannotBeStoredIsReportedAndCanBeFetchedAgain)
{
    On("desk", [&] {
        int changes = 0;
        std::vector<std::function<void()>> retries;
        const Subscription changed = games->OnLocalGameChanged.Add(*games, [&](const SyncedGame&) { ++changes; });
        const Subscription failed =
            games->OnStoreFailed.Add(*games, [&](const std::function<void()>& retry) { retries.push_back(retry); });
        const std::filesystem::path file = Paths::GetHotseatFilePath(match);
        // A folder that is not empty stands where the file belongs, so storing the match has to
        // fail.
        std::filesystem::create_directories(file / "in the way");
        const MetaData version{"laptop", "pp_" + match.ToString(), 1e10};
        cloud.versions.push_back({version, {'2'}});
        device->OnChanged.Raise(version);
        Live(1);
        // An ASSERT, because retries[0] is called below and must exist.
        ASSERT_EQ(retries.size(), 1u);
        EXPECT_EQ(changes, 0);

        std::filesystem::remove_all(file);
        // The callback fetches and stores the match anew. This time it works, so one change is
        // told and no further failure is added.
        retries[0]();
        Live(1);
        EXPECT_EQ(Local(), "2");
        EXPECT_EQ(changes, 1);
        EXPECT_EQ(retries.size(), 1u);
    });
}

/// Whatever it is called on the other device.
TEST_F(SyncedGamesTest, ThereIsOneSinglePlayerMatch)
{
    On("laptop", [&] {
        games->MarkNewSinglePlayerGame();
        games->SaveSinglePlayerGame({'1'});
    });
    // The path depends on the device in use, so this has to be called within a play.
    const auto saves = [] { return ListFiles(Paths::GetSaveDirectoryPath(Paths::SINGLEPLAYER_SAVE_DIRECTORY)); };
    std::filesystem::path file;
    On("desk", [&] {
        ASSERT_THAT(saves(), testing::SizeIs(1));
        file = saves()[0];
        games->MarkDirtySinglePlayerGame();
        games->SaveSinglePlayerGame({'2'});
    });
    On("laptop", [&] {
        games->MarkDirtySinglePlayerGame();
        games->SaveSinglePlayerGame({'3'});
    });
    On("desk", [&] {
        // The desk keeps the file it had, though the content now comes from the laptop.
        EXPECT_THAT(saves(), ElementsAre(file));
        EXPECT_EQ(ReadFile(file), "3");
    });
    On("laptop", [&] { games->DeleteSinglePlayerGame(); });
    On("desk", [&] { EXPECT_THAT(saves(), IsEmpty()); });
}

/// A name in the cloud is only a name.
TEST_F(SyncedGamesTest, UnknownDocumentsAreThrownAway)
{
    // These three hold more than the single byte 0x1f that marks a deletion, and the fourth holds
    // just that byte. Either way a name that leads to no match must be logged and must not touch a
    // file, hence four lines in the log and nothing but folders below root.
    for (const char* const name : {"pp_../../x", "wc_", "other_1"}) cloud.versions.push_back({{"laptop", name, 1}, {31, 1}});
    cloud.versions.push_back({{"laptop", "pp_../../y", 1}, {31}});
    On("desk", [] {});
    for (const auto& entry : std::filesystem::recursive_directory_iterator(root)) EXPECT_TRUE(entry.is_directory()) << entry;
    EXPECT_THAT(log.lines, testing::SizeIs(4));
    EXPECT_THAT(log.lines, testing::Each(HasSubstr("Loaded something unknown")));
}

} // namespace
