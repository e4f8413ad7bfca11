/*
 * Fills a pooled badge from the state of a unit: its kind, health, defence, readiness, peace and
 * the colour of its owner. Show sets these anew each time, so a badge can pass from one unit to
 * another. The dot and the position of the halves are set apart from it, through SetDot and
 * GiveWay. ReturnToPool stops the dot and hides the badge before giving it back.
 */
#include "client/mapview/units/UnitStatusDisplay.h"

#include "client/assets/SpriteData.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/ui/kit/ColorUtil.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/queries/UnitDataExtensions.h"

namespace {

struct HealthColors {
    Color number, plate, shield;
};
constexpr HealthColors UNHURT{WHITE, {0.10f, 0.10f, 0.24f, 1}, {0.16f, 0.33f, 0.78f, 1}};
constexpr HealthColors WOUNDED{WHITE, {0.78f, 0.11f, 0.13f, 1}, {0.78f, 0.11f, 0.13f, 1}};
constexpr HealthColors NEARLY_DEAD{{1, 0, 0, 1}, WHITE, WHITE};

} // namespace

void UnitStatusDisplay::OnCreated()
{
    // Remembered before any bounce moves the dot, since SetDot puts it back here.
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
    // A unit that carries another shows the icon of its passenger, not its own.
    typeSpriteHandle.Request(SpriteData::GetUnitIconAddress(unit.passengerUnit ? unit.passengerUnit->type : unit.type));

    // Rounds up, so a living unit never shows 0: health 1 to 10 reads 1, and 11 reads 2.
    healthLabel->SetText(std::to_string((unit.health + 9) / 10));
    // The test against 50 comes first. With a maximum of 100, health 49 is NEARLY_DEAD, 50 to 99
    // WOUNDED and 100 UNHURT.
    const HealthColors& colors = unit.health < 50                                              ? NEARLY_DEAD
                                 : unit.health < UnitDataExtensions::GetMaxHealth(unit, state) ? WOUNDED
                                                                                               : UNHURT;
    healthLabel->SetTint(colors.number);
    healthPlate->SetTint(colors.plate);
    healthBg->SetTint(colors.shield);
    typeOutline->object.SetActive(unit.CanMove() && unit.CanAttack() && unit.owner == state.CurrentPlayer());
    const PlayerState* const local = match.LocalPlayer();
    peaceIcon->object.SetActive(local && local->Id != unit.owner && PlayerDiplomacyExtensions::HasPeaceWith(*local, unit.owner));
    const int32_t bonus = UnitDataExtensions::GetDefenceBonus(unit, state); // 10 is none
    healthPlate->object.SetActive(bonus == 10);
    healthBg->object.SetActive(bonus != 10);
    // Below 10 takes the first sprite, 11 to 19 the second, 20 and above the third; at exactly 10
    // the shield is hidden.
    healthBg->SetSprite(bonus < 10 ? defenceBonusBg0 : bonus < 20 ? defenceBonusBg1 : defenceBonusBg2);
    if (const PlayerState* const owner = state.TryGetPlayer(unit.owner)) {
        const Color color = ClientPlayerExtensions::GetPlayerColor(*owner);
        typeRim->SetTint(color);
        typeBg->SetTint(color.WithAlpha(0.4f)); // over a dark plate: the white sign holds on every colour
    }
}

void UnitStatusDisplay::SetDot(bool show)
{
    // Without this, repeated calls with the same value would restart the bounce.
    if (detectObject->IsActive() == show) return;
    detectObject->SetActive(show);
    dotTween.Stop();
    // The stopped tween may have left the dot anywhere on its way; the next bounce has to start
    // from its resting place.
    detectBg->object.SetPosition(dotPlace);
    if (show) dotTween = MoveTo(detectBg->object, dotPlace - Vec2{0, 0.01f}, 1, Ease::OutElastic).Loop();
}

void UnitStatusDisplay::GiveWay(bool isTownAtLeft, bool isTownAtRight)
{
    constexpr float LOWER = 0.165f, INWARDS = 0.05f;
    // Positions are set outright, not added to, so repeated calls don't push the halves further.
    left->SetPosition(isTownAtLeft ? Vec2{INWARDS, -LOWER} : Vec2());
    right->SetPosition(isTownAtRight ? Vec2{-INWARDS, -LOWER} : Vec2());
}

void UnitStatusDisplay::ReturnToPool()
{
    SetDot(false);
    IsUsed = false;
    object.SetActive(false);
    ObjectPool::ReturnObject(*this);
}
