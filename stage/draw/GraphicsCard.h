#pragma once

#include <cstdint>
#include <optional>
#include <string>

/// What the graphics card says of itself, for reports. While the Window has no connection to one, nothing is known and it can do
/// nothing.
namespace GraphicsCard {

std::string Name(), Vendor(), Version(), ShaderVersion(); // "Unknown" without one
std::optional<int64_t> Memory();                          // in bytes; many do not tell
int LargestTexture();
int Targets(); // that one picture can be drawn into at a time
/// As every card can since that version of OpenGL (43 is 4.3), and others with that extension.
bool Can(int version, const char* extension);

} // namespace GraphicsCard
