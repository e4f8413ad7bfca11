// What is built, grows, melts or falls down on one tile.

#include "client/assets/SeasonManager.h"
#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/core/events/ResourceEvents.h"
#include "client/hud/HudButtonBar.h"
#include "client/hud/HudScreen.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/resources/ResourceManager.h"
#include "client/hud/techtree/TechView.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/platform/analytics/AnalyticsHelpers.h"
#include "client/session/reactions/ActionReaction.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/session/reactions/map/MapReactions.h"
#include "client/ui/text/Localization.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/queries/TileDataExtensions.h"
#include "logic/rules/tile/BreakIceAction.h"
#include "logic/rules/tile/BreakIceAreaAction.h"
#include "logic/rules/tile/BuildAction.h"
#include "logic/rules/tile/ClimateChangeAction.h"
#include "logic/rules/tile/CreateResourceAction.h"
#include "logic/rules/tile/DecomposeAction.h"
#include "logic/rules/tile/DestroyImprovementAction.h"
#include "logic/rules/tile/DestroyResourceAction.h"
#include "logic/rules/tile/FreezeTileAction.h"

/// Those whose yield depends on what stands beside them.
static void RenderDoubledNeighbours(const Tile& tile)
{
    // The neighbours are chosen by what the game state says is built there, not by what is drawn
    // at the moment.
    for (const TileData* const beside : TileDataExtensions::GetNeighboringTilesWithImprovements(
             *tile.Data(), ImprovementAbility::Type::Doubled, *GameManager::GetGameState()))
        ReactionUtils::RenderImprovementAt(beside->coordinates);
}

/// Roads and routes lead to a port or a bridge, also to one under a cloud.
static void RenderWaysAround(WorldCoordinates place)
{
    // Only the surrounding tiles must be in sight, not the place itself. Callers therefore run
    // this before their own test for sight.
    for (const WorldCoordinates around : WorldCoordinates::GetArea(place, 1, true, false))
        if (Tile* const tile = ReactionUtils::SeenTile(around)) tile->RenderTransportPaths();
}

class BuildReaction : public FollowedReaction<BuildAction> {
public:
    using FollowedReaction::FollowedReaction;

    // For a tile out of sight only the ways around it are redrawn. The count, the price and the
    // income are all passed over together with the building.
    void Execute(Completion onComplete) override
    {
        RenderWaysAround(action.Coordinates);
        Tile* const tile = ReactionUtils::SeenTile(action.Coordinates);
        if (!tile) return onComplete();
        const GameState& state = *GameManager::GetGameState();
        // This may be null. The building is then neither counted nor paid for on the display, but
        // the tile is still redrawn.
        const ImprovementData* const data = state.GetGameLogicData().TryGetData(action.Type);
        // Only the player's own live builds count. A recap shows a build again and would count it
        // twice.
        if (data && !IsRecapOrOpponentAction(action)) Count(*data);
        tile->Render();
        tile->SpawnPuff();
        ReactionUtils::PlaySFX(SFXTypes::Plop, *tile);

        ResourceManager::IncomeChanged(action.PlayerId);
        // Without DeductCost, or when another player is viewing, the stars on display stay as they
        // are.
        if (data && action.DeductCost && GameManager::IsPlayerViewing(action.PlayerId))
            ResourceManager::RemoveResourceOfType(action.PlayerId, WalletType::Currency, float(data->cost), {},
                                                  "Add Improvement");
        if (SeasonManager::ShouldShowRevivuHalloweenHeadsAfterBuildAction(state, action)) ShowHeadsOfTheSeason();
        // Only a new port touches the yield of its neighbours here, while
        // DestroyImprovementReaction redraws them whatever fell.
        if (action.Type == ImprovementData::Type::Port) RenderDoubledNeighbours(*tile);
        onComplete();
    }

private:
    /// What a hunt, a harvest or a felled tree leaves behind is no building.
    static void Count(const ImprovementData& data)
    {
        // With Consumed among the abilities and at least one terrain requirement, resource_extract
        // is sent. Without Consumed, or with no requirement at all, it is building_construct.
        const bool isConsumed = std::ranges::count(data.improvementAbilities, ImprovementAbility::Type::Consumed) > 0;
        // The test for an empty list also protects front() below, which has no defined result on
        // one.
        if (!isConsumed || data.terrainRequirements.empty())
            return GameManager::GetAnalyticsManager().SendEvent(
                "building_construct", {{"building_type", data.type()}, {"game_id", AnalyticsHelpers::CurrentGameId()}});
        // Only the first requirement is reported, however many there are.
        const auto [terrain, resource] = data.terrainRequirements.front();
        // Terrain goes before resource: if both are set, the terrain's type is sent, and if
        // neither is, an empty value.
        const AnalyticsValue type = terrain ? terrain->type() : resource ? resource->type() : AnalyticsValue();
        GameManager::GetAnalyticsManager().SendEvent("resource_extract",
                                                     {{"resource_type", type}, {"game_id", AnalyticsHelpers::CurrentGameId()}});
    }

    // Refreshes what wears the player's look. The tech tree and the button bar are touched only if
    // they exist at the moment, and other players' units are left alone.
    void ShowHeadsOfTheSeason() const
    {
        if (TechView* const tree = TechView::Current()) tree->SetDirty();
        if (const HudScreen* const hud = HudScreen::Current()) hud->buttonBar->OnStyleUpdated();
        for (Unit* const unit : MapRenderer::Current()->RenderedUnits())
            if (unit->State()->owner == action.PlayerId) unit->UpdateObject();
    }
};

class DestroyImprovementReaction : public FollowedReaction<DestroyImprovementAction> {
public:
    using FollowedReaction::FollowedReaction;

    void Execute(Completion onComplete) override
    {
        // Raised before the test for sight, since the income changes even if nobody sees the
        // building fall.
        ResourceEvents::OnIncomeChanged.Raise(action.PlayerId);
        // Roads may have led here from tiles that are in sight, even if this one is not.
        RenderWaysAround(action.Coordinates);
        Tile* const tile = ReactionUtils::SeenTile(action.Coordinates);
        if (!tile) return onComplete();
        tile->Render();
        tile->SpawnExplosion();
        ReactionUtils::PlaySFX(SFXTypes::Kill, *tile);
        // The action is not asked what stood here, so the neighbours are redrawn in every case.
        RenderDoubledNeighbours(*tile);
        GameManager::DelayCall(200, onComplete);
    }
};

class DecomposeReaction : public FollowedReaction<DecomposeAction> {
public:
    using FollowedReaction::FollowedReaction;

    void Execute(Completion onComplete) override
    {
        Tile* const tile = ReactionUtils::SeenTile(action.Coordinates);
        if (!tile) return onComplete();
        tile->SpawnPoison();
        tile->Render();
        ReactionUtils::PlaySFX(SFXTypes::Parasite, *tile);
        // A short wait of a tenth of a second, and none at all for a tile out of sight.
        GameManager::DelayCall(100, onComplete);
    }
};

class DestroyResourceReaction : public FollowedReaction<DestroyResourceAction> {
public:
    using FollowedReaction::FollowedReaction;

    void Execute(Completion onComplete) override
    {
        // As with a destroyed building, the income is announced whether or not the tile is seen.
        ResourceEvents::OnIncomeChanged.Raise(action.PlayerId);
        Tile* const tile = ReactionUtils::SeenTile(action.Coordinates);
        if (!tile) return onComplete();
        tile->RenderResource();
        // The resource vanishes without any effect to watch, so 10 milliseconds will do.
        GameManager::DelayCall(10, onComplete);
    }
};

class CreateResourceReaction : public FollowedReaction<CreateResourceAction> {
public:
    using FollowedReaction::FollowedReaction;

    // Asks for the camera for every new resource, whoever it belongs to. Sight is tested only in
    // Execute.
    bool ShouldFocusCamera() const override { return true; }
    void Execute(Completion onComplete) override
    {
        Tile* const tile = ReactionUtils::SeenTile(action.Coordinates);
        if (!tile) return onComplete();
        tile->Render();
        // A resource created for another reason, or for a player who is not viewing, is drawn
        // without shine, sound or message.
        if (action.Reason == CreateResourceAction::CreateReason::Attract && GameManager::IsPlayerViewing(action.PlayerId))
            ShowAttracted(*tile);
        GameManager::DelayCall(100, onComplete);
    }

private:
    static void ShowAttracted(Tile& tile)
    {
        tile.SpawnShine(1);
        ReactionUtils::PlaySFX(SFXTypes::GrowSmall, tile);
        const Held<ResourceState>& guest = tile.Data()->resource;
        // An empty tile and a type without data both end in null. The shine and the sound have
        // played by then, and only the message is dropped.
        const ResourceData* const data =
            guest ? GameManager::GetGameState()->GetGameLogicData().TryGetData(guest->type) : nullptr;
        if (!data) return;
        // One skin serves both names in the message, so that the building and its guest are worded
        // in the same style.
        const SkinType skin = tile.GetVisualSkinTypeForTile();
        NotificationManager::Notify(Localization::Get("world.attract", Localization::GetSkinned(skin, "building.names.sanctuary"),
                                                      Localization::GetSkinned(skin, data->displayName())));
    }
};

class BreakIceReaction : public FollowedReaction<BreakIceAction> {
public:
    using FollowedReaction::FollowedReaction;

    void Execute(Completion onComplete) override
    {
        // The neighbours' shorelines change even when this tile is out of sight, so they come
        // first.
        if (MapRenderer* const map = MapRenderer::Current()) map->ReRenderShorelinesOnNeighbours(action.Coordinates);
        Tile* const tile = ReactionUtils::SeenTile(action.Coordinates);
        if (!tile) return onComplete();
        tile->Render();
        tile->SpawnPuff();
        ReactionUtils::PlaySFX(SFXTypes::BreakIce, *tile);
        // Breaking takes as long as freezing, since both use the same constant. A change to it
        // alters both.
        GameManager::DelayCall(FreezeTileAction::DEFAULT_TIME_MILLISECONDS, onComplete);
    }
};

class BreakIceAreaReaction : public ActionReaction<BreakIceAreaAction> {
public:
    using ActionReaction::ActionReaction;

    // Redraws the one tile at action.Coordinates and completes at once, without effects.
    void Execute(Completion onComplete) override
    {
        if (Tile* const tile = ReactionUtils::SeenTile(action.Coordinates)) tile->Render();
        onComplete();
    }
};

class ClimateChangeReaction : public FollowedReaction<ClimateChangeAction> {
public:
    using FollowedReaction::FollowedReaction;

    // Unlike freezing or breaking ice, this redraws no shorelines, so a tile out of sight leaves
    // nothing to do.
    void Execute(Completion onComplete) override
    {
        Tile* const tile = ReactionUtils::SeenTile(action.Coordinates);
        if (!tile) return onComplete();
        tile->Render();
        tile->Sway(0);
        ReactionUtils::PlaySFX(SFXTypes::Transform, *tile);
        GameManager::DelayCall(FreezeTileAction::DEFAULT_TIME_MILLISECONDS, onComplete);
    }
};

// A reaction that is defined above but not listed here would be absent from the table.
ReactionManager::Table ImprovementReactions()
{
    using ReactionManager::Row;
    return {Row<BuildReaction>(),           Row<DestroyImprovementReaction>(), Row<DecomposeReaction>(),
            Row<DestroyResourceReaction>(), Row<CreateResourceReaction>(),     Row<BreakIceReaction>(),
            Row<BreakIceAreaReaction>(),    Row<ClimateChangeReaction>()};
}
