#pragma once

#include "base/Owner.h"
#include "base/Token.h"
#include "logic/engine/ActionManager.h"

class ActionBase;
class ClientBase;
class Completion;
class CommandBase;
class ReactionBase;
struct Description;
enum class ActionType : uint16_t;

/// The pump of a session: it runs commands and actions as the rules do, and after each action waits for the reaction that shows it.
/// Nobody calls it once a frame. It goes on when a command comes, when it is resumed or let go, and when a reaction ends.
///
/// Commands that the viewer has not seen are played as a recap. While it works the map takes no input. A step that throws is the
/// session's to mend, and never reaches the caller.
///
/// It is gone when its session lets the match go: whoever waits keeps a Ref.
class ClientActionManager : public ActionManager, public Owner {
public:
    static constexpr int32_t SIMULATION_STEPS_PER_FRAME = 100;

    /// The next command to run: as many as the viewer has seen.
    uint16_t LastSeenCommand = 0;
    /// So many were known when the match was opened.
    const size_t CommandsWhenOpened;

    ClientActionManager(::GameState& gameState, ClientBase& session);
    ~ClientActionManager() override;

    /// Whether the current session would take the command now.
    static bool CanReceiveCommand(const CommandBase& command, const ::GameState& gameState);
    bool IsWaitingForCommandTrigger(uint8_t playerId) const;
    ClientBase& Session() const { return session; }

    bool IsProcessing() const override { return (processing || isRecapping) && !isPaused; }
    bool IsRecap() const { return isRecapping; }
    bool IsPaused() const { return isPaused; }
    bool IsPausedOrPausing() const { return isPaused || isPausing; }
    bool IsAborting() const { return isAborting; }

    /// After the reaction that is playing.
    void Pause();
    void Resume();
    void HoldExecution(bool hold);
    /// Stops after the reaction that is playing, and stays so until it is Reset. Every callback comes once.
    void AbortExecution(Callback onAborted = {}) override;
    /// The same for one who wants to give it another state, and has to know what happened meanwhile.
    enum class AbortResult { Stopped, Overtaken, Touched }; // by a later abort or reset; by a new command
    void AbortForUpdate(std::function<void(AbortResult)> onAborted);
    void StartRecap();
    void EndRecap();
    /// So many times as fast as usual is shown what runs now (RoundPace.cpp).
    float Pace() const;

    // ---- Without reactions, for GameManager::Simulate

    bool IsSimulating() const { return isSimulating; }
    void SetSimulating(bool simulating) { isSimulating = simulating; }
    /// Runs the next command; its actions are the caller's.
    void SimulateCommand();
    /// Counts the states that it was given. A Reset ends a simulation, which sees by this that it has been overtaken.
    uint32_t ResetCount() const { return resetCount; }

    std::string_view LOG_PREFIX() const override { return "<color=#63d863>[Pump]</color>"; }
    void Reset(::GameState& gameState) override;
    void Update() override;
    void StartProcessing() override;
    void StopProcessing() override;

    /// Its session lets the match go. It may be in the middle of a step, and so is freed later.
    void Close();

private:
    void Step();
    void ExecuteAction();
    void ExecuteNextCommand();
    void ExecuteReaction();
    void PlayReaction(ReactionBase& reaction, const Completion& onComplete);
    void DropReaction();
    void OnReactionEnded(const ReactionBase* reaction, bool wasDropped);
    void OnExecutionAborted();
    void OnStepFailed(const std::exception& error);

    bool HasUnseenCommands() const;
    bool IsBehindCurtain(ActionType type) const;
    void SettlePause();
    void ReleaseAbortCallbacks();
    void UpdateMapBlock();
    void NoteForPace(const CommandBase& command);
    bool ConcernsPeopleHere(const Description& type, const void* record) const;
    void LogStep(std::string_view label, const FormatArgument& what, size_t count) const;

    ClientBase& session;
    std::unique_ptr<ReactionBase> nextReaction;
    ReactionBase* currentReaction = nullptr;              // while there is one, nothing else runs
    std::vector<std::unique_ptr<ReactionBase>> reactions; // that one, and dropped ones whose completion is still to come
    std::vector<Callback> abortCallbacks;
    Token mapBlock;
    uint32_t resetCount = 0;
    uint32_t abortCount = 0;
    bool isPausing = false;
    bool isPaused = false;
    bool isRecapping = false;
    bool isSimulating = false;
    bool isHolding = false;
    bool isChangingState = false; // what throws now leaves the match half changed
    double roundBegan;            // in the time of the stage
    bool isAmongOthers = false;   // nobody at this device has a part in what runs

    // What the map has not been told
    enum class Refresh : uint8_t { None, IfNeeded, Everything };
    Refresh refreshAfterReaction = Refresh::None;
};
