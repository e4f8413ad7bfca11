/*
 * Computes one axis per call for emblem, description, panel and list, either side by side or
 * stacked, and centres the whole. The choice and both widths are worked out before the axis is
 * looked at, so the two passes agree.
 */
#include "client/menus/result/ResultLayout.h"

#include <algorithm>

void ResultLayout::Place(int axis)
{
    constexpr float MARGIN = 16, NARROW_MARGIN = 8, PANEL_WIDTH = 496, PANEL_PADDING = 14, GAP = 64;
    constexpr float UPRIGHT_SCALE = 0.58f, LINE_WIDTH = 400;
    const Vec2 area = object.Get<Box>()->Local().Size();
    // At 1000 by 900 the limit is 1080, so the parts are stacked; at 1600 by 900 they stand side
    // by side.
    const bool isStacked = area.x < area.y * 1.2f;
    const float panelWidth = std::min(PANEL_WIDTH, isStacked ? area.x - 2 * NARROW_MARGIN : area.x * 0.56f);
    const float feastWidth = isStacked ? panelWidth : std::min(emblem->size.x + GAP, area.x - panelWidth - 2 * MARGIN);

    if (axis == 0) {
        const float left = (area.x - (isStacked ? panelWidth : feastWidth + panelWidth)) / 2;
        const float panelLeft = isStacked ? left : left + feastWidth;
        const float middle = left + (feastWidth - (isStacked ? 0 : MARGIN)) / 2;
        const float lineWidth = std::min(LINE_WIDTH, feastWidth - 2 * MARGIN);
        Layout::Put(*emblem, 0, middle - emblem->size.x / 2, emblem->size.x);
        Layout::Put(*description, 0, middle - lineWidth / 2, lineWidth);
        Layout::Put(*panel, 0, panelLeft, panelWidth);
        return Layout::Put(*list, 0, panelLeft + PANEL_PADDING, panelWidth - 2 * PANEL_PADDING);
    }

    const float lineHeight = Layout::DesiredSizeOf(description->object, 1).preferred;
    const float emblemRoom = isStacked ? area.y * 0.34f : area.y - lineHeight - 3 * MARGIN;
    const float scale =
        std::min({isStacked ? UPRIGHT_SCALE : 1, emblemRoom / emblem->size.y, (feastWidth - NARROW_MARGIN) / emblem->size.x});
    const float emblemHeight = emblem->size.y * scale, feastHeight = emblemHeight + NARROW_MARGIN + lineHeight;
    const float above = isStacked ? feastHeight + NARROW_MARGIN : 0;
    const float wanted = Layout::DesiredSizeOf(list->object, 1).preferred + 2 * PANEL_PADDING;
    // The list's length is the upper bound and the bare padding the lower one, so a tiny window
    // cannot give a negative height.
    const float panelHeight = std::clamp(area.y - above - 2 * MARGIN, 2 * PANEL_PADDING, wanted);
    // Centres feast and panel together: in a height of 900 with 300 above and a panel of 400, the
    // panel starts at 400 and the feast at 100.
    const float panelTop = (area.y + above - panelHeight) / 2;
    const float feastTop = isStacked ? panelTop - above : (area.y - feastHeight) / 2;

    emblem->object.SetScale(scale);
    // Scaling leaves the box its full size and shrinks it around the middle. An emblem of 400 at
    // half scale is therefore put 100 higher, so that its visible top meets feastTop.
    Layout::Put(*emblem, 1, feastTop + (emblemHeight - emblem->size.y) / 2, emblem->size.y);
    Layout::Put(*description, 1, feastTop + emblemHeight + NARROW_MARGIN, lineHeight);
    Layout::Put(*panel, 1, panelTop, panelHeight);
    Layout::Put(*list, 1, panelTop + PANEL_PADDING, panelHeight - 2 * PANEL_PADDING);
}
