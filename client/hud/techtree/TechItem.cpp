/*
 * Draws one node of the technology tree and runs the popup that sells it. SetData ties the node to
 * a technology, AddChildItem links it to its parent by a line, and SetupComplete fills in the
 * pictures, or the head for the root. RefreshState then works out the state from the match, the
 * parent and the player's stars; ShowState paints it and UpdatePopupData carries it into an open
 * popup. A click on the root closes the tree, while one on another node opens the popup, whose
 * button leads to OnResearchTech.
 */
#include "client/hud/techtree/TechItem.h"

#include "base/Format.h"
#include "base/Log.h"
#include "client/assets/SpriteData.h"
#include "client/core/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/hud/resources/ResourceManager.h"
#include "client/hud/techtree/TechPopup.h"
#include "client/hud/techtree/TechUnlocks.h"
#include "client/input/InputManager.h"
#include "client/platform/analytics/AnalyticsHelpers.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/kit/ColorConstants.h"
#include "client/ui/kit/geometry/RectExtensions.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/OffFocusPath.h"
#include "client/ui/text/Localization.h"
#include "logic/commands/ResearchCommand.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "stage/canvas/text/Label.h"

#include <cmath>
#include <numbers>

std::vector<Box*> TechItem::GetUnlockItems(const TechData& techData, const PlayerState& playerState, bool onlyPickFirstItem)
{
    std::vector<Box*> pictures;
    for (const TechUnlocks::Unlock& unlock : TechUnlocks::Of(techData, playerState)) {
        pictures.push_back(&TechUnlocks::MakePicture(unlock, playerState));
        // Stops before a second picture is made, so a caller who wants one gets no others to
        // dispose of.
        if (onlyPickFirstItem) break;
    }
    return pictures;
}

float TechItem::GetAngle(Vec2 from, Vec2 to)
{
    // The direction runs from the second point to the first, and atan2's negative half is moved up
    // a full turn: from (0, 0) and to (0, 10) give -90, thus 270.
    const float degrees = std::atan2(from.y - to.y, from.x - to.x) * 180 / std::numbers::pi_v<float>;
    return degrees < 0 ? degrees + 360 : degrees;
}

bool TechItem::Complete() const
{
    const PlayerState* const player = GameManager::LocalPlayer();
    // Also false before SetData and without a local player, so a parent in that condition keeps
    // its children closed.
    return data && player && GameManager::GetGameState()->GetGameLogicData().IsUnlocked(data->type(), player);
}

Rect TechItem::Bounds() const
{
    const Box& box = rectTransform();
    // Takes the position as the middle of the box: at (100, 50) with size (40, 20) it reaches from
    // (80, 40) to (120, 60).
    return Rect::Between(box.position - box.size / 2, box.position + box.size / 2);
}

void TechItem::OnCreated()
{
    emphase->object.SetActive(false);
    button->OnClicked.Add(*this, &TechItem::OnClicked);
    label->OnTextUpdated.Add(*this, &TechItem::FitName);
    headHandle.SetCompletion([this](SpriteHandle& handle) { headImage->SetSprite(handle.sprite); });
}

// ---- While the tree is built

void TechItem::Detach()
{
    m_parentItem = nullptr;
    childItems.clear();
    // The line is only hidden, through the holder above it, because SetParent uses it again.
    if (line) line->object.Parent()->SetActive(false);
}

void TechItem::SetData(const TechData& to)
{
    const PlayerState& player = *GameManager::LocalPlayer();
    // An open popup speaks for one technology and one player. When either changes it has to go
    // before data points elsewhere.
    if (activePopup && (data != &to || popupPlayer != player.Id)) activePopup->Hide();
    data = &to;
    object.name = Format("{0}", to.type());
    label->SetSkin(player.GetVisualSkin());
    label->SetKey(to.displayName());
}

void TechItem::AddChildItem(TechItem& item)
{
    childItems.emplace_back(item);
    item.SetParent(*this);
}

void TechItem::SetParent(TechItem& parent)
{
    m_parentItem = parent;
    // Made once for each node. The graphic is the holder's first child, and it is the holder that
    // is moved, turned and hidden.
    if (!line) line = lineTemplate->Make(lineContainer->object).Children().front()->Get<Graphic>();
    Object& holder = *line->object.Parent();
    holder.Get<Box>()->SetPosition(rectTransform().position);
    // Both nodes must stand in their places by now, as a later move would not turn the line. A
    // child at (0, 100) above a parent at the origin gives 90.
    holder.SetAngle(GetAngle(rectTransform().position, parent.rectTransform().position));
    holder.SetActive(true);
}

void TechItem::SetupComplete()
{
    constexpr int32_t ROW = 101, GAP = 5;
    const PlayerState& player = *GameManager::LocalPlayer();
    // Lets the setup run again without doubling the pictures.
    ClearIconHolders();
    bgContainer->SetActive(!isBasicNode());
    head->SetActive(isBasicNode());
    if (isBasicNode()) {
        if (!object.Get<OffFocusPath>()) object.Add<OffFocusPath>();
        return headHandle.Request(SpriteData::GetHeadSpriteAddresses(player));
    }

    const std::vector<Box*> icons = GetUnlockItems(*data, player, false);
    const auto count = static_cast<int32_t>(icons.size());
    for (Box* const icon : icons) {
        // Shares the row in whole units after the gaps, but never exceeds the container's height:
        // three pictures get (101 - 15) / 3 = 28 each, a single one up to 96. The division stands
        // inside the loop, where count is at least 1.
        const float size = std::min(iconContainer->size.y, static_cast<float>((ROW - GAP * count) / count));
        Object& holder = Object::Make("iconHolder", &iconContainer->object);
        holder.Add<Box>().SetSize({size, size});
        icon->object.SetParent(&holder);
        UIUtils::FitImageContentInParent(*icon);
        iconHolders.emplace_back(holder);
    }
}

void TechItem::ClearIconHolders()
{
    // The member is emptied before the first holder is destroyed, so it never lists one that is
    // already gone.
    for (const Ref<Object>& holder : std::exchange(iconHolders, {})) holder->Destroy();
}

void TechItem::SetTreeScale(float scale)
{
    if (std::exchange(treeScale, scale) == scale) return;
    // Undoes the tree's zoom for the price: at scale 0.5 the widget is drawn at 2. The scale must
    // therefore not be zero.
    resourceWidget->object.SetScale(1 / scale);
    FitName();
}

/// A long word first shrinks, and only then is broken.
void TechItem::FitName()
{
    constexpr float SMALLEST_SEEN = 11;
    // The lower bound grows as the tree shrinks, to stay legible: 12 at scale 1, but 11 / 0.5 = 22
    // at half size.
    const float smallest = std::max(12.0f, SMALLEST_SEEN / treeScale);
    Label& name = label->TextComponent();
    name.SetOverflow(Overflow::Keep);
    // The upper bound is raised where needed, since a smallest size of 22 with a font of 18 would
    // turn the range upside down.
    name.SetFontSizeRange(smallest, std::max(smallest, name.fontSize));
    if (!name.IsCut()) return;
    // Reached only if the name is cut even at the smallest size; then the size is pinned there and
    // words may break.
    name.SetOverflow(Overflow::Break);
    name.SetFontSizeRange(smallest, smallest);
}

// ---- Its state

void TechItem::RefreshState(bool forceUnavaliable)
{
    const PlayerState* const player = GameManager::LocalPlayer();
    if (!player || !data) return;
    const GameState& match = *GameManager::GetGameState();
    const auto price = static_cast<float>(match.GetGameLogicData().GetTechPrice(data, player, match));
    // The order matters: what is already researched stays complete even under forceUnavaliable,
    // and the price counts only once the parent is complete.
    if (Complete())
        state = State::Complete;
    else if (forceUnavaliable || !m_parentItem || !m_parentItem->Complete())
        state = State::Unavailable;
    else
        state =
            ResourceManager::HaveEnoughResources(player->Id, WalletType::Currency, price) ? State::Available : State::Expensive;
    // The amount is set before UpdatePopupData runs, because the popup reads its cost from this
    // widget.
    resourceWidget->SetAmount(price);
    ShowState();
    UpdatePopupData();
}

void TechItem::ShowState()
{
    constexpr float RING = 5, RIM = 2.5f, NAME_UNDER_PICTURES = -22;
    const bool isClosed = state == State::Unavailable, isForSale = state == State::Available || state == State::Expensive;
    const Color ring = isClosed                    ? ColorConstants::gray
                       : state == State::Complete  ? ColorConstants::green
                       : state == State::Expensive ? ColorConstants::red
                                                   : WHITE;
    const float inset = isForSale ? RING : RIM;
    outline->SetTint(ring);
    if (line) line->SetTint(isClosed ? Color::Named("Stitch") : ring);
    bg->SetTint(isClosed ? ColorConstants::deepDarkGray : isForSale ? ColorConstants::blue : ColorConstants::green);
    bg->SetGreyPaper(!isClosed);
    // The inset counts on two sides: -10 for a node that is for sale, -5 for the others.
    bg->object.Get<Box>()->SetSize(Vec2{inset, inset} * -2);
    iconContainer->object.SetActive(!isClosed);
    label->TextComponent().SetTint(Color::Named(isClosed ? "Grey" : "White"));
    // The name makes room only for pictures that are seen; on a closed node, or one without any,
    // it stays in the middle.
    label->rectTransform().SetPosition({0, isClosed || iconHolders.empty() ? 0 : NAME_UNDER_PICTURES});
    resourceWidget->object.SetActive(isForSale);
    resourceWidget->SetTooDear(state == State::Expensive);
    button->SetCanRegisterHover(state == State::Complete || state == State::Available);
}

// ---- Its popup

void TechItem::OnClicked(int, const Pointer*)
{
    constexpr float CLOSING_DELAY = 0.1f;
    PopupManager::HideCurrentPopup(); // if it tells something, the match waits until it is read
    if (!isBasicNode()) return ShowPopup();
    Log::Verbose("Is Root item :: Need to close the thech view");
    // Further clicks during the delay do not start it over, so the callback is scheduled once.
    if (!closing.IsRunning()) closing = After(*this, CLOSING_DELAY, closeTechTreeCallback);
}

void TechItem::ShowPopup()
{
    activePopup = PopupManager::GetTechPopup();
    popupPlayer = GameManager::LocalPlayer()->Id;
    activePopup->SetTechData(*data);
    FillPopup();
    // The popup can outlast the node, so the callback holds a Ref and tests it before use.
    activePopup->HideCallback = [item = Ref(*this)] {
        if (item) item->PopupHideCallback();
    };
    // Whether research can be ordered changes as the pump starts and stops, so the button is
    // renewed at both. The subscriptions last until PopupHideCallback clears them.
    for (Event<>* const event : {&GameEvents::OnStartedProcessing, &GameEvents::OnFinishedProcessing})
        heardForPopup.push_back(event->Add(*this, [this] { UpdatePopupData(); }));
    activePopup->Show(InputManager::GetInputPosition());
    PopupManager::SetLastSelection(nullptr);
}

void TechItem::FillPopup()
{
    using States = PopupButtonData::States;
    const SkinType skin = GameManager::LocalPlayer()->GetVisualSkin();
    const std::string name = Localization::GetSkinned(skin, data->displayName());
    std::string header = name, reason;
    std::vector<PopupButtonData> buttons{PopupButtonData::Back()};
    if (state == State::Unavailable) {
        header += ' ' + Localization::Get("techview.locked");
        // Under a complete parent only forceUnavaliable closes a node, hence the tutorial's text;
        // otherwise the parent is named as what has to come first.
        reason = m_parentItem->Complete()
                     ? Localization::Get("tutorial.locked")
                     : Localization::Get("techview.locked.info",
                                         Localization::GetSkinned(skin, m_parentItem->data->displayName()), name);
    } else if (state == State::Complete) {
        header += ' ' + Localization::Get("techview.completed");
        reason = Localization::Get("techview.completed.info");
    } else if (state == State::Expensive) {
        reason = Localization::Get("techview.expensive.info");
        buttons.emplace_back("techview.research", States::Disabled);
    } else
        buttons = {{"buttons.back"}, ResearchButton()};
    // Overrides what the state has chosen: who only watches gets no research button, whatever the
    // price.
    if (GameManager::Client()->IsSpectating()) buttons = {PopupButtonData::Back()};

    // Remembers what the popup was filled for, so that UpdatePopupData can tell a new state from a
    // mere change of price or button.
    popupState = state;
    activePopup->SetHeader(header);
    activePopup->SetDescription((reason.empty() ? "" : reason + "\n\n") + Localization::Get("technology.intro"));
    activePopup->SetCost(resourceWidget->Amount());
    activePopup->resourceWidget->SetWarnIfLow(state != State::Complete);
    activePopup->SetButtonData(std::move(buttons));
}

PopupButtonData TechItem::ResearchButton()
{
    using States = PopupButtonData::States;
    ClientBase& match = *GameManager::Client();
    const uint8_t player = GameManager::LocalPlayer()->Id;
    const bool hasTurn = match.GetGameState()->CurrentPlayer() == player;
    // A busy pump alone does not block: if the match takes the order even now, the button stays
    // live. Out of turn it is disabled but keeps its usual text.
    const bool isWaiting =
        hasTurn && match.ActionManager()->IsProcessing() && !match.TakesOrder(ResearchCommand(player, data->type()));
    return {isWaiting ? "tribepicker.waiting" : "techview.research", hasTurn && !isWaiting ? States::Selected : States::Disabled,
            UIButtonBase::ButtonAction([item = Ref(*this)](int id, const Pointer* pointer) {
                if (item) item->OnResearchTech(id, pointer);
            })};
}

void TechItem::UpdatePopupData()
{
    if (!activePopup || !GameManager::LocalPlayer()) return;
    // A new state changes header, reason and buttons, so everything is filled again; otherwise the
    // cost and the last button are enough.
    if (state != popupState) return FillPopup();
    activePopup->SetCost(resourceWidget->Amount());
    // A spectator's popup has one button, and the last would then be the way back, not research.
    if (state != State::Available || activePopup->Buttons().size() < 2) return;

    // FillPopup puts research last, so the back of both lists is the same button. The stored data
    // and the one on screen are changed together.
    const PopupButtonData& research = activePopup->buttonData().back() = ResearchButton();
    UITextButton& shown = *activePopup->Buttons().back();
    shown.SetKey(research.text);
    shown.object.name = Format("PopupButton_{0}", shown.text());
    activePopup->RefreshButtonState();
}

void TechItem::PopupHideCallback()
{
    heardForPopup.clear();
    // With this gone, UpdatePopupData returns at once until the next click opens a popup.
    activePopup = nullptr;
}

void TechItem::OnResearchTech(int, const Pointer*)
{
    const PlayerState* const player = GameManager::LocalPlayer();
    if (!player) return;
    auto command = std::make_shared<ResearchCommand>(player->Id, data->type());
    // Asked again at the click, since the match may have moved on after the button was drawn. A
    // refused order is neither sent nor counted.
    if (!GameManager::Client()->TakesOrder(*command)) return;
    GameManager::GetAnalyticsManager().SendEvent(Format("tech_research_{0}", data->cost),
                                                 {{"game_id", AnalyticsHelpers::CurrentGameId()}, {"technology", data->type()}});
    GameManager::Client()->GiveOrder(std::move(command));
}
