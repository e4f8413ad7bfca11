#pragma once

#include <string>
#include <string_view>
#include <vector>

/// All events that the game tells the statistics of, each with its keys. Whoever evaluates them relies on these names for ever.
namespace EventTable {

/// What is wrong with an event that differs from its row; empty if it is as it should be.
std::string FindFault(std::string_view name, const std::vector<std::string>& keys);

} // namespace EventTable
