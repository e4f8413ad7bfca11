#pragma once

#include "logic/data/TribeData.h"
#include "stage/canvas/Box.h"

class Unit;
struct PlayerState;

/// A unit in the interface, as it stands on the map, in the middle of a box of 100 × 100. It needs no match, and keeps only
/// images; the atlases of the map have to be loaded.
///
///     Object::Make("Unit", &row).Add<UIUnitRenderer>().Setup(UnitData::Type::Rider, tribe, tribe, skin, color);
class UIUnitRenderer : public Kind<UIUnitRenderer> {
public:
    /// That very unit, as it looks now.
    void Setup(Unit& unit, const PlayerState& player);
    /// The colour is 0xRRGGBB. A head of the season may take the place of its own.
    void Setup(UnitData::Type unitType, TribeData::Type tribe, TribeData::Type climate, SkinType skin, int32_t tintColor,
               SkinType headVariant = SkinType::Default);
    /// Draws it anew.
    void CreateUnit();

    /// That of the whole game, while there is one.
    SkinType GetSkinType() const;
    /// Its box, which is added if there is none.
    Box& rectTransform() const;

private:
    void Copy(Unit& unit);

    Ref<Unit> sourceUnit;
    UnitData::Type unitType = UnitData::Type::None;
    TribeData::Type tribe = TribeData::Type::None, climate = TribeData::Type::None;
    SkinType skin = SkinType::Default, headVariant = SkinType::Default;
    int32_t tintColor = 0;
};
