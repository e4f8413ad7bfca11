#include "stage/core/Stage.h"

#include "base/Attempt.h"
#include "base/Clock.h"
#include "stage/core/DestroyQueue.h"
#include "stage/core/Frame.h"
#include "stage/core/Template.h"
#include "stage/core/UpdateLists.h"
#include "stage/core/Waits.h"
#include "stage/motion/TweenState.h"
#include "stage/system/Preferences.h"
#include "stage/system/System.h"

#include <thread>

void Frame::Begin()
{
    const double clock = Clock::Seconds();
    unscaledStep = lastClock < 0 ? 0 : static_cast<float>(std::max(0.0, clock - lastClock));
    lastClock = clock;
    step = std::min(unscaledStep * speed, longestStep);
    time += static_cast<double>(step);
    unscaledTime += static_cast<double>(unscaledStep);
    ++number;
}

bool FrameWait::Wake(std::vector<Sleeper>& list, int64_t before)
{
    const size_t count = list.size(); // whoever falls asleep meanwhile comes behind
    for (size_t i = 0; i < count; ++i) {
        if (list[i].frame >= before || list[i].time > Frame::Time() + Frame::SAME) continue;
        list[i].isAwake = true;
        const Alarm alarm = list[i].alarm;
        alarm.Ring();
    }
    std::erase_if(list, [](const Sleeper& sleeper) { return sleeper.isAwake; });
    return count > 0;
}

Object& Stage::Root()
{
    static Object* const root = [] {
        auto* const made = new Object("Stage");
        made->isOn = true;
        return made;
    }();
    return *root;
}

/// Whoever fails does not keep the others from hearing it.
template<class E, class... A> static void Raise(const E& event, A&&... arguments)
{
    event.RaiseThrough([](const auto& call) { Journal::Guard(call); }, std::forward<A>(arguments)...);
}

void Stage::LayOut()
{
    do Raise(OnLayout);
    while (UpdateLists::Start()); // the layout may have made rows
}

void Stage::RunFrame()
{
    if (isRunning) throw std::logic_error("A frame cannot run within a frame");
    isRunning = true;
    const Token end([] { isRunning = false; });
    if (const auto to = std::exchange(nextScene, std::nullopt)) Journal::Guard([&] { ChangeScene(*to); });
    Frame::Begin();
    if (System::IsAskedToQuit()) Quit();
    Raise(OnMessages);
    Loop::Current().Run();
    UpdateLists::Start();
    UpdateLists::Update();
    TweenState::StepAll();
    FrameWait::Wake(FrameWait::sleepers, Frame::Number());
    UpdateLists::UpdateLate();
    UpdateLists::Start();
    LayOut();
    if (FrameWait::Wake(FrameWait::endings, Frame::Number() + 1)) {
        UpdateLists::Start();
        LayOut();
    }
    if (drawsFrames) Draw();
    DestroyQueue::Free();
    Preferences::WriteIfWanted();
    Raise(OnFrameEnd);
}

void Stage::Draw()
{
    Raise(OnDraw);
    Raise(OnDrawn);
}

int Stage::Run(const Options& options)
{
    if (options.step) Clock::Freeze(DateTime({2026, 6, 1, 12, 0, 0}));
    System::CatchSignals();
    double due = Clock::Seconds();
    for (int64_t count = 1; !HasQuit(); ++count) {
        RunFrame();
        if (count == options.frames) break;
        if (options.step) {
            Clock::Advance(TimeSpan::FromSeconds(*options.step));
            continue;
        }
        // By a timetable: every sleep is a little too long, and in a few seconds that would cost a picture of the screen.
        due = std::max(highestRate > 0 ? due + 1 / highestRate : 0, Clock::Seconds());
        std::this_thread::sleep_for(std::chrono::duration<double>(due - Clock::Seconds()));
    }
    if (!drawsFrames && !options.shot.empty()) Draw();
    Clear();
    Preferences::Write();
    return std::exchange(exitCode, 0);
}

/// The topmost ones that survive, which may stand anywhere in the scene.
static void CollectSurvivors(const Object& from, std::vector<Object*>& found)
{
    for (Object* const child : from.Children())
        if (child->survives)
            found.push_back(child);
        else
            CollectSurvivors(*child, found);
}

void Stage::ChangeScene(const std::string& to)
{
    const Template* made = nullptr;
    if (!Attempt([&] { made = &Template::Get("scenes/" + to); })) return;
    if (!scene.empty()) Raise(OnSceneUnloaded, scene);
    std::vector<Object*> survivors;
    CollectSurvivors(Root(), survivors);
    for (Object* const object : survivors)
        if (object->Parent() != &Root()) object->SetParent(nullptr, Keep::World);
    for (Object* const object : Root().Children())
        if (!object->survives) object->Destroy();
    DestroyQueue::Free();
    scene = to;
    made->Make();
    Raise(OnSceneLoaded, scene);
}

void Stage::Quit()
{
    if (quitBy) return;
    quitBy = Clock::Seconds() + 3;
    Raise(OnQuit, lastTasks);
}

bool Stage::HasQuit()
{
    const auto isDone = [](const Task<>& task) { return task.IsDone(); };
    return quitBy && (Clock::Seconds() >= *quitBy || std::all_of(lastTasks.begin(), lastTasks.end(), isDone));
}

void Stage::Clear()
{
    if (isRunning) throw std::logic_error("The stage cannot be cleared within a frame");
    for (int i = 0; i < 100 && !Root().Children().empty(); ++i) // whoever goes may leave something behind
        for (Object* const object : Root().Children()) object->Destroy();
    DestroyQueue::Free();
    scene.clear();
    nextScene.reset();
    lastTasks.clear();
    quitBy.reset();
}
