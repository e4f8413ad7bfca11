/*
 * Carries one notification through its life: filled with title and icon, queued, shown, timed and
 * faded out. Show is called in two roles, first to join the manager's queue and then, once queued,
 * to appear. The state guards the way out, so that timer, popups and a lapsed condition can all
 * ask for hiding and only one fade starts. When that fade ends, the manager is told, and a reset
 * makes the object ready for its next use.
 */
#include "client/hud/notifications/NotificationBase.h"

#include "client/assets/audio/AudioManager.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/ui/kit/UISprites.h"
#include "client/ui/kit/geometry/RectExtensions.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"
#include "stage/canvas/BoxTween.h"
#include "stage/core/Frame.h"
#include "stage/motion/Sequence.h"

void NotificationBase::Init(NotificationManager& manager, std::string id)
{
    notificationManager = manager;
    notificationId = std::move(id);
    // Remembers the configured time before the reset below, which copies it back into showTime.
    defaultShowTime = showTime;
    ResetNotification();
}

void NotificationBase::SetTitle(std::string title)
{
    header->SetText(title.empty() ? Localization::Get("notifications.defaultheader") : std::move(title));
}

void NotificationBase::SetIconSprite(const Sprite* sprite)
{
    SetIconContent(sprite ? UIUtils::GetImage(sprite).object.Get<Box>() : nullptr);
}

void NotificationBase::SetIconContent(Box* content)
{
    // Walks a copy of the list, since destroying children may change the original during the loop.
    for (Object* const old : std::vector(iconContainer->object.Children())) old->Destroy();
    // Without content the whole container is switched off.
    iconContainer->object.SetActive(content);
    if (!content) return;
    content->object.SetParent(&iconContainer->object);
    content->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    content->SetPosition({});
    UIUtils::FitImageContentInParent(*content);
}

/// Japanese and Korean letters say as much as two others.
static size_t CountToRead(const Label& label)
{
    // Both sides are plain char, so the range holds whether char is signed or not. The following
    // bytes of a letter, 0x80 to 0xBF, lie outside it, so each letter counts once.
    const auto isWide = [](char byte) { return byte >= '\xE3' && byte <= '\xED'; }; // begins a letter from U+3000 to U+DFFF
    return label.Characters().size() + static_cast<size_t>(std::ranges::count_if(label.text, isWide));
}

float NotificationBase::ReadingTime() const
{
    constexpr float LONGEST = 8, FOR_ONE_LETTER = 0.06f;
    const auto letters = static_cast<float>(CountToRead(*header) + CountToRead(*description));
    // With a showTime of 2, 50 letters give 1 + 3 = 4 seconds, 5 letters give 1.3 and are raised
    // to 2, and 150 give 10 and are cut to 8. showTime must not exceed 8, because std::clamp needs
    // its bounds in order.
    return std::clamp(1 + FOR_ONE_LETTER * letters, showTime, LONGEST);
}

void NotificationBase::Show(float seconds)
{
    // A time given here survives the wait in the queue, as it is stored before the early return
    // below. -1 or less leaves the time to the length of the text.
    if (seconds > -1) showTime = seconds, isTimed = true;
    if (!notificationManager->IsNotificationQueued(*this)) return notificationManager->AddNotificationToQueue(*this);
    Box& box = rectTransform();
    object.SetActive(true);
    // The height used in the next line is right only after the layout has taken in the current
    // texts.
    Layout::Now(box);
    // Taller content rests lower: with showPosY at 100, a height of 60 gives 70 and one of 100
    // gives 50.
    const Vec2 rest{0, showPosY - GetTotalHeightOfContent() / 2};
    box.SetPosition(rest + Vec2{0, notificationManager->startOffsetY});
    object.SetScale(0);
    canvasGroup->SetAlpha(0);
    state = State::Showing;
    motion.Stop();
    motion = Sequence(*this)
                 .Append(FadeTo(*canvasGroup, 1, 0.3f))
                 .Join(ScaleTo(object, 1, 0.3f, Ease(Easing::OutBack, 2)))
                 .Join(MoveTo(box, rest, 0.2f));
    shownAt = Frame::UnscaledTime();
    olderPopups.clear();
    // The showing number is kept with the popup, so one that is closed and opened again counts as
    // new.
    for (const Ref<PopupBase>& popup : PopupManager::OpenPopups()) olderPopups.emplace_back(popup.Get(), popup->ShowingNumber());
    HideAfter(isTimed ? showTime : ReadingTime());
    AudioManager::PlaySFX(SFXTypes::Popup);
}

void NotificationBase::HideAfter(float seconds)
{
    hiding.Stop();
    hiding = After(*this, seconds, [this] { Hide(); }).Unscaled(); // reading takes as long while a round passes quickly
}

void NotificationBase::Hurry()
{
    if (state == State::Showing && !isTimed)
        HideAfter(std::max(0.0f, showTime - static_cast<float>(Frame::UnscaledTime() - shownAt)));
}

void NotificationBase::Update()
{
    if (StillHolds && !StillHolds()) Hide();
}

bool NotificationBase::CameBefore(const PopupBase& popup) const
{
    // True for a popup that was not open, in this same showing, when the notification appeared.
    return std::ranges::find(olderPopups, std::pair(&popup, popup.ShowingNumber())) == olderPopups.end();
}

void NotificationBase::GiveWay()
{
    if (state != State::Showing) return;
    Hide();
    // Set after Hide, which clears it. With a showTime of 2, one seen for 1.2 seconds is to come
    // again, and one seen for 2.5 is not.
    comesAgain = Frame::UnscaledTime() - shownAt < showTime;
}

void NotificationBase::Hide()
{
    // Cleared even if the fade already runs, so a plain Hide after GiveWay cancels the return.
    comesAgain = false;
    if (state != State::Showing) return;
    state = State::Hiding;
    hiding.Stop();
    motion.Stop();
    motion = FadeTo(*canvasGroup, 0, 0.5f).Then([this] { OnHideComplete(); });
}

void NotificationBase::OnHideComplete() { notificationManager->NotificationHidden(*this); }

// Undoes what belonged to one showing: its time, condition, title and icon. comesAgain is not
// touched and can still be read afterwards.
void NotificationBase::ResetNotification()
{
    object.SetActive(false);
    state = State::Hidden;
    showTime = defaultShowTime;
    isTimed = false;
    StillHolds = nullptr;
    SetTitle({});
    SetIconContent(nullptr);
}
