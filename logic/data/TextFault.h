#pragma once

#include <string>

/// Something in a text of definitions that the game passes over in silence, though nobody can have meant it.
struct TextFault {
    enum class Kind {
        Key,       // names no field, or stands there twice
        Reference, // names a definition that the text lacks
        Number,    // an idx that is missing or not the one of the name
    };

    Kind kind;
    std::string section;
    std::string entry;
    std::string text;
};
