#pragma once

#include "base/Description.h"
#include "base/EnumCache.h"

/// What the records of the rules data (units, technologies, buildings …) have in common. They are read once from the text of a
/// data version and live for the whole run, so everybody holds plain pointers: equal pointers mean the same definition, null means
/// none. Their fields are the keys of the text. There, definitions are named in lower case, and so are the keys of maps.

/// The mark of a list of enumeration values that are given by the same lower-case names; without it the text holds their numbers
/// or their declared names.
struct ByName {};

/// A definition that another one names. It is printed as its name, and two data versions name the same when the types are equal.
template<class T> struct Describer<const T*> {
    static constexpr Description Make()
    {
        Description d{Description::Form::Other};
        d.equal = [](const void* a, const void* b) {
            const T *one = *static_cast<const T*const*>(a), *other = *static_cast<const T*const*>(b);
            return one && other ? one->idx == other->idx : one == other;
        };
        d.print = [](const void* reference) {
            const T* definition = *static_cast<const T* const*>(reference);
            return definition ? EnumExtensions::GetName(definition->type()) : "none";
        };
        return d;
    }
};
