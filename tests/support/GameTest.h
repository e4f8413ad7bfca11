#pragma once

#include "client/core/GameManager.h"
#include "client/core/app/Classes.h"
#include "client/diagnostics/report/EngineLogger.h"
#include "client/hud/HudReplayControlsBar.h"
#include "client/input/InputManager.h"
#include "client/mapview/MapRenderer.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "tests/support/ClientTest.h"
#include "tests/support/SmallAtlases.h"
#include "tools/match/prepared/Idle.h"
#include "tools/match/prepared/PreparedMatch.h"

/// The whole game as a player starts it, without a window and without sounds; all pictures are dots.
///
///     OpenMatch({"42", "--players", "2", "--turn", "5"});     // the words of a script's `match`; boots first
///     Session().SendCommand(std::make_shared<EndTurnCommand>(1));
///     Idle();
///     EXPECT_EQ(Match().CurrentTurn, 6);
///
/// An error or an exception in the log fails the test, unless the test takes it with TakeErrors.
class GameTest : public ClientTest {
protected:
    GameTest()
    {
        UseGameAssetsWithSmallAtlases();
        KnowClient();
        options.config["cl_engineloglevel"] = "2";
        Start();
    }
    ~GameTest() override
    {
        Stage::Clear(); // while the data folder is still there
        EXPECT_THAT(TakeErrors(), testing::IsEmpty());
        EngineLogger::Remove();
        Stage::exitCode = 0;
        UIManager::SetQueuedDeeplink({});
        InputManager::EnableAllInput();
        InputManager::ResetInputBlocker();
        GameManager::debugAutoPlayLocalPlayer = GameManager::debugShouldSkipReactions = false;
    }

    /// Until the menu stands.
    void Boot()
    {
        Stage::Open("Boot");
        Idle();
    }
    /// Until it is the person's turn, or somebody asks the person something.
    void OpenMatch(const PreparedMatch& match)
    {
        if (Manager().IsLevelLoaded()) {
            GameManager::LoadStartScene();
            Idle();
        }
        match.Open();
        Idle();
    }
    void OpenMatch(std::vector<std::string> words = {"42", "--players", "2", "--size", "11"})
    {
        Manager(); // the rules come with it
        OpenMatch(PreparedMatch::Make(std::move(words)));
    }
    void Leave()
    {
        GameManager::ReturnToMenu();
        Idle();
    }
    /// As its button does.
    static void SkipRecap()
    {
        UIManager::Instance->GetScreen(Screens::Hud)->object.Below<HudReplayControlsBar>(Hidden::Include).front()->OnSkipReplay();
    }
    /// For tests that play long and look at nothing.
    static void RemoveMap() { MapRenderer::Current()->object.Destroy(); }

    /// Gives the number of frames that it took; throws when it never comes.
    int RunUntil(const std::function<bool()>& isReached, int maxFrames = 20'000)
    {
        int frames = 0;
        for (; !isReached(); ++frames) {
            if (frames == maxFrames) throw std::runtime_error(Format("It never came; under way is '{0}'", WhatIsUnderWay()));
            Run(1.0 / 60);
        }
        return frames;
    }
    /// As a script's `idle`.
    void Idle()
    {
        RunUntil([calm = 0]() mutable { return (calm = WhatIsUnderWay().empty() ? calm + 1 : 0) > 2; });
    }
    /// Presses what has the focus at first, in a popup or on the curtain.
    static void Answer() { WhatAsksThePerson()->GetDefaultSelectableOrFallback()->object.Get<UIButtonBase>()->OnButtonClicked(); }
    /// Until the person can play.
    void AnswerAll()
    {
        for (Idle(); WhatAsksThePerson(); Idle()) Answer();
    }

    GameManager& Manager()
    {
        if (!GameManager::Instance()) Boot();
        return *GameManager::Instance();
    }
    static ClientBase& Session() { return *GameManager::Client(); }
    static ClientActionManager& Pump() { return *Session().ActionManager(); }
    static GameState& Match() { return *GameManager::GetGameState(); }

    /// Those since the last call.
    std::vector<std::string> TakeErrors()
    {
        std::vector<std::string> errors = std::exchange(journal.entries, {});
        std::erase_if(errors, [](const std::string& entry) { return entry.starts_with("Log") || entry.starts_with("Warning"); });
        std::erase(errors, "Error: OMG not even possible to squeeze a city in!"); // of a world that was thrown away
        return errors;
    }
};
