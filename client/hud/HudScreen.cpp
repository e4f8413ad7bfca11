#include "client/hud/HudScreen.h"

#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/hud/HudButtonBar.h"
#include "client/hud/actionbar/InteractionBar.h"
#include "client/hud/actionbar/QuickActions.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/resources/ResourceBar.h"
#include "client/hud/tutorial/TaskPanel.h"
#include "client/input/InputManager.h"
#include "client/input/map/ClientInteraction.h"
#include "client/platform/analytics/AnalyticsHelpers.h"
#include "client/session/ClientBase.h"
#include "client/session/reactions/story/EndMatchReaction.h"
#include "client/session/replay/ReplayInterface.h"
#include "client/session/replay/Timeline.h"
#include "client/ui/kit/geometry/RectExtensions.h"
#include "client/ui/overlays/ScreenManager.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/screens/UINavigationManager.h"
#include "client/ui/text/GameModeUtils.h"
#include "logic/match/EndMatchCommand.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/turns/EndTurnCommand.h"
#include "stage/core/Frame.h"
#include "stage/core/Template.h"
#include "stage/core/Waits.h"
#include "stage/input/Input.h"

namespace {

void EndMatch(const GameState& state, const PlayerState& player)
{
    const std::string event = Format("{0}_EndGame", state.Settings.gameType);
    const AnalyticsParameters result = AnalyticsHelpers::DescribeLastTurn(state, player);
    GameManager::Client()->GiveOrder(std::make_shared<EndMatchCommand>(player.Id),
                                     [=] { GameManager::GetAnalyticsManager().SendEvent(event, result); });
}

} // namespace

// ---- Its life

HudScreen* HudScreen::Current()
{
    return UIManager::Exists() ? dynamic_cast<HudScreen*>(UIManager::Instance->GetScreen(Screens::Hud)) : nullptr;
}

void HudScreen::Init()
{
    if (Initialized) return;
    UIScreenBase::Init();
    ChooseInteractionBar();
    buttonBar->Init();
    SettingsEvents::OnSettingsUpdated.Add(*this, &HudScreen::OnSettingsUpdated);
    GameEvents::OnMatchStart.Add(*this, &HudScreen::OnMatchStart);
    GameEvents::OnMatchResumed.Add(*this, &HudScreen::OnMatchStart);
}

void HudScreen::DeInit()
{
    if (!Initialized) return;
    UIScreenBase::DeInit();
    if (const Ref<InteractionBar> bar = std::exchange(interactionBar, nullptr)) bar->DeInit();
    if (buttonBar) buttonBar->DeInit();
    SettingsEvents::OnSettingsUpdated.Remove(*this, &HudScreen::OnSettingsUpdated);
    UnsubscribeButtonsEvents();
}

void HudScreen::OnSettingsUpdated(SettingsType type)
{
    if (type == SettingsType::UseCompactUI) ChooseInteractionBar();
}

void HudScreen::ChooseInteractionBar()
{
    const Ref<InteractionBar> wanted = SettingsUtils::UseCompactUI.Get() ? interactionBarMobile : interactionBarPc;
    if (interactionBar == wanted) return;
    if (interactionBar) {
        interactionBar->DeInit();
        InputEvents::OnSelectionCleared.Raise(); // the other one knows nothing of it
    }
    interactionBar = wanted;
    interactionBar->Init();
}

QuickActions& HudScreen::GetQuickActions()
{
    if (!quickActions) {
        quickActions = quickActionTemplate->Make(object).Get<QuickActions>();
        quickActions->object.SetParent(&object, Keep::Local, 0);
    }
    return *quickActions;
}

void HudScreen::OnMatchStart()
{
    UIManager::Instance->ShowScreen(Screens::Hud);
    GameEvents::OnMatchStart.Remove(*this, &HudScreen::OnMatchStart);
    GameEvents::OnMatchResumed.Remove(*this, &HudScreen::OnMatchStart);
    NotificationManager::UpdateIngameAlert();
    if (const GameState* const state = GameManager::GetGameState();
        state && GameManager::Client() && GameManager::Client()->IsReplay()) {
        replayInterface->object.SetActive(true);
        replayInterface->SetData(*state);
    }
    AnnounceTurn();
}

Task<> HudScreen::AnnounceTurn()
{
    while (UIBlackFader::IsShowing()) co_await NextFrame(); // or its second would pass behind the curtain
    const GameState* const state = GameManager::GetGameState();
    if (!state || state->CurrentTurn == 0 || state->Settings.gameType != GameType::SinglePlayer) co_return;
    if (!GameManager::IsPlayerViewing(state->CurrentPlayer())) co_return; // it was left while others moved
    const int64_t limit = state->Settings.rules.TurnLimit, remaining = limit - state->CurrentTurn;
    if (limit < 1)
        NotificationManager::ShowCenterNotification(Localization::Get("world.turn.your.unlimited"), {}, 1);
    else if (remaining > 0)
        NotificationManager::ShowCenterNotification(Localization::Get("world.turn.your"),
                                                    Localization::Get("world.turn.remaining", remaining), 1);
    else
        NotificationManager::ShowCenterNotification(Localization::Get("world.turn.last"), {}, 1);
}

// ---- Its buttons

void HudScreen::SubscribeButtonsEvents()
{
    UIScreenBase::SubscribeButtonsEvents();
    if (!InputEvents::OnButtonDown.Has(*this, &HudScreen::OnButtonDown))
        InputEvents::OnButtonDown.Add(*this, &HudScreen::OnButtonDown);
    buttonBar->menuButton->OnClickedSignal.Add(*this, &HudScreen::ShowMenu);
    buttonBar->statsButton->OnClickedSignal.Add(*this, &HudScreen::ShowStats);
    buttonBar->techTreeButton->OnClickedSignal.Add(*this, &HudScreen::ShowTechTree);
    buttonBar->nextTurnButton->OnDown.Add(*this, &HudScreen::NextTurnButtonOnDown);
    buttonBar->nextTurnButton->OnClicked.Add(*this, &HudScreen::NextTurnButtonOnClicked);
    buttonBar->nextTurnButton->OnExit.Add(*this, &HudScreen::NextTurnButtonOnExit);
    lastCoveredTime = Frame::UnscaledTime();
}

void HudScreen::UnsubscribeButtonsEvents()
{
    // The round buttons keep their handlers: nobody can press them while the screen is hidden.
    UIScreenBase::UnsubscribeButtonsEvents();
    InputEvents::OnButtonDown.Remove(*this, &HudScreen::OnButtonDown);
    isButtonHeld = false;
}

bool HudScreen::Allows(HudButton button) const
{
    if (button == HudButton::NextTurn && buttonBar->RefusesNextTurn()) return false;
    return !buttonBar->IsBlocked(button) && !PopupManager::HasToBeReadFirst();
}

void HudScreen::ShowMenu() { ShowOver(Screens::IngameMenu); }
void HudScreen::ShowStats() { ShowOver(Screens::StatsScreen); }
void HudScreen::ShowTechTree() { ShowOver(Screens::TechTree); }

void HudScreen::ShowOver(Screens screen)
{
    if (PopupManager::HasToBeReadFirst() || !UIManager::Instance->GetScreen(screen)) return;
    PopupManager::HideCurrentPopup();
    if (screen == Screens::TechTree) InputEvents::OnSelectionCleared.Raise();
    UIManager::Instance->ShowScreen(screen);
}

void HudScreen::NextTurnButtonOnDown(int, const Pointer*)
{
    if (PopupManager::HasToBeReadFirst() || buttonBar->RefusesNextTurn() || buttonBar->IsNextTurnResting()) return;
    PopupManager::HideCurrentPopup();
    HoldNextTurn();
}

void HudScreen::NextTurnButtonOnClicked(int, const Pointer*)
{
    UINavigationManager::Select(nullptr); // or Return would press it from now on
    if (!std::exchange(isButtonHeld, false) || buttonBar->RefusesNextTurn() || InputManager::HasGesture()) return;
    OnNextTurn(Frame::UnscaledTime() - buttonPressTime >= double(LONGEST_PRESS) && CanAnyUnitAct());
}

void HudScreen::NextTurnButtonOnExit(int, const Pointer*) { isButtonHeld = false; }

void HudScreen::HoldNextTurn()
{
    isButtonHeld = true;
    hasHoldEnded = false;
    buttonPressTime = Frame::UnscaledTime();
    frontWhenPressed = PopupManager::GetCurrentPopup();
}

bool HudScreen::EndHold()
{
    isButtonHeld = false;
    return std::exchange(hasHoldEnded, false);
}

void HudScreen::Update()
{
    if (PopupManager::PopupShowing() || HasSelection()) lastCoveredTime = Frame::UnscaledTime();
    // It will hear no release, or something is to be read first, or the finger helps to zoom.
    const PopupBase* const front = PopupManager::GetCurrentPopup();
    const bool isNew = front && front != frontWhenPressed;
    if (!buttonBar->nextTurnButton->ButtonEnabled() || Input::isLost || isNew || InputManager::HasGesture()) isButtonHeld = false;
    const bool isHeldLong = Frame::UnscaledTime() - buttonPressTime >= double(SELECT_NEXT_UNIT_DELAY - Frame::SAME);
    const ClientBase* const client = GameManager::Client();
    if (isButtonHeld && isHeldLong && client && !client->HasQueuedActions()) OnNextUnit();
}

void HudScreen::OnNextUnit()
{
    const GameState* const state = GameManager::GetGameState();
    if (!state || !GameManager::IsPlayerLocal(state->CurrentPlayer())) return;
    isButtonHeld = false;
    hasHoldEnded = true;
    InputEvents::OnSelectNextUnit.Raise(state->CurrentPlayer());
}

// ---- Keys and pad

void HudScreen::OnButtonDown(Buttons button)
{
    if (button == Buttons::Tech && Allows(HudButton::TechTree)) ShowTechTree();
    if (button == Buttons::GameStats && Allows(HudButton::Stats)) ShowStats();
    if (button == Buttons::EndTurn && Allows(HudButton::NextTurn)) OnNextTurn(true);
}

void HudScreen::OnButtonUp(Buttons button)
{
    const GameState* const state = GameManager::GetGameState();
    if (PopupManager::PopupShowing() || !state) return;
    const bool isSelected = HasSelection();
    if (button == Buttons::Cancel && isSelected) return InputEvents::OnSelectionCleared.Raise();
    const bool isReplay = GameManager::Client() && GameManager::Client()->IsReplay();
    const bool goesOn = state->CurrentState == GameState::State::Started || isReplay;
    if (button == Buttons::Cancel && (goesOn || buttonBar->LeadsOut())) {
        if (Frame::UnscaledTime() - lastCoveredTime >= double(CANCEL_DELAY)) GameManager::ReturnToMenu();
        return;
    }
    if (!goesOn) return;
    const int step = (button == Buttons::ButtonBarMoveRight) - (button == Buttons::ButtonBarMoveLeft);
    if (!step) return;
    if (quickActions && quickActions->IsShowing()) return quickActions->MoveSelectedButton(step);
    if (isSelected) return interactionBar->MoveSelectedButton(step);
    if (!isReplay) buttonBar->MoveSelectedButton(step);
}

bool HudScreen::HasSelection() const
{
    return (interactionBar && interactionBar->ShouldShow()) || ClientInteraction::HasSelection();
}

// ---- The end of a turn

const PlayerState* HudScreen::ShouldSpectatorFinishGame()
{
    const GameState* const state = GameManager::GetGameState();
    if (!state || !(GameManager::Client()->IsReplay() || state->CurrentState == GameState::State::Ended)) return nullptr;
    const PlayerState* winner = nullptr;
    return state->TryGetWinner(winner) ? winner : nullptr;
}

void HudScreen::OnNextTurn(bool forceConfirmation)
{
    const GameState* const state = GameManager::GetGameState();
    if (!state || !GameManager::Client() || !GameManager::LocalPlayer() || buttonBar->IsNextTurnResting()) return;
    if (GameManager::Client()->IsSpectating()) {
        return ShouldSpectatorFinishGame() ? EndMatchReaction::ShowResult() : OnExit();
    }
    InputEvents::OnSelectionCleared.Raise();
    if (state->CurrentState == GameState::State::Ended) return DoNextTurn();
    if (!GameManager::IsPlayerLocal(state->CurrentPlayer())) {
        if (GameTypeUtils::IsOnline(state->Settings.gameType)) OnExit();
        return;
    }
    if (state->CurrentState == GameState::State::FinalTurn) return DoNextTurn();
    if (PopupManager::IsPopupShowing<BasicPopup>(END_TURN_POPUP_ID)) return;
    PopupManager::HideCurrentPopup();
    forceConfirmation || SettingsUtils::ConfirmTurn.Get() ? AskToEndTurn() : DoNextTurn();
}

bool HudScreen::CanAnyUnitAct()
{
    const PlayerState* const local = GameManager::LocalPlayer();
    return local && PlayerExtensions::AnyUnitCanPerformAction(*local, *GameManager::GetGameState());
}

void HudScreen::AskToEndTurn()
{
    BasicPopup& popup = PopupManager::GetBasicPopup(
        {Localization::Get("world.turn.end.confirm"),
         Localization::Get(CanAnyUnitAct() ? "world.turn.end.question.units" : "world.turn.end.question"),
         {{"buttons.back"}, {"buttons.ok", PopupButtonData::States::Selected, [this] { DoNextTurn(); }}}});
    popup.identifier = END_TURN_POPUP_ID;
    popup.EndWithTurn();
    popup.Show();
}

void HudScreen::DoNextTurn()
{
    const GameState* const state = GameManager::GetGameState();
    if (!state) return;
    if (state->CurrentState == GameState::State::Ended) {
        if (const PlayerState* winner = nullptr; state->TryGetWinner(winner)) EndMatchReaction::ShowResult();
    } else if (state->CurrentState == GameState::State::FinalTurn) {
        Log::Verbose("Final turn, trigger the end!");
        EndMatch(*state, *GameManager::LocalPlayer());
    } else
        GameManager::Client()->GiveOrder(std::make_shared<EndTurnCommand>(GameManager::LocalPlayer()->Id), [bar = buttonBar] {
            if (bar) bar->RestNextTurn(HudButtonBar::DOUBLE_CLICK);
        });
}

void HudScreen::OnExit()
{
    GameManager::GetAnalyticsManager().SendEvent("multiplayer_exit_click", {{"game_id", AnalyticsHelpers::CurrentGameId()}});
    Log::Verbose("Save and exit to the start menu");
    GameManager::ReturnToMenu();
}

// ---- What it covers

float HudScreen::GetCoveredBottomArea(float from, float to) const
{
    from *= ScreenManager::GetScreenWidth();
    to *= ScreenManager::GetScreenWidth();
    float top = interactionBar ? interactionBar->GetTopBetween(from, to) : 0;
    const Box& tray = buttonBar->rectTransform();
    if (buttonBar->IsShowing() && RectTransformExtensions::OverlapsAcross(tray, from, to))
        top = std::max(top, tray.Local().height);
    const float inset = ScreenManager::SafeBottom() * UICanvasScalerHelper::GetInvertedUIScale();
    return top ? (top + inset) / UIManager::GetUISize().y : 0;
}

float HudScreen::GetCoveredTopArea(float from, float to) const
{
    constexpr float ABOVE_STRIP = 30;
    const float width = ScreenManager::GetScreenWidth();
    const auto isThere = [&](const Box& part) { return RectTransformExtensions::OverlapsAcross(part, from * width, to * width); };
    const ResourceBar* const resources = ResourceBar::GetInstance();
    const bool hasStrip = replayInterface->object.IsActive(); // from one side to the other, below the resources
    float covered = resources && (hasStrip || isThere(*resources->tab)) ? ResourceBar::COVERED_HEIGHT : 0;
    if (hasStrip) covered += ABOVE_STRIP + replayInterface->timeline->rectTransform().Local().height;
    if (taskPanel->object.IsActive() && isThere(taskPanel->rectTransform()))
        covered = std::max(covered, taskPanel->CoveredHeight());
    return 1 - (ScreenManager::SafeTop() + covered * UICanvasScalerHelper::GetUIScale()) / ScreenManager::GetScreenHeight();
}

bool HudScreen::Covers(Vec2 place) const
{
    if (!Showing()) return false;
    if (interactionBar && interactionBar->Covers(place)) return true;
    return buttonBar->IsShowing() && buttonBar->rectTransform().World().Contains(place);
}
