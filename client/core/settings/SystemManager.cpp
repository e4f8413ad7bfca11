/*
 * Keeps the mouse pointer in step with a count of hovered things: the hand above zero, the arrow
 * at zero. The window is touched when the style flips or when the pictures arrive, which are cut
 * from an atlas on a worker. A few answers that depend on configuration or a connected pad are
 * given here, too.
 */
#include "client/core/settings/SystemManager.h"

#include "client/core/settings/Config.h"
#include "stage/draw/PackAtlas.h"
#include "stage/draw/PackedPage.h"
#include "stage/draw/Window.h"
#include "stage/input/Input.h"
#include "stage/system/Files.h"

#include <array>

/// By style; empty until they are loaded.
static std::array<Pixels, 2> cursors;
static constexpr int CURSOR_HOTSPOT[] = {19, 13};

bool SystemManager::HasServer() { return !Config::GetBackendURI().empty(); }
bool SystemManager::ShouldUseFriendCodes() { return Config::friendCodes.IntValue() != 0; }
bool SystemManager::ShouldShowControllerIcons() { return Pick(false, Input::CurrentPad() != nullptr); }

void SystemManager::IncreaseHoveredCounter()
{
    ++hoverCounter;
    RefreshCursor();
}

void SystemManager::DecreaseHoveredCounter()
{
    // One decrease too many stays at 0. At -1 the next increase would only reach 0 and show no
    // hand.
    hoverCounter = std::max(0, hoverCounter - 1);
    RefreshCursor();
}

void SystemManager::RefreshCursor()
{
    const CursorStyles style = hoverCounter > 0 ? CursorStyles::Hover : CursorStyles::Default;
    if (std::exchange(currentCursorStyle, style) != style) ShowCursor();
}

void SystemManager::ShowCursor()
{
    if (!ShouldShowMouseCursor()) return;
    const Pixels& picture = cursors[static_cast<size_t>(currentCursorStyle)];
    // The width is 0 before loading and for a name that the atlas lacks; the pointer then stays as
    // it was.
    if (picture.width > 0) Window::SetCursor(picture, CURSOR_HOTSPOT[0], CURSOR_HOTSPOT[1]);
}

Task<> SystemManager::LoadCursors(std::string arrow, std::string hand)
{
    Task<std::array<Pixels, 2>> cutting = OnWorker([folder = AssetFolder() / "atlases", arrow, hand] {
        const std::vector<Sprite> sprites = ReadAtlas(folder / "Extras.atlas");
        const PackedPage page = PackedPage::Read(folder / "Extras.page");
        std::array<Pixels, 2> cut;
        for (const Sprite& sprite : sprites) {
            if (sprite.name == arrow) cut[0] = CutOut(page, sprite);
            if (sprite.name == hand) cut[1] = CutOut(page, sprite);
        }
        return cut;
    });
    cursors = co_await cutting;
    // Called directly because RefreshCursor would see an unchanged style and leave the new
    // pictures unused.
    ShowCursor();
}
