#pragma once

#include "logic/engine/ActionManager.h"
#include "logic/model/GameState.h"

/// Plays a match, one command after the other. What is refused, and what goes wrong, is thrown and names the command.
///
///     MatchRunner runner(match);
///     while (match.CurrentState != GameState::State::Ended) runner.Run(runner.ChooseCommand());
class MatchRunner {
public:
    explicit MatchRunner(GameState& match) : match(match), manager(match) {}
    virtual ~MatchRunner() = default;

    /// The first command of the match, then what a computer player would do, whoever is to move. A type other than None is all that
    /// it may do besides moving its units.
    std::shared_ptr<CommandBase> ChooseCommand(CommandType only = CommandType::None);
    virtual void Run(const std::shared_ptr<CommandBase>& command);

    /// A turn with more commands would never end.
    static constexpr int32_t MOST_COMMANDS = 1000;

protected:
    [[noreturn]] void Fail(const CommandBase& command, std::string_view reason) const;

    GameState& match;

private:
    void CountCommand();
    void StartTurn();

    ActionManager manager;
    uint8_t playerId = 0; // whose turn it is
    int32_t commandsInTurn = 0;
};

/// Runs each command a second time, on a copy of the match that was written and read just before: so whatever a rule reads that is
/// not saved comes to light. It also watches that nobody's running score leaves what the player really has.
class ShadowedRunner : public MatchRunner {
public:
    explicit ShadowedRunner(GameState& match) : MatchRunner(match) { TakeCopy(); }

    void Run(const std::shared_ptr<CommandBase>& command) override;

private:
    void TakeCopy();
    void Compare(const CommandBase& command) const;
    void CheckScores(const CommandBase& command);

    std::optional<GameState> shadow;
    std::vector<uint8_t> wrongScores; // the players whose score was wrong before
};
