#pragma once

#include "base/Format.h"
#include "client/ui/screens/UIBasicComponent.h"
#include "client/ui/text/TextLocalizer.h"

/// A name, dots, and a value: the template hud/actionbar/StatsRow, which lies in a kit/rows/Block. The dots fill what is left.
class UnitStatsRow final : public Kind<UnitStatsRow, UIBasicComponent> {
public:
    Ref<TextLocalizer> statsNameLabel, statsValueLabel;
    FIELDS_OF(UnitStatsRow, statsNameLabel, statsValueLabel)

    /// The name is a key, the value a finished text.
    void SetData(std::string statsName, std::string value)
    {
        statsNameLabel->SetKey(std::move(statsName));
        statsValueLabel->SetText(std::move(value));
    }
    void SetData(std::string statsName, float value) { SetData(std::move(statsName), Format("{0}", value)); }
};
