#pragma once

#include "base/Owner.h"
#include "base/SharedSlot.h"
#include "base/Token.h"

#include <algorithm>
#include <concepts>
#include <cstring>
#include <memory>
#include <vector>

/// What lies behind every Event and Signal: the list of those who listen, without the types of what they hear. So it is compiled
/// once, and not for each kind of event in each folder.
class Handlers {
public:
    /// Whom to call. HandlerOf makes and calls them.
    struct Target {
        void (*call)() = nullptr;
        void* who = nullptr;
        unsigned char what[2 * sizeof(void*)] = {}; // a pointer to a function, or to a member function
    };

    constexpr Handlers() = default;
    Handlers(const Handlers&) = delete;
    Handlers& operator=(const Handlers&) = delete;
    ~Handlers();

    /// With an owner, for no longer than that lives.
    void Add(const Target& target, const Owner* owner);
    /// The target's who is taken over, and destroyed once the token has ended and nobody is calling it.
    Token Keep(const Target& target, void (*destroy)(void* who), const Owner& owner);
    /// The last one that is the same.
    void Remove(const Target& target);
    bool Has(const Target& target) const;
    bool HasAny() const;

    struct Entry;
    using List = std::vector<std::shared_ptr<const Entry>>;

    /// Goes through the list as it was at the beginning, past those who are gone.
    class Walk {
    public:
        explicit Walk(const Handlers& handlers);
        ~Walk();
        const Target* Next();

    private:
        std::shared_ptr<const List> list;
        std::shared_ptr<void> held; // of the one that is being called
        size_t place = 0;
    };

private:
    void Append(const std::shared_ptr<const Entry>& entry);
    void Change(const std::function<void(List&)>& change);

    SharedSlot<const List> list;
};

/// The ways into and out of Handlers for those who hear these arguments.
template<class... A> struct HandlerOf {
    using Target = Handlers::Target;
    using Listener = std::function<void(A...)>;

    template<class B> static Target Operation(B& who, void (B::*what)(A...))
    {
        return Make(&who, what, [](const Target& target, A... arguments) {
            (static_cast<B*>(target.who)->*What<decltype(what)>(target))(std::forward<A>(arguments)...);
        });
    }
    static Target Function(void (*what)(A...))
    {
        return Make(nullptr, what,
                    [](const Target& target, A... arguments) { What<decltype(what)>(target)(std::forward<A>(arguments)...); });
    }
    static Token Listen(Handlers& handlers, const Owner& owner, Listener&& what)
    {
        const Target target = Make(new Listener(std::move(what)), 0, [](const Target& target, A... arguments) {
            (*static_cast<const Listener*>(target.who))(std::forward<A>(arguments)...);
        });
        return handlers.Keep(
            target, [](void* who) { delete static_cast<Listener*>(who); }, owner);
    }
    static void Call(const Target& target, A... arguments)
    {
        reinterpret_cast<Caller>(target.call)(target, std::forward<A>(arguments)...);
    }

    template<class T> static const Owner* OwnerOf(const T& who)
    {
        if constexpr (std::derived_from<T, Owner>)
            return &who;
        else
            return nullptr;
    }

private:
    using Caller = void (*)(const Target&, A...);

    template<class W> static Target Make(void* who, W what, Caller call)
    {
        static_assert(sizeof(W) <= sizeof(Target::what));
        Target target{reinterpret_cast<void (*)()>(call), who};
        std::memcpy(target.what, &what, sizeof(W));
        return target;
    }
    template<class W> static W What(const Target& target)
    {
        W what;
        std::memcpy(&what, target.what, sizeof(W));
        return what;
    }
};
