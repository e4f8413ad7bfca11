/*
 * Feeds invented weekly data to a WeeklyChallengeViewController. OnCreated must build the
 * controller on the view before the first Show, since the optional is empty until then. Show reads
 * the data anew each time and takes last week's high scores only for LastWeek.
 */
#include "client/diagnostics/harnesses/weekly/FakeWeekTester.h"

#include "client/diagnostics/harnesses/PanelButton.h"
#include "client/diagnostics/harnesses/weekly/WeeklyChallengeDebugDataProvider.h"
#include "stage/core/Template.h"

void FakeWeekTester::OnCreated()
{
    controller.emplace(*view);
    PanelButton::Add(object, "Fake week", [this] { Show(WcScreen::CurrentWeek); });
    PanelButton::Add(object, "Fake last week", [this] { Show(WcScreen::LastWeek); });
    Show(WcScreen::CurrentWeek);
}

void FakeWeekTester::Show(WcScreen screen)
{
    const auto data = ReadData<WeeklyChallengeDebugDataProvider>("WeeklyChallengeDebugData");
    controller->OnLocalizationUpdated();
    controller->SetShowing(true);
    controller->SetData(screen, WcDataFilter::NoFilter,
                        screen == WcScreen::LastWeek ? data.HighscroreDataLastWeek() : data.WeekData(), data.GetFakeLeagues(),
                        false);
}
