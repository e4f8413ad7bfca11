#pragma once

#include "base/SmallMap.h"
#include "client/ui/buttons/UITextButton.h"
#include "stage/canvas/Canvas.h"

/// A panel of buttons for developers, in front of everything; F2 shows and hides it. Whoever is to be tried out puts its own there:
///
///     DebugCanvas::AddButton("Next tribe", [this] { ShowNext(); });
///     …
///     DebugCanvas::RemoveButton("Next tribe");
///
/// There is one from the boot on; without it nothing happens.
class DebugCanvas final : public Kind<DebugCanvas> {
public:
    Ref<Canvas> canvas;
    Ref<Object> panel; // inactive while it is hidden, so that no script finds its parts
    Ref<Object> containerTransform, buttonTemplate;
    FIELDS_OF(DebugCanvas, canvas, panel, containerTransform, buttonTemplate)

    /// Throws when there is one already.
    void Init();

    static void Show() { SetShowing(true); }
    static void Hide() { SetShowing(false); }
    static bool IsShowing();
    static void Lock() { SetLocked(true); }
    static void Unlock() { SetLocked(false); }
    static bool IsLocked() { return instance && instance->isLocked; }

    /// Where there is a button with that identifier, or with that title if none is given, it only gets the title.
    static void AddButton(const std::string& title, std::function<void()> callback, std::optional<std::string> identifier = {});
    static void RemoveButton(const std::string& identifier);
    static void RemoveAllButtons();

    void Update() override;

private:
    static void SetShowing(bool isShown);
    static void SetLocked(bool locked);

    static inline Ref<DebugCanvas> instance;

    SmallMap<std::string, Ref<UITextButton>> buttons;
    bool isLocked = false;
};
