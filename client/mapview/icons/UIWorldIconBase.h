#pragma once

#include "base/Event.h"
#include "client/assets/ObjectPool.h"
#include "client/ui/screens/UIBasicComponent.h"
#include "logic/model/map/WorldCoordinates.h"

/// Floats over the map and stays with something: a tile, a place of the world, an object that moves, or a box of the interface.
/// It comes from a pool and goes back there:
///
///     icon.object.SetParent(&container);     // on the world's canvas
///     icon.SetCoordinates(tile);
///     icon.Show();
///
/// Its own places are units of that canvas, from the lower left corner.
class UIWorldIconBase : public Kind<UIWorldIconBase, UIBasicComponent>, public IPooledObject {
public:
    virtual void Show();
    virtual void Hide() { ReturnToPool(); }
    void ReturnToPool() override;

    WorldCoordinates Coordinates() const { return m_coordinate; }
    /// An error, and it stays where it is, when the map has no such tile.
    void SetCoordinates(WorldCoordinates coordinate);
    Vec2 Position() const { return m_position; }
    virtual void SetPosition(Vec2 world);
    Object* Target() const { return m_target.Get(); }
    void SetTarget(Object& target);
    Box* UIElement() const { return m_uiElement.Get(); }
    virtual void SetUIElement(Box& element);
    Vec2 UIPosition() const { return m_uiPosition; }
    virtual void SetUIPosition(Vec2 place);
    /// It stays at its place of the world while the camera moves.
    bool KeepWorldPosition() const { return m_keepWorldPosition; }
    void SetKeepWorldPosition(bool keep);

    // From what it stays with.
    Vec2 WorldOffset() const { return m_worldOffset; }
    void SetWorldOffset(Vec2 offset);
    Vec2 UIOffset() const { return m_uiOffset; }
    void SetUIOffset(Vec2 offset);

    void Init() override;
    void OnCreated() override { Init(); }
    void OnEnabled() override;
    void OnDisabled() override { resized = {}; }
    void LateUpdate() override;

protected:
    virtual void InternalShow() { object.SetActive(true); }
    /// As it was made, and still.
    virtual void ResetItem();

    /// Where a place of the world, or a box, is seen on its canvas.
    Vec2 Project(Vec2 world) const;
    Vec2 Project(const Box& element) const;
    Vec2 CanvasSize() const;

private:
    bool HasCameraMoved() const;
    float CanvasScale() const;

    Vec2 m_uiPosition, m_position, m_worldOffset, m_uiOffset;
    WorldCoordinates m_coordinate = WorldCoordinates::NULL_COORDINATES;
    Ref<Box> m_uiElement;
    Ref<Object> m_target;
    bool m_keepWorldPosition = false;
    bool forceUpdatePosition = false;
    Vec2 lastCamPos;
    float lastCameraZoom = 0;
    Subscription resized;
};
