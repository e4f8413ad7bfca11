#pragma once

#include "base/Event.h"
#include "base/Token.h"

/// What a button, a view or a model tells those who asked it, each thing once: a click, a new choice, data that has come.
///
///     button.onClicked.Add(*this, &Shop::Open);                         // until Remove or Clear, or until the shop goes
///     model.onLoaded.AddOneShot(*this, [this](const News& news) { … }); // only the next time
///
/// The same operation of the same object is never there twice. Who is added or removed while it is told, is so from the next time on.
template<class... A> class SignalPayload {
public:
    SignalPayload() = default;
    SignalPayload(const SignalPayload&) = delete;
    SignalPayload& operator=(const SignalPayload&) = delete;

    void Add(auto& who, auto what) { AddTo(*listeners, who, std::move(what)); }
    /// Heard once, after all others.
    void AddOneShot(auto& who, auto what) { AddTo(*oneshots, who, std::move(what)); }
    template<class T, class B> void Remove(T& who, void (B::*what)(A...))
    {
        listeners->Remove(who, what);
        oneshots->Remove(who, what);
    }
    void Clear()
    {
        listeners = MakeList();
        oneshots = MakeList();
    }

    bool HasListeners() const { return listeners->HasHandlers() || oneshots->HasHandlers(); }

    /// Throws what a listener throws, and when one of them tells the same signal again.
    void Dispatch(A... payload)
    {
        if (dispatchLock) throw std::logic_error("Dispatching while dispatching");
        dispatchLock = true;
        const Token unlock([this] { dispatchLock = false; });
        const List always = listeners, once = std::exchange(oneshots, MakeList());
        always->Raise(payload...);
        once->Raise(payload...);
    }

private:
    using List = std::shared_ptr<Event<A...>>;
    static List MakeList() { return std::make_shared<Event<A...>>(); }

    template<class T, class B> void AddTo(Event<A...>& list, T& who, void (B::*what)(A...))
    {
        if (!listeners->Has(who, what) && !oneshots->Has(who, what)) list.Add(who, what);
    }
    void AddTo(Event<A...>& list, const Owner& owner, std::function<void(A...)> what)
    {
        if (what) list.Add(owner, std::move(what)).Forget(); // it stays for as long as the owner does
    }

    List listeners = MakeList(), oneshots = MakeList();
    bool dispatchLock = false;
};

using Signal = SignalPayload<>;
