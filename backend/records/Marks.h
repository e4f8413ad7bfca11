#pragma once

#include "base/Fields.h"

// What a record's list of fields says about their JSON, besides Required and Credential.

/// The member must be there, but may be null.
struct Present {};
/// Without a value the member is left out instead of written as null.
struct OmittedWhenAbsent {};

/// Whether a T or anything inside it is a credential. The text of such a record belongs in no message and no log.
template<class T> constexpr bool HoldsCredential()
{
    if constexpr (HasFields<T>)
        return FIELDS<T>([]<class... F>(const F&... field) {
            return ((F::template HAS<Credential> || HoldsCredential<std::remove_cvref_t<decltype(T().*field.member)>>()) || ...);
        });
    else if constexpr (requires { typename T::mapped_type; })
        return HoldsCredential<typename T::mapped_type>();
    else if constexpr (requires { typename T::value_type; })
        return HoldsCredential<typename T::value_type>();
    else
        return false;
}
