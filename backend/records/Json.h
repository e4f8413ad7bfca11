#pragma once

#include "base/Description.h"

#include <nlohmann/json_fwd.hpp>

#include <stdexcept>

/// Records and plain values as JSON. Everything about a record's form stands in its list of fields.
///
///     std::string text = ToJson(request, JsonForm::HUB);
///     auto reply = FromJson<ServerResponse<GameViewModel>>(text);
///
/// Numbers keep their value or fail: nothing is rounded, cut or made of a truth value. Enumerations are numbers, bytes are Base64,
/// and a member that may be absent is null.

/// The text or value does not fit its type. The message names the record and the member, never what stood there.
class JsonError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

struct JsonForm {
    /// Writes member names with a small first letter.
    bool camelCase = false;
    /// Reads only names with exactly the declared letters; otherwise the case of A to Z makes no difference.
    bool exactNames = false;

    static const JsonForm DECLARED; // HTTP, files
    static const JsonForm HUB;
};
inline constexpr JsonForm JsonForm::DECLARED{};
inline constexpr JsonForm JsonForm::HUB{.camelCase = true};

std::string ToJson(const Description& type, const void* value, JsonForm form);
/// Members that the text lacks keep what the value holds.
void FromJson(const Description& type, void* value, std::string_view text, JsonForm form);

template<class T> std::string ToJson(const T& value, JsonForm form = {}) { return ToJson(Describe<T>(), &value, form); }
template<class T> T FromJson(std::string_view text, JsonForm form = {})
{
    T value{};
    FromJson(Describe<T>(), &value, text, form);
    return value;
}

// The same between JSON that is already taken apart and a value.

nlohmann::ordered_json WriteJson(const Description& type, const void* value, JsonForm form = {});
void ReadJson(const Description& type, void* value, const nlohmann::ordered_json& json, JsonForm form = {});
template<class T> T ReadJson(const nlohmann::ordered_json& json, JsonForm form = {})
{
    T value{};
    ReadJson(Describe<T>(), &value, json, form);
    return value;
}
