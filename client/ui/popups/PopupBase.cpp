/*
 * Carries one popup from its first showing to its return for reuse. The Show overloads end in
 * ShowInternal, which puts the popup on the manager's stack, activates and lays it out, and lets
 * it grow until OnShowComplete hands over the focus. Hide goes the other way and counts up a
 * number by which waiting code can tell one showing from the next. Two time stamps set on showing
 * decide when presses and answers count. RememberMarks has to run before RestoreMarks, which puts
 * back what a caller changed.
 */
#include "client/ui/popups/PopupBase.h"

#include "client/assets/audio/AudioManager.h"
#include "client/core/events/UIEvents.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/ui/lists/ScrollingColumn.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/popups/PopupScroller.h"
#include "client/ui/screens/ScreenCover.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/screens/UINavigationManager.h"
#include "client/ui/text/InfoButtonManager.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/TextLinkHelper.h"
#include "client/ui/widgets/TribeInfoButton.h"
#include "logic/model/GameState.h"
#include "stage/canvas/controls/Pointing.h"
#include "stage/canvas/text/Label.h"
#include "stage/core/Frame.h"
#include "stage/core/Waits.h"
#include "stage/draw/Window.h"
#include "stage/input/Input.h"

// The two constructors below delegate here. They pass nullptr, which matches std::nullptr_t
// exactly, whereas it would be ambiguous between the two function types.
PopupBase::PopupButtonData::PopupButtonData(std::string text, States state, std::nullptr_t, int id, bool closesPopup,
                                            Colors colors)
    : id(id), text(std::move(text)), state(state), closesPopup(closesPopup), customColorStates(colors)
{}

PopupBase::PopupButtonData::PopupButtonData(std::string text, States state, UIButtonBase::ButtonAction action, int id,
                                            bool closesPopup, Colors colors)
    : PopupButtonData(std::move(text), state, nullptr, id, closesPopup, colors)
{
    callback = std::move(action);
}

PopupBase::PopupButtonData::PopupButtonData(std::string text, States state, std::function<void()> action, int id,
                                            bool closesPopup, Colors colors)
    : PopupButtonData(std::move(text), state, nullptr, id, closesPopup, colors)
{
    simpleCallback = std::move(action);
}

PopupButtonData PopupBase::PopupButtonData::Back(UIButtonBase::ButtonAction callback, std::string text)
{
    PopupButtonData back(std::move(text), States::Selected, std::move(callback));
    back.takesBack = true;
    return back;
}

// ---- Showing

void PopupBase::Init()
{
    UIBasicComponent::Init();
    FindPart(scrollRect, "List");
    FindPart(content, "List/Content");
    FindPart(header, "List/Content/Head/Header");
    FindPart(description, "List/Content/Description");
    // Being inactive is what IsShowing reads as hidden, so a new popup starts out closed.
    object.SetActive(false);
    if (description) description->object.SetActive(!description->text.empty());
}

void PopupBase::Show(Vec2 origin) { ShowInternal(origin, false); }
void PopupBase::Show() { Show(Window::Size() / 2); }
void PopupBase::ShowInstant() { ShowInternal(Window::Size() / 2, true); }

void PopupBase::Show(float delay)
{
    // A second delayed Show replaces the first, so one timer at most is pending.
    scheduledShow.Stop();
    scheduledShow = After(*this, delay, [this] { Show(); });
}

void PopupBase::ShowInternal(Vec2 origin, bool instant)
{
    constexpr float GROWING = 0.3f;
    // A popup that is already open is not stacked twice. A delayed Show that fires while it is
    // open ends here, too.
    if (IsGone() || IsShowing()) return;
    takesPressesFrom = Frame::Time();
    // A fullscreen popup has its full scale at once, so HasGrown cannot hold back answers. It
    // waits by the clock instead: shown at 10.0, it can be answered from 10.3.
    canBeReadFrom = Frame::Time() + double(fullscreenVariant ? GROWING : 0);
    cameByItself = false;
    // With no press or release in the input, nobody has asked for this popup now. This must follow
    // the lines above, as RefusePresses overwrites two of their values.
    if (!Input::HasPressOrRelease()) RefusePresses();
    appearTransitionOrigin = origin;
    // The layout below is done at full scale. The instant and fullscreen paths keep this scale,
    // while the others drop to 0 afterwards.
    object.SetScale(1);
    if (popupManager) popupManager->AddPopupToStack(*this);
    UINavigationManager::Select(nullptr);
    AudioManager::PlaySFX(SFXTypes::Popup);
    object.SetActive(true);
    Layout::Now(rectTransform());
    if (popupManager) UIEvents::OnPopupStackChanged.Raise();
    if (!IsShowing()) return; // somebody who heard that has hidden it
    if (instant || fullscreenVariant) return OnShowComplete();
    // The origin is turned into local coordinates while the scale is still 1, because a scale of 0
    // has no inverse.
    if (scroller) scroller->content->AnimateFrom(object.ToLocal(origin), GROWING);
    object.SetScale(0);
    scaleTween = ScaleTo(object, 1, GROWING, Ease(Ease::OutBack, 2)).Then([this] { OnShowComplete(); });
}

void PopupBase::RefusePresses()
{
    cameByItself = true;
    takesPressesFrom = Frame::Time() + double(surpriseSeconds);
    if (Pointing::Current()) Pointing::Current()->ForgetClicks(); // whoever is pressing has not read it
}

// Reads the unscaled box in the space of the layer above the scroller's content, so neither the
// popup's scale nor the content's own offset counts. It needs a scroller whose content has a
// parent, so SetParent comes first.
Rect PopupBase::RestingPlace() const
{
    const Object& layer = *scroller->content->object.Parent();
    const Rect own = rectTransform().Local();
    return Rect::Between(layer.ToWorld(object.position + own.LowerLeft()), layer.ToWorld(object.position + own.UpperRight()));
}

// SAME is a tolerance: a frame that misses the time by mere rounding still counts as having
// reached it.
bool PopupBase::TakesPresses() const { return Frame::Time() >= takesPressesFrom - Frame::SAME; }
// The latest condition decides. A fullscreen popup that came by itself at 10.0 could be read from
// 10.3, but is answered from 10.4.
bool PopupBase::CanBeAnswered() const { return TakesPresses() && HasGrown() && Frame::Time() >= canBeReadFrom - Frame::SAME; }
// Without a manager there is no stack to ask, so showing is enough.
bool PopupBase::IsInFront() const { return IsShowing() && (!popupManager || PopupManager::GetCurrentPopup() == this); }

void PopupBase::OnShowComplete() { ReturnFocus(); }

void PopupBase::SetParent(PopupScroller& host)
{
    const Screens screen = UIManager::Exists() ? UIManager::Instance->CurrentScreen() : Screens::None;
    scroller = host;
    const bool isOverMap = !ScreenCover::Current() && (screen == Screens::Hud || screen == Screens::TechTree);
    // The background stays off when the popup lies over the uncovered map, no popup is showing yet
    // and nobody forces it. One more popup on top turns it on.
    host.SetBgEnabled(forceScrollerBg || PopupManager::PopupShowing() || !isOverMap);
    object.SetParent(&host.content->object);
}

// ---- Hiding

void PopupBase::Hide()
{
    if (!IsShowing()) return;
    // Whoever hears of it from here on may take this popup from its pool and show it anew.
    const std::function<void()> hideCallback = std::exchange(HideCallback, nullptr);
    scheduledShow.Stop();
    // A number kept from before no longer matches, even if the popup is shown again at once:
    // whoever kept 3 now meets 4.
    ++showing;
    // From here IsShowing is false, so a Hide called by a listener further down returns at once.
    object.SetActive(false);
    if (InfoButtonManager::Instance) InfoButtonManager::Instance->DestroyInfoButtons(*this);
    if (popupManager) popupManager->RemoveLastPopupFromStack(*this);
    if (hideCallback) hideCallback();
}

void PopupBase::OnHide(int, const Pointer*) { Hide(); }
// Ends the growth together with the showing, so that an old tween cannot rescale the next one.
void PopupBase::OnDisabled() { scaleTween.Finish(); }

void PopupBase::EndWithTurn()
{
    const auto findTurn = [] {
        const GameState* const match = Seam<IMatchView>::Get().State();
        return match ? std::optional(std::tuple(match->Seed, match->CurrentTurn, match->CurrentPlayer())) : std::nullopt;
    };
    // The turn is noted now and compared at each call. Noted in turn 5 of player 2, it fails as
    // soon as player 3 moves or the match is gone. Noted without a match, it holds until there is
    // one.
    StillAsked = [findTurn, own = findTurn()] { return findTurn() == own; };
}

void PopupBase::ResetPopup()
{
    scrollRect->ScrollToTop();
    // Link callbacks add up, so those of the last caller must go before the popup is used again.
    SetDescriptionLinkCallback(nullptr);
    SetDescription({});
    currentSelectable = nullptr;
    // Lets the next showing search for a control again, even if this one found none.
    hasNullFallbackSelectable = false;
    forceScrollerBg = false;
}

void PopupBase::RememberMarks()
{
    // Without a description the size is noted as 0, which does no harm: SetDescriptionFontSize
    // ignores it in that case.
    afterInit = {IsUnskippable, AutoCapitalizeHeader, description ? description->fontSize : 0, defaultSelectable};
}

void PopupBase::RestoreMarks()
{
    IsUnskippable = afterInit.isUnskippable;
    AutoCapitalizeHeader = afterInit.autoCapitalizeHeader;
    SetDescriptionFontSize(afterInit.descriptionFontSize);
    defaultSelectable = afterInit.defaultSelectable;
    // forceScrollerBg is missing from this method because ResetPopup clears it.
    HideCallback = SweptCallback = nullptr;
    StillAsked = nullptr;
    IsNotice = false;
    identifier.clear();
}

// ---- Its texts

const std::string& PopupBase::Header() const { return header->text; }
std::string PopupBase::Description() const { return description ? description->text : ""; }

void PopupBase::SetHeader(std::string text)
{
    header->SetText(AutoCapitalizeHeader ? LocalizationUtils::CapitalizeString(text) : std::move(text));
}

void PopupBase::SetDescription(std::string text)
{
    if (!description) return;
    description->object.SetActive(!text.empty());
    description->SetText(std::move(text));
}

void PopupBase::SetDescriptionFontSize(float size)
{
    if (description) description->SetFontSize(size);
}

void PopupBase::SetDescriptionLinkCallback(LinkCallback callback)
{
    if (!description) return;
    TextLinkHelper* const links = description->object.Get<TextLinkHelper>();
    // The label catches the pointer just while it has links to offer.
    description->SetCatchesPointer(static_cast<bool>(callback));
    if (callback)
        (links ? *links : description->object.Add<TextLinkHelper>()).OnClick.Add(*this, std::move(callback));
    else if (links)
        links->Destroy();
}

void PopupBase::SetTribeInfoButtons(TextType text)
{
    const Ref<Label>& label = text == TextType::Header ? header : description;
    if (InfoButtonManager::Instance && label)
        InfoButtonManager::Instance->SetTribeInfoButtons(*this, *label, {.adjustPosition = text == TextType::Header});
}

// ---- Its height

Routine PopupBase::RefreshHeight(std::function<void()> completion)
{
    Layout::Mark(object);
    // The marked layout is settled by the end of the frame, so the completion can measure the new
    // height.
    co_await EndOfFrame();
    scrollRect->ScrollToTop();
    if (completion) completion();
}

bool PopupBase::IsScrolling() const { return scrollRect->IsScrolling(); }
Box& PopupBase::ScrollRectTransform() const { return *scrollRect->object.Get<Box>(); }

// ---- The focus

void PopupBase::ReturnFocus()
{
    // A popup that lies under another must not pull the focus away from it.
    if (IsInFront()) UINavigationManager::Select(GetCurrentSelectableOrFallback());
}

Control* PopupBase::GetCurrentSelectableOrFallback()
{
    return UINavigationManager::IsValidSelectable(CurrentSelectable()) ? CurrentSelectable() : GetDefaultSelectableOrFallback();
}

Control* PopupBase::GetDefaultSelectableOrFallback()
{
    // Ordered by preference: what the caller set, what this kind of popup offers, then what an
    // earlier search found.
    for (Control* const control : {DefaultSelectable(), GetStandardDefault(), fallbackSelectable.Get()})
        if (UINavigationManager::IsValidSelectable(control)) return control;
    // A search that found nothing is not repeated until ResetPopup. While the popup is off no
    // search is made, so no failure is remembered that would hold after it opens.
    if (hasNullFallbackSelectable || !IsOn()) return nullptr;
    fallbackSelectable = UINavigationManager::FindFirstNavigableSelectable(object);
    hasNullFallbackSelectable = !fallbackSelectable;
    return fallbackSelectable.Get();
}
