/*
 * Checks which folder DataFolderOf chooses for a service: one that already exists under the
 * working directory comes first, then one under HOME, then one under the home in the user
 * database.
 */
#include "base/AssetFolder.h"

#include <pwd.h>
#include <unistd.h>

namespace {

TEST(DataFolder, OfAServiceIsItsUsersUnlessAnOlderOneLiesWhereItIsStarted)
{
    namespace fs = std::filesystem;
    const passwd* const user = getpwuid(getuid());
    if (!user || access(user->pw_dir, W_OK) != 0) GTEST_SKIP() << "Who runs this has no home";
    const fs::path before = fs::current_path(), place = ".local/share/quennoria-server", home = user->pw_dir;
    fs::current_path(testing::TempDir());
    // Cleared so that a value from outside cannot decide the answer.
    unsetenv("XDG_DATA_HOME");
    setenv("HOME", "/home/ada", 1);
    EXPECT_EQ(DataFolderOf("quennoria-server"), "/home/ada" / place);
    unsetenv("HOME");
    EXPECT_EQ(DataFolderOf("quennoria-server"), home / place);
    fs::create_directories(place);
    EXPECT_EQ(DataFolderOf("quennoria-server"), place);
    fs::current_path(before);
}

} // namespace
