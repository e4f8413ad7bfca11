#pragma once

#include "base/Task.h"
#include "stage/core/Kind.h"

class NewsDataAdapter;
struct StartViewModel;

/// Stands in the menu's scene and does the part of the start that needs the menu on the screen; once a run, however often the
/// player comes back to it. Screens go on at once when IsReady, and else wait for GameEvents::OnStartupDone. What it does stands in
/// client/core/app.
class StartupManager : public Kind<StartupManager> {
public:
    Ref<Object> bg; // shown when the scene starts
    FIELDS_OF(StartupManager, bg)

    static bool IsReady() { return isReady; }
    /// Raises OnStartupDone if it is ready and has not said so yet.
    static void RefreshState();
    /// A run begins.
    static void Reset() { isReady = readySent = false; }

    /// After a sign-in: the numbers on the start screen's badges, from the server or as it last told them, which is false.
    static Task<bool> LoadStartModel();
    /// Of the news that the server counts as unread, only those for this device make the badge.
    static void OnNewsLoaded(bool success, const NewsDataAdapter& newsAdapter);

    void OnQuitGameClicked();

    void OnStarted() override { Start(); }

private:
    Task<> Start();
    void DoStartup();
    static void TriggerGDPRPopup();
    static void ApplyStartModel(const StartViewModel& model);

    static inline bool isReady = false;
    static inline bool readySent = false;
};
