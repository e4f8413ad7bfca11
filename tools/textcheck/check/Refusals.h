#pragma once

#include <set>
#include <string>
#include <vector>

/// A sentence with which the server refuses, and where it begins in its source.
struct Refusal {
    std::string sentence;
    size_t at = 0;
};

/// Those that stand behind one of these codes, whether it is refused there or through a function of the same file. Such a place where
/// no sentence can be found gives an empty one.
std::vector<Refusal> RefusalsIn(const std::string& source, const std::set<std::string>& codes);
