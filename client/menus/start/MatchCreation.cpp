#include "client/menus/start/MatchCreation.h"

#include "client/core/GameManager.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/popups/Dialogs.h"
#include "stage/core/Waits.h"
#include "stage/motion/Tween.h"

static Task<> CreateMatchNow(Task<bool> (GameManager::*create)(), std::function<void()> onFailed)
{
    co_await NextFrame(); // so the curtain is seen to be down while the world is made
    FinishAllTweens();    // nothing is left halfway, should the screen be needed again
    const bool isMade = co_await (GameManager::Instance()->*create)();
    if (!isMade && onFailed) onFailed();
}

void CreateMatchBehindCurtain(Task<bool> (GameManager::*create)(), std::function<void()> onFailed)
{
    constexpr float SECONDS = 0.5f;
    UIBlackFader::FadeIn(
        SECONDS, [create, onFailed] { CreateMatchNow(create, onFailed); }, "gamesettings.creatingworld");
}

void AskBeforeReplacing(std::function<void()> begin)
{
    if (GameManager::HasSaveGame())
        Dialogs::Confirm("gamesettings.startgame", "gamesettings.info.replace", std::move(begin));
    else
        begin();
}
