#pragma once

#include "base/Format.h"

#include <optional>
#include <vector>

/// One value of an event: its text, and what it was, for numbers are sent as numbers. Enumerations are their names.
class AnalyticsValue {
public:
    enum class Type { Absent, Text, Bool, Int, Long, OtherInteger, Float, Double, Other };

    AnalyticsValue() = default;
    template<class T>
    requires(!std::same_as<std::remove_cvref_t<T>, AnalyticsValue>) AnalyticsValue(const T& value) : type(TypeOf<T>())
    {
        AppendValue(text, value, "");
    }
    template<class T> AnalyticsValue(const std::optional<T>& value)
    {
        if (value) *this = AnalyticsValue(*value);
    }

    Type type = Type::Absent;
    std::string text;

    bool operator==(const AnalyticsValue&) const = default;

private:
    template<class T> static constexpr Type TypeOf()
    {
        if constexpr (std::same_as<T, bool>)
            return Type::Bool;
        else if constexpr (std::same_as<T, int32_t>)
            return Type::Int;
        else if constexpr (std::same_as<T, int64_t>)
            return Type::Long;
        else if constexpr (std::integral<T>)
            return Type::OtherInteger;
        else if constexpr (std::same_as<T, float>)
            return Type::Float;
        else if constexpr (std::same_as<T, double>)
            return Type::Double;
        else if constexpr (std::convertible_to<const T&, std::string_view>)
            return Type::Text;
        else
            return Type::Other;
    }
};

/// In the order in which they are sent.
using AnalyticsParameters = std::vector<std::pair<std::string, AnalyticsValue>>;
