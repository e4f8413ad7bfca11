#pragma once

#include "logic/data/GameLogicData.h"
#include "logic/data/RulesFolder.h"

#include <gtest/gtest.h>

/// The tiny world in which the tests of all rules play (tests/support/rules): two tribes, a tree of eight technologies, and beside it
/// whatever some rule asks for. Its numbers never change, whatever happens to the balance of the real game; new entries may be added.
///
///     TEST_F(SmallWorld, …) { data.GetUnitData(UnitData::Type::Warrior) … }
///
/// A fixture of another kind calls SmallWorld::Install() before it asks for rules. Names and data versions stay for the whole
/// process, so tests on the real rules have a program of their own.
class SmallWorld : public ::testing::Test {
public:
    /// Where the rules lie. A program that tests the real ones says so before it asks for any.
    static inline const char* folder = "tests/support/rules";

    /// From now on every data version is the small world.
    static const GameLogicData& Install()
    {
        static RulesFolder rules(folder);
        QuennoriaDataManager::provider = &rules;
        return *QuennoriaDataManager::GetLatestGameLogicData();
    }

protected:
    const GameLogicData& data = Install();
};
