#pragma once

#include "stage/core/Ref.h"

class Object;
struct Class;

/// What an object does or shows. A class of one's own inherits Kind<Itself>, or Kind<Itself, Base> to continue another one, lists
/// the fields that templates fill, and overrides the hooks that it needs:
///
///     class Lantern : public Kind<Lantern> {
///     public:
///         Ref<Picture> flame;
///         float seconds = 1;
///         FIELDS_OF(Lantern, flame, seconds)
///
///         void OnEnabled() override { Flicker(); }
///         Routine Flicker();
///     };
///
/// Hooks may do anything: add, move, switch and destroy objects, their own too. What a hook throws is written to the Journal and
/// ends only that call.
class Component : public Owner {
public:
    Object& object;

    /// Switched on: enabled, and its object is active in the tree. Only then it hears Update, and its Routines live.
    bool IsOn() const { return isOn; }
    bool IsEnabled() const { return isEnabled; }
    void SetEnabled(bool enabled);
    /// Only this one; the object stays.
    void Destroy();

    virtual void OnCreated() {}         // once, when its object is first active in the tree; all fields are set
    virtual void OnEnabled() {}         // each time it is switched on
    virtual void OnStarted() {}         // once, before its first Update
    virtual void Update() {}            // each frame
    virtual void LateUpdate() {}        // each frame, when everything has moved
    virtual void OnDisabled() {}        // each time it is switched off, also before it goes
    virtual void OnDestroyed() {}       // if it was created; the children are still there
    virtual void OnResized() {}         // the layout gave its object another size
    virtual void OnChildrenChanged() {} // its object has got or lost some, or their order is another
    /// The object may stand elsewhere in the world now. Comes once until somebody asks for its World() again, and may only make
    /// a note of it.
    virtual void OnMoved() {}

    /// Within a frame, components hear Update and LateUpdate from the lowest order to the highest, then by age.
    static constexpr int ORDER = 0;
    uint64_t Age() const { return age; } // the youngest has the highest

    virtual const Class& GetClass() const = 0;

protected:
    Component();

private:
    friend Object;
    friend class UpdateLists;

    bool ShouldBeOn() const;
    void Create();
    void Settle();
    void TurnOff();
    void Go();

    Component* next = nullptr; // of the same object
    const uint64_t age;
    bool isEnabled = true;
    bool isCreated = false;
    bool isStarted = false;
    bool isSettling = false;
    uint8_t lists = 0; // of UpdateLists, those in which it stands
};
