/*
 * Shows a city tile in one of two looks: with an owner, the town that cityRenderer builds from a
 * plan; without one, the single picture in spriteRenderer. UpdateObject reads the match, fills the
 * plan and then shows or hides the look that applies, and SetVisible borrows the name plate from a
 * pool when a town first becomes visible. Update keeps settling whether that plate hangs lower.
 */
#include "client/mapview/cities/City.h"

#include "client/core/seams/IMapScreen.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/skins/SkinVisualsRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "logic/commands/CommandValidation.h"
#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"

// Null off the map, on a tile without a unit and for a unit that is not visible. It needs a
// current map, so its callers test for one first.
static const Unit* SeenUnitAt(WorldCoordinates place)
{
    const Tile* const tile = MapRenderer::Current()->GetTileInstance(place);
    const Unit* const unit = tile ? tile->GetUnit() : nullptr;
    return unit && unit->GetVisible() ? unit : nullptr;
}

CityRenderer::Plan City::PlanFor(const PlayerState& owner) const
{
    IMatchView& match = Seam<IMatchView>::Get();
    const TileData& there = *tile->Data();
    CityRenderer::Plan plan;
    plan.coordinates = there.coordinates;
    plan.tribe = PlayerExtensions::GetVisualTribeType(owner);
    plan.level = Level();
    plan.isCapitalOf = there.capitalOf;
    plan.haveWall = HasReward(CityReward::CityWall);
    plan.haveWorkshop = HasReward(CityReward::Workshop);
    plan.parkCount = RewardCount(CityReward::Park);
    plan.isEnemyCity = match.LocalPlayer() && !match.IsViewing(owner.Id);
    // Holds only while the city belongs to the player whose capital it is. With the CityLevel3
    // bonus it is drawn one level and one park larger than its data: level 2 without parks is
    // planned as level 3 with one.
    if (there.capitalOf == owner.Id) {
        const GameState& state = *match.State();
        plan.playerEmbassies = PlayerDiplomacyExtensions::GetEmbassiesInCapitalOf(owner, state);
        if (state.GetGameLogicData().GetTribeData(owner.tribe).bonus == TribeData::BonusEnum::CityLevel3) {
            ++plan.level;
            ++plan.parkCount;
        }
    }
    return plan;
}

void City::UpdateObject(const SkinVisualsTransientData& skinData)
{
    const PlayerState* const owner = Owner();
    const bool isHidden = tile->IsHidden();
    if (owner) {
        cityRenderer->skin = owner->GetVisualSkin();
        cityRenderer->RefreshCity(PlanFor(*owner));
    } else {
        cityRenderer->Clear();
        SkinVisualsRenderer::SkinImprovement(*GetSkinVisualReference(), skinData);
    }
    // Must come before SetCity: this call fetches the plate, and a new one would otherwise stay
    // unfilled until the next update.
    SetVisible(!isHidden);
    if (cityOverlay && owner) cityOverlay->SetCity(*this);
    if (!MapRenderer::Current()) return;
    // Asks two neighbouring tiles in front: for a town at (5, 5) these are (4, 5) and (5, 4),
    // since a lower sum of coordinates is nearer.
    for (const WorldCoordinates step : {WorldCoordinates{1, 0}, WorldCoordinates{0, 1}}) // who stood there before it was seen
        if (const Unit* const unit = SeenUnitAt(tile->Coordinates() - step)) unit->MakeRoomForTowns();
}

void City::SetVisible(bool visible)
{
    const bool isTown = Owner();
    spriteRenderer->object.SetActive(visible && !isTown);
    cityRenderer->SetVisible(visible && isTown);
    // Fetched once and then kept, merely switched off while the town is hidden; if the pool yields
    // none, the next call tries again.
    if (!cityOverlay && visible && isTown)
        if (CityStatusDisplay* const display = ObjectPool::GetPooledObject<CityStatusDisplay>("CityStatusDisplay")) {
            display->IsUsed = true;
            display->object.SetParent(&object);
            display->object.SetPosition({});
            cityOverlay = display;
        }
    if (cityOverlay) cityOverlay->object.SetActive(visible && isTown && Seam<IMapScreen>::Get().ShowsLabels());
}

bool City::IsSeenAt(Vec2 place) const
{
    // Only renderers that are switched on count, so the look that is not shown cannot be hit.
    const auto covers = [&](const QuennoriaSpriteRenderer* one) { return one->object.IsActiveInTree() && one->Covers(place); };
    return covers(spriteRenderer.Get()) || std::ranges::any_of(cityRenderer->GetSpriteRenderers(), covers);
}

void City::DestroyView()
{
    cityRenderer->Clear();
    if (cityOverlay) cityOverlay->ReturnToPool();
    Building::DestroyView();
}

void City::SetDepth(int to)
{
    depth = to;
    cityRenderer->sortOrder = to;
    spriteRenderer->SetOrder(to + MapRenderer::BUILDINGS_SORT_OFFSET);
}

void City::AddSpriteRenderersTo(std::vector<QuennoriaSpriteRenderer*>& list)
{
    if (Owner())
        list.insert(list.end(), cityRenderer->GetSpriteRenderers().begin(), cityRenderer->GetSpriteRenderers().end());
    else
        list.push_back(spriteRenderer.Get());
}

bool City::IsInteractableByPlayer(uint8_t playerId) const
{
    const GameState* const state = Seam<IMatchView>::Get().State();
    const PlayerState* const owner = Owner();
    if (!state || !owner || owner->Id != playerId || tile->GetUnit()) return false;
    if (!MapDataExtensions::CanSupportMoreUnits(*tile->Data(), *state)) return false;
    for (const UnitData* const unit : state->GetGameLogicData().GetUnlockedUnits(owner, *state))
        if (unit && !unit->hidden && CommandValidation::CanAfford(*owner, *unit)) return true;
    return false;
}

int32_t City::GetFreeUnits() const
{
    // One unit more than the level fits: level 2 with one unit leaves 2 free.
    return Level() - MapDataExtensions::GetCityUnitCount(Seam<IMatchView>::Get().State()->Map, tile->Coordinates()) + 1;
}

bool City::IsCapital() const { return Owner() && tile->Data()->capitalOf != 0; }

bool City::IsCapitalOf(uint8_t playerId) const { return Owner() && tile->Data()->capitalOf == playerId; }

// ---- Its plate

/// Of a giant, a rider or a dragon; smaller ones look out below it.
bool City::HidesFaceOf(const Unit& before) const
{
    constexpr float BELOW_MIDDLE = 0.07f;
    // With the town at height 1 and the plate 0.3 above it, a head higher than 1.23 counts as
    // hidden.
    const float plate = object.WorldPosition().y + cityOverlay->nameContainer->object.position.y;
    return before.HeadPosition().y > plate - BELOW_MIDDLE;
}

/// So that it lies neither on the foot of a selected town nor on a face. Between two badges it would be covered itself.
bool City::LowersPlate() const
{
    const WorldCoordinates own = tile->Coordinates();
    // A visible unit on either of these two tiles keeps the plate up, even when the town is
    // selected.
    if (SeenUnitAt(own + WorldCoordinates{-1, 0}) || SeenUnitAt(own + WorldCoordinates{0, -1})) return false;
    const Unit* const before = SeenUnitAt(own + WorldCoordinates{-1, -1});
    // A unit right in front decides alone; selection counts only when none is seen there.
    return before ? HidesFaceOf(*before) : isSelected;
}

void City::ClearEffects()
{
    if (cityOverlay) cityOverlay->Rest();
}

void City::Update()
{
    // Tests first what LowersPlate relies on: HidesFaceOf reads the plate, SeenUnitAt the map.
    if (cityOverlay && cityOverlay->object.IsActive() && MapRenderer::Current()) cityOverlay->SetSelected(LowersPlate());
}
