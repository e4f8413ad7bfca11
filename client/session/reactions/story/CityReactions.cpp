// Cities change hands, grow, shrink and are connected.

#include "client/assets/UIIconData.h"
#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/resources/ResourceManager.h"
#include "client/hud/worldicons/HintIcon.h"
#include "client/mapview/tiles/Tile.h"
#include "client/platform/analytics/AnalyticsHelpers.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/session/reactions/story/Story.h"
#include "client/session/reactions/story/StoryReactions.h"
#include "client/ui/popups/IconPopup.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/StringUtils.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/city/CaptureCityAction.h"
#include "logic/rules/city/ChangeCityConnectionAction.h"
#include "logic/rules/city/CityLevelUpAction.h"
#include "logic/rules/city/CityRewardAction.h"
#include "logic/rules/city/ConnectCityAction.h"
#include "logic/rules/city/DecreasePopulationAction.h"
#include "logic/rules/city/DisconnectCityAction.h"
#include "logic/score/DecreaseScoreAction.h"
#include "logic/score/ScoreSheet.h"

// Plays a capture as a coroutine. What must be right even for an unseen city is done first; then
// the camera goes there, the new owner is shown and the players concerned are told. A co_return
// ends the reaction at that point.
class CaptureCityReaction final : public StoryReaction<CaptureCityAction> {
public:
    using Told::Told;

private:
    Task<> Play() override
    {
        ReactionUtils::NullEmbassyIncome(action.PlayerId, action.OldOwnerId);
        Tile* const city = ReactionUtils::TileAt(action.Coordinates);
        // The capturer must be a player of this match, since names and borders below are taken
        // from that player. The old owner may be missing, as with a village.
        if (!city || !Story::HasPlayers({action.PlayerId})) co_return;
        const bool isSeen = city->IsInSight();
        // Kept in the field before anything else, because Count and, after the camera has moved,
        // the messages read it.
        capitalOf = city->Data()->capitalOf;
        if (AnalyticsManager::IsAnalyticsEnabled()) Count(*city->Data());
        city->StopFire();
        // An unseen city gets its borders and paths updated here. For a seen one ShowNewOwner does
        // it after the camera has arrived, so the change is not given away early.
        if (!isSeen) RenderSurroundings(*city);
        // The town that the unit came from is drawn anew if it is in sight and a unit stands in
        // the captured city.
        if (Tile* const home = ReactionUtils::SeenTile(action.PreviousHomeTown); home && city->Data()->unit) home->Render();
        ReactionUtils::ClearSelection();
        ResourceManager::IncomeChanged(action.PlayerId);
        // The borders and the income are already up to date, so an unseen capture needs nothing
        // more.
        if (!isSeen) co_return;

        const Task<> second = Story::Pause(CaptureCityAction::CAPTURE_CITY_DELAY); // beside the camera, not after it
        co_await Story::CenterOn(action.Coordinates);
        ShowNewOwner();
        if (IsToldTo(action.PlayerId)) NotifyCapturer();
        // The loss of one's own capital is told in a popup that is waited for. It takes the place
        // of both the short notification and the rest of the pause.
        if (IsToldTo(action.OldOwnerId) && WasTheirCapital()) {
            co_await TellOfLostCapital();
            co_return;
        }
        if (IsToldTo(action.OldOwnerId)) NotifyOfCity();
        // Waits for what is left of the pause that began beside the camera. If the camera took
        // half of it, the other half remains; if the camera took longer, it goes on at once.
        co_await second;
    }

    // Sends up to two events: one for a capture by a unit that came from elsewhere within the
    // turn, and one for the win or the loss.
    void Count(const TileData& city) const
    {
        // Who was trained or loaded since has ended no turn yet.
        if (const Held<UnitState>& unit = city.unit; unit && unit->previousTurnEndCoordinates != WorldCoordinates() &&
                                                     unit->previousTurnEndCoordinates != unit->coordinates)
            CountQuickCapture(city, *unit);
        // The quick capture above is counted before this line, so a recap leaves out just the
        // event for the win or the loss.
        if (ReactionUtils::IsRecap()) return;
        // For the viewing player the same capture is a win as the capturer and a loss as the old
        // owner. A third player sends no event for it.
        const bool isWon = GameManager::IsPlayerViewing(action.PlayerId);
        // Without an old owner it was a village. Nobody has lost it, so it is counted for the
        // capturer alone, and not while spectating.
        if (!Story::HasPlayers({action.OldOwnerId})) {
            if (isWon && !Story::IsSpectating())
                GameManager::GetAnalyticsManager().SendEvent("village_capture", {{"game_id", AnalyticsHelpers::CurrentGameId()}});
        } else if (isWon || GameManager::IsPlayerViewing(action.OldOwnerId))
            GameManager::GetAnalyticsManager().SendEvent(
                capitalOf ? "capital_capture" : "city_capture",
                {{"capture_type", isWon ? "win" : "lose"}, {"game_id", AnalyticsHelpers::CurrentGameId()}});
    }

    /// The unit came and took it within one turn.
    static void CountQuickCapture(const TileData& city, const UnitState& unit)
    {
        std::vector<std::string> abilities;
        // Walks through the names of all abilities and keeps those that the unit has, so a newly
        // named ability is reported without a change here.
        for (const auto& [name, value] : NamesOf<UnitAbility::Type>().Entries())
            if (UnitDataExtensions::HasAbility(unit, static_cast<UnitAbility::Type>(value))) abilities.push_back(name);
        GameManager::GetAnalyticsManager().SendEvent("sameTurnCapture",
                                                     {{"tileCoords", city.coordinates},
                                                      {"unitCoords", unit.coordinates},
                                                      {"unitPreviousTurnCoords", unit.previousTurnEndCoordinates},
                                                      {"unitType", unit.type},
                                                      {"unitMoved", unit.moved},
                                                      {"unitAttacked", unit.attacked},
                                                      {"unitId", unit.id},
                                                      {"unitAbilities", StringUtils::Join(abilities, ", ")}});
    }

    // Shows the capture as a triumph to the capturer, with shine and score, and as a dark event to
    // anybody else.
    void ShowNewOwner() const
    {
        // Sight is asked for again, because the camera has been moving since Play checked it.
        Tile* const city = ReactionUtils::SeenTile(action.Coordinates);
        if (!city) return;
        const bool isWon = GameManager::IsPlayerViewing(action.PlayerId);
        ReactionUtils::PlaySFX(isWon ? SFXTypes::Capture : SFXTypes::EnemyAction, *city);
        city->Render();
        RenderSurroundings(*city);
        if (isWon) {
            city->SpawnShine(2);
            city->SpawnSparkles(2);
            // The score flies to the bar from the city, and just for the capturer who is being
            // viewed; the bar shows nobody else's score.
            ResourceManager::AddResourceOfTypeToResourceBar(action.PlayerId, WalletType::Score, static_cast<float>(action.Score),
                                                            action.Coordinates);
        } else {
            city->SpawnDarkPuff();
            city->SpawnEmbers(2);
        }
    }

    // The order of the cases matters. If player 2 takes back a city whose capitalOf is 2, it is
    // regained. If player 3 takes it from player 2, a capital is captured. If player 3 takes it
    // from player 1, it is told of like a common city.
    void NotifyCapturer() const
    {
        // Has to come first: with an old owner of 0 and a capitalOf of 0, WasTheirCapital would
        // hold for a village that was nobody's capital.
        if (!Story::HasPlayers({action.OldOwnerId}))
            NotificationManager::Notify(Localization::Get("wcontroller.convertvillage.description"),
                                        Localization::Get("wcontroller.convertvillage.title"));
        else if (capitalOf == action.PlayerId)
            NotificationManager::Notify(Localization::Get("wcontroller.capital.regained.description"),
                                        Localization::Get("wcontroller.capital.regained.title"));
        else if (WasTheirCapital())
            NotificationManager::Notify(
                Localization::Get("wcontroller.capital.captured.description", Story::TribeName(action.OldOwnerId)),
                Localization::Get("wcontroller.capital.captured.title"));
        else
            NotifyOfCity();
    }

    // Serves both sides with the same words, since it names the city and the tribe that took it
    // and not the reader.
    void NotifyOfCity() const
    {
        NotificationManager::Notify(Localization::Get("wcontroller.capital.captured2.description",
                                                      Story::CityName(action.Coordinates), Story::TribeName(action.PlayerId)),
                                    Localization::Get("wcontroller.capital.captured2.title"));
    }

    // Gives back the task of the popup, and Play waits for it.
    Task<> TellOfLostCapital() const
    {
        // Exists because TryGetWinner wants a place for its answer. Whether there is a winner is
        // all that counts here.
        const PlayerState* winner = nullptr;
        const bool isBeaten =
            !PlayerExtensions::IsAlive(Story::Player(action.OldOwnerId), Story::Match()) || Story::Match().TryGetWinner(winner);
        const std::string loss = Localization::Get("wcontroller.capital.lost.description", Story::LinkedTribe(action.PlayerId));
        // A player who is still alive in a match without a winner gets a second sentence that says
        // so. If the player is beaten or the match decided, the loss stands alone.
        return Story::Tell(
            Story::WithIcon(UIIconData::Get().GetSprite("CapitalCapture")), Localization::Get("wcontroller.capital.lost.title"),
            isBeaten ? loss : LocalizationUtils::JoinSentences({loss, Localization::Get("wcontroller.capital.lost.alive")}));
    }

    void RenderSurroundings(const Tile& city) const
    {
        ReactionUtils::UpdateSurroundingBordersAndTransportPaths(action.PlayerId, *city.Data());
    }
    // A spectator may be viewing this player too, but is not spoken to as if the city were theirs.
    static bool IsToldTo(uint8_t playerId) { return GameManager::IsPlayerViewing(playerId) && !Story::IsSpectating(); }
    bool WasTheirCapital() const { return capitalOf == action.OldOwnerId; }

    // The id of the player whose capital this city is, and 0 if it is no capital. Play fills it in
    // before anything reads it.
    uint8_t capitalOf = 0;
};

class CityLevelUpReaction final : public FollowedReaction<CityLevelUpAction> {
public:
    using FollowedReaction::FollowedReaction;
    bool ShouldFocusCamera() const override { return true; }

    void Execute(Completion onComplete) override
    {
        Tile* const city = ReactionUtils::SeenTile(action.Coordinates);
        // LevelUpCity is given onComplete and has to call it when it is done. An unseen city has
        // no such animation, so it is called here instead.
        city ? city->LevelUpCity(onComplete) : onComplete();
    }
};

/// Who chooses the reward has seen its popup; a spectator gets a bubble over the city.
class CityRewardReaction final : public ActionReaction<CityRewardAction> {
public:
    using ActionReaction::ActionReaction;

    void Execute(Completion onComplete) override
    {
        Tile* const city = ReactionUtils::SeenTile(action.Coordinates);
        if (city) city->Render();
        // The city is drawn anew for whoever sees it. The bubble and its second of waiting are for
        // a spectator who is viewing the player rewarded.
        if (!city || !GameManager::IsPlayerViewing(action.PlayerId) || !Story::IsSpectating()) return onComplete();
        AudioManager::PlaySFX(SFXTypes::RewardEnd);
        city->ShowIconBubble(HintIcon::GetHintIconTypeFromReward(action.Reward), {}, 1.4f, {});
        GameManager::DelayCall(1000, onComplete);
    }
};

class ConnectCityReaction final : public FollowedReaction<ConnectCityAction> {
public:
    using FollowedReaction::FollowedReaction;

    void Execute(Completion onComplete) override
    {
        Tile* const city = ReactionUtils::SeenTile(action.Coordinates);
        // An unseen city completes at once, so the second below is spent just where there is
        // something to look at.
        if (!city) return onComplete();
        city->RenderImprovement(); // its plate shows the road
        city->SpawnShine(1);
        ReactionUtils::PlaySFX(SFXTypes::Connect, *city);
        GameManager::DelayCall(1000, onComplete);
    }
};

class DisconnectCityReaction final : public ActionReaction<DisconnectCityAction> {
public:
    using ActionReaction::ActionReaction;

    void Execute(Completion onComplete) override
    {
        ReactionUtils::RenderImprovementAt(action.Coordinates);
        GameManager::DelayCall(1000, onComplete);
    }
};

// Unlike the two reactions above it does not pause, so a change of connection passes without
// holding up the next reaction.
class ChangeCityConnectionReaction final : public ActionReaction<ChangeCityConnectionAction> {
public:
    using ActionReaction::ActionReaction;

    void Execute(Completion onComplete) override
    {
        ReactionUtils::RenderImprovementAt(action.Coordinates);
        onComplete();
    }
};

// Follows the city that shrinks, which the action calls its target, and leads the camera to it.
class DecreasePopulationReaction final : public FollowedReaction<DecreasePopulationAction, &DecreasePopulationAction::Target> {
public:
    using FollowedReaction::FollowedReaction;
    bool ShouldFocusCamera() const override { return true; }

    void Execute(Completion onComplete) override
    {
        Tile* const city = ReactionUtils::SeenTile(action.Target);
        if (!city) return onComplete();
        city->RenderImprovement();
        city->Sway(0);
        ReactionUtils::PlaySFX(SFXTypes::Shrink, *city);
        // The loss of population also costs score, which is taken from the bar just for the player
        // being viewed.
        if (GameManager::IsPlayerViewing(action.PlayerId))
            ResourceManager::RemoveResourceOfType(action.PlayerId, WalletType::Score, ScoreSheet::cityXPScore, {},
                                                  "Population Decrease Score");
        // The pause comes from the action and is not fixed here, so whoever creates the action
        // sets the pace.
        GameManager::DelayCall(action.Delay, onComplete);
    }
};

// Changes the shown score and nothing on the map, so it needs no tile and no pause.
class DecreaseScoreReaction final : public ActionReaction<DecreaseScoreAction> {
public:
    using ActionReaction::ActionReaction;

    void Execute(Completion onComplete) override
    {
        if (GameManager::IsPlayerViewing(action.PlayerId))
            ResourceManager::RemoveResourceOfType(action.PlayerId, WalletType::Score, static_cast<float>(action.Amount));
        onComplete();
    }
};

ReactionManager::Table CityReactions()
{
    using ReactionManager::Row;
    // A city reaction has to be listed here as well, or the table that this function gives back
    // will lack it.
    return {Row<CaptureCityReaction>(),        Row<CityLevelUpReaction>(),    Row<CityRewardReaction>(),
            Row<ConnectCityReaction>(),        Row<DisconnectCityReaction>(), Row<ChangeCityConnectionReaction>(),
            Row<DecreasePopulationReaction>(), Row<DecreaseScoreReaction>()};
}
