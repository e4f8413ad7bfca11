// What happens on a tile: smoke, fire, numbers, and a town that grows.

#include "client/assets/audio/AudioManager.h"
#include "client/assets/effects/Fire.h"
#include "client/assets/effects/Puff.h"
#include "client/assets/effects/Shine.h"
#include "client/assets/effects/Sparkles.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/cities/City.h"
#include "client/mapview/icons/WorldIconContainer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/ui/kit/motion/TweenUtils.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/queries/TribeDataExtensions.h"

namespace {

// Clearing the reference right away matters as much as stopping the animation: DoFire refuses to
// start while its slot is filled.
void LetDieDown(Ref<Fire>& fire)
{
    if (fire) fire->StopAnimation();
    fire = nullptr;
}

// Unlike LetDieDown this removes the effect outright, for a tile that is hidden or being cleared.
void PutOut(Ref<Fire>& fire)
{
    if (fire) fire->RemoveFire();
    fire = nullptr;
}

// Answers false without a local player, or when the rules know no such tribe.
bool SeesRainbows()
{
    IMatchView& match = Seam<IMatchView>::Get();
    const PlayerState* const local = match.LocalPlayer();
    const TribeData* const tribe = local ? match.State()->GetGameLogicData().TryGetData(local->tribe) : nullptr;
    return tribe && TribeDataExtensions::HasAbility(*tribe, TribeAbility::Type::RainbowVision);
}

} // namespace

// Out of sight nothing is taken from the pool and the result is null, so each caller has to test
// it before use.
template<class T> T* Tile::TakeEffect(std::string_view pool) const
{
    return IsInSight() ? ObjectPool::GetPooledObject<T>(pool) : nullptr;
}

void Tile::PlaySFX(SFXTypes id, float volume) const
{
    if (IsInSight()) AudioManager::PlaySFXAtTile(id, coordinates, SkinType::Default, volume);
}

// ---- Discovery and growth

void Tile::OnExplored(uint8_t, float delay)
{
    // Without a positive delay the tile is revealed within this call, so the caller finds it
    // rendered on return.
    if (delay > 0)
        After(*this, delay, [this] { Reveal(); });
    else
        Reveal();
}

void Tile::Reveal()
{
    using enum ImprovementData::Type;
    SpawnPuff();
    Render();
    const ImprovementData::Type found = improvement ? improvement->Data()->type() : None;
    // A tile without an improvement counts as None and ends here too. The three kinds that pass
    // get a shine, a sway and a sound 0.2 after the puff.
    if (found != City && found != Ruin && found != LightHouse) return;
    After(*this, 0.2f, [this] {
        SpawnShine(0.5f);
        Sway(0);
        PlaySFX(SFXTypes::Discover);
    });
}

void Tile::LevelUpCity(const Completion& onComplete)
{
    // Nobody watches, so the growth is skipped, but the city is still redrawn and onComplete still
    // runs. A caller that waits for it would otherwise never go on.
    if (!IsInSight()) {
        LevelUpCityDone();
        return onComplete();
    }
    // A running sway is ended first, so that it does not work on the tile together with the
    // growth.
    KillSway();
    // The animation ends later, so the callback holds a Ref and tests it instead of relying on a
    // bare this.
    const Completion grown([tile = Ref<Tile>(this)] {
        if (tile) tile->LevelUpCityDone();
    });
    TweenUtils::AnimateGrow(*this, grown, onComplete);
    PlaySFX(SFXTypes::Grow);
}

// Also runs for a tile out of sight. The puff, the sound and the sparkles each test for sight
// themselves, so then only the picture is renewed.
void Tile::LevelUpCityDone()
{
    if (improvement && Data()) RenderImprovement();
    SpawnPuff();
    PlaySFX(SFXTypes::Plop);
    SpawnSparkles(1);
}

bool Tile::ShouldLevelUpCity() const
{
    const City* const city = dynamic_cast<City*>(GetImprovement());
    // The level in the drawn plan is compared with that of the city, so this is true as long as
    // the picture lags behind. A tile without a city answers false.
    return city && city->cityRenderer->GetPlan().level < city->Level();
}

// ---- Blows

void Tile::Damage(int32_t amount)
{
    if (!IsInSight()) return;
    SpawnExplosion();
    // A unit with health left takes the blow; with none, or with health at 0, the ground sways
    // instead.
    if (unit && unit->State()->health != 0)
        unit->Sway();
    else
        Sway(0);
    // A negative amount gives the explosion and the sway but neither number nor sound. Zero still
    // passes and shows as 0.
    if (amount < 0) return;
    WorldIconContainer::SpawnWorldDamage(coordinates, amount);
    WorldIconContainer::SpawnWorldEdgeDamage(coordinates);
    // The volume rises with the blow: 10 plays Hit1 at 0.55, 50 plays Hit3 at 0.75, and from 100
    // on it stays at 1.
    PlaySFX(amount < 20   ? SFXTypes::Hit1
            : amount < 50 ? SFXTypes::Hit2
                          : SFXTypes::Hit3,
            std::min(float(amount) / 200 + 0.5f, 1.0f));
}

void Tile::Heal(int32_t amount)
{
    // SpawnHeal tests for sight itself; the number on the next line needs its own test.
    SpawnHeal();
    if (IsInSight()) WorldIconContainer::SpawnWorldHeal(coordinates, amount);
}

void Tile::ShowRateCount(float value)
{
    Sway(0);
    // The cast comes before the multiplication, so a fraction is dropped first: 2.7 shows as 20.
    if (IsInSight()) WorldIconContainer::SpawnWorldDamage(coordinates, int32_t(value) * 10);
}

void Tile::Sway(float delay)
{
    // The old sway ends even if no new one follows. An object on the move is left alone, as a sway
    // would disturb its path.
    KillSway();
    if (IsInSight() && !IsMoving(object)) swayTween = TweenUtils::Sway(object, delay);
}

// ---- What is over by itself

void Tile::DoPuff(std::string_view pool, const Object& parent, Vec2 localPosition)
{
    if (Puff* const puff = TakeEffect<Puff>(pool)) puff->StartAnimation(parent, localPosition);
}

void Tile::SpawnPuff() { DoPuff("Puff", object, visualCenter->position); }
void Tile::SpawnDarkPuff() { DoPuff("DarkPuff", object, visualCenter->position); }
void Tile::SpawnExplosion() { DoPuff("Explosion", object, visualCenter->position); }
void Tile::SpawnHeal() { DoPuff("Heal", object, visualCenter->position); }

void Tile::SpawnCloudPuff()
{
    // Goes to the pool directly and not through TakeEffect, so this puff also appears on a tile
    // that is not in sight.
    if (Puff* const puff = ObjectPool::GetPooledObject<Puff>("Puff")) puff->StartAnimation(object, visualCenter->position);
}

void Tile::SpawnPoison()
{
    DoPuff("Poison", object, visualCenter->position);
    SpawnGreenParticles(1);
}

void Tile::SpawnHalo()
{
    // The parent is the unit's object, so the position is relative to the unit and not to the
    // tile.
    if (unit) DoPuff("Halo", unit->object, {0, 0.2f});
}

void Tile::SpawnShine(float time)
{
    if (Shine* const shine = TakeEffect<Shine>("Shine")) shine->StartAnimation(*this, time);
}

void Tile::DoSparkles(std::string_view pool, float time)
{
    if (Sparkles* const sparkles = TakeEffect<Sparkles>(pool)) sparkles->StartAnimation(*this, time);
}

void Tile::SpawnSparkles(float time) { DoSparkles("Sparkles", time); }
void Tile::SpawnGreenParticles(float time) { DoSparkles("GreenParticles", time); }
void Tile::SpawnEmbers(float time) { DoSparkles("Embers", time); }

// ---- What goes on until it is stopped

void Tile::DoFire(std::string_view pool, Ref<Fire>& running, float time)
{
    // The second half of the condition also fills the slot. Out of sight it stays null, and a
    // later call can try again.
    if (running || !(running = TakeEffect<Fire>(pool))) return;
    running->StartAnimation(*this);
    // From 0.001 up, the fire dies down after that time; at 0 it is started and at once told to
    // stop; at -1 or less it burns until someone stops it. The delayed call keeps a reference to
    // the slot, so running must be a member of this tile and never a local.
    if (time >= 0.001f)
        After(*this, time, [&running] { LetDieDown(running); });
    else if (time > -1)
        LetDieDown(running);
}

void Tile::SpawnFire(float time) { DoFire("Fire", fireFx, time); }
void Tile::SpawnFoam(float time) { DoFire("Foam", foamFx, time); }
void Tile::StopFire() { LetDieDown(fireFx); }
void Tile::StopFoam() { LetDieDown(foamFx); }

void Tile::SpawnRainbowFire()
{
    // Like SpawnCloudPuff this does not ask whether the tile is in sight; RenderFires decides who
    // gets to see it.
    if (rainbowFireFx) return;
    rainbowFireFx = ObjectPool::GetPooledObject<Fire>("RainbowFire");
    if (rainbowFireFx) rainbowFireFx->StartAnimation(*this);
}

void Tile::StopRainbowFire(bool immediate) { immediate ? PutOut(rainbowFireFx) : LetDieDown(rainbowFireFx); }

void Tile::ClearEffects()
{
    FinishTweens(object);
    KillSway();
    KillFogAnimation();
    HideIconBubble();
    StopTweens(*this);
    tentacles->Rest();
    if (City* const city = dynamic_cast<City*>(GetImprovement())) city->ClearEffects();
    // All three slots are emptied at once, with nothing left to die down, so the next SpawnFire or
    // SpawnFoam finds them free.
    for (Ref<Fire>* const fire : {&fireFx, &foamFx, &rainbowFireFx}) PutOut(*fire);
}

// May be called again and again: a fire that already burns is not restarted, and stopping an empty
// slot does nothing.
void Tile::RenderFires()
{
    if (IsHidden()) { // it may have been in sight of the player before
        PutOut(fireFx);
        PutOut(foamFx);
    } else if (improvement && Data()->IsBeingCaptured(*Seam<IMatchView>::Get().State()))
        SpawnFire(-1);
    else
        StopFire();

    const bool isRuin = improvement && improvement->Data()->type() == ImprovementData::Type::Ruin;
    // A ruin whose rainbow the player cannot see, or a tile with no improvement, loses the fire at
    // once. If another improvement stands there, the fire dies down.
    if (isRuin && SeesRainbows())
        SpawnRainbowFire();
    else
        StopRainbowFire(isRuin || !improvement);
}
