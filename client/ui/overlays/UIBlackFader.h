#pragma once

#include "client/ui/screens/ISelectableContainer.h"
#include "stage/canvas/controls/Pointer.h"
#include "stage/core/Color.h"
#include "stage/motion/Tween.h"

class Group;
class Image;
class TextLocalizer;
class UITextButton;

/// The curtain: night falls over everything while a match is made or loaded, and no input gets through until it has lifted. It
/// has a canvas of its own, which is made from kit/overlays/Curtain when it is first needed and outlives the scenes.
///
///     UIBlackFader::FadeIn(0.5f, [] { … }, "gamesettings.creatingworld");
///     UIBlackFader::FadeOut(1);
///
/// However often it was asked to fall, one FadeOut lifts it. The callback of a fade that is overtaken by another does not run.
class UIBlackFader : public Kind<UIBlackFader>, public ISelectableContainer {
public:
    using Callback = std::function<void()>;

    Ref<Group> canvasGroup;
    Ref<TextLocalizer> text;
    Ref<UITextButton> backButton;
    Ref<Image> background;
    FIELDS_OF(UIBlackFader, canvasGroup, text, backButton, background)

    /// Empty before it was first needed.
    static inline Ref<UIBlackFader> instance;

    /// From the start of its fall until it has lifted.
    static bool IsShowing() { return instance && instance->isShowing; }
    /// It holds its one block of the input: from FadeIn until it has lifted.
    static bool IsBlocking() { return instance && instance->isBlocking; }
    /// The text and the back button come once it is down; the button only when it has a callback, which runs once.
    static void FadeIn(float time, Callback complete = {}, std::string textKey = {}, Callback backButtonCallback = {},
                       std::optional<Color> color = {});
    /// An error, and no callback, when it is not showing.
    static void FadeOut(float time, Callback complete = {}, std::optional<Color> color = {});
    /// Down and up again within the time, without blocking anything. Throws when it is showing.
    static void FadeInOut(float time, Callback middle = {}, std::optional<Color> color = {});
    /// It can be used exactly while the input kind Loading is enabled.
    static void UpdateCanvasInteraction();

    Control* DefaultSelectable() override;
    void SetDefaultSelectable(Control*) override {}
    Control* CurrentSelectable() override { return DefaultSelectable(); }
    void SetCurrentSelectable(Control*) override {}
    Control* GetDefaultSelectableOrFallback() override;
    Control* GetCurrentSelectableOrFallback() override { return GetDefaultSelectableOrFallback(); }

    void Update() override;
    void OnDestroyed() override { Block(false); }

private:
    static UIBlackFader& Get();
    void Prepare(std::optional<Color> color);
    void Block(bool block);
    void OnDown(bool hasText);
    void OnLifted();
    void RunMiddle();
    void OnBackButtonClicked(int id, const Pointer* pointer);

    bool isShowing = false, isBlocking = false;
    Callback backButtonCallback;
    Callback middleCallback; // of a FadeInOut; it runs even when that is overtaken
    Tween fadeTween;
};
