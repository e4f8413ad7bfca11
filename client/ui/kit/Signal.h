#pragma once

#include "base/Event.h"
#include "base/Token.h"

/// The half of a signal that does not depend on what it tells.
class SignalBase {
public:
    SignalBase();
    SignalBase(const SignalBase&) = delete;
    SignalBase& operator=(const SignalBase&) = delete;
    ~SignalBase();

    void Clear();
    bool HasListeners() const;

protected:
    void AddOnce(Handlers& list, const Handlers::Target& target, const Owner* owner);
    void Remove(const Handlers::Target& target);
    void Tell(const std::function<void(const Handlers::Target&)>& call);

    std::shared_ptr<Handlers> listeners, oneshots;

private:
    bool dispatchLock = false;
};

/// What a button, a view or a model tells those who asked it, each thing once: a click, a new choice, data that has come.
///
///     button.onClicked.Add(*this, &Shop::Open);                         // until Remove or Clear, or until the shop goes
///     model.onLoaded.AddOneShot(*this, [this](const News& news) { … }); // only the next time
///
/// The same operation of the same object is never there twice. Who is added or removed while it is told, is so from the next time on.
template<class... A> class SignalPayload : public SignalBase {
public:
    void Add(auto& who, auto what) { AddTo(*listeners, who, std::move(what)); }
    /// Heard once, after all others.
    void AddOneShot(auto& who, auto what) { AddTo(*oneshots, who, std::move(what)); }
    template<class T, class B> void Remove(T& who, void (B::*what)(A...))
    {
        SignalBase::Remove(Handler::template Operation<B>(who, what));
    }

    /// Throws what a listener throws, and when one of them tells the same signal again.
    void Dispatch(A... payload)
    {
        Tell([&](const Handlers::Target& target) { Handler::Call(target, payload...); });
    }

private:
    using Handler = HandlerOf<A...>;

    template<class T, class B> void AddTo(Handlers& list, T& who, void (B::*what)(A...))
    {
        AddOnce(list, Handler::template Operation<B>(who, what), Handler::OwnerOf(who));
    }
    void AddTo(Handlers& list, const Owner& owner, std::function<void(A...)> what)
    {
        if (what) Handler::Listen(list, owner, std::move(what)).Forget(); // it stays for as long as the owner does
    }
};

using Signal = SignalPayload<>;
