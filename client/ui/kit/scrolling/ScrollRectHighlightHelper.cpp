/*
 * Scrolls a Scroller just far enough to bring a target into view, at once or by a glide for each
 * axis. Target and content are first converted into the helper's own places, so that they can be
 * compared with its view.
 */
#include "client/ui/kit/scrolling/ScrollRectHighlightHelper.h"

#include "base/Log.h"
#include "stage/canvas/controls/Scroller.h"

static Rect SeenFrom(const Object& viewer, const Box& box)
{
    const Rect world = box.World();
    return Rect::Between(viewer.ToLocal(world.LowerLeft()), viewer.ToLocal(world.UpperRight()));
}

static Tween Glide(Scroller& scroller, int axis, float from, float to, float seconds)
{
    const auto show = [&scroller, axis, from, to](float share) { scroller.SetNormalized(axis, Mix(from, to, share)); };
    return MakeTween(scroller, seconds, Ease::OutQuad, [show] { return show; });
}

void ScrollRectHighlightHelper::ScrollToObject(const Box* target)
{
    if (IsGone() || !target || !target->object.IsActive()) return Log::Warning("Trying to scroll to object that's not active");
    Scroller* const scroller = object.Get<Scroller>();
    if (!scroller || !scroller->content) return;
    const Rect view = rectTransform().Local(), shown = SeenFrom(object, *target), content = SeenFrom(object, *scroller->content);
    // Room between the target and each edge of the view, less the inset; a negative number tells
    // how far it sticks out.
    const Vec2 below = shown.LowerLeft() - view.LowerLeft() - Vec2{scrollInset.left, scrollInset.bottom};
    const Vec2 above = view.UpperRight() - shown.UpperRight() - Vec2{scrollInset.right, scrollInset.top};

    for (const int axis : {1, 0}) {
        const float roomBelow = Along(below, axis), roomAbove = Along(above, axis);
        const float hidden = Along(content.Size(), axis) - Along(view.Size(), axis);
        // An axis where all the content fits has nothing to scroll, and would divide by zero or
        // less below.
        if (!(axis ? scroller->vertical : scroller->horizontal) || hidden <= 0) continue;
        scrollTweens[axis].Stop(); // it led to somebody else
        if (roomBelow >= 0 && roomAbove >= 0) continue;
        // A target too long for the view shows its upper or right end, even if only the other end
        // sticks out.
        const bool alignsUpperEnd = roomAbove < 0 || roomBelow + roomAbove < 0;
        const float from = Along(scroller->Normalized(), axis);
        // With content of 500 in a view of 300, 200 are hidden. A target 50 below the view moves
        // the position by -50 / 200 = -0.25, and one 50 above it by 0.25.
        const float to = std::clamp(from + (alignsUpperEnd ? -roomAbove : roomBelow) / hidden, 0.0f, 1.0f);
        if (log)
            Log::Verbose("ScrollRectHighlightHelper :: ScrollToObject :: {0}NormalizedPosition: {1}",
                         axis ? "vertical" : "horizontal", to);
        // Leftover momentum would pull against the new position.
        Along(scroller->velocity, axis) = 0;
        if (scrollTime > 0)
            scrollTweens[axis] = Glide(*scroller, axis, from, to, scrollTime);
        else
            scroller->SetNormalized(axis, to);
    }
}

void ScrollRectHighlightHelper::OnDisabled()
{
    // A glide would otherwise go on moving the scroller after this helper is disabled.
    for (Tween& tween : scrollTweens) tween.Stop();
}
