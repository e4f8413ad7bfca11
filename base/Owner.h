#pragma once

#include <atomic>
#include <cstdint>
#include <utility>

class Owner;

/// Knows whether an owner still lives, and may outlive it. Copies may be held on every thread.
class Life {
public:
    Life() = default;
    explicit Life(const Owner& owner);
    Life(const Life& other) : record(other.record)
    {
        if (record) record->holders.fetch_add(1, std::memory_order_relaxed);
    }
    Life(Life&& other) noexcept : record(std::exchange(other.record, nullptr)) {}
    Life& operator=(Life other) noexcept
    {
        std::swap(record, other.record);
        return *this;
    }
    ~Life() { Release(record); }

    /// Null once the owner is gone.
    Owner* Get() const { return record ? record->owner.load(std::memory_order_acquire) : nullptr; }

    friend bool operator==(const Life& a, const Life& b) { return a.record == b.record; }

private:
    friend Owner;
    struct Record {
        std::atomic<Owner*> owner;
        std::atomic<uint32_t> holders; // the owner is one of them
    };
    static void Release(Record* record)
    {
        if (record && record->holders.fetch_sub(1, std::memory_order_acq_rel) == 1) delete record;
    }

    Record* record = nullptr;
};

/// Something that must not outlive its owner: a task, a tween, a delay.
class Belonging {
public:
    Belonging() = default;
    Belonging(const Belonging&) = delete;
    Belonging& operator=(const Belonging&) = delete;

protected:
    virtual ~Belonging() { Leave(); }
    /// Until the owner goes, or already when it is switched off. If that has happened before, OnOwnerGone is called at once.
    void BelongTo(Owner& owner, bool onlyWhileOn = false);
    void Leave();
    /// The owner is gone, and this belongs to nobody any more.
    virtual void OnOwnerGone() = 0;

private:
    friend Owner;
    Belonging* next = nullptr;
    Belonging** link = nullptr; // what points here
    bool isOnlyWhileOn = false;
};

/// What subscriptions, tasks, tweens and delays belong to: when it goes, they end. Every object and component is one; a class of
/// another kind whose tasks use its fields calls LetGo at the start of its destructor.
class Owner {
public:
    Owner() = default;
    Owner(const Owner&) = delete;
    Owner& operator=(const Owner&) = delete;
    virtual ~Owner()
    {
        LetGo();
        Life::Release(record);
    }

    bool IsGone() const { return isGone; }
    /// Somebody has, or had, a reference to it.
    bool IsKnown() const { return record.load(std::memory_order_relaxed); }

protected:
    /// For everybody else it is gone from here on: references are empty, handlers are skipped.
    void Vanish();
    /// Vanishes and ends whatever belongs to it.
    void LetGo();
    /// Ends what belongs to it only while it is on.
    void SwitchOff();

    bool isOn = true;

private:
    friend Life;
    friend Belonging;
    mutable std::atomic<Life::Record*> record = nullptr; // made when somebody asks
    Belonging* belongings = nullptr;
    bool isGone = false;
};
