#pragma once

#include "client/ui/kit/motion/PollAnimation.h"
#include "client/ui/screens/UIBasicComponent.h"
#include "client/ui/widgets/DiplomacyGraphics.h"
#include "stage/core/Template.h"
#include "stage/motion/Tween.h"

#include <map>

class CenterNotification;
class DiplomacyNotification;
class NotificationBase;
class TopAlert;
struct PlayerState;
struct Sprite;

/// What the game says without asking anything: cards that come and go below each other (in a match on the left, where there is
/// room), one line for whose turn it is, one for the network, and a ribbon in the middle. None of them takes the pointer, and a card
/// gives way to a popup that comes after it. All texts are finished ones, not keys.
///
///     NotificationManager::Notify(Localization::Get("village.entered"), title, UIIconData::Get().GetSprite("Resource"));
///     NotificationManager::Alert(Localization::Get("onlineview.game.resigning"));
///
/// A scene has one, the template hud/notices/Manager. Without it nothing is said.
class NotificationManager final : public Kind<NotificationManager, UIBasicComponent> {
public:
    static constexpr Color NETWORK_ALERT_COLOR{0, 0.6f, 1, 0.8f}, NETWORK_ERROR_COLOR{1, 0.2f, 0, 0.8f};
    static constexpr size_t USERNAME_CHARACTER_LIMIT = 20;

    /// The picture of a card: none, a sprite, or something of the interface, which is the manager's from then on.
    struct Icon {
        const Sprite* sprite;
        Box* content;

        Icon(std::nullptr_t = nullptr) : sprite(nullptr), content(nullptr) {}
        Icon(const Sprite* sprite) : sprite(sprite), content(nullptr) {}
        Icon(Box* content) : sprite(nullptr), content(content) {}
    };

    // Heights are those of upper edges, from the top of the safe area.
    float endPosY = -90;       // of the first card
    float startOffsetY = -100; // from where a card slides in
    float alertPosY = -70, networkAlertYPos = -55;
    bool ignorePlayer = false; // cards are shown whomever they are for
    Ref<Box> notificationContainer;
    const Template *basicTemplate = nullptr, *diplomacyTemplate = nullptr;
    Ref<TopAlert> topAlert, networkAlert;
    Ref<CenterNotification> centerNotification;
    FIELDS_OF(NotificationManager, endPosY, startOffsetY, alertPosY, networkAlertYPos, ignorePlayer, notificationContainer,
              basicTemplate, diplomacyTemplate, topAlert, networkAlert, centerNotification)

    static inline Ref<NotificationManager> instance;

    // ---- Cards. Only the player who looks gets them; without a receiver, that one is meant.

    static void Notify(std::string message, std::string title = {}, Icon icon = {}, const PlayerState* receiver = nullptr);
    static void Notify(std::string message, std::string title, const PlayerState& player, const PlayerState& otherPlayer,
                       DiplomacyGraphics::Type diplomacyGraphicsType, const PlayerState* receiver = nullptr);
    /// To be filled and shown by the caller; null without a manager.
    static NotificationBase* GetBasicNotification();
    static DiplomacyNotification* GetDiplomacyNotification();
    /// Those that show are not for the next player's eyes.
    static void HideNotifications();
    static void IgnoreNotifications(bool ignore);

    // ---- The two lines. Times are seconds; 0 is until it is hidden or replaced.

    static void Alert(std::string message, float showTime = 0, bool showTurnTimer = false);
    static void HideAlert();
    /// It has been read. Where the line told whose turn it is, it does so again.
    static void EndAlert();
    /// Says whose turn it is, unless it is that of the player who looks. An alert with a time is left until that is over.
    static void UpdateIngameAlert();
    static void SetSilenceAlerts(bool silenced);
    /// Null while it is hidden.
    static TopAlert* GetCurrentAlert();
    static void SetAlertPosition(float y);
    static void ResetAlertPosition();

    /// It always comes at once.
    static void NetworkAlert(std::string message, Color color = NETWORK_ALERT_COLOR, float showTime = 0);
    static void HideNetworkAlert(bool instant = false);
    static void SetNetworkAlertPosition(float y);
    static void ResetNetworkAlertPosition();

    // ---- The ribbon

    /// A delay of 0 is the ribbon's own.
    static void ShowCenterNotification(std::string header, std::string message = {}, float hideDelay = 0);

    // ---- For its cards

    const std::vector<Ref<NotificationBase>>& Notifications() const { return notificationList; }
    bool IsNotificationQueued(const NotificationBase& card) const;
    void AddNotificationToQueue(NotificationBase& card);
    void NotificationHidden(NotificationBase& card);
    size_t PooledCount() const;

    void Init() override;
    void Update() override;

private:
    static bool Reaches(const PlayerState* receiver);
    static void SayWhoseTurnItIs(const PlayerState& player);
    void UpdatePlayerStatus();
    void OnLanguageChanged();
    NotificationBase& TakeCard(const std::string& id, const Template& from);
    void GiveBack(NotificationBase& card);
    float GetBaseYPosition() const;
    void SetContainerY(float y);
    void UpdateVisibility();
    void UpdatePositions();
    void PlaceCards();
    void HideWhatCovers();
    void MakeRoomForPopups();
    void OnAlertHidden();

    std::vector<Ref<NotificationBase>> notificationList; // in the order in which they came
    std::vector<Ref<NotificationBase>> waitingCards;     // for a popup to close
    std::map<std::string, std::vector<Ref<NotificationBase>>> notificationCache;
    std::optional<PollAnimation<float>> hideAnimation; // the cards move up
    Tween hideAlertTimer, hideNetworkAlertTimer;
    float currentAlertPosition = 0, currentNetworkAlertPosition = 0;
    float cardsGiveWay = 0; // by so much, to the two lines
    bool silenceAlerts = false, ignoreNotifications = false;
    bool tellsOfTurn = false;  // the first line, and of nothing else
    uint8_t awaitedPlayer = 0; // whom it names, or will once another alert has been read
};
