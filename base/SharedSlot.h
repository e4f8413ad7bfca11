#pragma once

#include <atomic>
#include <memory>
#include <thread>
#include <utility>

/// A shared pointer that several threads read and exchange. The standard library's atomic one lets readers and writers meet on
/// machines that reorder memory (GCC 12).
template<class T> class SharedSlot {
public:
    std::shared_ptr<T> Get() const
    {
        if (!isFilled.load(std::memory_order_acquire)) return nullptr;
        const Hold hold(isHeld);
        return value;
    }
    void Set(std::shared_ptr<T> next)
    {
        const Hold hold(isHeld);
        Swap(next);
    }
    /// Only when the old value is still there; else old becomes the one that is.
    bool Replace(std::shared_ptr<T>& old, std::shared_ptr<T> next)
    {
        std::shared_ptr<T> gone; // only when the slot is free again: whatever it holds may come back here
        const Hold hold(isHeld);
        if (value != old) {
            gone = std::exchange(old, value);
            return false;
        }
        Swap(next);
        return true;
    }

private:
    struct Hold { // for the few steps of copying a pointer
        std::atomic_flag& flag;
        explicit Hold(std::atomic_flag& flag) : flag(flag)
        {
            while (flag.test_and_set(std::memory_order_acquire)) std::this_thread::yield();
        }
        ~Hold() { flag.clear(std::memory_order_release); }
    };

    /// What was there goes with the caller's argument, which outlives the hold.
    void Swap(std::shared_ptr<T>& next)
    {
        value.swap(next);
        isFilled.store(value != nullptr, std::memory_order_release);
    }

    std::shared_ptr<T> value;
    std::atomic<bool> isFilled = false;
    mutable std::atomic_flag isHeld;
};
