#pragma once

/// Tells templates the classes of the result, the records and the consents.
void KnowResults();
