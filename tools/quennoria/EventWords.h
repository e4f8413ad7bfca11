#pragma once

/// Teaches scripts the server's events and its pages: events, browse, and what others do in tournaments and queues.
/// docs/scripts.md says what they mean.
void AddEventWords();
