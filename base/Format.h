#pragma once

#include "base/Enumeration.h"

#include <concepts>
#include <exception>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>

/// Texts with numbered places: Format("{0} of {1:000}", name, 7) gives "Warrior of 007".
///
/// A place is {index}, {index,width} (a negative width fills on the right) or {index:form}; {{ and }} are braces. Numbers are
/// written the same in every language, real ones with the fewest digits that read back the same. The forms of numbers are
/// D, F, N and X with a count of digits, and patterns of 0, #, comma and point. A place without argument throws FormatError.

class FormatError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

void AppendInteger(std::string& text, int64_t value, std::string_view form);
void AppendUnsigned(std::string& text, uint64_t value, std::string_view form);
void AppendReal(std::string& text, double value, std::string_view form);
void AppendReal(std::string& text, float value, std::string_view form);

/// Writes one value as a place does. A type of one's own gets there by a ToString(), with the form as argument if it takes one.
template<class T> void AppendValue(std::string& text, const T& value, std::string_view form)
{
    if constexpr (std::same_as<T, bool>)
        text += value ? "True" : "False";
    else if constexpr (std::same_as<T, char>)
        text += value;
    else if constexpr (std::signed_integral<T>) {
        if (form.starts_with('X') || form.starts_with('x'))
            AppendUnsigned(text, std::make_unsigned_t<T>(value), form);
        else
            AppendInteger(text, value, form);
    } else if constexpr (std::unsigned_integral<T>)
        AppendUnsigned(text, value, form);
    else if constexpr (std::floating_point<T>)
        AppendReal(text, value, form);
    else if constexpr (std::is_enum_v<T>)
        text += EnumText(value);
    else if constexpr (std::convertible_to<const T&, std::string_view>) {
        if constexpr (std::is_pointer_v<T>)
            if (!value) return; // other libraries say "no text" like this
        text += std::string_view(value);
    } else if constexpr (std::derived_from<T, std::exception>)
        text += value.what();
    else if constexpr (requires { value.ToString(form); })
        text += value.ToString(form);
    else if constexpr (requires { value.ToString(); })
        text += value.ToString();
    else
        AppendValue(text, value(), form); // a function, called only when somebody reads the text
}

/// A value on its way into a text. It is not copied and not written before somebody asks for it.
class FormatArgument {
public:
    template<class T>
    requires(!std::same_as<T, FormatArgument>) FormatArgument(const T& value)
        : value(&value), append([](std::string& text, const void* v, std::string_view form) {
              AppendValue(text, *static_cast<const T*>(v), form);
          })
    {}
    void AppendTo(std::string& text, std::string_view form) const { append(text, value, form); }

private:
    const void* value;
    void (*append)(std::string&, const void*, std::string_view);
};

using FormatArguments = std::span<const FormatArgument>;

std::string FormatWith(std::string_view format, FormatArguments arguments);

template<class... A> std::string Format(std::string_view format, const A&... arguments)
{
    if constexpr (sizeof...(A) == 0)
        return FormatWith(format, {});
    else {
        const FormatArgument list[] = {arguments...};
        return FormatWith(format, list);
    }
}
