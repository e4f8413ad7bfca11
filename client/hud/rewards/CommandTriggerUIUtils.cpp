/*
 * Turns a question that the match holds for the player on turn into a popup, and the click on it
 * into a command. TryShowNextCommandTrigger finds the pending trigger and ShowCommandTrigger sends
 * it one of two ways: the reward popup opens at once, while a peace offer first goes through a
 * coroutine that waits for the server and reveals the other's capital. Both ways end in Show,
 * which gives the popup a test of whether its question still stands. An answer that the match
 * refuses leads back to TryShowNextCommandTrigger.
 */
#include "client/hud/rewards/CommandTriggerUIUtils.h"

#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/hud/rewards/RewardPopup.h"
#include "client/platform/analytics/AnalyticsHelpers.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/session/reactions/story/Story.h"
#include "client/ui/popups/IconPopup.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"
#include "logic/commands/CityRewardCommand.h"
#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/PeaceRequestResponseCommand.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"
#include "stage/core/Waits.h"

namespace CommandTriggerUIUtils {

// Guards the wait before the popup, as PEACE_REQUEST_POPUP_ID guards the time it is on screen;
// AskForPeace needs both to keep one offer from being asked twice.
static Task<> peaceOnItsWay; // until the popup shows

/// It is what has to be answered next of its kind. Online the clock may have run out meanwhile.
static bool IsStillAsked(const CommandTrigger& trigger)
{
    const GameState* const state = GameManager::GetGameState();
    if (!state || state->CurrentPlayer() != trigger.playerId) return false;
    // The type alone would not do: when the offer of player 2 is settled and that of player 3
    // comes next, a popup made for 2 has to lapse.
    const CommandTrigger* const pending = state->TryGetPendingCommandTrigger(trigger.playerId, trigger.type);
    return pending && pending->opponentId == trigger.opponentId && pending->coordinates == trigger.coordinates;
}

static void Show(PopupBase& popup, const CommandTrigger& trigger)
{
    // The lambda keeps its own copy of the trigger, since the popup calls it long after the
    // caller's variable is gone.
    popup.StillAsked = [trigger] { return IsStillAsked(trigger); };
    Story::ShowUncalled(popup);
}

/// While the pump works, it asks by itself when it comes to rest. It ends with the pump.
static Task<> AskAgain(ClientActionManager& pump)
{
    // The frame lets the click that led here run to its end before the pump is looked at.
    co_await NextFrame();
    if (!pump.IsProcessing() && !pump.IsPausedOrPausing()) TryShowNextCommandTrigger();
}

static void AskForReward(const CommandTrigger& trigger)
{
    const GameState& state = Story::Match();
    const TileData* const tile = MapDataExtensions::GetTile(state.Map, trigger.coordinates);
    // A reward popup that is already open keeps its question, which SetData would overwrite.
    if (PopupManager::IsPopupShowing<RewardPopup>() || !tile || !tile->improvement ||
        !state.GetGameLogicData().TryGetData(ImprovementData::Type::City))
        return;
    // The lookup goes by the level before the present one: a town at level 3 is offered what
    // belongs to 2.
    const auto rewards = ImprovementDataExtensions::GetCityRewardsForLevel(tile->improvement->level - 1);
    RewardPopup& popup = PopupManager::GetRewardPopup();
    popup.RewardChoosenCallback = &PerformCityRewardAction;
    popup.SetData(Story::Player(state.CurrentPlayer()), *tile, {rewards.begin(), rewards.end()},
                  RewardPopup::PopupType::CityLevelUp, false);
    Show(popup, trigger);
    AudioManager::PlaySFX(SFXTypes::RewardStart);
}

/// An answer that the match cannot take now is asked for anew.
static void AnswerPeace(const CommandTrigger& trigger, bool accepted)
{
    const auto answer = std::make_shared<PeaceRequestResponseCommand>(trigger.playerId, trigger.opponentId, accepted);
    if (Story::Session().CanReceiveCommand(*answer))
        Story::Session().SendCommand(answer);
    else if (ClientActionManager* const pump = Story::Session().ActionManager())
        AskAgain(*pump);
}

static void ShowPeacePopup(const CommandTrigger& trigger)
{
    using States = PopupButtonData::States;
    // The outer lambda may borrow the trigger because it runs only within this function; the inner
    // one stays with the button and so holds a copy.
    const auto answer = [&](bool accepted) {
        return std::function<void()>([trigger, accepted] { AnswerPeace(trigger, accepted); });
    };
    IconPopup& popup = Story::WithHead(trigger.opponentId);
    popup.identifier = PEACE_REQUEST_POPUP_ID;
    popup.IsUnskippable = true;
    Story::SetTexts(popup, Localization::Get("action.info.peacetreaty"),
                    Localization::Get("diplomacy.peacetreaty.description", Story::LinkedTribe(trigger.opponentId)));
    popup.SetButtonData({{"friendlist.new.reject", States::Alternative, answer(false)},
                         {"friendlist.new.accept", States::Selected, answer(true)}});
    Show(popup, trigger);
    AudioManager::PlaySFX(SFXTypes::TreatySend);
}

/// It ends with the pump.
static Task<> BringPeaceOffer(ClientActionManager& pump, CommandTrigger trigger)
{
    // The answer to the offer before goes out in this frame. Until the server has it, it would take no other.
    do co_await NextFrame();
    while (pump.Session().IsWaitingForServer());
    // Asked before the reveal and once more after it, because the turn or the offer can end during
    // either wait.
    if (IsStillAsked(trigger)) {
        const GameState& state = Story::Match();
        const PlayerState* const opponent = state.TryGetPlayer(trigger.opponentId);
        // An offer from a player who is gone or no longer alive is declined without a question,
        // and only a living one's capital is looked up.
        if (!opponent || !PlayerExtensions::IsAlive(*opponent, state)) co_return AnswerPeace(trigger, false);
        co_await Story::Reveal(PlayerExtensions::GetCurrentCapitalCoordinates(*opponent, state));
    }
    if (IsStillAsked(trigger))
        ShowPeacePopup(trigger);
    else
        AskAgain(pump);
}

static void AskForPeace(const CommandTrigger& trigger)
{
    // The coroutine takes the trigger by value, so it may go on after this call has returned.
    if (peaceOnItsWay.IsDone() && !PopupManager::IsPopupShowing<IconPopup>(PEACE_REQUEST_POPUP_ID))
        peaceOnItsWay = BringPeaceOffer(*Story::Session().ActionManager(), trigger);
}

bool TryShowNextCommandTrigger()
{
    PopupManager::CloseLapsed(); // or a question of the last turn would pass for the next one
    const PlayerState* const local = GameManager::LocalPlayer();
    if (!local || Story::Match().CurrentPlayer() != local->Id || GameManager::debugAutoPlayLocalPlayer) return false;
    if (Story::Session().IsReplay()) return false; // who watches has no say
    const CommandTrigger* const pending = Story::Match().TryGetPendingCommandTrigger(local->Id);
    if (!pending || pending->type == CommandTriggerType::None) return false;
    const CommandTrigger trigger = *pending; // an answer takes it out of the match
    // True means that an answer is owed, not that a popup has opened: ShowCommandTrigger may find
    // one open already and leave it alone.
    ShowCommandTrigger(trigger);
    return true;
}

void ShowCommandTrigger(const CommandTrigger& commandTrigger)
{
    if (commandTrigger.type == CommandTriggerType::CityLevelUp)
        AskForReward(commandTrigger);
    else if (commandTrigger.type == CommandTriggerType::PeaceRequest)
        AskForPeace(commandTrigger);
    else
        Log::Error("Unimplemented commandtriggertype {0}", commandTrigger.type);
}

void PerformCityRewardAction(const TileData& tile, CityReward cityReward)
{
    if (GameManager::IsPlayerViewing(Story::Match().CurrentPlayer()) && !Story::Session().IsRecap())
        GameManager::GetAnalyticsManager().SendEvent("level_up_reward_choose",
                                                     {{"game_id", AnalyticsHelpers::CurrentGameId()}, {"type", cityReward}});
    const auto command = std::make_shared<CityRewardCommand>(Story::Match().CurrentPlayer(), cityReward, tile.coordinates);
    // A command that does not fit the match is never sent. The player is asked again at once, and
    // the closing sound is left out.
    if (!static_cast<const CommandBase&>(*command).IsValid(Story::Match())) {
        TryShowNextCommandTrigger();
        return;
    }
    Story::Session().SendCommand(command);
    AudioManager::PlaySFX(SFXTypes::RewardEnd);
}

} // namespace CommandTriggerUIUtils
