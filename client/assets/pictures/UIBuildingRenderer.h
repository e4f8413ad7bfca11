#pragma once

#include "logic/data/TribeData.h"
#include "stage/canvas/Box.h"

class Building;
struct Sprite;

/// A building in the interface: one that stands on the map, or one that could.
///
///     UIBuildingRenderer& picture = UIBuildingRenderer::GetInstance();
///     picture.SetBuilding(*selected);
///     picture.object.SetParent(&slot);
class UIBuildingRenderer : public Kind<UIBuildingRenderer> {
public:
    /// A new one, directly on the stage.
    static UIBuildingRenderer& GetInstance();

    /// As it looks now, with all its floors and houses.
    void SetBuilding(Building& building);
    void SetBuildingData(const ImprovementData& improvement, SkinType skin, TribeData::Type climate);

    /// Null unless it shows a single picture.
    const Sprite* sprite() const;
    /// In its native size.
    void SetSprite(const Sprite* sprite);
    /// Its box, which is added if there is none.
    Box& rectTransform() const;
};
