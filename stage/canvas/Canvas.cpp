/*
 * Keeps the canvases that are on sorted from back to front, finds what the pointer hits on them,
 * and draws them. Changes only clear flags: isCollected for the list of graphics, isWritten for
 * the triangles. Graphics walks the tree again when its list is out of date, and hands down what
 * groups and clips do on the way. Write then builds the triangles anew, copying those of graphics
 * that still look the same. DrawAll, called by the stage, writes the canvases that need it before
 * it draws them.
 */
#include "stage/canvas/Canvas.h"

#include "stage/canvas/Clip.h"
#include "stage/canvas/Graphic.h"
#include "stage/canvas/Group.h"
#include "stage/core/Stage.h"
#include "stage/draw/Atlas.h"
#include "stage/draw/Screen.h"
#include "stage/draw/Window.h"

static std::vector<Canvas*> canvases;

const std::vector<Canvas*>& Canvas::All() { return canvases; }

void Canvas::OnCreated()
{
    if (!object.Get<Box>()) object.Add<Box>();
    FitWindow();
}

void Canvas::OnEnabled()
{
    // Initialised when the first canvas is enabled, so the handlers are added once and serve
    // whatever canvases are listed later.
    [[maybe_unused]] static const bool isHeard = [] {
        Stage::OnDrawn.Add(&DrawAll); // over all that the cameras see
        Window::OnResized.Add(+[] {
            for (Canvas* const canvas : std::vector(canvases)) canvas->FitWindow();
        });
        Atlas::OnLoaded.Add(+[] {
            for (Canvas* const canvas : canvases) canvas->ForgetLooks();
        });
        return true;
    }();
    // Sorted by order, then by Age() where orders are equal. Drawing runs forwards through this
    // list and hit testing backwards.
    const auto place = std::upper_bound(canvases.begin(), canvases.end(), this, [](const Canvas* a, const Canvas* b) {
        return std::pair(a->order, a->Age()) < std::pair(b->order, b->Age());
    });
    canvases.insert(place, this);
    // If Graphics was asked while the canvas was off, it has remembered an empty list as
    // collected.
    isCollected = false;
    // The window may have changed meanwhile, and OnResized reaches only listed canvases.
    FitWindow();
}

void Canvas::OnDisabled() { std::erase(canvases, this); }

void Canvas::SetOrder(int to)
{
    order = to;
    if (!IsOn()) return;
    // Leaving the list and entering it again sorts the canvas in by its new order.
    OnDisabled();
    OnEnabled();
}

void Canvas::SetScale(float to)
{
    if (to == scale) return;
    scale = to;
    FitWindow();
}

Vec2 Canvas::Size() const { return Window::Size() / scale; }

Vec2 Canvas::Snap(Vec2 place) const
{
    // With a scale of 2, a place of 10.3 is pixel 20.6, which rounds to 21 and comes back as 10.5.
    const Vec2 pixels = place * scale;
    return Vec2{std::round(pixels.x), std::round(pixels.y)} / scale;
}

/// Its middle lies in the middle of the window.
void Canvas::FitWindow()
{
    Box* const box = object.Get<Box>();
    if (!box) return;
    object.SetScale(scale);
    box->SetSize(Size());
    box->SetPosition(Window::Size() / 2);
    ForgetLooks();
}

void Canvas::ForgetLooks()
{
    isWritten = false;
    for (Graphic* const graphic : Graphics()) graphic->isWritten = false;
}

// ---- What is on it

void Canvas::ChangeTree(const Object& object)
{
    Canvas* const canvas = object.Above<Canvas>();
    if (!canvas) return;
    canvas->isCollected = false;
    canvas->isWritten = false;
}

void Canvas::ChangeLook(const Object& object)
{
    if (Canvas* const canvas = object.Above<Canvas>()) canvas->isWritten = false;
}

/// What groups and clips do to everything below them.
struct Canvas::Above {
    float alpha = 1;
    bool isReachable = true;
    const Clip* clip = nullptr;
};

static std::vector<Graphic*> collectedBefore; // only compared: some of them may be gone

void Canvas::Collect(Object& at, const Above& above) const
{
    Above here = above;
    if (const Group* const group = at.Get<Group>(); group && group->IsOn()) {
        // Nested groups multiply: 0.5 within 0.5 leaves 0.25. One group that lets the pointer
        // through does so for its whole subtree.
        here.alpha *= group->alpha;
        here.isReachable &= group->catchesPointer;
    }
    if (Graphic* const graphic = at.Get<Graphic>(); graphic && graphic->IsOn()) {
        // A depth of -1 becomes a huge index here and fails the test of range, so a graphic that
        // was never collected counts as new.
        const size_t formerDepth = static_cast<size_t>(graphic->depth);
        const bool wasHere = formerDepth < collectedBefore.size() && collectedBefore[formerDepth] == graphic;
        if (!wasHere) graphic->isWritten = false; // its triangles are of another canvas, or of long ago
        graphic->depth = static_cast<int>(graphics.size());
        // The alpha of the groups is part of the built colours, so another value makes the old
        // triangles useless.
        if (std::exchange(graphic->groupAlpha, here.alpha) != here.alpha) graphic->isWritten = false;
        graphic->isReachable = here.isReachable;
        graphic->clip = here.clip;
        graphics.push_back(graphic);
    }
    // Comes after the graphic, so a clip does not cut the graphic on its own object, only what
    // lies below.
    if (Clip* const clip = at.Get<Clip>(); clip && clip->IsOn()) {
        clip->above = here.clip;
        here.clip = clip;
    }
    for (Object* const child : at.Children())
        if (child->IsActive()) Collect(*child, here);
}

const std::vector<Graphic*>& Canvas::Graphics() const
{
    if (!isCollected) {
        isCollected = true;
        // The former list lets Collect tell by depth which graphics were here before and may keep
        // their triangles.
        collectedBefore.assign(graphics.begin(), graphics.end());
        graphics.clear();
        if (IsOn()) Collect(object, {});
    }
    return graphics;
}

/// What the clip and those above it leave of the screen; everything without one.
std::optional<Rect> Canvas::PartOf(const Clip* clip)
{
    std::optional<Rect> part;
    // Clips are cut with each other from the inner to the outer one; one without a Box cuts
    // nothing.
    for (; clip; clip = clip->above)
        if (const Box* const box = clip->object.Get<Box>()) part = part ? part->Common(box->World()) : box->World();
    return part;
}

static Rect Around(const Matrix& world, const Rect& local)
{
    Rect around;
    for (int i = 0; i < 4; ++i) {
        // Bit 0 of i chooses right over left and bit 1 upper over lower, which gives the four
        // corners. Going through all of them keeps the result right when the object is turned.
        const Vec2 corner = world * Vec2{local.x + (i & 1 ? local.width : 0), local.y + (i & 2 ? local.height : 0)};
        around = i ? around.Joined({corner.x, corner.y, 0, 0}) : Rect{corner.x, corner.y, 0, 0};
    }
    return around;
}

static bool Shows(const std::optional<Rect>& part, const Rect& around)
{
    return !part || (!part->IsEmpty() && part->Touches(around));
}

bool Canvas::IsSeen(const Graphic& graphic) const
{
    return Shows(PartOf(graphic.clip), Around(graphic.object.World(), graphic.Local()));
}

Graphic* Canvas::NextHit(Vec2 screen, size_t& depth) const
{
    // The depth belongs to the caller and stays at the hit, so the next call goes on behind it. It
    // has to start as the size of a fresh Graphics() list, because graphics is indexed directly
    // here.
    while (depth-- > 0) {
        Graphic& graphic = *graphics[depth];
        if (!graphic.CanBeHit() || !graphic.Hits(screen)) continue;
        if (const std::optional<Rect> part = PartOf(graphic.clip); !part || part->Contains(screen)) return &graphic;
    }
    return nullptr;
}

std::vector<Graphic*> Canvas::HitsAt(Vec2 screen) const
{
    std::vector<Graphic*> hits;
    size_t depth = Graphics().size();
    while (Graphic* const hit = NextHit(screen, depth)) hits.push_back(hit);
    return hits;
}

Graphic* Canvas::HitAt(Vec2 screen, bool (*counts)(const Graphic&))
{
    for (size_t i = canvases.size(); i-- > 0;) {
        size_t depth = canvases[i]->Graphics().size();
        while (Graphic* const hit = canvases[i]->NextHit(screen, depth))
            if (!counts || counts(*hit)) return hit;
    }
    return nullptr;
}

// ---- Drawing

void Canvas::Write()
{
    isWritten = true;
    // The places kept in from and to refer to the last writing, which now lies in before, while
    // triangles is filled anew.
    std::swap(triangles, before);
    triangles.Clear();
    const Rect screen{0, 0, Window::Size().x, Window::Size().y};
    const Clip* clip = nullptr;
    std::optional<Rect> part;
    for (Graphic* const graphic : Graphics()) {
        // Clips are set only where they change between neighbours. The start below is taken
        // afterwards, so the clip lies before the graphic's own range.
        if (graphic->clip != clip) triangles.Clip(part = PartOf(clip = graphic->clip));
        graphic->isDrawn = true; // wants to be heard of when it changes, also when nobody sees it now
        const Triangles::Place start = triangles.End();
        if (graphic->isWritten) { // it looks as it did
            triangles.Add(before, graphic->from, graphic->to);
            graphic->from = start;
            graphic->to = triangles.End();
            continue;
        }
        graphic->canvasScale = scale;
        const Rect around = Around(graphic->object.World(), graphic->Extent());
        // What is skipped keeps isWritten false and is looked at again in the next Write.
        if (graphic->groupAlpha <= 0 || !around.Touches(screen) || !Shows(part, around)) continue;
        graphic->Build(triangles);
        graphic->from = start;
        graphic->to = triangles.End();
        // A graphic that depends on other boxes can change without a call to its Changed, so it is
        // built in every Write.
        graphic->isWritten = !graphic->DependsOnOtherBoxes();
    }
    before.Clear();
}

void Canvas::DrawAll()
{
    for (Canvas* const canvas : canvases)
        if (!canvas->isWritten) canvas->Write();
    for (Canvas* const canvas : canvases) canvas->triangles.Draw(Screen::PixelView());
}
