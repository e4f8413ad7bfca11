#include "logic/rules/city/InfiltrateAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/city/InfiltrationRewardAction.h"
#include "logic/rules/consequences/ActionUtils.h"

static bool IsSpy(const UnitState& unit)
{
    const auto infiltrates = [](const UnitState& who) {
        return UnitDataExtensions::HasAbility(who, UnitAbility::Type::Infiltrate);
    };
    return infiltrates(unit) || (unit.passengerUnit && infiltrates(*unit.passengerUnit));
}

void InfiltrateAction::Execute(GameState& gameState)
{
    // An action that was saved no longer knows where the spy stood: then nobody is taken for it.
    TileData* origin = MapDataExtensions::GetTile(gameState.Map, Origin);
    UnitData::Type spy = UnitData::Type::Cloak;
    if (origin && origin->unit && origin->unit->owner == PlayerId && IsSpy(*origin->unit)) {
        spy = origin->unit->type;
        ActionUtils::KillUnit(gameState, *origin);
    }
    PushAction<InfiltrationRewardAction>(gameState, PlayerId, CityReward::Rebellion, Target, spy);
}

// Before REFACTOR_VERSION a truth value followed that nobody reads any more.

void InfiltrateAction::Serialize(ByteWriter& writer, int32_t version) const
{
    ActionBase::Serialize(writer, version);
    // Old bytes have a flag that means nothing.
    if (version < VersionManager::REFACTOR_VERSION) writer.WriteBool(false);
}

void InfiltrateAction::Deserialize(ByteReader& reader, int32_t version)
{
    ActionBase::Deserialize(reader, version);
    // Old bytes have a flag that means nothing.
    if (version < VersionManager::REFACTOR_VERSION) reader.ReadBool();
}

std::string InfiltrateAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Target); }
