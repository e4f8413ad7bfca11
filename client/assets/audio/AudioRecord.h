#pragma once

struct Options;

/// Ears for runs without a person. With --listen FILE.wav, FILE.txt gets a line for each sound that starts: time, name, volume,
/// pitch and pan. And scripts get three words, for names with or without their folder:
///
///     1.0 click EndTurn    1.2 heard Press    1.2 unheard Kill    # since the last click, key or finger
///     4.0 playing Water    9.0 playing nothing                    # music and lands that can be heard now
namespace AudioRecord {

/// Before the script is read.
void Open(const Options& options);

} // namespace AudioRecord
