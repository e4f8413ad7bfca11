/*
 * Runs a text console over the game. Strokes build a line, a finished line is split into words and
 * run as a command or as a variable to read or set, and answers go into a ring of cells that is
 * drawn above the input. Init has to come first, then Resize, before anything is written, since
 * finding a row divides by the number of rows. In each frame Update takes strokes and queued
 * lines, and TickLateUpdate slides the panel and draws it.
 */
#include "client/diagnostics/console/DebugConsole.h"

#include "base/Text.h"
#include "client/core/settings/Config.h"
#include "client/diagnostics/overlay/DebugOverlay.h"
#include "client/diagnostics/overlay/Letters.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/canvas/controls/Pointing.h"
#include "stage/core/Frame.h"
#include "stage/input/Input.h"
#include "stage/system/System.h"

namespace {

// The colour fills the upper three bytes and leaves the lowest free for the letter: 'A' (0x41) is
// stored as 0xBBBBBB41. As the colour is not 0, a written cell differs from an empty one, which is
// 0.
constexpr uint32_t TEXT_COLOR = 0xBBBBBB00;

/// The parts between blanks. A quotation mark joins its part with the next ones, up to one that has another.
std::vector<std::string> SplitWords(std::string_view line)
{
    std::vector<std::string> words, joined;
    for (const auto isBlank = [](char c) { return std::isspace(static_cast<unsigned char>(c)) != 0; }; !line.empty();) {
        const auto start = std::find_if_not(line.begin(), line.end(), isBlank), end = std::find_if(start, line.end(), isBlank);
        if (start != end) words.emplace_back(start, end);
        line.remove_prefix(static_cast<size_t>(end - line.begin()));
    }
    const auto isQuoted = [](const std::string& word) { return word.find('"') != word.npos; };
    // Blanks were dropped in the split, so joining puts back one for each gap: write "a   b" gives
    // the words write and a b. Without a closing mark, the rest of the line is joined.
    for (auto word = words.begin(); word != words.end(); ++word) {
        std::string& whole = joined.emplace_back(*word);
        if (!isQuoted(whole)) continue;
        while (word + 1 != words.end()) {
            whole += ' ' + *++word;
            if (isQuoted(*word)) break;
        }
        std::erase(whole, '"');
    }
    return joined;
}

std::string Join(std::span<const std::string> words)
{
    std::string line;
    for (const std::string& word : words) line += (line.empty() ? "" : " ") + word;
    return line;
}

/// Without what stands between < and >, or & and the next semicolon.
std::string StripMarkup(std::string_view text)
{
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        const char end = text[i] == '<' ? '>' : text[i] == '&' ? ';' : 0;
        // The search also stops at a line's end, so a lone < or & stays as text: "<b>hi</b> & co"
        // becomes "hi & co".
        const size_t close = end ? text.find_first_of(std::string{end, '\n'}, i + 1) : text.npos;
        if (close != text.npos && text[close] == end)
            i = close;
        else
            plain += text[i];
    }
    return plain;
}

} // namespace

// ---- Being there

void DebugConsole::Init()
{
    if (instance) return;
    instance = *this;
    // Zeroed memory is an empty log, because 0 marks a cell without a letter. The 2,000,000 cells
    // of 4 bytes take up to 8 MB. FreeMemory releases them with std::free, so they have to come
    // from the C allocator.
    consoleBuffer.reset(static_cast<uint32_t*>(std::calloc(LOG_BUFFER_SIZE, sizeof(uint32_t))));
    if (!consoleBuffer) throw std::bad_alloc();
    history.resize(HISTORY_BUFFER_SIZE);
    // AddCommand works through the instance, so it has to be set by now. Binding this is sound
    // because the handlers are kept in this same object.
    const auto add = [this](const char* name, auto handler, const char* description) {
        AddCommand(name, std::bind_front(handler, this), description);
    };
    add("help", &DebugConsole::CmdHelp, "lists all that one can type here");
    add("clear", &DebugConsole::CmdClear, "forgets what was written");
    add("vars", &DebugConsole::CmdVars, "lists the variables of the configuration file");
    add("sysinfo", &DebugConsole::CmdSystemInfo, "tells what the game runs on");
}

void DebugConsole::Resize(int overlayWidth, int overlayHeight)
{
    // The lower bound of 2 halves to 1, so neither size reaches 0 and the division below is
    // defined. An overlay 320 cells wide gives 160 columns and 12,500 rows.
    width = std::max(MIN_SIZE, overlayWidth) / 2;
    height = std::max(MIN_SIZE, overlayHeight) / 2;
    totalRows = static_cast<int>(LOG_BUFFER_SIZE) / width;
    lastColumn = 0;
    // Writing starts at row height - 1 and not at 0, so that the rows Draw shows above it have
    // numbers from 0 up, even while the log is empty.
    lastRow = lastVisibleRow = answerRow = height - 1;
}

void DebugConsole::Clear()
{
    std::fill_n(consoleBuffer.get(), LOG_BUFFER_SIZE, 0);
    lastColumn = 0;
    lastRow = lastVisibleRow = answerRow = height - 1;
}

void DebugConsole::SetReadWriteVariableDelegates(TryReadVariable read, TryWriteVariable write, TempGetRegistredVariables list)
{
    readVariableDelegate = std::move(read);
    writeVariableDelegate = std::move(write);
    getAllVariablesDelegate = std::move(list);
}

bool DebugConsole::IsListening() { return instance && Config::IsDeveloper(); }

void DebugConsole::Show()
{
    if (!instance) return;
    instance->consoleTargetHeight = 1;
    instance->consoleOpen = true;
    instance->typing.Start();
    Focus::Select(nullptr); // a field would go on writing, too
    // Hide sets it back to true under the same test.
    if (Pointing::Current()) Focus::moves = false;
}

void DebugConsole::Hide()
{
    if (!instance) return;
    instance->consoleTargetHeight = 0;
    instance->consoleOpen = false;
    instance->typing.Stop();
    if (Pointing::Current()) Focus::moves = true;
}

// ---- Commands

DebugConsole::Command* DebugConsole::Find(const std::string& name)
{
    // The pointer leads into the vector, so it holds only until a command is added or removed.
    const auto found = std::ranges::find(commands, name, &Command::name);
    return found == commands.end() ? nullptr : &*found;
}

void DebugConsole::AddCommand(const std::string& name, CommandDelegate handler, std::string description)
{
    // Nothing is kept for later: a command offered while nobody listens has to be offered again.
    if (!IsListening()) return;
    Command* const known = instance->Find(name);
    if (!known) return instance->commands.push_back({name, std::move(handler), std::move(description)});
    Write("Command already exists: {0}, updating callback", name);
    known->run = std::move(handler);
}

void DebugConsole::RemoveCommand(const std::string& name)
{
    if (instance) std::erase_if(instance->commands, [&](const Command& command) { return command.name == name; });
}

// The queue is static, so lines can be put in before there is a console. They wait for a
// TickUpdate that is not skipped.
void DebugConsole::EnqueueCommandNoHistory(std::string line) { pendingCommands.push_back(std::move(line)); }

void DebugConsole::ExecuteCommand(std::string_view line, bool silent)
{
    const std::vector<std::string> parts = SplitWords(line);
    if (parts.empty()) return;
    // Marked before the echo, so that Answer begins with the command's own line.
    answerRow = lastRow;
    if (!silent) Write(">{0}", Join(parts));
    // A std::exception from a handler becomes a line of the answer; anything else passes on to the
    // caller.
    try {
        Run(parts);
    } catch (const std::exception& error) {
        Write("{0}", error);
    }
}

void DebugConsole::Run(const std::vector<std::string>& parts)
{
    const std::string& name = parts[0];
    // Commands come first, so one hides a variable of the same name. Only this lookup uses small
    // letters; the variable delegates get the name as it was typed.
    if (const Command* const command = Find(ToLowerAscii(name))) {
        const CommandDelegate run = command->run; // it may take itself away
        // The words are a view of parts and last only as long as this call. A handler that needs
        // them later has to copy them.
        return run(Arguments(parts).subspan(1));
    }
    std::string value;
    if (name == "write")
        Write("{0}", Join(Arguments(parts).subspan(1)));
    else if (parts.size() == 2 && writeVariableDelegate && writeVariableDelegate(name, parts[1]))
        Write("variable '{0}' was set to '{1}'", name, parts[1]);
    else if (parts.size() == 1 && readVariableDelegate && readVariableDelegate(name, value))
        Write("{0} = {1}", name, value);
    else
        Write("Unknown command: {0}", name);
}

void DebugConsole::CmdHelp(Arguments) const
{
    // Pointers are sorted, so the commands themselves keep the order in which they were added.
    std::vector<const Command*> sorted;
    for (const Command& command : commands) sorted.push_back(&command);
    std::ranges::sort(sorted, {}, &Command::name);
    for (const Command* const command : sorted) Write("{0,-15} {1}", command->name, command->description);
}

void DebugConsole::CmdVars(Arguments) const
{
    if (!getAllVariablesDelegate) return;
    for (const auto& [name, value] : getAllVariablesDelegate()) Write("{0,-25} {1}", name, value);
}

// ---- The line that is being typed

void DebugConsole::Type(char32_t character)
{
    // The cursor counts whole letters from 0 to the field's size, and insertion happens in front
    // of it. When the field holds 512 letters, further ones are dropped.
    if (inputField.size() < INPUT_BUFFER_SIZE) inputField.insert(cursorPosition++, 1, character);
}

void DebugConsole::Backspace()
{
    if (cursorPosition > 0) inputField.erase(--cursorPosition, 1);
}

std::string DebugConsole::InputLine() const
{
    std::string line;
    for (const char32_t letter : inputField) AppendLetter(line, letter);
    return line;
}

void DebugConsole::SetInputLine(const std::string& line)
{
    inputField.clear();
    for (std::string_view rest = line; !rest.empty();) inputField += TakeLetter(rest);
    cursorPosition = inputField.size();
}

// Compares byte by byte: "Map_find" and "map_grid" have 4 in common.
size_t DebugConsole::CommonPrefix(std::string_view a, std::string_view b)
{
    size_t count = 0;
    while (count < std::min(a.size(), b.size()) && EqualIgnoringAsciiCase(a.substr(count, 1), b.substr(count, 1))) ++count;
    return count;
}

void DebugConsole::TabComplete()
{
    std::string prefix;
    for (const char32_t letter : inputField.substr(0, cursorPosition)) AppendLetter(prefix, letter);
    std::vector<std::string> candidates;
    // A command fits if the whole text before the cursor is its beginning, so with nothing typed
    // all of them fit.
    for (const Command& command : commands)
        if (CommonPrefix(prefix, command.name) == prefix.size()) candidates.push_back(command.name);
    if (candidates.empty()) return;
    size_t common = candidates[0].size();
    // Comparing neighbours is enough, since what each pair shares, all share. With "ma" typed,
    // map_find and map_fill share 6 letters, so the next step types "p_fi".
    for (size_t i = 1; i < candidates.size(); ++i) common = std::min(common, CommonPrefix(candidates[i - 1], candidates[i]));
    for (size_t i = prefix.size(); i < common; ++i) Type(static_cast<char32_t>(candidates[0][i]));
    if (candidates.size() == 1) return Type(' ');
    for (const std::string& candidate : candidates) Write(" {0}", candidate);
}

void DebugConsole::HistoryStore(std::string line)
{
    // The indices count on, and the remainder picks one of 1000 slots, so a new line replaces the
    // oldest. Showing index equal to next index means that no old line is being looked at.
    history[static_cast<size_t>(historyNextIndex % HISTORY_BUFFER_SIZE)] = std::move(line);
    historyDisplayIndex = ++historyNextIndex;
}

void DebugConsole::HistoryPrev()
{
    // The slot at the next index is needed for the unfinished line, so at most 999 old lines can
    // be reached. At next index 1500 the way back ends at 501.
    if (historyDisplayIndex == 0 || historyNextIndex - historyDisplayIndex >= HISTORY_BUFFER_SIZE - 1) return;
    // The first step back saves the unfinished line, and HistoryNext brings it back after the
    // newest stored one.
    if (historyDisplayIndex == historyNextIndex)
        history[static_cast<size_t>(historyNextIndex % HISTORY_BUFFER_SIZE)] = InputLine();
    SetInputLine(history[static_cast<size_t>(--historyDisplayIndex % HISTORY_BUFFER_SIZE)]);
}

void DebugConsole::HistoryNext()
{
    if (historyDisplayIndex == historyNextIndex) return;
    SetInputLine(history[static_cast<size_t>(++historyDisplayIndex % HISTORY_BUFFER_SIZE)]);
}

void DebugConsole::TakeStroke(const Typing::Stroke& stroke)
{
    // Typed and pasted text take the same way, letter by letter, so a pasted text of several lines
    // runs each line as its end is met.
    const auto take = [this](std::string_view text) {
        while (!text.empty()) {
            const char32_t letter = TakeLetter(text);
            if (letter == '\b')
                Backspace();
            else if (letter == '\n' || letter == '\r') {
                const std::string line = InputLine();
                // The line is stored and the field emptied before it runs, so letters that follow
                // in the same text start a new line.
                HistoryStore(line);
                SetInputLine("");
                ExecuteCommand(line, false);
            } else
                Type(letter);
        }
    };
    const Key key = stroke.key;
    if (key == Key::Left)
        cursorPosition -= cursorPosition > 0;
    else if (key == Key::Right)
        cursorPosition += cursorPosition < inputField.size();
    else if (key == Key::Home || (key == Key::A && stroke.withControl))
        cursorPosition = 0;
    else if (key == Key::End || (key == Key::E && stroke.withControl))
        cursorPosition = inputField.size();
    else if (key == Key::Tab)
        TabComplete();
    else if (key == Key::Up)
        HistoryPrev();
    else if (key == Key::Down)
        HistoryNext();
    else if (key == Key::Backspace)
        take("\b");
    else if (key == Key::Return || key == Key::KeypadEnter)
        take("\n");
    else if (key == Key::V && stroke.withControl)
        take(System::Current().GetClipboard());
    else
        take(stroke.text);
}

// ---- What is written above it

uint32_t* DebugConsole::Row(int row) const { return &consoleBuffer[static_cast<size_t>(row % totalRows * width)]; }

void DebugConsole::Put(char32_t letter)
{
    if (letter == '\n') return NewLine();
    Row(lastRow)[lastColumn] = TEXT_COLOR | static_cast<uint32_t>(ShownLetter(letter));
    // A full row is left at once, so the next column is always below width when a letter is put.
    if (++lastColumn == width) NewLine();
}

void DebugConsole::WriteText(std::string_view text)
{
    const std::string plain = StripMarkup(text);
    for (std::string_view rest = plain; !rest.empty();) Put(TakeLetter(rest));
}

void DebugConsole::NewLine()
{
    // The view follows new rows only if it was at the bottom; someone who has scrolled up keeps
    // their place.
    if (lastVisibleRow == lastRow) ++lastVisibleRow;
    // Row numbers grow on and Row takes the remainder: with 12,500 rows, row 12,500 lies where row
    // 0 was.
    ++lastRow;
    lastColumn = 0;
    std::fill_n(Row(lastRow), width, 0); // after many rows, an old one lies there
}

void DebugConsole::Scroll(int amount)
{
    lastVisibleRow = std::min(lastVisibleRow + amount, lastRow);
    // Keeps the view off rows before the first and off those already overwritten. With height 40,
    // 12,500 rows and lastRow 13,000, the lowest value is 540; the top row drawn is then 502, and
    // the oldest kept is 501.
    lastVisibleRow = std::max({lastVisibleRow, height - 1, lastRow - totalRows + height});
}

/// A line in which nothing stands yet is not shown.
int DebugConsole::BottomRow() const { return lastVisibleRow == lastRow && lastColumn == 0 ? lastVisibleRow - 1 : lastVisibleRow; }

std::string DebugConsole::Answer() const
{
    std::string answer;
    // Starts no earlier than the oldest row still kept, so a very long answer loses its beginning.
    for (int row = std::max(answerRow, lastRow - totalRows + 1); row <= lastRow; ++row) {
        const uint32_t* const cells = Row(row);
        const uint32_t* const end = std::find(cells, cells + width, 0);
        for (const uint32_t* cell = cells; cell != end; ++cell) AppendLetter(answer, *cell & 0xFF);
        if (end != cells + width) answer += '\n'; // a full row goes on in the next one
    }
    return answer;
}

// ---- Once a frame

void DebugConsole::Update()
{
    if (instance != this) return;
    if (Input::WentDown(Key::F1) && Config::IsDeveloper()) IsOpen() ? Hide() : Show();
    TickUpdate(false);
}

void DebugConsole::TickUpdate(bool force)
{
    // While the console is closed, strokes and queued lines wait, unless the caller forces it.
    if (!instance || (!IsOpen() && !force)) return;
    DebugConsole& console = *instance;
    // Turning the wheel to positive y shows older rows. Calling it with 0 also matters, as it
    // pushes a view left behind back into the kept rows.
    console.Scroll(-static_cast<int>(Input::wheel.y));
    for (const Typing::Stroke& stroke : console.typing.Take()) console.TakeStroke(stroke);
    // The queue is emptied before the first line runs, so what a command queues comes in a later
    // call and not in this loop.
    for (const std::string& line : std::exchange(pendingCommands, {}))
        if (IsListening()) console.ExecuteCommand(line, false);
}

void DebugConsole::TickLateUpdate()
{
    if (!instance) return;
    constexpr float SPEED = 8; // times its height in a second
    float& now = instance->consoleHeight;
    const float step = SPEED * Frame::UnscaledStep(); // it also comes while the game is paused
    // Clamping makes it land exactly on the target. A full slide takes an eighth of a second, or
    // about 8 frames at 60 a second.
    now += std::clamp(instance->consoleTargetHeight - now, -step, step);
    if (now > 0) instance->Draw();
}

void DebugConsole::Draw() const
{
    // Fully open gives 0, closed gives minus the height: half open at height 40, the panel starts
    // at -20.
    const float top = -(1 - consoleHeight) * static_cast<float>(height);
    DebugOverlay::SetOrigin(0, 0);
    DebugOverlay::DrawRect(0, top, static_cast<float>(width), static_cast<float>(height), backgroundColor);
    const auto write = [](int column, float row, char32_t letter, Color color) {
        DebugOverlay::AddQuad(static_cast<float>(column), row, 1, 1, letter, color);
    };
    uint32_t known = 0;
    Color color = BLACK.WithAlpha(textColor.a);
    // Counts upwards from the newest visible row; the panel's last row is left for the input.
    for (int i = 0; i <= height - 2; ++i) {
        const uint32_t* const cells = Row(BottomRow() - i);
        for (int column = 0; column < width; ++column) {
            const uint32_t cell = cells[column];
            if (cell == 0) continue;
            // Compares with the colour of the cell before and stores the new one in the same step,
            // so the colour is worked out only when it changes.
            if (cell >> 8 != std::exchange(known, cell >> 8)) {
                const auto channel = [cell](int shift) { return static_cast<float>(cell >> shift & 0xFF) / 255; };
                color = {channel(24), channel(16), channel(8), textColor.a};
            }
            write(column, top + static_cast<float>(height - 2 - i), cell & 0xFF, color);
        }
    }
    const float inputRow = top + static_cast<float>(height - 1);
    // A long line slides so that the cursor stays in view: with 80 columns and the cursor at 100,
    // drawing starts at letter 21 and the cursor stands in column 79.
    const int cursor = static_cast<int>(cursorPosition), first = std::max(0, cursor - width + 1);
    for (int i = first; i < std::min(static_cast<int>(inputField.size()), first + width); ++i)
        write(i - first, inputRow, ShownLetter(inputField[static_cast<size_t>(i)]), inputColor);
    write(cursor - first, inputRow, 0, caretColor);
}

// ---- What is logged

DebugConsole::Logger& DebugConsole::Logger::Install()
{
    static Logger& logger = *new Logger; // others still log while the program ends
    // Removed first, so that a second call does not add it twice.
    Log::RemoveLogger(logger);
    Log::AddLogger(logger);
    return logger;
}

// The line goes in as an argument and not as the format, so braces in it are plain text. Other
// threads post to the main loop, because the cells are written without a lock; the line is copied,
// since the reference may not last until then.
void DebugConsole::Logger::WriteLine(LoggingLevel, const std::string& line)
{
    if (Loop::CurrentShared() == mainLoop)
        Write("{0}", line);
    else
        mainLoop->Post([line] { Write("{0}", line); });
}
