#include <gmock/gmock.h>

/// The sanitizers ask for it. This library forgets some of its own memory when fonts are listed.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\n"; }

int main(int count, char** arguments)
{
    testing::InitGoogleMock(&count, arguments);
    return RUN_ALL_TESTS();
}
