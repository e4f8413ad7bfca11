#pragma once

#include "client/mapview/WorldObject.h"
#include "client/mapview/skins/SkinVisualsReference.h"
#include "logic/data/ResourceData.h"

/// Fruit, game, fish: what can be harvested on a tile. It shines when the one who looks could use it.
class Resource : public Kind<Resource, WorldObject> {
public:
    const ResourceData* Data() const { return data; }
    void SetData(const ResourceData& data) { this->data = &data; }
    void SetOutlineColor(Color color);

    void UpdateObject() override;
    void UpdateObject(const SkinVisualsTransientData& skinData) override;
    /// What the player does not know of stays hidden.
    void SetVisible(bool visible) override;
    int Depth() const override;
    void SetDepth(int depth) override;

    void AddSpriteRenderersTo(std::vector<QuennoriaSpriteRenderer*>& list);
    /// The player could harvest it now, and pay for it.
    bool IsInteractableByPlayer(uint8_t playerId) const;
    static bool ShouldChangeSaturation(ResourceData::Type type);

private:
    SkinVisualsReference& Visuals() const;

    const ResourceData* data = nullptr;
    bool outlineEnabled = false;
    bool isVisibleForPlayer = false; // as long as the tile is hidden, what was known before
    mutable Ref<SkinVisualsReference> visuals;
};
