#pragma once

#include <string>

struct TechData;
struct TribeData;

namespace TechUtils {
/// All that a technology brings, in sentences that each end in a blank. Empty when it brings nothing. With a tribe of the open match,
/// what it has of its own stands in for the common one.
std::string GetInfo(const TechData& data, const TribeData* tribe = nullptr);
} // namespace TechUtils
