#pragma once

/// Lets scripts fail and look at what that leaves: report, fail; docs/scripts.md says what they mean.
void AddReportWords();
