/*
 * Keeps the tree of objects: who stands below whom, where each one is in the world, which ones are
 * switched on, and how they are copied and destroyed. An object that leaves its parent is not
 * taken out of the list at once; LoseChild marks the list, and Children tidies it when next asked.
 * Destroyed objects and replaced lists go to DestroyQueue instead of being freed on the spot.
 * World matrices are worked out on demand, and Moved forgets them.
 */
#include "stage/core/Object.h"

#include "base/Journal.h"
#include "stage/core/DestroyQueue.h"
#include "stage/core/Kind.h"
#include "stage/core/Stage.h"

Object& Object::Make(std::string name, Object* parent)
{
    auto& object = *new Object(std::move(name));
    object.SetParent(parent);
    return object;
}

Object::~Object()
{
    // The exchange steps on to the next component before this one is freed. Children are not
    // deleted here; Go queues them one by one.
    for (Component* component = components; component;) delete std::exchange(component, component->next);
}

// ---- The tree

const std::vector<Object*>& Object::Children() const
{
    if (!hasLost) return children;
    hasLost = false;
    const auto isLost = [this](const Object* child) { return child->IsGone() || child->parent != this; };
    while (!children.empty() && isLost(children.back())) children.pop_back();
    if (std::any_of(children.begin(), children.end(), isLost)) {
        std::vector<Object*> left;
        left.reserve(children.size());
        std::copy_if(children.begin(), children.end(), std::back_inserter(left), std::not_fn(isLost));
        DestroyQueue::Add(std::exchange(children, std::move(left)));
    }
    return children;
}

void Object::LoseChild()
{
    if (!std::exchange(hasLost, true)) DestroyQueue::AddUntidy(*this);
}

void Object::TakeChild(Object& child, int place)
{
    // Asking through Children first drops an old entry of the same child, so the place counts only
    // the others: in A B C, moving A to place 1 gives B A C.
    const size_t count = Children().size();
    const size_t at = place < 0 ? count : std::min(count, static_cast<size_t>(place));
    if (at < count || count == children.capacity()) { // somebody may be walking the old list
        std::vector<Object*> list;
        // The spare room keeps the insertion below from reallocating: a full list of 4 gets room
        // for 8.
        list.reserve(std::max<size_t>(4, count * 2));
        list.assign(children.begin(), children.end());
        DestroyQueue::Add(std::exchange(children, std::move(list)));
    }
    children.insert(children.begin() + static_cast<std::ptrdiff_t>(at), &child);
    child.parent = this;
}

void Object::SetParent(Object* to, Keep keep, int place)
{
    Object& target = to ? *to : Stage::Root();
    if (IsGone() || this == &Stage::Root()) return;
    if (&target == this || target.IsBelow(*this)) throw std::invalid_argument("An object cannot stand below itself: " + name);
    // Has to be measured before the parent changes, as World depends on it.
    const Matrix world = keep == Keep::World ? World() : Matrix();
    // The parent is cleared even when it stays the same, so that the old entry counts as lost and
    // the object does not end up in the list twice.
    Object* const old = std::exchange(parent, nullptr);
    if (old) old->LoseChild();
    target.TakeChild(*this, place);
    if (keep == Keep::World && target.World().Inverse().x != Vec2()) {
        const Matrix local = target.World().Inverse() * world;
        // The sign of the area tells whether the matrix mirrors, and the mirroring goes into
        // scale.x: axes (-2, 0) and (0, 3) have the area -6, which gives the width -2, the angle 0
        // and the scale (-2, 3). A skew cannot be kept in these fields.
        const float area = local.x.x * local.y.y - local.x.y * local.y.x;
        const float width = local.x.Length() * (area < 0 ? -1 : 1);
        position = local.origin;
        angle = (width < 0 ? -local.x : local.x).Angle();
        scale = {width, width == 0 ? local.y.Length() : area / width};
    }
    Moved();
    if (target.IsGone()) return Destroy();
    Settle();
    if (old && old != &target) old->TellChildrenChanged();
    target.TellChildrenChanged();
}

int Object::Place() const
{
    if (!parent) return 0;
    const std::vector<Object*>& siblings = parent->Children();
    return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

bool Object::IsBelow(const Object& other) const
{
    const Object* at = parent;
    while (at && at != &other) at = at->parent;
    return at;
}

Object* Object::Find(std::string_view path) const
{
    // Goes one name at a time. An empty step and "." stay where they are, so an empty path gives
    // the object itself; of several children with the same name the first is taken.
    const Object* at = this;
    while (at && !path.empty()) {
        const std::string_view step = path.substr(0, path.find('/'));
        path.remove_prefix(std::min(path.size(), step.size() + 1));
        if (step == "..") {
            at = at->parent;
        } else if (step != "." && !step.empty()) {
            const std::vector<Object*>& list = at->Children();
            const auto child = std::find_if(list.begin(), list.end(), [&](const Object* c) { return c->name == step; });
            at = child == list.end() ? nullptr : *child;
        }
    }
    return const_cast<Object*>(at);
}

// ---- Where it is

void Object::SetPosition(Vec2 to)
{
    if (to == position) return;
    position = to;
    Moved();
}

void Object::SetScale(Vec2 to)
{
    if (to == scale) return;
    scale = to;
    Moved();
}

void Object::SetAngle(float to)
{
    if (to == angle) return;
    angle = to;
    Moved();
}

void Object::SetWorldPosition(Vec2 to) { SetPosition(parent ? parent->ToLocal(to) : to); }

const Matrix& Object::World() const
{
    if (!isWorldKnown) {
        const Matrix local = Matrix::Of(position, angle, scale);
        // Asking the parent first means that an object with a known matrix has only known ones
        // above it. Moved relies on this when it stops early.
        world = parent ? parent->World() * local : local;
        isWorldKnown = true;
    }
    return world;
}

void Object::Moved()
{
    if (!isWorldKnown) return; // then nobody below knows it either
    // Cleared before the components hear of it, so that World gives the new place inside OnMoved.
    // Further moves stay silent until somebody asks for World again.
    isWorldKnown = false;
    for (Component* component = components; component; component = component->next) component->OnMoved();
    for (Object* const child : Children()) child->Moved();
}

void Object::TellResized()
{
    for (Component* component = components; component; component = component->next)
        if (component->isCreated && !component->IsGone()) Journal::Guard([=] { component->OnResized(); });
}

void Object::TellChildrenChanged()
{
    if (IsGone()) return;
    for (Component* component = components; component; component = component->next)
        if (component->isCreated && !component->IsGone()) Journal::Guard([=] { component->OnChildrenChanged(); });
}

// ---- Switching

void Object::SetActive(bool active)
{
    isActive = active;
    Settle();
}

/// Lets the components hear what changed, when the whole tree knows it already.
void Object::Settle()
{
    const bool on = isActive && parent && parent->isOn && !IsGone();
    if (on == isOn) return;
    std::vector<Object*> changed;
    Switch(on, changed);
    const auto forEach = [&](auto call) {
        for (Object* const object : changed)
            for (Component* component = object->components; component; component = component->next) call(*component);
    };
    if (on) forEach([](Component& component) { component.Create(); });
    for (Object* const object : changed)
        if (!object->isOn) object->SwitchOff();
    forEach([](Component& component) { component.Settle(); });
}

void Object::Switch(bool on, std::vector<Object*>& changed)
{
    isOn = on;
    changed.push_back(this);
    // An inactive child keeps everything below it off when the parent goes on. One that is already
    // in the wanted state is skipped together with its subtree.
    for (Object* const child : Children())
        if (child->isActive && child->isOn != on) child->Switch(on, changed);
}

void Object::Join(Component& component)
{
    (lastComponent ? lastComponent->next : components) = &component;
    lastComponent = &component;
    if (IsGone()) return component.LetGo();
    component.Create();
    component.Settle();
}

// ---- Copying

Object& Object::Copy(Object* to) const
{
    CopyMap copies;
    // All twins must exist before references are redirected, because one may point to a part that
    // is copied later. The copy joins the tree last, so it is still switched off while its
    // references are put right.
    Object& copy = CopyTree(copies);
    copies.Sort();
    if (!copies.IsEmpty()) copy.RedirectTree(copies);
    copy.SetParent(to);
    return copy;
}

Object& Object::CopyTree(CopyMap& copies) const
{
    auto& copy = *new Object(name);
    copy.tag = tag;
    copy.survives = survives;
    copy.isActive = isActive;
    copy.position = position;
    copy.scale = scale;
    copy.angle = angle;
    copies.Add(*this, copy);
    for (const Component* component = components; component; component = component->next) {
        if (component->IsGone()) continue;
        Component& twin = component->GetClass().copy(*component, copy);
        twin.isEnabled = component->isEnabled;
        copies.Add(*component, twin);
    }
    const std::vector<Object*>& originals = Children();
    copy.children.reserve(originals.size());
    for (const Object* const child : originals) {
        Object& twin = child->CopyTree(copies);
        twin.parent = &copy;
        copy.children.push_back(&twin);
    }
    return copy;
}

void Object::RedirectTree(const CopyMap& copies)
{
    for (Component* component = components; component; component = component->next)
        component->GetClass().redirect(*component, copies);
    for (Object* const child : children) child->RedirectTree(copies);
}

// ---- Going

void Object::Destroy()
{
    if (IsGone() || this == &Stage::Root()) return;
    Go();
    if (parent) parent->TellChildrenChanged();
}

void Object::Go()
{
    DestroyQueue::Add(*this);
    Vanish();
    if (parent) parent->LoseChild();
    isOn = false;
    for (Component* component = components; component; component = component->next) component->Vanish();
    // A second pass, so that all the components have vanished before Go is called on the first.
    for (Component* component = components; component; component = component->next) component->Go();
    LetGo();
    // The list is read after the components' Go, so a child that was moved elsewhere by then is
    // spared; the test covers those that move during the walk.
    for (Object* const child : Children())
        if (!child->IsGone() && child->parent == this) child->Go();
}
