#pragma once

/// Tells templates the names of the weekly challenge's parts.
void KnowWeeklyChallenge();
