/*
 * Three trials of box geometry, each started once and then again by a button. The first lays a box
 * around the visible content of images and can fit that content to a size, the second measures a
 * box together with its children, and the third compares the top and bottom edges of a target with
 * its own. The first also marks the corners of the sprites as gizmos, while the other two write
 * their numbers to the log.
 */
#include "client/diagnostics/harnesses/range/BoxTests.h"

#include "base/Log.h"
#include "client/diagnostics/harnesses/PanelButton.h"
#include "client/diagnostics/overlay/DebugDraw.h"
#include "client/ui/kit/geometry/RectExtensions.h"
#include "client/ui/screens/UIConstants.h"
#include "stage/canvas/Image.h"
#include "stage/draw/Camera.h"

static std::string RectStr(const Rect& rect)
{
    return Format("pos x:{0}, y:{1} :: center x:{2}, y:{3} :: size width:{4}, height:{5}", rect.x, rect.y, rect.Center().x,
                  rect.Center().y, rect.width, rect.height);
}

// ---- Images

void SpriteMeshTest::OnCreated()
{
    PanelButton::Add(object, "Fit images", [this] {
        // Switches between 100 and 200; any other size that was set goes to 100 first.
        targetSize = targetSize == 100 ? 200 : 100;
        UpdateSize();
    });
    DebugDraw::OnDrawGizmos.Add(*this, &SpriteMeshTest::DrawGizmos);
}

void SpriteMeshTest::UpdateSize()
{
    const Rect content = UIUtils::GetImageContentOffset(*target);
    resultImg->SetPosition(content.Center());
    resultImg->SetSize(content.Size());
    if (centerImage) UIUtils::FitImageContentInside(*target, targetSize);
}

void SpriteMeshTest::Update()
{
    if (refresh) UpdateSize();
}

/// The corners that were measured.
void SpriteMeshTest::DrawGizmos()
{
    const Camera* const camera = Camera::Main();
    if (!camera || !IsOn()) return;
    DebugDraw::gizmoColor = {1, 0, 0};
    for (const Image* const image : target->object.Below<Image>()) {
        if (!image->sprite) continue;
        // The corners are counted from the sprite's pivot, but ToWorld wants them from the box's.
        // With a sprite pivot of 0.5, a box pivot of 0 and a width of 2, each corner moves by 0.5
        // * 2 = 1 before it is scaled to pixels.
        const Vec2 offset = (image->sprite->pivot - image->object.Get<Box>()->pivot) * image->sprite->Size();
        for (const Vec2 corner : image->sprite->corners)
            DebugDraw::SphereGizmo(camera->ToWorld(image->object.ToWorld((offset + corner) * UIConstants::UI_PIXELS_PER_UNIT)),
                                   0.02f);
    }
}

// ---- Children

void ChildRectTest::OnCreated()
{
    PanelButton::Add(object, "Measure children", [this] { recalculate = true; });
}

Rect ChildRectTest::ActualRect() const { return UIUtils::GetActualRect(*object.Get<Box>(), true); }

void ChildRectTest::Show()
{
    currRect = ActualRect();
    Log::Verbose("Actual rect with children :: {0}", RectStr(currRect));
    testObject->SetPosition(currRect.LowerLeft());
    testObject->SetSize(currRect.Size());
}

void ChildRectTest::Update()
{
    // Clears the flag as it reads it, so one press, or one tick of the field, measures once.
    if (std::exchange(recalculate, false)) Show();
}

// ---- A place

void UIPositionTester::OnCreated()
{
    PanelButton::Add(object, "Tell position", [this] {
        // Mirrors the target's height, so that presses in turn try the upper and the lower side: y
        // = 30 becomes -30, then 30 again.
        target->SetPosition({target->position.x, -target->position.y});
        Calculate();
    });
}

void UIPositionTester::Calculate()
{
    const float scale = scaleFactor > 0 ? scaleFactor : object.Above<Canvas>()->scale;
    const Rect own = rectTransform().Local(), inner = target->Local();
    // The target's centre is brought into this box's own coordinates, since edges can be compared
    // only in one space.
    const Vec2 center = object.ToLocal(target->World().Center());
    const float bottom = center.y - inner.height / 2, top = center.y + inner.height / 2;
    const float ownBottom = own.y, ownTop = own.UpperRight().y;
    // The offset is how far the target would have to move to come back in. With ownTop at 50 and
    // top at 60 it is -10, so down; with ownBottom at -50 and bottom at -60 it is 10, so up.
    const auto judge = [](std::string_view side, bool isOutside, float offset) {
        return isOutside ? Format("<color=#FF0000>Target outside {0}</color>, offset:{1}", side, offset)
                         : Format("<color=#00FF00>Target inside {0}</color>", side);
    };
    info =
        Format("ScaleFactor:{0}%\nTarget Rect: {1}\nTarget World Rect: {2}\ntargetPosInMe: {3}\ntargetBottom: {4}\ntargetTop: "
               "{5}\n\nThis Rect: {6}\nThis World Rect: {7}\nthisBottom:{8}\nthisTop: {9}\n\n{10}\n{11}\n",
               scale, RectStr(inner), RectStr(UIExtensions::GetWorldRect(*target, scale)), Format("{0}, {1}", center.x, center.y),
               bottom, top, RectStr(own), RectStr(UIExtensions::GetWorldRect(rectTransform(), scale)), ownBottom, ownTop,
               judge("Top", top > ownTop, ownTop - top), judge("Bottom", bottom < ownBottom, ownBottom - bottom));
    label->SetText(info);
    Log::Verbose("{0}", info);
}
