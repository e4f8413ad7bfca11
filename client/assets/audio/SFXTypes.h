#pragma once

#include "base/Enumeration.h"

/// Every effect of the game; each is heard from assets/sounds/effects/NAME.ogg. New ones go to the end.
ENUMERATION(SFXTypes, int32_t, None, MoveGrass, MoveForest, MoveWater, MoveAir, MoveIce, Arrow, Club, Sword, Rock, Gun, Trident,
            Claw, FireBlow, FireImpact, Ice, Hit1, Hit2, Hit3, Kill, Heal, Magic, Spawn, SpawnEnemy, Grow, GrowSmall, Shrink,
            Promote, Transform, Freeze, BreakIce, Plop, Explore, Discover, RewardStart, RewardEnd, MergeTribe, Snap, Capture,
            EnemyAction, Press, Release, Coin1, Coin2, Coin3, Coin4, Connect, Tech, Theme, Examine, Achievement, Victory,
            GameOver, Cloud1, Cloud2, Cloud3, Cloud4, Count, Score, Suggestion, Silence, Poison, Creep, Explode, Parasite,
            Zombify, Popup, Embassy, TreatySend, TreatyReject, TreatyAccept, IncomeIncrease, Dagger, TaskCompleted, MoveSneak,
            MoveStop, EndscreenWin, EndscreenLoose, Ram, Stomp, Burn, BurnHit, Flap, Water, Flood, LostCity, Toad, MoveWetland,
            BubbleAppear, BubbleDisappear, WeeklyPromotion, WeeklyDemotion, WeeklyStay, WeeklyWinnerResult, WeeklyResultBuild,
            WeeklyWinnerBuild, RaruRudaOn, RaruRudaOff);
