/*
 * Places the tag at a unit's head, picks skull or number, and starts two tweens and a sound after
 * the same delay. Hide stops all three, so a tag hidden early stays silent.
 */
#include "client/assets/effects/DamageIndicator.h"

#include "client/assets/audio/AudioManager.h"
#include "client/assets/effects/WholePoints.h"
#include "client/mapview/units/Unit.h"

void DamageIndicator::Show(const Unit& unit, int32_t damage, int32_t health, float delay)
{
    Hide();
    object.SetActive(true);
    object.SetWorldPosition(unit.HeadPosition());
    const bool isDeadly = health <= damage;
    icon->object.SetActive(isDeadly);
    label->object.SetActive(!isDeadly);
    label->SetText(std::to_string(WholePoints(damage)));

    container->SetPosition({});
    // At scale 0 the tag is invisible until the delay has passed.
    container->SetScale(0);
    translationTween = MoveTo(*container, {0, 0.2f}, 0.5f, Ease::OutElastic).After(delay);
    scaleTween = ScaleTo(*container, 1, 0.7f, Ease::OutElastic).After(delay);
    // Damage 30 gives pitch 1.0, and from 50 on it stays at 1.2.
    const float pitch = std::min(float(damage) * 0.01f, 0.5f) + 0.7f; // the harder the blow, the higher
    sound = After(*this, delay, [pitch] { AudioManager::PlaySFX(SFXTypes::Snap, SkinType::Default, 0.5f, pitch); });
}

void DamageIndicator::Hide()
{
    translationTween.Stop();
    scaleTween.Stop();
    sound.Stop();
    object.SetActive(false);
}
