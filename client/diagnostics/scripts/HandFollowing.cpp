// A hand that has never played, and does whatever the game points at.
#include "client/core/GameManager.h"
#include "client/diagnostics/scripts/Hand.h"
#include "client/hud/HudButtonBar.h"
#include "client/hud/actionbar/InteractionBar.h"
#include "client/hud/rewards/RewardPopup.h"
#include "client/hud/techtree/TechView.h"
#include "client/hud/tutorial/AdvisorManager.h"
#include "client/hud/worldicons/UIWorldIconContainer.h"
#include "client/session/ClientBase.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "stage/core/Waits.h"

namespace {

bool IsTreeOpen() { return TechView::Current() && TechView::Current()->Showing(); }

/// A unit's own one comes before a suggestion.
HintIcon* FindLeadingBubble()
{
    // While the client waits for a command no bubble leads, so HasLead can then be true only
    // through a popup or the tree.
    if (!UIWorldIconContainer::instance || GameManager::Client()->IsWaitingForCommand()) return nullptr;
    const std::vector<HintIcon*> bubbles = UIWorldIconContainer::instance->object.Below<HintIcon>();
    const auto own = std::ranges::find_if(bubbles, [](const HintIcon* one) { return one->Type() != HintIconType::Suggestion; });
    return own != bubbles.end() ? *own : bubbles.empty() ? nullptr : bubbles.front();
}

// Fails on none as well as on several, so the newcomer never picks for itself. The plain auto
// return copies the element, which may thus outlive the list.
template<class List> auto OnlyOne(const List& list, std::string_view what)
{
    if (list.size() != 1) throw std::runtime_error(Format("there are {0} {1}, and not one", list.size(), what));
    return list.front();
}

Task<> FollowPopup(Hand hand)
{
    co_await Delay(0.5f); // until it has its size
    PopupBase& popup = *Ref(PopupManager::GetCurrentPopup());
    // Called just for its throw, because pressing the default button among two rewards would be a
    // choice.
    if (const auto* const rewards = dynamic_cast<const RewardPopup*>(&popup)) OnlyOne(rewards->Rewards(), "rewards");
    co_await Hands::ReachAndPress(hand, popup.GetDefaultSelectableOrFallback());
}

Task<> FollowTree(Hand hand)
{
    co_await Delay(0.5f);
    std::vector<TechItem*> open = TechView::Current()->Items();
    std::erase_if(open, [](const TechItem* item) { return item->GetState() != TechItem::State::Available; });
    co_await Hands::ReachAndPress(hand, OnlyOne(open, "open technologies")->button->button());
}

// The selection is awaited before the buttons are read, as they belong to what is selected. One
// active button must remain, and PressOrder finds it again by its name.
Task<> PressActiveOrder(Hand hand, Task<> selecting)
{
    co_await selecting;
    std::vector<Ref<UIRoundButton>> active = HudScreen::Current()->GetInteractionBar()->Buttons();
    std::erase_if(active, [](const Ref<UIRoundButton>& button) { return !button->buttonActive; });
    const std::string name = OnlyOne(active, "active buttons")->object.name;
    co_await Hands::PressOrder(hand, name);
}

} // namespace

bool Hands::HasLead() { return PopupManager::PopupShowing() || IsTreeOpen() || FindLeadingBubble(); }

// Not a coroutine: it picks the lead when called, in the order of HasLead, and returns the task
// for it. Call it only while HasLead is true, as it takes a bubble for granted once popup and tree
// are ruled out.
Task<> Hands::Follow(Hand hand)
{
    if (PopupManager::PopupShowing()) return FollowPopup(hand);
    if (IsTreeOpen()) return FollowTree(hand);
    HintIcon& bubble = *Ref(FindLeadingBubble());
    if (const Box* const button = bubble.UIElement()) {
        const bool isTree = button == &HudScreen::Current()->buttonBar->techTreeButton->rectTransform();
        return PressHudButton(hand, isTree ? HudButton::TechTree : HudButton::NextTurn);
    }
    const WorldCoordinates tile = bubble.Coordinates();
    // Keys cannot press a bubble, so they select the unit below it and press its one active order.
    if (bubble.Type() != HintIconType::Suggestion)
        return hand == Hand::Keys ? PressActiveOrder(hand, SelectUnit(hand, tile)) : PressBubble(hand, bubble);
    const auto& unit = MapDataExtensions::GetTile(GameManager::GetGameState()->Map, tile)->unit;
    // Over a unit of the viewing player the advisor's proposal is carried out; otherwise the tile
    // is selected and its one active order pressed.
    if (unit && GameManager::IsPlayerViewing(unit->owner)) return Give(hand, UIManager::Instance->advisorManager->Proposal());
    return PressActiveOrder(hand, SelectTile(hand, tile));
}
