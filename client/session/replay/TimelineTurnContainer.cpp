/*
 * Shows one turn of a replay on the strip and keeps its number and its heads in view while the
 * strip moves. SetData takes a turn from the layout, sizes the box and fills one segment for each
 * part of the turn; Place then shifts box, tab and heads to the range that is seen. Place reads
 * the turn through the pointer that SetData keeps, so it may only run between SetData and Clear.
 * Layout positions count from the first command, those of the segments from the start of their
 * turn.
 */
#include "client/session/replay/TimelineTurnContainer.h"

#include "client/assets/SpriteData.h"
#include "client/core/events/LocalizationEvents.h"
#include "client/ui/kit/ColorConstants.h"
#include "client/ui/kit/ColorUtil.h"
#include "client/ui/text/Localization.h"
#include "client/ui/widgets/Pictures.h"
#include "logic/model/GameState.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/text/Label.h"
#include "stage/core/Template.h"

// ---- A segment

void TimelineTurnSegment::OnCreated()
{
    iconSpriteHandle.SetCompletion([this](SpriteHandle& handle) { SetIcon(handle.sprite); });
}

void TimelineTurnSegment::SetIcon(const Sprite* sprite) { Pictures::ShowFace(*icon, sprite, iconSizeMultiplier); }
void TimelineTurnSegment::SetColor(Color color) { background->SetTint(color.WithAlpha(0.8f)); }
void TimelineTurnSegment::SetWidth(float width) { rectTransform().SetLength(0, std::max(width, TimelineLayout::MINIMUM_WIDTH)); }

void TimelineTurnSegment::SetType(Type type)
{
    // The value of the type is the index, so this order has to match that of the enum.
    background->SetSprite(std::array{leftBackground, centerBackground, rightBackground, fullBackground}[size_t(type)]);
}

void TimelineTurnSegment::KeepInView(float from, float to)
{
    // A margin of at most half the width keeps the bounds of the clamp in order: a segment 30 wide
    // has 15 for both, and its head stays in the middle. In one 60 wide, seen from 40 on, the
    // middle of the rest is 50, which the margin of 22 pulls back to 38.
    constexpr float HALF_HEAD = 22;
    const float width = GetWidth(), margin = std::min(HALF_HEAD, width / 2);
    const float middle = (std::max(from, 0.0f) + std::min(to, width)) / 2;
    icon->object.Parent()->Get<Box>()->SetPosition({std::clamp(middle, margin, width - margin), 0});
}

// ---- A turn

void TimelineTurnContainer::OnCreated()
{
    Kind::OnCreated();
    LocalizationEvents::OnLocalizationUpdated.Add(*this, &TimelineTurnContainer::ShowNumber);
}

void TimelineTurnContainer::SetData(const TimelineTurnData& turn, const GameState& state)
{
    using Type = TimelineTurnSegment::Type;
    data = &turn;
    object.SetActive(true);
    rectTransform().SetLength(0, turn.End() - turn.Start());
    // Needs the pointer and the width set above, as it reads the number from one and measures the
    // words against the other.
    ShowNumber();
    // Segments are made when a turn needs more than any before it, and are kept: after a turn of
    // three, a turn of one switches two off.
    const size_t count = turn.segments.size();
    while (segments.size() < count) segments.emplace_back(timelineTurnSegmentPrefab->Make(object).Get<TimelineTurnSegment>());
    for (size_t i = 0; i < segments.size(); ++i) {
        TimelineTurnSegment& segment = *segments[i];
        segment.object.SetActive(i < count);
        if (i >= count) continue;
        const PlayerState* const player = state.TryGetPlayer(turn.segments[i].playerId);
        segment.rectTransform().SetPosition({turn.segments[i].position - turn.Start(), 0});
        segment.SetWidth(turn.segments[i].Width());
        // The single segment is tested first, since it would also pass as the left one.
        segment.SetType(count == 1 ? Type::Both : i == 0 ? Type::Left : i + 1 == count ? Type::Right : Type::Center);
        segment.SetColor(player ? ClientPlayerExtensions::GetPlayerColor(*player) : ColorConstants::gray);
        segment.LoadIcon(player ? SpriteData::GetHeadSpriteAddresses(*player)
                                : std::vector{SpriteData::GetHeadSpriteAddress(SpriteData::SpecialFaceIcon::neutral)});
    }
}

/// A turn that is too short for the words has only its number.
void TimelineTurnContainer::ShowNumber()
{
    // The language can change while no turn is shown.
    if (!data) return;
    constexpr float PADDING = 20;
    turnLabel->SetText(Localization::Get("replay.turnlabel", data->turn));
    // The label can only be measured once it has its text, so the long form is set first and
    // replaced if it does not fit.
    if (turnLabel->WantedSize().x + PADDING > GetWidth()) turnLabel->SetText(std::to_string(data->turn));
    tab->SetLength(0, std::min(std::ceil(turnLabel->WantedSize().x) + PADDING, GetWidth()));
}

void TimelineTurnContainer::Clear()
{
    data = nullptr;
    object.SetActive(false);
}

void TimelineTurnContainer::Place(float from, float to)
{
    constexpr float TAB_MARGIN = 8;
    rectTransform().SetPosition({data->Start() - from, 0});
    // The number waits at the edge of the strip until the next one pushes it out.
    const float room = std::max(GetWidth() - tab->size.x, 0.0f);
    // With a turn from 100 to 300, a tab of 50 and the view from 150, the tab sits at 58; from 280
    // it would be 188, but stops at 150, the end of its turn.
    tab->SetPosition({std::clamp(from + TAB_MARGIN - data->Start(), 0.0f, room), tab->position.y});
    // It fades before the edge would cut it.
    const float left = data->Start() + tab->position.x, clear = std::min(left - from, to - left - tab->size.x);
    // The smaller distance to either edge decides: 4 units give half the alpha, none or less hides
    // the tab.
    tab->object.SetActive(clear > 0);
    tab->object.Get<Group>()->SetAlpha(std::clamp(clear / TAB_MARGIN, 0.0f, 1.0f));
    // Runs over the turn's segments, not the container's, which may have more that are switched
    // off.
    for (size_t i = 0; i < data->segments.size(); ++i)
        segments[i]->KeepInView(from - data->segments[i].position, to - data->segments[i].position);
}
