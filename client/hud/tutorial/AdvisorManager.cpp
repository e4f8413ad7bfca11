/*
 * Waits until the viewing player has been idle for CHECK_DELAY seconds, asks the AI for a move and
 * marks where that move begins. Game events lead to RestartChecker or PauseChecker; the delay ends
 * in CheckSuggestions, which stores the move in currentCommand and shows a bubble if
 * CanShowSuggestionForCommand agrees. MakeRoom hides the bubble while its tile is in use, and
 * ShowAgain brings the same move back. PauseChecker clears bubble, delay and command together, so
 * a new wait begins with nothing proposed. Executed commands feed the counts that end the
 * proposals of a kind.
 */
#include "client/hud/tutorial/AdvisorManager.h"

#include "base/Log.h"
#include "client/assets/UIIconData.h"
#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/events/InputEvents.h"
#include "client/core/events/UIEvents.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/hud/HudButtonBar.h"
#include "client/hud/handover/HotSeatOverlay.h"
#include "client/hud/tutorial/TutorialTask.h"
#include "client/hud/worldicons/UIWorldIconContainer.h"
#include "client/input/InputManager.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/units/Unit.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/kit/MapExtensions.h"
#include "client/ui/kit/UISprites.h"
#include "client/ui/popups/IconPopup.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/CommandExtensions.h"
#include "client/ui/text/Localization.h"
#include "logic/ai/AI.h"
#include "logic/commands/AttackCommand.h"
#include "logic/commands/BuildCommand.h"
#include "logic/commands/MoveCommand.h"
#include "logic/commands/ResearchCommand.h"
#include "logic/commands/TrainCommand.h"
#include "logic/data/GameLogicData.h"
#include "logic/engine/CommandEvents.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"

namespace {

struct Suggestable {
    CommandType type;
    const char* icon = nullptr;           // none: what is built or trained
    std::optional<HudButton> button = {}; // none: it begins on a tile
};
// Only what is listed here can be proposed. Build and Train have no icon, so IllustrateProposal
// must catch them before it reads the table; a row without a button needs a case in
// GetCoordinates, or its bubble has no tile.
constexpr Suggestable SUGGESTABLES[] = {{CommandType::Build},
                                        {CommandType::Attack, "AttackTarget"},
                                        {CommandType::Train},
                                        {CommandType::Move, "MoveTarget"},
                                        {CommandType::Research, "Tech", HudButton::TechTree},
                                        {CommandType::EndTurn, "EndTurn", HudButton::NextTurn}};

const Suggestable* FindSuggestable(CommandType type)
{
    const auto found = std::ranges::find(SUGGESTABLES, type, &Suggestable::type);
    return found == std::end(SUGGESTABLES) ? nullptr : found;
}

bool IsMapCovered() { return PopupManager::PopupShowing() || HotSeatOverlay::IsActive() || !UIManager::IsHudInFront(); }

bool IsViewersTurn()
{
    // No state counts as not the viewer's turn, so callers may use the game state once this has
    // returned true.
    const GameState* const state = GameManager::GetGameState();
    return state && state->CurrentState != GameState::State::Ended && GameManager::IsPlayerViewing(state->CurrentPlayer());
}

// The table is read without a null check. That holds because a command gets its bubble only after
// CanShowSuggestionForCommand has found its kind suggestable.
void IllustrateProposal(IconPopup& popup, const CommandBase& command)
{
    const PlayerState& player = *GameManager::LocalPlayer();
    if (const auto* const build = dynamic_cast<const BuildCommand*>(&command)) {
        popup.SetSprite(UIUtils::GetImprovementSprite(build->Type, PlayerExtensions::GetVisualTribeType(player),
                                                      player.GetVisualSkin(), GameManager::GetSpriteAtlasManager()));
    } else if (const auto* const train = dynamic_cast<const TrainCommand*>(&command)) {
        if (const UnitData* const unit = GameManager::GetGameState()->GetGameLogicData().TryGetData(train->Type))
            popup.SetUnitSprite(*unit, player);
    } else
        popup.SetSprite(UIIconData::Get().GetSprite(FindSuggestable(command.GetCommandType())->icon));
}

} // namespace

bool AdvisorManager::IsSuggestableAction(CommandType type) { return FindSuggestable(type); }

WorldCoordinates AdvisorManager::GetCoordinates(const CommandBase& command)
{
    if (const auto* const build = dynamic_cast<const BuildCommand*>(&command)) return build->Coordinates;
    if (const auto* const train = dynamic_cast<const TrainCommand*>(&command)) return train->Coordinates;
    // Attack and move give the tile they start from and not their goal, so that selecting the unit
    // there matches the proposal in MakeRoom.
    if (const auto* const attack = dynamic_cast<const AttackCommand*>(&command)) return attack->Origin;
    if (const auto* const move = dynamic_cast<const MoveCommand*>(&command)) return move->From;
    return WorldCoordinates::NULL_COORDINATES;
}

// ---- On and off

void AdvisorManager::OnEnabled()
{
    if (SettingsUtils::Suggestions.Get()) StartListening();
    // Kept apart from heard, which is emptied while the setting is off; otherwise nothing would
    // notice that it is turned on again.
    heardSettings = SettingsEvents::OnSettingsUpdated.Add(*this, [this](SettingsType type) { OnSettingsUpdated(type); });
}

void AdvisorManager::OnDisabled()
{
    StopListening();
    heardSettings.End();
}

void AdvisorManager::OnSettingsUpdated(SettingsType type)
{
    if (type != SettingsType::Suggestions) return;
    if (!SettingsUtils::Suggestions.Get()) return StopListening();
    // Turning the setting on is none of the events that start the wait, so it has to be started by
    // hand once the subscriptions exist.
    StartListening();
    RestartChecker();
}

void AdvisorManager::StartListening()
{
    // A second call would subscribe everything twice. RestartChecker also reads a filled list as
    // the sign that the setting is on.
    if (!heard.empty()) return;
    // These begin the wait anew and drop a proposal that was made for the state before; the next
    // group stops it without a new start.
    for (Event<>* const event : {&GameEvents::OnStateUpdated, &GameEvents::OnMatchStart, &GameEvents::OnMatchResumed,
                                 &GameEvents::OnPassPlayer, &GameEvents::OnTurnStarted})
        heard.push_back(event->Add(*this, [this] { RestartChecker(); }));
    for (Event<>* const event : {&GameEvents::OnStartedProcessing, &GameEvents::OnTurnEnded, &GameEvents::OnSessionEnded})
        heard.push_back(event->Add(*this, [this] { PauseChecker(); }));
    heard.push_back(
        CommandEvents::OnCommandExecuted.Add(*this, [this](const CommandBase& command) { OnCommandExecuted(command); }));
    heard.push_back(UIEvents::OnQuickActionsOpen.Add(*this, [this](WorldCoordinates tile, bool open) { MakeRoom(tile, open); }));
    heard.push_back(InputEvents::OnUnitSelected.Add(*this, [this](const Unit* unit) { // it may go where the bubble is
        MakeRoom(unit->State()->coordinates, true);
    }));
    heard.push_back(InputEvents::OnSelectionCleared.Add(*this, [this] { MakeRoom(blockedCoordinates, false); }));
}

void AdvisorManager::StopListening()
{
    PauseChecker();
    heard.clear();
    blockedCoordinates = WorldCoordinates::NULL_COORDINATES; // it will not hear the ring close
}

void AdvisorManager::BlockHints()
{
    // Tested when the delay ends and not when it begins: events may restart the checker meanwhile,
    // but CheckSuggestions then returns without asking.
    areHintsBlocked = true;
    PauseChecker();
}

void AdvisorManager::UnblockHints()
{
    areHintsBlocked = false;
    RestartChecker();
}

// ---- The three seconds

void AdvisorManager::RestartChecker()
{
    PauseChecker();
    if (!heard.empty() && IsViewersTurn()) checkDelay = After(*this, CHECK_DELAY, [this] { CheckSuggestions(); });
}

void AdvisorManager::PauseChecker()
{
    // Clearing isPutOff matters as much as stopping the delay. If it stayed set, Update would
    // restart the checker once the map is uncovered, even in the middle of a batch.
    HideHintIcon();
    checkDelay.Stop();
    currentCommand = nullptr;
    isPutOff = false;
}

void AdvisorManager::Update()
{
    // When the map is free again the full delay runs once more, so the bubble does not jump up the
    // moment a popup closes. RestartChecker clears the flag, so this happens once for each
    // postponement.
    if (isPutOff && !IsMapCovered()) RestartChecker();
}

void AdvisorManager::CheckSuggestions()
{
    // Returning here leaves isPutOff false, so Update does not try again; UnblockHints or a game
    // event has to.
    if (areHintsBlocked || !IsViewersTurn() || GameManager::Client()->IsSpectating()) return;
    isPutOff = IsMapCovered();
    if (isPutOff || GameManager::Client()->ActionManager()->IsProcessing()) return; // the end of a batch starts it again
    Log::Verbose("Checking for suggestions...");
    currentCommand = AskForMove();
    // The command is kept even if it may not be shown now: its tile may be blocked, and MakeRoom
    // can offer it when that tile is released.
    if (CanShowSuggestionForCommand(*currentCommand)) ShowHintIcon();
}

std::shared_ptr<CommandBase> AdvisorManager::AskForMove()
{
    ++askCount;
    const GameState& state = *GameManager::GetGameState();
    const PlayerState& player = *GameManager::LocalPlayer();
    // Outside the tutorial mode the wish is ignored. A wish for research does not reach the AI at
    // all: it becomes FIRST_TECH, the technology that the tutorial's own task asks for.
    const CommandType wish = state.Settings.rulesGameMode == GameMode::Tutorial ? tutorialCommandType : CommandType::None;
    if (wish == CommandType::Research) return std::make_shared<ResearchCommand>(player.Id, TutorialTask::FIRST_TECH);
    return AI::GetMove(state, player, wish);
}

bool AdvisorManager::CanShowSuggestionForCommand(const CommandBase& command) const
{
    // The first test is needed for commands of a button. Their coordinates are NULL_COORDINATES,
    // which would equal an empty blockedCoordinates and so keep them from being shown.
    if (blockedCoordinates != WorldCoordinates::NULL_COORDINATES && blockedCoordinates == GetCoordinates(command)) return false;
    if (GameManager::Client()->ActionManager()->IsProcessing()) return false;
    // CompleteSuggestion counts suggestable kinds only, so a kind that is found here needs no
    // second look at the table.
    const auto count = completedSuggestions.find({command.PlayerId, command.GetCommandType()});
    return count != completedSuggestions.end() ? count->second <= suggestionLimit : IsSuggestableAction(command.GetCommandType());
}

// ---- What the player knows

void AdvisorManager::OnCommandExecuted(const CommandBase& command)
{
    // What other players do, and what a recap replays, teaches this player nothing.
    if (GameManager::IsPlayerLocal(command.PlayerId) && !GameManager::Client()->IsRecap())
        CompleteSuggestion(command.PlayerId, command.GetCommandType());
}

void AdvisorManager::CompleteSuggestion(uint8_t playerId, CommandType type)
{
    if (!IsSuggestableAction(type)) return;
    const auto [count, isFirst] = completedSuggestions.try_emplace({playerId, type}, 0);
    // The first execution inserts 0 and the next three raise it to 1, 2 and 3. At 3 the kind is
    // above the limit of 2, so it is no longer proposed and the count stands still.
    if (!isFirst && count->second <= suggestionLimit) ++count->second;
}

// ---- The bubble

void AdvisorManager::MakeRoom(WorldCoordinates coordinates, bool open)
{
    // Releases the old tile first. If the proposal begins at A and the selection goes from A to B,
    // the inner call schedules ShowAgain for A, and this one then blocks B.
    if (open && blockedCoordinates != coordinates) MakeRoom(blockedCoordinates, false); // something else was selected until now
    blockedCoordinates = open ? coordinates : WorldCoordinates::NULL_COORDINATES;
    if (!currentCommand || coordinates == WorldCoordinates::NULL_COORDINATES || coordinates != GetCoordinates(*currentCommand))
        return;
    // While a command is set the three seconds are over, so the only thing that can be pending
    // here is an earlier ShowAgain.
    checkDelay.Stop();
    if (open)
        HideHintIcon();
    else // not at once: the ring also closes just before its order is given
        checkDelay = After(*this, 0, [this] { ShowAgain(); });
}

void AdvisorManager::ShowAgain()
{
    // The turn or the state may have changed since this was scheduled, so the move is checked
    // again before it is offered.
    if (hintIcon || !currentCommand || !IsViewersTurn()) return;
    if (currentCommand->IsValid(*GameManager::GetGameState()) && CanShowSuggestionForCommand(*currentCommand)) ShowHintIcon();
}

void AdvisorManager::ShowHintIcon()
{
    constexpr Vec2 BUTTON_OFFSET{0, 36};
    const auto explain = [this] { HintClicked(); };
    if (const std::optional<HudButton> button = FindSuggestable(currentCommand->GetCommandType())->button) {
        HintIcon* const hint =
            UIWorldIconContainer::GetHintIcon(HudScreen::Current()->buttonBar->GetButton(*button).rectTransform());
        // Without a hint there is no sound either, and since hintIcon stays empty, Proposal gives
        // null.
        if (!hint) return;
        hint->SetIconPosOffset(BUTTON_OFFSET);
        hint->SetType(HintIconType::Suggestion);
        hint->Callback = explain;
        hint->Show();
        hintIcon = hint->Hold();
    } else
        hintIcon = UIWorldIconContainer::ShowHint(HintIconType::Suggestion, GetCoordinates(*currentCommand), explain);
    AudioManager::PlaySFX(SFXTypes::Suggestion);
}

void AdvisorManager::HintClicked()
{
    constexpr float CAMERA_SPEED = 0.5f;
    // Taken out before anything else: the local pointer keeps the command alive for the popup, a
    // second press finds nothing, and ShowAgain cannot bring the bubble back.
    const std::shared_ptr<CommandBase> command = std::exchange(currentCommand, nullptr);
    if (!command) return;
    HideHintIcon();
    IconPopup& popup = PopupManager::GetIconPopup();
    popup.SetHeader(Localization::Get("world.suggestion.title"));
    popup.SetDescription(Format("{0}\n{1}",
                                Localization::Get("world.suggestion.message", CommandExtensions::GetInfo(command.get())),
                                Localization::Get("world.suggestion.disable")));
    popup.SetButtonData({{"buttons.ok", PopupButtonData::States::Selected}});
    IllustrateProposal(popup, *command);
    popup.Show(InputManager::GetInputPosition());
    if (const WorldCoordinates tile = GetCoordinates(*command); tile != WorldCoordinates::NULL_COORDINATES)
        CameraController::Instance()->CenterOnPosition(MapExtensions::ToPosition(tile), CAMERA_SPEED);
}
