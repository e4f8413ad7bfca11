#pragma once

/// Tells templates the classes of this folder.
void KnowReplays();
