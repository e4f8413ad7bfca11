#pragma once

#include "base/Enumeration.h"

/// What an action is, as it stands in saved matches. A number never changes its meaning.
ENUMERATION(ActionType, uint16_t, None = 0, Build = 1, Attack = 2, Recover = 3, HealOthers = 4, Train = 5, Move = 6, RuleArea = 7,
            Research = 8, DestroyImprovement = 9, DisbandUnit = 10, CityReward = 11, Meet = 12, Promote = 13, ExamineRuins = 14,
            EndTurn = 15, Upgrade = 16, FreezeArea = 17, BreakIce = 18, BuildRoad = 19, CaptureCity = 20, CityLevelUp = 21,
            UpdateRoutes = 22, KillUnit = 23, ModifyProduction = 24, Explore = 25, IncreasePopulation = 26, IncreaseScore = 27,
            IncreaseCurrency = 28, StartTurn = 29, ScoutMove = 30, UpdateCityConnections = 31, DecreasePopulation = 32,
            Embark = 34, Disembark = 35, SelectTribe = 36, GameOver = 37, Heal = 38, StartMatch = 39, ImprovementLevelUp = 40,
            ImprovementLevelDown = 41, Convert = 42, FreezeUnit = 43, EnableTask = 44, TaskCompleted = 45, FreezeTile = 46,
            ClimateChange = 47, Reselect = 48, WipePlayer = 49, CreateResource = 50, DestroyResource = 51, ModifyScore = 52,
            PassPlayer = 53, ConnectCity = 54, DisconnectCity = 55, ChangeCityConnection = 56, BreakIceArea = 57, ExpandCity = 58,
            DecreaseScore = 59, EndMatch = 60, WipePlayerEnd = 61, EndCommand = 62, Poison = 63, Eat = 64,
            HarvestImprovement = 66, Boost = 68, BoostOthers = 69, Explode = 70, Decompose = 71, ReceiveDiplomacyMessage = 72,
            PeaceRequestResponse = 73, PeaceTreaty = 74, BreakPeace = 75, EstablishEmbassy = 76, RevealCapital = 77,
            DestroyEmbassy = 79, Hide = 80, Reveal = 81, Infiltrate = 82, InfiltrationReward = 83, Resign = 84, RunDeferred = 85,
            Bubble = 86, FloodTile = 87);
