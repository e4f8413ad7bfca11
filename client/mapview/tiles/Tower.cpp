/*
 * Builds two towers whose height follows the building's level, by copying section sprites and
 * switching them on and off. Both UpdateObject methods run in the same order: count the sections,
 * make missing copies, set the drawing order, show as many as needed, place the roof, call
 * Building::UpdateObject and then spread one part's tint over the rest. Copies are never removed
 * when the level falls, so the list can be longer than what is shown. SetDepth remembers its value
 * so that the next update can apply it to new copies.
 */
#include "client/mapview/tiles/Tower.h"

#include "base/Log.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/ui/kit/ColorUtil.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"

namespace {

// The copy hangs under the same parent as the original, so the positions of both count from the
// same point.
QuennoriaSpriteRenderer& CopyOf(const QuennoriaSpriteRenderer& piece)
{
    return *piece.object.Copy(piece.object.Parent()).Get<QuennoriaSpriteRenderer>();
}

/// A tower is as grey, green or pale as the part of it that follows its people. Bands keep their colours.
void TintLike(const QuennoriaSpriteRenderer& part, Building& tower)
{
    // Sections that are switched off are not in this list; they get their tint in the update that
    // shows them again.
    std::vector<QuennoriaSpriteRenderer*> pieces;
    tower.AddSpriteRenderersTo(pieces);
    for (QuennoriaSpriteRenderer* const piece : pieces) piece->SetColor(part.tint);
}

} // namespace

// Floors follow the order of the explorers, floor 0 being the first finder. A floor beyond that
// list, or a player who is not found, gives white.
Color Lighthouse::GetColorForFloor(int floor) const
{
    const auto& finders = tile->Data()->explorers;
    const PlayerState* const finder =
        size_t(floor) < finders.size() ? Seam<IMatchView>::Get().State()->TryGetPlayer(finders[size_t(floor)]) : nullptr;
    return finder ? ClientPlayerExtensions::GetPlayerColor(*finder) : WHITE;
}

void Lighthouse::UpdateObject(const SkinVisualsTransientData& skinData)
{
    const int count = NumberOfSections();
    // The first floor is the original itself, so the lists are never empty after this, even if the
    // count is 0.
    if (sections.empty()) {
        sections = {lightHouseSection.Get()};
        bands = {playerColor.Get()};
    }
    // Both lists grow together, as other methods index bands by the size of sections. The size is
    // read after the push_back, so with an offset of 0.103 the third floor stands 2 * 0.103 =
    // 0.206 above the start.
    while (int(sections.size()) < count) {
        sections.push_back(&CopyOf(*lightHouseSection));
        bands.push_back(&CopyOf(*playerColor));
        const Vec2 place{0, sectionOffsetY * float(sections.size() - 1) + lightHouseOffsetY};
        sections.back()->object.SetPosition(place);
        bands.back()->object.SetPosition(place);
    }
    // Has to come after the copying, or new floors would keep the order of the original.
    SetDepth(depth);
    for (int i = 0; i < int(sections.size()); ++i) {
        sections[size_t(i)]->object.SetActive(i < count);
        bands[size_t(i)]->object.SetActive(i < count);
        if (i < count) bands[size_t(i)]->SetUnchangeableColor(GetColorForFloor(i));
    }
    lightHouseRoof->object.SetPosition({0, sectionOffsetY * float(count - 1) + roofOffsetY + lightHouseOffsetY});
    Building::UpdateObject(skinData);
    // Read after Building::UpdateObject, so that a colour given to the roof there is the one that
    // spreads.
    TintLike(*lightHouseRoof, *this);
}

void Lighthouse::SetVisible(bool visible)
{
    for (int i = 0; i < int(sections.size()); ++i) {
        // The count is tested again, because showing the tower must not bring back spare floors.
        sections[size_t(i)]->object.SetActive(visible && i < NumberOfSections());
        bands[size_t(i)]->object.SetActive(visible && i < NumberOfSections());
    }
    lightHouseRoof->object.SetActive(visible);
    if (shadow) shadow->object.SetActive(visible);
}

void Lighthouse::SetDepth(int to)
{
    depth = to;
    // Counted from front, three floors give: shadow 0, sections 1, 3 and 5, bands 2, 4 and 6, roof
    // 7. Each band thus lies over its own floor, and the roof over everything.
    const int front = to + MapRenderer::BUILDINGS_SORT_OFFSET;
    if (shadow) shadow->SetOrder(front);
    for (int i = 0; i < int(sections.size()); ++i) {
        sections[size_t(i)]->SetOrder(front + 1 + 2 * i);
        bands[size_t(i)]->SetOrder(front + 2 + 2 * i);
    }
    lightHouseRoof->SetOrder(front + 1 + 2 * int(sections.size()));
}

void Lighthouse::AddSpriteRenderersTo(std::vector<QuennoriaSpriteRenderer*>& list)
{
    if (shadow) list.push_back(shadow.Get());
    for (size_t i = 0; i < sections.size(); ++i)
        for (QuennoriaSpriteRenderer* const piece : {sections[i], bands[i]})
            if (piece->object.IsActive()) list.push_back(piece);
    list.push_back(lightHouseRoof.Get());
}

void Market::UpdateObject(const SkinVisualsTransientData& skinData)
{
    const TileData* const there = tile->Data();
    if (!Data() || !there) return;
    // A workshop counts only if its tile has the same owner as the market's tile.
    const auto hasBeside = [&](ImprovementData::Type type) {
        for (const TileData* const beside :
             MapDataExtensions::GetTileNeighbors(std::as_const(Seam<IMatchView>::Get().State()->Map), there->coordinates))
            if (beside->owner == there->owner && beside->HasImprovement(type)) return true;
        return false;
    };
    WoodMarket->object.SetActive(hasBeside(ImprovementData::Type::Sawmill));
    MetalMarket->object.SetActive(hasBeside(ImprovementData::Type::Forge));
    FarmersMarket->object.SetActive(hasBeside(ImprovementData::Type::Windmill));

    // The roof's height must be read before the first move below, while it still sits above two
    // sections.
    if (sections.empty()) {
        sections = {section1.Get(), section2.Get()};
        roofSection2Y = Roof->object.position.y;
    }
    const float first = section1->object.position.y, height = section2->object.position.y - first;
    // Level 1 gives no section, level 4 gives three, and from level 21 on it stays at 20.
    const int count = std::clamp(Level() - 1, 0, MOST_SECTIONS);
    // Logs only a change; the first update counts as one, since the optional is still empty.
    if (std::exchange(numberOfSections, count) != count)
        Log::Info("MARKET: id: {0}, numberOfSections: {1}", there->coordinates, count);
    while (int(sections.size()) < count) {
        sections.push_back(&CopyOf(*section1));
        sections.back()->object.SetPosition({0, first + height * float(sections.size() - 1)});
    }
    SetDepth(depth);
    for (int i = 0; i < int(sections.size()); ++i) sections[size_t(i)]->object.SetActive(i < count);
    // Halfway between the roof without sections and the roof above two lies the roof above one.
    // With 0.109, 0.309 and a height of 0.1, one section gives 0.209 and two give 0.309.
    Roof->object.SetPosition({0, count == 0 ? roofBaseY : (roofBaseY + roofSection2Y) / 2 + height * float(count - 1)});
    Building::UpdateObject(skinData);
    TintLike(*BaseMarket, *this);
}

void Market::SetDepth(int to)
{
    depth = to;
    int order = to;
    for (const Ref<QuennoriaSpriteRenderer>& piece : {MetalMarket, BaseMarket, FarmersMarket, WoodMarket})
        piece->SetOrder(order++);
    // Hidden sections take a number too, so the roof ends up in front of every section, shown or
    // not.
    for (QuennoriaSpriteRenderer* const section : sections) section->SetOrder(order++);
    Roof->SetOrder(order);
}

void Market::AddSpriteRenderersTo(std::vector<QuennoriaSpriteRenderer*>& list)
{
    std::vector<QuennoriaSpriteRenderer*> pieces{MetalMarket.Get(), BaseMarket.Get(), FarmersMarket.Get(), WoodMarket.Get()};
    pieces.insert(pieces.end(), sections.begin(), sections.end());
    pieces.push_back(Roof.Get());
    for (QuennoriaSpriteRenderer* const piece : pieces)
        if (piece->object.IsActive()) list.push_back(piece);
}
