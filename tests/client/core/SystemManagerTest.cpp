/*
 * Checks that the cursor shows the hover style as long as something entered has not been left, and
 * that leaving too often does not push the counter below zero.
 */
#include "client/core/settings/SystemManager.h"

namespace {

TEST(SystemManager, ThePointerIsAHandUntilItHasLeftEverything)
{
    const auto isHand = [] { return SystemManager::currentCursorStyle == SystemManager::CursorStyles::Hover; };
    SystemManager::DecreaseHoveredCounter();
    SystemManager::IncreaseHoveredCounter();
    EXPECT_TRUE(isHand()) << "leaving what nobody entered counts for nothing";
    SystemManager::IncreaseHoveredCounter();
    SystemManager::DecreaseHoveredCounter();
    EXPECT_TRUE(isHand());
    SystemManager::DecreaseHoveredCounter();
    EXPECT_FALSE(isHand());
}

} // namespace
