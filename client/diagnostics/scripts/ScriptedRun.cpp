/*
 * Prepares a run that a script drives, and fails it over errors that nobody announced. Open
 * registers the words and the watchers, so it has to come before the script runs; without a script
 * it only opens the terminal. The words find labels and controls by the key of their text, and
 * throw when the screen is not as expected. Logged errors are held against announcedErrors, which
 * the word error fills and which is checked once more at the end. The pattern for the shots, also
 * set by Open, decides where pictures go.
 */
#include "client/diagnostics/scripts/ScriptedRun.h"

#include "base/Journal.h"
#include "base/Log.h"
#include "client/core/settings/Options.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/diagnostics/report/HarmlessErrors.h"
#include "client/diagnostics/report/Terminal.h"
#include "client/diagnostics/scripts/DirectedWords.h"
#include "client/diagnostics/scripts/Tidiness.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/StringUtils.h"
#include "client/ui/text/TextLocalizer.h"
#include "stage/core/Frame.h"
#include "stage/draw/Screen.h"
#include "stage/input/Script.h"
#include "stage/system/Files.h"
#include "stage/system/Preferences.h"
#include "stage/system/System.h"

#include <iostream>

namespace {

using Words = Script::Words;

std::map<std::string, bool> announcedErrors; // and whether they have come
std::string shotPattern;

const std::string& OnlyWord(const Words& words)
{
    if (words.size() != 1) throw std::invalid_argument("exactly one word must follow");
    return words[0];
}

// ---- What goes wrong by itself

void JudgeError(const std::string& text)
{
    if (DirectedWords::IsErrorOfLine(text)) return void(std::cerr << "The line has failed: " + text + '\n');
    const auto says = [&](std::string_view part) { return text.find(part) != text.npos; };
    const bool isLateFilm = DirectedWords::IsDirected() && says("Failed to play splash"); // nine games at once begin slowly
    bool passes = IsHarmlessError(text) || isLateFilm;
    // Runs through even when the error passes already, so that a harmless one that was announced
    // still counts as come. Part of the text is enough, and one error may fulfil several
    // announcements.
    for (auto& [announced, hasCome] : announcedErrors)
        if (says(announced)) passes = hasCome = true;
    if (!passes) Script::Fail("an error was logged: " + text);
}

/// Hears the log and the journal, on every thread.
class ErrorWatch final : public LineLogger {
public:
    ErrorWatch()
    {
        LogLevel = LoggingLevel::Error;
        Log::AddLogger(*this);
        Journal::OnEntry.Add(*this, &ErrorWatch::HearEntry);
    }

private:
    void WriteLine(LoggingLevel, const std::string& line) override
    {
        // announcedErrors has no lock, so an error from another thread is posted, with a copy of
        // its text, to the loop on which the watch was made.
        if (Loop::CurrentShared() == home) return JudgeError(line);
        home->Post([line] { JudgeError(line); });
    }
    void HearEntry(const Journal::Entry& entry)
    {
        // Plain entries and warnings are at most printed; every other kind is judged as an error,
        // and its stack is searched for announced texts too.
        if (entry.kind == Journal::Kind::Log && DirectedWords::IsDirected()) std::cerr << "Log: " + entry.text + '\n';
        if (entry.kind == Journal::Kind::Warning && !IsHarmlessError(entry.text)) std::cerr << "Warning: " + entry.text + '\n';
        if (entry.kind != Journal::Kind::Warning && entry.kind != Journal::Kind::Log)
            WriteLine(LoggingLevel::Error, entry.text + '\n' + entry.stack);
    }

    // Set before the constructor's body runs, thus before the watch is added to the log and can be
    // called from another thread.
    const std::shared_ptr<Loop> home = Loop::CurrentShared();
};

/// Buttons may be given finished texts for keys.
void JudgeMissingKey(std::string_view key)
{
    // With menu.title the dot at 4 lies before the last place, 9, so it counts; with end. it is
    // the last place, so it does not. Without a dot find gives npos, which is never smaller. For
    // an empty key size() - 1 wraps to npos as well, so the test ends before key[0].
    const bool looksLikeKey = key.find('.') < key.size() - 1 && key.find(' ') == key.npos && key[0] >= 'a' && key[0] <= 'z';
    if (looksLikeKey) Script::Fail(Format("the key {0} has no text", key));
}

void MissAnnouncedErrors()
{
    for (const auto& [announced, hasCome] : announcedErrors)
        if (!hasCome) Script::Fail(Format("the error \"{0}\" has not come", announced));
}

// ---- Texts on the screen

struct SystemWithoutBrowser final : System {
    void Open(const std::string& address) override { ScriptedRun::openedAddress = address; }
};

/// Whether it is the text of the key, or only has that in it, whatever stands in its places.
bool ShowsKey(const Label& label, const std::string& key, bool alone)
{
    const TextLocalizer* const localizer = label.object.Get<TextLocalizer>();
    if (localizer && localizer->Key() == key && !localizer->IsTextOverridden()) return true;
    const std::string shown = StringUtils::ToUpper(label.text), wanted = StringUtils::ToUpper(Localization::Get(key));
    size_t at = 0;
    // Seeks the pieces between the places, each behind the one before. For TURN {0} OF {1} in TURN
    // 3 OF 30 the first piece ends at 5, the second is found at 6 with its blank and ends at 10,
    // and the empty rest fits.
    for (size_t from = 0;;) {
        const size_t place = wanted.find('{', from);
        const std::string piece = wanted.substr(from, place - from);
        at = shown.find(piece, at);
        if (at == shown.npos || (alone && from == 0 && at > 0)) return false;
        // Alone means equal when the text has no places; with places, the last piece has to end
        // what is shown.
        if (place == wanted.npos) return !alone || (from == 0 ? shown == piece : shown.ends_with(piece));
        at += piece.size();
        // Without a closing brace the rest is skipped: from becomes the size, and the last piece
        // is empty.
        from = std::min(wanted.find('}', place), wanted.size() - 1) + 1;
    }
}

/// From the front to the back.
std::vector<Label*> LabelsThatShow(const std::string& key, bool alone)
{
    if (!Localization::HaveKey(key)) throw std::invalid_argument(Format("the key {0} has no text", key));
    std::vector<Label*> labels;
    for (const Canvas* const canvas : Canvas::All())
        for (Graphic* const graphic : canvas->Graphics())
            if (auto* const label = dynamic_cast<Label*>(graphic); label && ShowsKey(*label, key, alone)) labels.push_back(label);
    std::ranges::reverse(labels);
    return labels;
}

Object& FindControlThatShows(const std::string& key)
{
    // A label under no control is passed over, so a heading with the same words does not end the
    // search.
    for (Label* const label : LabelsThatShow(key, true)) {
        if (const Control* const control = label->object.Above<Control>()) return control->object;
        if (const UIButtonBase* const button = label->object.Above<UIButtonBase>()) return button->object;
    }
    throw std::runtime_error(Format("no control shows {0}", key));
}

// ---- The words

Task<> PressByKey(const Words& words)
{
    // Hands on a search with its own copy of the key, since words may be gone when it runs.
    return Script::Press([key = OnlyWord(words)]() -> Object& { return FindControlThatShows(key); });
}

void ExpectText(const Words& words)
{
    if (LabelsThatShow(OnlyWord(words), false).empty())
        throw std::runtime_error(Format("nothing reads {0}: \"{1}\"", words[0], Localization::Get(words[0])));
}

void ExpectScreen(const Words& words)
{
    const Screens top = UIManager::Exists() ? UIManager::Instance->CurrentScreen() : Screens::None;
    if (EnumText(top) != OnlyWord(words)) throw std::runtime_error(Format("the top screen is {0} and not {1}", top, words[0]));
}

void OpenScreen(const Words& words)
{
    if (UIManager::Exists())
        for (const UIScreenBase* const screen : UIManager::Instance->object.Below<UIScreenBase>(Hidden::Include))
            if (EnumText(screen->screenType) == OnlyWord(words)) {
                UIManager::Instance->ShowScreen(screen->screenType);
                return;
            }
    throw std::runtime_error(Format("this scene has no screen {0}", OnlyWord(words)));
}

void ExpectPreference(const Words& words)
{
    if (words.size() != 2) throw std::invalid_argument("a key and a value belong behind it");
    const std::string& key = words[0];
    // Each read is the fallback of the next, int to float to text, so the script need not name the
    // stored type. A missing key reads as "nothing", which a script can expect as well.
    const float number = Preferences::GetFloat(key, static_cast<float>(Preferences::GetInt(key)));
    const std::string stored = Preferences::Has(key) ? Preferences::GetText(key, Format("{0}", number)) : "nothing";
    if (stored != words[1]) throw std::runtime_error(Format("{0} is stored under {1}, and not {2}", stored, key, words[1]));
}

/// Some things never rest, as a spinner; they are looked at as they are.
Task<> WaitForRest()
{
    constexpr double CALM = 0.3, PATIENCE = 3;
    const double begun = Frame::UnscaledTime();
    size_t print = Tidiness::Fingerprint();
    // Ends 0.3 s after the last change, but 3 s after the start at the latest: a last change at 1
    // s ends it at 1.3 s, one at 2.9 s at 3 s.
    for (double moved = begun; Frame::UnscaledTime() < std::min(moved + CALM, begun + PATIENCE);) {
        co_await Script::NextTurn();
        if (const size_t now = Tidiness::Fingerprint(); std::exchange(print, now) != now) moved = Frame::UnscaledTime();
    }
}

Task<> ExpectTidiness(const Words&)
{
    co_await WaitForRest();
    std::string list;
    for (const std::string& complaint : Tidiness::CheckFront()) list += "\n  " + complaint;
    if (!list.empty()) throw std::runtime_error("the screen is untidy:" + list);
}

std::string NameOfShot(std::string name)
{
    if (name.ends_with(".png")) name.resize(name.size() - 4);
    std::string file = shotPattern.empty() ? "*.png" : shotPattern;
    return file.replace(std::min(file.find('*'), file.size()), 1, name);
}

} // namespace

void ScriptedRun::Open(const ClientOptions& options)
{
    if (options.script.empty()) return Terminal::Open();
    const char* const full = std::getenv("FULL_SCRIPTS");
    Script::conditions = {{"desktop", !options.isPhone},
                          {"phone", options.isPhone},
                          {"english", !options.language},
                          {"full", full && full == std::string_view("1")},
                          {"news", !Localization::IsAsianLanguageCode(options.language.value_or(""))}};
    Script::usesFinger = options.isPhone;
    // The break put in front lets the line be found at the very top of the script too. Without
    // that line, a phone run with no stored answer gets a refusal; an answer already there stays.
    const bool wantsQuestion = ('\n' + ReadFile(options.script)).find("\n# consent: ask\n") != std::string::npos;
    if (options.isPhone && !wantsQuestion && !SettingsUtils::HasPrivacyConsentKey()) SettingsUtils::PrivacyConsent.Set(false);
    Script::AddWord("press", &PressByKey);
    Script::AddWord("reads", &ExpectText);
    Script::AddWord("screen", &ExpectScreen);
    Script::AddWord("open", &OpenScreen);
    Script::AddWord("stored", &ExpectPreference);
    Script::AddWord("tidy", &ExpectTidiness);
    // Waits for rest and demands tidiness, whereas glimpse takes the picture as it is.
    Script::AddWord("shot", [](const Words& words) { return ScriptedRun::Shot(OnlyWord(words)); });
    Script::AddWord("glimpse", [](const Words& words) { Script::Shoot(NameOfShot(OnlyWord(words))); });
    DirectedWords::Add();
    // Has to come before the error itself, since JudgeError knows only what is in the map by then;
    // announcing it again asks for it anew.
    Script::AddWord("error", [](const Words& words) { announcedErrors[OnlyWord(words)] = false; });

    // Static, because the pointer given to System::Replace has to hold beyond this call.
    static SystemWithoutBrowser system;
    System::Replace(&system);
    [[maybe_unused]] static const ErrorWatch* const watch = new ErrorWatch; // errors may come until the very end
    Localization::OnMissingKey.Add(&JudgeMissingKey);
    Script::OnEnded.Add(&MissAnnouncedErrors);
    shotPattern = options.shots;
    if (!shotPattern.empty()) Script::OnFailed.Add(+[] { Screen::Read().Write(NameOfShot("failed")); });
}

bool ScriptedRun::Reads(const std::string& key) { return !LabelsThatShow(key, false).empty(); }

std::filesystem::path ScriptedRun::FileOfShot(std::string name) { return NameOfShot(std::move(name)); }

Task<> ScriptedRun::Shot(std::string name)
{
    // Has a name of its own because ExpectTidiness takes a reference and is suspended in between.
    const Words none;
    co_await ExpectTidiness(none);
    Script::Shoot(NameOfShot(std::move(name)));
    co_await Script::NextTurn(); // or the next word would be in the picture
}

Object& ScriptedRun::FindControl(const std::string& key) { return FindControlThatShows(key); }
