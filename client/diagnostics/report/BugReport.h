#pragma once

#include "base/Journal.h"
#include "stage/core/Kind.h"

#include <filesystem>
#include <mutex>

struct Vec2;

/// Keeps what the Journal was told during the run; if that is too much, its beginning and its end. Five presses in the upper right
/// corner, and players can send it, with what the machine is in front of it, or see where it lies. The past log, Logs_past.txt, is
/// written last when the game quits, and on phones whenever it pauses. It stands in the first scene and stays.
class BugReport final : public Kind<BugReport> {
public:
    static constexpr float SECONDS_BEFORE_TOUCHCOUNT_RESET = 2;
    static constexpr float CLICKRECT_SIZE_FRACTION = 0.15f; // of the window's shorter side
    static constexpr size_t MOST_BYTES = 16 << 20;          // of entries

    struct LogEntry {
        std::string Message, StackTrace;
        Journal::Kind LogType;
        int Count = 1; // so often in a row

        size_t Size() const { return sizeof(LogEntry) + Message.size() + StackTrace.size(); }
    };

    static void SendCurrentLogFile(), SendPastLogFile(); // on phones
    /// A file that cannot be written leaves the old one, and an error in the Journal.
    static void BuildLogFile(bool asCurrentSession);
    static std::filesystem::path GetLogFileFullPath(bool currentSession);
    /// All that is in such a file.
    static std::string BuildText();
    /// "3.5 GB"
    static std::string GetBytesReadable(int64_t size);

    void OnCreated() override;
    void Update() override;
    void OnDestroyed() override;

private:
    static void OnLogReceived(const Journal::Entry& entry);
    /// Lets go of entries in the middle, where nobody looks for the cause or the end of a failure.
    static void MakeRoom();
    static void OnSceneLoaded(const std::string& scene);
    static void SendReport(bool currentSession);

    static void AddProductInfo(std::string& text);
    static void AddSystemInfo(std::string& text);
    static void AddBatteryInfo(std::string& text);
    static void AddEngineInfo(std::string& text);
    static void AddDisplayInfo(std::string& text);
    static void AddRuntimeInfo(std::string& text);
    static void AddFeaturesInfo(std::string& text);
    static void AddGraphicsInfo(std::string& text);
    static void AddConsoleLogs(std::string& text);

    bool IsPressedInCorner() const;
    void OfferLog() const;

    // Every thread logs, also while the object goes, so these outlive it.
    static inline std::mutex _ThreadLock;
    static inline std::vector<LogEntry> _StashedLogs;
    static inline size_t stashedBytes = 0;
    static inline size_t firstEntries = 0, entriesLeftOut = 0; // the first ones stay, and the gap is behind them
    static inline double sceneLoadedAt = 0;

    float touchTimer = 0;
    bool wasTouchLastFrame = false, wasMinimised = false, isListening = false, isOfferDue = false;
    int touchCount = 0;
};
