#pragma once

#include "base/Description.h"

#include <memory>

/// A JSON text from outside, or a piece of one, for those who must look into it before they know its type. It is read by the rules
/// of Json.h, and what does not fit throws a JsonError. Copies are cheap.
class ParsedJson {
public:
    static constexpr int MAX_DEPTH = 64;

    explicit ParsedJson(std::string_view text);

    bool IsNull() const;
    bool IsList() const;
    /// Of an object, by its name in any case.
    std::optional<ParsedJson> Member(std::string_view name) const;
    /// Of a list, or the values of an object; else none.
    std::vector<ParsedJson> Elements() const;

    void Read(const Description& type, void* value) const;
    template<class T> T Read() const
    {
        T value{};
        Read(Describe<T>(), &value);
        return value;
    }

private:
    ParsedJson(const ParsedJson& whole, const void* piece) : json(whole.json, piece) {}

    std::shared_ptr<const void> json; // of a type that only Json.cpp knows
};
