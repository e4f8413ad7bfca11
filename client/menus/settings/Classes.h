#pragma once

/// Tells templates the classes of the settings, the about screen and the news.
void KnowSettings();
