/*
 * Measures how long drawing a large map takes on the processor when one picture is switched, one
 * tile moves or nothing changes. The three share one map, built and drawn once on first use, so
 * its making stays out of the times. Changes made by one benchmark remain for the next.
 */
#include "stage/core/Stage.h"
#include "stage/draw/Picture.h"
#include "stage/draw/Scenery.h"
#include "stage/draw/Texture.h"
#include "tests/bench/Yardstick.h"

/// The largest map: 900 tiles with 30 pictures each, on three pages. What the graphics card does with them is not measured.
struct Map {
    std::vector<Object*> tiles;
    std::vector<Picture*> pictures;
    std::shared_ptr<Texture> pages[3];

    Map()
    {
        for (auto& page : pages) page = Texture::Make(Pixels(100, 100));
        for (int i = 0; i < 900; ++i) {
            tiles.push_back(&Object::Make("Tile"));
            tiles.back()->SetPosition({static_cast<float>(i % 30), static_cast<float>(i / 30)});
            for (int k = 0; k < 30; ++k) {
                Picture& picture = Object::Make("Picture", tiles.back()).Add<Picture>();
                picture.SetSprite(pages[k / 10]->Whole());
                // Each diagonal of tiles lies 100 below the one before, which leaves room for the
                // five layers of a tile: picture 13 of tile 31, at (1, 1), gets -200 + 2 = -198.
                picture.SetOrder(-100 * (i % 30 + i / 30) + k / 6);
                pictures.push_back(&picture);
            }
        }
        Draw();
    }
    static void Draw() { Scenery::Draw({{0, 0, 30, 30}, 1280, 720}); }
};

static Map& GetMap()
{
    static Map map;
    return map;
}

static void OnePictureGoes(benchmark::State& state)
{
    // Picture 20 of tile 166, in the midst of the order and on the third page.
    Picture& picture = *GetMap().pictures[5000];
    MeasureInSorts(state, 1, [&] {
        picture.SetEnabled(!picture.IsEnabled());
        Map::Draw();
    });
}
BENCHMARK(OnePictureGoes);

static void OneTileSways(benchmark::State& state)
{
    Object& tile = *GetMap().tiles[450];
    MeasureInSorts(state, 0.01, [&] {
        tile.SetPosition(tile.position + Vec2{0.001f, 0});
        Map::Draw();
    });
}
BENCHMARK(OneTileSways);

static void NothingHappens(benchmark::State& state)
{
    GetMap();
    MeasureInSorts(state, 0.001, &Map::Draw);
}
BENCHMARK(NothingHappens);
