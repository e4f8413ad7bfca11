/*
 * Polls the source in each update and turns what it finds into calls on listeners of the canvas
 * objects. Each pointer has a track, found by its id, that keeps its position, press, drag and
 * hover chain from frame to frame. Within a frame a track goes through move, hover, press, drag
 * and release in this order, since the later steps read what Move has stored. The mouse is polled
 * only while there are no touches, and the focus is stepped last.
 */
#include "stage/canvas/controls/Pointing.h"

#include "stage/canvas/Canvas.h"
#include "stage/canvas/Graphic.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/input/Input.h"

// ---- The input's own

Vec2 PointerSource::Position() { return Input::pointer; }
bool PointerSource::IsDown(int button) { return Input::IsHeld(static_cast<MouseButton>(button)); }
Vec2 PointerSource::Wheel() { return Input::wheel; }
std::vector<Touch> PointerSource::Touches() { return Input::Touches(); }

Vec2 PointerSource::Direction()
{
    // Opposite keys cancel out, and the pad's cross counts only when the arrows come to nothing.
    const auto isDown = [](Key key) { return static_cast<float>(Input::IsHeld(key)); };
    const Pad* const pad = Input::CurrentPad();
    const Vec2 arrows{isDown(Key::Right) - isDown(Key::Left), isDown(Key::Up) - isDown(Key::Down)};
    return arrows == Vec2() && pad ? pad->cross : arrows;
}

// ---- Who does it

static Pointing* current = nullptr;

Pointing* Pointing::Current() { return current; }
void Pointing::OnEnabled() { current = this; }

void Pointing::OnDisabled()
{
    for (auto& [id, track] : tracks) {
        // Told as lost, so the listeners hear the release and the end of a drag, but no click.
        if (track.pointer.isDown) Release(track, true);
        Hover(track, nullptr);
    }
    // Another one may have been enabled since and taken the place, which then stays its own.
    if (current == this) current = nullptr;
}

const Pointer* Pointing::Record(int id) const
{
    const auto found = tracks.find(id);
    return found == tracks.end() ? nullptr : &found->second.pointer;
}

// The source is never null, so Process and Source use it without asking.
void Pointing::SetSource(std::shared_ptr<PointerSource> to) { source = to ? std::move(to) : std::make_shared<PointerSource>(); }

void Pointing::Process()
{
    const std::vector<Touch> touches = source->Touches();
    for (const Touch& touch : touches) ProcessTouch(touch);
    if (touches.empty()) ProcessMouse();
    Focus::Step(source->Direction());
}

static Object* HitAt(Vec2 position)
{
    const Graphic* const hit = Canvas::HitAt(position);
    return hit ? &hit->object : nullptr;
}

void Pointing::ProcessMouse()
{
    const Vec2 position = source->Position();
    const Ref<Object> hit = HitAt(position);
    for (int button = 0; button < 3; ++button) {
        // The buttons 0, 1 and 2 become −1, −2 and −3, which keeps them apart from the fingers in
        // one map.
        Track& track = tracks[-1 - button];
        track.pointer.id = -1 - button;
        Move(track, position, hit.Get());
        // Wheel and hover belong to the mouse as a whole, so only the first button carries them;
        // otherwise they would be told once for each button.
        track.pointer.wheel = button ? Vec2() : source->Wheel();
        if (button == 0) {
            Hover(track, track.pointer.hit.Get());
            if (track.pointer.wheel != Vec2()) Pass(track.pointer.hit.Get(), &OnWheel::WheelScrolled, track.pointer);
        }
        const bool isDown = source->IsDown(button);
        if (isDown && !track.pointer.isDown) Press(track);
        // Runs also in the frame of the release, so the last movement is heard before the drag
        // ends.
        if (track.pointer.isDown) Drag(track);
        if (!isDown && track.pointer.isDown) Release(track, Input::isLost);
    }
}

void Pointing::ProcessTouch(const Touch& touch)
{
    Track& track = tracks[touch.finger];
    // Goes by the track and not by the phase. A touch that is first seen when it has already ended
    // is entered and exited, but never pressed.
    const bool isNew = !track.pointer.isDown, isLost = touch.phase == Touch::Phase::Canceled,
               isDown = !isLost && touch.phase != Touch::Phase::Ended;
    track.pointer.id = touch.finger;
    if (isNew) track.pointer.position = touch.position; // it has not come from where the last one left
    Move(track, touch.position, HitAt(touch.position));
    Hover(track, track.pointer.hit.Get());
    if (isNew && isDown) Press(track);
    if (track.pointer.isDown) Drag(track);
    if (isDown) return;
    if (track.pointer.isDown) Release(track, isLost);
    // A finger that has gone lies over nothing, unlike a mouse.
    Hover(track, nullptr);
}

void Pointing::Move(Track& track, Vec2 position, Object* hit)
{
    track.pointer.moved = position - track.pointer.position;
    track.pointer.position = position;
    track.pointer.hit = hit;
}

void Pointing::Hover(Track& track, Object* hit)
{
    track.chain.clear();
    for (Object* at = hit; at; at = at->Parent()) track.chain.emplace_back(at);
    if (track.chain == track.hovered) return;
    // The new chain is stored before anybody is told, and the loops run over copies, so a listener
    // that leads back here does not change the lists under them. When the pointer goes from one
    // row to the next in the same list, the rows hear it and the list does not.
    const std::vector<Ref<Object>> before = std::exchange(track.hovered, track.chain), now = track.chain;
    const auto has = [](const std::vector<Ref<Object>>& list, const Ref<Object>& object) {
        return std::find(list.begin(), list.end(), object) != list.end();
    };
    for (const Ref<Object>& object : before)
        if (object && !has(now, object)) Tell(object, &OnHover::Exited, track.pointer);
    for (const Ref<Object>& object : now)
        if (object && !has(before, object)) Tell(object, &OnHover::Entered, track.pointer);
}

void Pointing::Press(Track& track)
{
    Pointer& pointer = track.pointer;
    pointer.isDown = true;
    pointer.isDragging = false;
    pointer.pressPosition = pointer.position;
    Object* const hit = pointer.hit && TakesPress(*pointer.hit) ? pointer.hit.Get() : nullptr;
    if (pointer.IsPrimary()) Focus::SelectAt(hit);
    track.clickable = FindListener<OnClick>(hit);
    // Looks from the hit itself, not from what TakesPress let through, so a drag can begin where a
    // press is refused.
    track.draggable = FindListener<OnDrag>(pointer.hit.Get());
    Object* const listener = FindListener<OnPress>(hit);
    // If nobody hears the press, the clickable stands in for it. Tell then finds no OnPress there,
    // but Drag can see that the press was on another object and take the click away.
    pointer.pressed = listener ? listener : track.clickable.Get();
    Tell(pointer.pressed, &OnPress::Pressed, pointer);
    Tell(track.draggable, &OnDrag::MayDrag, pointer);
}

void Pointing::ForgetClicks()
{
    for (auto& [id, track] : tracks) track.clickable = nullptr;
}

void Pointing::Drag(Track& track)
{
    Pointer& pointer = track.pointer;
    if (!track.draggable || pointer.moved == Vec2()) return;
    if (!pointer.isDragging) {
        // Counts the distance from the press, not the path: with a threshold of 10, being 6 and 8
        // pixels away starts the drag, 6 and 7 does not.
        if ((pointer.position - pointer.pressPosition).Length() < static_cast<float>(dragThreshold)) return;
        pointer.isDragging = true;
        if (pointer.pressed && pointer.pressed != track.draggable) {
            Tell(pointer.pressed, &OnPress::Released, pointer);
            pointer.pressed = nullptr;
            track.clickable = nullptr;
        }
        Tell(track.draggable, &OnDrag::DragStarted, pointer);
    }
    Tell(track.draggable, &OnDrag::Dragged, pointer);
}

/// From under a pointer that has stayed, as a row does when those above it change. Who pressed it meant it.
bool Pointing::HasSlippedAway(const Object& clickable, const Pointer& pointer) const
{
    const Box* const box = clickable.Get<Box>();
    const bool hasStayed = (pointer.position - pointer.pressPosition).Length() < static_cast<float>(dragThreshold);
    const auto liesAt = [&](Vec2 place) { return FindListener<OnClick>(HitAt(place)) == &clickable; };
    // The place of the press must now lead elsewhere, and the object's own centre must still lead
    // to it, so one that is covered or out of sight gets no click.
    return box && hasStayed && !liesAt(pointer.pressPosition) && liesAt(box->World().Center());
}

void Pointing::Release(Track& track, bool isLost)
{
    Pointer& pointer = track.pointer;
    pointer.isDown = false;
    // Taken out of the track before anybody is told, so a listener that causes another release
    // finds no click left in it.
    const Ref<Object> clickable = std::exchange(track.clickable, nullptr), draggable = std::exchange(track.draggable, nullptr);
    // Decided before Released is told, as its listeners may move or destroy what lies under the
    // pointer.
    const bool isClick = !isLost && clickable &&
                         (FindListener<OnClick>(pointer.hit.Get()) == clickable.Get() || HasSlippedAway(*clickable, pointer));
    Tell(std::exchange(pointer.pressed, nullptr), &OnPress::Released, pointer);
    if (isClick) Tell(clickable, &OnClick::Clicked, pointer);
    if (pointer.isDragging) Tell(draggable, &OnDrag::DragEnded, pointer);
    pointer.isDragging = false;
}
