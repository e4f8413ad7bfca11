/*
 * Boots the game for a test and gives the test ways to drive it: open a screen, run frames until a
 * task is done, read the visible label texts, or boot again as after a restart. The optional
 * server outlives a restart, and Restart hands it to the manager again once the boot is through.
 */
#pragma once

#include "client/core/settings/SettingsUtils.h"
#include "client/ui/popups/PopupManager.h"
#include "stage/canvas/text/Label.h"
#include "stage/input/Input.h"
#include "tests/client/menus/results/RecordServer.h"
#include "tests/support/GameTest.h"

/// The game in its menu, perhaps with a server that the player has not been asked about.
class MenuTest : public GameTest {
protected:
    MenuTest()
    {
        Input::Open({});
        Boot();
    }
    ~MenuTest() override
    {
        Stage::Clear(); // before the server goes
        Input::Close();
    }

    void Restart()
    {
        Stage::Clear();
        Start();
        Boot();
        if (server) Manager().backend = &*server;
    }

    RecordServer& UseServer()
    {
        // The address must be set before Restart, whose boot then sees it.
        options.server = "http://localhost";
        server.emplace();
        Restart();
        return *server;
    }

    template<class T> T Await(Task<T> task)
    {
        RunUntil([&] { return task.IsDone(); });
        // The result is taken directly from the awaiter, which is right only because the loop
        // above has seen the task finish.
        return task.operator co_await().await_resume();
    }

    Object& OpenScreen(Screens screen)
    {
        Object& object = UIManager::Instance->ShowScreen(screen)->object;
        Run(0.3);
        return object;
    }

    static std::vector<std::string> TextsOf(const Object& object)
    {
        std::vector<std::string> texts;
        for (const Label* const label : object.Below<Label>())
            if (!label->text.empty()) texts.push_back(label->text);
        return texts;
    }

    std::optional<RecordServer> server;
};
