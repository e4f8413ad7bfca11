#pragma once

#include "client/core/events/SettingsEvents.h"
#include "client/ui/lists/ListNotice.h"
#include "client/ui/screens/UIScreenBase.h"

#include <vector>

class StatsRowView;
class Template;

/// The player's own records, tribe by tribe and the best first, and below them what he has agreed to.
class ThroneRoomScreen final : public Kind<ThroneRoomScreen, UIScreenBase> {
public:
    Ref<Object> playerInfoList, scoreList, ratingsList;
    std::vector<Ref<Object>> scoreRelatedObjects, ratingRelatedObjects; // seen while their list has rows
    Ref<ListNotice> emptyNotice;
    Ref<Object> serverConsentNotice, gdprNotice;
    Ref<UIButtonBase> resetButton; // in a row of its own
    const Template* statsRowPrefab = nullptr;
    FIELDS_OF_DERIVED(ThroneRoomScreen, UIScreenBase, playerInfoList, scoreList, ratingsList, scoreRelatedObjects,
                      ratingRelatedObjects, emptyNotice, serverConsentNotice, gdprNotice, resetButton, statsRowPrefab)

    void Show(bool instant) override;

protected:
    void SubscribeButtonsEvents() override;
    void UnsubscribeButtonsEvents() override;

private:
    void Refresh();
    void FillPlayerInfo();
    /// False when there are none.
    bool FillRecords();
    StatsRowView& AddRow(Object& list) const;

    void OnSettingsUpdated(SettingsType type);
    void AskToReset();
    Task<> Reset();
};
