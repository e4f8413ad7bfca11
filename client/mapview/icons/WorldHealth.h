#pragma once

#include "client/mapview/icons/UIWorldIconBase.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/text/Label.h"

/// What somebody has lost or got back, on a scrap that springs up over the tile, rises and fades. It is as large as the map is.
class WorldHealth : public Kind<WorldHealth, UIWorldIconBase> {
public:
    Ref<Object> scrap;
    Ref<Label> label;
    Ref<Group> canvasGroup;
    float scaleDuration = 0.5f, intervalDuration = 0, translationDuration = 0.4f; // one after the other
    FIELDS_OF(WorldHealth, scrap, label, canvasGroup | Optional(), scaleDuration, intervalDuration, translationDuration)

    void SetHealthValue(int32_t points);

    void Update() override;

protected:
    void InternalShow() override;
    void ResetItem() override;

private:
    void ShowAnimComplete() { ReturnToPool(); }
};
