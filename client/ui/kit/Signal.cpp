/*
 * Keeps lasting and one-time listeners in two lists and calls them in that order.
 */
#include "client/ui/kit/Signal.h"

#include <stdexcept>

SignalBase::SignalBase() { Clear(); }

SignalBase::~SignalBase() = default;

void SignalBase::Clear()
{
    // New lists instead of emptied ones, since Tell may still be walking the old.
    listeners = std::make_shared<Handlers>();
    oneshots = std::make_shared<Handlers>();
}

bool SignalBase::HasListeners() const { return listeners->HasAny() || oneshots->HasAny(); }

void SignalBase::AddOnce(Handlers& list, const Handlers::Target& target, const Owner* owner)
{
    // Looks in both lists, so a lasting listener cannot also be added as a one-time one, nor the
    // reverse.
    if (!listeners->Has(target) && !oneshots->Has(target)) list.Add(target, owner);
}

void SignalBase::Remove(const Handlers::Target& target)
{
    listeners->Remove(target);
    oneshots->Remove(target);
}

void SignalBase::Tell(const std::function<void(const Handlers::Target&)>& call)
{
    if (dispatchLock) throw std::logic_error("Dispatching while dispatching");
    dispatchLock = true;
    const Token unlock([this] { dispatchLock = false; });
    // The one-time list is swapped out before the first call: what is added meanwhile waits for
    // the next time, and a listener that throws does not bring the old ones back.
    for (const auto& list : {listeners, std::exchange(oneshots, std::make_shared<Handlers>())}) {
        Handlers::Walk walk(*list);
        while (const Handlers::Target* const target = walk.Next()) call(*target);
    }
}
