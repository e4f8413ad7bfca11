// What a PlayerButton asks the setup about its tribe: its record there, and whether it takes part.

#include "client/core/app/GameManager.h"
#include "client/menus/records/ScoreManager.h"
#include "client/ui/buttons/PlayerButton.h"
#include "client/ui/widgets/Stars.h"
#include "logic/model/GameState.h"

void PlayerButton::RefreshTribe()
{
    constexpr int32_t GREAT_SCORE = 100'000, FULL_RATING = 100; // a tribe with such a record shines
    if (!GameManager::Instance()) return;
    const GameSettings* settings = &GameManager::PreliminaryGameSettings();
    if (settings->gameType == GameType::SinglePlayer && settings->baseGameMode != GameMode::Custom) {
        const int32_t record = ScoreManager::GetRecord(tribe->type(), settings->rulesGameMode);
        starContainer->gameMode = settings->rulesGameMode;
        starContainer->SetScore(record);
        empesize->SetActive(isEmphasized ||
                            record >= (settings->rulesGameMode == GameMode::Perfection ? GREAT_SCORE : FULL_RATING));
    } else {
        starContainer->SetScore(-1);
        if (const GameState* const running = GameManager::GetGameState()) settings = &running->Settings;
    }
    playerButtonEnable = settings->IsTribeEnabled(tribe->type());
}
