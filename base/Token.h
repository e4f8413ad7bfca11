#pragma once

#include <functional>
#include <utility>

/// Runs its function when it goes. Whoever blocks the input, shows a loader or subscribes gets one and keeps it as long as that
/// has to last; nobody can forget to undo.
class [[nodiscard]] Token {
public:
    Token() = default;
    explicit Token(std::function<void()> atEnd) : atEnd(std::move(atEnd)) {}
    Token(Token&& other) noexcept : atEnd(std::exchange(other.atEnd, nullptr)) {}
    Token& operator=(Token&& other) noexcept
    {
        Token old(std::exchange(atEnd, std::exchange(other.atEnd, nullptr)));
        return *this;
    }
    ~Token() { End(); }

    void End()
    {
        if (const auto run = std::exchange(atEnd, nullptr)) run();
    }
    /// Lets go without running anything.
    void Forget() { atEnd = nullptr; }
    explicit operator bool() const { return atEnd != nullptr; }

private:
    std::function<void()> atEnd;
};
