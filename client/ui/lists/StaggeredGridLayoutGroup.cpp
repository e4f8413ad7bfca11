/*
 * Breaks the children into lines greedily, in their order, and centres each line. Lines are
 * computed afresh by both Measure and Place and depend on the present width of the box, so the
 * width has to be settled before the height is asked for.
 */
#include "client/ui/lists/StaggeredGridLayoutGroup.h"

float StaggeredGridLayoutGroup::RowWidth() const
{
    const float own = object.Get<Box>()->Local().width;
    return maxRowWidth > 0 ? std::min(maxRowWidth, own) : own;
}

float StaggeredGridLayoutGroup::WidthOf(const Box& member) const
{
    const float wanted = Layout::DesiredSizeOf(member.object, 0).preferred;
    // A child without a wish keeps its present width. The cap keeps even a lone wide child within
    // its line.
    return std::min(wanted > 0 ? wanted : member.Local().width, RowWidth());
}

std::vector<StaggeredGridLayoutGroup::Line> StaggeredGridLayoutGroup::Lines() const
{
    std::vector<Line> lines;
    for (Box* const member : Members()) {
        const float width = WidthOf(*member);
        // In a row of 200 with gaps of 8, widths 90 and 90 make 188; a third of 60 would make 256
        // and opens a new line.
        if (lines.empty() || lines.back().width + spacingX + width > RowWidth())
            lines.emplace_back();
        else
            lines.back().width += spacingX;
        lines.back().members.push_back(member);
        lines.back().width += width;
    }
    return lines;
}

DesiredSize StaggeredGridLayoutGroup::Measure(int axis) const
{
    if (axis == 0) return {0, maxRowWidth, 1};
    // The last line has no gap below: three lines of 44 make 3 * 52 - 8 = 148. Without children
    // the sum is -8, hence the floor of 0.
    const float height = std::max(static_cast<float>(Lines().size()) * (rowHeight + spacingY) - spacingY, 0.0f);
    return {height, height, 0};
}

void StaggeredGridLayoutGroup::Place(int axis)
{
    float top = 0;
    for (const Line& line : Lines()) {
        float left = (object.Get<Box>()->Local().width - line.width) / 2;
        for (Box* const member : line.members) {
            const float width = WidthOf(*member);
            axis ? Layout::Put(*member, 1, top, rowHeight) : Layout::Put(*member, 0, left, width);
            left += width + spacingX;
        }
        top += rowHeight + spacingY;
    }
}
