/*
 * Lays cards out in columns of equal width, each card going into the column that is shortest so
 * far. Heights depend on the width, so Place must run for axis 0 before axis 1 is measured or
 * placed. Measure and Place both go through Distribute and so agree on the slots.
 */
#include "client/menus/news/NewsScreenLayoutContainer.h"

#include <algorithm>

int NewsScreenLayoutContainer::CountColumns() const
{
    // The last column needs no gap after it, so one spacing is added to the width: with 1000 wide,
    // 20 spacing and 320 minimum, 1020 / 340 gives 3.
    const int fitting = std::max(1, static_cast<int>((object.Get<Box>()->Local().width + spacing) / (minCardWidth + spacing)));
    return maxNumberOfColumns < 1 ? fitting : std::min(fitting, maxNumberOfColumns);
}

float NewsScreenLayoutContainer::CardWidth() const
{
    return (object.Get<Box>()->Local().width + spacing) / static_cast<float>(CountColumns()) - spacing;
}

std::vector<NewsScreenLayoutContainer::Slot> NewsScreenLayoutContainer::Distribute() const
{
    std::vector<float> ends(static_cast<size_t>(CountColumns()));
    std::vector<Slot> slots;
    for (Box* const card : Members()) {
        // Among equal columns the leftmost is taken. With two columns, spacing 20 and heights 100,
        // 50 and 80, the third card goes to column 1 at 70.
        const auto shortest = std::ranges::min_element(ends);
        const float height = Layout::DesiredSizeOf(card->object, 1).preferred;
        slots.push_back({card, static_cast<int>(shortest - ends.begin()), *shortest, height});
        *shortest += height + spacing;
    }
    return slots;
}

DesiredSize NewsScreenLayoutContainer::Measure(int axis) const
{
    float height = 0;
    // Takes the lower edge of the cards, as the ends in Distribute include a spacing after the
    // last one.
    if (axis == 1)
        for (const Slot& slot : Distribute()) height = std::max(height, slot.top + slot.height);
    return {height, height, 0};
}

/// Which column a card gets depends on heights, so across they get only their width at first.
void NewsScreenLayoutContainer::Place(int axis)
{
    const float width = CardWidth();
    if (axis == 0)
        for (Box* const card : Members()) card->SetLength(0, width);
    else
        for (const Slot& slot : Distribute()) {
            Layout::Put(*slot.card, 0, (width + spacing) * static_cast<float>(slot.column), width);
            Layout::Put(*slot.card, 1, slot.top, slot.height);
        }
}
