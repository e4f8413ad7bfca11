#pragma once

#include "client/core/settings/Options.h"
#include "client/core/storage/Paths.h"
#include "client/ui/popups/PopupBase.h"
#include "stage/system/Files.h"
#include "stage/system/Preferences.h"
#include "tests/support/LogRecorder.h"
#include "tests/support/StageTest.h"

#include <unistd.h>

/// A run of the game for one test: everything it keeps lies in a folder of its own and goes with it. Nobody is signed in.
class ClientTest : public StageTest {
protected:
    ClientTest()
    {
        options.data = std::filesystem::path(testing::TempDir()) / ("client-" + std::to_string(getpid()));
        std::filesystem::remove_all(options.data);
        PopupBase::surpriseSeconds = 0;
        Start();
    }
    ~ClientTest() override
    {
        Preferences::Open({});
        std::filesystem::remove_all(options.data);
    }

    /// The game starts, or starts anew with what it kept.
    void Start()
    {
        Paths::account = Guid();
        options.Apply();
    }

    ClientOptions options;
    LogRecorder log{Logger::LoggingLevel::Warning};
};
