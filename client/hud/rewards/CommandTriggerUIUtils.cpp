#include "client/hud/rewards/CommandTriggerUIUtils.h"

#include "client/assets/audio/AudioManager.h"
#include "client/core/app/GameManager.h"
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

namespace CommandTriggerUIUtils {

static Task<> peaceOnItsWay; // from the start of the camera's move until the popup shows

static void AskForReward(const CommandTrigger& trigger)
{
    const GameState& state = Story::Match();
    const TileData* const tile = MapDataExtensions::GetTile(state.Map, trigger.coordinates);
    if (PopupManager::IsPopupShowing<RewardPopup>() || !tile || !tile->improvement ||
        !state.GetGameLogicData().TryGetData(ImprovementData::Type::City))
        return;
    const auto rewards = ImprovementDataExtensions::GetCityRewardsForLevel(tile->improvement->level - 1);
    RewardPopup& popup = PopupManager::GetRewardPopup();
    popup.RewardChoosenCallback = &PerformCityRewardAction;
    popup.SetData(Story::Player(state.CurrentPlayer()), *tile, {rewards.begin(), rewards.end()},
                  RewardPopup::PopupType::CityLevelUp, false);
    Story::ShowUncalled(popup);
    AudioManager::PlaySFX(SFXTypes::RewardStart);
}

static bool IsStillAsked(const CommandTrigger& trigger)
{
    const CommandTrigger* const pending = Story::Match().TryGetPendingCommandTrigger(trigger.playerId, trigger.type);
    return pending && pending->opponentId == trigger.opponentId;
}

static void AnswerPeace(const CommandTrigger& trigger, bool accepted)
{
    if (IsStillAsked(trigger)) // online, the turn may have run out meanwhile
        Story::Session().SendCommand(
            std::make_shared<PeaceRequestResponseCommand>(trigger.playerId, trigger.opponentId, accepted));
}

static void ShowPeacePopup(const CommandTrigger& trigger)
{
    using States = PopupButtonData::States;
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
    Story::ShowUncalled(popup);
    AudioManager::PlaySFX(SFXTypes::TreatySend);
}

/// It ends with the pump.
static Task<> BringPeaceOffer(ClientActionManager&, CommandTrigger trigger, WorldCoordinates capital)
{
    co_await Story::Reveal(capital);
    if (IsStillAsked(trigger)) ShowPeacePopup(trigger);
}

static void AskForPeace(const CommandTrigger& trigger)
{
    if (!peaceOnItsWay.IsDone() || PopupManager::IsPopupShowing<IconPopup>(PEACE_REQUEST_POPUP_ID)) return;
    const GameState& state = Story::Match();
    const PlayerState* const opponent = state.TryGetPlayer(trigger.opponentId);
    if (!opponent || !PlayerExtensions::IsAlive(*opponent, state)) return AnswerPeace(trigger, false);
    peaceOnItsWay = BringPeaceOffer(*Story::Session().ActionManager(), trigger,
                                    PlayerExtensions::GetCurrentCapitalCoordinates(*opponent, state));
}

bool TryShowNextCommandTrigger()
{
    const PlayerState* const local = GameManager::LocalPlayer();
    if (!local || Story::Match().CurrentPlayer() != local->Id || GameManager::debugAutoPlayLocalPlayer) return false;
    if (Story::Session().IsReplay()) return false; // who watches has no say
    const CommandTrigger* const pending = Story::Match().TryGetPendingCommandTrigger(local->Id);
    if (!pending || pending->type == CommandTriggerType::None) return false;
    const CommandTrigger trigger = *pending; // an answer takes it out of the match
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
    if (!static_cast<const CommandBase&>(*command).IsValid(Story::Match())) {
        TryShowNextCommandTrigger();
        return;
    }
    Story::Session().SendCommand(command);
    AudioManager::PlaySFX(SFXTypes::RewardEnd);
}

} // namespace CommandTriggerUIUtils
