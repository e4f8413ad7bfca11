#pragma once

#include "client/diagnostics/console/DebugCanvas.h"

/// A button on the developers' panel that goes with the object to which it belongs:
///
///     PanelButton::Add(object, "Reveal", [this] { Reveal(); });
class PanelButton final : public Kind<PanelButton> {
public:
    static void Add(Object& owner, std::string title, std::function<void()> callback)
    {
        DebugCanvas::AddButton(title, std::move(callback));
        owner.Add<PanelButton>().title = std::move(title);
    }

    void OnDestroyed() override { DebugCanvas::RemoveButton(title); }

private:
    std::string title;
};

/// In a scene whose buttons should be there from the start.
class PanelOpener final : public Kind<PanelOpener> {
public:
    void OnCreated() override { DebugCanvas::Show(); }
    void OnDestroyed() override { DebugCanvas::Hide(); }
};
