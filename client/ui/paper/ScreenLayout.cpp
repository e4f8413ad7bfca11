/*
 * Arranges a screen's title, panel and list, one axis at a time. The pass for axis 0 sizes the
 * title and sets the widths from one column width; the pass for axis 1 stacks head, list and foot
 * downwards and lets the panel end below them. Without a panel or a list, only the title is laid
 * out.
 */
#include "client/ui/paper/ScreenLayout.h"

#include "client/ui/lists/ScrollingColumn.h"
#include "stage/canvas/text/Label.h"

namespace {

constexpr float MARGIN = 16, NARROW_MARGIN = 8, PANEL_PADDING = 28;
constexpr float PANEL_TOP = 44, UNDER_TITLE = 38, UNDER_ACTION = 44;
constexpr float BESIDE_TITLE = 108; // the back button and a tail
constexpr float TITLE_MARGIN = 28, TITLE_SIZE = 34, HEADING_SIZE = 26, LEAST_TITLE_SIZE = 14;
constexpr float TRAY_REACH = 102; // with its discs

bool IsShown(const Ref<Box>& box) { return box && box->object.IsActive(); }

} // namespace

void ScreenLayout::Place(int axis)
{
    const Vec2 area = object.Get<Box>()->Local().Size();
    if (axis == 0) PlaceTitle(area);
    if (panel && list) axis ? PlaceDown(area.y) : PlaceAcross(area.x);
}

void ScreenLayout::PlaceTitle(Vec2 area)
{
    // The space is kept free on both sides, though the back button needs only one. An area 800
    // wide leaves 584.
    const float room = area.x - 2 * BESIDE_TITLE;
    // Set before the label is measured, since its wanted width depends on the font size.
    titleLabel->SetFontSizeRange(LEAST_TITLE_SIZE, area.x < area.y ? HEADING_SIZE : TITLE_SIZE);
    title->SetLength(0, std::min(titleLabel->WantedSize().x + 2 * TITLE_MARGIN, std::min(room, columnWidth - 2 * TITLE_MARGIN)));
}

void ScreenLayout::PlaceAcross(float width)
{
    // A column of 600 wants a panel of 656; in a window 400 wide the panel gets 384 and the column
    // 328.
    const float outer = std::min(columnWidth + 2 * PANEL_PADDING, width - 2 * NARROW_MARGIN), column = outer - 2 * PANEL_PADDING;
    panel->SetLength(0, outer);
    list->SetLength(0, column + 2 * ScrollingColumn::AIR);
    if (head) head->SetLength(0, column);
    if (notice) notice->SetLength(0, column);
    if (action) action->SetLength(0, std::min(Layout::DesiredSizeOf(action->object, 0).preferred, column));
}

void ScreenLayout::PlaceDown(float height)
{
    const auto wanted = [](const Ref<Box>& box) { return IsShown(box) ? Layout::DesiredSizeOf(box->object, 1).preferred : 0; };
    const float headHeight = wanted(head), top = PANEL_TOP + UNDER_TITLE + (headHeight > 0 ? headHeight + NARROW_MARGIN : 0);
    // From the end of the list to that of the panel, and from there to that of the window.
    const float below = IsShown(action) || IsShown(tray) ? UNDER_ACTION : MARGIN;
    // With the tray, foot and below add up to TRAY_REACH. With the action alone, an 80 high button
    // gives a foot of 44, so it starts where the list ends and its middle lies 4 above the panel's
    // edge.
    const float foot = IsShown(tray) ? TRAY_REACH - below : IsShown(action) ? action->size.y / 2 + 4 : MARGIN;
    // A height of 800 without head, action or tray leaves 800 - 82 - 16 - 16 = 686. Very low
    // windows give 0, not a negative length.
    const float room = std::max(height - top - foot - below, 0.0f);
    const bool fills = fillsHeight || IsShown(tray);
    const float length = fills ? room : std::min(std::max(wanted(list), wanted(notice)), room);

    if (head) Layout::Put(*head, 1, PANEL_TOP + UNDER_TITLE + NARROW_MARGIN, headHeight);
    Layout::Put(*list, 1, top, length);
    if (notice) Layout::Put(*notice, 1, top, length);
    Layout::Put(*panel, 1, PANEL_TOP, top + length + foot - PANEL_TOP);
    if (action) Layout::Put(*action, 1, top + length + foot - action->size.y / 2 - 4, action->size.y);
}
