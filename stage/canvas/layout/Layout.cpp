/*
 * Collects the roots of arranged trees that need a new layout and works through them when
 * Stage::OnLayout fires. Mark fills the list, Run empties it, and LayOut walks each tree twice,
 * widths before heights. On the way down the arrangers place boxes with Put, and ask DesiredSizeOf
 * for wishes, which come up from the content below. The root in work and the sizes measured so far
 * are shared by the whole file and belong to one pass.
 */
#include "stage/canvas/layout/Layout.h"

#include "stage/canvas/layout/Sizes.h"
#include "stage/core/Stage.h"

#include <unordered_map>

static std::vector<Ref<Object>> stale;
static const Object* current = nullptr;                         // what is being laid out
static std::unordered_map<const Object*, DesiredSize> measured; // along the axis that is being laid out

// ---- Those who arrange

void Arranger::OnEnabled() { Layout::Mark(object); }
void Arranger::OnDisabled() { Layout::Mark(object); }
void Arranger::Changed() const { Layout::Mark(object); }

std::vector<Box*> Arranger::Members() const
{
    std::vector<Box*> members;
    for (const Object* const child : object.Children()) {
        if (!child->IsActive()) continue;
        Box* const box = child->Get<Box>();
        const Sizes* const sizes = child->Get<Sizes>();
        if (box && !(sizes && sizes->isIgnored)) members.push_back(box);
    }
    return members;
}

// ---- Measuring

DesiredSize Layout::DesiredSizeOf(const Object& object, int axis)
{
    if (const auto known = measured.find(&object); known != measured.end()) return known->second;
    DesiredSize desired;
    for (const Measurable* const content : object.GetAll<Measurable>()) {
        const Component* const component = dynamic_cast<const Component*>(content);
        if (component && !component->IsEnabled()) continue;
        const DesiredSize wanted = content->Measure(axis);
        // Several contents on one object do not add up; the largest wish counts for each value.
        desired = {std::max(desired.min, wanted.min), std::max(desired.preferred, wanted.preferred),
                   std::max(desired.share, wanted.share)};
    }
    if (const Sizes* const sizes = object.Get<Sizes>()) {
        const auto take = [axis](float& value, const Vec2& own) {
            if (Along(own, axis) >= 0) value = Along(own, axis);
        };
        take(desired.min, sizes->min);
        take(desired.preferred, sizes->preferred);
        take(desired.share, sizes->share);
    }
    // Keeps preferred from falling below min, which the arrangers count on: a min of 120 from
    // Sizes lifts a text that prefers 80 to 120.
    desired.preferred = std::max(desired.preferred, desired.min);
    // Remembered only during a pass, since LayOut is what clears the sizes; outside of one they
    // would outlive the next change.
    if (current) measured.emplace(&object, desired);
    return desired;
}

float Layout::LengthOf(const Box& box, int axis)
{
    // A parent is placed before its children, so a child that sizes itself has not had its turn
    // yet and would still show its old length.
    for (Arranger* const arranger : box.object.GetAll<Arranger>())
        if (arranger->IsEnabled() && arranger->SizesItself()) arranger->Place(axis);
    return Along(box.Local().Size(), axis);
}

void Layout::Put(Box& box, int axis, float distance, float length)
{
    const float edge = axis ? 1 : 0, pivot = Along(box.pivot, axis);
    if (Along(box.anchorMin, axis) != edge || Along(box.anchorMax, axis) != edge) {
        Vec2 min = box.anchorMin, max = box.anchorMax;
        Along(min, axis) = Along(max, axis) = edge;
        box.SetAnchors(min, max);
    }
    Vec2 position = box.position, size = box.size;
    Along(size, axis) = length;
    // Positions count upwards, so distances from the upper edge turn negative, and the pivot is
    // measured from the lower one. A distance of 10, a length of 40 and a pivot of 0.25 give 20
    // across but -10 - 30 = -40 down.
    Along(position, axis) = axis ? -distance - length * (1 - pivot) : distance + length * pivot;
    box.SetSize(size);
    box.SetPosition(position);
}

// ---- Once a frame

static bool IsArranged(const Object& object)
{
    for (const Arranger* const arranger : object.GetAll<Arranger>())
        if (arranger->IsEnabled()) return true;
    return false;
}

void Layout::Mark(const Object& object)
{
    const Object* root = IsArranged(object) ? &object : nullptr;
    // Climbs as long as each parent is arranged, because a new size below can shift everything up
    // to there. The first parent without an enabled arranger ends the search.
    for (const Object* at = object.Parent(); at && IsArranged(*at); at = at->Parent()) root = at;
    // Marks that reach the root in work are dropped, or a pass could queue itself again by the
    // boxes it changes.
    if (!root || root == current) return;
    [[maybe_unused]] static const bool isHeard = [] {
        Stage::OnLayout.Add(&Layout::Run);
        return true;
    }();
    const auto isThere = [root](const Ref<Object>& marked) { return marked == root; };
    if (std::none_of(stale.begin(), stale.end(), isThere)) stale.emplace_back(const_cast<Object*>(root));
}

static void PlaceBelow(Object& object, int axis)
{
    const std::vector<Arranger*> arrangers = object.GetAll<Arranger>();
    // Those that size the object go first, as the others divide up the size it then has.
    for (const bool sizesItself : {true, false})
        for (Arranger* const arranger : arrangers)
            if (arranger->IsEnabled() && arranger->SizesItself() == sizesItself) arranger->Place(axis);
    for (Object* const child : object.Children())
        if (child->IsActive()) PlaceBelow(*child, axis);
}

void Layout::LayOut(Object& root)
{
    const Object* const before = std::exchange(current, &root);
    // Put aside and given back at the end, so that a call of Now within a pass leaves the outer
    // one its root and sizes.
    auto known = std::exchange(measured, {});
    const Token end([&] {
        current = before;
        measured = std::move(known);
    });
    for (const int axis : {0, 1}) {
        measured.clear();
        PlaceBelow(root, axis);
    }
}

void Layout::Now(Box& box) { LayOut(box.object); }

void Layout::Run()
{
    constexpr int ROUNDS = 8; // sizes may hang on each other
    // The list is emptied before its roots are laid out, so marks made meanwhile wait for the next
    // round. What is still marked after the last round is dropped, which keeps trees that mark
    // each other from holding up the frame.
    for (int round = 0; round < ROUNDS && !stale.empty(); ++round)
        for (const Ref<Object>& marked : std::exchange(stale, {}))
            if (marked && marked->IsActiveInTree()) LayOut(*marked);
    stale.clear();
}
