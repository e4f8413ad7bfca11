#pragma once

#include "base/Token.h"
#include "stage/canvas/controls/Control.h"

/// Makes the pointer a hand while it lies over the control of its object. Who overrides an operation calls the one here.
class UINativeButtonCursorHelper : public Kind<UINativeButtonCursorHelper>, public OnHover {
public:
    /// Null when its object has none.
    Control* Selectable() const { return object.Get<Control>(); }
    virtual bool CanRegisterHover() const;
    virtual void SetCanRegisterHover(bool can) { m_canRegisterHover = can; }

    void Entered(const Pointer& pointer) override;
    void Exited(const Pointer&) override { hover.End(); }
    void OnDisabled() override { hover.End(); }

    /// The pointer is a hand for as long as somebody holds one.
    static Token HoldHover();

protected:
    bool m_canRegisterHover = true;

private:
    Token hover;
};
