#pragma once

#include "stage/canvas/controls/Pointer.h"
#include "stage/input/Touch.h"

#include <map>

/// Where Pointing finds out what people do. The Input answers, unless somebody inherits this and puts another one in its place.
class PointerSource {
public:
    virtual ~PointerSource() = default;
    virtual Vec2 Position();
    /// Of the mouse: 0 is its first button, 1 the second, 2 the one in the middle.
    virtual bool IsDown(int button);
    virtual Vec2 Wheel();
    /// While there are some, nobody asks for the mouse.
    virtual std::vector<Touch> Touches();
    /// Of keys or a pad, to move the focus: −1, 0 or 1 on each axis.
    virtual Vec2 Direction();
};

/// Turns what people do with mouse, fingers and direction keys into events for what lies on the canvases. One of them is on the
/// stage.
///
/// A release is heard as release, click, end of the drag, in this order. A drag that begins on another object than the one that
/// was pressed ends the press. An object that takes drags itself and hands them on with Pass stays pressed, and has to say itself
/// that it was no click.
class Pointing : public Kind<Pointing> {
public:
    static constexpr int ORDER = -50;

    int dragThreshold = 10; // pixels
    FIELDS_OF(Pointing, dragThreshold)

    /// The one that is on, or null.
    static Pointing* Current();
    /// What is known of a pointer; null before it was first seen.
    const Pointer* Record(int id) const;
    /// Null brings back the Input's own.
    void SetSource(std::shared_ptr<PointerSource> source);
    PointerSource& Source() const { return *source; }
    /// Where this says no, a press goes nowhere, and letting go is no click. A drag may begin there.
    virtual bool TakesPress(const Object&) const { return true; }
    /// What is held down now will be no click.
    void ForgetClicks();

    void OnEnabled() override;
    void OnDisabled() override;
    void Update() override { Process(); }

protected:
    /// All of this frame.
    virtual void Process();

private:
    /// A pointer, and those who have still to hear of it.
    struct Track {
        Pointer pointer;
        Ref<Object> clickable, draggable;
        std::vector<Ref<Object>> hovered, chain; // from the hit upwards: as it was told, and as it is
    };

    void ProcessMouse();
    void ProcessTouch(const Touch& touch);
    static void Move(Track& track, Vec2 position, Object* hit);
    void Hover(Track& track, Object* hit);
    void Press(Track& track);
    void Drag(Track& track);
    bool HasSlippedAway(const Object& clickable, const Pointer& pointer) const;
    void Release(Track& track, bool isLost);

    std::shared_ptr<PointerSource> source = std::make_shared<PointerSource>();
    std::map<int, Track> tracks;
};
