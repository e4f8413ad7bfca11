#pragma once

#include <string>

/// A small window of the system's own, for when there is no other. It waits until somebody has closed it; without a display it does
/// nothing.
void ShowMessageBox(const std::string& title, const std::string& text);
