/*
 * Takes icons from their pools, puts them on the canvas and keeps account of the gains among them.
 * A gain is shown at once or split into single icons that wait in delayedElements until Update
 * lets them go; ShowScore then moves them to showingScores, and HideScore strikes them out on
 * arrival. Numbers for health are not tracked: they go back to the pool by themselves. The static
 * methods work through the one instance that Init sets, and do nothing without it.
 */
#include "client/mapview/icons/WorldIconContainer.h"

#include "client/assets/effects/WholePoints.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/icons/UIWorldDamage.h"
#include "client/mapview/icons/UIWorldScoreBase.h"
#include "client/mapview/icons/WorldHealth.h"
#include "logic/model/players/PlayerState.h"
#include "stage/core/Frame.h"

void WorldIconContainer::Init()
{
    // Init may be called more than once; a second subscription would show a gain twice.
    if (Initialized) return;
    Kind::Init();
    instance = this;
    ResourceEvents::OnAddResourceToUI.Add(*this, &WorldIconContainer::OnAddResourceToUI);
}

template<class T> T* WorldIconContainer::Take(std::string_view pool)
{
    T* const icon = instance ? ObjectPool::GetPooledObject<T>(pool) : nullptr;
    // Parented before the caller gives it a place, because places are units of this canvas.
    if (icon) icon->object.SetParent(&instance->object);
    return icon;
}

// ---- Blows

WorldHealth* WorldIconContainer::GetWorldHealth(WorldCoordinates coordinate, std::string_view pool)
{
    WorldHealth* const number = Take<WorldHealth>(pool);
    if (number) number->SetCoordinates(coordinate);
    return number;
}

static void ShowHealth(WorldHealth* number, int32_t tenths)
{
    // Take gives null without a container or a pooled icon, so a blow then simply shows no number.
    if (!number) return;
    number->SetHealthValue(WholePoints(tenths));
    number->Show();
}

void WorldIconContainer::SpawnWorldDamage(WorldCoordinates coordinate, int32_t damage)
{
    ShowHealth(GetWorldHealth(coordinate, "WorldDamage"), damage);
}

void WorldIconContainer::SpawnWorldHeal(WorldCoordinates coordinate, int32_t healAmount)
{
    ShowHealth(GetWorldHealth(coordinate, "WorldHeal"), healAmount);
}

void WorldIconContainer::SpawnWorldEdgeDamage(WorldCoordinates coordinates)
{
    UIWorldDamage* const sign = Take<UIWorldDamage>("WorldEdgeDamage");
    if (!sign) return;
    sign->SetCoordinates(coordinates);
    sign->Show();
}

// ---- Something to try out

UIWorldIconBase* WorldIconContainer::GetTestIcon() { return Take<UIWorldIconBase>("WorldTestIcon"); }

UIWorldIconBase* WorldIconContainer::GetTestIcon(WorldCoordinates coordinates)
{
    UIWorldIconBase* const icon = GetTestIcon();
    if (icon) icon->SetCoordinates(coordinates);
    return icon;
}

UIWorldIconBase* WorldIconContainer::GetTestIcon(Vec2 position)
{
    UIWorldIconBase* const icon = GetTestIcon();
    if (icon) icon->SetPosition(position);
    return icon;
}

// ---- Gains

UIWorldScoreBase* WorldIconContainer::GetScoreElement(ScoreElementTypes type)
{
    static constexpr std::string_view POOLS[] = {"", "WorldScore", "WorldIcon", "WorldValuedIcon"};
    return size_t(type) < std::size(POOLS) ? Take<UIWorldScoreBase>(POOLS[size_t(type)]) : nullptr;
}

void WorldIconContainer::OnAddResourceToUI(const ResourceEventData& data)
{
    const bool areStars = data.resourceType == WalletType::Currency;
    // Only stars and people in larger amounts are split up; other gains travel as one icon with
    // the whole amount.
    if (data.amount <= 1 || !(areStars || data.resourceType == WalletType::Population)) {
        UIWorldScoreBase* const element = GetScoreElement(data.scoreElementType);
        if (!element) return;
        element->SetData(data);
        return ShowScore(*element);
    }
    for (int i = 0; float(i) < data.amount; ++i) {
        UIWorldScoreBase* const element = GetScoreElement(data.scoreElementType);
        if (!element) return;
        ResourceEventData one = data.Clone();
        one.amount = 1;
        // The callback stays with the last icon alone: of 3 stars, those with i = 0 and 1 lose it
        // and i = 2 keeps it, so it does not run for one part after another.
        if (float(i) < data.amount - 1) one.result.onComplete = nullptr;
        element->SetData(one);
        ShowDelayedScore(*element, GetDelayAndUpdate(areStars ? 0.04f : 0.06f));
    }
}

float WorldIconContainer::GetDelayAndUpdate(float delay)
{
    // The time is shared by all grants. If nothing is queued at 10.00, three stars leave at 10.04,
    // 10.08 and 10.12, and one more granted in that same frame leaves at 10.16.
    nextFreeResourceAnimationTime = std::max(Frame::Time(), nextFreeResourceAnimationTime) + double(delay);
    return float(nextFreeResourceAnimationTime - Frame::Time());
}

void WorldIconContainer::ShowDelayedScore(UIWorldScoreBase& element, float delay)
{
    // Marked as taken although it is not shown yet, as the loop that splits a grant asks the same
    // pool again right away.
    element.IsUsed = true;
    delayedElements.push_back({element, Frame::Time() + double(delay)});
}

void WorldIconContainer::Update()
{
    // Looking at the front is enough: leaving times only grow, so the list stays in order. Several
    // may leave in one frame if it was a long one.
    while (!delayedElements.empty() && delayedElements.front().time <= Frame::Time() + double(Frame::SAME)) {
        // A copy, because the erase below destroys the entry.
        const Ref<UIWorldScoreBase> element = delayedElements.front().element;
        delayedElements.erase(delayedElements.begin());
        if (element) ShowScore(*element);
    }
}

void WorldIconContainer::ShowScore(UIWorldScoreBase& element)
{
    constexpr float LINE = 34;
    // Has to happen before Show, which reads Rise for the first frame, and before the element
    // joins the list, or it would count itself. The third number on a tile starts 68 higher.
    if (element.ResourceType() == WalletType::Score && element.Data())
        for (const Ref<UIWorldScoreBase>& other : showingScores)
            if (other && other->ResourceType() == WalletType::Score && other->Data() &&
                other->Data()->from.worldCoordinate == element.Data()->from.worldCoordinate)
                element.Rise += LINE; // a captured city brings several numbers at once
    showingScores.emplace_back(element);
    element.Show();
}

void WorldIconContainer::HideScore(UIWorldScoreBase& element)
{
    if (!element.IsGone()) element.ReturnToPool();
    if (!instance) return;
    // Also sweeps out references whose icons no longer exist.
    std::erase_if(instance->showingScores, [&](const Ref<UIWorldScoreBase>& one) { return !one || one.Get() == &element; });
    const PlayerState* const local = Seam<IMatchView>::Get().LocalPlayer();
    // Only when none fly or wait, so that the refresh does not run ahead of gains still on their
    // way.
    if (local && !HasActiveScoreAnimation()) ResourceEvents::OnRefreshWallets.Raise(local->Id);
}

bool WorldIconContainer::HasActiveScoreAnimation()
{
    return instance && !(instance->delayedElements.empty() && instance->showingScores.empty());
}

void WorldIconContainer::CancelDelays()
{
    if (!instance) return;
    // The list is emptied before the first icon goes back, so what is called from there no longer
    // finds the old entries.
    for (const DelayedElement& delayed : std::exchange(instance->delayedElements, {}))
        if (delayed.element) delayed.element->ReturnToPool();
}

void WorldIconContainer::Clear()
{
    if (!instance) return;
    instance->delayedElements.clear();
    instance->showingScores.clear();
    // The next grant counts from the current time again, not from the end of the queue just
    // dropped.
    instance->nextFreeResourceAnimationTime = 0;
    // Takes the health numbers along, since they are UIWorldIconBase too.
    ObjectPool::ReturnAll<UIWorldIconBase>();
}
