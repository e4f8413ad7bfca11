#pragma once

#include "client/input/InputManager.h"
#include "client/ui/text/Localization.h"
#include "stage/canvas/text/Label.h"
#include "tests/support/GameTest.h"

class AppTest : public GameTest {
protected:
    static bool IsInUsableMenu()
    {
        return Stage::Scene() == GameManager::START_SCENE && InputManager::IsEnabled(InputManager::AllInputs) &&
               !UIBlackFader::IsShowing() && !GameManager::Instance()->IsLoadingGame();
    }
    /// It is the only popup.
    static bool IsTold(const std::string& key)
    {
        const auto says = [&](const Label* label) { return label->text == Localization::Get(key); };
        return Localization::HaveKey(key) && PopupManager::OpenPopups().size() == 1 &&
               std::ranges::any_of(PopupManager::GetCurrentPopup()->object.Below<Label>(), says);
    }
    static std::string SavedBytes()
    {
        return ReadFile(Paths::GetSingleplayerFilePath(ClientBase::GetSinglePlayerSessions().at(0)));
    }

    /// Atlases stay for the whole run, so a test that misses one needs a run of its own. There it has to pass.
    template<class F> void InRunWithout(const std::string& atlas, F test)
    {
        GTEST_FLAG_SET(death_test_style, "threadsafe");
        const auto run = [&] {
            for (const std::filesystem::path& file : ListFiles(AssetFolder() / "atlases", atlas + ".p*")) remove(file);
            test();
            Stage::Clear();
            std::_Exit(HasFailure());
        };
        EXPECT_EXIT(run(), testing::ExitedWithCode(0), "");
    }
};
