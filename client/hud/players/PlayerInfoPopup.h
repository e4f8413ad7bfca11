#pragma once

#include "client/ui/buttons/UIRoundButton.h"
#include "client/ui/popups/BasicPopup.h"
#include "client/ui/widgets/PlayerInfoIcon.h"
#include "client/ui/widgets/TribeRelationItem.h"
#include "logic/data/TechData.h"
#include "stage/core/Template.h"

#include <map>
#include <memory>

class CommandBase;
class LinkButtons;
struct TextLink;

/// The card of a player: who rules there, what they think of the local player and why, whom they have met, and what can be offered
/// to them. While it is open their music plays, and it follows the match.
///
///     PlayerInfoPopup::ShowFor(playerId);
///
/// What they have met is in PlayerRelations.cpp, the offers in DiplomacyActions.cpp.
class PlayerInfoPopup final : public Kind<PlayerInfoPopup, BasicPopup> {
public:
    static constexpr float OPINION_RANGE = 3; // of the scale, to each side

    Ref<PlayerInfoIcon> playerInfoIcon;
    Ref<Object> opinionContainer;
    Ref<Label> relationText, opinionText; // how much they like the player, and why
    Ref<Box> relationSlider;              // the knob on the scale
    Ref<Object> tribeRelationContainer, tribeRelationGrid;
    Ref<Object> lockedInfoContainer;
    Ref<Object> actionButtonSpacer, actionButtonContainer;
    Ref<Object> embassyIncomeContainer;
    Ref<Label> embassyIncomeText;
    const Template *relationTemplate = nullptr, *actionTemplate = nullptr, *tagTemplate = nullptr;
    FIELDS_OF_DERIVED(PlayerInfoPopup, BasicPopup, playerInfoIcon, opinionContainer, relationText, opinionText, relationSlider,
                      tribeRelationContainer, tribeRelationGrid, lockedInfoContainer, actionButtonSpacer, actionButtonContainer,
                      embassyIncomeContainer, embassyIncomeText, relationTemplate, actionTemplate, tagTemplate)

    /// Out of the pointer's place. Nothing happens for somebody who is not in the open match.
    static void ShowFor(uint8_t playerId);

    void SetData(const PlayerState& player);
    /// Closes it when the player is gone, or somebody else has the device.
    void Refresh();

    void Init() override;
    using BasicPopup::Show;
    void Show(Vec2 origin) override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void SetDeadText(const PlayerState& player);
    void SetAliveText(const PlayerState& player);
    void ShowOpinion(const PlayerState& player);
    void ClearExistingButtons();
    Box* MakeTag(const TextLink& link, Object& parent);
    void BringInMusic();

    void UpdateTribeRelations(const PlayerState& player);

    void UpdateDiplomacyActionButtons(const PlayerState& player);
    void HandleButtonSpecialCases(UIRoundButton& button, const std::shared_ptr<CommandBase>& command, const PlayerState& player,
                                  const PlayerState& otherPlayer);
    static void DiplomacyButton_OnClicked(const std::shared_ptr<CommandBase>& command);
    void OnUnavailableDiplomacyCommandClicked(const CommandBase& command, const TechData& techData);
    void LeaveForTechTree();

    static void ShowOneButtonPopup(std::string header, std::string description);
    /// The tribe's own form of that technology, while the player has not learnt it; else null.
    static const TechData* MissingTech(const PlayerState& player, TechData::Type type);

    uint8_t playerId = 0, viewerId = 0;
    std::vector<Ref<TribeRelationItem>> tribeRelations;
    std::vector<Ref<UIRoundButton>> actionButtons;

    // For the tags in the texts
    std::vector<Ref<LinkButtons>> tags;
    std::string relationStateKey;
    Color relationColor;
    std::map<std::string, Color> opinionColors;

    bool playsMusic = false;
    std::vector<Subscription> heard;
};
