#pragma once

#include "base/Event.h"
#include "base/Task.h"
#include "stage/core/Geometry.h"

#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <vector>

class Object;
struct Options;

/// A text file that plays in a person's stead, with --script FILE: seconds, then what happens.
///
///     # what is behind a # is a remark
///     0.5  move 640 360                  0.6  click                   1.0  drag 640 360 400 360 0.3
///     1.5  click Hud/ButtonBar/EndTurn   # the middle of what the template calls so; on a canvas it waits, as Press does
///     1.8  wheel 2
///     2.0  key Space                     2.1  type "Ostrevel"         2.2  hold LeftAlt 0.5
///     2.5  pad south                     2.6  stick left 0.7 0 0.4    2.7  touch 0 100 200 300 200 0.5
///     3.0  until Popups/Basic 10         # waits for it, at most so many seconds
///     0.1  expect Popups/Basic/Ok        # now, or the program ends with exit code 1
///     0.1  gone Popups/Basic             # the opposite
///     0.5  window 720 1280               1.0  shot menu.png           1.1  quit
///     when desktop                       # the lines from here hold only where this condition does
///     always
///
/// Times count from the start, or from the end of the last word that waited, such as until. Places are pixels from the lower left
/// corner; instead of two numbers, each may be the name of an object. An object is found wherever it is, by as much of its path as
/// one likes to write, but only while it is active. On a machine without a screen the program ends with the script.
///
/// It makes the same messages as hands do, so nobody can tell the difference. It holds times and no frames: at every pace it does
/// the same.
class Script {
public:
    using Words = std::vector<std::string>;

    /// A word of the program's own, before the script is read. What it throws ends the program like an expect. If it gives a Task,
    /// the script waits for that:
    ///
    ///     Task<> Idle(const Script::Words&) { while (IsBusy()) co_await Script::NextTurn(); }
    ///     Script::AddWord("idle", &Idle);
    template<class F> static void AddWord(std::string word, F what)
    {
        if constexpr (std::is_void_v<std::invoke_result_t<F&, const Words&>>)
            AddPlainWord(std::move(word), std::move(what));
        else
            AddWaitingWord(std::move(word), std::move(what));
    }
    /// A word with so many others behind it that may stand wherever two numbers may.
    static void AddPlace(std::string word, size_t count, std::function<Vec2(const Words&)> find);
    /// What may stand behind "when", and whether it holds.
    static inline std::map<std::string, bool> conditions;
    static inline bool usesFinger = false; // for Tap and Press

    // ---- For words

    /// The moment of the next frame at which hands move.
    static Task<> NextTurn();
    /// With the mouse, all in this frame.
    static void Click(Vec2 place);
    /// Over some frames; at its end everybody has heard of it.
    static Task<> Tap(Vec2 place);
    /// Scrolls something on a canvas into view and taps it, once it is there, stands still and nothing else would be hit. Whoever
    /// finds it throws while it is not there. After three seconds that is a failure.
    static Task<> Press(std::function<Object&()> find);
    /// Of this frame, when it is over.
    static void Shoot(std::string picture);
    /// Names the line that was played last; the program ends after this frame, with exit code 1. Only the first one counts.
    static void Fail(const std::string& why);
    /// In which the script lies.
    static std::filesystem::path Folder();
    /// What a script means by that path; null while it is not there.
    static Object* Find(const std::string& path);
    /// As a script would name it in full.
    static std::string PathOf(const Object& object);

    static inline Event<> OnFailed; // between two frames
    static inline Event<> OnEnded;  // however that came

    /// Throws a NotationError that names the line.
    static void Open(const Options& options);
    static void Close();

private:
    static void AddPlainWord(std::string word, std::function<void(const Words&)> what);
    static void AddWaitingWord(std::string word, std::function<Task<>(const Words&)> what);
};
