#include "logic/rules/city/InfiltrateAction.h"

#include "logic/NotBuilt.h"
#include "logic/model/VersionManager.h"

void InfiltrateAction::Execute(GameState&) { throw NotBuilt("InfiltrateAction::Execute"); }

// Before REFACTOR_VERSION a truth value followed that nobody reads any more.

void InfiltrateAction::Serialize(ByteWriter& writer, int32_t version) const
{
    ActionBase::Serialize(writer, version);
    if (version < VersionManager::REFACTOR_VERSION) writer.WriteBool(false);
}

void InfiltrateAction::Deserialize(ByteReader& reader, int32_t version)
{
    ActionBase::Deserialize(reader, version);
    if (version < VersionManager::REFACTOR_VERSION) reader.ReadBool();
}

std::string InfiltrateAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Target); }
