#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

/// An identifier of 128 bits. Its text is 32 lower-case hexadecimal digits in groups: 8-4-4-4-12.
class Guid {
public:
    constexpr Guid() = default;
    explicit constexpr Guid(const std::array<uint8_t, 16>& bytes) : bytes(bytes) {}

    /// A new one that nobody else has.
    static Guid New();
    /// The text form, in either case; nothing else.
    static std::optional<Guid> Parse(std::string_view text);

    bool IsEmpty() const { return *this == Guid(); }
    std::string ToString() const;
    const std::array<uint8_t, 16>& Bytes() const { return bytes; }

    friend constexpr auto operator<=>(const Guid&, const Guid&) = default;

private:
    std::array<uint8_t, 16> bytes{};
};

template<> struct std::hash<Guid> {
    size_t operator()(const Guid& id) const
    {
        size_t hash = 0;
        for (const uint8_t byte : id.Bytes()) hash = hash * 31 + byte;
        return hash;
    }
};
