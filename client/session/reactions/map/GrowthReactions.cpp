// Borders and buildings grow; stars, points and people fly to where they count.

#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/hud/resources/ResourceManager.h"
#include "client/mapview/tiles/Building.h"
#include "client/mapview/tiles/Tile.h"
#include "client/session/reactions/ActionReaction.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/session/reactions/map/MapReactions.h"
#include "logic/rules/city/ExpandCityAction.h"
#include "logic/rules/city/IncreasePopulationAction.h"
#include "logic/rules/city/ModifyProductionAction.h"
#include "logic/rules/player/IncreaseCurrencyAction.h"
#include "logic/rules/tile/ImprovementLevelDownAction.h"
#include "logic/rules/tile/ImprovementLevelUpAction.h"
#include "logic/rules/tile/RuleAreaAction.h"
#include "logic/score/IncreaseScoreAction.h"

/// For every action that gives a city more land.
template<class A> class BordersReaction : public ActionReaction<A> {
public:
    using ActionReaction<A>::ActionReaction;

    // Sight is not asked for here; it is enough that the tile exists. A missing tile leaves the
    // borders as they are.
    void Execute(Completion onComplete) override
    {
        // The base class depends on A, so action is not found by its bare name and needs this-> in
        // front.
        if (const Tile* const city = ReactionUtils::TileAt(this->action.Coordinates))
            ReactionUtils::UpdateSurroundingBordersAndTransportPaths(this->action.PlayerId, *city->Data());
        onComplete();
    }
};

// Nothing is added to the base, which needs only PlayerId and Coordinates from the action. The
// separate type gives the action a row of its own in the table.
class ExpandCityReaction : public BordersReaction<ExpandCityAction> {
public:
    using BordersReaction::BordersReaction;
};

class RuleAreaReaction : public BordersReaction<RuleAreaAction> {
public:
    using BordersReaction::BordersReaction;
};

class ImprovementLevelUpReaction : public FollowedReaction<ImprovementLevelUpAction> {
public:
    using FollowedReaction::FollowedReaction;

    void Execute(Completion onComplete) override
    {
        // Income counts whether or not the tile is in sight, so it is reported before the way out
        // below.
        ResourceManager::IncomeChanged(action.PlayerId);
        Tile* const tile = ReactionUtils::SeenTile(action.Coordinates);
        if (!tile) return onComplete();
        tile->SpawnPuff();
        ReactionUtils::PlaySFX(SFXTypes::Plop, *tile);
        tile->RenderImprovement();
        // The new level is held for 300 milliseconds before anything follows.
        GameManager::DelayCall(300, onComplete);
    }
};

class ImprovementLevelDownReaction : public FollowedReaction<ImprovementLevelDownAction> {
public:
    using FollowedReaction::FollowedReaction;

    // Unlike a level gained, a level lost makes no sound and holds nothing up.
    void Execute(Completion onComplete) override
    {
        ResourceManager::IncomeChanged(action.PlayerId);
        if (Tile* const tile = ReactionUtils::SeenTile(action.Coordinates)) {
            tile->SpawnPuff();
            tile->RenderImprovement();
        }
        onComplete();
    }
};

/// It flies from its tile. What comes from nowhere, or from an embassy under the clouds, is simply there.
static void ShowGain(uint8_t playerId, WalletType type, int32_t amount, WorldCoordinates source)
{
    // Both ways add the same amount, and only the first needs the source, as the start of the
    // flight. The amount becomes a float, which holds whole numbers exactly up to 16,777,216.
    if (ReactionUtils::SeenTile(source))
        ResourceManager::AddResourceOfTypeToResourceBar(playerId, type, float(amount), source);
    else
        ResourceManager::AddResourceOfType(playerId, type, float(amount));
}

class IncreaseCurrencyReaction : public ActionReaction<IncreaseCurrencyAction> {
public:
    using ActionReaction::ActionReaction;

    void Execute(Completion onComplete) override
    {
        // The gain of a player who is not viewing is not shown and costs no delay either.
        if (!GameManager::IsPlayerViewing(action.PlayerId)) return onComplete();
        ShowGain(action.PlayerId, WalletType::Currency, action.Amount, action.Source);
        GameManager::DelayCall(action.Delay, onComplete);
    }
};

class IncreaseScoreReaction : public ActionReaction<IncreaseScoreAction> {
public:
    using ActionReaction::ActionReaction;

    // Takes the same course as IncreaseCurrencyReaction, but for the score.
    void Execute(Completion onComplete) override
    {
        if (!GameManager::IsPlayerViewing(action.PlayerId)) return onComplete();
        ShowGain(action.PlayerId, WalletType::Score, action.Amount, action.Source);
        GameManager::DelayCall(action.Delay, onComplete);
    }
};

class IncreasePopulationReaction : public FollowedReaction<IncreasePopulationAction, &IncreasePopulationAction::Target> {
public:
    using FollowedReaction::FollowedReaction;

    // Execute shows the jump to the viewing player alone, so for others the camera would find
    // nothing to see.
    bool ShouldFocusCamera() const override { return ReactionUtils::IsRecap() && GameManager::IsPlayerViewing(action.PlayerId); }
    void Execute(Completion onComplete) override
    {
        const Tile* const city = ReactionUtils::SeenTile(action.Target);
        // The jump needs an improvement to land on, which is dereferenced below. Without one, or
        // for another player, there is no jump and no wait.
        if (!city || !city->GetImprovement() || !GameManager::IsPlayerViewing(action.PlayerId)) return onComplete();
        // A jump that is never shown lets go of its completion; one that is switched off on the way is not waited for.
        const Completion arrive = Then([this, onComplete] { Arrive(onComplete); });
        // Set before the jump starts, so that arrive has two ways to be reached: the end of the
        // jump, or this timer. If the jump is cut off after 0.3 seconds and never reports back,
        // Arrive still comes at 1 second.
        After(*this, LONGEST_JUMP, arrive);
        // Each action sends a single inhabitant. The lambda owns a copy of arrive, which therefore
        // lasts as long as the jump keeps its callback.
        ResourceManager::AddPopulationToCity(action.PlayerId, 1, action.Source, *city->GetImprovement(),
                                             Completion([arrive] { arrive(); }), {}, "Population Growth");
    }

private:
    // This bounds the waiting and does not set how long the jump takes.
    static constexpr float LONGEST_JUMP = 1; // seconds

    // The city is redrawn on arrival and not at the start, so its look changes when the inhabitant
    // lands. It is looked up afresh, since it may have gone out of sight meanwhile, and the delay
    // applies in either case.
    void Arrive(const Completion& onComplete) const
    {
        if (Tile* const city = ReactionUtils::SeenTile(action.Target)) {
            city->Sway(0);
            city->SpawnSparkles(0.2f);
            ReactionUtils::PlaySFX(SFXTypes::GrowSmall, *city);
            city->RenderImprovement();
        }
        GameManager::DelayCall(action.Delay, onComplete);
    }
};

class ModifyProductionReaction : public ActionReaction<ModifyProductionAction> {
public:
    using ActionReaction::ActionReaction;

    void Execute(Completion onComplete) override
    {
        if (Tile* const city = ReactionUtils::SeenTile(action.Source)) city->Render();
        // Reported even when the city could not be redrawn, because income does not depend on
        // sight.
        ResourceManager::IncomeChanged(action.PlayerId);
        onComplete();
    }
};

// The two border reactions need a row each, because BordersReaction is only a template and stands
// for no single action.
ReactionManager::Table GrowthReactions()
{
    using ReactionManager::Row;
    return {Row<ExpandCityReaction>(),           Row<RuleAreaReaction>(),         Row<ImprovementLevelUpReaction>(),
            Row<ImprovementLevelDownReaction>(), Row<IncreaseCurrencyReaction>(), Row<IncreaseScoreReaction>(),
            Row<IncreasePopulationReaction>(),   Row<ModifyProductionReaction>()};
}
