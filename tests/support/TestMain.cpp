#include <gmock/gmock.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>

/// The sanitizers ask for it. This library forgets some of its own memory when fonts are listed.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\n"; }
/// The search for leaks guesses where the thread-local memory of a loaded library lies, and crashes where it guesses wrong: that is
/// whenever such a block happens to begin 16 bytes into a page. It finds these blocks without guessing, too.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
#ifdef __SANITIZE_ADDRESS__
/// The graphics driver stays loaded when the window closes, or all that its globals hold would count as lost.
extern "C" int dlclose(void*) { return 0; }
#endif
/// Searches for leaks now instead of at the very end. Null without the sanitizers.
extern "C" void __lsan_do_leak_check() __attribute__((weak));

/// Tests read English and the time of UTC, whatever the desktop speaks and wherever it stands. It comes before all globals, for a folder
/// of tests may choose another zone.
[[gnu::constructor(101)]] static void ForgetTheDesktop()
{
    setenv("TZ", "UTC", 1);
    setenv("LC_ALL", "C.UTF-8", 1);
    setenv("LANGUAGE", "en", 1);
}

/// Tests run at the same time, also those of other checkouts: what testing::TempDir() gives belongs to this run alone. A test that
/// starts this program anew ends that run in its middle; the folder of such a run lies in this one's, and goes with it.
int main(int count, char** arguments)
{
    std::string folder = testing::TempDir() + "quennoria-test-XXXXXX";
    if (!mkdtemp(folder.data())) return std::perror(folder.c_str()), 1;
    setenv("TEST_TMPDIR", folder.c_str(), 1);
    testing::InitGoogleMock(&count, arguments);
    const int result = RUN_ALL_TESTS();
    std::error_code ignored;
    std::filesystem::remove_all(folder, ignored);
    if (__lsan_do_leak_check) __lsan_do_leak_check(); // threads that are just ending make it crash, and now they only wait
    return result;
}
