/*
 * Moves the content by the place of its lower left end, on axis 0 across and on axis 1 upwards.
 * RangeOf measures the boxes anew at each call, so the content may change its size at any time. A
 * drag sets the place directly while LateUpdate records moments, from which DragEnded takes the
 * velocity; Settle then carries the content on or back to its end. MoveTo tells nobody: Watch,
 * last in LateUpdate, compares the result with the frame before and informs the bars and
 * listeners.
 */
#include "stage/canvas/controls/Scroller.h"

#include "stage/canvas/HitArea.h"
#include "stage/core/Frame.h"

namespace {

constexpr float KEPT = 0.135f; // of the velocity each second
constexpr float BACK = 0.1f;   // seconds until it is back from beyond its end, about
constexpr float SLOWEST = 1;   // units a second
constexpr float NEAR = 0.05f;  // units
constexpr double MEMORY = 0.1; // seconds of a drag that count for its velocity

} // namespace

// ---- Where the content is

Scroller::Range Scroller::RangeOf(int axis) const
{
    const Box* const box = object.Get<Box>();
    const Rect view = box ? box->Local() : Rect(), inner = content ? content->Local() : Rect();
    const float low = Along(view.LowerLeft(), axis), height = Along(view.Size(), axis), length = Along(inner.Size(), axis);
    const float place = content ? Along(inner.LowerLeft() + content->object.position, axis) : 0;
    // It begins on the left and above; what is shorter than the view stays there.
    const float end = axis || length > height ? low + height - length : low, max = length > height ? low : end;
    // In a view from 0 to 100, content 300 high lies between −200, where its top is seen, and 0,
    // where its bottom is. Room of 50 above lowers min to −250, but end stays at −200.
    return {axis ? end - roomAbove : end, max, end, place, length, height};
}

Vec2 Scroller::Normalized() const
{
    Vec2 result;
    for (const int axis : {0, 1}) {
        const Range range = RangeOf(axis);
        const float way = range.max - range.end, from = range.max - range.place;
        float& place = Along(result, axis);
        // At end this gives 1 and at max 0. Content that fits has no way to divide by: at rest it
        // gives 0 across and 1 upwards, its beginning, and pulled down by 20 in a view of 100 it
        // gives 1.2.
        if (way > 0)
            place = from / way;
        else if (from == 0)
            place = static_cast<float>(axis);
        else
            place = (from > 0 ? 1 : 0) + from / std::max(range.view, 1.0f);
    }
    return result;
}

void Scroller::SetNormalized(int axis, float place)
{
    const Range range = RangeOf(axis);
    if (!std::isfinite(place)) place = 0;
    // Otherwise the content would run on from its new place.
    Along(velocity, axis) = 0;
    MoveTo(axis, range.max - place * (range.max - range.end));
}

void Scroller::BringIntoView(const Box& box)
{
    const Box* const own = object.Get<Box>();
    if (!own) return;
    const Rect view = own->Local(), world = box.World();
    const Vec2 room{margin, margin};
    // The least and the most the box may move up or right to lie within the margins. In a view
    // from 0 to 100 with a margin of 8, a box from −30 to −10 gets 38 and 102, and moves by 38. If
    // the least exceeds the most it is too large, and its left or upper edge decides.
    const Vec2 missingBelow = view.LowerLeft() + room - object.ToLocal(world.LowerLeft()),
               spareAbove = view.UpperRight() - room - object.ToLocal(world.UpperRight());
    for (const int axis : {0, 1}) {
        const float least = Along(missingBelow, axis), most = Along(spareAbove, axis);
        const float way = least <= most ? std::clamp(0.0f, least, most) : axis ? most : least;
        if (!Scrolls(axis) || way == 0) continue;
        const Range range = RangeOf(axis);
        Along(velocity, axis) = 0;
        MoveTo(axis, std::clamp(range.place + way, range.min, range.max));
    }
}

float Scroller::PulledDown() const
{
    const Range range = RangeOf(1);
    // Goes by end and not by min, so room that is held open counts as pulled.
    return std::max(range.end - range.place, 0.0f);
}

void Scroller::MoveTo(int axis, float place)
{
    if (!content) return;
    Vec2 position = content->position;
    // Adds the difference, because a place is that of the lower end, which the box's position need
    // not be. Nothing is held within the range here; that is up to the callers.
    Along(position, axis) += place - RangeOf(axis).place;
    content->SetPosition(position);
}

// ---- By hand

void Scroller::DragStarted(const Pointer& pointer)
{
    isDragging = true;
    velocity = {};
    lately.clear();
    dragStart = object.ToLocal(pointer.position);
    for (const int axis : {0, 1}) {
        const Range range = RangeOf(axis);
        const float over = range.Over(range.place); // it may be caught on its way back
        // Dragged stretches whatever lies beyond the end, so a stretch that is there already is
        // undone first. Otherwise the content would jump when it is caught.
        Along(contentStart, axis) = range.place - over + Unstretch(over, range.view);
    }
}

void Scroller::Dragged(const Pointer& pointer)
{
    if (!isDragging) return;
    const Vec2 way = object.ToLocal(pointer.position) - dragStart;
    for (const int axis : {0, 1}) {
        if (!Scrolls(axis)) continue;
        const Range range = RangeOf(axis);
        // Reckoned from the start of the drag and not from the last frame, so a pointer that comes
        // back brings the content back too.
        const float pulled = Along(contentStart + way, axis), over = range.Over(pulled);
        MoveTo(axis, pulled - over + (elastic ? Stretch(over, range.view) : 0));
    }
}

void Scroller::DragEnded(const Pointer&)
{
    if (!std::exchange(isDragging, false) || !inertia || lately.empty()) return;
    // Still frames are recorded as well, so a finger that rests before it lets go leaves no
    // velocity.
    const double now = Frame::UnscaledTime(), from = now - MEMORY;
    size_t next = 0; // the first moment that counts
    while (next + 1 < lately.size() && lately[next].time < from) ++next;
    Moment start = lately[next];
    if (next > 0) { // it began between two of them
        const Moment& before = lately[next - 1];
        const auto share = static_cast<float>((from - before.time) / (start.time - before.time));
        // With moments at 0.85 and 0.95 and the release at 1.0, the start is 0.9, halfway between
        // the two places.
        start = {from, Mix(before.place, start.place, share)};
    }
    const auto time = static_cast<float>(now - start.time);
    for (const int axis : {0, 1})
        if (Scrolls(axis) && time > 0) Along(velocity, axis) = (RangeOf(axis).place - Along(start.place, axis)) / time;
}

void Scroller::WheelScrolled(const Pointer& pointer)
{
    Vec2 way = pointer.wheel * sensitivity;
    if (!vertical && way.x == 0) way.x = -way.y; // most wheels have only one direction
    velocity = {};
    for (const int axis : {0, 1}) {
        if (!Scrolls(axis)) continue;
        const Range range = RangeOf(axis);
        // A positive turn lowers the content and so shows what lies above; the wheel does not
        // stretch it.
        MoveTo(axis, std::clamp(range.place - Along(way, axis), range.min, range.max));
    }
}

// ---- By itself

void Scroller::OnCreated()
{
    if (!object.Get<Graphic>()) object.Add<HitArea>(); // so that wheel and fingers also work between the rows
}

void Scroller::OnEnabled()
{
    Clip::OnEnabled();
    for (const int axis : {0, 1})
        if (const Ref<Scrollbar>& bar = axis ? verticalBar : horizontalBar)
            heardBars[axis] = bar->OnChanged.Add(*this, [this, axis](float place) { SetNormalized(axis, place); });
}

void Scroller::OnDisabled()
{
    // What still comes of this drag is ignored, until another one starts.
    isDragging = false;
    velocity = {};
    Clip::OnDisabled();
}

void Scroller::LateUpdate()
{
    if (!content) return;
    if (isDragging) {
        // The first moment goes only when the second is too old as well, so that one from before
        // the 0.1 seconds remains for DragEnded to mix with.
        const double now = Frame::UnscaledTime();
        while (lately.size() > 2 && lately[1].time < now - MEMORY) lately.erase(lately.begin());
        lately.push_back({now, {RangeOf(0).place, RangeOf(1).place}});
    } else
        for (const int axis : {0, 1})
            if (Scrolls(axis)) Settle(axis, Frame::UnscaledStep());
    Watch();
}

/// Runs on, and comes back from beyond its end. Where one becomes the other the step is divided, so that it does not matter when
/// the frames come.
void Scroller::Settle(int axis, float seconds)
{
    const Range range = RangeOf(axis);
    float& speed = Along(velocity, axis);
    if (speed == 0 && range.Over(range.place) == 0) return;
    // Without inertia it does not run on, but still comes back from beyond its end.
    if (!inertia) speed = 0;
    Motion motion{range.place, speed};
    for (int i = 0; i < 4 && seconds > 0; ++i) {
        const float over = range.Over(motion.place);
        // Standing right on an end and moving outwards counts as beyond it, as there is no way
        // left to coast.
        const bool leaves =
            (motion.place <= range.min && motion.velocity < 0) || (motion.place >= range.max && motion.velocity > 0);
        if (!elastic && (over != 0 || leaves)) {
            motion = {motion.place - over, 0};
            break;
        }
        if (over != 0 || leaves) {
            const float end = motion.place - over;
            const float pull = motion.velocity + 2 / BACK * over; // with it, the spring may throw it past its end
            // The distance from the end goes as over + pull · t, times a falling exponential, and
            // is zero at −over / pull. Being 10 beyond with a velocity of −300 gives a pull of
            // −100, so it arrives after 0.1 seconds; what is left of the step goes to the next
            // round.
            const float past = over * pull < 0 ? -over / pull : seconds;
            motion = motion.SpringTo(end, BACK, std::min(past, seconds));
            seconds -= past;
            if (seconds > 0)
                motion.place = end;
            else if (std::abs(motion.place - end) < NEAR && std::abs(motion.velocity) < SLOWEST)
                motion = {end, 0};
        } else {
            const float end = motion.velocity > 0 ? range.max : range.min, until = motion.TimeTo(end, KEPT);
            motion = motion.Coast(KEPT, std::min(until, seconds));
            // Below zero if the end is not reached in this step, which also ends the loop.
            seconds -= until;
            if (seconds > 0) motion.place = end;
            if (std::abs(motion.velocity) < SLOWEST) motion.velocity = 0;
        }
    }
    speed = motion.velocity;
    MoveTo(axis, motion.place);
}

/// Tells of whatever has changed, and shows it on the bars.
void Scroller::Watch()
{
    const Range across = RangeOf(0), down = RangeOf(1);
    const std::array now = {across.place, across.length, across.view, down.place, down.length, down.view};
    // Stored before anybody is told, so what a listener moves is told in the next frame.
    if (now == std::exchange(seen, now)) return;
    const Vec2 place = Normalized();
    for (const int axis : {0, 1})
        if (const Ref<Scrollbar>& bar = axis ? verticalBar : horizontalBar) {
            const Range& range = axis ? down : across;
            bar->Show(range.length > 0 ? range.view / range.length : 1, Along(place, axis));
        }
    OnScrolled.Raise(place);
}
