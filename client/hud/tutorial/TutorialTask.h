#pragma once

#include "logic/data/TechData.h"
#include "logic/data/UnitData.h"
#include "logic/engine/CommandType.h"

#include <string>

struct GameState;
struct PlayerState;
struct Sprite;

/// One thing that a newcomer is asked to do. Its texts stand under "tutorial.task." and its key: the line of the panel, and with
/// ".title" and ".description" its popup.
struct TutorialTask {
    enum class TaskType : int32_t { Default, IncreaseCapitalLevel, TrainUnit, TurnNumber, NumberOfCities, HaveTechnology };
    /// What the last task asks for.
    static constexpr TechData::Type FIRST_TECH = TechData::Type::Hunting;

    std::string descriptionKey;
    const Sprite* sprite = nullptr; // none: the unit
    TaskType taskType = TaskType::Default;
    int32_t targetValue = 0;
    UnitData::Type unitType = UnitData::Type::None;
    TechData::Type techType = {};
    bool isCompleted = false;

    /// As the match stands now; that may be lost again, while isCompleted stays.
    bool IsFulfilled(const PlayerState& player, const GameState& state) const;
    /// The kind of move that leads to it.
    CommandType GetCommandType() const;
};
