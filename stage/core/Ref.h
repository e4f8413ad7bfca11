#pragma once

#include "base/Description.h"
#include "base/Exceptions.h"
#include "base/Owner.h"

/// Points to an object, a component or an interface that a component inherits, and is empty once that is gone. Whoever keeps a
/// plain pointer longer than a frame keeps one of these instead. Using an empty one throws.
///
///     Ref<Unit> target;
///     if (target) target->Damage(10);
template<class T> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* to) : pointer(to), life(to ? Life(AsOwner(*to)) : Life()) {}
    Ref(T& to) : Ref(&to) {}
    template<class D>
    requires std::convertible_to<D*, T*> Ref(const Ref<D>& other) : Ref(other.Get()) {}

    /// Null when it is empty.
    T* Get() const { return life.Get() ? pointer : nullptr; }
    explicit operator bool() const { return life.Get(); }
    T* operator->() const { return &**this; }
    T& operator*() const
    {
        if (T* const there = Get()) return *there;
        throw DerevuvoNullNotAllowedException("A Ref was used that is empty");
    }

    /// Empty ones are equal.
    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

    /// For a copy of what it points to: points to the same part of that one.
    void Redirect(Owner& from, Owner& to)
    {
        const std::ptrdiff_t offset = reinterpret_cast<char*>(pointer) - reinterpret_cast<char*>(&from);
        pointer = reinterpret_cast<T*>(reinterpret_cast<char*>(&to) + offset);
        life = Life(to);
    }
    const Life& GetLife() const { return life; }

private:
    static const Owner& AsOwner(const T& to)
    {
        if constexpr (std::derived_from<T, Owner>)
            return to;
        else
            return dynamic_cast<const Owner&>(to);
    }

    T* pointer = nullptr;
    Life life;
};

/// The mark of a reference that a template may leave empty.
struct Optional {};

template<class T> struct Describer<Ref<T>> {
    static constexpr Description Make()
    {
        Description d{Description::Form::Other};
        d.name = TypeName<T>();
        d.count = [](const void* ref) -> size_t { return *static_cast<const Ref<T>*>(ref) ? 1 : 0; };
        d.equal = [](const void* a, const void* b) { return *static_cast<const Ref<T>*>(a) == *static_cast<const Ref<T>*>(b); };
        d.print = [](const void* ref) -> std::string { return *static_cast<const Ref<T>*>(ref) ? "a reference" : "none"; };
        d.point = [](void* ref, Owner* to) {
            T* const target = dynamic_cast<T*>(to);
            if (target || !to) *static_cast<Ref<T>*>(ref) = target;
            return target || !to;
        };
        return d;
    }
};
