#pragma once

#include "stage/core/Component.h"
#include "stage/core/Geometry.h"

#include <string>
#include <vector>

enum class Keep : uint8_t { Local, World };
enum class Hidden : uint8_t { Skip, Include };

/// Everything on the stage is an object: a name, a place in its parent, children in their order, and components that do or show
/// something. Most come from templates (Template::Make); code can put them together as well:
///
///     Object& lamp = Object::Make("Lamp", &wall);
///     lamp.SetPosition({0, 2});
///     lamp.Add<Lantern>().seconds = 3;
///
/// Destroy works at once for everybody else: references are empty, nobody finds or draws it, what belonged to it has ended, and
/// its hooks have run, from the top down. What a hook moves elsewhere lives on. The memory goes at the end of the frame, so a
/// plain pointer is good until then; whoever keeps one longer keeps a Ref.
///
/// All of this belongs to the main thread.
class Object final : public Owner {
public:
    /// A new one, last among the children of the parent; without one it stands directly on the stage.
    static Object& Make(std::string name, Object* parent = nullptr);

    std::string name;
    int tag = 0;
    bool survives = false; // when the scene changes

    /// Null only for the stage itself.
    Object* Parent() const { return parent; }
    /// In their order, the last one in front. Whoever changes the tree while walking the list goes on with the list as it was.
    const std::vector<Object*>& Children() const;
    /// Place −1 is the last, in front. Below something that is gone it goes, too.
    void SetParent(Object* parent, Keep keep = Keep::Local, int place = -1);
    /// Among its siblings.
    int Place() const;
    bool IsBelow(const Object& other) const;

    void SetActive(bool active);
    bool IsActive() const { return isActive; }
    bool IsActiveInTree() const { return isOn; }

    Vec2 position; // in the parent; read freely, change with the operations below
    Vec2 scale{1, 1};
    float angle = 0;
    void SetPosition(Vec2 position);
    void SetScale(Vec2 scale);
    void SetScale(float scale) { SetScale(Vec2{scale, scale}); }
    void SetAngle(float angle);
    void SetWorldPosition(Vec2 position);
    Vec2 WorldPosition() const { return World().origin; }
    Vec2 ToWorld(Vec2 place) const { return World() * place; }
    Vec2 ToLocal(Vec2 place) const { return World().Inverse() * place; }
    const Matrix& World() const;

    /// The first component of a class, or with an interface; null when there is none.
    template<class T> T* Get() const
    {
        for (Component* component = components; component; component = component->next)
            if (!component->IsGone() || IsGone())
                if (T* const found = dynamic_cast<T*>(component)) return found;
        return nullptr;
    }
    template<class T> T& Add()
    {
        adding = this; // Component's constructor takes it
        T& component = *new T;
        Join(component);
        return component;
    }
    template<class T> std::vector<T*> GetAll() const
    {
        std::vector<T*> found;
        CollectHere(found);
        return found;
    }
    /// The nearest one, from here upwards.
    template<class T> T* Above() const
    {
        for (const Object* at = this; at; at = at->parent)
            if (T* const found = at->Get<T>()) return found;
        return nullptr;
    }
    /// All of them, from here downwards; those below inactive objects only when asked for.
    template<class T> std::vector<T*> Below(Hidden hidden = Hidden::Skip) const
    {
        std::vector<T*> found;
        Collect(found, hidden);
        return found;
    }
    /// By names, like "Header/Label"; ".." is the parent. Null when there is none.
    Object* Find(std::string_view path) const;

    /// With everything below it. Takes the fields that the classes list; references into the tree point into the copy.
    Object& Copy(Object* parent = nullptr) const;
    void Destroy();

    /// What templates set on an object itself.
    static constexpr auto Fields()
    {
        return FieldList(Field{"position", &Object::position}, Field{"scale", &Object::scale}, Field{"angle", &Object::angle},
                         Field{"tag", &Object::tag}, Field{"active", &Object::isActive}, Field{"survives", &Object::survives});
    }

    /// For the layout: calls OnResized of its components.
    void TellResized();

private:
    friend Component;
    friend class Stage;
    friend class Template;
    friend class DestroyQueue;

    explicit Object(std::string name) : name(std::move(name)) { isOn = false; }
    ~Object() override;

    void Join(Component& component);
    void Settle();
    void Switch(bool on, std::vector<Object*>& changed);
    void Go();
    void Moved();
    void LoseChild();
    void TakeChild(Object& child, int place);
    void TellChildrenChanged();
    Object& CopyTree(class CopyMap& copies) const;
    void RedirectTree(const CopyMap& copies);
    template<class T> void CollectHere(std::vector<T*>& found) const
    {
        for (Component* component = components; component; component = component->next)
            if (!component->IsGone() || IsGone())
                if (T* const one = dynamic_cast<T*>(component)) found.push_back(one);
    }
    template<class T> void Collect(std::vector<T*>& found, Hidden hidden) const
    {
        CollectHere(found);
        for (const Object* child : Children())
            if (child->isActive || hidden == Hidden::Include) child->Collect(found, hidden);
    }

    static inline Object* adding = nullptr;

    Object* parent = nullptr;
    mutable std::vector<Object*> children;
    Component* components = nullptr;
    Component* lastComponent = nullptr;
    mutable Matrix world;
    mutable bool isWorldKnown = false;
    mutable bool hasLost = false; // children that still stand in the list
    bool isActive = true;
};
