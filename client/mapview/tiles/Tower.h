#pragma once

#include "client/mapview/tiles/Building.h"

/// A lighthouse: a floor for each who has found it, with a band in the finder's colour.
class Lighthouse : public Kind<Lighthouse, Building> {
public:
    Ref<QuennoriaSpriteRenderer> lightHouseSection, playerColor; // the first floor and its band; the others are copies
    Ref<QuennoriaSpriteRenderer> lightHouseRoof, shadow;
    float lightHouseOffsetY = 0; // where the floors begin
    float sectionOffsetY = 0.103f, roofOffsetY = 0.109f;
    FIELDS_OF_DERIVED(Lighthouse, Building, lightHouseSection, playerColor, lightHouseRoof, shadow | Optional(),
                      lightHouseOffsetY, sectionOffsetY, roofOffsetY)

    void UpdateObject(const SkinVisualsTransientData& skinData) override;
    void SetVisible(bool visible) override;
    int Depth() const override { return depth; }
    void SetDepth(int depth) override;
    void AddSpriteRenderersTo(std::vector<QuennoriaSpriteRenderer*>& list) override;

private:
    int NumberOfSections() const { return std::max(0, Level() - 1); }
    Color GetColorForFloor(int floor) const;

    std::vector<QuennoriaSpriteRenderer*> sections, bands;
    int depth = 0;
};

/// A market: its stalls show which workshops stand around it, its tower grows with them.
class Market : public Kind<Market, Building> {
public:
    Ref<QuennoriaSpriteRenderer> BaseMarket, WoodMarket, MetalMarket, FarmersMarket;
    Ref<QuennoriaSpriteRenderer> Roof, section1, section2; // the first two sections tell how high one is
    float roofBaseY = 0.109f;                              // of the roof without any section
    FIELDS_OF_DERIVED(Market, Building, BaseMarket, WoodMarket, MetalMarket, FarmersMarket, Roof, section1, section2, roofBaseY)

    void UpdateObject(const SkinVisualsTransientData& skinData) override;
    void SetVisible(bool visible) override { object.SetActive(visible); }
    int Depth() const override { return depth; }
    void SetDepth(int depth) override;
    void AddSpriteRenderersTo(std::vector<QuennoriaSpriteRenderer*>& list) override;

private:
    static constexpr int MOST_SECTIONS = 20;

    std::vector<QuennoriaSpriteRenderer*> sections;
    std::optional<int> numberOfSections; // that are shown
    float roofSection2Y = 0;             // of the roof above two sections
    int depth = 0;
};
