#pragma once

#include "client/mapview/WorldObject.h"
#include "client/mapview/skins/SkinVisualsReference.h"
#include "logic/data/ImprovementData.h"
#include "logic/data/SkinData.h"
#include "logic/model/map/CityReward.h"

struct ImprovementState;

/// A building on the map, in the look of whom it belongs to. Cities, bridges, lighthouses and markets continue it.
class Building : public Kind<Building, WorldObject> {
public:
    void UpdateObject() override;
    void UpdateObject(const SkinVisualsTransientData& skinData) override;
    void SetVisible(bool visible) override;
    void OnSelected() override;
    int Depth() const override;
    void SetDepth(int depth) override;

    virtual void SetData(const ImprovementData& data) { this->data = &data; }
    /// What is drawn on the ground and may be joined with it.
    virtual void AddSpriteRenderersTo(std::vector<QuennoriaSpriteRenderer*>& list);
    /// There is something that the player could do here now.
    virtual bool IsInteractableByPlayer(uint8_t playerId) const;

    const ImprovementData* Data() const { return data; }
    /// As the match has it now; null when it stands there no more.
    const ImprovementState* State() const;
    std::string DisplayName() const;
    int32_t Level() const;
    int32_t MaxLevel() const;
    bool HasReward(CityReward reward) const;
    int32_t RewardCount(CityReward reward) const;
    /// The player whose first city this is, or null.
    const PlayerState* CapitalOf() const;
    /// A unit of somebody else stands on it.
    bool Occupied() const;
    SkinType GetVisualSkinType() const;
    SkinVisualsReference* GetSkinVisualReference() const;

protected:
    /// What gives the building its place in the order.
    QuennoriaSpriteRenderer* MainRenderer() const;

private:
    const ImprovementData* data = nullptr;
    mutable Ref<SkinVisualsReference> visuals;
};

/// Is drawn in two ways, and shows the one that fits.
class Bridge : public Kind<Bridge, Building> {
public:
    Ref<Object> bridge, bridgeFlipped;
    FIELDS_OF_DERIVED(Bridge, Building, bridge, bridgeFlipped)

    void SetVisible(bool visible) override;
    void SetDepth(int depth) override;
};
