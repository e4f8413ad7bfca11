#pragma once

#include "backend/records/Json.h"
#include "base/Text.h"

namespace DataUtils {

/// Whether the text is an object or a list in JSON that can be read as such a value.
template<class T> bool IsValidJson(std::string_view text)
{
    text = Trim(text);
    if (!(text.starts_with('{') && text.ends_with('}')) && !(text.starts_with('[') && text.ends_with(']'))) return false;
    try {
        FromJson<T>(text);
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

} // namespace DataUtils
