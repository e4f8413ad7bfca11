#pragma once

#include <stdexcept>

/// A failure on the way to the backend whose thrower knows whether the player should hear of it.
class QuennoriaBackendException : public std::runtime_error {
public:
    QuennoriaBackendException(const std::string& message, bool showUserFacingError)
        : std::runtime_error(message), ShowUserFacingError(showUserFacingError)
    {}

    bool ShowUserFacingError;
};
