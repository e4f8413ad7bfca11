#pragma once

#include "base/SubtractiveRandom.h"
#include "base/Task.h"
#include "client/diagnostics/inspectors/MapConditions.h"
#include "stage/core/Kind.h"
#include "stage/core/Ref.h"
#include "stage/system/Chance.h"

#include <limits>
#include <optional>
#include <string>

struct GameState;

/// What developers can ask of the map, for as long as it is there: the console's commands about capitals and paths, those that begin
/// with map_, and its bounds among the gizmos. New maps are only made in a scene with a match of its own (MockedMatch), never in one
/// that somebody plays.
class MapTools final : public Kind<MapTools> {
public:
    /// In the place of the match's map. With a seed, which the match then has, it is one world, which may come out unfinished and
    /// then gives false; without one it is the fairest of several. Nothing is drawn.
    static bool GenerateMap(GameState& state, std::optional<int32_t> seed);
    /// Draws it anew, as its first player begins it; without clouds once somebody has lifted them.
    static void ShowNewMap();

    void OnCreated() override;
    void OnDestroyed() override;

private:
    using Words = std::span<const std::string>;
    struct Command;
    static const Command COMMANDS[];

    void ShowCapitals(Words words);
    void ShowPaths(Words words);
    void CmdMapGenerateGame(Words words);
    void CmdMapSeedGame(Words words);
    void CmdClearMap(Words words);
    void CmdRefreshMap(Words words);
    void CmdRevealMap(Words words);
    void CmdFindMap(Words words);
    void CmdMapDistances(Words words);

    /// A map a frame, until one is so.
    Task<> FindMapWithPrerequisite(const MapCondition& condition);
    /// How far the first two players begin from each other, in a thousand maps.
    Task<> CalculateDistanceProbability();
    int32_t NextSeed();
    void DrawGizmos();

    SubtractiveRandom seeds{1 + Chance::Below(std::numeric_limits<int32_t>::max() - 1)};
    Task<> search;
    int64_t generationCount = 0;
    Ref<Object> pathInspector;
    static inline bool isRevealed = false;
};
