#pragma once

#include "base/Event.h"
#include "client/ui/buttons/UIRoundButton.h"
#include "client/ui/popups/BasicPopup.h"
#include "logic/model/map/CityReward.h"
#include "logic/model/map/WorldCoordinates.h"
#include "stage/core/Template.h"

struct PlayerState;
struct TileData;

/// A town has grown and asks for one thing: it stands on the rosette, and each reward is a disc. Only a choice closes the popup.
class RewardPopup final : public Kind<RewardPopup, BasicPopup> {
public:
    enum class PopupType { CityLevelUp, Infiltrate };

    Ref<Box> townContainer, rewardButtonContainer;
    const Template* rewardButtonPrefab = nullptr;
    FIELDS_OF_DERIVED(RewardPopup, BasicPopup, townContainer, rewardButtonContainer, rewardButtonPrefab)

    /// After SetData, before it shows: other rewards can still be set.
    static inline Event<RewardPopup&> OnDataSet;
    std::function<void(const TileData&, CityReward)> RewardChoosenCallback;

    void SetData(const PlayerState& playerState, const TileData& tile, std::vector<CityReward> rewards, PopupType type,
                 bool isReplay);
    /// In a replay the buttons take no pointer.
    void SetRewards(const PlayerState& playerState, std::vector<CityReward> rewards, bool isReplay);
    const std::vector<CityReward>& Rewards() const { return cityRewards; }
    /// Those beyond the rewards are hidden.
    const std::vector<Ref<UIRoundButton>>& RewardButtons() const { return rewardButtonsList; }

    using BasicPopup::ReplayClickButton;
    void ReplayClickButton(int index, std::function<void()> hideCallback, float delay) override;
    void ReplayClickButton(CityReward reward, std::function<void()> hideCallback, float delay);

    void Init() override;
    using BasicPopup::Show;
    void Show(Vec2 origin) override;
    void ResetPopup() override;
    Control* GetStandardDefault() override;

private:
    void DescribeGrowth(const PlayerState& player);
    UIRoundButton& GetRoundButton();
    void ShowTown(const PlayerState& player, const TileData& tile);
    void OnRewardButtonClicked(int id, const Pointer* pointer);

    std::vector<Ref<UIRoundButton>> rewardButtonsList; // a button's id is its place here
    std::vector<CityReward> cityRewards;
    WorldCoordinates town;
    std::string townName;
    int32_t townLevel = 0;
    PopupType type = PopupType::CityLevelUp;
    Ref<Object> townPicture;
};
