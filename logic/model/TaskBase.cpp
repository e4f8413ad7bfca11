/*
 * Turns a task type into a new task object of the matching class, owned by the caller alone. A
 * type without a case throws instead of giving a null pointer, so callers need no null test.
 */
#include "logic/model/TaskBase.h"

#include "base/Exceptions.h"

std::unique_ptr<TaskBase> TaskBase::GetTask(TaskData::Type type)
{
    switch (type) {
    case TaskData::Type::Pacifist:
        return std::make_unique<PacifistTask>();
    case TaskData::Type::Genius:
        return std::make_unique<GeniusTask>();
    case TaskData::Type::Network:
        return std::make_unique<NetworkTask>();
    case TaskData::Type::Wealth:
        return std::make_unique<WealthTask>();
    case TaskData::Type::Killer:
        return std::make_unique<KillerTask>();
    case TaskData::Type::Metropolis:
        return std::make_unique<MetropolisTask>();
    case TaskData::Type::Explorer:
        return std::make_unique<ExplorerTask>();
    case TaskData::Type::ExploreLighthouses:
        return std::make_unique<ExploreLightHouseTask>();
    default:
        // Reached by None-like or newly added values as well; a new task class can be made here
        // only once it has its own case above.
        throw DerevuvoException(Format("Task type {0} is not implemented", type));
    }
}
