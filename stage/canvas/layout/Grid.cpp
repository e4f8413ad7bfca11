/*
 * Finds the number of columns first and derives the rest from it. ColumnsIn turns a width into
 * columns and SizeOf turns columns and rows into lengths; Measure and Place both go through them,
 * so the room asked for fits the cells placed. Heights hang on the box's width, which must be set
 * before axis 1 is handled.
 */
#include "stage/canvas/layout/Grid.h"

#include <cmath>

void Grid::SetCell(Vec2 to)
{
    cell = to;
    Changed();
}

void Grid::SetColumns(int to)
{
    columns = to;
    Changed();
}

int Grid::ColumnsIn(float width, int count) const
{
    constexpr float ROUNDING = 0.01f;
    if (columns > 0) return columns;
    // A row of n cells has n - 1 gaps, so one gap is added before dividing: a width of 320 with
    // cells of 100 and gaps of 10 gives 330.01 / 110, thus 3. The result is at least 1, since
    // callers divide by it.
    const float step = cell.x + spacing.x;
    const float inner = width - padding.left - padding.right + spacing.x + ROUNDING;
    return step > 0 ? std::clamp(static_cast<int>(std::min(inner / step, 1e6f)), 1, std::max(count, 1)) : 1;
}

Vec2 Grid::SizeOf(int across, int down) const
{
    const auto length = [](int count, float one, float gap) {
        return count > 0 ? static_cast<float>(count) * (one + gap) - gap : 0;
    };
    return {length(across, cell.x, spacing.x), length(down, cell.y, spacing.y)};
}

DesiredSize Grid::Measure(int axis) const
{
    const int count = static_cast<int>(Members().size());
    if (axis == 0) {
        const float edges = padding.left + padding.right;
        // Without a fixed number it prefers a nearly square block, 3 columns for 5 children,
        // though its least width is a single column.
        const int wanted = columns > 0 ? columns : static_cast<int>(std::ceil(std::sqrt(static_cast<float>(count))));
        return {SizeOf(columns > 0 ? columns : std::min(count, 1), 1).x + edges, SizeOf(wanted, 1).x + edges, 0};
    }
    const Box* const own = object.Get<Box>();
    const int across = ColumnsIn(own ? own->Local().width : 0, count);
    const float height = SizeOf(1, (count + across - 1) / across).y + padding.top + padding.bottom;
    return {height, height, 0};
}

void Grid::Place(int axis)
{
    const Box* const own = object.Get<Box>();
    if (!own) return;
    const std::vector<Box*> members = Members();
    const int count = static_cast<int>(members.size()), across = ColumnsIn(own->Local().width, count);
    const int place = static_cast<int>(align);
    const float shares[] = {static_cast<float>(place % 3) / 2, static_cast<float>(place / 3) / 2};
    const Vec2 inner = own->Local().Size() - Vec2{padding.left + padding.right, padding.top + padding.bottom};
    // Rows are rounded up: 5 children in 3 columns take (5 + 2) / 3 = 2. Where the cells need more
    // than there is, spare is negative and the alignment decides on which side they stick out.
    const Vec2 spare = inner - SizeOf(std::min(count, across), (count + across - 1) / across);
    const float start = (axis ? padding.top : padding.left) + Along(spare, axis) * shares[axis];
    for (int i = 0; i < count; ++i) {
        const auto number = static_cast<float>(axis ? i / across : i % across);
        Layout::Put(*members[static_cast<size_t>(i)], axis, start + number * (Along(cell, axis) + Along(spacing, axis)),
                    Along(cell, axis));
    }
}
