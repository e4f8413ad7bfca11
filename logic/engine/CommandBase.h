#pragma once

#include "base/Description.h"
#include "base/Format.h"
#include "logic/engine/CommandType.h"
#include "logic/model/bytes/RecordBytes.h"

#include <memory>

struct GameState;

/// Why a command may not run now. Nothing means that it may.
using CommandError = std::optional<std::string_view>;

/// One decision of one player: end the turn, move a unit, train another. Commands are what people, computer players and peers
/// exchange; the list of them is the match. Running one pushes the actions that change the state.
///
///     const TrainCommand command(player.Id, UnitData::Type::Warrior, city);
///     if (std::string_view error; !command.IsValid(gameState, error)) …
///
/// A class of commands names its type, lists its fields in the order of their bytes, and has a line in CommandRegistry.cpp.
class CommandBase {
public:
    uint8_t PlayerId = 0; // who gives it

    CommandBase() = default;
    explicit CommandBase(uint8_t playerId) : PlayerId(playerId) {}
    virtual ~CommandBase() = default;

    FIELDS_OF(CommandBase, PlayerId)

    virtual CommandType GetCommandType() const { return CommandType::None; }
    virtual std::string_view ClassName() const;
    const Description& GetDescription() const;
    /// The type's name in lower case, by which buttons are known.
    std::string Id() const;

    bool IsValid(const GameState& gameState) const { return !Validate(gameState); }
    /// Says in a few words why not. A refusal may have none.
    bool IsValid(const GameState& gameState, std::string_view& validationError) const;

    /// Pushes the two actions that end every command. Classes that call it do so first, since what is pushed last runs first.
    virtual void Execute(GameState& gameState) const;

    /// An online client lets the server decide before it runs the command itself.
    virtual bool NeedServerConfirmation() const { return false; }
    /// The player is asked first, whatever the settings say.
    virtual bool ShouldAlwaysAskForConfirmation() const { return false; }
    /// The player is asked first if that is set.
    virtual bool ShouldAskForConfirmation() const { return false; }

    /// A line for the log.
    virtual std::string ToString() const { return std::string(ClassName()); }

    /// The bytes in the layout of a game version, without the type's code.
    virtual void Serialize(ByteWriter& writer, int32_t version) const;
    virtual void Deserialize(ByteReader& reader, int32_t version);

    /// The command as it travels to peers and the backend: the version, the type's code, the fields.
    static std::vector<uint8_t> ToByteArray(const CommandBase& command, int32_t version);
    /// Throws when the bytes hold no command. What lies behind it is left alone.
    static std::shared_ptr<CommandBase> FromByteArray(std::span<const uint8_t> bytes, int32_t* version = nullptr);

    // What logs and the server's error reports say.
    static constexpr std::string_view VALIDATION_ERROR_MISSING_PLAYER = "Player does not exist";
    static constexpr std::string_view VALIDATION_ERROR_MISSING_TECH_DATA = "Missing tech data";
    static constexpr std::string_view VALIDATION_ERROR_TECH_NOT_UNLOCKABLE = "Tech not unlockable";
    static constexpr std::string_view VALIDATION_ERROR_CANT_AFFORD = "Not enough resources";
    static constexpr std::string_view VALIDATION_ERROR_MISSING_UNIT_DATA = "Missing unit data";
    static constexpr std::string_view VALIDATION_ERROR_TILE_OCCUPIED = "Tile is occupied by unit";
    static constexpr std::string_view VALIDATION_ERROR_CANT_SUPPORT_MORE_UNITS = "City can't support more units";
    static constexpr std::string_view VALIDATION_ERROR_UNIT_LOCKED = "Unit can't move to any surrounding tile";
    static constexpr std::string_view VALIDATION_ERROR_UNIT_MISSING = "Tile is missing unit";
    static constexpr std::string_view VALIDATION_ERROR_CANT_ATTACK = "Can't attack";
    static constexpr std::string_view VALIDATION_ERROR_INVALID_ATTACK_TARGET = "Invalid attack target";
    static constexpr std::string_view VALIDATION_ERROR_CANT_BREAK_ICE = "Can't break ice";
    static constexpr std::string_view VALIDATION_ERROR_MISSING_IMPROVEMENT_DATA = "Missing improvement data";
    static constexpr std::string_view VALIDATION_ERROR_NOT_UNLOCKED = "Not unlocked";
    static constexpr std::string_view VALIDATION_ERROR_CANT_BUILD = "Can't build";
    static constexpr std::string_view VALIDATION_ERROR_MISSING_TILE = "Missing tile";
    static constexpr std::string_view VALIDATION_ERROR_MISSING_CITY = "Missing city";
    static constexpr std::string_view VALIDATION_ERROR_CANT_CAPTURE = "Can't capture";
    static constexpr std::string_view VALIDATION_ERROR_PLAYER_MISMATCH = "Player mismatch";
    static constexpr std::string_view VALIDATION_ERROR_COMMAND_TRIGGER_EXISTS = "Pending command trigger exists";
    static constexpr std::string_view VALIDATION_ERROR_MISSING_COMMAND_TRIGGER = "No command trigger";
    static constexpr std::string_view VALIDATION_ERROR_MISSING_IMPROVEMENT = "Missing improvement";
    static constexpr std::string_view VALIDATION_ERROR_CANT_FREEZE = "Can't freeze";
    static constexpr std::string_view VALIDATION_ERROR_CANT_HEAL_OTHERS = "Can't heal others";
    static constexpr std::string_view VALIDATION_ERROR_CANT_MOVE = "Can't move";
    static constexpr std::string_view VALIDATION_ERROR_INVALID_PATH = "Invalid path";
    static constexpr std::string_view VALIDATION_ERROR_CANT_PROMOTE = "Can't promote";
    static constexpr std::string_view VALIDATION_ERROR_CANT_RECOVER = "Can't recover";
    static constexpr std::string_view VALIDATION_ERROR_INVALID_DIPLOMACY_TARGET = "Invalid diplomacy target";
    static constexpr std::string_view VALIDATION_ERROR_INVALID_DIPLOMACY_STATE = "Invalid diplomacy state";
    static constexpr std::string_view VALIDATION_ERROR_WITHIN_TEMPLE_RANGE = "Withing temple range";
    static constexpr std::string_view VALIDATION_ERROR_OUTSIDE_TERRITORY = "Outside of territory";
    static constexpr std::string_view VALIDATION_ERROR_CITY_REWARD_LEVEL_MISMATCH =
        "City reward does not match improvement level";
    static constexpr std::string_view VALIDATION_ERROR_INVALID_UPGRADE = "Invalid upgrade for this unit";
    static constexpr std::string_view VALIDATION_ERROR_MISSING_ABILITY = "Missing ability";
    static constexpr std::string_view VALIDATION_ERROR_MISSING_TARGET = "Missing target";
    static constexpr std::string_view VALIDATION_ERROR_NOT_ENDABLE = "Can't end match right now";
    static constexpr std::string_view VALIDATION_ERROR_CANT_EXAMINE = "Unit can't examine ruin at this tile";

protected:
    /// By itself it asks what nearly every command needs: it is the player's turn, and the player owes no other decision.
    virtual CommandError Validate(const GameState& gameState) const;

    /// {0} is the name of the class, {1} the player; the values follow.
    template<class... V> std::string Text(std::string_view format, const V&... values) const
    {
        return Format(format, ClassName(), PlayerId, values...);
    }
};

template<CommandType TYPE, class Base = CommandBase> class Command : public Base {
public:
    using Base::Base;
    CommandType GetCommandType() const override { return TYPE; }
};
