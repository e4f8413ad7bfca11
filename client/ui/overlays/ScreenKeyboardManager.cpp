#include "client/ui/overlays/ScreenKeyboardManager.h"

#include "client/core/settings/SystemManager.h"

void ScreenKeyboardManager::SetKeyboardHeight(int pixels)
{
    if (SystemManager::IsTouchScreenKeyboardSupported() && std::exchange(lastCachedHeight, pixels) != pixels)
        OnTouchScreenHeightChanged.Raise(static_cast<float>(pixels));
}
