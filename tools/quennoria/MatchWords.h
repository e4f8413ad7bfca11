#pragma once

/// Teaches scripts the words that lead into a match and through it: match, load, autoplay, idle, leave, and the place "tile X Y".
/// docs/scripts.md says what they mean.
void AddMatchWords();
