#pragma once

#include "backend/records/ParsedJson.h"

/// A strict way to read JSON: every member of every record must be there, if only as null. Else it throws a JsonError.
namespace RequireObjectPropertiesContractResolver {

void RequireMembers(const Description& type, const ParsedJson& json);

template<class T> T Read(std::string_view text)
{
    const ParsedJson json(text);
    RequireMembers(Describe<T>(), json);
    return json.Read<T>();
}

} // namespace RequireObjectPropertiesContractResolver
