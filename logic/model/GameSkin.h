#pragma once

#include "base/Event.h"
#include "logic/data/SkinData.h"

/// A look that the whole game has instead of everybody's own, for special days. It is about pictures only; no rule asks it.
namespace GameSkin {

inline Event<> OnGameSkinChanged;

SkinType skin();
bool HasGameSkin();
void ChangeGameSkin(SkinType newSkin);
std::string_view GetTerrainBatchingAtlas();

} // namespace GameSkin
