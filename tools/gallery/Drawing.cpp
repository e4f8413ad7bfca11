#include "base/Format.h"
#include "stage/canvas/text/Label.h"
#include "stage/core/Frame.h"
#include "stage/core/Stage.h"
#include "stage/draw/Atlas.h"
#include "stage/draw/Camera.h"
#include "stage/draw/DrawGroup.h"
#include "stage/draw/Graphics.h"
#include "stage/draw/Line.h"
#include "stage/draw/Particles.h"
#include "stage/draw/Picture.h"
#include "stage/draw/Screen.h"
#include "stage/draw/Shape.h"
#include "stage/draw/Window.h"
#include "stage/input/Input.h"
#include "tools/gallery/Gallery.h"
#include "tools/gallery/PaperPictures.h"

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <new>

namespace {

Vec2 PlaceOf(float x, float y) { return {(x - y) * TILE_WIDTH / 2, (x + y) * TILE_HEIGHT / 2}; }

const Sprite* Get(const char* name) { return Atlas::FindAnywhere(name); }

void LoadPictures()
{
    Layer::SetAll({"Terrain", "Lines", "Units", "Effects"});
    Atlas::Add("Ground", PackAtlas(MakeGroundPictures()));
    Atlas::Add("Nature", PackAtlas(MakeNaturePictures()));
    Atlas::Add("People", PackAtlas(MakePeoplePictures()));
}

/// One picture on a tile. Those of the same row of tiles share the order, so that each kind is drawn in one go.
Shape& AddPiece(Object& tile, const char* sprite, int order, Vec2 position = {})
{
    Object& object = Object::Make(sprite, &tile);
    object.SetPosition(position);
    Shape& shape = object.Add<Shape>();
    shape.alphaIsColor = true;
    Triangles triangles;
    triangles.Add(*Get(sprite), Matrix(), Paint());
    shape.SetTriangles(std::move(triangles));
    shape.SetOrder(order);
    return shape;
}

Object& AddTile(int x, int y)
{
    Object& tile = Object::Make(Format("Tile {0}, {1}", x, y));
    tile.SetPosition(PlaceOf(x, y));
    const int depth = -100 * (x + y);
    const char* const ground = x < 3 ? "Grass" : x < 6 ? "Sand" : "Snow";
    AddPiece(tile, ground, depth);
    const int kind = y == 3 || y == 4 ? -1 : (x * 7 + y * 13 + x * y) % 5; // people walk in the middle
    if (kind == 0)
        for (const Vec2 p : {Vec2{0.02f, 0.14f}, {-0.14f, 0.07f}, {0.17f, 0.05f}, {0.01f, 0}, {-0.15f, -0.05f}, {0.12f, -0.08f}})
            AddPiece(tile, "Tree", depth + 3, p);
    else if (kind == 1)
        for (const Vec2 p : {Vec2{-0.12f, 0.05f}, {0.14f, 0.02f}, {0, -0.08f}}) AddPiece(tile, "Bush", depth + 4, p);
    else if (kind == 2 && y > 3)
        AddPiece(tile, "Rock", depth + 3);
    else if (kind == 3 && y < 7)
        for (const Vec2 p : {Vec2{0, 0.1f}, {-0.13f, 0.03f}, {0.13f, 0.03f}, {0, -0.05f}}) AddPiece(tile, "House", depth + 5, p);
    return tile;
}

void ForEachPiece(const Object& tile, const std::function<void(Visible&)>& visit)
{
    for (Visible* const piece : tile.Below<Visible>()) visit(*piece);
}

/// Shows the same with a single shape.
void Merge(Object& tile)
{
    std::vector<Shape::Part> parts;
    const Matrix toTile = tile.World().Inverse();
    std::vector<Shape*> pieces = tile.Below<Shape>();
    for (const Shape* const piece : pieces) parts.push_back({piece, toTile * piece->object.World()});
    Shape& joined = tile.Add<Shape>();
    joined.Join(parts);
    joined.SetOrder(pieces.front()->order);
    for (Shape* const piece : pieces) piece->SetEnabled(false);
}

/// Walks to and fro, and looks where it goes.
class Walker : public Kind<Walker> {
public:
    Vec2 from, to;
    float seconds = 3, start = 0;
    FIELDS_OF(Walker, from, to, seconds, start)

    void Update() override
    {
        const float way = std::fmod(static_cast<float>(Frame::Time()) / seconds + start, 2.0f);
        const float share = way < 1 ? way : 2 - way;
        const float hop = std::abs(std::sin(way * 40)) * 0.015f;
        object.SetPosition(Mix(from, to, share) + Vec2{0, hop});
        const bool left = (to.x < from.x) == (way < 1);
        object.SetScale({left ? -1.0f : 1.0f, 1});
    }
};

Object& AddUnit(Color coat, Vec2 position)
{
    Object& unit = Object::Make("Unit");
    unit.SetPosition(position);
    unit.Add<DrawGroup>().SetLayer(Layer("Units"));
    for (const char* const name : {"Shadow", "Coat", "Doll"}) {
        Picture& picture = Object::Make(name, &unit).Add<Picture>();
        picture.SetSprite(Get(name));
        picture.SetLayer(Layer("Units"));
        if (name == std::string_view("Coat")) picture.SetTint(coat);
    }
    return unit;
}

Particles& AddParticles(const char* sprite, Vec2 position)
{
    Particles& particles = Object::Make(sprite).Add<Particles>();
    particles.object.SetPosition(position);
    particles.sprite = Get(sprite);
    particles.SetLayer(Layer("Effects"));
    return particles;
}

void AddEffects()
{
    Particles& smoke = AddParticles("Smoke", PlaceOf(5, 2) + Vec2{0, 0.2f});
    smoke.rate = 7;
    smoke.life = {1.6f, 2.4f};
    smoke.speed = {0.16f, 0.26f};
    smoke.spread = 25;
    smoke.gravity = {0.06f, 0};
    smoke.area = {0.08f, 0.02f};
    smoke.sizes = {0.4f, 1, 1.7f};
    smoke.colors = {{0.45f, 0.4f, 0.5f, 0.9f}, {0.75f, 0.72f, 0.8f, 0.6f}, {0.95f, 0.93f, 1, 0}};
    Particles& fire = AddParticles("Flame", PlaceOf(5, 2) + Vec2{0, 0.04f});
    fire.rate = 60;
    fire.life = {0.4f, 0.8f};
    fire.speed = {0.25f, 0.5f};
    fire.spread = 20;
    fire.area = {0.16f, 0.03f};
    fire.sizes = {0.7f, 1.1f, 0.2f};
    fire.colors = {{1, 0.95f, 0.6f, 0.9f}, {1, 0.6f, 0.15f, 0.8f}, {0.9f, 0.15f, 0.1f, 0}};

    Picture& shine = Object::Make("Shine").Add<Picture>();
    shine.object.SetPosition(PlaceOf(2, 5) + Vec2{0, 0.1f});
    shine.SetSprite(Get("Shine"));
    shine.SetLayer(Layer("Effects"));
}

void AddBorder()
{
    const std::vector<Vec2> around = {PlaceOf(2.5f, 0.5f), PlaceOf(5.5f, 0.5f), PlaceOf(5.5f, 3.5f), PlaceOf(2.5f, 3.5f),
                                      PlaceOf(2.5f, 0.5f)};
    for (const bool isStitch : {false, true})
        for (size_t i = 1; i < around.size(); ++i) {
            const int count = isStitch ? 30 : 1; // stitches are many short lines
            for (int k = 0; k < count; ++k) {
                Line& line = Object::Make("Border").Add<Line>();
                const Vec2 side = (around[i] - around[i - 1]) / static_cast<float>(count);
                const Vec2 start = around[i - 1] + side * static_cast<float>(k);
                line.SetPoints({start + side * (isStitch ? 0.25f : 0), start + side * (isStitch ? 0.75f : 1)});
                line.SetWidth(isStitch ? 0.012f : 0.035f, isStitch ? 0.012f : 0.035f);
                line.SetTint(isStitch ? WHITE : Color{0.93f, 0.18f, 0.39f, 1});
                line.SetLayer(Layer("Lines"));
            }
        }
}

/// Moves the camera by mouse: drag, and turn the wheel. F11 fills the screen.
class CameraHand : public Kind<CameraHand> {
public:
    void Update() override
    {
        Camera& camera = *object.Get<Camera>();
        const Vec2 before = camera.ToWorld(Input::pointer);
        if (Input::wheel.y != 0) {
            camera.size = std::clamp(camera.size * std::pow(0.9f, Input::wheel.y), 0.5f, 20.0f);
            object.SetPosition(object.position + before - camera.ToWorld(Input::pointer));
        }
        const bool isHeld = Input::IsHeld(MouseButton::Left);
        if (isHeld && isDragging) object.SetPosition(object.position + held - camera.ToWorld(Input::pointer));
        isDragging = isHeld;
        held = camera.ToWorld(Input::pointer);
        if (Input::WentDown(Key::F11)) Window::SetFullScreen(!Window::IsFullScreen());
        if (Input::WentDown(Key::Escape)) Stage::Quit();
    }

private:
    Vec2 held;
    bool isDragging = false;
};

Camera& AddCamera(Vec2 position, float size)
{
    Camera& camera = Object::Make("Camera").Add<Camera>();
    camera.object.SetPosition(position);
    camera.size = size;
    camera.background = {0.17f, 0.18f, 0.4f, 1};
    camera.object.Add<CameraHand>();
    return camera;
}

void AddName(const char* name, Vec2 position)
{
    Object& object = Object::Make(name);
    object.SetPosition(position);
    Label& label = object.Add<Label>();
    label.SetLayer(Layer("Effects"));
    label.SetEdge({0.1f, 0.1f, 0.26f, 1});
    label.SetText(name);
}

void MakeIsland(bool isMerged)
{
    for (int x = 0; x < 9; ++x)
        for (int y = 0; y < 9; ++y) {
            if (std::hypot(x - 4, y - 4) > 4.6f) continue;
            Object& tile = AddTile(x, y);
            ForEachPiece(tile, [&](Visible& piece) {
                if (y == 6) piece.SetTint({0.95f, 0.95f, 0.95f, 0.5f});       // somebody else's land
                if (y == 7) piece.SetOverlay({0.35f, 0.2f, 0.75f, 1}, 0.45f); // under a spell
            });
            if (isMerged) Merge(tile);
        }
    AddBorder();
    const Color coats[] = {{0.93f, 0.18f, 0.39f, 1}, {0.97f, 0.8f, 0.08f, 1}, {0.18f, 0.48f, 0.9f, 1}, {0.25f, 0.61f, 0.23f, 1}};
    for (int i = 0; i < 8; ++i) {
        const bool isBack = i % 2;
        Walker& walker = AddUnit(coats[i % 4], {}).Add<Walker>();
        walker.from = PlaceOf(isBack ? 0.5f : 7.5f, 3.3f + i * 0.18f);
        walker.to = PlaceOf(isBack ? 7.5f : 0.5f, 3.3f + i * 0.18f);
        walker.seconds = 4;
        walker.start = i * 0.07f;
    }
    AddUnit(coats[0], PlaceOf(1, 4));
    AddUnit(coats[0], PlaceOf(1, 3)).SetScale({-1, 1}); // the same in a mirror
    AddEffects();
    AddName("Ostrevel", PlaceOf(1, 1) + Vec2{0, -0.18f});
    AddName("Новый город 都", PlaceOf(8, 2) + Vec2{0, -0.24f});
}

// ---- How much there is to do

std::atomic<size_t> allocations = 0;

/// The largest map: 30 x 30 tiles with 30 pictures each, and a few people.
void CountWork()
{
    constexpr int SIZE = 30;
    const char* const sprites[] = {"Grass", "Tree", "Bush", "Coat", "Flame"}; // back to front, from three pages
    std::vector<Object*> tiles;
    for (int x = 0; x < SIZE; ++x)
        for (int y = 0; y < SIZE; ++y) {
            Object& tile = *tiles.emplace_back(&Object::Make("Tile"));
            tile.SetPosition(PlaceOf(x, y));
            for (int i = 0; i < 30; ++i) {
                Picture& picture = Object::Make("Picture", &tile).Add<Picture>();
                picture.object.SetPosition({(i % 6 - 2.5f) * 0.1f, (i / 6 - 2) * 0.04f});
                picture.SetSprite(Get(sprites[i / 6]));
                picture.SetOrder(-100 * (x + y) + i / 6);
            }
        }
    std::vector<Object*> units;
    for (int i = 0; i < 50; ++i) units.push_back(&AddUnit(WHITE, PlaceOf(i % 7 * 4 + 1, i / 7 * 4 + 1)));
    Camera& camera = AddCamera(PlaceOf(SIZE / 2, SIZE / 2), 9.5f);

    const std::pair<const char*, std::function<void(float)>> cases[] = {
        {"all made", [](float) {}},
        {"still", [](float) {}},
        {"camera moves",
         [&](float time) {
             camera.object.SetPosition(camera.object.position + Vec2{0.01f * time, 0});
         }},
        {"a tile sways",
         [&](float time) {
             tiles[SIZE * SIZE / 2]->SetPosition(PlaceOf(15, 0) + Vec2{0, 0.05f * time});
         }},
        {"a unit walks", [&](float time) { units[25]->SetPosition(PlaceOf(17 + time, 13)); }},
    };
    std::printf("%-14s %8s %10s %10s %12s %8s\n", "per frame", "draws", "vertices", "bytes", "allocations", "ms");
    for (const auto& [name, change] : cases) {
        const int frames = name == cases[0].first ? 1 : 20;
        if (frames > 1) Stage::Draw(); // whatever is kept from frame to frame is there now
        Graphics::work = {};
        allocations = 0;
        const auto start = std::chrono::steady_clock::now();
        for (int i = 1; i <= frames; ++i) {
            change(static_cast<float>(i));
            Stage::RunFrame();
            Stage::Draw();
        }
        const Graphics::Work work = Graphics::work;
        const size_t made = allocations;
        Screen::Read(); // draws once more, and waits until all is done
        const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
        std::printf("%-14s %8zu %10zu %10zu %12zu %8.2f\n", name, work.draws / frames, work.vertices / frames,
                    work.bytes / frames, made / frames, time.count() / (frames + 1));
    }
}

} // namespace

[[gnu::noinline]] void* operator new(size_t size)
{
    ++allocations;
    if (void* const memory = std::malloc(size ? size : 1)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void* operator new(size_t size, const std::nothrow_t&) noexcept
{
    ++allocations;
    return std::malloc(size);
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }

int ShowDrawing(const Arguments& arguments)
{
    Options options = Options::Parse(arguments);
    const auto has = [&](const char* name) { return std::erase(options.rest, name) > 0; };
    const bool isMerged = has("--merged"), isCounting = has("--count");
    if (!options.rest.empty()) throw std::invalid_argument("gallery drawing does not know " + options.rest[0]);
    if (isCounting) options.isOffscreen = true;
    int exitCode = 0;
    Screen::Open(options, "Quennoria: drawing");
    LoadPictures();
    if (isCounting)
        CountWork();
    else {
        MakeIsland(isMerged);
        AddCamera(PlaceOf(4, 4) + Vec2{0, -0.05f}, 2.85f);
        exitCode = Stage::Run(options);
    }
    Screen::Close();
    return exitCode;
}
