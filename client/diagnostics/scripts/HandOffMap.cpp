// How a hand gives the orders that no tile has: research, diplomacy, and the answers to what the match asks.
#include "client/diagnostics/scripts/Gestures.h"
#include "client/diagnostics/scripts/Hand.h"
#include "client/hud/HudButtonBar.h"
#include "client/hud/actionbar/InteractionBar.h"
#include "client/hud/players/PlayerInfoPopup.h"
#include "client/hud/rewards/CommandTriggerUIUtils.h"
#include "client/hud/rewards/RewardPopup.h"
#include "client/hud/techtree/TechView.h"
#include "client/menus/stats/GameStatsScreen.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "logic/commands/CityRewardCommand.h"
#include "logic/commands/ResearchCommand.h"
#include "logic/diplomacy/BreakPeaceCommand.h"
#include "logic/diplomacy/EstablishEmbassyCommand.h"
#include "logic/diplomacy/PeaceRequestResponseCommand.h"
#include "logic/diplomacy/PeaceTreatyCommand.h"
#include "stage/core/Waits.h"

namespace {

constexpr float OPENING_SECONDS = 0.5f; // until a popup or a screen stands still

// Turns a null pointer into an exception that names what was sought, so callers can go on with a
// reference.
template<class T> T& Find(T* thing, std::string_view what)
{
    if (!thing) throw std::runtime_error(Format("the hand does not find {0}", what));
    return *thing;
}

// The cast gives null for a popup of another kind too, so that fails just as no popup does.
template<class T> T& FrontPopup(std::string_view what) { return Find(dynamic_cast<T*>(PopupManager::GetCurrentPopup()), what); }

/// On whose card the command stands.
std::optional<uint8_t> OpponentOf(const CommandBase& command)
{
    // IsGivenOffMap uses the result as a yes or no, and Negotiate gets its value. A further
    // command with an opponent needs its line here.
    if (const auto* const offer = dynamic_cast<const PeaceTreatyCommand*>(&command)) return offer->OpponentId;
    if (const auto* const breach = dynamic_cast<const BreakPeaceCommand*>(&command)) return breach->OpponentId;
    if (const auto* const embassy = dynamic_cast<const EstablishEmbassyCommand*>(&command)) return embassy->OpponentId;
    return std::nullopt;
}

Task<> Research(Hand hand, TechData::Type tech)
{
    co_await Hands::PressHudButton(hand, HudButton::TechTree);
    co_await Delay(OPENING_SECONDS);
    co_await Hands::ReachAndPress(hand, Find(TechView::Current()->FindItem(tech), "the technology").button->button());
}

// Goes from the statistics to the player's row and on to the card, where the button's object bears
// the command's id. The id comes by value, because this may run on after the command is gone.
Task<> Negotiate(Hand hand, uint8_t opponentId, std::string commandId)
{
    co_await Hands::PressHudButton(hand, HudButton::Stats);
    co_await Delay(OPENING_SECONDS);
    const GameStatsScreen& stats = Find(UIManager::Instance->TryGetCurrentScreen<GameStatsScreen>(), "the statistics");
    co_await Hands::ReachAndPress(hand, Find(stats.RowOf(opponentId), "the player's row").button->button());
    co_await Delay(OPENING_SECONDS);
    const Object& actions = *FrontPopup<PlayerInfoPopup>("the player's card").actionButtonContainer;
    co_await Hands::ReachAndPress(hand, Find(actions.Find(commandId), commandId).Get<Control>());
}

Task<> ChooseReward(Hand hand, CityReward reward)
{
    co_await Delay(OPENING_SECONDS);
    const RewardPopup& popup = FrontPopup<RewardPopup>("the rewards");
    // The place among the rewards is also the place among the buttons: the second of two gives 1,
    // and a missing one gives 2, the size, which throws before the buttons are indexed.
    const auto place = static_cast<size_t>(std::ranges::find(popup.Rewards(), reward) - popup.Rewards().begin());
    if (place == popup.Rewards().size()) throw std::runtime_error(Format("{0} is not offered", reward));
    co_await Hands::ReachAndPress(hand, popup.RewardButtons()[place]->button());
}

Task<> AnswerOffer(Hand hand, bool isAccepted)
{
    co_await Delay(OPENING_SECONDS);
    const std::vector<Ref<UITextButton>>& answers = FrontPopup<BasicPopup>("the offer").Buttons();
    // The last button accepts and the first refuses, so their order in the popup matters here.
    co_await Hands::ReachAndPress(hand, (isAccepted ? answers.back() : answers.front())->button());
}

} // namespace

Task<> Hands::PressHudButton(Hand hand, HudButton button)
{
    // Indexed by the value of the button, so the keys must stand in the order of HudButton: value
    // 2 strikes Three.
    constexpr Key KEYS[] = {Key::One, Key::Two, Key::Three, Key::Four};
    const PadPart part = button == HudButton::Stats      ? PadPart::Select
                         : button == HudButton::TechTree ? PadPart::Start
                                                         : PadPart::West;
    // The next turn is waited for frame by frame while the bar has it resting; other buttons skip
    // that wait.
    HudButtonBar& bar = *Ref(HudScreen::Current())->buttonBar;
    while (button == HudButton::NextTurn && bar.IsNextTurnResting()) co_await NextFrame();
    if (!bar.IsShowing()) { // on a phone the card of a selection has taken its place, and has to slide away
        co_await Delay(OPENING_SECONDS);
        co_await Press(hand, *HudScreen::Current()->GetInteractionBar()->closeButton->button());
        co_await Delay(OPENING_SECONDS);
    }
    // Keys and pad have a shortcut, while mouse and finger go to the button itself. Only the
    // chosen branch is evaluated, so just one gesture comes about.
    const Task<> press = hand == Hand::Keys  ? Gestures::Strike(KEYS[size_t(button)])
                         : hand == Hand::Pad ? Gestures::Strike(part)
                                             : Press(hand, *bar.GetButton(button).button());
    co_await press;
}

// Reach has to come first, since Press with keys or pad acts on whatever has the focus or the
// cursor.
Task<> Hands::ReachAndPress(Hand hand, Ref<Control> control)
{
    co_await Gestures::Reach(hand, control);
    co_await Press(hand, *control);
}

// Has to agree with the casts in GiveOffMap: a new kind goes into both.
bool Hands::IsGivenOffMap(const CommandBase& command)
{
    const CommandType type = command.GetCommandType();
    return type == CommandType::Research || type == CommandType::CityReward || type == CommandType::PeaceRequestResponse ||
           OpponentOf(command);
}

Task<> Hands::GiveOffMap(Hand hand, std::shared_ptr<const CommandBase> command)
{
    // Not a coroutine, so only values taken from the command go on into the tasks, and none holds
    // on to it.
    if (const auto* const research = dynamic_cast<const ResearchCommand*>(command.get())) return Research(hand, research->Type);
    if (const auto* const choice = dynamic_cast<const CityRewardCommand*>(command.get()))
        return ChooseReward(hand, choice->Reward);
    if (const auto* const answer = dynamic_cast<const PeaceRequestResponseCommand*>(command.get()))
        return AnswerOffer(hand, answer->Accepted);
    // What is left must have an opponent; for any other command value() throws.
    return Negotiate(hand, OpponentOf(*command).value(), command->Id());
}

bool Hands::IsCommandAsked()
{
    const PopupBase* const popup = PopupManager::GetCurrentPopup();
    // The reward popup is known by its class, the request for peace by its identifier, as
    // AnswerOffer meets it as a plain BasicPopup.
    return popup &&
           (dynamic_cast<const RewardPopup*>(popup) || popup->identifier == CommandTriggerUIUtils::PEACE_REQUEST_POPUP_ID);
}

Task<> Hands::GoBack(Hand hand)
{
    // The wait comes before the look, so that a popup that is just closing is not taken for the
    // one in front.
    co_await Delay(OPENING_SECONDS);
    const auto* const popup = dynamic_cast<const BasicPopup*>(PopupManager::GetCurrentPopup());
    const UIScreenBase* const screen = UIManager::Instance->GetCurrentScreen();
    if (!popup && UIManager::IsHudInFront()) co_return; // it has closed by itself; on the map, Cancel would leave the match
    // A popup goes before the screen, and its first button is the one that AnswerOffer refuses
    // with.
    const Task<> press = hand == Hand::Keys ? Gestures::Strike(Key::Escape)
                         : hand == Hand::Pad
                             ? Gestures::Strike(PadPart::East)
                             : ReachAndPress(hand, popup ? popup->Buttons().front()->button() : screen->backButton->button());
    co_await press;
}
