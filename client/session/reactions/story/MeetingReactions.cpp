// Tribes meet, open embassies and answer offers of peace.

#include "client/assets/SpriteAtlasManager.h"
#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/resources/ResourceManager.h"
#include "client/hud/rewards/IconRewardPopup.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/platform/analytics/AnalyticsHelpers.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/session/reactions/story/Story.h"
#include "client/session/reactions/story/StoryReactions.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/Localization.h"
#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/EstablishEmbassyAction.h"
#include "logic/diplomacy/MeetAction.h"
#include "logic/diplomacy/PeaceRequestResponseAction.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"

// Plays the scenes for a meeting of tribes, a new embassy and the answer to an offer of peace.
// Each Play checks its players first, because the helpers look them up by id without asking again.
// It then splits by viewer: spectators get notifications, while players mostly get a camera move
// and a popup that is awaited. Waits can outlast a change to spectating, so some scenes ask for
// that again before they open a popup. The reactions hold no state besides their action, and
// MeetingReactions lists them for the table.
class MeetReaction final : public StoryReaction<MeetAction> {
public:
    using Told::Told;
    // The reward is named by its tech when the action brings one; otherwise the text says just
    // "Resources", without a count.
    std::string ToString() const override
    {
        return Format("{0} (Reward: {1})", ClassName(), BringsTech() ? Format("{0}", action.Tech) : "Resources");
    }

private:
    Task<> Play() override
    {
        if (!GameManager::IsPlayerViewing(action.PlayerId) || !Story::HasPlayers({action.OtherPlayerId})) co_return;
        if (Story::IsSpectating()) {
            NotifySpectator();
            co_await Story::Pause(1500);
            co_return;
        }
        // Without data for the other tribe the scene ends here, before the event is sent or the
        // camera moves.
        if (!Story::Match().GetGameLogicData().TryGetData(Other().tribe)) co_return;
        if (!ReactionUtils::IsRecap())
            GameManager::GetAnalyticsManager().SendEvent("meet_other_tribe_popup",
                                                         {{"game_id", AnalyticsHelpers::CurrentGameId()}});
        co_await Story::CenterOn(action.Coordinates);
        // The viewer may have become a spectator while the camera travelled, and the reward popup
        // is for the player alone.
        if (Story::IsSpectating()) co_return;
        // The token is kept in a local so that it lives through the awaits below, until the popup
        // is done. As a temporary it would be gone at the end of this line.
        const Token music = Story::PlayMusicOf(action.OtherPlayerId);
        co_await Story::Pause(300);
        IconRewardPopup& popup = Story::WithStars(action.GetReward(Story::Match()));
        popup.spriteHandle.Request(SpriteData::GetHeadSpriteAddresses(Other()));
        co_await Story::Give(popup, Localization::Get("world.meet.tribe", Story::LinkedTribe(action.OtherPlayerId)),
                             GetDescription());
    }

    void NotifySpectator() const
    {
        const Sprite* const head =
            GameManager::GetSpriteAtlasManager().DoSpriteLookup("head", Other().tribe, Other().skinType).sprite;
        AudioManager::PlaySFX(SFXTypes::Discover);
        NotificationManager::Notify(DescribeStars(),
                                    Localization::Get("world.meet.tribe", Story::TribeName(action.OtherPlayerId)), head);
    }

    // The text has up to two parts. Where the rules forbid tech sharing it is the greeting alone.
    // Otherwise a second line names the tech, or the stars if there is no tech to name.
    std::string GetDescription() const
    {
        const GameState& state = Story::Match();
        // An aggression of exactly 0 still counts as friendly.
        const bool isHostile = PlayerExtensions::GetAggression(Other(), action.PlayerId, state) > 0;
        const std::string greeting = DescribeGreeting(isHostile);
        if (!state.Settings.rules.AllowTechSharing) return greeting;
        // An action without a tech and a tech without data both give null here, so both fall back
        // to the line about stars.
        const TechData* const tech = BringsTech() ? state.GetGameLogicData().TryGetData(action.Tech) : nullptr;
        if (!tech) return greeting + "\n" + DescribeStars();
        return greeting + "\n" +
               Localization::Get(isHostile ? "wcontroller.meet.tribe.tech.hostile" : "wcontroller.meet.tribe.tech.friendly",
                                 Localization::Get(tech->displayName()));
    }

    std::string DescribeGreeting(bool isHostile) const
    {
        const PlayerState& player = Story::Player(action.PlayerId);
        const TileData* const tile = MapDataExtensions::GetTile(Story::Match().Map, action.Coordinates);
        // The leader is greeted in person only on a tile that exists, that the player has explored
        // and that is not the player's own start tile. The null check has to stay first, since the
        // next test reads the tile.
        if (!tile || !tile->GetExplored(player.Id) || action.Coordinates == player.startTile)
            return Localization::Get("wcontroller.meet.tribe.distant", Story::LinkedTribe(action.OtherPlayerId));
        // Only a strictly higher score makes the other tribe "bigger": 400 against their 500 picks
        // a bigger text, 500 against 500 a smaller one.
        const char* const manner =
            player.score < Other().score
                ? (isHostile ? "wcontroller.meet.tribe.bigger.hostile" : "wcontroller.meet.tribe.bigger.friendly")
                : (isHostile ? "wcontroller.meet.tribe.smaller.hostile" : "wcontroller.meet.tribe.smaller.friendly");
        return Localization::Get("wcontroller.meet.tribe.leader", Story::RulerName(action.OtherPlayerId)) +
               Localization::Get(manner);
    }

    // The level is worked out backwards from the reward: 10 stars with a multiplier of 5 give
    // level 2 and the key "wcontroller.tribe.level_2". The division drops any remainder.
    std::string DescribeStars() const
    {
        const int32_t stars = action.GetReward(Story::Match());
        // A multiplier of 0 gives level 0 instead of a division by zero.
        const int32_t level = action.RewardMultiplier == 0 ? 0 : stars / action.RewardMultiplier;
        return Localization::Get("wcontroller.meet.tribe.resource.boost",
                                 Localization::Get(Format("wcontroller.tribe.level_{0}", level)), stars);
    }

    // A default value of the type stands for no tech.
    bool BringsTech() const { return action.Tech != TechData::Type{}; }
    const PlayerState& Other() const { return Story::Player(action.OtherPlayerId); }
};

class EstablishEmbassyReaction final : public StoryReaction<EstablishEmbassyAction> {
public:
    using Told::Told;

private:
    static constexpr auto SIGN = DiplomacyGraphics::Type::EmbassyEstablished;

    Task<> Play() override
    {
        const uint8_t guest = action.PlayerId, host = action.OpponentId;
        if (!Story::HasPlayers({guest, host})) co_return;
        ResourceManager::IncomeChanged(guest);
        ResourceManager::IncomeChanged(host);
        const WorldCoordinates capital = Story::Player(host).startTile;
        // Someone who views neither side gets no scene: the host's capital is drawn anew if it can
        // be seen, and that is all.
        if (!GameManager::IsPlayerViewing(guest) && !GameManager::IsPlayerViewing(host)) {
            if (Tile* const tile = ReactionUtils::SeenTile(capital)) tile->Render();
            co_return;
        }
        // The scene plays on the map, so an open stats screen is left first.
        if (UIManager::Instance->CurrentScreen() == Screens::StatsScreen) UIManager::Instance->OnBack();
        co_await Story::Reveal(capital);
        // The guest pays, whichever of the two is viewing. The price comes from the match's own
        // data, and is taken only after the capital has been revealed.
        ResourceManager::RemoveResourceOfType(guest, WalletType::Currency, static_cast<float>(Rules().embassyCost), {},
                                              "Build embassy");
        Story::CelebrateEmbassy(capital);
        if (Story::IsSpectating())
            Story::Announce(
                Localization::Get("diplomacy.establishedembassy.description3", Story::TribeName(guest), Story::TribeName(host)),
                Title(), guest, host, SIGN);
        co_await Story::Pause(1000);
        if (Story::IsSpectating()) co_return;
        // Each side reads about the other. With guest 1 and host 2, the host's view calls
        // TellOf(1, 2) and the guest's calls TellOf(2, 1).
        if (GameManager::IsPlayerViewing(host))
            co_await TellOf(guest, host, "diplomacy.establishedembassy.description2");
        else
            co_await TellOf(host, guest, "diplomacy.establishedembassy.description");
    }

    // The key's text takes the other tribe first and the income second. That income is asked for
    // with the viewer first, so swapping the two ids would change both the name and the sum.
    static Task<> TellOf(uint8_t other, uint8_t viewer, std::string_view key)
    {
        return Story::Tell(Story::WithFaces(other, viewer, SIGN), Title(),
                           Localization::Get(key, Story::LinkedTribe(other), Story::EmbassyIncome(viewer, other)));
    }
    static std::string Title() { return Localization::Get("diplomacy.establishedembassy.title"); }
    static const DiplomacyData& Rules() { return Story::Match().GetGameLogicData().diplomacyData; }
};

class PeaceRequestResponseReaction final : public StoryReaction<PeaceRequestResponseAction> {
public:
    using Told::Told;

private:
    Task<> Play() override
    {
        const uint8_t sender = action.SenderId, responder = action.PlayerId;
        if (!Story::HasPlayers({sender, responder})) co_return;
        // Only an accepted offer changes ways and units; a refusal leaves the map as it was.
        if (action.Accepted) {
            Story::RenderWays();
            Story::UpdateAllUnits();
        }
        // A spectator who fails KnowsBoth is not done here, but goes on to the branches below like
        // anyone else.
        if (Story::IsSpectating() && Story::KnowsBoth(sender, responder)) {
            PlayAnswer();
            Story::Announce(Report(), Localization::Get(TitleKey(), Story::TribeName(responder)), sender, responder, Sign());
            co_await Story::Pause(1000);
        } else if (GameManager::IsPlayerViewing(responder)) {
            // Nothing is awaited here, so the reaction ends at once for the one who gave the
            // answer.
            ConfirmToResponder();
        } else if (GameManager::IsPlayerViewing(sender)) {
            // A refusal shows the responder's start tile. Acceptance replaces it below with the
            // current capital, which may be another place.
            WorldCoordinates capital = Story::Player(responder).startTile;
            if (action.Accepted) {
                Story::RenderCapitals(sender, responder);
                ResourceManager::IncomeChanged(sender);
                capital = PlayerExtensions::GetCurrentCapitalCoordinates(Story::Player(responder), Story::Match());
            }
            co_await Story::Reveal(capital);
            co_await TellSender();
        } else if (action.Accepted && Story::HearsOf(sender, responder)) {
            Story::Announce(Report(), Localization::Get("player.abilities.peacetreaty"), responder, sender, Sign());
        }
    }

    void ConfirmToResponder() const
    {
        if (action.Accepted) {
            // There may be no map at this moment; the income and the notification still follow.
            if (MapRenderer* const map = MapRenderer::Current()) map->ReRenderAllTiles();
            ResourceManager::IncomeChanged(action.PlayerId);
        }
        PlayAnswer();
        Story::Announce(Localization::Get(action.Accepted ? "diplomacy.acceptpeace.notification.description"
                                                          : "diplomacy.denypeace.notification.description",
                                          Story::RulerName(action.SenderId)),
                        Localization::Get(action.Accepted ? "action.info.peacetreaty" : "diplomacy.denypeace.notification.title"),
                        action.PlayerId, action.SenderId, Sign());
    }

    // The sound starts with the call, before the returned task is awaited. An accepted offer has
    // the plain tribe name in its title and a refused one the linked name, while the text below
    // has the linked name in both cases.
    Task<> TellSender() const
    {
        const std::string tribe = Story::LinkedTribe(action.PlayerId);
        PlayAnswer();
        return Story::Tell(
            Story::WithFaces(action.SenderId, action.PlayerId, Sign()),
            Localization::Get(TitleKey(), action.Accepted ? Story::TribeName(action.PlayerId) : tribe),
            Localization::Get(action.Accepted ? "diplomacy.acceptpeace.description" : "diplomacy.denypeace.description", tribe),
            2);
    }

    /// For those whom it does not concern.
    std::string Report() const
    {
        return Localization::Get(action.Accepted ? "diplomacy.acceptpeace.notification.description2"
                                                 : "diplomacy.denypeace.description2",
                                 Story::TribeName(action.SenderId), Story::TribeName(action.PlayerId));
    }
    // The title has a place for a tribe name, which the callers fill with the responder's.
    const char* TitleKey() const { return action.Accepted ? "diplomacy.acceptpeace.title" : "diplomacy.denypeace.title"; }
    void PlayAnswer() const { AudioManager::PlaySFX(action.Accepted ? SFXTypes::TreatyAccept : SFXTypes::TreatyReject); }
    DiplomacyGraphics::Type Sign() const
    {
        return action.Accepted ? DiplomacyGraphics::Type::PeaceTreatyAccepted : DiplomacyGraphics::Type::PeaceTreatyRejected;
    }
};

// A reaction has to have its row here to be part of this table.
ReactionManager::Table MeetingReactions()
{
    using ReactionManager::Row;
    return {Row<MeetReaction>(), Row<EstablishEmbassyReaction>(), Row<PeaceRequestResponseReaction>()};
}
