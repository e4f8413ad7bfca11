#pragma once

#include "client/mapview/IInteractable.h"
#include "client/mapview/QuennoriaSpriteRenderer.h"
#include "client/mapview/skins/SkinVisualsTransientData.h"

class Tile;

/// Whatever stands on a tile of the map: a resource, a building, a city, a unit. It looks at the match each time it is updated and
/// keeps nothing of it.
class WorldObject : public Component, public IInteractable {
public:
    Ref<QuennoriaSpriteRenderer> spriteRenderer; // may be missing
    FIELDS_OF(WorldObject, spriteRenderer | Optional())

    /// With the look that its tile has now.
    virtual void UpdateObject() = 0;
    virtual void UpdateObject(const SkinVisualsTransientData& skinData) = 0;

    virtual void SetVisible(bool) {}
    virtual bool GetVisible() const { return false; }
    /// Its picture is seen at that place of the world; badges, names and shadows are none.
    virtual bool IsSeenAt(Vec2) const { return false; }
    /// It goes, and all that moves it.
    virtual void DestroyView();
    virtual void OnSelected() {}
    virtual void OnDeselected() {}

    /// The owner of its tile; null for none.
    virtual PlayerState* Owner() const;
    Tile* GetTile() const { return tile.Get(); }
    /// It takes its place in the order from there, too.
    virtual void SetTile(Tile& tile);
    virtual const Sprite* GetSprite() const;
    virtual void SetSprite(const Sprite* sprite);
    virtual int Depth() const;
    virtual void SetDepth(int depth);
    virtual float Value() const { return 0; }

protected:
    Ref<Tile> tile;
};
