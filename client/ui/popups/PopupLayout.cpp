/*
 * Sizes a popup to its parts within the window and shares the height between picture, list and
 * buttons. PlaceAcross settles the column's width first, because the heights that PlaceDown asks
 * for depend on it. Changes of the screen or the safe area ask for a new layout while the
 * component is enabled. A second, small arranger fits a header beside its sign.
 */
#include "client/ui/popups/PopupLayout.h"

#include "client/core/events/SystemEvents.h"
#include "client/ui/lists/ScrollingColumn.h"
#include "client/ui/overlays/ScreenManager.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UICanvasScalerHelper.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/canvas/text/Label.h"

namespace {

constexpr float POPUP_PADDING = 28, POPUP_MARGIN = 8;
constexpr float LIST_PADDING = 12; // of the list's own, above and below
constexpr float BUTTON_GAP = 16, SMALLEST_PICTURE = 96;
constexpr float LEGIBLE_PRICE = 0.62f; // of its full size

} // namespace

float PopupLayout::HeightLimit()
{
    constexpr float FREE_PIXELS = 20;
    // The safe area comes in pixels and is turned into units, whereas the manager's height is
    // compared as it is. At 0.5 units per pixel, 1000 pixels give 500 - 10 = 490.
    const float units = UICanvasScalerHelper::GetInvertedUIScale(), safe = ScreenManager::GetSafeArea().height * units;
    return (PopupManager::instance ? std::min(safe, PopupManager::GetHeight()) : safe) - FREE_PIXELS * units;
}

bool PopupLayout::FillsWindow() const
{
    const PopupBase* const popup = object.Get<PopupBase>();
    return popup && popup->fullscreenVariant;
}

float PopupLayout::WidthWith(float more) const
{
    if (FillsWindow()) return object.Get<Box>()->Local().width;
    const float window = ScreenManager::GetSafeArea().width * UICanvasScalerHelper::GetInvertedUIScale();
    // The margin counts on both sides: 402 + 20 in a window of 400 units becomes 384.
    return std::min(width + more, window - 2 * POPUP_MARGIN);
}

void PopupLayout::Place(int axis) { axis ? PlaceDown() : PlaceAcross(); }

/// The column is as wide with the scrollbar as without, so that no text has to be broken anew for it.
void PopupLayout::PlaceAcross()
{
    const float column = WidthWith(0) - 2 * POPUP_PADDING;
    list->SetLength(0, column + 2 * ScrollingColumn::AIR);
    buttons->SetLength(0, column);
    for (const Ref<Label>& text : texts) text->SetAlign(centresTexts || picture->object.IsActive() ? Align::Center : Align::Left);
}

void PopupLayout::PlaceDown()
{
    Box& own = *object.Get<Box>();
    const float limit = FillsWindow() ? own.Local().height : HeightLimit(), edge = POPUP_PADDING - LIST_PADDING;
    const float content = Layout::DesiredSizeOf(list->object, 1).preferred;
    const float row = buttons->object.IsActive() ? Layout::DesiredSizeOf(buttons->object, 1).preferred : 0;
    // The list brings 12 of its own padding, so the gaps are reduced by that. A row of 48 makes a
    // foot of 4 + 48 + 28 = 80; without buttons it is 16.
    const float foot = row > 0 ? BUTTON_GAP - LIST_PADDING + row + POPUP_PADDING : edge;

    const bool hasPicture = picture->object.IsActive();
    const float full = picture->size.y;
    // The picture takes what the rest leaves. With limit 600, content 400, foot 80 and full height
    // 200 it shrinks to 120. With content 500 it stops at 96, and the list scrolls in the
    // remaining 424.
    const float head = hasPicture ? std::clamp(limit - content - foot, std::min(SMALLEST_PICTURE, full), full) : edge;
    // A shrunken picture fills the limit exactly, so the tolerance keeps rounding from calling up
    // a scrollbar.
    const bool scrolls = head + content + foot > limit + 0.01f;
    const float height = scrolls || FillsWindow() ? limit : std::max(head + content + foot, std::min(minHeight, limit));

    own.SetLength(0, WidthWith(scrolls && list->object.Get<Scroller>()->verticalBar ? SCROLLBAR_WIDTH : 0));
    own.SetLength(1, height);
    if (hasPicture) picture->object.SetScale(head / full);
    // Makes up for the picture's scale: at 96 of 200 the price grows by 1.29 and ends at 0.62 of
    // its full size.
    if (price) price->SetScale(std::max(1.0f, LEGIBLE_PRICE * full / head));
    panel->SetEdges({}, {0, hasPicture ? -head / 2 : 0});
    Layout::Put(*list, 1, head, std::max(height - head - foot, 0.0f));
    Layout::Put(*buttons, 1, height - POPUP_PADDING - row, row);
}

void PopupLayout::OnEnabled()
{
    Arranger::OnEnabled();
    heard.push_back(SystemEvents::OnScreenSizeChanged.Add(*this, [this](Vec2) { Changed(); }));
    heard.push_back(SystemEvents::OnSafeAreaChanged.Add(*this, [this](Rect) { Changed(); }));
}

void PopupLayout::OnDisabled()
{
    // Without this, each enabling would add another pair of subscriptions.
    heard.clear();
    Arranger::OnDisabled();
}

void PopupHeaderContainer::DoLayout()
{
    // An inactive sign takes neither width nor spacing. In 346, a sign of 40 with spacing 8 leaves
    // 298, less the header's own offset.
    const float taken = masterComponent->object.IsActive() ? masterComponent->size.x + spacing : 0;
    slaveComponent->SetSize({object.Get<Box>()->Local().width - taken - slaveComponent->position.x, slaveComponent->size.y});
}
