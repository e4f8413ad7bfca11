/*
 * Makes the task object that belongs to a type, and builds on that to save and load a list of
 * mixed kinds: the type goes first, then the task's own fields.
 */
#include "logic/model/players/TaskBase.h"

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
        // A number read from saved bytes that matches no kind also ends here, because Read casts
        // it unchecked.
        throw DerevuvoException(Format("Task type {0} is not implemented", type));
    }
}

void ByteForm<std::unique_ptr<TaskBase>>::Write(ByteWriter& writer, const std::unique_ptr<TaskBase>& task, int32_t version)
{
    // Read needs the type before it can choose the class whose Deserialize understands the rest,
    // so this order and the 16-bit width must match there.
    writer.Write<uint16_t>(static_cast<uint16_t>(task->GetTaskType()));
    task->Serialize(writer, version);
}

void ByteForm<std::unique_ptr<TaskBase>>::Read(ByteReader& reader, std::unique_ptr<TaskBase>& task, int32_t version)
{
    task = TaskBase::GetTask(static_cast<TaskData::Type>(reader.Read<uint16_t>()));
    task->Deserialize(reader, version);
}
