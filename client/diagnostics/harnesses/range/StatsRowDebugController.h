#pragma once

#include "client/diagnostics/harnesses/DebugControllerSettings.h"
#include "client/ui/widgets/PlayerInfoIcon.h"
#include "logic/model/players/AvatarExtensions.h"

#include <array>

class StatsRowView;

/// Fills one statistic row of each layout with the same sample, below its object.
class StatsRowDebugController final : public Kind<StatsRowDebugController> {
public:
    Ref<DebugControllerSettings> debugController; // without one, whoever made it asks for new samples
    std::string name = "name", text = "44%", subLabel = "subLabel";
    FIELDS_OF(StatsRowDebugController, debugController | Optional(), name, text, subLabel)

    void UpdateLayout();
    void Randomize();
    /// Lets the first value count.
    void Animate();

    void OnStarted() override;

private:
    StatsRowView& Row(size_t place);

    std::array<Ref<StatsRowView>, 7> rows;
    int32_t score = 12345, position = 3, income = 2;
    bool highlight = false, hasRating = true, isCompleted = true;
    AvatarState avatar = AvatarExtensions::CreateRandomState(1, 7);
    PlayerInfoIcon::LayoutInfo icon{TribeData::Type::Zaraz, SkinType::Default, SpriteData::SpecialFaceIcon::tribe, {0, 1, 1}};
};
