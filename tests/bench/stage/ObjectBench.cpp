#include "stage/core/Stage.h"
#include "stage/core/Template.h"

#include "tests/bench/Yardstick.h"

namespace {

/// About as large as what a picture on a tile needs.
class Daub : public Kind<Daub> {
public:
    Vec2 size{1, 1};
    std::string sprite = "Grass";
    int order = 3;
    Ref<Object> shadow;
    FIELDS_OF(Daub, size, sprite, order, shadow | Optional())
};
class Ground : public Kind<Ground> {
public:
    std::vector<Ref<Daub>> shores;
    Ref<Daub> fog;
    FIELDS_OF(Ground, shores, fog)
};

constexpr int TILES = 900, PARTS = 46;

/// The whole map is made in one frame when a match opens. Copying 900 tiles of 46 objects must take at most 5 times as long as
/// only getting the memory for them.
void CopyTiles(benchmark::State& state)
{
    Know<Daub, Ground>();
    std::string text = "Tile:\n  Ground fog=Part1 shores=[Part2 Part3 Part4 Part5]\n";
    for (int i = 1; i < PARTS; ++i) text += "  Part" + std::to_string(i) + ":\n    Daub\n";
    const Template& tile = Template::Define("Tile", text);
    double copying = 1e9, allocating = 1e9;
    for (auto _ : state) {
        Object& map = Object::Make("Map");
        copying = std::min(copying, MeasureSeconds([&] {
                               for (int i = 0; i < TILES; ++i) tile.Make(map);
                           }));
        map.Destroy();
        Stage::RunFrame();

        std::vector<void*> blocks;
        blocks.reserve(2 * TILES * PARTS);
        allocating = std::min(allocating, MeasureSeconds([&] {
                                  for (int i = 0; i < TILES * PARTS; ++i) {
                                      blocks.push_back(::operator new(sizeof(Object)));
                                      blocks.push_back(::operator new(sizeof(Daub)));
                                  }
                              }));
        for (void* const block : blocks) ::operator delete(block);
    }
    state.counters["allocations"] = copying / allocating;
    state.counters["limit"] = 5;
    state.counters["ok"] = copying <= 5 * allocating;
}
BENCHMARK(CopyTiles)->Unit(benchmark::kMillisecond);

} // namespace
