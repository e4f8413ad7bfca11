#pragma once

#include "client/competitive/weekly/WeeklyChallengeViewController.h"
#include "stage/core/Kind.h"

/// Shows the weeks of WeeklyChallengeDebugDataProvider as the popup would.
class FakeWeekTester final : public Kind<FakeWeekTester> {
public:
    Ref<WeeklyChallengeMainView> view;
    FIELDS_OF(FakeWeekTester, view)

    void OnCreated() override;

private:
    void Show(WcScreen screen);

    std::optional<WeeklyChallengeViewController> controller;
};
