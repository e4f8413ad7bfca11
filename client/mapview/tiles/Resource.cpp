/*
 * Draws a resource on its tile and answers whether a player could harvest it. UpdateObject puts
 * the skin on and works out two answers, whether the local player may see the resource and whether
 * it is outlined; SetVisible and IsInteractableByPlayer reuse them, so an update has to come
 * first. Both start as false. Without data, a match or the tile's data an update returns early and
 * leaves the old answers standing.
 */
#include "client/mapview/tiles/Resource.h"

#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/skins/SkinVisualsRenderer.h"
#include "client/mapview/tiles/TerrainMaterialHelper.h"
#include "client/mapview/tiles/Tile.h"
#include "logic/commands/CommandValidation.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"

SkinVisualsReference& Resource::Visuals() const
{
    // Looked up on first use and kept, which is why the field is mutable. The result is
    // dereferenced at once, so the object must carry a SkinVisualsReference.
    if (!visuals) visuals = object.Get<SkinVisualsReference>();
    return *visuals;
}

void Resource::SetOutlineColor(Color color) { SkinVisualsRenderer::SetOutlineColor(Visuals(), color); }

void Resource::UpdateObject()
{
    const GameState* const state = Seam<IMatchView>::Get().State();
    if (!data || !state || !tile) return;
    SkinVisualsTransientData skinData;
    skinData.SetupForTile(*state, state->GetGameLogicData(), *tile);
    UpdateObject(skinData);
}

void Resource::UpdateObject(const SkinVisualsTransientData& skinData)
{
    IMatchView& match = Seam<IMatchView>::Get();
    const GameState* const state = match.State();
    const TileData* const there = tile ? tile->Data() : nullptr;
    if (!data || !state || !there) return;
    SkinVisualsRenderer::SkinTile(Visuals(), skinData);
    const GameLogicData& rules = state->GetGameLogicData();
    const PlayerState* const local = match.LocalPlayer();
    // With no local player everything shows. On a hidden tile the earlier answer stays, so a
    // resource seen before the cloud came back is still known.
    if (!tile->IsHidden()) isVisibleForPlayer = !local || rules.IsResourceVisibleToPlayer(data->type(), local);
    const PlayerState* const owner = tile->Owner();
    // Asked anew each time: a replay that goes back takes knowledge away.
    outlineEnabled = owner && match.IsViewing(owner->Id) && rules.GetActionableImprovementForResource(data->type(), owner);
    if (!outlineEnabled && local) // some things can be used on anybody's land
        outlineEnabled = ImprovementDataExtensions::HasAbility(rules.GetActionableImprovementForResource(data->type(), local),
                                                               ImprovementAbility::Type::Freelance);
    SkinVisualsRenderer::ShowSpriteAndOutline(Visuals(), isVisibleForPlayer, outlineEnabled);
    // Water creatures are left out here and keep whatever colour the skin gave them.
    if (ShouldChangeSaturation(data->type()))
        TerrainMaterialHelper::SetSpriteSaturated(Visuals(), !match.IsViewing(there->owner));
}

void Resource::SetVisible(bool visible)
{
    // Hiding goes through at any time, but showing is refused while the player does not know the
    // resource.
    if (!visible || isVisibleForPlayer) SkinVisualsRenderer::ShowSpriteAndOutline(Visuals(), visible, outlineEnabled);
}

int Resource::Depth() const
{
    const auto& parts = Visuals().visualParts;
    // Takes off again the offset that SetDepth adds, so a depth of 40 comes back as 40. Without a
    // first part the answer is 0.
    return parts.empty() || !parts.front().visualPart ? 0 : parts.front().visualPart->order - MapRenderer::RESOURCES_SORT_OFFSET;
}

void Resource::SetDepth(int depth)
{
    Visuals().Prepare();
    for (const SkinVisualsReference::VisualPart& part : Visuals().visualParts) {
        if (part.visualPart) part.visualPart->SetOrder(depth + MapRenderer::RESOURCES_SORT_OFFSET);
        if (part.outline) part.outline->SetOrder(depth + MapRenderer::RESOURCES_OUTLINE_SORT_OFFSET);
    }
}

void Resource::AddSpriteRenderersTo(std::vector<QuennoriaSpriteRenderer*>& list) { Visuals().AddQuennoriaRenderersToList(list); }

bool Resource::IsInteractableByPlayer(uint8_t playerId) const
{
    const GameState* const state = Seam<IMatchView>::Get().State();
    const TileData* const there = tile ? tile->Data() : nullptr;
    // The outline flag also protects the use of data below: it turns true only in an update that
    // found data set.
    if (!state || !there || there->owner != playerId || !outlineEnabled) return false;
    const PlayerState* const player = state->TryGetPlayer(playerId);
    if (!player) return false;
    const ImprovementData* const improvement =
        state->GetGameLogicData().GetActionableImprovementForResource(data->type(), player);
    return improvement && CommandValidation::CanAfford(*player, *improvement);
}

bool Resource::ShouldChangeSaturation(ResourceData::Type type)
{
    return type != ResourceData::Type::Fish && type != ResourceData::Type::Whale && type != ResourceData::Type::Starfish;
}
