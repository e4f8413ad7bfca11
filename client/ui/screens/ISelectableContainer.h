#pragma once

class Control;

/// Whatever can hold the focus: a screen, a popup, the curtain. The default control is the one that Accept presses for somebody who
/// uses the mouse; the current one is where keys and pad go on. Each may be null.
struct ISelectableContainer {
    virtual ~ISelectableContainer() = default;

    virtual Control* GetDefaultSelectableOrFallback() = 0;
    virtual Control* GetCurrentSelectableOrFallback() = 0;
    virtual Control* DefaultSelectable() = 0;
    virtual void SetDefaultSelectable(Control* control) = 0;
    virtual Control* CurrentSelectable() = 0;
    virtual void SetCurrentSelectable(Control* control) = 0;
};
