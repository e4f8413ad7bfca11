#pragma once

#include <exception>
#include <string>

/// The calls that led to the throw of an exception, for whoever has caught it: one a line, as in a Journal entry. Empty when this thread
/// has thrown others since.
std::string ThrowPlace(const std::exception& exception);
