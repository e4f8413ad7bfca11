#pragma once

#include "stage/core/Object.h"

/// What the stage knows of a component's class. Nobody writes one down: Kind finds it out.
struct Class {
    std::string_view name;
    int order;
    bool starts, updates, updatesLate, hearsMoves;         // it overrides the hook
    Component& (*copy)(const Component& from, Object& to); // with the listed fields; all else starts anew
    void (*redirect)(Component& copy, const CopyMap& copies);
};

/// Which copy stands for which original while a tree is copied.
class CopyMap {
public:
    void Add(const Owner& original, Owner& copy)
    {
        if (original.IsKnown()) pairs.emplace_back(&original, &copy); // nobody can point to the others
    }
    bool IsEmpty() const { return pairs.empty(); }
    void Sort() { std::sort(pairs.begin(), pairs.end()); }

    /// Lets the references in any value that point into the copied tree point into the copy.
    template<class V> void Redirect(V& value) const
    {
        if constexpr (requires { value.GetLife(); }) {
            Owner* const original = value.GetLife().Get();
            if (Owner* const copy = Find(original)) value.Redirect(*original, *copy);
        } else if constexpr (HasFields<V>)
            ForEachField(value, [&](const auto&, auto& field) { Redirect(field); });
        else if constexpr (requires { value.second; })
            Redirect(value.second);
        else if constexpr (requires { value.begin() != value.end(); })
            for (auto&& element : value) Redirect(element);
        else if constexpr (requires { value.has_value(); })
            if (value) Redirect(*value);
    }
    Owner* Find(const Owner* original) const
    {
        const auto pair = std::lower_bound(pairs.begin(), pairs.end(), std::pair<const Owner*, Owner*>(original, nullptr));
        return pair != pairs.end() && pair->first == original ? pair->second : nullptr;
    }

private:
    std::vector<std::pair<const Owner*, Owner*>> pairs;
};

/// Whether the class uses the hook of Component as it stands there. A hook that cannot be looked at is taken for its own.
#define KEEPS_HOOK(HOOK) (requires { requires std::same_as<decltype(&T::HOOK), void (Component::*)()>; })

template<class T> struct ClassMaker {
    static Component& Copy(const Component& from, Object& to)
    {
        T& copy = to.Add<T>();
        if constexpr (HasFields<T>)
            FIELDS<T>([&](const auto&... f) { ((copy.*f.member = static_cast<const T&>(from).*f.member), ...); });
        return copy;
    }
    static void Redirect(Component& copy, const CopyMap& copies)
    {
        if constexpr (HasFields<T>) copies.Redirect(static_cast<T&>(copy));
    }
    static constexpr Class Make()
    {
        return {
            TypeName<T>(), T::ORDER, !KEEPS_HOOK(OnStarted), !KEEPS_HOOK(Update), !KEEPS_HOOK(LateUpdate), !KEEPS_HOOK(OnMoved),
            &Copy,         &Redirect};
    }
};
#undef KEEPS_HOOK

/// What every class of components inherits: Kind<Itself>, or Kind<Itself, Base> to continue another one.
template<class T, class Base = Component> class Kind : public Base {
public:
    using Base::Base;

    const Class& GetClass() const override
    {
        static constexpr Class CLASS = ClassMaker<T>::Make();
        return CLASS;
    }
};
