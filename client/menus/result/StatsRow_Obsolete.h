#pragma once

#include "client/ui/widgets/PlayerInfoIcon.h"
#include "stage/core/Kind.h"

#include <string>

class StatsRowView;
struct AvatarState;
struct Sprite;

/// A row of the result: it is filled first, and counts up to its value when its turn has come. It is added to a StatsRowView,
/// which draws it. All texts are finished ones.
class StatsRow_Obsolete final : public Kind<StatsRow_Obsolete> {
public:
    std::string ValueFormat; // like "{0}%", or empty

    void SetData(std::string_view statsNameKey, std::string statsValue, std::string description);
    /// An empty key changes nothing.
    void SetStatsNameKey(std::string_view key);
    void SetStatsName(std::string name);
    void SetStatsValue(std::string value);
    void SetDescription(std::string description);
    void SetSmallStatsValue(std::string text, Color color);
    /// Of name, value, description and income.
    void SetTextColor(Color color);
    /// An empty text changes nothing.
    void SetEmbassyIncomeText(std::string text);
    void SetEmbassyIncomeContainerVisible(bool visible);
    void SetBgColor(Color color);
    /// Without it the row lies on the bare panel.
    void SetBgVisible(bool visible);
    /// The sum of the rows above it: larger, and on a lighter sheet.
    void ShowAsTotal();

    /// Null leaves the row without an icon.
    void SetIconSprite(const Sprite* sprite);
    void ShowIconBackground(bool show, Color color);
    void SetAvatarState(const AvatarState& avatar);
    void SetPlayerInfo(const PlayerInfoIcon::LayoutInfo& player);
    void EnableEloButton();

    /// Where it will end, whatever it shows meanwhile.
    int32_t StatsValueInteger() const { return statsValueInteger; }
    /// Nothing is seen of it before CountUp.
    void SetStatsValueInteger(int32_t value, int32_t from = 0);
    void CountUp();
    void AnimateValue(int32_t from, int32_t to, float time, float delay);

    void RefreshLayout();
    void OnCreated() override;

private:
    StatsRowView& View() const;

    std::string statsName, statsValue;
    int32_t statsValueInteger = 0, startValue = 0;
    bool isRating = false;
};
