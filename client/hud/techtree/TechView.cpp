/*
 * Grows the local player's technologies into a tree of discs and fits it to the window.
 * UpdateTechView calls Build when the tree is dirty or another player's; Build takes discs from a
 * pool, and CreateNode walks the rules depth first, placing each child at an angle from its
 * parent. The rectangle around the discs, gathered on the way, then decides the scale, the
 * scrolled area and the opening place. Events refresh the states, and rebuild only where that is
 * due. currTechIdx divides the pool into discs in use and spare ones.
 */
#include "client/hud/techtree/TechView.h"

#include "client/core/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/events/ResourceEvents.h"
#include "client/core/events/TechEvents.h"
#include "client/hud/resources/ResourceBar.h"
#include "client/mapview/CameraController.h"
#include "client/platform/analytics/AnalyticsHelpers.h"
#include "client/ui/kit/PadWiring.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/Localization.h"
#include "logic/data/GameConstants.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"
#include "stage/canvas/text/Label.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr float BRANCH_ANGLE = 72; // between two children
constexpr float TREE_TURN = 305;   // of the whole tree

/// Null between two matches.
const TribeData* TribeOfLocalPlayer()
{
    const PlayerState* const player = GameManager::LocalPlayer();
    return player ? GameManager::GetGameState()->GetGameLogicData().TryGetData(player->tribe) : nullptr;
}

} // namespace

TechView* TechView::Current()
{
    return UIManager::Exists() ? dynamic_cast<TechView*>(UIManager::Instance->GetScreen(Screens::TechTree)) : nullptr;
}

Vec2 TechView::GetPosFromAngle(float angle, float distance)
{
    // With y upwards, a sum of 0 points straight down and one of 90 to the right. For angle 0 and
    // distance 140 the sum is 305, which gives about (-115, -80): down to the left.
    const float radians = (angle + TREE_TURN) * std::numbers::pi_v<float> / 180;
    return Vec2{std::sin(radians), -std::cos(radians)} * distance;
}

std::vector<TechItem*> TechView::Items() const
{
    std::vector<TechItem*> used;
    // During a build this covers the discs made so far, which is how CreateNode can ask FindItem
    // whether a technology already has one.
    for (size_t i = 0; i < currTechIdx; ++i) used.push_back(items[i].Get());
    return used;
}

TechItem* TechView::FindItem(TechData::Type type) const
{
    for (TechItem* const item : Items())
        if (item->GetTechData()->type() == type) return item;
    return nullptr;
}

// ---- Growing it

void TechView::UpdateTechView()
{
    // Without a tribe nothing is built and isDirty keeps its value, so a build asked for between
    // matches is made up for later.
    if (TribeOfLocalPlayer() && (isDirty || IsOfAnotherPlayer())) Build();
    UpdateInfoText();
}

bool TechView::IsOfAnotherPlayer() const
{
    const TribeData* const tribe = TribeOfLocalPlayer();
    return tribe && (tribe != lastTribe || GameManager::LocalPlayer()->Id != lastPlayer);
}

void TechView::Build()
{
    // Has to come before lastPlayer and lastTribe are set, since IsOfAnotherPlayer compares with
    // them.
    if (IsOfAnotherPlayer()) SetCurrentSelectable(nullptr);
    isDirty = false;
    currTechIdx = 0;
    treeRect = {};
    lastPlayer = GameManager::LocalPlayer()->Id;
    lastTribe = TribeOfLocalPlayer();
    // Spare discs are detached too, so that nothing of the former tree hangs on one that is used
    // again.
    for (const Ref<TechItem>& item : items) item->Detach();

    const GameLogicData& rules = GameManager::GetGameState()->GetGameLogicData();
    const TechData& basic = *rules.GetOverride(&rules.GetTechData(TechData::Type::Basic), lastTribe);
    TechItem& root = CreateTechItem(basic, nullptr, 0);
    root.button->button()->neighbours = {.way = Way::Nowhere};
    CreateNode(basic, root, 0);
    // Discs left over from a larger tree are only switched off; GetTechItem wakes them when a
    // later tree needs them.
    for (size_t i = currTechIdx; i < items.size(); ++i) items[i]->object.SetActive(false);

    UIUtils::SetExplicitNavigation(nodeContainer->object, true, 2);
    omnicursorDefaultAffix = root.rectTransform();
    // items[0] is the root and items[1] its first child. A tree of the root alone has no default.
    SetDefaultSelectable(currTechIdx > 1 ? items[1]->button->button() : nullptr);
    UpdateTreeSize();
}

void TechView::CreateNode(const TechData& data, TechItem& parentItem, float angle)
{
    const GameLogicData& rules = GameManager::GetGameState()->GetGameLogicData();
    // Centres the fan on the angle handed down: three children around 10 start at 10 + 2 * 72 / 2
    // = 82 and go on to 10 and -62, while a single one keeps the angle. An entry that is skipped
    // below counts for the width but uses up no angle.
    angle += static_cast<float>(std::ssize(data.techUnlocks) - 1) * BRANCH_ANGLE / 2;
    for (const TechData* const common : data.techUnlocks) {
        if (!common || !rules.TryGetData(common->type())) continue;
        const TechData& own = *rules.GetOverride(common, lastTribe);
        if (FindItem(own.type())) continue; // rules in which two ways lead to it, or round in a circle
        TechItem& item = CreateTechItem(own, &parentItem, angle);
        if (!own.techUnlocks.empty()) CreateNode(own, item, angle);
        angle -= BRANCH_ANGLE;
    }
    // Raised by each call, the deeper branches first, so a listener may see a tree that is still
    // growing and not yet fitted to the window.
    OnItemsRefreshed.Raise(*this);
}

TechItem& TechView::CreateTechItem(const TechData& data, TechItem* parentItem, float angle)
{
    TechItem& item = GetTechItem();
    // The place comes first, because AddChildItem and Bounds below both depend on it.
    item.rectTransform().SetPosition(parentItem ? parentItem->rectTransform().position + GetPosFromAngle(angle, NODE_SPACE)
                                                : Vec2());
    item.SetData(data);
    if (parentItem) parentItem->AddChildItem(item);
    treeRect = treeRect.Joined(item.Bounds());
    item.SetupComplete();
    item.RefreshState();
    // Counted last, so that Items does not list a disc before it has its data, which FindItem
    // reads.
    ++currTechIdx;
    return item;
}

TechItem& TechView::GetTechItem()
{
    // The pool grows only when all its discs are in use. It holds Refs, so a reference to a disc,
    // such as a parent's in CreateNode, outlasts a move of the vector's contents.
    if (currTechIdx == items.size()) {
        TechItem& made = *nodeTemplate->Make(nodeContainer->object).Get<TechItem>();
        made.lineContainer = lineContainer;
        made.closeTechTreeCallback = [this] { OnBack(); };
        items.emplace_back(made);
    }
    items[currTechIdx]->object.SetActive(true);
    return *items[currTechIdx];
}

/// In a narrow window the stars reach into the corner, and the way back lies below them.
void TechView::PlaceBackButton()
{
    constexpr float NARROW = 640;
    const bool isNarrow = object.Get<Box>()->Local().width < NARROW;
    corner->SetEdges({}, {0, isNarrow ? -ResourceBar::COVERED_HEIGHT : 0});
}

/// What the resources leave of the view.
Rect TechView::FreeView() const
{
    Rect view = scroller->object.Get<Box>()->Local();
    view.height -= ResourceBar::COVERED_HEIGHT;
    return view;
}

/// Where its middle lies when it opens: as high as possible, since the advice covers a lower corner. Where it is too large, its head
/// lies in the middle of the view.
Vec2 TechView::OpeningPlace() const
{
    constexpr float MARGIN = 8;
    const Rect view = FreeView();
    // The head stands at the origin of treeRect, so the rectangle's centre is also the way from
    // the head to the tree's middle. Added to the centre of the view, it brings the head there.
    const Vec2 size = treeRect.Size() * treeScale, fromHead = treeRect.Center() * treeScale;
    const bool isTooWide = size.x > view.width, isTooHigh = size.y + 2 * MARGIN > view.height;
    // A tree 500 high fits a free view 600 high, as 500 + 16 is less. If that view ends at y =
    // 300, the middle comes to 300 - 8 - 250 = 42, which leaves 8 above the tree.
    return {view.Center().x + (isTooWide ? fromHead.x : 0),
            isTooHigh ? view.Center().y + fromHead.y : view.UpperRight().y - MARGIN - size.y / 2};
}

/// In the view.
Rect TechView::PlaceOf(const Object& part) const
{
    const Rect world = part.Get<Box>()->World();
    return Rect::Between(scroller->object.ToLocal(world.LowerLeft()), scroller->object.ToLocal(world.UpperRight()));
}

/// No disc lies beyond an edge, below the advice or below the way back when it opens.
bool TechView::ShowsAll() const
{
    const Rect view = FreeView(), advice = PlaceOf(*infoText->object.Parent()), wayBack = PlaceOf(backButton->object);
    // Tests each disc as its enclosing square, where it would lie on opening at the current
    // treeScale, however far the tree has been scrolled.
    const Vec2 middle = OpeningPlace(), radius = Vec2{NODE_DIAMETER, NODE_DIAMETER} / 2 * treeScale;
    return std::ranges::all_of(Items(), [&](const TechItem* item) {
        const Vec2 place = middle + (item->rectTransform().position - treeRect.Center()) * treeScale;
        const Rect disc = Rect::Between(place - radius, place + radius);
        return view.Contains(disc.LowerLeft()) && view.Contains(disc.UpperRight()) && !disc.Touches(advice) &&
               !disc.Touches(wayBack);
    });
}

/// So small that all of it is seen at once, as far as its discs remain easy to read and to hit.
void TechView::FitTree()
{
    constexpr float STEP = 0.04f;
    constexpr int MOST_STEPS = 8;
    treeScale = 1;
    // Tries 1, 0.96, 0.92 and so on, each worked out from the step so that rounding does not add
    // up. The eighth step, 0.68, is kept even if the tree still does not fit. ShowsAll reads
    // treeScale, so the member itself has to change.
    for (int step = 1; step <= MOST_STEPS && !ShowsAll(); ++step) treeScale = 1 - STEP * static_cast<float>(step);
    for (TechItem* const item : Items()) item->SetTreeScale(treeScale);
}

/// In a window that is larger than the tree, the head can still lie in the middle of what the resources leave free.
void TechView::UpdateTreeSize()
{
    FitTree();
    const Vec2 middle = treeRect.Center() * treeScale, wanted = treeRect.Size() * treeScale + scrollMargin;
    // With a view 800 wide and the tree's middle 70 beside the head, at least 800 + 140 = 940 is
    // needed: from the head to the nearer edge remain 470 - 70 = 400, half the view. For the
    // height, half of what the resources cover is added, since the middle of the free part lies
    // that much lower.
    const Vec2 least = scroller->object.Get<Box>()->Local().Size() +
                       Vec2{std::abs(middle.x), std::abs(middle.y) + ResourceBar::COVERED_HEIGHT / 2} * 2;
    techTreeContainer->SetSize({std::max(wanted.x, least.x), std::max(wanted.y, least.y)});
    for (Box* const layer : {lineContainer.Get(), nodeContainer.Get()}) {
        layer->object.SetScale(treeScale);
        // Puts the tree's middle, not its head, at the middle of the container. Lines and discs
        // move alike, or they would come apart.
        layer->SetPosition(middle * -1);
    }
}

/// An edge that cuts off less than half a disc hides nothing.
void TechView::ShowWhereItGoesOn() const
{
    const Rect view = FreeView();
    // Reaches from the tree's middle to the centres of the outermost discs: for a tree 680 wide at
    // scale 1, (680 - 120) / 2 = 280.
    const Vec2 toOutermostDiscs = (treeRect.Size() - Vec2{NODE_DIAMETER, NODE_DIAMETER}) / 2 * treeScale;
    const Vec2 least = techTreeContainer->position - toOutermostDiscs, most = techTreeContainer->position + toOutermostDiscs;
    // GiveWay moves the arrow, and && keeps it from running where the tree does not go on. Its
    // second argument is the direction of the edge: upwards at the sides, sideways below and
    // above.
    moreLeft->SetActive(least.x < view.LowerLeft().x && GiveWay(*moreLeft, {0, 1}));
    moreRight->SetActive(most.x > view.UpperRight().x && GiveWay(*moreRight, {0, 1}));
    moreBelow->SetActive(least.y < view.LowerLeft().y && GiveWay(*moreBelow, {1, 0}));
    moreAbove->SetActive(most.y > view.UpperRight().y && GiveWay(*moreAbove, {1, 0}));
}

/// An arrow keeps off the discs, whose names it would cover: it stands as near to the middle of its edge as they let it. False when
/// there is no room; then they show by themselves that the tree goes on.
bool TechView::GiveWay(const Object& arrow, Vec2 edge) const
{
    constexpr float ARROW_RADIUS = 18;
    Box& box = *arrow.Get<Box>();
    const float reach = NODE_DIAMETER / 2 * treeScale + ARROW_RADIUS;
    // The arrow's place without its present shift along the edge. Earlier moves thus do not add
    // up, and a step counted from here can be set as the position at the end.
    const Vec2 middle = PlaceOf(arrow).Center() - Vec2{box.position.x * edge.x, box.position.y * edge.y};
    const Rect view = FreeView(), advice = PlaceOf(*infoText->object.Parent()), wayBack = PlaceOf(backButton->object);
    const auto toDisc = [&](const Ref<TechItem>& item) {
        return techTreeContainer->position + (item->rectTransform().position - treeRect.Center()) * treeScale - middle;
    };
    const std::span discs(items.data(), currTechIdx);
    float nearest = INFINITY;
    const auto offer = [&](float step) {
        constexpr float ROUNDING = 0.01f;
        const Vec2 place = middle + edge * step, radius{ARROW_RADIUS, ARROW_RADIUS};
        const Rect room = Rect::Between(place - radius, place + radius);
        if (std::abs(step) >= std::abs(nearest) || !view.Contains(place) || room.Touches(advice) || room.Touches(wayBack)) return;
        // A place offered because of a disc lies exactly `reach` away from it; the small allowance
        // keeps rounding from calling it covered by that same disc.
        const bool isCovered = std::ranges::any_of(
            discs, [&](const Ref<TechItem>& item) { return (toDisc(item) - edge * step).Length() < reach - ROUNDING; });
        if (!isCovered) nearest = step;
    };
    // As far as discs are concerned, the nearest free place is either the middle or one where the
    // arrow just touches a disc, so no others are tried.
    offer(0);
    for (const Ref<TechItem>& item : discs) {
        const Vec2 way = toDisc(item);
        const float along = way.x * edge.x + way.y * edge.y, aside = way.x * edge.y + way.y * edge.x;
        if (std::abs(aside) >= reach) continue;
        // At scale 1 reach is 60 + 18 = 78. A disc 30 aside and 10 along the edge gives half =
        // sqrt(6084 - 900) = 72, so -62 and 82 are offered, and -62 wins if both are free.
        const float half = std::sqrt(reach * reach - aside * aside);
        offer(along - half);
        offer(along + half);
    }
    if (nearest == INFINITY) return false;
    box.SetPosition({edge.x != 0 ? nearest : box.position.x, edge.y != 0 ? nearest : box.position.y});
    return true;
}

// ---- Keeping it true

void TechView::RefreshTechItems()
{
    for (TechItem* const item : Items()) item->RefreshState();
    OnItemsRefreshed.Raise(*this);
}

void TechView::ForceBlockTechnologies(const std::vector<TechData::Type>& exceptionsList)
{
    // The excepted discs are not refreshed but keep the state they had. Any RefreshTechItems, such
    // as after a change of resources, lifts the block.
    for (TechItem* const item : Items())
        if (std::ranges::count(exceptionsList, item->GetTechData()->type()) == 0) item->RefreshState(true);
}

void TechView::UpdateInfoText()
{
    const PlayerState* const player = GameManager::LocalPlayer();
    std::string text = Localization::Get("techview.info");
    if (player && PlayerExtensions::HasAbility(*player, PlayerAbility::Type::Literacy, *GameManager::GetGameState()))
        text += '\n' + Localization::Get("techview.info.literacy", GameConstants::GetLiteracyCostReductionAsString());
    infoText->SetText(std::move(text));
}

void TechView::OnEnabled()
{
    // lastPlayer is the one whose tree is shown, so changes for others are ignored. States are
    // enough here; the tree keeps its shape.
    heard.push_back(ResourceEvents::OnResourceChanged.Add(*this, [this](uint8_t playerId) {
        if (playerId == lastPlayer) RefreshTechItems();
    }));
    heard.push_back(TechEvents::OnRefreshAllTech.Add(*this, [this] { OnRefreshAllTech(); }));
    heard.push_back(TechEvents::OnTechCompleted.Add(*this, [this](const TechData&) { OnRefreshAllTech(); }));
    heard.push_back(GameEvents::OnFinishedProcessing.Add(*this, [this] { OnRefreshAllTech(); })); // a city changes all prices
    heard.push_back(GameEvents::OnTurnEnded.Add(*this, [this] { OnTurnEnded(); }));
    // Events are heard only while this is enabled, so the states catch up with what was missed.
    RefreshTechItems();
}

void TechView::OnRefreshAllTech()
{
    // A rebuild happens only if it is due, while the states are refreshed in either case.
    UpdateTechView();
    RefreshTechItems();
}

void TechView::OnTurnEnded()
{
    // Forces a rebuild even if the same player goes on.
    SetDirty();
    UpdateTechView();
}

/// However the device changed hands, nobody sees the tree of the one before.
void TechView::LateUpdate()
{
    if (IsOfAnotherPlayer()) UpdateTechView();
    // Repeated here because scrolling moves the discs beneath the arrows.
    ShowWhereItGoesOn();
}

// ---- Opening and closing

void TechView::Show(bool instant)
{
    UIManager::Instance->BlockHints();
    SetCurrentSelectable(nullptr);
    UIScreenBase::Show(instant);
    // The tree has to be current before OnScreenUpdated, which takes scale and opening place from
    // its rectangle. Clearing the velocity then keeps an earlier swing from carrying it off.
    UpdateTechView();
    OnScreenUpdated();
    scroller->velocity = {};
    if (CameraController* const camera = CameraController::Instance()) camera->SetTechBoundsState();
    GameManager::GetAnalyticsManager().SendEvent("tech_tree_view", {{"game_id", AnalyticsHelpers::CurrentGameId()}});
}

void TechView::OnScreenUpdated()
{
    // The order counts: the scale depends on where the way back lies, and the opening place on the
    // scale.
    PlaceBackButton();
    UpdateTreeSize();
    techTreeContainer->SetPosition(OpeningPlace());
}

void TechView::Hide(bool instant)
{
    // Asked before the base class hides the screen. If it is not open, popup and camera are left
    // as they are.
    if (Showing()) {
        PopupManager::HideCurrentPopup();
        if (CameraController* const camera = CameraController::Instance()) camera->SetWorldCameraBounds();
    }
    UIScreenBase::Hide(instant);
    UIManager::Instance->UnblockHints();
}

void TechView::OnBack()
{
    // The discs lead here too, through closeTechTreeCallback; once the screen is closed, a further
    // call does nothing.
    if (!Showing()) return;
    PopupManager::HideCurrentPopup();
    UIScreenBase::OnBack();
}
