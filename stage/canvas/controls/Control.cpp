/*
 * Decides whether a control can be used and where the focus goes from it. Enabled controls stand
 * in one shared list, which OnEnabled and OnDisabled keep up to date. Next takes the named
 * neighbour or asks Nearest, which runs through that list, skips what is unusable or outside the
 * scope, and weighs the rest by distance. CanBeReached has the last word on a candidate that would
 * win.
 */
#include "stage/canvas/controls/Control.h"

#include "stage/canvas/Graphic.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/canvas/controls/FocusScope.h"
#include "stage/canvas/controls/Scroller.h"

static std::vector<Control*> controls;

/// Whether the first is drawn over the second, and is no part of it.
static bool LiesInFront(const Object& front, const Object& back)
{
    const Canvas *const above = front.Above<Canvas>(), *const below = back.Above<Canvas>();
    if (above != below) {
        const std::vector<Canvas*>& all = Canvas::All();
        return std::find(all.begin(), all.end(), above) > std::find(all.begin(), all.end(), below);
    }
    // Climbs from both until they stand under the same parent, where the higher place is in front.
    // If the climbs meet in one object, one lies within the other, and the answer is no.
    for (const Object* a = &front; a; a = a->Parent())
        for (const Object* b = &back; b; b = b->Parent())
            if (a->Parent() == b->Parent()) return a != b && a->Place() > b->Place();
    return false;
}

/// The focus moves the lists that it is in, and in a popup also those beside it.
static bool Moves(const Object& from, const Object& list)
{
    const FocusScope* const scope = from.Above<FocusScope>();
    return list.Get<Scroller>() && (from.IsBelow(list) || (scope && list.IsBelow(scope->object)));
}

/// Keys reach what can be seen, and what a list can bring into view; nothing that lies behind a veil.
static bool CanBeReached(const Box& box, const Object& from)
{
    const Object* target = &box.object;
    Rect seen = box.World();
    for (const Object* at = target->Parent(); at; at = at->Parent()) {
        const Clip* const clip = at->Get<Clip>();
        const Box* const view = at->Get<Box>();
        if (!clip || !clip->IsOn() || !view) continue;
        // A list that the focus can scroll stands in for the box from here on: its whole view
        // counts as seen, and veils are compared with the list.
        if (Moves(from, *at)) {
            target = at;
            seen = view->World();
        } else if (seen = seen.Common(view->World()); seen.IsEmpty())
            return false;
    }
    // A veil has to cover the middle and two points near opposite corners: in a box of 100 by 40,
    // (5, 2) and (95, 38). So a small mark on top does not count.
    for (const Canvas* const canvas : Canvas::All())
        for (const Graphic* const hit : canvas->HitsAt(seen.Center()))
            if (hit->Hits(Mix(seen.LowerLeft(), seen.Center(), 0.1f)) && hit->Hits(Mix(seen.UpperRight(), seen.Center(), 0.1f)) &&
                LiesInFront(hit->object, *target))
                return false;
    return true;
}

/// Where something lies once its list has been scrolled to it.
static Rect BroughtInto(Rect rect, const Rect& view)
{
    // In a view from 0 to 100, a width of 20 at 130 moves to 80. What is larger than the view
    // starts at its lower end, since the outer max comes last.
    rect.x = std::max(std::min(rect.x, view.x + view.width - rect.width), view.x);
    rect.y = std::max(std::min(rect.y, view.y + view.height - rect.height), view.y);
    return rect;
}

/// By how much of the smaller one two extents overlap.
static float Overlap(float apart, float from, float to)
{
    // Heights of 40 and 20 with their middles 20 apart overlap by 10, half of the smaller. The
    // divisor of at least 1 prevents a division by zero.
    return std::clamp(((from + to) / 2 - apart) / std::max(std::min(from, to), 1.0f), 0.0f, 1.0f);
}

bool LiesBeside(const Rect& from, const Rect& to)
{
    const Vec2 apart = to.Center() - from.Center();
    const float across = std::abs(apart.x), upwards = std::abs(apart.y);
    const float inWidth = Overlap(across, from.width, to.width), inHeight = Overlap(upwards, from.height, to.height);
    return inWidth == 0 && inHeight == 0 ? across >= upwards : inHeight > 0 && inHeight >= inWidth;
}

const Ref<Control>& Neighbours::To(FocusDirection direction) const
{
    // Has to follow the order of FocusDirection. None shares the entry of Up, and Next returns
    // before it asks for that.
    const Ref<Control>* const all[] = {&up, &up, &down, &left, &right};
    return *all[static_cast<size_t>(direction)];
}

void Neighbours::Set(FocusDirection direction, Control* control)
{
    // Next no longer searches after this, so directions without a name lead nowhere.
    way = Way::Named;
    const_cast<Ref<Control>&>(To(direction)) = control;
}

void Control::OnEnabled() { controls.push_back(this); }

void Control::OnDisabled()
{
    // Comes first, so that a listener who looks for a new control on Unfocused does not find this
    // one.
    std::erase(controls, this);
    if (HasFocus()) Focus::Select(nullptr);
}

bool Control::IsUsable() const
{
    if (!interactive || !IsOn()) return false;
    for (const Object* at = &object; at; at = at->Parent())
        if (const Group* const group = at->Get<Group>(); group && group->IsOn() && !group->interactive) return false;
    return true;
}

bool Control::HasFocus() const { return Focus::Selected() == this; }

const Box* Control::Place() const { return row ? row.Get() : object.Get<Box>(); }

Control* Control::Next(FocusDirection direction) const
{
    if (direction == FocusDirection::None || neighbours.way == Way::Nowhere) return nullptr;
    Control* const next = neighbours.way == Way::Named ? neighbours.To(direction).Get() : Nearest(direction);
    return next && next->IsOn() ? next : nullptr;
}

Control* Control::Nearest(FocusDirection direction) const
{
    constexpr Vec2 WAYS[] = {{0, 0}, {0, 1}, {0, -1}, {-1, 0}, {1, 0}};
    const Vec2 way = WAYS[static_cast<size_t>(direction)];
    const Box* const own = Place();
    if (!own) return nullptr;
    const FocusScope* const scope = object.Above<FocusScope>();
    Control *best = nullptr, *farthest = nullptr;
    const Scroller* const list = object.Above<Scroller>();
    const bool scrollsAlongTheWay = list && list->IsOn() && (way.y != 0 ? list->vertical : list->horizontal);
    // Pairs compare the flag first, and false is less than true: a control inside the list beats a
    // nearer one outside.
    std::pair least{true, INFINITY};
    float most = 0;
    for (Control* const other : controls) {
        const Box* const box = other->Place();
        if (other == this || !box || other->neighbours.way == Way::Nowhere || !other->IsUsable()) continue;
        if (scope && !other->object.IsBelow(scope->object)) continue;
        const bool leavesList = list && !other->object.IsBelow(list->object);
        const Scroller* const entered = other->object.Above<Scroller>();
        const bool entersList = entered && !object.IsBelow(entered->object) && Moves(object, entered->object);
        // What is scrolled out of sight is measured where it would lie after scrolling; otherwise
        // a long list would seem far from its neighbours.
        const Rect from = leavesList ? BroughtInto(own->World(), list->object.Get<Box>()->World()) : own->World(),
                   to = entersList ? BroughtInto(box->World(), entered->object.Get<Box>()->World()) : box->World();
        if (way.x != 0 && !LiesBeside(from, to)) continue;
        // Going down between two boxes of 100 by 20, the other 50 lower and 30 aside: along is 50,
        // across 30, length 20 and breadth 100. The gap is 30, and the distance 30 + 0 + 30 / 10 =
        // 33.
        const Vec2 apart = to.Center() - from.Center();
        const float along = apart.x * way.x + apart.y * way.y, across = std::abs(apart.x * way.y) + std::abs(apart.y * way.x);
        const float length = (std::abs(way.x) * (from.width + to.width) + std::abs(way.y) * (from.height + to.height)) / 2;
        const float breadth = (std::abs(way.y) * (from.width + to.width) + std::abs(way.x) * (from.height + to.height)) / 2;
        const float gap = std::max(along - length, 0.0f);
        // What lies in its path is near, wherever its middle is; and a list is walked to its end before it is left.
        const std::pair distance{leavesList && scrollsAlongTheWay, gap + std::max(across - breadth, 0.0f) + across / 10};
        // CanBeReached stands last because it goes through the canvases. On a tie, the control
        // that was enabled earlier stays.
        if (along > 0 && across <= 4 * along + length && distance < least && CanBeReached(*box, object)) {
            least = distance;
            best = other;
        }
        // Kept for when nothing lies ahead: the farthest one behind, less what it is off to the
        // side.
        if (neighbours.wraps && along < 0 && -along - across > most && CanBeReached(*box, object)) {
            most = -along - across;
            farthest = other;
        }
    }
    return best ? best : farthest;
}
