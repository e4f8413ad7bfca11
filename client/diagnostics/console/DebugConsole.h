#pragma once

#include "base/Log.h"
#include "base/Loop.h"
#include "base/SmallMap.h"
#include "stage/core/Color.h"
#include "stage/core/Kind.h"
#include "stage/input/Typing.h"

#include <deque>
#include <functional>
#include <memory>

/// Where developers type what the running game shall do: F1 opens it, "help" lists all. It is only there for those who started the
/// game with cl_developer=1; for players it stays closed, takes no command and forgets what is written to it.
///
/// A room adds its commands and takes them away when it goes:
///
///     DebugConsole::AddCommand("map_find", &FindMap, "CONDITION: makes maps until one is so");
///     …
///     DebugConsole::RemoveCommand("map_find");
///
/// A handler gets the words behind the name and answers with Write. What it throws is written, too, so wrong words are best thrown
/// as std::invalid_argument with one line that says what is wanted.
class DebugConsole final : public Kind<DebugConsole> {
public:
    static constexpr int ORDER = 900; // before the overlay

    static constexpr size_t LOG_BUFFER_SIZE = 2'000'000;
    static constexpr size_t INPUT_BUFFER_SIZE = 512;
    static constexpr int HISTORY_BUFFER_SIZE = 1000;
    static constexpr int MIN_SIZE = 2;

    Color textColor = WHITE, inputColor = WHITE, caretColor = WHITE, backgroundColor = BLACK.WithAlpha(0.4f);
    FIELDS_OF(DebugConsole, textColor, inputColor, caretColor, backgroundColor)

    using Arguments = std::span<const std::string>;
    using CommandDelegate = std::function<void(Arguments)>;
    using TryReadVariable = std::function<bool(const std::string& name, std::string& value)>;
    using TryWriteVariable = std::function<bool(const std::string& name, const std::string& value)>;
    using TempGetRegistredVariables = std::function<SmallMap<std::string, std::string>()>;

    // ---- For everybody; without a console they do nothing.

    static DebugConsole* Instance() { return instance.Get(); }
    static bool IsOpen() { return instance && instance->consoleOpen; }
    static void Show();
    static void Hide();

    /// The name is written in small letters.
    static void AddCommand(const std::string& name, CommandDelegate handler, std::string description);
    static void RemoveCommand(const std::string& name);
    /// To be executed in the next frame, as if it had been typed.
    static void EnqueueCommandNoHistory(std::string line);

    template<class... A> static void Write(std::string_view format, const A&... arguments)
    {
        if (!IsListening()) return;
        WriteInline(format, arguments...);
        instance->NewLine();
    }
    /// The next text goes on in the same line. Markup is left out.
    template<class... A> static void WriteInline(std::string_view format, const A&... arguments)
    {
        if (!IsListening()) return;
        if constexpr (sizeof...(A) == 0)
            instance->WriteText(format);
        else
            instance->WriteText(Format(format, arguments...));
    }

    static void TickUpdate(bool force);
    static void TickLateUpdate();

    // ---- For the boot

    /// From now on it is the one; a second one stays idle.
    void Init();
    /// To half of so many cells of the overlay.
    void Resize(int overlayWidth, int overlayHeight);
    void SetReadWriteVariableDelegates(TryReadVariable read, TryWriteVariable write, TempGetRegistredVariables list);

    /// Writes what is logged, on whatever thread, in the order in which the main one hears of it.
    class Logger;

    void Clear();
    void Shutdown() {}
    /// Unless it is silent, the line is written first.
    void ExecuteCommand(std::string_view line, bool silent);

    void CmdHelp(Arguments) const;
    void CmdClear(Arguments) { Clear(); }
    void CmdVars(Arguments) const;
    void CmdSystemInfo(Arguments) const;

    // ---- The line that is being typed

    void Type(char32_t character);
    void Backspace();
    /// Completes the name of a command, or writes those that it may be.
    void TabComplete();
    /// How many letters both begin with, in whatever case.
    static size_t CommonPrefix(std::string_view a, std::string_view b);
    void HistoryStore(std::string line);
    void HistoryPrev();
    void HistoryNext();
    std::string InputLine() const;
    size_t CursorPosition() const { return cursorPosition; }

    // ---- What is written above it

    void NewLine();
    /// So many rows, towards the newest.
    void Scroll(int amount);
    int Columns() const { return width; }
    int Rows() const { return height; }
    /// All that was written since the last command began, which is its first line.
    std::string Answer() const;

    void Update() override;
    void LateUpdate() override { TickLateUpdate(); }

private:
    struct Command {
        std::string name;
        CommandDelegate run;
        std::string description;
    };
    struct FreeMemory {
        void operator()(void* memory) const { std::free(memory); }
    };

    /// It is the one, and a developer reads it.
    static bool IsListening();
    Command* Find(const std::string& name);
    void Run(const std::vector<std::string>& parts);
    void WriteText(std::string_view text);
    void Put(char32_t letter);
    uint32_t* Row(int row) const;
    int BottomRow() const;
    void SetInputLine(const std::string& line);
    void TakeStroke(const Typing::Stroke& stroke);
    void Draw() const;

    static inline Ref<DebugConsole> instance;
    static inline std::deque<std::string> pendingCommands;

    bool consoleOpen = false;
    float consoleHeight = 0, consoleTargetHeight = 0; // how far it has come down
    int width = 1, height = 1, totalRows = 0;         // in cells
    int lastRow = 0, lastColumn = 0;                  // where the next letter goes; rows count on for ever
    int lastVisibleRow = 0;
    int answerRow = 0; // where the last command began
    std::unique_ptr<uint32_t[], FreeMemory>
        consoleBuffer; // 0xRRGGBB and the letter; the system gives the memory when it is written

    int historyDisplayIndex = 0, historyNextIndex = 0;
    std::vector<std::string> history;
    std::u32string inputField;
    size_t cursorPosition = 0;
    Typing typing;

    std::vector<Command> commands;
    TryReadVariable readVariableDelegate;
    TryWriteVariable writeVariableDelegate;
    TempGetRegistredVariables getAllVariablesDelegate;
};

class DebugConsole::Logger final : public LineLogger {
public:
    /// The one of the run, which hears the Log from now on. Called on the main thread.
    static Logger& Install();

protected:
    void WriteLine(LoggingLevel level, const std::string& line) override;

private:
    const std::shared_ptr<Loop> mainLoop = Loop::CurrentShared();
};
