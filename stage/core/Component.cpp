/*
 * Carries a component through its life: made through Object::Add, created once, switched on and
 * off by Settle, and at last taken out of its object's list and queued. Hooks run under
 * Journal::Guard after the flags are set, so a hook that calls back in finds the new state.
 */
#include "stage/core/Component.h"

#include "base/Journal.h"
#include "stage/core/DestroyQueue.h"
#include "stage/core/UpdateLists.h"

static uint64_t lastAge = 0;

static Object& Home(Object*& adding)
{
    if (!adding) throw std::logic_error("Components are made by Object::Add");
    return *std::exchange(adding, nullptr);
}

Component::Component() : object(Home(Object::adding)), age(++lastAge) { isOn = false; }

bool Component::ShouldBeOn() const { return isEnabled && object.IsActiveInTree() && !IsGone(); }

void Component::SetEnabled(bool enabled)
{
    isEnabled = enabled;
    Settle();
}

void Component::Create()
{
    if (isCreated || !object.IsActiveInTree() || IsGone()) return;
    isCreated = true;
    Journal::Guard([this] { OnCreated(); });
}

/// Calls OnEnabled and OnDisabled in turns, never one within the other, until all is as it should be.
void Component::Settle()
{
    // A hook may call SetEnabled. That inner Settle returns here, and the loop of the outer one
    // sees the change once the hook is done.
    if (!isCreated || isSettling) return;
    isSettling = true;
    while (ShouldBeOn() != isOn)
        if (isOn)
            TurnOff();
        else {
            isOn = true;
            UpdateLists::Enter(*this);
            Journal::Guard([this] { OnEnabled(); });
        }
    isSettling = false;
}

void Component::TurnOff()
{
    UpdateLists::Leave();
    SwitchOff();
    Journal::Guard([this] { OnDisabled(); });
}

void Component::Destroy()
{
    if (IsGone()) return;
    // Walking by link spares the first component a case of its own; before is there for
    // lastComponent.
    Component** link = &object.components;
    Component* before = nullptr;
    for (; *link != this; link = &(*link)->next) before = *link;
    *link = next; // its own next stays, for those who are walking the list
    if (!next) object.lastComponent = before;
    DestroyQueue::Add(*this);
    Vanish();
    Go();
}

void Component::Go()
{
    if (isOn) TurnOff();
    if (isCreated) Journal::Guard([this] { OnDestroyed(); });
    LetGo();
}
