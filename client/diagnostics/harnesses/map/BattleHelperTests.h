#pragma once

#include "logic/data/UnitData.h"
#include "logic/queries/BattleHelpers.h"
#include "stage/core/Kind.h"

struct GameState;
struct PlayerState;
struct TileData;

/// Fights that somebody has computed by hand, held against those of the rules. Each is fought in a copy of the open match, so none
/// leaves anything behind for the next one, or for the match.
class BattleHelperTests final : public Kind<BattleHelperTests> {
public:
    NESTED_ENUMERATION(DefenceBonusType, int32_t, None = 0, Water = 1, Forest = 2, City = 3, Mountain = 4);

    struct UnitSetup {
        UnitData::Type type = UnitData::Type::None;
        int32_t hp = 0; // in tenths; 0 is unhurt
        bool isVeteran = false;
        bool requireWaterTerrain = false;
        DefenceBonusType defenceBonusType = DefenceBonusType::None;
        FIELDS_OF(UnitSetup, type, hp, isVeteran, requireWaterTerrain, defenceBonusType)

        std::string ToString() const;
    };
    struct BattleHelperTest {
        UnitSetup attackingUnitSetup, defendingUnitSetup;
        bool shouldCompareAndFail = true; // else it only tells what happens
        BattleResults expectedResults;
        FIELDS_OF(BattleHelperTest, attackingUnitSetup, defendingUnitSetup, shouldCompareAndFail, expectedResults)

        std::string ToString() const;
    };

    std::vector<BattleHelperTest> tests;
    BattleHelperTest quickTest;
    FIELDS_OF(BattleHelperTests, tests, quickTest)

    /// Gives how many have passed.
    size_t RunList() const;
    bool RunQuick() const { return RunTest(quickTest); }
    static bool RunTest(const BattleHelperTest& test);
    /// Null, with an error in the log, when the setup contradicts itself.
    static UnitState* CreateUnit(GameState& state, const UnitSetup& setup, TileData& tile, PlayerState& player);

    void OnCreated() override;
};
