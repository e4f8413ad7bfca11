#pragma once

/// Tells templates the statistics screen, its rows and its info buttons.
void KnowStats();
