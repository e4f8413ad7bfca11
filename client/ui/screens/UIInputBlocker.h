#pragma once

#include "base/Token.h"
#include "client/ui/screens/UIBasicComponent.h"

/// Lies over the screens and catches the pointer for as long as somebody waits for something. Without one in the scene nothing
/// happens.
///
///     const Token block = UIInputBlocker::Block();
///     co_await CreateMatch();
class UIInputBlocker final : public Kind<UIInputBlocker, UIBasicComponent> {
public:
    /// Releases nothing in a later scene.
    static Token Block();
    static void IncreaseBlockerCount();
    static void DecreaseBlockerCount();
    static void ResetBlockerrCount();

    void Init() override;

private:
    void SetCount(int32_t to);

    static inline Ref<UIInputBlocker> instance;
    int32_t count = 0;
};
