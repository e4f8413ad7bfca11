#pragma once

#include "base/Event.h"
#include "base/Task.h"
#include "stage/core/Object.h"
#include "stage/core/Options.h"

/// Where everything plays: the tree of objects, the order of a frame, and the change of scenes.
///
/// A frame is always the same:
///  1. window messages and script: OnMessages
///  2. what was posted to the loop of the main thread
///  3. OnStarted, then Update
///  4. tweens, delays, tasks that wait for a time or the next frame
///  5. LateUpdate
///  6. OnStarted of the newcomers, then OnLayout
///  7. tasks that wait for the end of the frame; the layout again where that changed something
///  8. OnDraw, then OnDrawn
///  9. the memory of the gone; OnFrameEnd
class Stage {
public:
    /// Everything stands below it.
    static Object& Root();

    static inline Event<> OnMessages, OnLayout, OnDraw, OnDrawn, OnFrameEnd;

    static void RunFrame();
    /// Draws what is there now.
    static void Draw();
    /// Whether every frame draws, because somebody looks at it.
    static inline bool drawsFrames = true;
    /// Frames until Quit, or until the options say so; then everything goes. Gives the exit code for the program.
    static int Run(const Options& options);
    /// Other than 0 when something has gone wrong for which nobody else is there to see it.
    static inline int exitCode = 0;
    /// Frames a second; 0 when something else, such as the screen, sets the pace.
    static inline double highestRate = 60;

    /// Changes the scene before the next frame. Everything goes but what survives, then the template "scenes/NAME" is made. If there
    /// is no such scene, this one stays.
    static void Open(std::string name) { nextScene = std::move(name); }
    static const std::string& Scene() { return scene; }
    static inline Event<const std::string&> OnSceneUnloaded, OnSceneLoaded;

    /// Ends the run. Whoever still has something to do adds a task: the frames go on for it, but for no more than 3 seconds.
    static void Quit();
    static inline Event<std::vector<Task<>>&> OnQuit;
    static bool HasQuit();

    /// Everything goes, as if it were destroyed. The next thing that is put on the stage finds it empty.
    static void Clear();

private:
    static void ChangeScene(const std::string& to);
    static void LayOut();

    static inline std::string scene;
    static inline std::optional<std::string> nextScene;

    static inline std::optional<double> quitBy;
    static inline std::vector<Task<>> lastTasks;
    static inline bool isRunning = false;
};
