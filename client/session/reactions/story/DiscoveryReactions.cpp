// A ruin gives up its secret, a spy stirs up a city, a new task is set.

#include "client/assets/UIIconData.h"
#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/rewards/IconRewardPopup.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Building.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/session/ClientBase.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/session/reactions/story/EnableTaskReaction.h"
#include "client/session/reactions/story/StoryReactions.h"
#include "client/ui/kit/motion/TweenUtils.h"
#include "client/ui/popups/IconPopup.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/queries/CityRewardData.h"
#include "logic/queries/TileDataExtensions.h"
#include "logic/rules/city/InfiltrateAction.h"
#include "logic/rules/city/InfiltrationRewardAction.h"
#include "logic/rules/tile/ExamineRuinsAction.h"

// Plays what players see when ruins are examined, a city is infiltrated and the infiltration pays
// off, and tells of newly set tasks. Play is a coroutine in each reaction: it checks that the
// tile, unit or players it needs are there, gives up with co_return if not, then awaits camera
// moves, effects and popups one after another. Steps that report through a callback are wrapped in
// Story::Until, so the callback has to be called or handed on along each path, or the reaction
// would hang. Tiles and units needed after a wait are looked up again rather than kept. The table
// at the end offers the reactions to the manager.
class ExamineRuinsReaction final : public Told<FollowedReaction<ExamineRuinsAction>> {
public:
    using Told::Told;

private:
    Task<> Play() override
    {
        Tile* const tile = ReactionUtils::SeenTile(action.Coordinates);
        if (!tile) {
            // On a tile the player does not see, nothing is shown or told, but its rainbow fire is
            // still stopped.
            if (Tile* const hidden = ReactionUtils::TileAt(action.Coordinates)) hidden->StopRainbowFire(false);
            co_return;
        }
        const bool isCity = action.Reward == RuinsReward::City;
        tile->SpawnShine(1);
        tile->SpawnSparkles(1);
        ReactionUtils::PlaySFX(SFXTypes::Examine, *tile);
        // With a city the tile is not redrawn yet, because RaiseCity brings it in with an
        // animation once the popup is done.
        if (!isCity) tile->Render();
        // The popup is for the finder in live play. An opponent's find skips it, yet a city still
        // goes on to the camera move and RaiseCity below.
        if (!IsRecapOrOpponentAction(action) && !Story::IsSpectating()) {
            Log::Learn("extra: examine_ruins");
            co_await showPopup();
        }
        // The animation is given the player's id, so a player the match does not know ends the
        // reaction here.
        if (!isCity || !Story::HasPlayers({action.PlayerId})) co_return;
        co_await Story::CenterOn(action.Coordinates);
        co_await RaiseCity();
    }

    Task<> RaiseCity() const
    {
        return Story::Until([this](const Completion& done) {
            // Looked up again, since the popup and the camera move have taken time. If the tile is
            // no longer seen, done is called at once to let Play finish; otherwise the animation
            // calls it.
            Tile* const tile = ReactionUtils::SeenTile(action.Coordinates);
            if (!tile) return done();
            ReactionUtils::PlaySFX(SFXTypes::LostCity, *tile);
            TweenUtils::AnimateLostCity(*tile, action.PlayerId, done);
        });
    }

    // Builds the popup from up to three sources: a found unit gives title and text its name, a
    // found technology only fills the text, and other rewards have just their own title and text.
    Task<> showPopup() const
    {
        const UnitData* const unit = FoundUnit();
        // A Swordsman counts as a warrior though FoundUnit returns null for it: it gets the
        // "SuperUnit" icon, but keeps the reward's title instead of a unit name.
        const bool isWarrior = unit || action.Reward == RuinsReward::Swordsman;
        IconPopup& popup = PopupManager::GetIconPopup();
        // Only the battleship is drawn as the player's own unit. Giant and Levadon share the
        // "SuperUnit" icon, and a battleship without unit data falls back to the sprite named
        // after the reward.
        if (unit && action.Reward == RuinsReward::Battleship)
            popup.SetUnitSprite(*unit, Story::Player(action.PlayerId));
        else
            popup.SetSprite(UIIconData::Get().GetSprite(isWarrior ? "SuperUnit" : EnumText(action.Reward)));
        const std::string find = unit          ? Localization::Get(unit->displayName())
                                 : action.Tech ? Localization::Get(action.Tech->displayName())
                                               : "";
        return Story::Tell(popup, unit ? find : Localization::Get(RuinsRewardData::GetRewardTitle(action.Reward)),
                           Localization::Get(RuinsRewardData::GetRewardDescription(action.Reward), find));
    }

    /// Of the finds that go by the name of their unit.
    const UnitData* FoundUnit() const
    {
        const GameLogicData& rules = Story::Match().GetGameLogicData();
        // Passes the unit through GetOverride with the finder's tribe, so name and sprite follow
        // that tribe. The Levadon below is taken without this step.
        const auto own = [&](UnitData::Type type) {
            return rules.GetOverride(rules.TryGetData(type), rules.TryGetData(Story::Player(action.PlayerId).tribe));
        };
        switch (action.Reward) {
        case RuinsReward::SuperUnit:
            return own(UnitData::Type::Giant);
        case RuinsReward::Battleship:
            return own(ExamineRuinsAction::GetBattleShipRewardUnit(Story::Match()));
        case RuinsReward::Seamonster:
            return rules.TryGetData(UnitData::Type::Levadon);
        default:
            return nullptr;
        }
    }
};

// Shows the spy striking the target, then redraws the map.
class InfiltrateReaction final : public StoryReaction<InfiltrateAction> {
public:
    using Told::Told;

private:
    Task<> Play() override
    {
        const Unit* const spy = ReactionUtils::UnitOnSeenTile(action.Origin);
        // A spy hidden from this player must not be given away, so neither the camera nor the
        // attack may start.
        if (!spy || spy->IsInvisibleForLocalPlayer()) co_return;
        co_await Story::Reveal(action.Target);
        co_await Strike();
        // Comes after Strike has completed, so the redraw does not run into the attack.
        if (MapRenderer* const map = MapRenderer::Current()) map->ReRenderAllTiles();
    }

    Task<> Strike() const
    {
        return Story::Until([this](const Completion& done) {
            // The spy is fetched anew because Reveal has waited in between. If it is gone, done is
            // called directly; otherwise Attack takes it over.
            Unit* const spy = ReactionUtils::UnitOnSeenTile(action.Origin);
            spy ? spy->Attack(action.Target, false, done) : done();
        });
    }
};

// The revolt is shown to whoever sees the city, but only the two sides concerned get the camera
// move and a popup: the attacker the loot, the city's owner the bad news.
class InfiltrationRewardReaction final : public StoryReaction<InfiltrationRewardAction> {
public:
    using Told::Told;

private:
    Task<> Play() override
    {
        Tile* const city = ReactionUtils::SeenTile(action.Coordinates);
        if (!city || !Story::HasPlayers({action.PlayerId})) co_return;
        ShowRevolt(*city);
        const bool isAttacker = GameManager::IsPlayerViewing(action.PlayerId);
        // A third party gets a short pause after the effects and nothing more.
        if (!isAttacker && !GameManager::IsPlayerViewing(city->Data()->owner)) {
            co_await Story::Pause(100);
            co_return;
        }
        // Worked out before the first wait, while the tile has just been checked; after Reveal the
        // city pointer is not used again. Only the attacker's popup needs the number.
        const int32_t loot = TileDataExtensions::CalculateRawProduction(*city->Data(), Story::Match());
        co_await Story::Reveal(action.Coordinates);
        // Spectators still get the camera move, but no popup.
        if (Story::IsSpectating()) co_return;
        if (isAttacker) {
            co_await Story::Pause(300);
            co_await GiveLoot(loot);
        } else
            co_await TellVictim();
    }

    static void ShowRevolt(Tile& city)
    {
        AudioManager::PlaySFX(SFXTypes::Explode);
        city.SpawnExplosion();
        city.SpawnDarkPuff();
        city.SpawnEmbers(1);
        city.RenderImprovement();
        // The city may stand empty, so the unit is optional.
        if (Unit* const guard = city.GetUnit()) {
            guard->Sway();
            guard->UpdateObject();
        }
    }

    Task<> GiveLoot(int32_t stars) const
    {
        IconRewardPopup& popup = Story::WithStars(stars);
        popup.spriteHandle.Request(SpriteData::GetUISpriteAddress("riot_icon"));
        return Story::Give(popup, Title(),
                           Localization::Get("world.rebellion.attackerdescription", Story::CityName(action.Coordinates)));
    }

    Task<> TellVictim() const
    {
        // If the unit type has no data, the text names the cloak instead. The order of the
        // arguments below, spy, attacking tribe, city, has to match the placeholders of the text.
        const UnitData* const spy = Story::Match().GetGameLogicData().TryGetData(action.UnitType);
        return Story::Tell(PopupManager::GetBasicPopup(), Title(),
                           Localization::Get(CityRewardData::GetPopupDescription(action.Reward),
                                             Localization::Get(spy ? spy->displayName() : "unit.names.cloak"),
                                             Story::LinkedTribe(action.PlayerId), Story::CityName(action.Coordinates)));
    }

    std::string Title() const
    {
        return Localization::Get(CityRewardData::GetPopupTitle(action.Reward), Story::CityName(action.Coordinates));
    }
};

Task<> EnableTaskReaction::Play()
{
    // The flag is static and read when the reaction starts, so it must be set before then to hold
    // a popup back.
    if (Story::Match().IsTutorial() && suppressPopupsDuringTutorial) co_return;
    // A recap passes over new tasks, except for ExploreLighthouses.
    if (ReactionUtils::IsRecap() && action.Type != TaskData::Type::ExploreLighthouses) co_return;
    const TaskData* const task = Story::Match().GetGameLogicData().TryGetData(action.Type);
    if (!task || !GameManager::IsPlayerViewing(action.PlayerId)) co_return;

    const std::string title = Localization::Get("world.task.new");
    const std::string text = Localization::Get("task.info", Localization::Get(task->description()), Story::UnlockedNames(*task));
    const Sprite* const icon = Story::UnlockedSprite(*task, action.PlayerId);
    // The notification does not hold up the actions that follow, whereas the popup is awaited.
    if (Story::IsSpectating())
        NotificationManager::Notify(text, title, icon);
    else
        co_await Story::Tell(Story::WithIcon(icon), title, text);
}

ReactionManager::Table DiscoveryReactions()
{
    using ReactionManager::Row;
    // A new reaction in this group needs its row here.
    return {Row<ExamineRuinsReaction>(), Row<InfiltrateReaction>(), Row<InfiltrationRewardReaction>(), Row<EnableTaskReaction>()};
}
