/*
 * Builds a drawn map out of rows of text, with the test itself answering for the match and for the
 * player's hands. Show turns the rows into a TestMatch, makes the level from its template, renders
 * it and runs it; after that a test changes the match or the touches and draws again. The match
 * has to come first, since LocalPlayer reads it as soon as local is set.
 */
#pragma once

#include "client/assets/LevelManager.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/core/app/Classes.h"
#include "client/core/seams/IMapInput.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "tests/support/SmallAtlases.h"
#include "tests/support/StageTest.h"
#include "tests/support/TestMatch.h"

/// The game's own level with a match that the test draws, without a window; all pictures are dots.
class MapTest : public StageTest, protected IMatchView, protected IMapInput {
protected:
    MapTest()
    {
        UseGameAssetsWithSmallAtlases();
        KnowClient();
        EXPECT_TRUE(Await(SpriteAtlasManager::Get().PreloadAllSpriteAtlases()));
    }

    void Show(const std::vector<std::string>& rows)
    {
        match = std::make_unique<TestMatch>(rows);
        MapDataExtensions::GenerateShoreLines(match->Map);
        Template::Get("scenes/Level").Make();
        inputPlug = Seam<IMapInput>::Plug(*this);
        Map().RenderMap();
        Run();
    }
    // Holds only once Show has made a level, since there is no check for a missing renderer.
    MapRenderer& Map() { return *MapRenderer::Current(); }
    ::Tile& View(int x, int y) { return *Map().GetTileInstance({x, y}); }

    GameState* State() override { return match.get(); }
    // With local at 0 there is no local player, and IsViewing then says yes to whoever is asked
    // about.
    PlayerState* LocalPlayer() override { return local ? match->TryGetPlayer(local) : nullptr; }
    bool IsViewing(uint8_t player) override { return !local || local == player; }
    std::span<const Touch> Touches() override { return touches; }
    Vec2 Position() override { return touches.empty() ? Vec2() : touches.front().position; }
    // Handing the wheel over sets it back to 0, so one turn counts for one reading only.
    float Wheel() override { return std::exchange(wheel, 0.0f); }

    std::unique_ptr<TestMatch> match;
    uint8_t local = 0;
    std::vector<Touch> touches;
    float wheel = 0; // of the next frame
    Token inputPlug; // while it lasts, the camera hears of these and not of real hands

private:
    const Token matchPlug = Seam<IMatchView>::Plug(*this);
};
