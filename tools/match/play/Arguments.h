#pragma once

#include "base/Enumeration.h"
#include "base/Text.h"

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
    explicit Arguments(std::vector<std::string> words) : words(std::move(words)) {}

    bool Take(std::string_view option);
    /// Only if it has this value.
    bool Take(std::string_view option, std::string_view value);
    std::optional<std::string> TakeText(std::string_view option);
    std::optional<int32_t> TakeNumber(std::string_view option, int32_t least, int32_t most);
    /// One of the names, in any case.
    template<NamedEnumeration E> std::optional<E> TakeName(std::string_view option, const std::vector<E>& allowed)
    {
        const std::optional<std::string> name = TakeText(option);
        return name ? std::optional(allowed[FindName(option, *name, Names(allowed))]) : std::nullopt;
    }
    /// Several with commas between them; none when the option is missing.
    template<NamedEnumeration E> std::vector<E> TakeNames(std::string_view option, const std::vector<E>& allowed)
    {
        std::vector<E> values;
        if (const std::optional<std::string> list = TakeText(option))
            for (const std::string& name : Split(*list, ',')) values.push_back(allowed[FindName(option, name, Names(allowed))]);
        return values;
    }
    /// The first word that is no option; ask for it when all options have been taken.
    std::optional<std::string> TakeWord();
    void Finish() const;

private:
    template<class E> static std::vector<std::string> Names(const std::vector<E>& values)
    {
        std::vector<std::string> names;
        for (const E value : values) names.push_back(EnumText(value));
        return names;
    }
    static size_t FindName(std::string_view option, std::string_view name, const std::vector<std::string>& names);

    std::vector<std::string> words;
};
