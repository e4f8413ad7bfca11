#include "logic/mapgen/MapGenerator.h"

#include "logic/NotBuilt.h"

void MapGenerator::Generate(GameState&, const MapGeneratorSettings&, const std::function<void()>&, int32_t)
{
    throw NotBuilt("MapGenerator::Generate");
}

void MapGenerator::GenerateWithSeed(int32_t, GameState&, const MapGeneratorSettings&, const std::function<void()>&)
{
    throw NotBuilt("MapGenerator::GenerateWithSeed");
}

void MapGenerator::GenerateInternal(int32_t, GameState&, const MapGeneratorSettings&)
{
    throw NotBuilt("MapGenerator::GenerateInternal");
}

float MapGenerator::GetInequality(GameState&) { throw NotBuilt("MapGenerator::GetInequality"); }

int32_t MapGenerator::MinCapitalDistance(int32_t, int32_t) { throw NotBuilt("MapGenerator::MinCapitalDistance"); }

bool MapGenerator::IsNearCapital(const MapData&, const TileData&, int32_t, bool)
{
    throw NotBuilt("MapGenerator::IsNearCapital");
}
