#pragma once

#include "logic/commands/UnitCommand.h"
#include "logic/queries/RuinsRewardData.h"

struct MapData;
struct TileData;

/// The unit on a tile searches the ruin there.
class ExamineRuinsCommand : public Command<CommandType::ExamineRuins, UnitCommand> {
public:
    using Command::Command;

    /// What the ruin holds for the player. The same ruin gives the same as long as the player could use the same things.
    static RuinsReward GetRuinsReward(const GameState& gameState, uint8_t playerId, const TileData& tile);
    /// Whether a lost city may rise from the sea here.
    static bool ValidLostCityLocation(const TileData& tile, const MapData& map);

    bool NeedServerConfirmation() const override { return true; }
};
