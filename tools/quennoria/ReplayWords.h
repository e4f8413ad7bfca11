#pragma once

/// The words of scripts that watch a replay; docs/scripts.md lists them.
void AddReplayWords();
