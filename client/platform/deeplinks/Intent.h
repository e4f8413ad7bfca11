#pragma once

#include "base/Enumeration.h"
#include "base/Guid.h"
#include "base/Task.h"
#include "client/platform/DeepLink.h"

/// A link on its way to being followed. Each kind does that in HandleAsync, which reads as a task from top to bottom; the steps that
/// several kinds share stand here.
///
/// The manager holds one until the next one begins. The buttons of a popup may call it much later, so they keep it alive.
class Intent : public Owner, public std::enable_shared_from_this<Intent> {
public:
    NESTED_ENUMERATION(ProcessState, int32_t, Unknown = 0, None = 1, Queued = 2, Processing = 3, Processed = 4, Failed = 5,
                       Cancelled = 6);

    explicit Intent(DeepLink link) : Uri(std::move(link)) {}
    ~Intent() override { LetGo(); }

    const DeepLink Uri;
    ProcessState State = ProcessState::None;

    /// Whatever it throws ends it as Failed. In a game without a server the player is told so, and stays where they are.
    Task<> ProcessAsync();
    /// Sets how it ended.
    virtual Task<> HandleAsync() = 0;
    /// Otherwise it is dropped.
    virtual bool CanBeQueuedAfterIntent(const Intent& other) const { return other.Uri.text != Uri.text; }

protected:
    virtual bool NeedsServer() const { return true; }
    static bool IsInMatch();
    bool IsCancelled() const { return State == ProcessState::Cancelled; }
    bool ShouldStopProcessing() const { return State == ProcessState::Processed || IsCancelled(); }

    /// Of a lobby, a match, a tournament or a queue; empty when the link names none.
    Guid ParseId() const;
    /// Leaves the match, which is saved. False when the menu does not come, or when the intent has been cancelled meanwhile and a
    /// text for that is given.
    Task<bool> ReturnToStartScene(std::string ifFailed, std::string ifCancelled = {});
    Task<bool> EnsureLoggedIn(std::string ifFailed, std::string ifCancelled);
    /// Through one of the UIManager's functions. Once it is done, the popups that were open are gone, and new ones stay.
    static Task<> OpenMenuScreen(bool (*open)());
    /// The player can go online, but has not agreed to the server.
    static bool IsNewcomer();
    /// The multiplayer screen does, and the link comes back once the player is online. Leaving the screen drops it.
    Task<> AskToGoOnline();
    void Close();
};
