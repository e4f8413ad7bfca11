/*
 * The check, the execution and both ruins helpers throw NotBuilt; only ToString gives a result.
 */
#include "logic/engine/ExamineRuinsCommand.h"

#include "logic/NotBuilt.h"

CommandError ExamineRuinsCommand::Validate(const GameState&) const { throw NotBuilt("ExamineRuinsCommand::IsValid"); }

void ExamineRuinsCommand::Execute(GameState&) const { throw NotBuilt("ExamineRuinsCommand::Execute"); }

// Gives no reward value at all, so callers must not count on a default one.
RuinsReward ExamineRuinsCommand::GetRuinsReward(const GameState&, uint8_t, const TileData&)
{
    throw NotBuilt("ExamineRuinsCommand::GetRuinsReward");
}

bool ExamineRuinsCommand::ValidLostCityLocation(const TileData&, const MapData&)
{
    throw NotBuilt("ExamineRuinsCommand::ValidLostCityLocation");
}

// Coordinates fills {2}, the first place after the player.
std::string ExamineRuinsCommand::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
