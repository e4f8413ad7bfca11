/*
 * Declares a component whose popup trials are separate methods without arguments or results, so
 * that each can be set off by itself.
 */
#pragma once

#include "stage/core/Kind.h"

/// Shows one popup of each kind.
class PopupTester final : public Kind<PopupTester> {
public:
    void OnTestBasicPopup();
    void OnTestIconPopup();
    void OnTestTechPopup();
    void OnTestUnitPopup();
    void OnTestSelectTribePopup();
    void OnTestRewardPopup();
    void OnTestBasicPopupShowing();
    void OnTestIconPopupShowing();
    void OnTestTwoPopups();

    void OnCreated() override;
};
