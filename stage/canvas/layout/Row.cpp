/*
 * Lines children up along the main axis and aligns each by itself on the other. Measure adds the
 * wishes along the line and takes the largest across it; Place gathers them anew, compares them
 * with the room the box really has and hands each child its place through Layout::Put. Both take
 * the wishes from DesiredSizeOf, so they agree on children that are not sized here. The box's own
 * length along an axis must be settled before Place runs for it.
 */
#include "stage/canvas/layout/Row.h"

static float Before(const Edges& padding, int axis) { return axis ? padding.top : padding.left; }
static float Both(const Edges& padding, int axis) { return axis ? padding.top + padding.bottom : padding.left + padding.right; }
/// 0 at the left or upper edge, 1 at the other one.
static float ShareOf(Align align, int axis)
{
    const int place = static_cast<int>(align);
    return static_cast<float>(axis ? place / 3 : place % 3) / 2;
}

void LinearLayout::SetSpacing(float to)
{
    spacing = to;
    Changed();
}

/// A child that it does not size wants to stay as it is.
DesiredSize LinearLayout::DesiredSizeOf(const Box& child, int axis) const
{
    DesiredSize desired;
    if (Sizes(axis))
        desired = Layout::DesiredSizeOf(child.object, axis);
    else
        desired.min = desired.preferred = Layout::LengthOf(child, axis);
    // Stretching gives each child a share of at least 1, so a larger one from its Sizes still
    // counts for more.
    if (Stretches(axis)) desired.share = std::max(desired.share, 1.0f);
    return desired;
}

DesiredSize LinearLayout::Measure(int axis) const
{
    DesiredSize all;
    const std::vector<Box*> members = Members();
    for (const Box* const child : members) {
        const DesiredSize desired = DesiredSizeOf(*child, axis);
        if (axis == MainAxis())
            all = {all.min + desired.min, all.preferred + desired.preferred, all.share + desired.share};
        else
            all = {std::max(all.min, desired.min), std::max(all.preferred, desired.preferred),
                   std::max(all.share, desired.share)};
    }
    float more = Both(padding, axis);
    // Gaps lie only between children; without the check for none, the unsigned size would wrap
    // around at 0 - 1.
    if (axis == MainAxis() && !members.empty()) more += spacing * static_cast<float>(members.size() - 1);
    return {all.min + more, all.preferred + more, all.share};
}

void LinearLayout::Place(int axis)
{
    const Box* const own = object.Get<Box>();
    if (!own) return;
    const std::vector<Box*> members = Members();
    const float inner = Along(own->Local().Size(), axis) - Both(padding, axis);
    if (axis == MainAxis()) return PlaceInLine(axis, inner, members);
    for (Box* const child : members) {
        const DesiredSize desired = DesiredSizeOf(*child, axis);
        float length = desired.preferred;
        if (Sizes(axis))
            length = std::clamp(inner, desired.min, desired.share > 0 ? std::max(inner, desired.min) : desired.preferred);
        Layout::Put(*child, axis, Before(padding, axis) + (inner - length) * ShareOf(align, axis), length);
    }
}

void LinearLayout::PlaceInLine(int axis, float inner, const std::vector<Box*>& members)
{
    std::vector<DesiredSize> wishes;
    DesiredSize all;
    for (const Box* const child : members) {
        wishes.push_back(DesiredSizeOf(*child, axis));
        all = {all.min + wishes.back().min, all.preferred + wishes.back().preferred, all.share + wishes.back().share};
    }
    // From here on inner is the room for the children alone, without the gaps.
    if (!members.empty()) inner -= spacing * static_cast<float>(members.size() - 1);
    // Where there is not enough room, all give way by the same part of what they can.
    const float give = all.preferred > all.min ? std::clamp((inner - all.min) / (all.preferred - all.min), 0.0f, 1.0f) : 1;
    // Two children of min 50 and preferred 100 in a room of 160 have give = (160 - 100) / (200 -
    // 100) = 0.6, so each gets 80 and nothing is spare.
    const float spare = std::max(inner - all.preferred, 0.0f);
    const bool areStretched = all.share > 0;
    float place = Before(padding, axis);
    // Without shares the whole line moves as one block by the alignment; with shares the spare
    // room goes to the children, so the line starts at the edge.
    if (!areStretched) place += (inner - Mix(all.min, all.preferred, give)) * ShareOf(align, axis);
    for (size_t i = 0; i < members.size(); ++i) {
        const float own = Mix(wishes[i].min, wishes[i].preferred, give);
        // A spare length of 100 with shares of 1 and 3 is split into 25 and 75.
        const float more = areStretched ? spare * wishes[i].share / all.share : 0;
        // Who is not sized stands in the middle of the room it gets.
        Layout::Put(*members[i], axis, Sizes(axis) ? place : place + more * ShareOf(align, axis), Sizes(axis) ? own + more : own);
        place += own + more + spacing;
    }
}
