#pragma once

#include "base/Task.h"
#include "client/ui/buttons/UIButtonBase.h"
#include "client/ui/screens/ISelectableContainer.h"
#include "client/ui/screens/UIBasicComponent.h"

class Label;
class PopupManager;
class PopupScroller;
class ScrollingColumn;

/// A panel over the screen. It grows out of the place that was touched, gives a little when it is dragged, scrolls when it is
/// higher than the window, and goes back into its pool when it is hidden. PopupManager hands them out; most are a BasicPopup.
///
/// A class that overrides one Show keeps the others with `using BasicPopup::Show;`.
class PopupBase : public Kind<PopupBase, UIBasicComponent>, public ISelectableContainer {
public:
    /// One button. Cancel chooses the first of a row and runs its callback, but never its simple one: whatever must go on after
    /// Escape takes (int, const Pointer*).
    struct PopupButtonData {
        enum class States { None, Selected, Disabled, Alternative }; // Selected has the focus at first
        using Colors = std::optional<UIButtonBase::ColorStates>;     // pure white keeps the template's

        int id = -1;
        std::string text; // a key, or a finished text
        UIButtonBase::ButtonAction callback;
        std::function<void()> simpleCallback;
        States state = States::None;
        bool closesPopup = true;          // before its handlers run
        std::function<void()> stateCheck; // may change the state; see BasicPopup::RefreshButtonState
        Colors customColorStates;
        bool takesBack = false; // it only leads back, and looks less important also when it stands alone

        PopupButtonData() = default;
        PopupButtonData(std::string text, States state = States::None, std::nullptr_t = nullptr, int id = -1,
                        bool closesPopup = true, Colors colors = {});
        PopupButtonData(std::string text, States state, UIButtonBase::ButtonAction callback, int id = -1, bool closesPopup = true,
                        Colors colors = {});
        PopupButtonData(std::string text, States state, std::function<void()> simpleCallback, int id = -1,
                        bool closesPopup = true, Colors colors = {});
        /// "Back", or whatever else only closes the popup. It has the focus at first, unless a button behind it is Selected.
        static PopupButtonData Back(UIButtonBase::ButtonAction callback = {}, std::string text = "buttons.back");
    };
    enum class TextType { Header, Description };
    using LinkCallback = std::function<void(const std::string& id, const std::string& text)>;

    bool fullscreenVariant = false; // it neither grows nor gives, and keeps the size of its box
    // What a template leaves empty, Init finds where kit/popups/Popup has it.
    Ref<Label> header, description;
    Ref<Box> content; // a column: header, description, and whatever a template adds
    Ref<ScrollingColumn> scrollRect;
    FIELDS_OF(PopupBase, fullscreenVariant, header | Optional(), description | Optional(), content | Optional(),
              scrollRect | Optional())

    // What callers say about one showing. The next caller finds them as they were after Init.
    std::function<void()> HideCallback;  // runs once, when it has been hidden
    std::function<void()> SweptCallback; // runs once, when it went with all others, unanswered
    bool IsUnskippable = false;          // Cancel does not close it; as the first popup it locks the map
    bool forceScrollerBg = false;        // dims the map, too; as the first popup it holds the camera
    bool AutoCapitalizeHeader = true;
    std::string identifier; // by which it is found among the open ones
    /// Whether what it asks or tells still holds. Once this says no, it closes by itself, wherever it lies, and chooses no button.
    /// It may be asked in another match, or in none.
    std::function<bool()> StillAsked;
    bool IsNotice = false; // clicks elsewhere leave it open: only Cancel and its own buttons close it

    std::string popupId; // of its pool
    Ref<PopupManager> popupManager;
    Ref<PopupScroller> scroller;
    Vec2 appearTransitionOrigin;

    void Init() override;

    /// Out of a point of the screen, in pixels. One that is showing stays as it is.
    virtual void Show(Vec2 origin);
    /// Out of the middle.
    virtual void Show();
    /// Hide does not cancel this while the popup is hidden.
    virtual void Show(float delay);
    void ShowInstant();
    bool IsShowing() const { return !IsGone() && object.IsActive(); }
    /// Where it comes to rest, in the world, while it may still grow or be dragged.
    Rect RestingPlace() const;
    bool HasGrown() const { return object.scale.x == 1; }
    /// Not in the first moment of one that came by itself: what is pressed then was meant for what lay there before. This is enough to
    /// close it by Cancel or a click elsewhere.
    bool TakesPresses() const;
    /// Before it has grown, no hand presses anything in it, for nobody has read it yet: keys and pad have their place there at once, and
    /// the second click of a double one meets what grows below the mouse. One that does not grow takes as long.
    bool CanBeAnswered() const;
    /// Its first moment begins now. For what has just been shown and nobody has called, as something else may be pressed meanwhile.
    void RefusePresses();
    static inline float surpriseSeconds = 0.4f; // none for tests that open one and press it at once
    /// Another number each time that it has been hidden. Who waits keeps it, and asks afterwards whether the popup is still his.
    uint32_t ShowingNumber() const { return showing; }
    bool IsShowing(uint32_t kept) const { return IsShowing() && showing == kept; }
    virtual void Hide();
    /// What a button that closes it does first.
    virtual void OnHide(int id, const Pointer* pointer);
    /// What Cancel does.
    virtual void Skip() { Hide(); }
    /// It is StillAsked until the turn is over that is being played now.
    void EndWithTurn();

    /// Both take finished texts, not keys.
    const std::string& Header() const;
    virtual void SetHeader(std::string text);
    std::string Description() const;
    virtual void SetDescription(std::string text);
    void SetDescriptionFontSize(float size);
    /// Each one is added to those before it; an empty one ends them all.
    void SetDescriptionLinkCallback(LinkCallback callback);
    /// Lays a button over each tribe that the text names, until it is hidden.
    void SetTribeInfoButtons(TextType text);

    /// It follows its content and the window by itself. These wait for the end of the frame, scroll back to the top and then call.
    Routine RefreshHeight(std::function<void()> completion = {});
    void RefreshScrollbar(std::function<void()> completion = {}) { RefreshHeight(std::move(completion)); }
    bool IsScrolling() const;
    Box& ScrollRectTransform() const;

    Control* CurrentSelectable() override { return currentSelectable.Get(); }
    void SetCurrentSelectable(Control* control) override { currentSelectable = control; }
    Control* DefaultSelectable() override { return defaultSelectable.Get(); }
    void SetDefaultSelectable(Control* control) override { defaultSelectable = control; }
    Control* GetCurrentSelectableOrFallback() override;
    Control* GetDefaultSelectableOrFallback() override;
    /// The control that its kind of popup offers first.
    virtual Control* GetStandardDefault() { return nullptr; }

    // For the manager
    virtual void SetParent(PopupScroller& scroller);
    /// The popup above it has closed.
    virtual void ReturnFocus();
    /// Before it goes back into its pool.
    virtual void ResetPopup();
    /// The keyboard on the screen has come or gone.
    virtual void OnAvailableAreaChanged() {}

    void OnDisabled() override;

protected:
    /// It has grown to its size.
    virtual void OnShowComplete();
    /// It is showing, and no other popup lies over it.
    bool IsInFront() const;
    template<class T> void FindPart(Ref<T>& part, std::string_view path) const
    {
        if (const Object* const found = part ? nullptr : object.Find(path)) part = found->Get<T>();
    }

private:
    friend PopupManager;

    /// What callers change for one showing.
    struct Marks {
        bool isUnskippable, autoCapitalizeHeader;
        float descriptionFontSize;
        Ref<Control> defaultSelectable;
    };
    void RememberMarks();
    void RestoreMarks();
    void ShowInternal(Vec2 origin, bool instant);

    Marks afterInit{};
    uint32_t showing = 0;
    double takesPressesFrom = 0, canBeReadFrom = 0;
    bool cameByItself = false;
    Ref<Control> currentSelectable, defaultSelectable, fallbackSelectable;
    bool hasNullFallbackSelectable = false;
    Tween scaleTween, scheduledShow;
};

using PopupButtonData = PopupBase::PopupButtonData;
