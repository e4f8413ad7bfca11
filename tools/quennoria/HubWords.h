#pragma once

/// Teaches scripts the list of matches, and other people what is done in lobbies: row, listed, lobby, peek, overdue, dismiss,
/// unplugged. docs/scripts.md says what they mean.
void AddHubWords();
