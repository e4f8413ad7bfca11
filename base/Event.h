#pragma once

#include "base/Handlers.h"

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
    /// An object that is no Owner has to take itself out before it goes.
    template<class T, class B>
    requires std::derived_from<T, B>
    void Add(T& who, void (B::*what)(A...)) { handlers.Add(Handler::template Operation<B>(who, what), Handler::OwnerOf(who)); }
    void Add(void (*what)(A...)) { handlers.Add(Handler::Function(what), nullptr); }
    [[nodiscard]] Subscription Add(const Owner& owner, std::function<void(A...)> what)
    {
        return Handler::Listen(handlers, owner, std::move(what));
    }

    /// Takes out the last one that is the same operation of the same object.
    template<class T, class B>
    requires std::derived_from<T, B>
    void Remove(T& who, void (B::*what)(A...)) { handlers.Remove(Handler::template Operation<B>(who, what)); }
    void Remove(void (*what)(A...)) { handlers.Remove(Handler::Function(what)); }
    /// The same operation of the same object is there.
    template<class T, class B>
    requires std::derived_from<T, B>
    bool Has(T& who, void (B::*what)(A...)) const { return handlers.Has(Handler::template Operation<B>(who, what)); }
    bool Has(void (*what)(A...)) const { return handlers.Has(Handler::Function(what)); }

    void Raise(A... arguments) const
    {
        Handlers::Walk walk(handlers);
        while (const Handlers::Target* const target = walk.Next()) Handler::Call(*target, arguments...);
    }
    /// For raisers who must reach everybody: the guard makes each call and catches what it throws.
    template<class G> void RaiseThrough(const G& guard, A... arguments) const
    {
        Handlers::Walk walk(handlers);
        while (const Handlers::Target* const target = walk.Next()) guard([&] { Handler::Call(*target, arguments...); });
    }

    bool HasHandlers() const { return handlers.HasAny(); }

private:
    using Handler = HandlerOf<A...>;

    Handlers handlers;
};
