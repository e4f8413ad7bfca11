#pragma once

#include "client/core/events/ResourceEventData.h"
#include "client/mapview/icons/UIWorldIconBase.h"
#include "client/ui/text/ResourceUtils.h"
#include "stage/canvas/Group.h"

#include <optional>

/// Something that a player gains, on its way: it pops up and fades on its tile, flies from there to a box of the interface, or jumps
/// to another tile. When it has arrived it sounds, tells whoever waits for it, and goes back by WorldIconContainer::HideScore.
class UIWorldScoreBase : public Kind<UIWorldScoreBase, UIWorldIconBase> {
public:
    NESTED_ENUMERATION(MovementType, int32_t, None = 0, ResourceBar = 1, Tile = 2);
    // Shares of a phase that pass in a second.
    static constexpr float SCALE_UP_MULTIPLIER = 1 / 0.3f, POST_SCALE_DELAY = 5, WORLD_TO_UI_MULTIPLIER = 2;

    Ref<Group> canvasGroup;
    FIELDS_OF(UIWorldScoreBase, canvasGroup | Optional())

    MovementType movementType = MovementType::None;
    uint8_t PlayerID = 0;
    bool UpdateIncome = false;
    std::string Reason;
    /// How far above its tile it begins, so that it can be read beside others.
    float Rise = 0;

    /// Null without.
    const ResourceEventData* Data() const { return m_data ? &*m_data : nullptr; }
    /// Takes from it what it shows, and its way.
    void SetData(const ResourceEventData& data);
    WalletType ResourceType() const { return resourceType; }
    virtual void SetResourceType(WalletType type) { resourceType = type; }
    float Amount() const { return amount; }
    virtual void SetAmount(float to) { amount = to; }

    void Update() override;

protected:
    void InternalShow() override;
    void ResetItem() override;

private:
    enum class Phase { Still, ScaleUp, Delay, Flight, Jump };

    void DoSimpleFadeAnimation();
    void DoMoveToResourceBarAnimation();
    void DoJumpAnimation();
    void Begin(Phase next);
    /// False while the map lacks one of its tiles.
    bool ShowProgress();
    float Speed() const;
    void ShowAnimComplete();
    void PlayLandingSound() const;
    void HandOver(const ResourceEventData& data) const;

    std::optional<ResourceEventData> m_data;
    WalletType resourceType = WalletType::Score;
    float amount = 0;
    WorldCoordinates startCoordinates, targetCoordinates;
    Vec2 uiTargetPosition;
    Phase phase = Phase::Still;
    float progress = 0; // of the phase
};
