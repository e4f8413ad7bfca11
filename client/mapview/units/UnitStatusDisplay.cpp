#include "client/mapview/units/UnitStatusDisplay.h"

#include "client/assets/SpriteData.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/ui/kit/ColorUtil.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/queries/UnitDataExtensions.h"

void UnitStatusDisplay::OnCreated()
{
    dotPlace = detectBg->object.position;
    typeSpriteHandle.SetCompletion([this](SpriteHandle& handle) {
        typeIcon->SetSprite(handle.sprite);
        typeIconShadow->SetSprite(handle.sprite);
    });
}

void UnitStatusDisplay::Show(const UnitState& unit)
{
    IMatchView& match = Seam<IMatchView>::Get();
    const GameState& state = *match.State();
    IsUsed = true;
    object.SetActive(true);
    typeSpriteHandle.Request(SpriteData::GetUnitIconAddress(unit.passengerUnit ? unit.passengerUnit->type : unit.type));

    healthLabel->SetText(std::to_string((unit.health + 9) / 10));
    healthLabel->SetTint(unit.health < 50 ? Color{1, 0, 0, 1} : WHITE);
    typeOutline->object.SetActive(unit.CanMove() && unit.CanAttack() && unit.owner == state.CurrentPlayer());
    const PlayerState* const local = match.LocalPlayer();
    peaceIcon->object.SetActive(local && local->Id != unit.owner && PlayerDiplomacyExtensions::HasPeaceWith(*local, unit.owner));
    const int32_t bonus = UnitDataExtensions::GetDefenceBonus(unit, state); // 10 is none
    healthBg->object.SetActive(bonus != 10);
    healthBg->SetSprite(bonus < 10 ? defenceBonusBg0 : bonus < 20 ? defenceBonusBg1 : defenceBonusBg2);
    if (const PlayerState* const owner = state.TryGetPlayer(unit.owner))
        typeBg->SetTint(ClientPlayerExtensions::GetPlayerColor(*owner));
}

void UnitStatusDisplay::SetDot(bool show)
{
    if (detectObject->IsActive() == show) return;
    detectObject->SetActive(show);
    dotTween.Stop();
    detectBg->object.SetPosition(dotPlace);
    if (show) dotTween = MoveTo(detectBg->object, dotPlace - Vec2{0, 0.01f}, 1, Ease::OutElastic).Loop();
}

void UnitStatusDisplay::ReturnToPool()
{
    SetDot(false);
    IsUsed = false;
    object.SetActive(false);
    ObjectPool::ReturnObject(*this);
}
