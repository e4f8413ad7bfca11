#pragma once

#include <optional>
#include <string>
#include <vector>

/// The machine around the program. Tests put another one in its place and look at what was asked of it.
class System {
public:
    struct Battery {
        bool isCharging = false;
        float level = 0; // 0 to 1
    };

    static System& Current();
    /// Null brings the real one back.
    static void Replace(System* system);

    virtual ~System() = default;

    /// Shows a page or begins a letter. Takes only http, https and mailto; false for anything else.
    bool OpenAddress(const std::string& address);
    static bool CanOpenAddress(const std::string& address);

    virtual std::string GetClipboard();
    virtual void SetClipboard(const std::string& text);
    /// Waits until it is closed.
    virtual void ShowMessage(const std::string& title, const std::string& text);
    /// The user's, the best one first: "pt-BR", "en".
    virtual std::vector<std::string> Languages();
    /// Of the screen; 0 when nobody knows.
    virtual float DotsPerInch();
    virtual std::string OperatingSystem(); // with its version
    virtual std::string MachineName();     // its model; empty when nobody knows
    virtual std::string ProcessorName();   // likewise
    virtual bool IsHandheld();
    virtual bool HasSpeakers();
    virtual int64_t Memory(); // in bytes
    virtual int Processors();
    virtual std::optional<Battery> GetBattery();

    /// From now on the signals that end a program only ask it to quit. One that was ignored stays so, as nohup wants it, and a pipe
    /// that nobody reads any more ends nothing.
    static void CatchSignals();
    static bool IsAskedToQuit();

protected:
    virtual void Open(const std::string& address);
};
