/*
 * Describes a research order by player and technology alone; the price is left out because it
 * depends on the state.
 */
#pragma once

#include "logic/data/TechData.h"
#include "logic/engine/CommandBase.h"

/// Researches a technology.
class ResearchCommand : public Command<CommandType::Research> {
public:
    TechData::Type Type{};

    ResearchCommand() = default;
    ResearchCommand(uint8_t playerId, TechData::Type type) : Command(playerId), Type(type) {}

    // The type passes through 16 bits, so its values must fit into them.
    FIELDS_OF_DERIVED(ResearchCommand, CommandBase, Type | As<uint16_t>())

    void Execute(GameState& gameState) const override;
    std::string ToString() const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
