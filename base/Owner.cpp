/*
 * Ends what belongs to an owner when it goes or is switched off, and empties the references to it.
 * Belongings form a linked list that starts in the owner, the newest first. References share one
 * record, made for the first Life that asks.
 */
#include "base/Owner.h"

Life::Life(const Owner& owner)
{
    if (owner.isGone) return;
    record = owner.record.load(std::memory_order_acquire);
    if (!record) {
        // The new record counts 1 for the owner, and this Life makes it 2. If the exchange fails,
        // it loads the quicker thread's record instead.
        auto* made = new Record{const_cast<Owner*>(&owner), 1};
        if (owner.record.compare_exchange_strong(record, made, std::memory_order_acq_rel))
            record = made;
        else
            delete made; // another thread was quicker
    }
    record->holders.fetch_add(1, std::memory_order_relaxed);
}

void Belonging::BelongTo(Owner& owner, bool onlyWhileOn)
{
    Leave();
    if (owner.isGone || (onlyWhileOn && !owner.isOn)) return OnOwnerGone();
    isOnlyWhileOn = onlyWhileOn;
    next = owner.belongings;
    link = &owner.belongings;
    if (next) next->link = &next;
    owner.belongings = this;
}

void Belonging::Leave()
{
    if (!link) return;
    *link = next;
    if (next) next->link = link;
    next = nullptr;
    link = nullptr;
}

void Owner::Vanish()
{
    isGone = true;
    if (Life::Record* known = record.load(std::memory_order_acquire)) known->owner.store(nullptr, std::memory_order_release);
}

void Owner::LetGo()
{
    Vanish();
    // Starts from the head each time, as OnOwnerGone may remove others; isGone already keeps new
    // ones out.
    while (Belonging* belonging = belongings) {
        belonging->Leave();
        belonging->OnOwnerGone();
    }
}

void Owner::SwitchOff()
{
    isOn = false;
    for (Belonging* belonging = belongings; belonging;) {
        if (!belonging->isOnlyWhileOn) {
            belonging = belonging->next;
            continue;
        }
        belonging->Leave();
        belonging->OnOwnerGone();
        belonging = isOn ? nullptr : belongings; // whatever ended may have ended others
    }
}
