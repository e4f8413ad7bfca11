/*
 * Shows the client's reaction to an action without running the action on the match. Play has
 * MakeAction build the action that belongs to a name; Perform gets the reaction for it from the
 * ReactionManager, executes it and holds it until it reports its end. AskPeace takes another way,
 * through a pending trigger in the match. A match has to be open, since the places are the start
 * tiles of its players.
 */
#include "tools/match/prepared/Rehearsal.h"

#include "client/core/GameManager.h"
#include "client/hud/rewards/CommandTriggerUIUtils.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/session/FreeLater.h"
#include "client/session/reactions/ReactionManager.h"
#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/BreakPeaceAction.h"
#include "logic/diplomacy/DestroyEmbassyAction.h"
#include "logic/diplomacy/EstablishEmbassyAction.h"
#include "logic/diplomacy/MeetAction.h"
#include "logic/diplomacy/PeaceRequestResponseAction.h"
#include "logic/diplomacy/PeaceTreatyAction.h"
#include "logic/diplomacy/ReceiveDiplomacyMessageAction.h"
#include "logic/match/GameOverAction.h"
#include "logic/match/ResignAction.h"
#include "logic/match/WipePlayerAction.h"
#include "logic/model/GameState.h"
#include "logic/rules/city/CaptureCityAction.h"
#include "logic/rules/city/InfiltrationRewardAction.h"
#include "logic/rules/player/EnableTaskAction.h"
#include "logic/rules/player/ResearchAction.h"
#include "logic/rules/player/TaskCompletedAction.h"
#include "logic/rules/tile/ExamineRuinsAction.h"
#include "logic/turns/EndTurnAction.h"

namespace Rehearsal {

static std::shared_ptr<ActionBase> MakeAction(std::string_view name, uint8_t actor, uint8_t other)
{
    using std::make_shared;
    const GameState& match = *GameManager::GetGameState();
    // The one capture at the actor's own start tile; the places below are that of the other
    // player.
    if (name == "TakeBack") return make_shared<CaptureCityAction>(actor, match.GetPlayer(actor).startTile, other);
    const WorldCoordinates capital = match.GetPlayer(other).startTile;
    // The whole table is built on each call, whichever name is asked for, so each constructor here
    // has to work for any pair of players. TakeCapital and TakeVillage use the same tile and
    // differ only in the last argument. std::less<> lets find take the string_view without making
    // a string.
    std::map<std::string, std::shared_ptr<ActionBase>, std::less<>> actions = {
        {"Meet", make_shared<MeetAction>(actor, other, capital)},
        {"Embassy", make_shared<EstablishEmbassyAction>(actor, other)},
        {"EmbassyMessage", make_shared<ReceiveDiplomacyMessageAction>(other, actor, DiplomacyMessageType::EstablishEmbassy)},
        {"BurnEmbassy", make_shared<DestroyEmbassyAction>(actor, other)},
        {"OfferPeace", make_shared<PeaceTreatyAction>(actor, other)},
        {"AcceptPeace", make_shared<PeaceRequestResponseAction>(actor, other, true)},
        {"RefusePeace", make_shared<PeaceRequestResponseAction>(actor, other, false)},
        {"BreakPeace", make_shared<BreakPeaceAction>(actor, other)},
        {"TakeCapital", make_shared<CaptureCityAction>(actor, capital, other)},
        {"TakeVillage", make_shared<CaptureCityAction>(actor, capital, 0)},
        {"Revolt", make_shared<InfiltrationRewardAction>(actor, CityReward::Rebellion, capital, UnitData::Type::Cloak)},
        {"NewTask", make_shared<EnableTaskAction>(actor, TaskData::Type::Wealth)},
        {"TaskDone", make_shared<TaskCompletedAction>(actor, TaskData::Type::Wealth)},
        {"Research", make_shared<ResearchAction>(actor, TechData::Type::Diplomacy, 0)},
        {"Wipe", make_shared<WipePlayerAction>(actor, other)},
        {"Resign", make_shared<ResignAction>(actor, actor, 0, false, std::vector<CommandTrigger>())},
        {"Kick", make_shared<ResignAction>(actor, other, actor, true, std::vector<CommandTrigger>())},
        {"EndTurn", make_shared<EndTurnAction>(actor)},
        {"Win", make_shared<GameOverAction>(actor, actor)},
    };
    // Adds one name per reward, made of Ruin and the reward as Format prints it. The enum is
    // stepped through as a number, so this relies on Resources being the first value and City the
    // last.
    for (auto find = RuinsReward::Resources; find <= RuinsReward::City; find = RuinsReward(int32_t(find) + 1)) {
        const auto examine = make_shared<ExamineRuinsAction>(actor, find, capital);
        if (find == RuinsReward::FreeTech) examine->Tech = match.GetGameLogicData().TryGetData(TechData::Type::Diplomacy);
        actions[Format("Ruin{0}", find)] = examine;
    }
    const auto found = actions.find(name);
    if (found == actions.end()) throw std::invalid_argument(Format("{0} cannot be rehearsed", name));
    return found->second;
}

/// Keeps the reaction until it is complete, or the match is left.
static Task<> Perform(ClientActionManager&, std::shared_ptr<ActionBase> action, Completion onComplete)
{
    std::unique_ptr<ReactionBase> reaction = ReactionManager::GetReaction(action);
    // Execute may return long before the reaction ends. The coroutine keeps the reaction alive in
    // the meantime, and the callback holds its own copy of the promise.
    const Promise<> played;
    reaction->Execute(Completion([played] { played.Set(); }));
    co_await played.GetTask();
    onComplete();
    FreeLater(std::move(reaction)); // it is still in its last step
}

void Play(std::string_view name, uint8_t actor, uint8_t other, const Completion& onComplete)
{
    if (name != "AskPeace") {
        // MakeAction runs before Perform is entered, so an unknown name throws straight to the
        // caller. The task is not awaited: Play can return while the reaction goes on, and
        // onComplete tells of its end.
        Perform(*GameManager::Client()->ActionManager(), MakeAction(name, actor, other), onComplete);
        return;
    }
    // The trigger has to be pending in the match first, as the call that shows it is not told
    // which one.
    GameManager::GetGameState()->AddPendingCommandTrigger({other, actor, CommandTriggerType::PeaceRequest, {}});
    CommandTriggerUIUtils::TryShowNextCommandTrigger();
}

} // namespace Rehearsal
