/*
 * Plays a text of timed words as input to the running program. Script::Open cuts the lines into
 * commands and hooks three handlers into the events of Stage. In a frame, Play first moves on what
 * is in progress, then fulfils the promises of those who wait for a turn, then runs the commands
 * that are due; EndFrame writes pictures and ends a failed run. Words read their arguments through
 * a Reader and mostly act through Puppet. The state lies in variables of this namespace, so one
 * script plays at a time. Words and conditions must be added before Open, which looks them up
 * while it reads.
 */
#include "stage/input/Script.h"

#include "base/Format.h"
#include "base/Text.h"
#include "stage/canvas/Canvas.h"
#include "stage/canvas/Graphic.h"
#include "stage/canvas/controls/Control.h"
#include "stage/canvas/controls/Pointing.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/core/Frame.h"
#include "stage/core/Notation.h"
#include "stage/core/Stage.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Screen.h"
#include "stage/draw/Window.h"
#include "stage/input/Puppet.h"
#include "stage/system/Files.h"

#include <charconv>
#include <iostream>
#include <map>

namespace {

using Words = Script::Words;

// The time is in seconds and counts from start; the line is what a failure names. Commands keep
// the order of the file and are not sorted by time.
struct Command {
    double time;
    int line;
    std::string word;
    Words rest;
};
std::string file;
std::vector<Command> commands;
// The command to play next. Words may move it themselves: Until steps back in order to be asked
// again, Quit jumps to the last one.
size_t next = 0;
// Negative until the first Play, which sets it to the time of that frame. A word that waited sets
// it anew when it is done.
double start = -1; // of the times
int playedLine = 0;
bool endsRun = false; // nobody else could
bool hasFailed = false, isFailureTold = false;

Task<> waiting;               // the word that the next one waits for
// NextTurn adds to these, and Play fulfils them after GoOn and before the commands that are due.
std::vector<Promise<>> turns; // of those who wait for the next frame
std::map<std::string, std::pair<size_t, std::function<Vec2(const Words&)>>, std::less<>> ownPlaces;

/// Something that takes its time. It ends no sooner than in the frame after the one in which it began.
struct Doing {
    // In unscaled seconds. The last call of go gets exactly 1, and end follows it once.
    double start, length;
    std::function<void(float share)> go;
    std::function<void()> end;
};
std::vector<Doing> doings;
std::vector<std::string> shots; // the files that want the picture of this frame

// ---- What words mean

std::optional<double> AsNumber(const std::string& word)
{
    double number = 0;
    // It stops at the first character that does not fit, so the end is compared as well; otherwise
    // "12px" would pass as 12. A leading plus sign is not accepted, and the locale plays no part.
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    return error == std::errc() && end == word.data() + word.size() ? std::optional(number) : std::nullopt;
}

double Number(const std::string& word)
{
    if (const std::optional<double> number = AsNumber(word)) return *number;
    throw std::invalid_argument(Format("'{0}' is no number", word));
}

std::string Suggest(std::string_view word, const std::vector<std::string_view>& known)
{
    const std::string_view nearest = FindNearest(word, known);
    return nearest.empty() ? "" : Format("; do you mean '{0}'?", nearest);
}

/// In any case: "south", "LeftAlt".
template<class E> E Named(const std::string& word)
{
    // Gathered on the way, so that a miss can suggest the nearest name.
    std::vector<std::string_view> known;
    for (const EnumNames::Entry& entry : NamesOf<E>().Entries()) {
        if (EqualIgnoringAsciiCase(entry.name, word)) return static_cast<E>(entry.value);
        known.push_back(entry.name);
    }
    throw std::invalid_argument(Format("there is no '{0}'{1}", word, Suggest(word, known)));
}

// Asks this object for the path, then its active children, depth first, so a path may begin at any
// depth. What lies below an inactive child is skipped. Where several objects match, the first one
// met wins.
Object* FindBelow(const Object& from, const std::string& path)
{
    if (Object* const found = from.Find(path); found && found->IsActiveInTree()) return found;
    for (const Object* const child : from.Children())
        if (Object* const found = child->IsActive() ? FindBelow(*child, path) : nullptr) return found;
    return nullptr;
}

Object& FindShown(const std::string& path)
{
    if (Object* const found = FindBelow(Stage::Root(), path)) return *found;
    throw std::runtime_error(path + " is not there");
}

// A place for the pointer. A Box gives its own middle; anything else goes through the main camera,
// or keeps its world position where there is no camera.
Vec2 MiddleOf(const Object& object)
{
    if (const Box* const box = object.Get<Box>()) return box->World().Center();
    const Camera* const camera = Camera::Main();
    return camera ? camera->ToScreen(object.WorldPosition()) : object.WorldPosition();
}

/// Reads the words behind a command, from left to right.
class Reader {
public:
    explicit Reader(const Words& words) : words(words) {}

    bool IsAtEnd() const { return at == words.size(); }
    const std::string& Word()
    {
        if (IsAtEnd()) throw std::invalid_argument("something is missing at the end");
        return words[at++];
    }
    double Number() { return ::Number(Word()); }
    double NumberOr(double otherwise) { return IsAtEnd() ? otherwise : Number(); }
    Vec2 Pair()
    {
        const double x = Number();
        return {static_cast<float>(x), static_cast<float>(Number())};
    }
    /// All that are left, or so many.
    Words Rest(std::optional<size_t> count = {})
    {
        Words rest;
        while (count ? rest.size() < *count : !IsAtEnd()) rest.push_back(Word());
        return rest;
    }
    // Whatever is neither a number nor an added place counts as the name of an object, whether
    // that exists or not. An added place therefore hides an object of the same name.
    bool IsAtObject() const { return !IsAtEnd() && !AsNumber(words[at]) && !ownPlaces.contains(words[at]); }
    Vec2 Place()
    {
        if (IsAtObject()) return MiddleOf(FindShown(Word()));
        // At the end Pair is called too, for its error about what is missing.
        if (IsAtEnd() || AsNumber(words[at])) return Pair();
        const auto& [count, find] = ownPlaces.at(Word());
        return find(Rest(count));
    }
    void Finish() const
    {
        if (!IsAtEnd()) throw std::invalid_argument(Format("'{0}' is too much", words[at]));
    }

private:
    // Only a reference: the words belong to the command and must outlive the reader.
    const Words& words;
    size_t at = 0;
};

// ---- What they do

void Do(double length, std::function<void(float)> go, std::function<void()> end)
{
    // Commands play after GoOn, so what they begin gets its first go in the next frame, even with
    // a length of 0.
    doings.push_back({Frame::UnscaledTime(), length, std::move(go), std::move(end)});
}
// Presses at once and leaves the release to the end of a Doing, so even 0 seconds keep it down
// until the next frame.
void Hold(double length, std::function<void(bool isDown)> press)
{
    press(true);
    Do(
        length, [](float) {}, [press] { press(false); });
}

void Move(Reader& words) { Puppet::MovePointer(words.Place()); }

/// What a click there would reach in the object's stead; empty when all is well.
std::string FindObstacle(Object& object, Vec2 place)
{
    if (!Rect::Between({}, Window::Size()).Contains(place)) return "it lies outside of the window";
    const Graphic* const hit = Canvas::HitAt(place);
    if (!hit) return "nothing is hit there";
    const Object* const listener = FindListener<OnClick>(&object);
    // A hit counts if it is the object itself, something below it, such as a label on a button, or
    // something that leads to the same listener for clicks.
    const bool isMeant =
        &hit->object == &object || hit->object.IsBelow(object) || (listener && listener == FindListener<OnClick>(&hit->object));
    if (!isMeant) return Script::PathOf(hit->object) + " is hit in its place";
    return !Pointing::Current() || Pointing::Current()->TakesPress(hit->object) ? "" : "it takes no press yet";
}

void ScrollTo(const Box& box)
{
    // From the inside out, for scrollers may lie within one another, and the box must come into
    // view in all of them.
    for (const Object* at = box.object.Parent(); at; at = at->Parent())
        if (Scroller* const scroller = at->Get<Scroller>()) scroller->BringIntoView(box);
}

// Wraps a word that waits, so that its end restarts the clock for the times that follow. An
// exception becomes a failure here; playedLine still names this word, since no other one plays
// while it waits.
Task<> FinishWord(Task<> word)
{
    try {
        co_await word;
        start = Frame::UnscaledTime();
    } catch (const std::exception& exception) {
        Script::Fail(exception.what());
    }
}

void WaitFor(Task<> word) { waiting = FinishWord(std::move(word)); }

// Numbers, an added place or nothing at all click in this very frame, and so does an object that
// is there but on no Canvas. One that is on a canvas, or not there yet, is left to Press.
void Click(Reader& words)
{
    if (!words.IsAtObject()) return Script::Click(words.IsAtEnd() ? Puppet::pointer : words.Place());
    const std::string path = words.Word();
    const Object* const object = FindBelow(Stage::Root(), path);
    if (object && !object->Above<Canvas>()) return Script::Click(MiddleOf(*object));
    // The path is copied into the function, which is called again in later frames, when this call
    // is long over.
    WaitFor(Script::Press([path]() -> Object& { return FindShown(path); }));
}

// With "640 360 400 360 0.3" the button goes down at x = 640. After 0.15 seconds the pointer is at
// 520, and the last go puts it at 400 before the button comes up.
void Drag(Reader& words)
{
    const Vec2 from = words.Place(), to = words.Place();
    Puppet::MovePointer(from);
    Puppet::PressMouse(true);
    Do(
        words.Number(), [=](float share) { Puppet::MovePointer(Mix(from, to, share)); }, [] { Puppet::PressMouse(false); });
}

void Wheel(Reader& words) { Puppet::TurnWheel({0, static_cast<float>(words.Number())}); }

void PressKey(Reader& words)
{
    const Key key = Named<Key>(words.Word());
    Puppet::PressKey(key, true);
    Puppet::PressKey(key, false);
}

void HoldKey(Reader& words)
{
    const Key key = Named<Key>(words.Word());
    Hold(words.Number(), [key](bool isDown) { Puppet::PressKey(key, isDown); });
}

void Type(Reader& words) { Puppet::Type(words.Word()); }

void PressPad(Reader& words)
{
    const PadPart part = Named<PadPart>(words.Word());
    Hold(words.NumberOr(0), [part](bool isDown) { Puppet::PressPad(part, isDown); });
}

void PushStick(Reader& words)
{
    // "right" is looked up as "rightStick", which matches RightStick in any case.
    const bool isRight = Named<PadPart>(words.Word() + "Stick") == PadPart::RightStick;
    const Vec2 to = words.Pair();
    Hold(words.Number(), [=](bool isDown) { Puppet::PushStick(isRight, isDown ? to : Vec2()); });
}

void PutFinger(Reader& words)
{
    const int finger = static_cast<int>(words.Number());
    // Without a second place the finger rests where it is and is lifted in the next frame. A time
    // can only stand behind a second place, for a number here is read as the beginning of one.
    const Vec2 from = words.Place(), to = words.IsAtEnd() ? from : words.Place();
    Puppet::PutFinger(finger, from);
    Do(
        words.NumberOr(0), [=](float share) { Puppet::MoveFinger(finger, Mix(from, to, share)); },
        [=] { Puppet::LiftFinger(finger, to); });
}

void Until(Reader& words)
{
    const std::string path = words.Word();
    const double longest = words.Number();
    // The limit counts from the moment at which the word was due. With start at 2, "3.0 until
    // Popups/Basic 10" asks from second 5 on and gives up at second 15. Success restarts the clock
    // for the commands behind it.
    if (FindBelow(Stage::Root(), path))
        start = Frame::UnscaledTime();
    else if (Frame::UnscaledTime() - start - commands[next].time < longest)
        --next; // asks again in the next frame
    else
        throw std::runtime_error(Format("{0} has not come within {1} seconds", path, longest));
}

void Expect(Reader& words) { FindShown(words.Word()); }

void ExpectGone(Reader& words)
{
    const std::string path = words.Word();
    if (FindBelow(Stage::Root(), path)) throw std::runtime_error(path + " is still there");
}

void ResizeWindow(Reader& words)
{
    const Vec2 size = words.Pair();
    Window::Resize(static_cast<int>(size.x), static_cast<int>(size.y));
}

void TakeShot(Reader& words) { Script::Shoot(words.Word()); }

void Quit(Reader&)
{
    // PlayWhatIsDue adds one to this, which leaves no command to play. The run then ends in Play,
    // once nothing is in progress any more.
    next = commands.size() - 1;
    endsRun = true;
}

using Run = std::function<void(Reader&)>;

std::map<std::string, Run, std::less<>>& KnownWords()
{
    // Made at the first call, so words can be added even while globals are initialised, in
    // whatever order that happens.
    static std::map<std::string, Run, std::less<>> words{
        {"move", &Move},           {"click", &Click},     {"drag", &Drag},   {"wheel", &Wheel},
        {"key", &PressKey},        {"hold", &HoldKey},    {"type", &Type},   {"pad", &PressPad},
        {"stick", &PushStick},     {"touch", &PutFinger}, {"until", &Until}, {"expect", &Expect},
        {"window", &ResizeWindow}, {"shot", &TakeShot},   {"quit", &Quit},   {"gone", &ExpectGone},
    };
    return words;
}

// ---- Reading the file

/// What stands in quotes, double or single, is one word, and never a command.
struct Piece {
    std::string text;
    bool isQuoted;
};

// A # begins a remark only where a word could begin, so "a#b" is one word. A quote too counts only
// at the beginning, and the same sign must close it.
std::vector<Piece> PiecesOf(std::string_view line, int number)
{
    std::vector<Piece> pieces;
    for (size_t at = 0;;) {
        at = line.find_first_not_of(" \t\r", at);
        if (at == line.npos || line[at] == '#') return pieces;
        const bool isQuoted = line[at] == '"' || line[at] == '\'';
        // For a plain word the end is at most the size of the line, which leaves npos to mean a
        // quote that stays open.
        const size_t end = isQuoted ? line.find(line[at], at + 1) : std::min(line.find_first_of(" \t\r", at), line.size());
        if (end == line.npos) throw NotationError(file, number, "a quote is never closed");
        // isQuoted counts as 1 and cuts off both quotes. In 1.1 type "a b" they stand at 9 and 13,
        // so three characters from 10 on are taken, and reading goes on at 14.
        pieces.push_back({std::string(line.substr(at + isQuoted, end - at - isQuoted)), isQuoted});
        at = end + isQuoted;
    }
}

// A command reaches up to the next pair of a number and a known word, so one line may hold
// several. An argument that would look like such a pair needs quotes: "1 type 5 click" is read as
// a click at 5.
void ReadLine(const std::vector<Piece>& pieces, int line)
{
    const auto& known = KnownWords();
    const auto begins = [&](size_t at) {
        return at + 1 < pieces.size() && !pieces[at].isQuoted && AsNumber(pieces[at].text) && !pieces[at + 1].isQuoted &&
               known.contains(pieces[at + 1].text);
    };
    for (size_t at = 0; at < pieces.size();) {
        // This can only be so at the first piece, since the loop further down stops at the end or
        // where a command begins.
        if (!begins(at)) {
            if (known.contains(pieces[at].text))
                throw NotationError(file, line, Format("a time must stand before '{0}'", pieces[at].text));
            std::vector<std::string_view> names;
            for (const auto& [name, run] : known) names.push_back(name);
            // Behind a number the next word is to blame: "1.0 clik" complains about "clik".
            const std::string& wrong = pieces[AsNumber(pieces[at].text) && at + 1 < pieces.size() ? at + 1 : at].text;
            throw NotationError(file, line,
                                Format("a time and what happens then must stand at '{0}'{1}", wrong, Suggest(wrong, names)));
        }
        Command& command = commands.emplace_back(Command{*AsNumber(pieces[at].text), line, pieces[at + 1].text, {}});
        for (at += 2; at < pieces.size() && !begins(at); ++at) command.rest.push_back(pieces[at].text);
    }
}

/// Whether the lines from here on hold, if this one says so.
std::optional<bool> ReadCondition(const std::vector<Piece>& pieces, int line)
{
    // No value means an ordinary or an empty line. Conditions do not nest; in Open a new one
    // replaces the one before.
    if (pieces.size() == 1 && pieces[0].text == "always") return true;
    if (pieces.empty() || pieces[0].text != "when") return std::nullopt;
    const auto condition = pieces.size() == 2 ? Script::conditions.find(pieces[1].text) : Script::conditions.end();
    if (condition != Script::conditions.end()) return condition->second;
    std::string known;
    for (const auto& [name, holds] : Script::conditions) known += ' ' + name;
    throw NotationError(file, line, "'when' stands on a line of its own, with one of these:" + known);
}

// ---- Playing it

void GoOn()
{
    const double now = Frame::UnscaledTime() + Frame::SAME;
    std::erase_if(doings, [now](const Doing& doing) {
        // A length of 0 counts as over at once, which also avoids the division. After 0.15 of 0.3
        // seconds the share is 0.5.
        const double share = doing.length > 0 ? (now - doing.start) / doing.length : 1;
        doing.go(static_cast<float>(std::min(share, 1.0)));
        if (share >= 1) doing.end();
        return share >= 1;
    });
}

bool IsOver() { return next >= commands.size() && waiting.IsDone(); }

// Several commands may be due in one frame. They play in the order of the file, so one with an
// earlier time than its predecessor comes right behind it. The loop reads start again in each
// round, because a word may have changed it.
void PlayWhatIsDue()
{
    while (!hasFailed && waiting.IsDone() && next < commands.size() &&
           Frame::UnscaledTime() + Frame::SAME >= start + commands[next].time) {
        const size_t at = next;
        playedLine = commands[at].line;
        Reader words(commands[at].rest);
        KnownWords().find(commands[at].word)->second(words);
        words.Finish();
        // After Until has stepped back, this gives the same index again, and the frame must be
        // left, or the loop would ask on without time passing. At the first command next wraps
        // below 0 and back, which is well defined for size_t.
        if (++next == at) return;
    }
}

void Play()
{
    if (hasFailed) return;
    if (start < 0) start = Frame::UnscaledTime();
    GoOn();
    // The list is swapped out first, so a NextTurn that is asked for meanwhile lands in the new
    // one and waits for the next frame.
    for (const Promise<>& turn : std::exchange(turns, {})) turn.Set();
    try {
        PlayWhatIsDue();
    } catch (const std::exception& exception) {
        Script::Fail(exception.what());
    }
    // What is still in progress, such as a held key, comes to its end first.
    if (!hasFailed && IsOver() && doings.empty() && endsRun) Stage::Quit();
}

/// A failure may come in the middle of anything, so the run ends only here.
void EndFrame()
{
    // Before the failure is dealt with, so a picture asked for in the failing frame is still
    // written.
    for (const std::string& shot : std::exchange(shots, {})) Screen::Read().Write(shot);
    if (!hasFailed || std::exchange(isFailureTold, true)) return;
    Script::OnFailed.Raise();
    Stage::Quit();
}

/// Its last word may be what ends the program.
void HearQuit(std::vector<Task<>>&)
{
    // A last word that still waits is already behind next, so a program that ends during it does
    // not fail.
    if (endsRun && next < commands.size()) Script::Fail("the program ends, and the script has not come beyond this line");
    Script::OnEnded.Raise();
}

} // namespace

void Script::AddPlainWord(std::string word, std::function<void(const Words&)> what)
{
    // Rest takes whatever stands behind the word, so Finish has nothing to complain about and the
    // function must check the number itself. A word of the same name is replaced.
    KnownWords()[std::move(word)] = [what = std::move(what)](Reader& words) { what(words.Rest()); };
}

void Script::AddWaitingWord(std::string word, std::function<Task<>(const Words&)> what)
{
    KnownWords()[std::move(word)] = [what = std::move(what)](Reader& words) {
        // Only brings the reader to its end, for the sake of Finish.
        words.Rest();
        WaitFor(what(commands[next].rest)); // they last for as long as it may wait
    };
}

void Script::AddPlace(std::string word, size_t count, std::function<Vec2(const Words&)> find)
{
    ownPlaces[std::move(word)] = {count, std::move(find)};
}

Task<> Script::NextTurn() { return turns.emplace_back().GetTask(); }

// Press and release fall into different frames, and a further turn passes after the release.
static Task<> ClickMouse()
{
    for (const bool isDown : {true, false}) {
        Puppet::PressMouse(isDown);
        co_await Script::NextTurn();
    }
}

// Both ways take three turns: pointer there, button down, button up; or finger down, a turn of
// rest, finger up.
Task<> Script::Tap(Vec2 place)
{
    usesFinger ? Puppet::PutFinger(0, place) : Puppet::MovePointer(place);
    co_await NextTurn();
    if (!usesFinger) co_return co_await ClickMouse();
    co_await NextTurn();
    Puppet::LiftFinger(0, place);
    co_await NextTurn();
}

// Looks for the object anew in each frame, so no reference to it is kept across a wait. It must
// stay within half a pixel and be usable for three looks in a row; whatever throws on the way sets
// that count back to 0.
static Task<> PressBefore(double lastMoment, std::function<Object&()> find)
{
    constexpr int CALM_FRAMES = 3;
    Vec2 place;
    bool isPointedAt = false;
    for (int calm = 0;;) {
        const bool isLate = Frame::UnscaledTime() > lastMoment;
        try {
            Object& object = find();
            if (const Box* const box = object.Get<Box>()) ScrollTo(*box);
            const Vec2 before = std::exchange(place, MiddleOf(object));
            if (const std::string obstacle = FindObstacle(object, place); !obstacle.empty())
                throw std::runtime_error(Format("{0} cannot be pressed: {1}", Script::PathOf(object), obstacle));
            const Control* const control = object.Above<Control>();
            const bool isBlocked = control && control->interactive && !control->IsUsable();
            calm = (place - before).Length() < 0.5f && !isBlocked ? calm + 1 : 0;
            // When time is up, an object that can be hit is tapped without waiting for calm;
            // otherwise the exception leaves the coroutine and tells what was in the way.
            if (isLate) break;
            if (calm >= CALM_FRAMES) {
                // With the mouse, the first calm look only moves the pointer there. The next one
                // clicks if object and pointer still agree.
                isPointedAt = !Script::usesFinger && (Puppet::pointer - place).Length() < 0.5f;
                if (isPointedAt || Script::usesFinger) break;
                Puppet::MovePointer(place); // and the object is looked at once more, for it may move meanwhile
            }
        } catch (const std::exception&) {
            if (isLate) throw;
            calm = 0;
        }
        // Stands behind the try, because co_await is not allowed within a handler.
        co_await Script::NextTurn();
    }
    if (isPointedAt) co_return co_await ClickMouse();
    co_await Script::Tap(place);
}

Task<> Script::Press(std::function<Object&()> find) { return PressBefore(Frame::UnscaledTime() + 3, std::move(find)); }

void Script::Shoot(std::string picture) { shots.push_back(std::move(picture)); }

void Script::Fail(const std::string& why)
{
    // What fails later is often only a consequence, so it is neither printed nor counted.
    if (std::exchange(hasFailed, true)) return;
    std::cerr << file << ':' << playedLine << ": " << why << std::endl;
    Stage::exitCode = 1;
}

std::filesystem::path Script::Folder() { return std::filesystem::path(file).parent_path(); }

Object* Script::Find(const std::string& path) { return FindBelow(Stage::Root(), path); }

std::string Script::PathOf(const Object& object)
{
    const Object* const parent = object.Parent();
    // The name of the root is left out, unless the object is the root itself: a ButtonBar in a Hud
    // below the root gives "Hud/ButtonBar".
    return parent && parent->Parent() ? PathOf(*parent) + '/' + object.name : object.name;
}

void Script::Click(Vec2 place)
{
    Puppet::MovePointer(place);
    Puppet::PressMouse(true);
    Puppet::PressMouse(false);
}

void Script::Open(const Options& options)
{
    Close();
    // Close returns early when nothing was hooked in, as after an Open that threw.
    commands.clear(); // of a script that could not be read to its end
    file = options.script;
    const std::vector<std::string> lines = Split(ReadFile(file), '\n');
    bool holds = true;
    for (size_t i = 0; i < lines.size(); ++i) {
        const int line = static_cast<int>(i) + 1;
        // Lines that a condition rules out are cut up as well, so an open quote is an error even
        // there, while their words are not checked.
        const std::vector<Piece> pieces = PiecesOf(lines[i], line);
        if (const std::optional<bool> condition = ReadCondition(pieces, line))
            holds = *condition;
        else if (holds)
            ReadLine(pieces, line);
    }
    endsRun = Window::GetKind() != Window::Kind::Screen && !options.frames;
    const auto isForPad = [](const Command& command) { return command.word == "pad" || command.word == "stick"; };
    if (std::any_of(commands.begin(), commands.end(), isForPad)) Puppet::PlugInPad();
    // Only after the whole file was read without an error, so a script with a mistake does not
    // play in part.
    Stage::OnMessages.Add(&Play);
    Stage::OnFrameEnd.Add(&EndFrame);
    Stage::OnQuit.Add(&HearQuit);
}

void Script::Close()
{
    // Play being hooked in is the sign of an open script, which makes a second Close harmless.
    if (!Stage::OnMessages.Has(&Play)) return;
    Stage::OnMessages.Remove(&Play);
    Stage::OnFrameEnd.Remove(&EndFrame);
    Stage::OnQuit.Remove(&HearQuit);
    Puppet::PullOutPad();
    waiting.Stop();
    turns.clear();
    hasFailed = isFailureTold = false;
    playedLine = 0;
    commands.clear();
    doings.clear();
    next = 0;
    start = -1;
}
