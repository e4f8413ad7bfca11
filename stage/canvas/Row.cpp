/*
 * Measures and places children in a line, one axis at a time: 0 is the width, 1 the height.
 * Measure adds up what RoomOf gives along the line and takes the largest across it. Place starts
 * from the present size of the box, which therefore has to be set before; it handles the axis
 * across the line itself and leaves the other to PlaceInLine.
 */
#include "stage/canvas/Row.h"

static float Before(const Edges& padding, int axis) { return axis ? padding.top : padding.left; }
static float Both(const Edges& padding, int axis) { return axis ? padding.top + padding.bottom : padding.left + padding.right; }
/// 0 at the left or upper edge, 1 at the other one.
static float ShareOf(Align align, int axis)
{
    const int place = static_cast<int>(align);
    // Counts through a grid of three by three: place 5 gives 5 % 3 = 2, so 1 across, and 5 / 3 =
    // 1, so 0.5 downwards.
    return static_cast<float>(axis ? place / 3 : place % 3) / 2;
}

void Lineup::SetPadding(Edges to)
{
    padding = to;
    Changed();
}

void Lineup::SetSpacing(float to)
{
    spacing = to;
    Changed();
}

/// A child that it does not size wants to stay as it is.
Room Lineup::RoomOf(const Box& child, int axis) const
{
    Room room;
    if (Sizes(axis))
        room = Layout::RoomOf(child.object, axis);
    else
        room.least = room.preferred = Layout::LengthOf(child, axis);
    // This holds for a child that is not sized, too: it gets a part of the spare room but keeps
    // its length.
    if (Stretches(axis)) room.share = std::max(room.share, 1.0f);
    return room;
}

Room Lineup::Measure(int axis) const
{
    Room all;
    const std::vector<Box*> members = Members();
    for (const Box* const child : members) {
        const Room room = RoomOf(*child, axis);
        if (axis == Direction())
            all = {all.least + room.least, all.preferred + room.preferred, all.share + room.share};
        else
            all = {std::max(all.least, room.least), std::max(all.preferred, room.preferred), std::max(all.share, room.share)};
    }
    float more = Both(padding, axis);
    // Three children have two gaps. For none, size() - 1 would wrap round to a huge number.
    if (axis == Direction() && !members.empty()) more += spacing * static_cast<float>(members.size() - 1);
    return {all.least + more, all.preferred + more, all.share};
}

void Lineup::Place(int axis)
{
    const Box* const own = object.Get<Box>();
    if (!own) return;
    const std::vector<Box*> members = Members();
    const float inner = Along(own->Local().Size(), axis) - Both(padding, axis);
    if (axis == Direction()) return PlaceInLine(axis, inner, members);
    for (Box* const child : members) {
        const Room room = RoomOf(*child, axis);
        float length = room.preferred;
        // With least 50 and preferred 80, an inner length of 100 gives 80 without a share and 100
        // with one; 30 gives 50, which sticks out. The std::max keeps the upper bound from falling
        // below the lower, as std::clamp requires.
        if (Sizes(axis)) length = std::clamp(inner, room.least, room.share > 0 ? std::max(inner, room.least) : room.preferred);
        Layout::Put(*child, axis, Before(padding, axis) + (inner - length) * ShareOf(align, axis), length);
    }
}

void Lineup::PlaceInLine(int axis, float inner, const std::vector<Box*>& members)
{
    std::vector<Room> rooms;
    Room all;
    for (const Box* const child : members) {
        rooms.push_back(RoomOf(*child, axis));
        all = {all.least + rooms.back().least, all.preferred + rooms.back().preferred, all.share + rooms.back().share};
    }
    // The gaps come off first, as they do not shrink. If 150 is left between a least sum of 100
    // and a preferred one of 200, give becomes 0.5.
    if (!members.empty()) inner -= spacing * static_cast<float>(members.size() - 1);
    // Where there is not enough room, all give way by the same part of what they can.
    const float give = all.preferred > all.least ? std::clamp((inner - all.least) / (all.preferred - all.least), 0.0f, 1.0f) : 1;
    const float spare = std::max(inner - all.preferred, 0.0f);
    const bool areStretched = all.share > 0;
    float place = Before(padding, axis);
    // With shares, the children take up the spare room; without, the line is aligned as a whole.
    if (!areStretched) place += (inner - Mix(all.least, all.preferred, give)) * ShareOf(align, axis);
    for (size_t i = 0; i < members.size(); ++i) {
        const float own = Mix(rooms[i].least, rooms[i].preferred, give);
        const float more = areStretched ? spare * rooms[i].share / all.share : 0;
        // Who is not sized stands in the middle of the room it gets.
        Layout::Put(*members[i], axis, Sizes(axis) ? place : place + more * ShareOf(align, axis), Sizes(axis) ? own + more : own);
        place += own + more + spacing;
    }
}
