// The part of a player's card with which peace is offered or broken, and an embassy founded.
#include "client/assets/UIIconData.h"
#include "client/core/GameManager.h"
#include "client/core/events/InputEvents.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/hud/players/PlayerInfoPopup.h"
#include "client/input/InputManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/popups/IconPopup.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/CommandExtensions.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/PlayerNames.h"
#include "client/ui/text/StringUtils.h"
#include "logic/commands/CommandUtils.h"
#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/engine/CommandBase.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"

/// The buttons stay from one refresh to the next, and the focus with them.
void PlayerInfoPopup::UpdateDiplomacyActionButtons(const PlayerState& player)
{
    // The player may be in any condition here: the card's own viewer, dead or alive. The guard
    // below sorts that out, and the code after it runs in every case.
    const GameState& state = *GameManager::GetGameState();
    const PlayerState& local = *GameManager::LocalPlayer();
    // Counts the commands shown and is also the index of the next button to fill. Buttons below it
    // are reused, and those from it on are removed at the end.
    size_t count = 0;
    // On the viewer's own card, for a dead player or in a match from before diplomacy, the count
    // stays 0: every button goes and the container is hidden with its spacer.
    if (&player != &local && PlayerExtensions::IsAlive(player, state) && state.Version >= VersionManager::DIPLOMACY_VERSION)
        for (auto& offered : CommandUtils::GetDiplomacyCommandsForOpponents(state, local, {player.Id}, true)) {
            // Held by a shared pointer because the click handlers keep the command long after this
            // loop and its list are gone.
            const std::shared_ptr<CommandBase> command = std::move(offered);
            if (count == actionButtons.size())
                actionButtons.emplace_back(actionTemplate->Make(*actionButtonContainer).Get<UIRoundButton>());
            UIRoundButton& button = *actionButtons[count++];
            // A reused button may have stood for another command at the last refresh, so name,
            // text, picture and state are all set anew.
            button.object.name = command->Id();
            button.SetText(StringUtils::ToUpperFirstChar(CommandExtensions::GetShortInfo(command.get())));
            button.SetSprite(UIManager::IconData().GetSprite(command->Id()));
            HandleButtonSpecialCases(button, command, local, player);
        }
    // With three buttons and a count of 1, the last two go and the first stays as the same object.
    // Destroy has to come before pop_back, which drops the reference to the button.
    for (; actionButtons.size() > count; actionButtons.pop_back()) actionButtons.back()->object.Destroy();
    actionButtonContainer->SetActive(count > 0);
    actionButtonSpacer->SetActive(count > 0);
}

// Decides how one button looks and what a click does. The first case that fits wins: missing
// technology, no capital held by the other player, an embassy already founded, a peace offer
// already waiting, an order that can be given, and last a reason why not. Only the order that can
// be given makes the button active; the other cases still answer a click with an explanation.
void PlayerInfoPopup::HandleButtonSpecialCases(UIRoundButton& button, const std::shared_ptr<CommandBase>& command,
                                               const PlayerState& player, const PlayerState& otherPlayer)
{
    const GameState& state = *GameManager::GetGameState();
    const bool isEmbassy = command->GetCommandType() == CommandType::EstablishEmbassy;
    const bool isOffer = command->GetCommandType() == CommandType::PeaceTreaty;
    // Commands other than the embassy carry -1, so a player with no currency at all still does not
    // count as too poor for them further down.
    const int32_t cost = isEmbassy ? state.GetGameLogicData().GetDiplomacyData().embassyCost : -1;
    const TechData* const missing = isEmbassy ? MissingTech(player, TechData::Type::Diplomacy)
                                    : isOffer ? MissingTech(player, TechData::Type::Shields)
                                              : nullptr;
    // Both helpers capture by reference and are used only within this call. What they hand to the
    // button is held by value, since it runs at a later click.
    const auto onClick = [&](std::function<void()> action) { button.OnClickedSignal.Add(*this, std::move(action)); };
    const auto explain = [&](std::string text, std::string title = {}) {
        if (title.empty()) title = CommandExtensions::GetShortInfo(command.get());
        onClick([title, text] { ShowOneButtonPopup(title, text); });
    };

    // The button may come from an earlier refresh. Without this each refresh would add one more
    // handler, and a single click would run them all; the flags below are reset for the same
    // reason.
    button.ClearCallbacks();
    button.SetButtonBought(false);
    button.SetButtonExpensive(false);
    button.SetButtonActive(false);
    button.SetCost(static_cast<float>(cost));
    if (missing)
        onClick([this, command, missing] { OnUnavailableDiplomacyCommandClicked(*command, *missing); });
    else if (isEmbassy && !PlayerExtensions::OwnsTheirCapital(otherPlayer, state))
        explain(Localization::Get("actionbox.establishembassynocapital.description"));
    else if (isEmbassy && PlayerDiplomacyExtensions::GetEmbassyLevel(player, otherPlayer) != 0) {
        // The embassy's price was set above, so it is taken back here: nothing is left to pay.
        button.SetButtonBought(true);
        button.SetCost(-1);
        explain(Localization::Get("actionbox.embassyestablished.description"));
    } else if (isOffer && PlayerDiplomacyExtensions::HasMessage(otherPlayer, DiplomacyMessageType::PeaceRequest, player.Id))
        explain(Localization::Get("actionbox.pendingpeacetreaty.description",
                                  ClientPlayerExtensions::GetLocalizedTribeName(otherPlayer, state)),
                Localization::Get("actionbox.pendingpeacetreaty.title"));
    else if (!GameManager::Client()->IsSpectating() && GameManager::Client()->TakesOrder(*command)) {
        // The client's word decides here, so the button is active just when the same test in
        // DiplomacyButton_OnClicked would pass at this moment.
        button.SetButtonActive(true);
        onClick([command] { DiplomacyButton_OnClicked(command); });
    } else {
        // At a cost of 5, a player with 3 sees the button as too expensive and reads of
        // insufficient funds; one with 5 gets the general text, as something else stands in the
        // way.
        button.SetButtonExpensive(player.Currency() < cost);
        explain(Localization::Get(player.Currency() < cost ? "actionbox.insufficientfunds"
                                                           : "actionbox.cantperformaction.description"));
    }
}

// Gives the order at once or after a question. It is static and holds the command by a shared
// pointer, so the question does not depend on the card staying open.
void PlayerInfoPopup::DiplomacyButton_OnClicked(const std::shared_ptr<CommandBase>& command)
{
    const std::function<void()> issue = [command] {
        // Asked again at the moment of issuing: while the question stood open the match may have
        // moved on, or the client may be gone.
        if (!GameManager::Client() || !GameManager::Client()->TakesOrder(*command)) return;
        InputEvents::OnSelectionCleared.Raise();
        GameManager::Client()->GiveOrder(command);
    };
    // The question is skipped only if the setting is off and the command does not insist on it;
    // either one alone is enough to ask.
    if (!SettingsUtils::InfoOnBuild.Get() && !command->ShouldAlwaysAskForConfirmation()) return issue();

    PopupButtonData yes("actionbox.building.doit", PopupButtonData::States::Selected, issue, 0);
    if (command->GetCommandType() == CommandType::BreakPeace) yes.customColorStates = ColorConstants::redButtonColorStates;
    BasicPopup& popup =
        PopupManager::GetBasicPopup({Localization::Get("actionbox.confirm", CommandExtensions::GetShortInfo(command.get())),
                                     CommandExtensions::GetConfirmInfo(command.get()),
                                     {{"buttons.back"}, yes}});
    popup.EndWithTurn();
    popup.Show(InputManager::GetInputPosition());
}

// Names the technology in the tribe's own form, as MissingTech returned it, and offers a way to
// the tech tree beside the way back.
void PlayerInfoPopup::OnUnavailableDiplomacyCommandClicked(const CommandBase& command, const TechData& techData)
{
    const std::function<void()> leave = [this] { LeaveForTechTree(); };
    PopupManager::GetIconPopup({CommandExtensions::GetShortInfo(&command),
                                Localization::Get("technology.requirements", Localization::Get(techData.displayName())),
                                UIManager::IconData().GetSprite(command.Id()),
                                {},
                                0,
                                {{"buttons.back"}, {"actionbox.building.techtree", PopupButtonData::States::Selected, leave, 0}}})
        .Show(InputManager::GetInputPosition());
}

void PlayerInfoPopup::LeaveForTechTree()
{
    // Closes the card itself; the next call is for another popup that may still be open, so that
    // neither stays over the tech tree.
    Hide();
    PopupManager::HideCurrentPopup(); // one in whose text the tribe was named
    InputEvents::OnSelectionCleared.Raise();
    UIManager::Instance->ShowScreen(Screens::TechTree);
}
