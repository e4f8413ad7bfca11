/*
 * Carries out what the presses on the bar's buttons ask for, either at once or after a popup.
 * Purchases go through AsksBefore, which gives the order itself when the player wants no popups;
 * otherwise a popup is filled and Offer adds price warning and buttons before Ask shows it.
 * Abilities take a shorter way through ClickedAbility and Execute. Both ways clear the selection
 * before the client gets the order. The match and the local player are mostly read without a
 * check, so both have to exist.
 */
#include "base/Log.h"
#include "client/assets/pictures/UIBuildingRenderer.h"
#include "client/core/GameManager.h"
#include "client/core/events/InputEvents.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/hud/actionbar/InteractionBar.h"
#include "client/hud/actionbar/UnitPopup.h"
#include "client/hud/actionbar/tips/BuildingUtils.h"
#include "client/hud/actionbar/tips/SelectionTips.h"
#include "client/hud/techtree/TechUnlocks.h"
#include "client/input/InputManager.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Building.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/session/ClientBase.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/CommandExtensions.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/PlayerNames.h"
#include "client/ui/text/ResourceUtils.h"
#include "logic/commands/CommandValidation.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"

namespace {

constexpr auto MAIN_BUTTON = PopupButtonData::States::Selected;

// Without a client the answer is no, so callers may go on to use the client once this is true.
bool CanBeGiven(const CommandBase& command) { return GameManager::Client() && GameManager::Client()->TakesOrder(command); }

void ShowFromPointer(PopupBase& popup) { popup.Show(InputManager::GetInputPosition()); }

void AddLine(PopupBase& popup, const std::string& line)
{
    // The first line goes in without a break before it, so an empty description does not begin
    // with a blank line.
    popup.SetDescription(popup.Description().empty() ? line : popup.Description() + "\n" + line);
}

// Filled but without buttons, which Offer adds. The description is set here, so further lines have
// to be added afterwards.
UnitPopup& GetPopulatedUnitPopup(const UnitData& unit)
{
    const PlayerState& player = *GameManager::LocalPlayer();
    UnitPopup& popup = PopupManager::GetUnitPopup();
    popup.SetPlayer(&player);
    popup.SetUnitData(&unit);
    popup.SetDescription(Localization::Get("actionbox.unit.new",
                                           ClientPlayerExtensions::GetLocalizedTribeName(player, *GameManager::GetGameState()),
                                           Localization::GetSkinned(player.GetVisualSkin(), unit.displayName())));
    return popup;
}

void AddNumbersOfCreation(PopupBase& popup, const ImprovementData& improvement)
{
    const PlayerState& player = *GameManager::LocalPlayer();
    // Improvements that make no unit leave the description as it is.
    if (const UnitData* const unit = TechUnlocks::UnitMadeBy(improvement, player))
        AddLine(popup, UnitPopup::DescribeNumbers(*unit, player.GetVisualSkin()));
}

/// With its price, and its picture in a style and a skin.
IconPopup& GetImprovementPopup(const ImprovementData& improvement, int32_t style, SkinType skin)
{
    UIBuildingRenderer& picture = UIBuildingRenderer::GetInstance();
    // The renderer is a shared instance, so it is filled for this improvement before its transform
    // goes to the popup.
    picture.SetBuildingData(improvement, skin, GameManager::GetGameState()->GetGameLogicData().GetTribeTypeFromStyle(style));
    IconPopup& popup = PopupManager::GetIconPopup();
    popup.SetIconContent(picture.rectTransform());
    popup.SetCost(static_cast<float>(improvement.cost));
    return popup;
}

} // namespace

// ---- What a unit does, and what is done to a building

void InteractionBar::ClickedAbility(Order command, bool canShowOverPopup)
{
    // Some commands ask in any case; the others ask only if they want to and the player has the
    // setting on.
    const bool asks =
        command->ShouldAlwaysAskForConfirmation() || (SettingsUtils::InfoOnBuild.Get() && command->ShouldAskForConfirmation());
    if (!asks) return Execute(command);
    // The press is dropped without a word if a popup that cannot be skipped is open, unless the
    // caller allows showing over it.
    if (PopupManager::IsUnskippablePopupShowing() && !canShowOverPopup) return;
    PopupManager::HideCurrentPopup();
    // The way back has no action. The other button captures the command alone, for Execute needs
    // no bar, and so it works even when the selection has changed.
    Ask(PopupManager::GetBasicPopup(
        {Localization::Get("actionbox.confirm", CommandExtensions::GetShortInfo(command.get())),
         CommandExtensions::GetConfirmInfo(command.get()),
         {{"buttons.back"}, {"actionbox.building.doit", MAIN_BUTTON, [command] { Execute(command); }, 0}}}));
}

/// It goes with the selection that it is about.
void InteractionBar::Ask(BasicPopup& popup)
{
    activePopup = popup;
    activePopupShowing = popup.ShowingNumber();
    popup.EndWithTurn();
    ShowFromPointer(popup);
}

void InteractionBar::Execute(Order command)
{
    // Asked at the moment of giving, since the state may have changed while the popup was open. A
    // refusal returns before the selection is cleared.
    if (!CanBeGiven(*command)) return ShowCantPerformActionPopup(*command);
    // The command was taken by value, so it stays alive even if clearing the selection destroys
    // the button that held it.
    InputEvents::OnSelectionCleared.Raise();
    GameManager::Client()->GiveOrder(command);
}

void InteractionBar::ShowCantPerformActionPopup(const CommandBase& command, std::string_view customDescriptionKey)
{
    ShowFromPointer(PopupManager::GetBasicPopup(
        {CommandExtensions::GetShortInfo(&command),
         Localization::Get(customDescriptionKey.empty() ? "actionbox.cantperformaction.description" : customDescriptionKey),
         {{"buttons.ok", MAIN_BUTTON}}}));
}

// ---- What is bought

/// True when its popup is to be shown. Whoever wants none has given the command with this.
bool InteractionBar::AsksBefore(const Order& command)
{
    PopupManager::HideCurrentPopup();
    // With the setting on, a popup that cannot be skipped and is still showing makes this false,
    // and the press has no effect.
    if (SettingsUtils::InfoOnBuild.Get()) return !PopupManager::IsUnskippablePopupShowing();
    // With the setting off, the order is given here if the client takes it and is otherwise
    // dropped; the caller stops in both cases.
    if (CanBeGiven(*command)) OnPopupAccepted(command);
    return false;
}

void InteractionBar::Offer(BasicPopup& popup, const Order& command, std::string acceptKey, int32_t cost)
{
    // A price of 5 with 3 in hand adds a line about the missing 2; with exactly 5 nothing is
    // missing and no line appears.
    if (const int32_t missing = cost - GameManager::LocalPlayer()->Currency(); missing > 0)
        AddLine(popup,
                Localization::Get("actionbox.toodear", ResourceUtils::GetResourceEntryText(WalletType::Currency, missing)));
    // The reference is tested at the press, so nothing is ordered once the bar is gone.
    const std::function<void()> accept = [self = Ref(this), command] {
        if (self) self->OnPopupAccepted(command);
    };
    PopupButtonData button(std::move(acceptKey), MAIN_BUTTON, accept, 0);
    button.stateCheck = [&popup, command] {
        // The accept button is found as the last in the list, so it has to stay last when buttons
        // are added below.
        popup.buttonData().back().state = CanBeGiven(*command) ? MAIN_BUTTON : PopupButtonData::States::Disabled;
    };
    // Where it cannot be had, keys and pad begin on the way back.
    const bool isRefused = !command->IsValid(*GameManager::GetGameState());
    // This asks the rules alone, while the check above asks the client. It sets the state to begin
    // with and decides which button is the main one.
    if (isRefused) button.state = PopupButtonData::States::Disabled;
    popup.SetButtonData({{"buttons.back", isRefused ? MAIN_BUTTON : PopupButtonData::States::None}, button});
    // Comes after the buttons are set, because the check writes into the popup's own list.
    popup.RefreshButtonState();
    Ask(popup);
}

// Does not ask whether the order can be given: AsksBefore does so before calling, and in a popup
// the state check governs the button.
void InteractionBar::OnPopupAccepted(Order command)
{
    InputEvents::OnSelectionCleared.Raise();
    if (GameManager::Client()) GameManager::Client()->GiveOrder(command);
}

void InteractionBar::ClickedSpawnUnit(Order command, const UnitData& kind)
{
    if (!AsksBefore(command)) return;
    UnitPopup& popup = GetPopulatedUnitPopup(kind);
    // Added before Offer, so the limit stands above the line about missing money when both apply.
    if (!CommandValidation::CanCitySupportUnit(*GameManager::GetGameState(), coordinates))
        AddLine(popup, Localization::Get("tooltip.tile.limit"));
    Offer(popup, command, "actionbox.unit.train", kind.cost);
}

void InteractionBar::ClickedUpgradeUnit(Order command, const UnitData& kind)
{
    if (AsksBefore(command)) Offer(GetPopulatedUnitPopup(kind), command, "actionbox.unit.upgrade", kind.cost);
}

void InteractionBar::ClickedImprovement(std::shared_ptr<BuildCommand> command)
{
    if (!AsksBefore(command)) return;
    const GameState& state = *GameManager::GetGameState();
    const PlayerState& player = *GameManager::LocalPlayer();
    const ImprovementData& improvement = state.GetGameLogicData().GetImprovementData(command->Type);
    // Taken from the command and not from the bar's tile, since hiding a popup in AsksBefore may
    // have ended the selection.
    const Tile& site = *MapRenderer::Current()->GetTileInstance(command->Coordinates);
    // A monument looks like its player wherever it is built; other improvements follow the climate
    // and skin of the site.
    IconPopup& popup =
        ImprovementExtensions::IsMonument(command->Type)
            ? GetImprovementPopup(improvement, PlayerExtensions::GetTribeStyle(player, state), player.GetVisualSkin())
            : GetImprovementPopup(improvement, site.Climate(), site.GetVisualSkinTypeForTile());
    popup.SetHeader(Localization::GetSkinned(site.GetVisualSkinTypeForTile(), improvement.displayName()));
    popup.SetDescription(BuildingUtils::GetInfo(player.GetVisualSkin(), improvement, nullptr, site.Owner(), site.Data()));
    // Has to follow SetDescription, which would otherwise replace the line added here.
    AddNumbersOfCreation(popup, improvement);
    Offer(popup, command, "actionbox.building.doit", improvement.cost);
}

// ---- What has to be learnt first

void InteractionBar::OnUnlockableClicked(const ImprovementData& improvement, WorldCoordinates place)
{
    PopupManager::HideCurrentPopup();
    const GameLogicData& rules = GameManager::GetGameState()->GetGameLogicData();
    const PlayerState& player = *GameManager::LocalPlayer();
    const TechData* const tech = rules.GetRequiredTech(rules.TryGetData(player.tribe), improvement.type());
    // Without such a technology there is nothing to lead to, so this ends with a warning in the
    // log and no new popup.
    if (!tech) return Log::Warning("No technology unlocks {0} for {1}", improvement.type(), player.tribe);

    const SkinType skin = player.GetVisualSkin();
    const Tile& site = *MapRenderer::Current()->GetTileInstance(place);
    IconPopup& popup = GetImprovementPopup(improvement, site.Climate(), site.GetVisualSkinTypeForTile());
    popup.SetHeader(Localization::GetSkinned(skin, improvement.displayName()));
    popup.SetDescription(LocalizationUtils::JoinSentences(
        {BuildingUtils::GetInfo(skin, improvement),
         Localization::Get("tooltip.tile.extract.research", Localization::GetSkinned(skin, tech->displayName()))}));
    AddNumbersOfCreation(popup, improvement);
    const std::function<void()> showTree = [] {
        InputEvents::OnSelectionCleared.Raise();
        UIManager::Instance->ShowScreen(Screens::TechTree);
    };
    popup.SetButtonData({{"buttons.back"}, {"actionbox.building.techtree", MAIN_BUTTON, showTree, 0}});
    // Shown directly and not through Ask, so the bar does not remember it as its active popup.
    ShowFromPointer(popup);
}

// ---- What it is

void InteractionBar::OnInfoButtonClicked()
{
    PopupManager::HideCurrentPopup(); // which may end the selection
    const PlayerState* const player = GameManager::LocalPlayer();
    // Tested after the hiding and not before, since unit or building may be gone by then. Bare
    // tiles have nothing to tell.
    if (!infoIcon->object.IsActive() || !ShouldShow() || mode == Mode::Tile || !player) return;
    const std::vector<PopupButtonData> ok{{"buttons.ok", MAIN_BUTTON}};
    if (mode == Mode::Unit) {
        // No unit data is passed, so the popup is filled from the unit alone.
        ShowFromPointer(PopupManager::GetUnitPopup({.unit = unit, .buttonData = ok}));
    } else {
        UIBuildingRenderer& picture = UIBuildingRenderer::GetInstance();
        picture.SetBuilding(*building);
        IconPopup& popup =
            PopupManager::GetIconPopup({SelectionTips::GetBuildingName(*building, *player),
                                        SelectionTips::GetBuildingInfo(*building, *player), nullptr, picture.object, -1, ok});
        popup.SetTribeInfoButtons(PopupBase::TextType::Header);
        ShowFromPointer(popup);
    }
}
