// Somebody is out: has resigned, was kicked, or has lost the last city.

#include "client/assets/UIIconData.h"
#include "client/core/GameManager.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/input/InputManager.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/platform/analytics/AnalyticsHelpers.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/session/reactions/story/ResignReaction.h"
#include "client/session/reactions/story/Story.h"
#include "client/session/reactions/story/StoryReactions.h"
#include "client/session/replay/ReplayView.h"
#include "client/ui/buttons/UIBasicButton.h"
#include "client/ui/popups/IconPopup.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/PlainName.h"
#include "logic/match/GameStateUtils.h"
#include "logic/match/ResignCommand.h"
#include "logic/match/WipePlayerAction.h"
#include "logic/match/WipePlayerEndAction.h"
#include "logic/model/GameState.h"

namespace {

// Tells the player that somebody is out and, if it is the player, offers a choice between watching
// on and leaving for good. Resignations and kicks, whether met as an action or found afterwards,
// come together in TellWhoIsOut; a player who lost the last city comes through WipePlayerReaction
// and ShowLostPopup. The helpers first give a popup its texts and buttons and then show it. The
// buttons carry the completion, so each path has to call it, hand it to a button or give it to
// NeverComplete, since the reaction stays open until then.
constexpr const char* KICKED_POPUP_ID = "KICKED"; // its own, or the next notice of the match would take its place

void LeaveForGood()
{
    // Only an online match has an entry to delete. The id is taken from the session, so this has
    // to come before the return to the menu.
    if (const ClientBase* const session = GameManager::OnlineClient())
        GameManager::GetRemoteGameDataManager().DeleteGameAsync(session->CurrentGameId());
    GameManager::ReturnToMenu();
}

// Gives the popup its two buttons, delete and stay. It cannot be skipped, because without a press
// the completion would never be settled.
void OfferToStay(BasicPopup& popup, const Completion& onStay, std::function<void()> beforeLeaving)
{
    // Both functions hold copies, since they run on a press, long after this call has returned.
    // beforeLeaving comes first, so that the completion is dealt with before the match is left.
    const std::function<void()> stay = onStay, leave = [beforeLeaving] {
        beforeLeaving();
        LeaveForGood();
    };
    popup.IsUnskippable = true;
    popup.SetButtonData(
        {{"onlineview.game.delete", PopupButtonData::States::None, leave, -1, true, ColorConstants::redButtonColorStates},
         {"buttons.stay", PopupButtonData::States::Selected, stay}});
}

// For reactions with a plain completion: whoever leaves gives it to NeverComplete, so no further
// action is played on the way out.
void OfferToStay(BasicPopup& popup, const Completion& onStay)
{
    OfferToStay(popup, onStay, [onStay] { Story::NeverComplete(onStay); });
}

/// Else that has ended the match, and its result comes next.
bool DoOthersPlayOn() { return GameStateUtils::CountRealAlivePlayers(Story::Match()) > 1; }

// One button that completes, for when there is nothing left to watch.
void OfferToGoOn(BasicPopup& popup, const Completion& onComplete)
{
    popup.IsUnskippable = true;
    popup.SetButtonData({{"buttons.ok", PopupButtonData::States::Selected, std::function<void()>(onComplete)}});
}

// The text speaks of spectating, so a caller with nobody left to watch must replace it.
BasicPopup& GetFarewellPopup(std::string_view titleKey)
{
    BasicPopup& popup = PopupManager::GetBasicPopup();
    Story::SetTexts(popup, Localization::Get(titleKey), Localization::Get("wcontroller.spectate.info"));
    return popup;
}

// Can be awaited until a button is pressed, and chooses its buttons by whether others play on.
Task<> ShowLostPopup()
{
    return Story::Until([](const Completion& done) {
        BasicPopup& popup = GetFarewellPopup("wcontroller.game.lost.title");
        if (DoOthersPlayOn())
            OfferToStay(popup, done, [done] {
                // Unlike in the shorter OfferToStay, leaving completes first, so the coroutine
                // awaiting this popup is not left hanging. The event reads the current game id and
                // so has to be sent before LeaveForGood closes the match.
                done();
                GameManager::GetAnalyticsManager().SendEvent("multiplayer_exit_click",
                                                             {{"game_id", AnalyticsHelpers::CurrentGameId()}});
            });
        else {
            // Takes the place of the spectating text from GetFarewellPopup, as the match is over.
            popup.SetDescription(Localization::Get("gamemode.domination.loss"));
            OfferToGoOn(popup, done);
        }
        Story::ShowUncalled(popup);
    });
}

} // namespace

// ---- Resigned or kicked

void ResignReaction::Execute(Completion onComplete)
{
    // When somebody else resigns, there is nothing to show here and the next action follows at
    // once.
    if (action.ResignedPlayerId != GameManager::LocalPlayer()->Id) return onComplete();
    TellWhoIsOut(action.WasKicked, action.KickerPlayerId, onComplete);
}

/// Also in a recap. Only a resignation from before the match was opened is no news.
void ResignReaction::TellWhoIsOut(bool wasKicked, uint8_t kicker, const Completion& onComplete)
{
    const ClientBase& session = Story::Session();
    const GameState& state = Story::Match();
    // Replays and matches older than this version pass over the news altogether.
    if (state.Version < VersionManager::LOBBY_VERSION_4 || session.IsReplay()) return onComplete();
    ReactionUtils::ClearSelection();
    const auto place = static_cast<size_t>(GameManager::LocalPlayer()->resignedAtCommandIndex);
    // Compares the place of the resignation with the number of commands there were on opening.
    // With 40 commands then, a resignation at 12 is old, while one at 40 came in since and is
    // told.
    const bool isNews = place >= session.ActionManager()->CommandsWhenOpened;
    // A kick is told even if it is old. If the session has no data for the kicker, the name stays
    // empty, and GetKickedPopup then speaks of an automatic kick.
    if (wasKicked)
        ShowInGameKickedPopup(session.CurrentGameId().ToString(), state.Settings.gameName,
                              session.TryGetPlayerData(kicker) ? Story::RulerName(kicker) : "", onComplete);
    else if (isNews && GameTypeUtils::IsOnline(state.Settings.gameType) && GameStateUtils::CountRealAlivePlayers(state) > 0)
        ShowResignCompletePopup(onComplete); // also after a duel, whose result waits for the other one's last turn
    else
        onComplete();
}

// For an end that no reaction has told: works out from the state whether the player lost or
// resigned, and shows the matching popup.
void ResignReaction::TellOfUnseenEnd()
{
    const int32_t place = GameManager::LocalPlayer()->resignedAtCommandIndex;
    if (place < 0) {
        ShowLostPopup();
        return;
    }
    // The stored index is also the place in the command stack. If another kind of command stands
    // there, the cast gives null and nothing is shown.
    const auto* const resignation = dynamic_cast<const ResignCommand*>(Story::Match().CommandStack.at(place).get());
    if (resignation) TellWhoIsOut(resignation->WasKicked, resignation->KickerPlayerId, {});
}

void ResignReaction::ShowResignCompletePopup(Completion onComplete)
{
    BasicPopup& popup = GetFarewellPopup("onlineview.game.resigned");
    OfferToStay(popup, onComplete);
    popup.Show(InputManager::GetInputPosition());
}

void ResignReaction::ShowInGameKickedPopup(const std::string& gameId, const std::string& gameName, const std::string& kickerName,
                                           Completion onComplete)
{
    BasicPopup& popup = GetKickedPopup(gameId, gameName, kickerName);
    if (DoOthersPlayOn()) {
        // Adds to the kick text instead of replacing it, so that the reason stays readable above
        // the offer to watch.
        popup.SetDescription(popup.Description() + "\n" + Localization::Get("wcontroller.spectate.info"));
        OfferToStay(popup, onComplete);
    } else
        OfferToGoOn(popup, onComplete);
    ShowKickedPopupInternal(popup, gameId);
}

// The notice without a completion: its one button carries no action, and the popup is returned so
// that the caller can add to it.
BasicPopup& ResignReaction::ShowKickedPopup(const std::string& gameId, const std::string& gameName, const std::string& kickerName)
{
    BasicPopup& popup = GetKickedPopup(gameId, gameName, kickerName);
    popup.SetButtonData({{"buttons.ok", PopupButtonData::States::Selected}});
    ShowKickedPopupInternal(popup, gameId);
    return popup;
}

BasicPopup& ResignReaction::GetKickedPopup(const std::string& gameId, const std::string& gameName, const std::string& kickerName)
{
    const std::string match = PlainName(gameName);
    BasicPopup& popup = PopupManager::GetBasicPopup();
    popup.IsUnskippable = true;
    // The match id is part of the identifier, so notices of different matches do not replace each
    // other: match "a1" gives "KICKEDa1".
    popup.identifier = KICKED_POPUP_ID + gameId;
    popup.SetHeader(Localization::Get("onlineview.kicked.title"));
    // An empty name stands for a kick that nobody made by hand.
    popup.SetDescription(kickerName.empty() ? Localization::Get("onlineview.kicked.automatic", match)
                                            : Localization::Get("onlineview.kicked.info", PlainName(kickerName), match));
    return popup;
}

void ResignReaction::ShowKickedPopupInternal(BasicPopup& popup, const std::string& gameId)
{
    // Closes what is still open for this match: an earlier kick notice, a skip notice or a call to
    // move. This has to happen before Show, since the new popup bears one of these identifiers
    // itself and could be found and hidden.
    for (const char* const outdated : {KICKED_POPUP_ID, PopupManager::SKIP_NOTICE_POPUP_ID, PopupManager::YOUR_TURN_POPUP_ID})
        if (BasicPopup* const open = PopupManager::TryGetOpenPopup<BasicPopup>(outdated + gameId)) open->Hide();
    popup.Show();
    popup.RefusePresses();
}

// ---- Wiped out

class WipePlayerReaction final : public StoryReaction<WipePlayerAction> {
public:
    using Told::Told;

private:
    Task<> Play() override
    {
        // Both names appear in the texts, so both players must exist.
        if (!Story::HasPlayers({action.PlayerId, action.TargetPlayerId})) co_return;
        ClientBase& session = Story::Session();
        const bool isOwnEnd = GameManager::IsPlayerViewing(action.TargetPlayerId);
        // In a replay the viewed player's end brings no popup; the view changes to automatic
        // switching instead. If that was already on, the end is told like any other.
        if (isOwnEnd && session.IsReplay() && !session.doAutoSwitchPlayers) {
            session.doAutoSwitchPlayers = true; // there is nothing more to see through these eyes
            ReplayView::OnViewerChanged();
            co_return;
        }
        // Whoever did the conquering is not told of it again in a recap.
        if (GameManager::IsPlayerViewing(action.PlayerId) && session.IsRecap() && !session.IsReplay()) co_return;

        // Who loses an online match is a spectator from that moment on, but is still to be asked whether to stay.
        const bool hasJustLost = isOwnEnd && !session.IsReplay() && Story::Player(action.TargetPlayerId).resignedTurn < 0;
        const std::string title = Localization::Get("wcontroller.tribe.destroy.title");
        // Spectators get a notification and a pause in place of the popup. A player with
        // resignedTurn 7 is one of them, but one who never resigned and now loses the last city
        // goes on to the popup.
        if (session.IsSpectating() && !hasJustLost) {
            NotificationManager::Notify(Localization::Get("wcontroller.tribe.destroy2", Story::TribeName(action.TargetPlayerId),
                                                          Story::TribeName(action.PlayerId)),
                                        title, UIIconData::Get().GetSprite("GM_Domination"));
            co_await Story::Pause(1000);
            co_return;
        }
        IconPopup& popup = PopupManager::GetIconPopup();
        popup.spriteHandle.Request(SpriteData::GetHeadSpriteAddress(SpriteData::SpecialFaceIcon::dead));
        co_await Story::Tell(popup, title, GetDescription());
        // The question comes after the news has been closed, and only online; in other matches the
        // reaction ends with the news.
        if (isOwnEnd && GameTypeUtils::IsOnline(Story::Match().Settings.gameType)) co_await ShowLostPopup();
    }

    std::string GetDescription() const
    {
        const std::string fallen = Story::LinkedTribe(action.TargetPlayerId);
        // The conqueror reads a text with one name. Others, the fallen player included, read one
        // with two, the fallen tribe first.
        return GameManager::IsPlayerViewing(action.PlayerId)
                   ? Localization::Get("wcontroller.tribe.destroy", fallen)
                   : Localization::Get("wcontroller.tribe.destroy2", fallen, Story::LinkedTribe(action.PlayerId));
    }
};

class WipePlayerEndReaction final : public ActionReaction<WipePlayerEndAction> {
public:
    using ActionReaction::ActionReaction;

    void Execute(Completion onComplete) override
    {
        // Units are refreshed only after the player's own action in live play, but the completion
        // is called either way.
        if (!IsRecapOrOpponentAction(action)) Story::UpdateAllUnits();
        onComplete();
    }
};

ReactionManager::Table FarewellReactions()
{
    using ReactionManager::Row;
    // EnableTaskReaction and ResignReaction have headers of their own, while the classes defined
    // here are known outside only through such a table.
    return {Row<ResignReaction>(), Row<WipePlayerReaction>(), Row<WipePlayerEndReaction>()};
}
