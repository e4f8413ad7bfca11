#pragma once

#include "base/Log.h"
#include "base/Task.h"
#include "stage/core/Kind.h"

/// Stands in the first scene, Boot, and brings the client from nothing to the menu: log, texts, the variables of the developers,
/// the tools of the developers, what older versions have left, the GameManager, and the pictures and sounds of the menu. It never
/// waits for the network.
///
///     options.Apply();
///     KnowClient();
///     Stage::Open("Boot");
class Bootloader : public Kind<Bootloader> {
public:
    Logger::LoggingLevel engineLogLevel = Logger::LoggingLevel::Info; // until the variables are read
    Logger::LoggingLevel debugConsoleLogLevel = Logger::LoggingLevel::Info;
    Logger::LoggingLevel stackTraceLevel = Logger::LoggingLevel::Info;
    std::string sceneToLoad; // the menu when it is empty
    FIELDS_OF(Bootloader, engineLogLevel, debugConsoleLogLevel, stackTraceLevel, sceneToLoad)

    void OnStarted() override { Boot(); }

private:
    Task<> Boot();
    Task<> PlaySplash();
    static void SetupOverlay();
    void SetupConsole() const;
    static void SetupDebugCanvas();
    Task<> SetUpGame();
};
