#pragma once

/// Teaches scripts to play on the map with mouse, finger, keys or pad: by, choose, point, handplay and follow. docs/architecture.md says what
/// they mean.
void AddHandWords();
