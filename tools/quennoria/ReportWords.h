#pragma once

/// Lets scripts fail and look at what that leaves: report, fail; docs/architecture.md says what they mean.
void AddReportWords();
