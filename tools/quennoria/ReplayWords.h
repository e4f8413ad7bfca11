#pragma once

/// The words of scripts that watch a replay; docs/architecture.md lists them.
void AddReplayWords();
