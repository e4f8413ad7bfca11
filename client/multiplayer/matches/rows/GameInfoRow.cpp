/*
 * Turns the summary of a match into texts, look, face and clock. SetData keeps a copy of the
 * summary and then takes one of three ways: no readable state, a match at this device, or an
 * online one. The popup and the clock popup are later opened from that copy. Update watches for a
 * long press, which copies the file of a match at this device instead of opening it.
 */
#include "client/multiplayer/matches/rows/GameInfoRow.h"

#include "client/core/storage/Paths.h"
#include "client/diagnostics/console/DebugUtils.h"
#include "client/input/InputManager.h"
#include "client/multiplayer/matches/popups/ClockPopup.h"
#include "client/multiplayer/matches/popups/GameInfoPopup.h"
#include "client/multiplayer/matches/rows/GameInfoTimer.h"
#include "client/multiplayer/matches/rows/Participants.h"
#include "client/multiplayer/matches/rows/TurnTime.h"
#include "client/online/lists/GameSummaryUtils.h"
#include "client/session/ClientBase.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/PlainName.h"
#include "logic/model/GameStateSummary.h"

void GameInfoRow::OnCreated()
{
    MatchRow::OnCreated();
    // The accessory is optional for rows in general, but this one needs it: it is used here
    // without a check.
    accessory->OnClickedSignal.Add(*this, &GameInfoRow::OnTimerClicked);
}

void GameInfoRow::SetData(const GameSummaryViewModel& summary)
{
    const std::optional<GameStateSummary> state = DecodedStateOf(summary);
    // The pointer is only lent for the call; the other SetData keeps nothing of the state.
    SetData(summary, state ? &*state : nullptr);
}

void GameInfoRow::SetData(const GameSummaryViewModel& summary, const GameStateSummary* state)
{
    // Stored first, because the methods below read the member and not the parameter.
    summaryViewModel = summary;
    labelIcon->SetActive(summary.GameContext && summary.GameContext->ExternalMatchId);
    if (state) return state->GameType == GameType::PassAndPlay ? ShowHotseatGame(*state) : ShowOnlineGame(*state);
    // Look, face and clock are set here as well, or a row that is filled again would keep those of
    // its former match.
    SetTexts(Localization::Get("gameinfo.nodata.title"), Localization::Get("gameinfo.nodata"));
    SetLook(Look::Waiting);
    LoadFaceIcon();
    timer->object.SetActive(false);
}

void GameInfoRow::ShowOnlineGame(const GameStateSummary& state)
{
    const GameSummaryViewModel& summary = summaryViewModel;
    const PlayerSummaries players = GameSummaryUtils::GetPlayerSummaries(state);
    const bool hasEnded = players.Local && summary.State == GameSessionState::Ended;
    const bool isOwnTurn = players.Local && players.IsLocalPlayerCurrent();

    // Stays empty if the local player has no seat in the match, or if it has neither started nor
    // ended.
    std::string line;
    if (hasEnded)
        line = Localization::Get("gameitem.gameover");
    else if (players.Local && summary.State == GameSessionState::Started)
        line = isOwnTurn ? Localization::Get("gameitem.turn.your")
                         : Localization::Get("gameitem.turn.other", NameOf(summary, state, players.Current));
    SetTexts(PlainName(state.GameName), std::move(line));
    // The end outranks the turn: a match that ended while the local player was current shows as
    // ended.
    SetLook(hasEnded ? Look::Ended : isOwnTurn ? Look::YourTurn : Look::Waiting);
    if (players.Local && players.Local->HasChosenTribe)
        LoadFaceIcon(players.Local->TribeType, players.Local->SkinType);
    else
        LoadFaceIcon();

    timer->object.SetActive(players.Local && !hasEnded);
    const std::optional<Guid> current = players.Current ? players.Current->QuennoriaId : std::nullopt;
    const TurnTime time = TurnTime::Of(summary, GetParticipatorFromUserId(summary.Participators, current));
    // The id has to be there before the countdown is refreshed, which with a start asks at once
    // for the time left in that match.
    timer->SetGameId(summary.GameId);
    timer->RefreshCountDown(time.start, time.limit);
}

void GameInfoRow::ShowHotseatGame(const GameStateSummary& state)
{
    // Null if nobody is current; the row then has an empty line and the neutral face.
    const GamePlayerSummary* const next = GameSummaryUtils::GetPlayerSummaries(state).Current;
    SetTexts(PlainName(state.GameName), next ? Localization::Get("gameitem.turn", NameOf(summaryViewModel, state, next)) : "");
    SetLook(Look::AtThisDevice);
    next ? LoadFaceIcon(next->TribeType, next->SkinType) : LoadFaceIcon();
    timer->object.SetActive(false);
}

/// Only a match at this device has its file here.
static void CopyGameData(const Guid& match)
{
    // A save still under way has to be through first, or the copied file could be old or
    // incomplete.
    ClientBase::WaitForSaves();
    DebugUtils::CopyFilesToClipBoard({Paths::GetHotseatFilePath(match)});
}

void GameInfoRow::Update()
{
    constexpr float LONG_PRESS = 3; // seconds
    // An empty optional counts as less than any number, so a row that is not pressed returns here
    // too. At 2.9 seconds it returns, at 3 it goes on.
    if (!(HeldSeconds() >= LONG_PRESS)) return;
    // Dropped whatever the look, so that letting go after a long hold opens nothing and the next
    // frame does not copy again.
    DropPress();
    if (GetLook() == Look::AtThisDevice) CopyGameData(summaryViewModel.GameId);
}

void GameInfoRow::ShowGameInfo()
{
    GameInfoPopup& popup = PopupManager::GetGameInfoPopup();
    popup.SetData(summaryViewModel, false);
    popup.Show(InputManager::GetInputPosition());
}

void GameInfoRow::OnTimerClicked() { ShowClockPopup(summaryViewModel); }
