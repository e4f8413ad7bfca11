#pragma once

/// Teaches scripts the word `monkey SEED STEPS`: hands that press, tap, drag, type and turn whatever there is, and wait for nothing.
/// Afterwards Escape and the buttons lead to the start screen, and from there into a new match. Each step is told on the standard
/// error stream before it is done, so that the last lines name the seed, the step and what led to a failure, however it ends.
void AddMonkeyWords();
