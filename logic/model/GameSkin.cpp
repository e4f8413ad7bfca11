/*
 * Keeps one skin for the whole process and tells listeners when it changes.
 */
#include "logic/model/GameSkin.h"

namespace {
SkinType current = SkinType::Default;
}

SkinType GameSkin::skin() { return current; }

bool GameSkin::HasGameSkin() { return current != SkinType::Default; }

void GameSkin::ChangeGameSkin(SkinType newSkin)
{
    if (newSkin == current) return;
    current = newSkin;
    // Raised after the assignment, so a handler that calls skin() gets the new one.
    OnGameSkinChanged.Raise();
}

std::string_view GameSkin::GetTerrainBatchingAtlas() { return HasGameSkin() ? "TerrainFeatures_future" : "TerrainFeatures"; }
