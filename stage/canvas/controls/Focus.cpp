/*
 * Holds the one selected control and moves the selection. Step turns held axes into timed calls of
 * Go, which offers the direction to the control itself, then looks for the next one, has it
 * scrolled into view and selects it; without a next one it scrolls the lists of the scope. Presses
 * and keys both end in Select, which changes the selection and tells both sides.
 */
#include "stage/canvas/controls/Focus.h"

#include "stage/canvas/Box.h"
#include "stage/canvas/controls/FocusScope.h"
#include "stage/canvas/controls/OnReach.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/core/Frame.h"

static Ref<Control> selected;

Control* Focus::Selected() { return selected.Get(); }

void Focus::Select(Control* control, FocusDirection by)
{
    if (selected == control) return;
    // The new control is in place before the old one hears Unfocused. A listener may select yet
    // another one there; the comparison below then keeps Focused from a control that has already
    // lost the focus.
    const Ref<Control> before = std::exchange(selected, control);
    if (before) Tell(&before->object, &OnFocus::Unfocused);
    if (selected == control && control) Tell(&control->object, &OnFocus::Focused, by);
}

void Focus::SelectAt(Object* hit)
{
    Control* const control = hit ? hit->Above<Control>() : nullptr;
    Select(control && control->IsUsable() && control->neighbours.way != Way::Nowhere ? control : nullptr);
}

static void ShowInItsLists(const Box& box)
{
    for (const Object* at = box.object.Parent(); at; at = at->Parent()) {
        Scroller* const list = at->Get<Scroller>();
        // What lies in a list but beside its content does not move with it, so scrolling could not
        // bring it into view.
        if (!list || !list->content || !box.object.IsBelow(list->content->object)) continue;
        OnReach* const own = at->Get<OnReach>();
        own ? own->Reached(box) : list->BringIntoView(box);
    }
}

/// Where the focus can go no further, the list of its scope does: so keys can read a text that has no control in it.
static void ScrollScope(const Control& from, FocusDirection direction)
{
    constexpr float STEP = 96; // units
    const FocusScope* const scope = from.object.Above<FocusScope>();
    if (!scope || (direction != FocusDirection::Up && direction != FocusDirection::Down)) return;
    for (Scroller* const list : scope->object.Below<Scroller>()) {
        if (!list->IsOn() || !list->vertical || !list->content || from.object.IsBelow(list->object)) continue;
        // A content of 1000 in a view of 520 hides 480, so a step of 96 moves the normalized
        // position by 0.2.
        const float hidden = list->content->Local().height - list->object.Get<Box>()->Local().height;
        const float step = direction == FocusDirection::Up ? STEP : -STEP;
        if (hidden > 0) list->SetNormalized(1, std::clamp(list->Normalized().y + step / hidden, 0.0f, 1.0f));
    }
}

void Focus::Go(FocusDirection direction)
{
    Control* const from = selected.Get();
    if (!from || from->Take(direction)) return;
    Control* const next = from->Next(direction);
    if (!next) return ScrollScope(*from, direction);
    if (const Box* const box = next->object.Get<Box>()) ShowInItsLists(*box);
    Select(next, direction);
}

void Focus::Step(Vec2 axes)
{
    constexpr double FIRST = 0.5, NEXT = 0.1; // seconds between the times that a held key counts
    static FocusDirection held = FocusDirection::None;
    static double due = 0;
    const FocusDirection direction = axes.y > 0   ? FocusDirection::Up
                                     : axes.y < 0 ? FocusDirection::Down
                                     : axes.x < 0 ? FocusDirection::Left
                                     : axes.x > 0 ? FocusDirection::Right
                                                  : FocusDirection::None;
    const double now = Frame::UnscaledTime();
    // Noted before the return below, so that a key that is let go and pressed again counts as new.
    const bool isNew = std::exchange(held, direction) != direction;
    if (direction == FocusDirection::None || !moves || (!isNew && now < due - Frame::SAME)) return;
    // A press at 2.0 counts again at 2.5, 2.6 and 2.7. Repeats build on due instead of now, so a
    // late frame does not shift those that follow.
    due = (isNew ? now : due) + (isNew ? FIRST : NEXT);
    Go(direction);
}
