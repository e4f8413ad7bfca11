#pragma once

#include "base/Owner.h"
#include "base/SharedSlot.h"
#include "base/Token.h"

#include <algorithm>
#include <concepts>
#include <memory>
#include <vector>

/// Taking a function out of an event again: it hears nothing more once this goes.
using Subscription = Token;

/// A list of handlers that are called one after the other when something happened. Those who raise and those who listen never
/// know each other.
///
///     static inline Event<int> OnTurnStarted;
///     OnTurnStarted.Add(*this, &HudScreen::ShowTurn);                                    // until Remove, or until the screen goes
///     heard = OnTurnStarted.Add(*this, [this](int turn) { label->text = Text(turn); });  // until the subscription goes
///
/// A raise works on the list as it was when it began: who comes meanwhile hears the next one, who leaves may still hear this one,
/// and who is gone hears nothing. What a handler throws ends the raise and goes to the raiser. Handlers may come and leave on
/// every thread.
template<class... A> class Event {
public:
    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;

    /// An object that is no Owner has to take itself out before it goes.
    template<class T, class B>
    requires std::derived_from<T, B>
    void Add(T& who, void (B::*what)(A...)) { Append(std::make_shared<const Operation<B>>(who, OwnerOf(who), what)); }
    void Add(void (*what)(A...)) { Append(std::make_shared<const Function>(what)); }
    [[nodiscard]] Subscription Add(const Owner& owner, std::function<void(A...)> what)
    {
        const auto listener = std::make_shared<const Listener>(owner, std::move(what));
        Append(listener);
        return Subscription([held = std::weak_ptr(listener)] {
            if (const auto listener = held.lock()) listener->Leave();
        });
    }

    /// Takes out the last one that is the same operation of the same object.
    template<class T, class B>
    requires std::derived_from<T, B>
    void Remove(T& who, void (B::*what)(A...)) { Remove(Operation<B>(who, nullptr, what)); }
    void Remove(void (*what)(A...)) { Remove(Function(what)); }
    /// The same operation of the same object is there.
    template<class T, class B>
    requires std::derived_from<T, B>
    bool Has(T& who, void (B::*what)(A...)) const { return Has(Operation<B>(who, nullptr, what)); }
    bool Has(void (*what)(A...)) const { return Has(Function(what)); }

    void Raise(A... arguments) const
    {
        RaiseThrough([](const auto& call) { call(); }, std::forward<A>(arguments)...);
    }
    /// For raisers who must reach everybody: the guard makes each call and catches what it throws.
    template<class G> void RaiseThrough(const G& guard, A... arguments) const
    {
        const std::shared_ptr<const List> snapshot = handlers.Get();
        if (!snapshot) return;
        for (const auto& handler : *snapshot)
            if (handler->IsThere()) guard([&] { handler->Call(arguments...); });
    }

    bool HasHandlers() const
    {
        const std::shared_ptr<const List> snapshot = handlers.Get();
        return snapshot &&
               std::any_of(snapshot->begin(), snapshot->end(), [](const auto& handler) { return handler->IsThere(); });
    }

private:
    struct Handler {
        virtual ~Handler() = default;
        virtual bool IsThere() const { return true; }
        virtual void Call(A... arguments) const = 0;
        virtual bool Equals(const Handler&) const { return false; }
    };
    using List = std::vector<std::shared_ptr<const Handler>>;

    template<class B> struct Operation : Handler {
        B& who;
        void (B::*what)(A...);
        Life owner;
        bool isOwned;

        Operation(B& who, const Owner* owner, void (B::*what)(A...))
            : who(who), what(what), owner(owner ? Life(*owner) : Life()), isOwned(owner)
        {}
        bool IsThere() const override { return !isOwned || owner.Get(); }
        void Call(A... arguments) const override { (who.*what)(std::forward<A>(arguments)...); }
        bool Equals(const Handler& other) const override
        {
            const auto* same = dynamic_cast<const Operation*>(&other);
            return same && &same->who == &who && same->what == what && other.IsThere();
        }
    };
    struct Function : Handler {
        void (*what)(A...);

        explicit Function(void (*what)(A...)) : what(what) {}
        void Call(A... arguments) const override { what(std::forward<A>(arguments)...); }
        bool Equals(const Handler& other) const override
        {
            const auto* same = dynamic_cast<const Function*>(&other);
            return same && same->what == what;
        }
    };
    struct Listener : Handler {
        using What = std::function<void(A...)>;
        Life owner;
        /// Whoever calls it keeps it, and what it holds, until it comes back.
        mutable SharedSlot<const What> what;

        Listener(const Owner& owner, What what) : owner(owner), what(std::make_shared<const What>(std::move(what))) {}
        bool IsThere() const override { return what.Get() && owner.Get(); }
        void Call(A... arguments) const override
        {
            if (const auto held = what.Get()) (*held)(std::forward<A>(arguments)...);
        }
        void Leave() const { what.Set(nullptr); }
    };

    template<class T> static const Owner* OwnerOf(const T& who)
    {
        if constexpr (std::derived_from<T, Owner>)
            return &who;
        else
            return nullptr;
    }

    bool Has(const Handler& handler) const
    {
        const std::shared_ptr<const List> snapshot = handlers.Get();
        return snapshot &&
               std::any_of(snapshot->begin(), snapshot->end(), [&](const auto& other) { return handler.Equals(*other); });
    }
    void Append(std::shared_ptr<const Handler> handler)
    {
        Change([&](List& list) {
            std::erase_if(list, [](const auto& old) { return !old->IsThere(); });
            list.push_back(handler);
        });
    }
    void Remove(const Handler& handler)
    {
        Change([&](List& list) {
            const auto last = std::find_if(list.rbegin(), list.rend(), [&](const auto& other) { return handler.Equals(*other); });
            if (last != list.rend()) list.erase(std::next(last).base());
        });
    }
    /// A list is never changed in place: somebody may be walking it.
    template<class F> void Change(F change)
    {
        std::shared_ptr<const List> old = handlers.Get();
        std::shared_ptr<const List> changed;
        do {
            auto list = old ? std::make_shared<List>(*old) : std::make_shared<List>();
            change(*list);
            changed = list->empty() ? nullptr : std::move(list);
        } while (!handlers.Replace(old, changed));
    }

    SharedSlot<const List> handlers;
};
