#pragma once

#include "stage/canvas/Group.h"
#include "stage/canvas/text/Label.h"
#include "stage/motion/Tween.h"

class DiplomacyGraphics;
class NotificationManager;
class PopupBase;
struct Sprite;

/// A card with a title, a message and perhaps a picture. It springs in below the others, stays for a while, fades, and goes back
/// to the NotificationManager.
class NotificationBase : public Kind<NotificationBase> {
public:
    enum class State { None, Showing, Hiding, Hidden };

    Ref<Group> canvasGroup;
    Ref<Label> header, description;
    Ref<Box> iconContainer;
    float showTime = 2; // at least
    FIELDS_OF(NotificationBase, canvasGroup, header, description, iconContainer, showTime)

    State state = State::None;
    float showPosY = 0;               // where its upper edge comes to rest
    std::function<bool()> StillHolds; // the card goes as soon as what it says does not

    void Init(NotificationManager& manager, std::string notificationId);
    const std::string& NotificationId() const { return notificationId; }

    /// An empty one is the usual one.
    void SetTitle(std::string title);
    void SetMessage(std::string message) { description->SetText(std::move(message)); }
    void SetIconSprite(const Sprite* sprite);
    /// The card destroys it when it is done.
    void SetIconContent(Box* content);
    float GetTotalHeightOfContent() const { return rectTransform().size.y; }
    Box& rectTransform() const { return *object.Get<Box>(); }

    /// For so many seconds; -1 is its own time, in which it can be read.
    void Show(float seconds = -1);
    void Hide();
    /// What has come since lies below it. If it had its shortest time it hides for good, else it comes again later.
    void GiveWay();
    bool ComesAgain() const { return comesAgain; }
    /// The popup was not there yet when the card came.
    bool CameBefore(const PopupBase& popup) const;
    /// Others want to be read, too: it stays for the shortest time only.
    void Hurry();
    void ResetNotification();

    void Update() override;

private:
    float ReadingTime() const;
    void HideAfter(float seconds);
    void OnHideComplete();

    Ref<NotificationManager> notificationManager;
    std::string notificationId; // of its pool
    float defaultShowTime = 2;
    Tween motion, hiding;
    double shownAt = 0;
    bool isTimed = false; // by whoever has shown it
    bool comesAgain = false;
    std::vector<std::pair<const PopupBase*, uint32_t>> olderPopups; // and their showing numbers
};

/// A card about two players, with their faces.
class DiplomacyNotification final : public Kind<DiplomacyNotification, NotificationBase> {
public:
    Ref<DiplomacyGraphics> diplomacyGraphics;
    FIELDS_OF_DERIVED(DiplomacyNotification, NotificationBase, diplomacyGraphics)
};
