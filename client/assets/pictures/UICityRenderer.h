#pragma once

#include "client/assets/pictures/UICityPlot.h"
#include "logic/data/TribeData.h"

/// A town in the interface that stands on no map, around the middle of its box as around that of a tile. It has as many houses as
/// one of the map, in the same measures; tribe and level alone decide where they stand.
class UICityRenderer : public Kind<UICityRenderer> {
public:
    struct House {
        int type;
        int plot; // 1 is in front
    };
    /// In the order in which they are put up.
    static std::vector<House> PlanHouses(TribeData::Type tribe, int level);

    void CreateCity(TribeData::Type tribe, int level, bool isCapital, SkinType skin);
    void Clear();

    /// False while there is no town.
    bool WallActive() const;
    /// Holds for later towns, too.
    void SetWallActive(bool active);
    /// The first is in front.
    const std::vector<UICityPlot*>& Plots() const { return plots; }

private:
    Object& GetHouse(TribeData::Type tribe, int type, SkinType skin);
    Object& GetResource(const std::string& baseName, TribeData::Type tribe, SkinType skin);

    Ref<Object> city, wall;
    std::vector<UICityPlot*> plots;
    bool wallActive = false;
};
