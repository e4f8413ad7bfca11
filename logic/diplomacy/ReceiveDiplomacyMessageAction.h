/*
 * Names a message by its sender and type, the same pair that finds it in the player's unread list,
 * so the action needs no position that could shift while it waits.
 */
#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/players/DiplomacyMessage.h"

/// A message of another player is read, which may ask for an answer.
class ReceiveDiplomacyMessageAction : public Action<ActionType::ReceiveDiplomacyMessage> {
public:
    uint8_t SenderId = 0;
    DiplomacyMessageType MessageType{};

    ReceiveDiplomacyMessageAction() = default;
    ReceiveDiplomacyMessageAction(uint8_t playerId, uint8_t senderId, DiplomacyMessageType messageType)
        : Action(playerId), SenderId(senderId), MessageType(messageType)
    {}

    // The type is written as a signed number of 16 bits, whatever the size of the enum; changing
    // that breaks the layout of the bytes.
    FIELDS_OF_DERIVED(ReceiveDiplomacyMessageAction, ActionBase, SenderId, MessageType | As<int16_t>())

    bool IsValid(const GameState& gameState) const override;
    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
