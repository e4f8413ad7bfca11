#pragma once

/// Tells templates the names of the highscores, the tournaments, the ladder and the pass.
void KnowCompetitive();
