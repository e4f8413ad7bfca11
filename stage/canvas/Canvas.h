#pragma once

#include "stage/core/Kind.h"
#include "stage/draw/Triangles.h"

#include <optional>

class Clip;
class Graphic;

/// Everything flat in front of the map: texts, pictures, buttons. What stands below its object is laid out in boxes and drawn in
/// the order of the tree, children over their parents.
///
/// Its units are those in which screens are written; places in the world are pixels of the screen. The canvas of the highest
/// order lies in front. Every object between a canvas and its graphics has a Box.
class Canvas final : public Kind<Canvas> {
public:
    int order = 0;
    float scale = 1; // pixels in a unit
    FIELDS_OF(Canvas, order, scale)

    void SetOrder(int order);
    void SetScale(float scale);

    /// In its units; as large as the window.
    Vec2 Size() const;
    /// The place in its units that lies on whole pixels and is nearest.
    Vec2 Snap(Vec2 place) const;

    /// All that are drawn, from the back to the front.
    const std::vector<Graphic*>& Graphics() const;
    /// Those that the pointer hits there, from the front to the back.
    std::vector<Graphic*> HitsAt(Vec2 screen) const;

    /// Those that are on, from the back to the front.
    static const std::vector<Canvas*>& All();
    /// The front one that the pointer hits, on whatever canvas, of all or of those that count; or null.
    static Graphic* HitAt(Vec2 screen, bool (*counts)(const Graphic&) = nullptr);

    /// Below the object something has come, gone, or changed its place in the order.
    static void ChangeTree(const Object& object);
    /// Something there looks different.
    static void ChangeLook(const Object& object);

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend Graphic;
    struct Above;

    void FitWindow();
    /// The next one that is hit there, from a depth on towards the back; null when there is none.
    Graphic* NextHit(Vec2 screen, size_t& depth) const;
    void Collect(Object& object, const Above& above) const;
    bool IsSeen(const Graphic& graphic) const;
    static std::optional<Rect> PartOf(const Clip* clip);
    void ForgetLooks();
    void Write();
    static void DrawAll();

    mutable std::vector<Graphic*> graphics;
    mutable bool isCollected = false;
    bool isWritten = false;
    Triangles triangles, before;
};
