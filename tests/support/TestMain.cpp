#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>

/// The sanitizers ask for it. This library forgets some of its own memory when fonts are listed.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\n"; }

/// Tests run at the same time, also those of other checkouts: what testing::TempDir() gives belongs to this run alone.
int main(int count, char** arguments)
{
    std::string folder = std::filesystem::temp_directory_path() / "quennoria-test-XXXXXX";
    if (mkdtemp(folder.data())) setenv("TEST_TMPDIR", folder.c_str(), 1);
    testing::InitGoogleMock(&count, arguments);
    const int result = RUN_ALL_TESTS();
    std::error_code ignored;
    std::filesystem::remove_all(folder, ignored);
    return result;
}
