#pragma once

/// Teaches scripts to follow a link as a person does, who clicks it in another program. docs/architecture.md says how.
void AddLinkWords();
