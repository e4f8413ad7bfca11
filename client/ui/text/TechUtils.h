#pragma once

#include <string>

struct TechData;

namespace TechUtils {
/// All that a technology brings, in sentences that each end in a blank. Empty when it brings nothing.
std::string GetInfo(const TechData& data);
} // namespace TechUtils
