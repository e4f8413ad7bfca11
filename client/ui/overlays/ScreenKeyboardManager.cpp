/*
 * Polls the height of the keyboard on the screen and raises the event only when it differs from
 * the last one.
 */
#include "client/ui/overlays/ScreenKeyboardManager.h"

#include "client/core/settings/SystemManager.h"
#include "client/platform/NativeHelpers.h"

void ScreenKeyboardManager::Update()
{
    const int pixels = NativeHelpers::GetKeyboardSize();
    if (SystemManager::IsTouchScreenKeyboardSupported() && std::exchange(lastCachedHeight, pixels) != pixels)
        OnTouchScreenHeightChanged.Raise(static_cast<float>(pixels));
}
