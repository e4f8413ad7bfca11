// Word from another tribe arrives, and an offer of peace leaves.

#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/session/reactions/story/Story.h"
#include "client/session/reactions/story/StoryReactions.h"
#include "client/ui/text/Localization.h"
#include "logic/diplomacy/PeaceTreatyAction.h"
#include "logic/diplomacy/ReceiveDiplomacyMessageAction.h"
#include "logic/model/GameState.h"

// Shows the viewing player that another tribe has opened an embassy, or that their own offer of
// peace is on its way. The first reaction filters messages in Execute and leaves the scene to
// Play, which the story base runs; the second does without Play and sees to its completion itself.
// Either way the completion has to be called on the paths that show nothing, too.
class ReceiveDiplomacyMessageReaction final : public StoryReaction<ReceiveDiplomacyMessageAction> {
public:
    using Told::Told;

    void Execute(Completion onComplete) override
    {
        // A request for peace is a question, and comes when the pump rests.
        if (!GameManager::IsPlayerViewing(action.PlayerId) || action.MessageType == DiplomacyMessageType::PeaceRequest)
            return onComplete();
        if (action.MessageType != DiplomacyMessageType::EstablishEmbassy) throw DerevuvoException("Not implemented");
        Told::Execute(std::move(onComplete));
    }

private:
    Task<> Play() override
    {
        if (!Story::HasPlayers({action.SenderId})) co_return;
        // The embassy stands with the receiver, so the view goes to the viewer's own start tile
        // and not to the sender's.
        const WorldCoordinates home = Story::Player(action.PlayerId).startTile;
        co_await Story::Reveal(home);
        Story::CelebrateEmbassy(home);
        co_await Story::Pause(1000);
        // The sender is the other tribe here, so the text is the one that a host reads in
        // EstablishEmbassyReaction.
        co_await Story::Tell(Story::WithFaces(action.SenderId, action.PlayerId, DiplomacyGraphics::Type::EmbassyEstablished),
                             Localization::Get("diplomacy.establishedembassy.title"),
                             Localization::Get("diplomacy.establishedembassy.description2", Story::LinkedTribe(action.SenderId),
                                               Story::EmbassyIncome(action.PlayerId, action.SenderId)),
                             1);
    }
};

class PeaceTreatyReaction final : public ActionReaction<PeaceTreatyAction> {
public:
    using ActionReaction::ActionReaction;

    void Execute(Completion onComplete) override
    {
        // With nothing to show, the completion runs at once and without the delay.
        if (!GameManager::IsPlayerViewing(action.PlayerId) || !Story::HasPlayers({action.OpponentId})) return onComplete();
        AudioManager::PlaySFX(SFXTypes::TreatySend);
        NotificationManager::Notify(
            Localization::Get("diplomacy.peacetreaty.notification.description", Story::TribeName(action.OpponentId)),
            Localization::Get("action.info.peacetreaty"));
        // The completion is held back so that the notification has a moment before whatever comes
        // next.
        GameManager::DelayCall(800, onComplete);
    }
};

ReactionManager::Table MessageReactions()
{
    return {ReactionManager::Row<ReceiveDiplomacyMessageReaction>(), ReactionManager::Row<PeaceTreatyReaction>()};
}
