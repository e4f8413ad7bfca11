#pragma once

#include "client/mapview/cities/CityPlot.h"
#include "logic/data/SkinData.h"
#include "logic/data/TribeData.h"
#include "logic/model/map/WorldCoordinates.h"

class SubtractiveRandom;

/// Builds the town of a city, house by house. Chance comes from the match and the place, so everybody sees the same town, and it
/// stays as it is until the city grows. Change what differs, then call RefreshCity.
class CityRenderer : public Kind<CityRenderer> {
public:
    static constexpr int HOUSE_WORKSHOP = 6, HOUSE_CAPITAL = 7, HOUSE_PARK = 8;
    static constexpr float SCALE = 5.097063f;      // of the plots
    static constexpr float PIXELS_PER_UNIT = 1056; // in which their sizes are given
    static constexpr float FLOOR_HEIGHT = SCALE * 20 / PIXELS_PER_UNIT;

    // The measures of every town, on the map and in the interface.
    static constexpr int CountPlotsOfSide(int level) { return level < 2 ? 2 : level < 5 ? 3 : 4; }
    /// The smallest is drawn larger, or whoever stands in it would hide it.
    static constexpr float SizeOfTown(int plotsOfSide) { return plotsOfSide == 2 ? 1.35f : 1; }
    static constexpr int CountHouses(int level) { return 4 * level * 4 * level / 10 + 4 * level - 1; }
    static constexpr int CountHouseKinds(int level) { return std::min(level, 5); }
    /// From the middle of the tile. Plot (0, 0) is in front; a leads to the right, b to the left.
    static Vec2 PlaceOfPlot(int side, int a, int b);

    /// What a town depends on.
    struct Plan {
        WorldCoordinates coordinates;
        TribeData::Type tribe = TribeData::Type::None;
        int level = 1;
        uint8_t isCapitalOf = 0;
        bool haveWall = false, haveWorkshop = false;
        int parkCount = 0;
        std::vector<uint8_t> playerEmbassies;
        bool isEnemyCity = false; // its houses are grey
        bool operator==(const Plan&) const = default;
    };

    SkinType skin = SkinType::Default; // a change alone does not build anew
    int sortOrder = 0;                 // the depth of the tile

    const Plan& GetPlan() const { return plan; }
    /// Builds the town if the plan is another one.
    void RefreshCity(const Plan& plan);
    void SetVisible(bool visible);
    void Clear();
    const std::vector<QuennoriaSpriteRenderer*>& GetSpriteRenderers() const { return spriteRenderers; }

private:
    void Build();
    void MakePlots(int side);
    CityPlot& GetNextRandomPlot(SubtractiveRandom& random, size_t& cursor, size_t size);
    QuennoriaSpriteRenderer& GetHouse(TribeData::Type tribe, int type, SkinType skin);
    QuennoriaSpriteRenderer& GetEmbassy(const struct PlayerState& owner);
    static QuennoriaSpriteRenderer& GetPooledSpriteRenderer();

    Plan plan;
    bool isBuilt = false;
    Ref<Object> city;
    std::vector<CityPlot*> plots; // from the back to the front
    QuennoriaSpriteRenderer* wall = nullptr;
    std::vector<QuennoriaSpriteRenderer*> spriteRenderers;
};
