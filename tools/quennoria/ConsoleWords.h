#pragma once

/// What scripts expect of the developer's console.
void AddConsoleWords();
