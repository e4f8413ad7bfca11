/*
 * Keeps a list of call targets that may change while others walk it. Each change builds a new list
 * and swaps it in, so a walk goes on with the one it took. Entries whose owner or kept object has
 * gone are passed over by readers and swept out when the next one is added.
 */
#include "base/Handlers.h"

#include <algorithm>

struct Handlers::Entry {
    Target target;
    Life owner;
    bool isOwned = false, isKept = false;
    /// Whoever calls it holds it, and what it holds, until it comes back.
    mutable SharedSlot<void> kept;

    bool IsThere() const { return (!isOwned || owner.Get()) && (!isKept || kept.Get()); }
    bool Is(const Target& other) const
    {
        // The whole of what is compared, so bytes that a short pointer leaves unused must be zero.
        // A kept entry never matches: its token ends it.
        return target.who == other.who && std::memcmp(target.what, other.what, sizeof other.what) == 0 && !isKept && IsThere();
    }
};

Handlers::~Handlers() = default;

void Handlers::Add(const Target& target, const Owner* owner)
{
    Append(std::make_shared<const Entry>(target, owner ? Life(*owner) : Life(), owner != nullptr));
}

Token Handlers::Keep(const Target& target, void (*destroy)(void* who), const Owner& owner)
{
    const std::shared_ptr<void> who(target.who, destroy);
    const auto entry = std::make_shared<const Entry>(target, Life(owner), true, true);
    entry->kept.Set(who);
    Append(entry);
    // Held weakly, so the token may outlive the list. Emptying the slot leaves the object to
    // whichever walk still holds it.
    return Token([held = std::weak_ptr(entry)] {
        if (const auto entry = held.lock()) entry->kept.Set(nullptr);
    });
}

void Handlers::Remove(const Target& target)
{
    Change([&](List& entries) {
        // In a list A, B, A the search stops at index 2; a reverse iterator's base lies one
        // further, hence the step before erasing.
        const auto last = std::find_if(entries.rbegin(), entries.rend(), [&](const auto& entry) { return entry->Is(target); });
        if (last != entries.rend()) entries.erase(std::next(last).base());
    });
}

bool Handlers::Has(const Target& target) const
{
    const std::shared_ptr<const List> entries = list.Get();
    return entries && std::ranges::any_of(*entries, [&](const auto& entry) { return entry->Is(target); });
}

bool Handlers::HasAny() const
{
    const std::shared_ptr<const List> entries = list.Get();
    return entries && std::ranges::any_of(*entries, [](const auto& entry) { return entry->IsThere(); });
}

void Handlers::Append(const std::shared_ptr<const Entry>& entry)
{
    Change([&](List& entries) {
        std::erase_if(entries, [](const auto& old) { return !old->IsThere(); });
        entries.push_back(entry);
    });
}

/// A list is never changed in place: somebody may be walking it.
void Handlers::Change(const std::function<void(List&)>& change)
{
    std::shared_ptr<const List> old = list.Get();
    std::shared_ptr<const List> changed;
    // Another thread may have swapped the list meanwhile, so change can run several times and must
    // touch only the list it is given. The loop relies on Replace to refresh old when it fails.
    do {
        auto entries = old ? std::make_shared<List>(*old) : std::make_shared<List>();
        change(*entries);
        changed = entries->empty() ? nullptr : std::move(entries);
    } while (!list.Replace(old, changed));
}

Handlers::Walk::Walk(const Handlers& handlers) : list(handlers.list.Get()) {}

Handlers::Walk::~Walk() = default;

const Handlers::Target* Handlers::Walk::Next()
{
    // Lets go of the previous object, so a kept target is good only until the next call.
    held = nullptr;
    while (list && place < list->size()) {
        const Entry& entry = *(*list)[place++];
        if (entry.isOwned && !entry.owner.Get()) continue;
        held = entry.kept.Get();
        if (held || !entry.isKept) return &entry.target;
    }
    return nullptr;
}
