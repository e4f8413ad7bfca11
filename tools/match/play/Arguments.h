#pragma once

#include "base/Enumeration.h"

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

/// What was written behind a program's name. Each option is taken once; whatever is left in the end is a mistake.
///
///     Arguments arguments(count, values);
///     const int32_t seed = arguments.TakeNumber("--seed", 1);
///     const bool isQuiet = arguments.Take("--quiet");
///     arguments.Finish();
class Arguments {
public:
    /// Tells whoever called the program what is wrong.
    class Error : public std::runtime_error {
    public:
        using std::runtime_error::runtime_error;
    };

    Arguments(int count, char** arguments) : words(arguments + 1, arguments + count) {}

    bool Take(std::string_view option);
    /// Only if it has this value.
    bool Take(std::string_view option, std::string_view value);
    std::optional<std::string> TakeText(std::string_view option);
    std::optional<int32_t> TakeNumber(std::string_view option, int32_t least, int32_t most);
    /// One of the names, in any case.
    template<NamedEnumeration E> std::optional<E> TakeName(std::string_view option, const std::vector<E>& allowed)
    {
        std::vector<std::string> names;
        for (const E value : allowed) names.push_back(EnumText(value));
        const std::optional<size_t> place = TakePlace(option, names);
        return place ? std::optional(allowed[*place]) : std::nullopt;
    }
    void Finish() const;

private:
    std::optional<size_t> TakePlace(std::string_view option, const std::vector<std::string>& names);

    std::vector<std::string> words;
};
