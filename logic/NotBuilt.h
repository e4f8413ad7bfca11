#pragma once

#include <stdexcept>
#include <string>

/// Thrown by a function that is declared and not yet written; it names the function.
class NotBuilt : public std::logic_error {
public:
    explicit NotBuilt(const std::string& function) : std::logic_error(function + " is not built yet") {}
};
