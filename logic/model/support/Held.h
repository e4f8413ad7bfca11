#pragma once

#include "base/Description.h"
#include "base/Exceptions.h"

#include <memory>

/// The owner of a record that may not be there: the unit, the improvement or the resource of a tile. Copies share the record, so
/// a killed unit can still be priced and drawn after its tile has let go. Using an empty one throws.
///
///     if (tile.unit) tile.unit->health = 10;
///     tile.resource = MakeHeld<ResourceState>(ResourceData::Type::Fruit);
template<class T> class Held {
public:
    Held() = default;
    Held(std::nullptr_t) {}
    explicit Held(std::shared_ptr<T> record) : record(std::move(record)) {}

    /// Puts a new record here and gives it.
    template<class... A> T& emplace(A&&... arguments)
    {
        record = std::make_shared<T>(std::forward<A>(arguments)...);
        return *record;
    }

    explicit operator bool() const { return record != nullptr; }
    T* operator->() { return Get(record); }
    const T* operator->() const { return Get(record); }
    T& operator*() { return *Get(record); }
    const T& operator*() const { return *Get(record); }
    /// The record or null.
    T* TryGet() { return record.get(); }
    const T* TryGet() const { return record.get(); }

    /// The same record, not an equal one.
    friend bool operator==(const Held&, const Held&) = default;
    friend bool operator==(const Held& held, const T* other) { return held.record.get() == other; }

private:
    static T* Get(const std::shared_ptr<T>& record)
    {
        if (!record) Fail();
        return record.get();
    }
    [[noreturn]] static void Fail() { throw DerevuvoNullNotAllowedException("There is no such record here"); }

    std::shared_ptr<T> record;
};

template<class T, class... A> Held<T> MakeHeld(A&&... arguments)
{
    return Held<T>(std::make_shared<T>(std::forward<A>(arguments)...));
}

template<class T> struct Describer<Held<T>> : OptionalDescriber<Held<T>, T, [](auto& o) -> void* { return &o.emplace(); }> {};
