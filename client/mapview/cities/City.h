#pragma once

#include "client/mapview/cities/CityRenderer.h"
#include "client/mapview/cities/CityStatusDisplay.h"
#include "client/mapview/tiles/Building.h"

class Unit;

/// A city: the village that nobody owns yet is one picture, the town of an owner is built by its CityRenderer.
class City : public Kind<City, Building> {
public:
    Ref<CityRenderer> cityRenderer;
    FIELDS_OF_DERIVED(City, Building, cityRenderer)

    void UpdateObject(const SkinVisualsTransientData& skinData) override;
    void SetVisible(bool visible) override;
    bool IsSeenAt(Vec2 place) const override;
    void DestroyView() override;
    int Depth() const override { return depth; }
    void SetDepth(int depth) override;
    void AddSpriteRenderersTo(std::vector<QuennoriaSpriteRenderer*>& list) override;
    bool IsInteractableByPlayer(uint8_t playerId) const override;

    /// How many more units it can support.
    int32_t GetFreeUnits() const;
    bool IsCapital() const;
    bool IsCapitalOf(uint8_t playerId) const;
    void OnCitySelected() { isSelected = true; }
    void OnCityDeselected() { isSelected = false; }

    void ClearEffects();
    void Update() override;

private:
    CityRenderer::Plan PlanFor(const PlayerState& owner) const;

    bool HidesFaceOf(const Unit& before) const;
    bool LowersPlate() const;

    Ref<CityStatusDisplay> cityOverlay;
    int depth = 0;
    bool isSelected = false;
};
