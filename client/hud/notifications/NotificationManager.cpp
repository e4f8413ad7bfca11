/*
 * Moves message cards between three stores: notificationList while they show, waitingCards while a
 * later popup keeps them away, and notificationCache once they are done. A card enters through
 * AddNotificationToQueue and leaves through NotificationHidden, which sends it to wait or back to
 * its pool. While it shows, a card keeps the height it was given; it is the container that slides
 * when the oldest one goes. The turn line and the network line share UpdatePositions, which also
 * tells the cards how far to move down. The public static calls work on instance, so nothing shows
 * before Init has set it.
 */
#include "client/hud/notifications/NotificationManager.h"

#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/events/LocalizationEvents.h"
#include "client/hud/notifications/CenterNotification.h"
#include "client/hud/notifications/NotificationBase.h"
#include "client/hud/notifications/TopAlert.h"
#include "client/hud/resources/ResourceBar.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/online/signin/AccountManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/kit/ColorUtil.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/ScreenCover.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/PlayerNames.h"
#include "client/ui/text/StringUtils.h"
#include "logic/engine/ActionBase.h"
#include "logic/model/GameState.h"
#include "logic/model/GameStateSummary.h"
#include "logic/queries/PlayerExtensions.h"

namespace {

constexpr float CARD_GAP = 10;
constexpr float REPLAY_TIMELINE_ROOM = 130;

/// Whose turn it is, also while what led there still waits to be shown. After one's own "End turn" it is the server's summary that
/// lags.
uint8_t FindNewestPlayer(const GameState& state)
{
    // The local state may lag behind the server or, after one's own move, run ahead of it, so the
    // higher command count wins. With the state at command 10, a summary at 12 names the player,
    // while one at 9 is ignored. When nothing is queued or on the stack, the summary is not asked
    // at all.
    const ClientBase* const session = GameManager::OnlineClient();
    if (!session || (!state.HasQueuedCommands() && state.ActionStack.empty())) return state.CurrentPlayer();
    const GameStateSummary* const newest =
        GameManager::GetRemoteGameDataManager().TryGetGameStateSummary(session->CurrentGameId());
    return newest && newest->CurrentCommand >= state.CurrentCommand ? newest->CurrentPlayer : state.CurrentPlayer();
}

/// The one for whom the viewer waits, or the viewer, whose turn is still to be shown; null when there is nobody to name.
const PlayerState* FindAwaitedPlayer()
{
    // The id may come from the summary while the state still shows an earlier turn. If it is the
    // viewer's and the state has not got there, the viewer is returned, and SayWhoseTurnItIs says
    // "your turn". Once the state has got there, hasBegun makes the result null and the line goes.
    const GameState* const state = GameManager::GetGameState();
    const ClientBase* const session = GameManager::Client();
    if (!state || !session || session->IsReplay() || state->CurrentState == GameState::State::Ended) return nullptr;
    if (session->IsRecap() && !GameManager::OnlineClient()) return nullptr; // all that it shows is over
    const uint8_t id = FindNewestPlayer(*state);
    const PlayerState* const player = id == PlayerState::NATURE_PLAYER_ID ? nullptr : state->TryGetPlayer(id);
    const bool hasLeft = player && player->resignedTurn >= 0; // and the match goes on or ends without them
    const bool hasBegun = id == state->CurrentPlayer() && GameManager::IsPlayerViewing(id);
    return hasLeft || hasBegun ? nullptr : player;
}

/// Whose strip lies above the cards. In the menus the session of the last one is still there.
bool IsWatchingReplay()
{
    const ClientBase* const session = GameManager::Client();
    return session && session->IsReplay() && GameManager::Instance()->IsLevelLoaded();
}

} // namespace

void NotificationManager::Init()
{
    // A second call must not get past this, or the handlers below would be added twice.
    if (Initialized) return;
    Kind::Init();
    instance = this;
    currentAlertPosition = alertPosY;
    currentNetworkAlertPosition = networkAlertYPos;
    centerNotification->hideCallback = [this] { UpdateVisibility(); };
    BackendEvents::OnPlayersStatusesUpdated.Add(*this, &NotificationManager::UpdatePlayerStatus);
    BackendEvents::OnGameSummariesUpdated
        .Add(*this,
             [this] {
                 // Summaries also change for other reasons, so the line is told anew only when it
                 // would name someone else. A null player does nothing here; the line is left as
                 // it is.
                 const PlayerState* const player = FindAwaitedPlayer();
                 if (player && player->Id != awaitedPlayer) UpdateIngameAlert();
             })
        .Forget();
    LocalizationEvents::OnLocalizationUpdated.Add(*this, &NotificationManager::OnLanguageChanged);
    UpdateVisibility();
}

void NotificationManager::UpdateVisibility()
{
    // Waiting cards count although they are not in the list of those that show, because it is
    // Update of this object that brings them back.
    object.SetActive(!notificationList.empty() || !waitingCards.empty() || topAlert->Showing() || networkAlert->Showing() ||
                     centerNotification->Showing());
}

// ---- Cards

bool NotificationManager::Reaches(const PlayerState* receiver)
{
    // False without a manager, which is what lets both Notify methods use the card they get
    // without a null check. With player 2 looking, a card for player 3 is dropped unless
    // ignorePlayer is set; one for nobody in particular passes.
    if (!instance) return false;
    const PlayerState* const local = GameManager::LocalPlayer();
    return instance->ignorePlayer || !receiver || (local && local->Id == receiver->Id);
}

void NotificationManager::Notify(std::string message, std::string title, Icon icon, const PlayerState* receiver)
{
    if (!Reaches(receiver)) {
        // The content became the manager's with the call, so it has to be destroyed even when no
        // card will carry it.
        if (icon.content) icon.content->object.Destroy();
        return;
    }
    NotificationBase& card = *GetBasicNotification();
    card.SetTitle(std::move(title));
    card.SetMessage(std::move(message));
    // Content goes before a sprite. With neither, the card gets a null sprite.
    icon.content ? card.SetIconContent(icon.content) : card.SetIconSprite(icon.sprite);
    card.Show();
}

void NotificationManager::Notify(std::string message, std::string title, const PlayerState& player,
                                 const PlayerState& otherPlayer, DiplomacyGraphics::Type diplomacyGraphicsType,
                                 const PlayerState* receiver)
{
    if (!Reaches(receiver)) return;
    DiplomacyNotification& card = *GetDiplomacyNotification();
    card.SetTitle(std::move(title));
    card.SetMessage(std::move(message));
    card.diplomacyGraphics->SetData(player, otherPlayer, diplomacyGraphicsType);
    card.Show();
}

NotificationBase* NotificationManager::GetBasicNotification()
{
    return instance ? &instance->TakeCard("basicPopup", *instance->basicTemplate) : nullptr;
}

DiplomacyNotification* NotificationManager::GetDiplomacyNotification()
{
    return instance ? &dynamic_cast<DiplomacyNotification&>(instance->TakeCard("diplomacyPopup", *instance->diplomacyTemplate))
                    : nullptr;
}

void NotificationManager::HideNotifications()
{
    if (!instance) return;
    // The braces copy both lists, so a card that comes back through NotificationHidden during the
    // loop does not upset it. Waiting cards are hidden too; MakeRoomForPopups gives back those
    // that no longer want to come again.
    for (const auto& cards : {instance->notificationList, instance->waitingCards})
        for (const Ref<NotificationBase>& card : cards) card->Hide();
}

void NotificationManager::IgnoreNotifications(bool ignore)
{
    if (instance) instance->ignoreNotifications = ignore;
}

// Reuses a card of the same id or makes one from the template. Only a new one needs Init, which
// gives it the id by which GiveBack finds its pool. The card is not in notificationList yet; that
// is for AddNotificationToQueue.
NotificationBase& NotificationManager::TakeCard(const std::string& id, const Template& from)
{
    std::vector<Ref<NotificationBase>>& pool = notificationCache[id];
    if (!pool.empty()) {
        NotificationBase& card = *pool.back();
        pool.pop_back();
        card.object.SetParent(&notificationContainer->object);
        return card;
    }
    NotificationBase& card = *from.Make(notificationContainer->object).Get<NotificationBase>();
    card.Init(*this, id);
    return card;
}

void NotificationManager::GiveBack(NotificationBase& card)
{
    // The reset comes before the card is in the pool, since TakeCard hands it out again without
    // any cleaning of its own.
    card.ResetNotification();
    notificationCache[card.NotificationId()].emplace_back(card);
}

size_t NotificationManager::PooledCount() const
{
    size_t count = 0;
    for (const auto& [id, pool] : notificationCache) count += pool.size();
    return count;
}

bool NotificationManager::IsNotificationQueued(const NotificationBase& card) const
{
    return std::ranges::any_of(notificationList, [&](const Ref<NotificationBase>& one) { return one.Get() == &card; });
}

// Heights grow upwards, so taking the room off moves the first card down: from -90 to -220 under
// the strip of a replay.
float NotificationManager::GetBaseYPosition() const { return endPosY - (IsWatchingReplay() ? REPLAY_TIMELINE_ROOM : 0); }

// Gives the card its place below the youngest one. With endPosY at -90 and a first card 80 high,
// the second comes to -90 - 80 - 10 = -180. The card is in the list before Show is called, so
// IsNotificationQueued is already true there. When cards are ignored it goes straight back to its
// pool.
void NotificationManager::AddNotificationToQueue(NotificationBase& card)
{
    if (ignoreNotifications) return GiveBack(card);
    const NotificationBase* const above = notificationList.empty() ? nullptr : notificationList.back().Get();
    card.showPosY = above ? above->showPosY - above->GetTotalHeightOfContent() - CARD_GAP : GetBaseYPosition();
    notificationList.emplace_back(card);
    UpdateVisibility();
    card.Show();
    constexpr size_t UNHURRIED = 3;
    // All but the youngest three are hurried: with five cards, those at 0 and 1. The sum on the
    // left keeps the unsigned size from wrapping round when there are fewer than three.
    for (size_t i = 0; i + UNHURRIED < notificationList.size(); ++i) notificationList[i]->Hurry();
}

// Takes the card off the list before it goes elsewhere, so that it is never in two stores at once.
// The caller must not count on its content afterwards, as GiveBack resets it.
void NotificationManager::NotificationHidden(NotificationBase& card)
{
    std::erase_if(notificationList, [&](const Ref<NotificationBase>& one) { return one.Get() == &card; });
    if (card.ComesAgain())
        waitingCards.emplace_back(card);
    else
        GiveBack(card);
    if (notificationList.empty()) {
        hideAnimation.reset();
        SetContainerY(0);
    } else { // the oldest one comes to the top, unless it is there and a younger one has gone
        // The container makes up for the front card's own height. If that one rests at -180 and
        // the base is -90, y is 90, and -180 + 90 puts it at the top. If a younger card has gone,
        // the front is the same and so is y. The slide starts from where the container is now, so
        // one that is cut short does not jump.
        const float y = GetBaseYPosition() - notificationList.front()->showPosY;
        hideAnimation = PollAnimation(0.2f, notificationContainer->position.y, y, Easing::InOutSine);
    }
    UpdateVisibility();
}

void NotificationManager::Update()
{
    // Cards are placed first, because MakeRoomForPopups compares where they lie with the popups.
    PlaceCards();
    HideWhatCovers();
    MakeRoomForPopups();
    if (!hideAnimation) return;
    SetContainerY(Mix(hideAnimation->startValue, hideAnimation->targetValue, hideAnimation->GetEasedProgress()));
    // Dropped only after its last value has been set, so the container ends exactly on the target.
    if (hideAnimation->IsCompleted()) hideAnimation.reset();
}

/// The ribbon hangs where a popup has its header, and over what is to be read on other screens. Whose turn it is stands below the
/// resources, where screens without them have their first lines, and high popups theirs.
void NotificationManager::HideWhatCovers()
{
    const bool isOnMap = UIManager::IsHudInFront();
    const bool hasResources = isOnMap || (UIManager::Exists() && UIManager::Instance->CurrentScreen() == Screens::TechTree);
    // Only the alpha changes, and it is worked out anew in each Update, so the ribbon is seen
    // again as soon as the map is in front and no popup shows.
    centerNotification->object.Parent()->Get<Group>()->SetAlpha(isOnMap && !PopupManager::PopupShowing() ? 1 : 0);
    const Rect line = topAlert->rectTransform().World();
    const bool isOnPopup = std::ranges::any_of(
        PopupManager::OpenPopups(), [&](const Ref<PopupBase>& popup) { return popup->rectTransform().World().Touches(line); });
    // Only a line about the turn is hidden. Any other alert stays visible over popups and on all
    // screens, since Alert clears tellsOfTurn.
    topAlert->object.Get<Group>()->SetAlpha(tellsOfTurn && (!hasResources || isOnPopup) ? 0 : 1);
}

/// A card gives way to what is to be read below it, unless it came later: then it mostly answers a press there.
void NotificationManager::MakeRoomForPopups()
{
    const std::vector<Ref<PopupBase>>& popups = PopupManager::OpenPopups();
    for (const Ref<NotificationBase>& card : notificationList) {
        const auto isUnder = [&, place = card->rectTransform().World()](const Ref<PopupBase>& popup) {
            return card->CameBefore(*popup) && popup->RestingPlace().Touches(place);
        };
        if (std::ranges::any_of(popups, isUnder)) card->GiveWay();
    }
    if (waitingCards.empty()) return;
    // The list is emptied first, because the loop pushes cards back into it. A card whose wish to
    // return is gone goes to its pool. One that is older than any open popup waits on, whether or
    // not they would touch; the others are shown again and queue up as the youngest.
    for (const Ref<NotificationBase>& card : std::exchange(waitingCards, {}))
        if (!card->ComesAgain())
            GiveBack(*card);
        else if (std::ranges::any_of(popups, [&](const Ref<PopupBase>& popup) { return card->CameBefore(*popup); }))
            waitingCards.push_back(card);
        else
            card->Show();
    UpdateVisibility();
}

void NotificationManager::SetContainerY(float y) { notificationContainer->SetPosition({0, y}); }

// ---- The two lines

void NotificationManager::Alert(std::string message, float showTime, bool showTurnTimer)
{
    // A silenced alert is lost, not kept for later.
    if (!instance || instance->silenceAlerts) return;
    // The timer of an earlier alert would otherwise end this one too soon.
    instance->hideAlertTimer.Stop();
    instance->tellsOfTurn = false;
    instance->topAlert->Show(std::move(message), showTurnTimer);
    instance->UpdateVisibility();
    // Comes after Show, since a line's height is measured only while it shows.
    instance->UpdatePositions();
    if (showTime > 0) instance->hideAlertTimer = After(*instance, showTime, &EndAlert);
}

void NotificationManager::EndAlert()
{
    if (!instance) return;
    // UpdateIngameAlert leaves the line alone while this timer runs, so it has to be stopped
    // first, also when the alert is ended early.
    instance->hideAlertTimer.Stop();
    instance->awaitedPlayer == PlayerState::NO_PLAYER_ID ? HideAlert() : UpdateIngameAlert();
}

void NotificationManager::HideAlert()
{
    if (!instance) return;
    // Forgotten here, or a later EndAlert would bring the turn line back.
    instance->awaitedPlayer = PlayerState::NO_PLAYER_ID;
    instance->hideAlertTimer.Stop();
    instance->topAlert->Hide(true, [] { instance->OnAlertHidden(); });
}

void NotificationManager::UpdateIngameAlert()
{
    if (!instance) return;
    const PlayerState* const player = FindAwaitedPlayer();
    // Noted before the checks below. If the turn passes to player 2 during an alert of 3 seconds,
    // the alert stays, and EndAlert then finds someone awaited and comes back here to name them.
    instance->awaitedPlayer = player ? player->Id : PlayerState::NO_PLAYER_ID;
    if (instance->hideAlertTimer.IsRunning()) return;
    if (!player) return HideAlert();
    if (instance->silenceAlerts) return;
    SayWhoseTurnItIs(*player);
    // Has to follow SayWhoseTurnItIs, because Alert sets it to false.
    instance->tellsOfTurn = true;
}

void NotificationManager::SayWhoseTurnItIs(const PlayerState& player)
{
    if (GameManager::IsPlayerViewing(player.Id)) return Alert(Localization::Get("world.turn.your"), 0, true);
    const PlayerData* const data = GameManager::Client()->TryGetPlayerData(player.Id);
    const std::string name = data ? PlayerDataExtensions::GetPresentableName(*data) : "";
    const PlayerState* const local = GameManager::LocalPlayer();
    if (GameTypeUtils::IsOnline(GameManager::GetGameState()->Settings.gameType)) {
        // A name that was cut differs from the full one and gets two dots, so that it does not
        // pass for the whole.
        const std::string cut = StringUtils::Truncate(name, USERNAME_CHARACTER_LIMIT);
        const bool isThere = player.AccountId && AccountManager::IsPlayerPlayingCurrentGame(player.AccountId->ToString());
        Alert(Localization::Get(isThere ? "world.turn.waiting.playing" : "world.turn.waiting",
                                cut == name ? name : Format("{0}..", cut)),
              0, true);
    } else if (local && !name.empty() && PlayerExtensions::KnowsPlayer(*local, player.Id))
        Alert(Localization::Get("world.turn.waiting.tribe", name,
                                ClientPlayerExtensions::GetLocalizedTribeName(player, *GameManager::GetGameState())));
    else
        Alert(Localization::Get("world.turn.waiting.unknown"));
}

void NotificationManager::UpdatePlayerStatus()
{
    const ClientBase* const client = GameManager::Client();
    // Without a game id or an action manager the session is not ready to say whose turn it is.
    if (client && client->ActionManager() && client->CurrentGameId() != Guid()) UpdateIngameAlert();
}

void NotificationManager::OnLanguageChanged()
{
    if (networkAlert->Showing()) HideNetworkAlert(true); // a line that is still down is told anew at once
    // The lines hold finished texts, which cannot be translated again. The turn line is built anew
    // from the state; an alert with a time keeps its old words until it ends.
    if (topAlert->Showing() && FindAwaitedPlayer()) UpdateIngameAlert();
}

void NotificationManager::SetSilenceAlerts(bool silenced)
{
    if (instance) instance->silenceAlerts = silenced;
}

TopAlert* NotificationManager::GetCurrentAlert()
{
    return instance && instance->topAlert->Showing() ? instance->topAlert.Get() : nullptr;
}

void NotificationManager::NetworkAlert(std::string message, Color color, float showTime)
{
    if (!instance) return;
    // Unlike Alert, this does not heed silenceAlerts, and its timer is unscaled.
    instance->hideNetworkAlertTimer.Stop();
    instance->networkAlert->Show(std::move(message), false);
    instance->networkAlert->SetBackgroundColor(color);
    instance->UpdateVisibility();
    instance->UpdatePositions();
    if (showTime > 0) instance->hideNetworkAlertTimer = After(*instance, showTime, [] { HideNetworkAlert(); }).Unscaled();
}

void NotificationManager::HideNetworkAlert(bool instant)
{
    if (!instance) return;
    instance->hideNetworkAlertTimer.Stop();
    // Unless it is instant, the line shrinks first. OnAlertHidden runs after that, and only then
    // do the turn line and the cards move back up.
    instance->networkAlert->Hide(instant, [] { instance->OnAlertHidden(); });
}

void NotificationManager::SetAlertPosition(float y)
{
    if (!instance) return;
    instance->currentAlertPosition = y;
    instance->UpdatePositions();
}

void NotificationManager::SetNetworkAlertPosition(float y)
{
    if (!instance) return;
    instance->currentNetworkAlertPosition = y;
    instance->UpdatePositions();
}

void NotificationManager::ResetAlertPosition() { SetAlertPosition(instance ? instance->alertPosY : 0); }
void NotificationManager::ResetNetworkAlertPosition() { SetNetworkAlertPosition(instance ? instance->networkAlertYPos : 0); }

void NotificationManager::OnAlertHidden()
{
    UpdateVisibility();
    UpdatePositions();
}

// Puts the turn line under the network line if they would overlap, and works out cardsGiveWay. At
// -70 and -55, both 35 high, the network line ends at -90, so the turn line moves there and the
// cards go down by 20. A hidden line counts as one line high, so with neither showing the cards
// stay at 0.
void NotificationManager::UpdatePositions()
{
    static constexpr float ONE_LINE = 35;
    const auto heightOf = [](TopAlert& alert) {
        if (!alert.Showing()) return ONE_LINE;
        // The text may have just changed, so the layout is brought up to date before the height is
        // read.
        Layout::Now(alert.rectTransform());
        return std::max(alert.rectTransform().size.y, ONE_LINE);
    };
    const float topHeight = heightOf(*topAlert), networkHeight = heightOf(*networkAlert);
    const float networkBottom = currentNetworkAlertPosition - networkHeight;
    const bool isInTheWay = networkAlert->Showing() && currentAlertPosition > networkBottom &&
                            currentAlertPosition - topHeight < currentNetworkAlertPosition;
    networkAlert->rectTransform().SetPosition({0, currentNetworkAlertPosition});
    topAlert->rectTransform().SetPosition({0, isInTheWay ? networkBottom : currentAlertPosition});
    // The cards give way as far as the line has had to, and as either has grown.
    const float moved = isInTheWay && topAlert->Showing() ? networkBottom - currentAlertPosition : 0;
    cardsGiveWay = moved + ONE_LINE - std::max(topHeight, networkHeight);
    PlaceCards();
}

/// In a match that would be on what they speak of: a town, or the card of a player. So they hang on the left where there is room beside
/// the resources or a popup, on other screens below the way back.
void NotificationManager::PlaceCards()
{
    constexpr float MARGIN = 12, CARD_WIDTH = 372, NEEDED = 390, POPUP_WIDTH = 402, WAY_BACK = 72;
    Box& cards = *notificationContainer->object.Parent()->Get<Box>();
    // Horizontal places count from the middle. At a width of 1200, onTheLeft is (372 - 1200) / 2 +
    // 12 = -402, which leaves a card 12 from the left edge, and besidePopup is 399, just enough
    // for the 390 needed. At 1100 it is 349, and the cards stay in the middle.
    const float width = cards.Local().width, besidePopup = (width - POPUP_WIDTH) / 2,
                onTheLeft = (CARD_WIDTH - width) / 2 + MARGIN;
    Vec2 place{0, cardsGiveWay};
    // Whatever covers the screens has a place of its own for them; those of the match fade where they are.
    const bool isCovered = ScreenCover::Current();
    const auto fades = [](const Ref<NotificationBase>& card) { return card->state == NotificationBase::State::Hiding; };
    // Also true of an empty list, so under a cover nothing moves until there is a card that is not
    // fading.
    if (isCovered && std::ranges::all_of(notificationList, fades)) return;
    const ClientBase* const session = isCovered ? nullptr : GameManager::Client();
    if (session && session->IsReplay()) { // below its strip
        // Only x changes, since GetBaseYPosition already leaves room for the strip.
        if (IsWatchingReplay() && PopupManager::PopupShowing() && besidePopup >= NEEDED) place.x = onTheLeft;
    } else if (const ResourceBar* const resources = ResourceBar::GetInstance(); resources && session && UIManager::Exists()) {
        const bool isOnMap = UIManager::Instance->CurrentScreen() == Screens::Hud;
        const float left = resources->scoreContainer->object.Parent()->Get<Box>()->World().x;
        // World units are turned into those of the interface, so that the result can be compared
        // with NEEDED.
        const float free =
            isOnMap ? (left - rectTransform().World().x) * UICanvasScalerHelper::GetInvertedUIScale() : besidePopup;
        // Cancels endPosY, so the first card hangs 12 below the top: 90 - 12 = 78, and 78 - 90 =
        // -12. Off the map it is 72 lower. cardsGiveWay is left out, as the cards are no longer
        // below the two lines.
        if (free >= NEEDED) place = {onTheLeft, -endPosY - MARGIN - (isOnMap ? 0 : WAY_BACK)};
    }
    cards.SetPosition(place);
}

// ---- The ribbon

void NotificationManager::ShowCenterNotification(std::string header, std::string message, float hideDelay)
{
    if (!instance) return;
    CenterNotification& ribbon = *instance->centerNotification;
    ribbon.SetHeader(std::move(header));
    ribbon.SetMessage(std::move(message));
    // Without a local player the ribbon keeps the tint it had.
    if (const PlayerState* const local = GameManager::LocalPlayer())
        ribbon.ribbon->SetTint(ClientPlayerExtensions::GetPlayerColor(*local));
    ribbon.Show(hideDelay);
    instance->UpdateVisibility();
}
