/*
 * Feeds the connection's logger with each level and one exception, and compares the lines that
 * reach the game's log.
 */
#include "client/online/connection/DebugConsoleLoggerProvider.h"
#include "tests/support/LogRecorder.h"

TEST(LogBridge, MakesLinesOfTheGamesLogOfWhatTheLineToTheServerSays)
{
    LogRecorder log;
    const auto logger = DebugConsoleLoggerProvider().CreateLogger("Hub");
    // Levels outside 0 to 5 leave no line. The "{0}" inside the message must arrive unchanged, so
    // a message may not serve as a format again.
    for (int level = -1; level <= 7; ++level)
        logger->Log(static_cast<LogLevel>(level), Format("{0}{1}", level, " {\"a\": {0}}"), nullptr);
    const std::runtime_error error("cut");
    logger->Log(LogLevel::Critical, "The line fell", &error);
    EXPECT_THAT(log.lines, testing::ElementsAre("Verbose: [Hub], 0 {\"a\": {0}}, ", "Verbose: [Hub], 1 {\"a\": {0}}, ",
                                                "Info: [Hub], 2 {\"a\": {0}}, ", "Warning: [Hub], 3 {\"a\": {0}}, ",
                                                "Error: [Hub], 4 {\"a\": {0}}, ", "Error: [Hub], 5 {\"a\": {0}}, ",
                                                "Error: [Hub], The line fell, cut", "Exception: cut"));
}
