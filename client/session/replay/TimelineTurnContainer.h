#pragma once

#include "client/assets/SpriteHandle.h"
#include "client/session/replay/TimelineLayout.h"
#include "stage/canvas/Image.h"

class Label;
class Template;
struct GameState;

/// One player's part of a turn on the strip: a slip in that player's colour, with the head on it.
class TimelineTurnSegment final : public Kind<TimelineTurnSegment> {
public:
    /// Which of its ends are round.
    enum class Type { Left, Center, Right, Both };

    Ref<Image> icon, background;
    SpriteRef leftBackground, centerBackground, rightBackground, fullBackground;
    float iconSizeMultiplier = 2;
    FIELDS_OF(TimelineTurnSegment, icon, background, leftBackground, centerBackground, rightBackground, fullBackground,
              iconSizeMultiplier)

    void LoadIcon(std::vector<SpriteAddress> addresses) { iconSpriteHandle.Request(std::move(addresses)); }
    void SetIcon(const Sprite* sprite);
    void SetColor(Color color);
    Color GetColor() const { return background->tint; }
    void SetWidth(float width);
    float GetWidth() const { return object.IsActive() ? rectTransform().size.x : 0; }
    void SetType(Type type);
    /// The head goes to the middle of what is seen of it; the places count from its left edge.
    void KeepInView(float from, float to);

    Box& rectTransform() const { return *object.Get<Box>(); }
    void OnCreated() override;

private:
    SpriteHandle iconSpriteHandle;
};

/// One turn on the strip: its segments under a tab with its number. It shows another turn when this one has left the view.
class TimelineTurnContainer final : public Kind<TimelineTurnContainer> {
public:
    using TimelineTurnData = TimelineLayout::TimelineTurnData;

    const Template* timelineTurnSegmentPrefab = nullptr;
    Ref<Box> tab;
    Ref<Label> turnLabel;
    FIELDS_OF(TimelineTurnContainer, timelineTurnSegmentPrefab, tab, turnLabel)

    /// The turn has to stay where it is until the container is cleared.
    void SetData(const TimelineTurnData& turn, const GameState& state);
    void Clear();
    const TimelineTurnData* GetData() const { return data; }
    int32_t GetTurn() const { return data ? data->turn : -1; }
    float GetWidth() const { return rectTransform().size.x; }
    TimelineTurnSegment* GetSegment(size_t index) const { return index < segments.size() ? segments[index].Get() : nullptr; }
    /// The strip is seen between these two positions.
    void Place(float from, float to);

    Box& rectTransform() const { return *object.Get<Box>(); }
    void OnCreated() override;

private:
    void ShowNumber();

    const TimelineTurnData* data = nullptr;
    std::vector<Ref<TimelineTurnSegment>> segments; // those that the turn does not need are switched off
};
