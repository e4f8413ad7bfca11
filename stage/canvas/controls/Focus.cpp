#include "stage/canvas/controls/Focus.h"

#include "stage/canvas/Box.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/core/Frame.h"

static Ref<Control> selected;

Control* Focus::Selected() { return selected.Get(); }

void Focus::Select(Control* control, FocusDirection by)
{
    if (selected == control) return;
    const Ref<Control> before = std::exchange(selected, control);
    if (before) Tell(&before->object, &OnFocus::Unfocused);
    if (selected == control && control) Tell(&control->object, &OnFocus::Focused, by);
}

void Focus::SelectAt(Object* hit)
{
    Control* const control = hit ? hit->Above<Control>() : nullptr;
    Select(control && control->IsUsable() && control->neighbours.way != Way::Nowhere ? control : nullptr);
}

void Focus::Go(FocusDirection direction)
{
    Control* const from = selected.Get();
    if (!from || from->Take(direction)) return;
    Control* const next = from->Next(direction);
    if (!next) return;
    if (const Box* const box = next->object.Get<Box>())
        for (const Object* at = next->object.Parent(); at; at = at->Parent())
            if (Scroller* const scroller = at->Get<Scroller>();
                scroller && scroller->content && next->object.IsBelow(scroller->content->object))
                scroller->BringIntoView(*box);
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
    const bool isNew = std::exchange(held, direction) != direction;
    if (direction == FocusDirection::None || !moves || (!isNew && now < due - Frame::SAME)) return;
    due = (isNew ? now : due) + (isNew ? FIRST : NEXT);
    Go(direction);
}
