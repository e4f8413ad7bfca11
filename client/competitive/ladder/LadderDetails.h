#pragma once

#include "client/competitive/ladder/LadderManager.h"
#include "client/ui/lists/Rows.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/text/Label.h"

class Template;

/// How long a season still lasts, or when it begins, over a bar that fills as it passes.
class LadderDetailsTimeline final : public Kind<LadderDetailsTimeline> {
public:
    static constexpr float UPDATE_INTERVAL = 1;

    Ref<Label> label;
    Ref<Image> slider;
    FIELDS_OF(LadderDetailsTimeline, label, slider)

    void SetData(DateTime start, DateTime end);
    /// From 0 to 1; a season without length is over.
    static float Progress(DateTime start, DateTime end, DateTime now);

    void Update() override;

private:
    void Updatetimer();

    DateTime startDate, endDate;
    float updateDelta = 0;
};

/// A place of the ladder. It lies on the row of all rankings, and lets keys and pad step through them.
class LadderPlacementRow final : public Kind<LadderPlacementRow>, public IListCellNavigation {
public:
    void SetData(const LadderPlacementViewModel& placement);

    Control* GetMainSelectable() override;
    Control* GetAccessorySelectable() override { return GetMainSelectable(); }
};

/// One season: what it is, how long it lasts, the button that joins it or looks for a match, and who leads.
class LadderDetails final : public Kind<LadderDetails, UIBasicComponent> {
public:
    static constexpr size_t LADDER_PLACEMENTS_COUNT = 5;

    Ref<Label> ladderName, ladderDescription;
    Ref<LadderDetailsTimeline> timeline;
    Ref<UITextButton> playButton;
    Ref<Object> placementHeader, placementsHolder;
    const Template* placementRowTemplate = nullptr;
    FIELDS_OF(LadderDetails, ladderName, ladderDescription, timeline, playButton, placementHeader, placementsHolder,
              placementRowTemplate)

    /// The season has to have its details.
    void SetData(const LadderManager::CachedLadderData& season, bool isUpcoming);
    /// Of the first five those who have a place, and then the player, unless among them.
    static LadderManager::Placements ShownOf(const LadderManager::CachedLadderData& season);

    void OnCreated() override;

private:
    Task<> OnJoinLadder();
    Task<> OnPlayLadder();

    Guid ladderId;
    bool hasJoined = false;
    Task<> asking; // one request at a time
};
