#pragma once

#include <stdexcept>
#include <string>

/// The failures of the game itself: something is asked for that cannot be.
class DerevuvoException : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// A reference that has to be there is empty.
class DerevuvoNullNotAllowedException : public DerevuvoException {
public:
    using DerevuvoException::DerevuvoException;

    template<class P> static void ThrowIfNullAndDebug(const P& object, const std::string& message)
    {
        if (!object) throw DerevuvoNullNotAllowedException(message);
    }
};

/// A state that cannot occur has occurred.
class DerevuvoWTFException : public DerevuvoException {
public:
    using DerevuvoException::DerevuvoException;
};
