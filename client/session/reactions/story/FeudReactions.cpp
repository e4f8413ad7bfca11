// A peace is broken, an embassy burns.

#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/hud/resources/ResourceManager.h"
#include "client/mapview/tiles/Tile.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/session/reactions/story/Story.h"
#include "client/session/reactions/story/StoryReactions.h"
#include "client/ui/text/Localization.h"
#include "logic/diplomacy/BreakPeaceAction.h"
#include "logic/diplomacy/DestroyEmbassyAction.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"

// Shows a broken peace and a destroyed embassy to whoever is at the screen. Each Play leaves early
// unless Story::HasPlayers accepts both ids, then refreshes what the action has touched, and then
// chooses words and waits by who is viewing: a spectator gets an announcement, while a player who
// suffers the act sees a capital revealed and then a popup. The helpers below each Play read the
// ids from the action again and keep no state. FeudReactions hands both reactions out as table
// rows.
class BreakPeaceReaction final : public StoryReaction<BreakPeaceAction> {
public:
    using Told::Told;

private:
    // A broken peace shares its sign with a refused offer of peace.
    static constexpr auto SIGN = DiplomacyGraphics::Type::PeaceTreatyRejected;

    Task<> Play() override
    {
        const uint8_t actor = action.PlayerId, opponent = action.OpponentId;
        if (!Story::HasPlayers({actor, opponent})) co_return;
        Story::RenderWays();
        Story::UpdateAllUnits(); // they lose their sign of peace
        // This is asked first, because a spectator may also be viewing one of the two parties and
        // would otherwise get the words meant for that player.
        if (Story::IsSpectating()) {
            AnnounceBetween(actor, opponent);
            co_await Story::Pause(1000);
        } else if (GameManager::IsPlayerViewing(actor)) {
            ShowWar(actor);
            Announce(Localization::Get("diplomacy.breakpeace.notification.description", Story::RulerName(opponent)));
            AudioManager::PlaySFX(SFXTypes::TreatyReject);
            co_await Story::Pause(500);
        } else if (GameManager::IsPlayerViewing(opponent)) {
            ShowWar(opponent);
            // The popup waits until the view has reached the capital of the player who broke the
            // peace.
            co_await Story::Reveal(PlayerExtensions::GetCurrentCapitalCoordinates(Story::Player(actor), Story::Match()));
            co_await TellOpponent();
        } else if (Story::HearsOf(actor, opponent)) {
            AnnounceBetween(opponent, actor);
            co_await Story::Pause(500);
        }
    }

    void ShowWar(uint8_t viewer) const
    {
        Story::RenderCapitals(action.PlayerId, action.OpponentId);
        ResourceManager::IncomeChanged(viewer);
    }

    // This is no coroutine itself: the sound starts with the call, and the caller awaits the task
    // that Tell returns.
    Task<> TellOpponent() const
    {
        const std::string tribe = Story::LinkedTribe(action.PlayerId);
        AudioManager::PlaySFX(SFXTypes::TreatyReject);
        return Story::Tell(Story::WithFaces(action.PlayerId, action.OpponentId, SIGN),
                           Localization::Get("diplomacy.breakpeace.title", tribe),
                           Localization::Get("diplomacy.breakpeace.description", tribe));
    }

    void AnnounceBetween(uint8_t first, uint8_t second) const
    {
        Announce(Localization::Get("diplomacy.breakpeace.notification.description2", Story::TribeName(first),
                                   Story::TribeName(second)));
    }

    // The title, the faces and the sign are the same for every listener, so callers choose only
    // the message.
    void Announce(std::string message) const
    {
        Story::Announce(std::move(message), Localization::Get("diplomacy.breakpeace.notification.title"), action.PlayerId,
                        action.OpponentId, SIGN);
    }
};

class DestroyEmbassyReaction final : public StoryReaction<DestroyEmbassyAction> {
public:
    using Told::Told;

private:
    static constexpr auto SIGN = DiplomacyGraphics::Type::EmbassyDestroyed;

    Task<> Play() override
    {
        const uint8_t actor = action.PlayerId, opponent = action.OpponentId;
        if (!Story::HasPlayers({actor, opponent})) co_return;
        // Both incomes and capitals are brought up to date before the check on the viewer, so this
        // happens for onlookers too.
        ResourceManager::IncomeChanged(actor);
        ResourceManager::IncomeChanged(opponent);
        Story::RenderCapitals(opponent, actor);
        if (!GameManager::IsPlayerViewing(actor) && !GameManager::IsPlayerViewing(opponent)) co_return;
        co_await Story::Reveal(Story::Player(opponent).startTile);
        ShowFire();

        const std::string title = Localization::Get("diplomacy.destroyedembassy.title");
        // A spectator reads the announcement while the fire still burns; a player gets the popup
        // only after the pause. The state is asked again then, as it may have changed during the
        // wait.
        if (Story::IsSpectating()) Story::Announce(Describe(&Story::TribeName), title, actor, opponent, SIGN);
        co_await Story::Pause(500);
        if (!Story::IsSpectating())
            co_await Story::Tell(Story::WithFaces(actor, opponent, SIGN), title, Describe(&Story::LinkedTribe));
    }

    void ShowFire() const
    {
        // A capital that SeenTile does not return gets no smoke or embers.
        if (Tile* const capital = ReactionUtils::SeenTile(Story::Player(action.OpponentId).startTile)) {
            capital->SpawnDarkPuff();
            capital->SpawnEmbers(1);
        }
        // A sound from one side would tell where a hidden capital lies.
        const Tile* const source = ReactionUtils::SeenTile(Story::Player(action.PlayerId).startTile);
        source ? ReactionUtils::PlaySFX(SFXTypes::FireImpact, *source) : AudioManager::PlaySFX(SFXTypes::FireImpact);
    }

    // The caller passes the naming function, plain names for an announcement and linked ones for a
    // popup. With actor 1 and opponent 2, a viewer of 1 reads name(2), and otherwise the text
    // names 1. Play has already left if neither was being viewed.
    std::string Describe(std::string (*name)(uint8_t)) const
    {
        return GameManager::IsPlayerViewing(action.PlayerId)
                   ? Localization::Get("diplomacy.destroyedembassy.description", name(action.OpponentId))
                   : Localization::Get("diplomacy.destroyedembassy.description2", name(action.PlayerId));
    }
};

ReactionManager::Table FeudReactions()
{
    return {ReactionManager::Row<BreakPeaceReaction>(), ReactionManager::Row<DestroyEmbassyReaction>()};
}
