/*
 * Keeps an icon of the canvas at a point of the world, on a moving object or on another element of
 * the interface. The setters turn their source into canvas units with Project and end in the
 * virtual SetUIPosition, where derived icons can step in. LateUpdate repeats this when the target
 * or the camera has moved, and for an interface element whenever it runs. ResetItem drops all
 * sources before the icon returns to the pool.
 */
#include "client/mapview/icons/UIWorldIconBase.h"

#include "base/Log.h"
#include "client/core/events/SystemEvents.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "stage/canvas/Canvas.h"
#include "stage/core/Frame.h"
#include "stage/draw/Window.h"

static Vec2 CameraPos() { return Camera::Main() ? Camera::Main()->object.WorldPosition() : Vec2(); }

void UIWorldIconBase::Init()
{
    Kind::Init();
    // Positions then count from the canvas corner, as the projected ones do.
    rectTransform().SetAnchors({}, {});
}

void UIWorldIconBase::Show()
{
    IsUsed = true;
    InternalShow();
}

void UIWorldIconBase::ReturnToPool()
{
    ResetItem();
    ObjectPool::ReturnObject(*this);
}

void UIWorldIconBase::ResetItem()
{
    // A tween left running would go on changing the icon after its return.
    StopTweens(*this);
    m_keepWorldPosition = false;
    m_target = nullptr;
    m_uiElement = nullptr;
    m_coordinate = WorldCoordinates::NULL_COORDINATES;
    m_uiPosition = m_position = m_worldOffset = m_uiOffset = {};
}

void UIWorldIconBase::SetCoordinates(WorldCoordinates coordinate)
{
    m_coordinate = coordinate;
    const MapRenderer* const map = MapRenderer::Current();
    if (const Tile* const tile = map ? map->GetTileInstance(coordinate) : nullptr)
        SetPosition(tile->VisualCenter());
    else
        Log::Error("Could not get tile for coordinate {0}, frame {1}, icon name {2}", coordinate, Frame::Number(), object.name);
}

void UIWorldIconBase::SetPosition(Vec2 world)
{
    m_position = world;
    SetKeepWorldPosition(true);
    // The zoom is brought up to date before the projection, which depends on the camera.
    if (CameraController* const controller = CameraController::Instance()) controller->ForceUpdateCameraZoom();
    SetUIPosition(Project(world + m_worldOffset));
}

void UIWorldIconBase::SetTarget(Object& target)
{
    m_target = target;
    SetPosition(target.WorldPosition());
}

void UIWorldIconBase::SetUIElement(Box& element)
{
    m_uiElement = element;
    // Ends the following of a world point, which would compete with the element.
    SetKeepWorldPosition(false);
    SetUIPosition(Project(element));
}

void UIWorldIconBase::SetUIPosition(Vec2 place)
{
    // Kept without the offset, so SetUIOffset can move the icon without projecting again.
    m_uiPosition = place;
    rectTransform().SetPosition(place + m_uiOffset);
}

void UIWorldIconBase::SetKeepWorldPosition(bool keep)
{
    m_keepWorldPosition = keep;
    // Remembers the view for which the place holds; HasCameraMoved compares with it.
    lastCamPos = CameraPos();
    lastCameraZoom = CameraController::CurrentZoom();
}

void UIWorldIconBase::SetWorldOffset(Vec2 offset)
{
    m_worldOffset = offset;
    // Goes through SetPosition, so the icon follows the world from here on.
    SetPosition(m_position);
}

void UIWorldIconBase::SetUIOffset(Vec2 offset)
{
    m_uiOffset = offset;
    rectTransform().SetPosition(m_uiPosition + offset);
}

void UIWorldIconBase::OnEnabled()
{
    // Camera or screen may have changed while the icon was off.
    forceUpdatePosition = true;
    resized = SystemEvents::OnScreenSizeChanged.Add(*this, [this](Vec2) { forceUpdatePosition = true; });
}

void UIWorldIconBase::LateUpdate()
{
    // Taken and cleared in one step, so one request forces one update.
    const bool isForced = std::exchange(forceUpdatePosition, false);
    if (m_target && m_target->WorldPosition() != m_position)
        SetPosition(m_target->WorldPosition());
    else if (m_keepWorldPosition && (isForced || HasCameraMoved()))
        SetPosition(m_position);
    // Comes last, so an element wins over a target.
    if (m_uiElement) SetUIElement(*m_uiElement);
}

bool UIWorldIconBase::HasCameraMoved() const
{
    return CameraPos() != lastCamPos || CameraController::CurrentZoom() != lastCameraZoom;
}

float UIWorldIconBase::CanvasScale() const
{
    const Canvas* const canvas = object.Above<Canvas>();
    return canvas ? canvas->scale : 1;
}

Vec2 UIWorldIconBase::CanvasSize() const { return Window::Size() / CanvasScale(); }

Vec2 UIWorldIconBase::Project(Vec2 world) const
{
    // Without a camera the icon stays where it was.
    return Camera::Main() ? Camera::Main()->ToScreen(world) / CanvasScale() : m_uiPosition;
}

Vec2 UIWorldIconBase::Project(const Box& element) const
{
    const Vec2 pixels = element.object.WorldPosition();
    // Rounded to whole pixels before scaling: 301.4 at scale 2 becomes 150.5.
    return Vec2{std::round(pixels.x), std::round(pixels.y)} / CanvasScale();
}
