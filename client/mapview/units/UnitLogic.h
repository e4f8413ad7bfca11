#pragma once

#include "base/Token.h"
#include "client/core/seams/IMapScreen.h"
#include "stage/core/Kind.h"
#include "stage/core/Ref.h"

class CommandBase;
class Unit;

/// Stands beside every Unit: knows where it can go and whom it can hit, marks those tiles while it is selected, and shows an icon
/// above its head when there is something that one tap does, such as taking a city. An invisible unit shimmers.
class UnitLogic : public Kind<UnitLogic> {
public:
    void InitializeWithUnitReference(Unit& served);

    bool HasAttackOption(WorldCoordinates target);
    bool CanAttackAnything();
    bool CanMoveTo(WorldCoordinates target);
    bool CanMoveAnywhere();
    /// Adds them to those of the unit.
    void UpdateOverlays();
    /// It stands elsewhere now.
    void OnMoveComplete();
    void HideOverHeadIcon() { overHeadIcon = {}; }

    void OnStarted() override;
    void Update() override;
    void OnDestroyed() override { HideOverHeadIcon(); }

private:
    void OnStartedProcessing();
    void CheckOverHeads();
    void OnIconTapped(std::shared_ptr<CommandBase> command);

    Ref<Unit> unit;
    std::vector<WorldCoordinates> walkOptions, attackOptions; // as of the last question; empty ones are looked up again
    HintIconType iconType = HintIconType::None;
    Token overHeadIcon;
};
