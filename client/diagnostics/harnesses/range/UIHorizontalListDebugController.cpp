/*
 * Fills a horizontal list with its fields at creation, and with random words whenever the debug
 * controller signals an update. Randomize only changes the fields; Show carries them into the
 * view.
 */
#include "client/diagnostics/harnesses/range/UIHorizontalListDebugController.h"

#include "stage/system/Chance.h"

static constexpr const char* RANDOM_WORDS[] = {
    "A",      "Ice",     "Market day", "Lighthouse keeper", "灯台", "바람",
    "Рыбаки", "Θάλασσα", "12,345",     "Über-Größe",        "…",    "The longest road that was ever built on this island"};

void UIHorizontalListDebugController::OnCreated()
{
    debugController->OnUpdateTriggered.Add(*this, &UIHorizontalListDebugController::Randomize);
    Show();
}

void UIHorizontalListDebugController::Randomize()
{
    values.clear();
    // Gives one to nine words, never none, so the roll for selectedIndex below always has an item
    // to choose.
    for (int count = 1 + Chance::Below(9); count > 0; --count)
        values.emplace_back(RANDOM_WORDS[Chance::Below(static_cast<int>(std::size(RANDOM_WORDS)))]);
    selectedIndex = Chance::Below(static_cast<int>(values.size()));
    for (bool* const isEnabled : {&item1Enabled, &item2Enabled, &item3Enabled}) *isEnabled = Chance::Below(10) < 3;
    Show();
}

void UIHorizontalListDebugController::Show()
{
    view->SetData(values, {}, selectedIndex, false);
    const bool areEnabled[] = {item1Enabled, item2Enabled, item3Enabled};
    // Stops at the shorter of the two: with two words, item3Enabled is not used.
    for (size_t i = 0; i < std::min(values.size(), std::size(areEnabled)); ++i)
        view->SetItemEnabled(static_cast<int>(i), areEnabled[i]);
    view->SelectItem(selectedIndex, true);
}
