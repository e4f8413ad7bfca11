/*
 * Lets sparks drift from one box to another in fixed steps. Show notes the time and clears the
 * counter; Update catches up on the steps that are due, and each moves the living sparks, drops
 * the spent ones and may take a new one from the pool. ShowFlash runs apart from this, on its own
 * tween.
 */
#include "client/menus/tribes/MixerOverlay.h"

#include "client/assets/audio/AudioManager.h"
#include "stage/core/Frame.h"
#include "stage/system/Chance.h"

#include <cmath>

/// From −0.5 to 0.5.
static float Jitter() { return Chance::Float() - 0.5f; }

// ---- A spark

void MixerSpark::Setup(Box& parent, const Box& source, const Box& target)
{
    const auto middleOf = [&](const Box& box) { return parent.object.ToLocal(box.World().Center()); };
    object.SetParent(&parent.object);
    // The jitter is halved, so a spark starts at most a quarter of the box's size from its middle:
    // 50 in a box 200 wide.
    rectTransform().SetPosition(middleOf(source) + source.Local().Size() * Vec2{Jitter(), Jitter()} / 2);
    object.SetScale(1 + Chance::Float());
    speed = Vec2{Jitter(), Jitter()} * 10;
    destination = middleOf(target);
    offset = Chance::Float() * 10000;
    age = 0;
    lifeTime = static_cast<int>(std::nearbyint(Chance::Between(50, 100)));
    IsUsed = true;
    object.SetActive(true);
}

void MixerSpark::Step()
{
    constexpr float SLACK = 200, DRAG = 0.9f;
    Box& box = rectTransform();
    // The pull grows with the distance: 400 away adds 2 to the speed in each step.
    speed = speed + (destination - box.position) / SLACK + Vec2{Jitter(), Jitter()} * 2;
    speed.y *= DRAG;
    box.SetPosition(box.position + speed);
    speed.x = (speed.x + Jitter()) * DRAG;
    // Whole division holds the angle for five steps, so the spark flickers instead of shimmering;
    // it shines about a fifth of the time.
    const bool shines = std::sin(offset + static_cast<float>(++age / 5)) > 0.8f;
    image->SetTint(shines ? lightColor : darkColor.WithAlpha(Chance::Float() * 0.1f));
    if (age > lifeTime) ReturnToPool();
}

void MixerSpark::ReturnToPool()
{
    IsUsed = false;
    ObjectPool::ReturnObject(object);
}

// ---- All of them

void MixerOverlay::Show(Box& from, Box& to, std::function<void()> complete)
{
    source = from;
    target = to;
    mixComplete = std::move(complete);
    mixCounter = 0;
    showTime = Frame::Time();
    flashing.Finish();
    object.SetActive(true);
}

void MixerOverlay::Hide()
{
    object.SetActive(false);
    for (const Ref<MixerSpark>& spark : std::exchange(sparks, {}))
        if (spark) spark->Kill();
}

void MixerOverlay::ShowFlash()
{
    constexpr float SECONDS = 2;
    flashing.Stop();
    flash->SetTint(WHITE);
    flash->object.SetActive(true);
    flashing = FadeTo(*flash, 0, SECONDS).Then([this] { flash->object.SetActive(false); });
    AudioManager::PlaySFX(SFXTypes::MergeTribe);
}

void MixerOverlay::Update()
{
    // Half a second after Show 30 steps are due, however few frames there were. The 0.01 keeps
    // 29.9999 from being cut to 29.
    constexpr double STEPS_A_SECOND = 60;
    while (mixCounter < static_cast<int>((Frame::Time() - showTime) * STEPS_A_SECOND + 0.01)) Step();
    // A copy is called, so the callback may call Show, which replaces mixComplete.
    if (const std::function<void()> complete = mixComplete; complete && mixCounter > minMix + maxMix) complete();
}

void MixerOverlay::Step()
{
    for (const Ref<MixerSpark>& spark : sparks) spark->Step();
    // Comes before the pool is asked: a spark just returned could be handed out again and stand in
    // the list twice.
    std::erase_if(sparks, [](const Ref<MixerSpark>& spark) { return !spark->IsUsed; });
    // The chance of a spark rises with the counter: with 100 and 400 it is none up to step 100, a
    // half at 300 and certain after 500.
    if (Chance::Float() * static_cast<float>(maxMix) + static_cast<float>(minMix) >= static_cast<float>(++mixCounter)) return;
    auto* const spark = ObjectPool::GetPooledObject<MixerSpark>(*sparkPrefab, ObjectPool::SpawnSettings::CreateIfNull);
    if (!spark || !source || !target) return;
    spark->Setup(rectTransform(), *source, *target);
    sparks.emplace_back(spark);
    AudioManager::PlaySFX(SFXTypes::Snap);
}
