#pragma once

#include <exception>
#include <stdexcept>
#include <string>

/// Something did not get through, or what came back is of no use. The text never holds a token.
class LineError : public std::runtime_error {
public:
    // Two that the player can mend. Whoever tells them apart compares the text.
    static constexpr const char *UNTRUSTED = "The server's certificate is not trusted",
                                *NEEDS_TLS = "Plain http goes to this machine only";

    explicit LineError(const std::string& what, int status = 0) : std::runtime_error(what), Status(status) {}

    int Status; // with which the server refused to open the hub, 401 for a token that it does not take; else 0
};

/// What an exception says.
inline std::string TextOf(const std::exception_ptr& exception)
{
    try {
        std::rethrow_exception(exception);
    } catch (const std::exception& known) {
        return known.what();
    } catch (...) {
        return "Something was thrown that is no exception";
    }
}
