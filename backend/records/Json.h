#pragma once

#include "base/Description.h"

#include <nlohmann/json_fwd.hpp>

#include <stdexcept>

/// Records and plain values as JSON. Everything about a record's form stands in its list of fields.
///
///     std::string text = ToJson(request, JsonNames::CamelCase);
///     auto reply = FromJson<ServerResponse<GameViewModel>>(text);
///
/// Numbers keep their value or fail: nothing is rounded, cut or made of a truth value. Enumerations are numbers, bytes are Base64,
/// and a member that may be absent is null. Reading takes member names in either form, in any order, and ignores those it does not
/// know; members that the text lacks keep their defaults.

/// The text or value does not fit its type. The message names the record and the member, never what stood there.
class JsonError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

enum class JsonNames : uint8_t {
    Declared,  // over HTTP and in files
    CamelCase, // on the hub
};

/// GameId becomes gameId, ID becomes id and LZ4Compressed lZ4Compressed.
std::string ToCamelCase(std::string_view name);

std::string ToJson(const Description& type, const void* value, JsonNames names);
void FromJson(const Description& type, void* value, std::string_view text);

template<class T> std::string ToJson(const T& value, JsonNames names = JsonNames::Declared)
{
    return ToJson(Describe<T>(), &value, names);
}
template<class T> T FromJson(std::string_view text)
{
    T value{};
    FromJson(Describe<T>(), &value, text);
    return value;
}

// The same between JSON that is already taken apart and a value.

nlohmann::ordered_json WriteJson(const Description& type, const void* value, JsonNames names = JsonNames::Declared);
void ReadJson(const Description& type, void* value, const nlohmann::ordered_json& json);
template<class T> T ReadJson(const nlohmann::ordered_json& json)
{
    T value{};
    ReadJson(Describe<T>(), &value, json);
    return value;
}
