#pragma once

/// Tells templates the names of the classes with which developers look inside and try things out.
void KnowDiagnostics();
