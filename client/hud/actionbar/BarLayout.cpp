#include "client/core/seams/IMapScreen.h"
#include "client/core/seams/Seam.h"
#include "client/hud/HudButtonBar.h"
#include "client/hud/actionbar/InteractionBar.h"
#include "client/hud/actionbar/QuickActions.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/ui/kit/geometry/RectExtensions.h"
#include "client/ui/screens/UICanvasScalerHelper.h"
#include "client/ui/text/TextLocalizer.h"
#include "stage/canvas/text/Label.h"
#include "stage/draw/Window.h"

namespace {

constexpr float BAR_MARGIN = 16, COMPACT_MARGIN = 8;
constexpr float ROSETTE_OVERHANG = 32; // over the card
constexpr float TRAY_HEIGHT = 98, TRAY_GAP = 16;
constexpr float CAPTION_LINE = 20; // for which a tray has room

/// The left edge of the match's own buttons, in units from that of the box; far away while they are not in the way.
float LeftOfMatchButtons(const Box& box)
{
    constexpr float TRAY_PADDING = 28;
    const HudScreen* const hud = HudScreen::Current();
    if (!hud || !hud->buttonBar->IsShowing()) return std::numeric_limits<float>::max();
    return (hud->buttonBar->menuButton->rectTransform().World().x - box.World().x) * UICanvasScalerHelper::GetInvertedUIScale() -
           TRAY_PADDING;
}

/// By how much a stretch has to move to lie between two ends; where it is too long, around their middle.
float WayInto(float from, float to, float min, float max)
{
    if (to - from > max - min) return (min + max - from - to) / 2;
    return std::max(min - from, 0.0f) + std::min(max - to, 0.0f);
}

} // namespace

float InteractionBar::FreeWidth() const
{
    return rectTransform().Parent()->Local().width - 2 * (type == Type::PcBar ? BAR_MARGIN : COMPACT_MARGIN);
}

float InteractionBar::ButtonBarOffset() const
{
    const Box& own = rectTransform();
    return type == Type::PcBar && BAR_MARGIN + own.size.x > LeftOfMatchButtons(*own.Parent()) ? TRAY_HEIGHT : 0;
}

float InteractionBar::ShownHeight() const { return ButtonBarOffset(); }
float InteractionBar::HiddenHeight() const
{
    const float belowSafeArea = rectTransform().Parent()->World().y * UICanvasScalerHelper::GetInvertedUIScale();
    return -(rectTransform().size.y + ROSETTE_OVERHANG + TOP_OFFSET_MARGIN + belowSafeArea);
}

float InteractionBar::GetTop() const
{
    return ButtonBarOffset() + (buttons.IsEmpty() ? BAR_MARGIN : bottomBar->size.y + TRAY_GAP) + topBarContainer->size.y +
           ROSETTE_OVERHANG;
}

float InteractionBar::GetTopBetween(float from, float to) const
{
    const auto isThere = [&](const Box& part) { return RectTransformExtensions::OverlapsAcross(part, from, to); };
    if (isThere(*rosette)) return GetTop();
    if (isThere(*topBarContainer)) return GetTop() - ROSETTE_OVERHANG;
    return !buttons.IsEmpty() && isThere(*bottomBar) ? ButtonBarOffset() + bottomBar->size.y : 0;
}

bool InteractionBar::Covers(Vec2 screen) const
{
    return IsOn() && (topBarContainer->World().Contains(screen) || (bottomBar->IsOn() && bottomBar->World().Contains(screen)));
}

bool InteractionBar::Claims(Vec2 press, Vec2 pressedOnMap) const
{
    const float units = UICanvasScalerHelper::GetInvertedUIScale(); // in a pixel
    if (Covers(press - Vec2{0, (ShownHeight() - rectTransform().position.y) / units})) return true;
    if (!tile || !HasQuickActions()) return false;
    const Vec2 middle = Camera::Main()->ToScreen(tile->VisualCenter());
    return quickActions->HasButtonAt((press - middle) * units) || quickActions->HasButtonAt((pressedOnMap - middle) * units);
}

void InteractionBar::Arrange()
{
    arrangedFor = FreeWidth();
    Box& own = rectTransform();
    own.SetLength(0, std::min(width, arrangedFor));
    Layout::Now(*topBarContainer);
    bottomBar->object.SetActive(!buttons.IsEmpty());
    if (!buttons.IsEmpty()) ArrangeTray();
    const float below = buttons.IsEmpty() ? BAR_MARGIN : bottomBar->size.y + TRAY_GAP;
    topBarContainer->SetPosition({0, below});
    own.SetLength(1, below + topBarContainer->size.y);
}

/// As wide as its buttons, until it scrolls; higher where a name takes two lines.
void InteractionBar::ArrangeTray()
{
    Layout::Now(*bottomBarButtonContainer);
    float caption = CAPTION_LINE;
    for (const Ref<UIRoundButton>& button : buttons.All())
        caption = std::max(caption, button->label->TextComponent().Bounds().height);
    const Box& own = rectTransform();
    const float beside = type == Type::PcBar ? LeftOfMatchButtons(*own.Parent()) - 2 * BAR_MARGIN : 0;
    const float limit = std::min(std::max(own.size.x, beside), arrangedFor);
    const float rim = -bottomBarButtonContainer->Parent()->size.x; // by which the view is narrower than the tray
    bottomBar->SetSize({std::min(bottomBarButtonContainer->size.x + rim, limit), TRAY_HEIGHT + caption - CAPTION_LINE});
}

void InteractionBar::LateUpdate()
{
    if (mode == Mode::Building && !building && tile) OnTileSelected(tile.Get()); // it was torn down, or another stands there
    if (visibilityState == VisibilityState::Showing) {
        if (FreeWidth() != arrangedFor) Arrange();
        if (const Vec2 place{rectTransform().position.x, ShownHeight()}; place != rectTransform().position)
            rectTransform().SetPosition(place);
    }
    // At once, and again when the camera has come to rest: somebody else may have sent it off, too.
    const CameraController* const camera = CameraController::Instance();
    if (!camera || !tile || CameraController::IsHeld()) roomChecks = 0;
    if (roomChecks == 2 || (roomChecks == 1 && camera->IsStanding())) {
        --roomChecks;
        MakeRoom();
    }
}

/// Moves the map just so far that the tile and its ring lie within the window and clear of the bars; of bare ground only the
/// middle, or a click beside the card would pull the map away under the hand.
void InteractionBar::MakeRoom()
{
    const Camera& camera = *Camera::Main();
    const Vec2 window = Window::Size(),
               half = mode == Mode::Tile ? Vec2() : Vec2{MapRenderer::TILE_WIDTH_HALF, MapRenderer::TILE_HEIGHT_HALF};
    Rect needed = Rect::Between(camera.ToScreen(tile->Position() - half), camera.ToScreen(tile->Position() + half));
    if (IsShowingQuickActions()) {
        const float scale = 1 / UICanvasScalerHelper::GetInvertedUIScale();
        const Vec2 middle = camera.ToScreen(tile->VisualCenter());
        const Rect reach = quickActions->Reach();
        needed = needed.Joined(Rect::Between(middle + reach.LowerLeft() * scale, middle + reach.UpperRight() * scale));
    }
    const float head = mode == Mode::Tile || IsShowingQuickActions() ? 0 : MapRenderer::HEAD_ROOM / (2 * camera.size);
    IMapScreen& screen = Seam<IMapScreen>::Get();
    const auto wayWith = [&](float aside) {
        const float from = (needed.x + aside) / window.x, to = (needed.UpperRight().x + aside) / window.x;
        const float bottom = screen.CoveredBottomBetween(from, to), top = 1 - std::max(screen.CoveredTopBetween(from, to), head);
        return Vec2{aside, WayInto(needed.y, needed.UpperRight().y, bottom * window.y, top * window.y)};
    };
    const float inward = WayInto(needed.x, needed.UpperRight().x, 0, window.x);
    Vec2 way = wayWith(inward);
    for (float aside = 2; aside < way.Length(); aside += 2) // beside a bar may be nearer than above or below it
        for (const float x : {inward - aside, inward + aside})
            if (WayInto(needed.x + x, needed.UpperRight().x + x, 0, window.x) == 0 && wayWith(x).Length() < way.Length())
                way = wayWith(x);
    const float halfTile = camera.ToScreen({MapRenderer::TILE_WIDTH_HALF, 0}).x - camera.ToScreen({}).x;
    if (mode == Mode::Tile && !IsShowingQuickActions() && way.Length() > halfTile) {
        way = way.Unit() * halfTile; // nothing there can be pressed, so it may stay behind the card
        roomChecks = 0;
    }
    if (way.Length() >= 1) CameraController::Instance()->Nudge(camera.ToWorld(-way) - camera.ToWorld({}));
}
