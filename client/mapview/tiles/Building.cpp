/*
 * Draws a building from the present state of its tile and answers questions about it. That state
 * is looked up anew at each call and not kept, so the answers follow the match. An update gathers
 * the looks of the tile, has the sprites exchanged and then tints them. Depth goes through one
 * main renderer, visibility through spriteRenderer or else the parts; a bridge handles both
 * itself, as it has two drawings.
 */
#include "client/mapview/tiles/Building.h"

#include "base/Format.h"
#include "client/core/events/InputEvents.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/skins/SkinVisualsRenderer.h"
#include "client/mapview/tiles/TerrainMaterialHelper.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"

using TerrainMaterialHelper::DECOMPOSING, TerrainMaterialHelper::DESATURATED, TerrainMaterialHelper::MOONSHINE,
    TerrainMaterialHelper::SATURATED;

namespace {

/// Somebody looks, and it is not the owner.
bool IsSeenByOthers(uint8_t owner)
{
    IMatchView& match = Seam<IMatchView>::Get();
    const PlayerState* const local = match.LocalPlayer();
    // Owner 0 is nobody, and without a local player there is no one to compare with; in both cases
    // the answer is false.
    return owner != 0 && local && owner != local->Id && !match.IsViewing(owner);
}

Color TintOf(const TileData& tile, const PlayerState* owner)
{
    // The order decides: a building of a DarkElf owner that is seen by others is DESATURATED, not
    // MOONSHINE, and one that decomposes is DECOMPOSING for everybody. The tile must have an
    // improvement; UpdateObject makes sure of that through State().
    if (tile.improvement->HasEffect(ImprovementEffect::decomposing)) return DECOMPOSING;
    if (IsSeenByOthers(tile.owner)) return DESATURATED;
    return owner && owner->GetVisualSkin() == SkinType::DarkElf ? MOONSHINE : SATURATED;
}

} // namespace

const ImprovementState* Building::State() const
{
    const TileData* const there = tile ? tile->Data() : nullptr;
    return there ? there->improvement.TryGet() : nullptr;
}

SkinVisualsReference* Building::GetSkinVisualReference() const
{
    // Kept after the first find. While nothing is found, each call looks again.
    if (!visuals) visuals = object.Get<SkinVisualsReference>();
    return visuals.Get();
}

void Building::UpdateObject()
{
    const GameState* const state = Seam<IMatchView>::Get().State();
    if (!data || !state || !tile) return;
    SkinVisualsTransientData skinData;
    skinData.SetupForTile(*state, state->GetGameLogicData(), *tile);
    UpdateObject(skinData);
}

void Building::UpdateObject(const SkinVisualsTransientData& skinData)
{
    const ImprovementState* const state = State();
    SkinVisualsReference* const parts = GetSkinVisualReference();
    if (!data || !state || !parts) return;
    // Such a building at level 2 asks for the picture of level 3, while Level() still says 2.
    const bool growsWithAge = data->maxLevel > 0 && ImprovementDataExtensions::HasAbility(data, ImprovementAbility::Type::Patina);
    SkinVisualsRenderer::SkinImprovement(*parts, skinData, state->level + (growsWithAge ? 1 : 0));
    // Done at each update, even when the sprites stay: the tint depends on who is looking, and the
    // hash does not include that.
    TerrainMaterialHelper::SetSpriteTint(*parts, TintOf(*tile->Data(), Owner()));
}

void Building::SetVisible(bool visible)
{
    if (spriteRenderer)
        spriteRenderer->object.SetActive(visible);
    else if (SkinVisualsReference* const parts = GetSkinVisualReference())
        SkinVisualsRenderer::ShowSprite(*parts, visible);
}

void Building::OnSelected() { InputEvents::OnBuildingSelected.Raise(this); }

QuennoriaSpriteRenderer* Building::MainRenderer() const
{
    // Without a spriteRenderer the first part stands for the whole building. If that is no
    // QuennoriaSpriteRenderer the result is null; Depth is then 0 and SetDepth does nothing.
    if (spriteRenderer) return spriteRenderer.Get();
    const SkinVisualsReference* const parts = GetSkinVisualReference();
    if (!parts || parts->visualParts.empty()) return nullptr;
    return dynamic_cast<QuennoriaSpriteRenderer*>(parts->visualParts.front().visualPart.Get());
}

int Building::Depth() const
{
    const QuennoriaSpriteRenderer* const main = MainRenderer();
    // Takes off what SetDepth adds, so the same number comes back.
    return main ? main->order - MapRenderer::BUILDINGS_SORT_OFFSET : 0;
}

void Building::SetDepth(int depth)
{
    if (QuennoriaSpriteRenderer* const main = MainRenderer()) main->SetOrder(depth + MapRenderer::BUILDINGS_SORT_OFFSET);
}

void Building::AddSpriteRenderersTo(std::vector<QuennoriaSpriteRenderer*>& list)
{
    if (SkinVisualsReference* const parts = GetSkinVisualReference()) parts->AddQuennoriaRenderersToList(list);
}

bool Building::IsInteractableByPlayer(uint8_t playerId) const
{
    const GameState* const state = Seam<IMatchView>::Get().State();
    const PlayerState* const owner = Owner();
    if (!state || !owner || owner->Id != playerId) return false;
    const GameLogicData& rules = state->GetGameLogicData();
    // Being able to destroy is enough by itself. Otherwise a single unlocked improvement that can
    // be built on this tile will do.
    if (rules.IsUnlocked(PlayerAbility::Type::Destroy, owner)) return true;
    for (const ImprovementData* const improvement : rules.GetUnlockedImprovements(owner))
        if (improvement && rules.CanBuild(*state, *tile->Data(), owner, improvement)) return true;
    return false;
}

std::string Building::DisplayName() const { return State() ? State()->name : ""; }

int32_t Building::Level() const { return State() ? State()->level : 0; }

int32_t Building::MaxLevel() const
{
    // A positive maximum in the data comes first. Without one, a city gets the largest int32_t and
    // other buildings 1, as does a building without data.
    if (data && data->maxLevel > 0) return data->maxLevel;
    return data && data->type() == ImprovementData::Type::City ? std::numeric_limits<int32_t>::max() : 1;
}

bool Building::HasReward(CityReward reward) const { return ImprovementDataExtensions::HasReward(State(), reward); }

int32_t Building::RewardCount(CityReward reward) const { return ImprovementDataExtensions::RewardCount(State(), reward); }

const PlayerState* Building::CapitalOf() const
{
    const GameState* const state = Seam<IMatchView>::Get().State();
    const uint8_t player = state ? state->TileIsCapitalOfPlayer(tile->Coordinates()) : PlayerState::NO_PLAYER_ID;
    return player ? state->TryGetPlayer(player) : nullptr;
}

bool Building::Occupied() const
{
    const TileData* const there = tile->Data();
    // The unit must be there both on the map and in the state. Its owner is compared with that of
    // the land, not with the founder.
    return tile->GetUnit() && there && there->unit && there->unit->owner != there->owner;
}

SkinType Building::GetVisualSkinType() const
{
    using Logic = SkinVisualsReference::ImprovementSkinningLogic;
    const SkinVisualsReference* const parts = GetSkinVisualReference();
    const ImprovementData::Type type = data ? data->type() : ImprovementData::Type::None;
    if (!parts || parts->visualParts.empty())
        throw DerevuvoException(Format("Building.GetVisualSkin() can't get visual skin reference, improvementType: {0}", type));
    const Logic logic = parts->visualParts.front().improvementSkinLogic;
    // Has to return before the try: LOGICS holds three names, and index 3 would lie past its end.
    if (logic == Logic::DontChangeSkin) return SkinType::Default;
    try {
        const PlayerState* model = logic == Logic::TileOwner ? Owner() : nullptr;
        if (logic == Logic::FoundingTribe && State() && State()->founder)
            model = &Seam<IMatchView>::Get().State()->GetPlayer(State()->founder);
        // A tile without an owner, or a building without a founder, falls back to the skin of the
        // land, just as TileClimate does.
        return model ? model->GetVisualSkin() : tile->GetVisualSkinTypeForTile();
    } catch (const std::exception&) {
        // Whatever std::exception the lookups throw leaves here as a DerevuvoException that tells
        // the logic and the type.
        constexpr const char* LOGICS[] = {"tileOwner", "tileClimate", "foundingTribe"};
        throw DerevuvoException(
            Format("Building.GetVisualSkin() skinLogic = {0}, improvementType: {1}", LOGICS[size_t(logic)], type));
    }
}

void Bridge::SetVisible(bool visible)
{
    // Without a state a visible bridge counts as not horizontal, so the plain drawing shows. When
    // hidden, this is false and both are switched off.
    const bool isHorizontal = visible && State() && State()->GetIsBridgeHorizontal();
    bridge->SetActive(visible && !isHorizontal);
    bridgeFlipped->SetActive(isHorizontal);
}

void Bridge::SetDepth(int depth)
{
    // All parts get the same order, where Building moves its main renderer alone. The object must
    // have a SkinVisualsReference.
    for (const SkinVisualsReference::VisualPart& part : GetSkinVisualReference()->visualParts)
        if (part.visualPart) part.visualPart->SetOrder(depth + MapRenderer::BUILDINGS_SORT_OFFSET);
}
