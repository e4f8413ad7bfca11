/*
 * ShowTemplate takes a template by its name, or reads it from a .stage file, and has ShowOn hang
 * it in a small backstage with a camera, a sheet and a layer for lines. With --boxes that layer
 * gets a BoxOutlines, which holds a reference to the shown object and draws a frame around each
 * box that it finds below it.
 */
#include "client/assets/QuennoriaDataHolder.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/core/app/Classes.h"
#include "stage/canvas/Canvas.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/controls/Pointing.h"
#include "stage/core/Stage.h"
#include "stage/core/Template.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Graphics.h"
#include "stage/draw/Screen.h"
#include "tools/gallery/Gallery.h"

/// One template by itself, with all classes and pictures of the game.
namespace {

/// A thin line around every box below an object.
class BoxOutlines : public Kind<BoxOutlines, Graphic> {
public:
    Ref<Object> shown;

    bool DependsOnOtherBoxes() const override { return true; }
    // Boxes below the shown object can move without telling this graphic, so it is marked as
    // changed at each update.
    void LateUpdate() override { Changed(); }
    void Build(Triangles& triangles) const override
    {
        if (!shown) return;
        for (const Box* const box : shown->Below<Box>()) {
            const std::array<Vec2, 4> corners = box->Corners();
            for (size_t i = 0; i < corners.size(); ++i) AddLine(triangles, corners[i], corners[(i + 1) % corners.size()]);
        }
    }

private:
    void AddLine(Triangles& triangles, Vec2 from, Vec2 to) const
    {
        static const std::vector<uint16_t> QUAD{0, 1, 2, 0, 2, 3};
        // A side without length has no direction, and the division below would be by zero.
        if (from == to) return;
        // Half a unit, square to the line: from (0, 0) to (10, 0) it is (0, 0.5), so the line is
        // one unit thick.
        const Vec2 side = Vec2{from.y - to.y, to.x - from.x} * (0.5f / (to - from).Length());
        const Vec2 places[] = {from - side, from + side, to + side, to - side};
        const std::span<Vertex> corners = triangles.Add(Graphics::White(), 4, QUAD);
        for (size_t i = 0; i < corners.size(); ++i) {
            corners[i] = {places[i], {}, GetPaint()};
            corners[i].SetPlace({0.5f, 0.5f});
        }
    }
};

// ShowOn finds Sheet and Outlines/Lines by these names. The high order of the second canvas keeps
// the lines above the sheet.
constexpr std::string_view BACKSTAGE = R"(Backstage:
  Pointing
  Camera:
    Camera size=1 background=Sky
  Sheet:
    Canvas
  Outlines:
    Canvas order=30000
    Lines:
      Box whole
)";

void ShowOn(Object& backstage, const Template& chosen, bool showsBoxes)
{
    // A box needs a canvas above it; a template that brings its own, or whose root has no box,
    // stands free.
    const bool needsCanvas = chosen.Original().Get<Box>() && !chosen.Original().Get<Canvas>();
    Object& shown = chosen.Make(needsCanvas ? backstage.Find("Sheet") : nullptr);
    shown.SetActive(true);
    if (!showsBoxes) return;
    BoxOutlines& outlines = backstage.Find("Outlines/Lines")->Add<BoxOutlines>();
    outlines.shown = &shown;
    outlines.tint = Color::Named("Glow/70");
    outlines.catchesPointer = false;
}

} // namespace

int ShowTemplate(const Arguments& arguments)
{
    Options options = Options::Parse(arguments);
    // Taken out before the words are counted, so the flag may stand before or after the name.
    const bool showsBoxes = std::erase(options.rest, "--boxes") > 0;
    if (options.rest.size() != 1) throw std::invalid_argument("gallery show NAME|FILE.stage [--boxes] [options]");
    const std::string& name = options.rest[0];
    QuennoriaDataHolder rules;
    QuennoriaDataManager::provider = &rules;
    KnowClient();
    Screen::Open(options, "Quennoria: " + name);
    const Task<bool> loading = SpriteAtlasManager::Get().PreloadAllSpriteAtlases();
    ShowOn(Template::Define("Backstage", BACKSTAGE).Make(), name.ends_with(".stage") ? Template::Read(name) : Template::Get(name),
           showsBoxes);
    const int exitCode = Stage::Run(options);
    Screen::Close();
    return exitCode;
}
