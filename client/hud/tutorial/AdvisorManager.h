#pragma once

#include "base/Event.h"
#include "logic/engine/CommandType.h"
#include "logic/model/map/WorldCoordinates.h"
#include "stage/core/Kind.h"
#include "stage/motion/Tween.h"

#include <map>
#include <memory>

class CommandBase;
enum class SettingsType : int32_t;

/// Helps whoever hesitates: after three seconds it asks what the computer would do in the player's place, and puts a bubble over
/// the tile or the button where that move begins. Pressed, the bubble explains it. A kind of move that the player has made four
/// times in this level is known, and no longer proposed.
///
/// A level has one, which the UIManager holds. It does nothing while the setting "suggestions" is off.
class AdvisorManager final : public Kind<AdvisorManager> {
public:
    static constexpr float CHECK_DELAY = 3;
    /// A kind of move is proposed while its count is at most this; the first one that is made counts as 0.
    static constexpr int32_t suggestionLimit = 2;

    static bool IsSuggestableAction(CommandType type);
    /// Where a command begins; NULL_COORDINATES for those of a button.
    static WorldCoordinates GetCoordinates(const CommandBase& command);

    /// While the tree of knowledge is open.
    void BlockHints();
    void UnblockHints();
    /// What a tutorial would like to have proposed. A wish and no filter: units are moved first, and turns still end.
    void SetTutorialCommandType(CommandType type) { tutorialCommandType = type; }

    /// What its bubble stands for; null while there is none.
    std::shared_ptr<const CommandBase> Proposal() const { return hintIcon ? currentCommand : nullptr; }
    /// How often it has asked the computer.
    int32_t AskCount() const { return askCount; }

    void OnEnabled() override;
    void OnDisabled() override;
    void Update() override;

private:
    void OnSettingsUpdated(SettingsType type);
    void StartListening();
    void StopListening();
    void RestartChecker();
    void PauseChecker();
    void CheckSuggestions();
    std::shared_ptr<CommandBase> AskForMove();
    bool CanShowSuggestionForCommand(const CommandBase& command) const;
    void OnCommandExecuted(const CommandBase& command);
    void CompleteSuggestion(uint8_t playerId, CommandType type);
    void MakeRoom(WorldCoordinates coordinates, bool open);
    void ShowAgain();
    void ShowHintIcon();
    void HideHintIcon() { hintIcon.End(); }
    void HintClicked();

    Tween checkDelay;
    std::map<std::pair<uint8_t, CommandType>, int32_t> completedSuggestions; // by the player who has learnt it
    Token hintIcon;
    std::shared_ptr<CommandBase> currentCommand;
    std::vector<Subscription> heard; // of the match; empty while the setting is off
    Subscription heardSettings;
    WorldCoordinates blockedCoordinates = WorldCoordinates::NULL_COORDINATES; // where the ring is open or a unit selected
    bool areHintsBlocked = false;
    bool isPutOff = false; // its time came while the map was covered
    CommandType tutorialCommandType = CommandType::None;
    int32_t askCount = 0;
};
