#pragma once

#include <vector>

struct GameSummaryViewModel;

/// Where developers hang in what they want to try: at the start, in every frame, and with the lists of online matches. There is
/// nothing in what players get.
class DebugCommands {
public:
    static void Setup() {}
    static void CheckEachFrame() {}
    static void SetMuliplayerGameGuids(const std::vector<GameSummaryViewModel>&, const std::vector<GameSummaryViewModel>&) {}
};
