/*
 * Builds the buttons for what can be done with the selected unit, tile or building, and leads keys
 * and pad among them. The adding methods ask the rules for commands, make a button for each, and
 * give it a picture and mostly a price and a handler for the press. A button lands either in the
 * row at the bottom or in the ring of quick actions, and Buttons() tells which of the two counts.
 * The commands kept on the buttons let FindButton recognise them later. The adding methods read
 * the tile without a check, so it has to be set before them.
 */
#include "client/assets/PrefabManager.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/assets/UIIconData.h"
#include "client/assets/pictures/UIUnitRenderer.h"
#include "client/core/GameManager.h"
#include "client/hud/HudScreen.h"
#include "client/hud/actionbar/InteractionBar.h"
#include "client/hud/actionbar/QuickActions.h"
#include "client/hud/actionbar/tips/SelectionTips.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/input/map/ClientInteraction.h"
#include "client/mapview/tiles/Tile.h"
#include "client/ui/kit/UISprites.h"
#include "client/ui/lists/QuennoriaScrollRect.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/CommandExtensions.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "logic/commands/CommandValidation.h"
#include "logic/commands/UpgradeCommand.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"
#include "stage/canvas/controls/Focus.h"

namespace {

// Dereferenced without a check, so whatever uses this or ShownRules needs a running match.
const GameState& ShownMatch() { return *GameManager::GetGameState(); }
const GameLogicData& ShownRules() { return ShownMatch().GetGameLogicData(); }

void ShowImprovement(UIRoundButton& button, ImprovementData::Type type, int32_t style, SkinType skin)
{
    button.SetSprite(
        UIUtils::GetImprovementSprite(type, ShownRules().GetTribeTypeFromStyle(style), skin, SpriteAtlasManager::Get()));
}

/// Smaller than a picture, for it is solid to its edges.
void ShowSign(UIRoundButton& button, const CommandBase& command)
{
    constexpr float SIGN_ROOM = 42;
    button.SetIconMaxSize(SIGN_ROOM);
    button.SetSprite(UIIconData::Get().GetSprite(command.Id()));
}

/// It looks like those who built it, wherever it stands.
bool HasLookOfFounder(ImprovementData::Type type)
{
    // Without a prefab, without skin visuals or without parts the answer is false, and the
    // building takes the look of its tile. Only the first part is asked, whatever the others say.
    const Template* const prefab = PrefabManager::HavePrefab(type) ? PrefabManager::GetPrefab(type) : nullptr;
    const SkinVisualsReference* const visuals = prefab ? prefab->Original().Get<SkinVisualsReference>() : nullptr;
    return visuals && !visuals->visualParts.empty() &&
           visuals->visualParts.front().improvementSkinLogic == SkinVisualsReference::ImprovementSkinningLogic::FoundingTribe;
}

/// The rules stay as long as the match.
std::function<std::string()> NameOf(const auto& definition, SkinType skin)
{
    // Gives back a function and not a text, so the name is looked up anew at each call. The
    // definition is held by reference and has to outlive the button.
    return [&definition, skin] { return Localization::GetSkinned(skin, definition.displayName()); };
}

void OnPressed(UIRoundButton& button, std::function<void()> what) { button.OnClickedSignal.Add(button, std::move(what)); }

} // namespace

// ---- Where they are

const std::vector<Ref<UIRoundButton>>& InteractionBar::Buttons() const
{
    // As soon as the ring holds one button, it alone is returned, and buttons in the row are left
    // out.
    return HasQuickActions() ? quickActions->Buttons() : buttons.All();
}

bool InteractionBar::HasQuickActions() const { return quickActions && quickActions->HasButtons(); }
// Having buttons is not enough here: the ring's object has to be active and the ring itself
// showing.
bool InteractionBar::IsShowingQuickActions() const
{
    return quickActions && quickActions->object.IsActive() && quickActions->IsShowing();
}

UIRoundButton* InteractionBar::FindButton(const CommandBase& command) const
{
    // Commands are compared by their serialised bytes, so an equal command made anew finds its
    // button although the pointers differ. Suggestions carry no command and are passed over.
    const auto bytes = [](const CommandBase& of) { return CommandBase::ToByteArray(of, ShownMatch().Version); };
    for (const Ref<UIRoundButton>& button : Buttons())
        if (const auto& own = button->object.Get<ButtonOrder>()->command; own && bytes(*own) == bytes(command))
            return button.Get();
    return nullptr;
}

UIRoundButton& InteractionBar::CreateRoundBottomBarButton(Name name, bool forceToBottom)
{
    // The mobile bar has everything in its row; elsewhere only what is forced to the bottom goes
    // there, and the rest goes to the ring.
    const bool isInRow = forceToBottom || type == Type::MobileBar;
    // Done while the ring has no buttons, so the first one added after a clearing also brings it
    // the present coordinates. Later buttons skip this.
    if (!isInRow && !HasQuickActions()) {
        quickActions = HudScreen::Current()->GetQuickActions();
        quickActions->SetCoordinates(coordinates);
    }
    Object& made = isInRow ? rowButtonTemplate->Make(bottomBarButtonContainer->object)
                           : ringButtonTemplate->Make(quickActions->buttonContainer->object);
    UIRoundButton& button = *made.Get<UIRoundButton>();
    // The name is called here before it is moved into the ButtonOrder on the next line; the other
    // way round, the function would be empty by now.
    button.SetText(LocalizationUtils::CapitalizeString(name()));
    made.Get<ButtonOrder>()->name = std::move(name);
    isInRow ? buttons.Add(button) : quickActions->AddButton(button);
    return button;
}

/// Its object is named after the command, and after what that makes: "Order_recover", "Order_train_Rider".
UIRoundButton& InteractionBar::CreateOrderButton(const Order& command, Name name, bool forceToBottom)
{
    UIRoundButton& button = CreateRoundBottomBarButton(std::move(name), forceToBottom);
    button.object.name = "Order_" + command->Id();
    // A cast that fails gives null and adds nothing, so a command of none of these three kinds
    // keeps just its prefix and id.
    const auto addType = [&](const auto* typed) {
        if (typed) button.object.name += Format("_{0}", typed->Type);
    };
    addType(dynamic_cast<const BuildCommand*>(command.get()));
    addType(dynamic_cast<const TrainCommand*>(command.get()));
    addType(dynamic_cast<const UpgradeCommand*>(command.get()));
    // FindButton compares against this command, so a button without it cannot be found.
    button.object.Get<ButtonOrder>()->command = command;
    // Judged once, against the state at this moment. Several callers read buttonActive afterwards
    // to choose the handler or the marking, so it has to be set before they go on.
    button.SetButtonActive(command->IsValid(ShownMatch()));
    return button;
}

void InteractionBar::ClearButtons()
{
    buttons.Clear();
    // The ring is emptied but the pointer stays, so a set pointer does not mean that there are
    // quick actions; HasQuickActions asks for both.
    if (quickActions) quickActions->Clear();
}

void InteractionBar::SortButtons() { HasQuickActions() ? quickActions->SortButtons() : buttons.Sort(); }

// ---- Which there are

void InteractionBar::AddUnitActionButtons(const CommandUtils::CommandList& availableActions, const PlayerState& player)
{
    for (const Order& command : availableActions) {
        // Upgrades show a unit and its price instead of a sign, so they have a method of their
        // own.
        if (const auto* const upgrade = dynamic_cast<const UpgradeCommand*>(command.get())) {
            AddUpgradeButton(command, ShownRules().GetUnitData(upgrade->Type), player);
            continue;
        }
        const auto* const build = dynamic_cast<const BuildCommand*>(command.get());
        // Null for commands that build nothing and for types the rules do not know; name and
        // picture then come from the command itself.
        const ImprovementData* const improvement = build ? ShownRules().TryGetData(build->Type) : nullptr;
        const SkinType skin = tile->GetVisualSkinTypeForTile();
        // Everything is captured by value, the command included, because the button keeps this
        // function after the loop has moved on.
        const Name name = [=] {
            return improvement ? Localization::GetSkinned(skin, improvement->displayName())
                               : CommandExtensions::GetShortInfo(command.get());
        };
        UIRoundButton& button = CreateOrderButton(command, name, true);
        if (improvement) {
            // Monuments and canals wear the skin of the player, other improvements that of the
            // tile. The climate is the tile's either way.
            const bool isOwnWork = ImprovementExtensions::IsMonument(build->Type) || build->Type == ImprovementData::Type::Canal;
            ShowImprovement(button, build->Type, tile->Climate(), isOwnWork ? player.GetVisualSkin() : skin);
            // It is paid at once and without a question, so its price has to be seen.
            if (improvement->cost > 0) button.SetCost(static_cast<float>(improvement->cost));
            // Depends on the player's means alone; whether the button is active was settled by
            // IsValid.
            button.SetButtonExpensive(!CommandValidation::CanAfford(player, *improvement));
        } else {
            ShowSign(button, *command);
        }
        // The validity is remembered from when the button was made. An invalid button can still be
        // pressed and then explains itself: a boost with its own text, the others with an empty
        // key, for which the popup takes its general description.
        OnPressed(button, [this, command, isValid = button.buttonActive] {
            const bool isAlone = command->GetCommandType() == CommandType::Boost;
            isValid ? ClickedAbility(command, false)
                    : ShowCantPerformActionPopup(*command, isAlone ? "actionbox.cantperformaction.boost" : "");
        });
    }
}

void InteractionBar::AddUpgradeButton(const Order& command, const UnitData& upgrade, const PlayerState& player)
{
    const SkinType skin = tile->GetVisualSkinTypeForTile();
    // The unit's name is looked up first and then put into the phrase for upgrading, both in the
    // skin of the tile.
    const Name name = [skin, &upgrade] {
        return Localization::GetSkinned(skin, "action.info.upgrade", Localization::GetSkinned(skin, upgrade.displayName()));
    };
    UIRoundButton& button = CreateOrderButton(command, name, true);
    button.SetUnitRenderer(&UIUtils::GetUIUnitRenderer(upgrade, player, player.skinType));
    button.SetCost(static_cast<float>(upgrade.cost));
    button.SetButtonExpensive(!CommandValidation::CanAfford(player, upgrade));
    // Whether the ship is outside its territory is worked out now and not at the press. If so, the
    // press brings a notification and no popup.
    OnPressed(button, [this, command, &upgrade, isAbroad = SelectionTips::CannotUpgradeShipOutsideOfTerritory(command.get())] {
        isAbroad ? NotificationManager::Notify(Localization::Get("tooltip.unit.action.cannotupgrade"))
                 : ClickedUpgradeUnit(command, upgrade);
    });
}

void InteractionBar::AddTrainUnitButtons(const PlayerState& player)
{
    for (const auto& command : CommandUtils::GetTrainableUnits(ShownMatch(), player, *tile->Data(), true)) {
        const UnitData& kind = ShownRules().GetUnitData(command->Type);
        UIRoundButton& button = CreateOrderButton(command, NameOf(kind, player.GetVisualSkin()), false);
        button.SetUnitRenderer(&UIUtils::GetUIUnitRenderer(kind, player, player.GetVisualSkin()));
        button.SetCost(static_cast<float>(kind.cost));
        // The price is marked only while the city can support another unit, for otherwise money is
        // not what is missing. With 3 in hand and a price of 5 the button is marked in a city with
        // room and unmarked in a full one, where ClickedSpawnUnit adds a line about the limit.
        button.SetButtonExpensive(CommandValidation::CanCitySupportUnit(ShownMatch(), coordinates) &&
                                  !CommandValidation::CanAfford(player, kind));
        OnPressed(button, [this, command, &kind] { ClickedSpawnUnit(command, kind); });
    }
}

void InteractionBar::AddImprovementButtons(const PlayerState& player)
{
    for (const auto& command : CommandUtils::GetBuildableImprovements(ShownMatch(), player, *tile->Data(), true)) {
        const ImprovementData& improvement = ShownRules().GetImprovementData(command->Type);
        // Decides the skin and the climate together: the player's for what looks like its founder,
        // the tile's for the rest. Taking one from each would mix two looks.
        const bool isOwnWork = HasLookOfFounder(command->Type);
        const SkinType skin = isOwnWork ? player.GetVisualSkin() : tile->GetVisualSkinTypeForTile();
        UIRoundButton& button = CreateOrderButton(command, NameOf(improvement, skin), false);
        // An improvement that creates a unit is shown as that unit; where the rules find none, its
        // own picture is used.
        if (const UnitData* const created = ShownRules().TryGetData(ImprovementExtensions::CreatesUnit(improvement)))
            button.SetUnitRenderer(&UIUtils::GetUIUnitRenderer(*created, player, player.skinType));
        else
            ShowImprovement(button, command->Type,
                            isOwnWork ? PlayerExtensions::GetTribeClimate(player, ShownMatch()) : tile->Climate(), skin);
        if (improvement.cost > 0) button.SetCost(static_cast<float>(improvement.cost));
        // Unlike units, this follows the validity as a whole, so a button refused for another
        // reason than money is marked as well. It keeps its handler, and the popup then offers the
        // order with a disabled button.
        button.SetButtonExpensive(!button.buttonActive);
        OnPressed(button, [this, command] { ClickedImprovement(command); });
    }
}

std::vector<const ImprovementData*> InteractionBar::GetSuggestedUnlockableImprovements(ResourceData::Type resource,
                                                                                       const PlayerState& player)
{
    const GameLogicData& rules = ShownRules();
    // A resource that the player cannot see yet must not be given away by a suggestion.
    if (resource == ResourceData::Type::None || !rules.IsResourceVisibleToPlayer(resource, &player)) return {};
    std::vector<const ImprovementData*> improvements = rules.GetImprovementForResource(resource);
    // What stays can be unlocked by this player but is not yet. Of three improvements, one
    // unlocked already and one out of the player's reach, a single one is left.
    std::erase_if(improvements, [&](const ImprovementData* improvement) {
        return !rules.IsUnlockable(improvement->type(), &player) || rules.IsUnlocked(improvement->type(), &player);
    });
    return improvements;
}

void InteractionBar::AddSuggestionButtons(const PlayerState& player)
{
    const TileData& data = *tile->Data();
    // Suggestions are for bare resources; once something is built on the tile, there are none.
    if (!data.resource || data.improvement) return;
    for (const ImprovementData* const improvement : GetSuggestedUnlockableImprovements(data.resource->type, player)) {
        // There is no command to give yet, so this goes past CreateOrderButton and notes the
        // improvement as a suggestion instead.
        UIRoundButton& button = CreateRoundBottomBarButton(NameOf(*improvement, player.GetVisualSkin()), false);
        button.object.name = Format("Order_learn_{0}", improvement->type());
        ButtonOrder& order = *button.object.Get<ButtonOrder>();
        order.suggestion = improvement->type();
        order.padlock->SetActive(true);
        ShowImprovement(button, improvement->type(), tile->Climate(), tile->GetVisualSkinTypeForTile());
        button.SetButtonActive(false);
        // The button looks inactive but still answers, with a popup that leads to the technology.
        // The coordinates are copied, so the press concerns the tile it was made for even if the
        // bar has moved on.
        OnPressed(button, [this, improvement, place = coordinates] { OnUnlockableClicked(*improvement, place); });
    }
}

void InteractionBar::AddAbilityButtons(const PlayerState& player)
{
    for (const Order& command : CommandUtils::GetImprovementAbilities(ShownMatch(), player, *tile->Data(), true)) {
        // The short info alone does not say what is removed, so destroying gets a second part
        // after it.
        const Name name = [command] {
            const std::string info = CommandExtensions::GetShortInfo(command.get());
            return command->GetCommandType() == CommandType::Destroy
                       ? Format("{0} {1}", info, Localization::Get("actionbtn.remove.building"))
                       : info;
        };
        UIRoundButton& button = CreateOrderButton(command, name, false);
        ShowSign(button, *command);
        // An inactive ability gets no handler here, whereas an inactive unit action explains why
        // it cannot be done.
        if (button.buttonActive) OnPressed(button, [this, command] { ClickedAbility(command, false); });
    }
}

// ---- Keys and pad

/// The info button lies above the row and below the ring.
void InteractionBar::SetupButtonNavigation()
{
    // In tile mode the info button is no goal, so the buttons get null as their neighbour in its
    // direction.
    Control* const info = mode == Mode::Tile ? nullptr : infoIcon->button();
    // Written anew as a whole, so no pointer is left to a button that has since been cleared away.
    Neighbours& back = infoIcon->button()->neighbours = {Way::Named, {}, {}, {}, {}};
    if (HasButtons()) (HasQuickActions() ? back.up : back.down) = Buttons().front()->button();
    if (quickActions) quickActions->below = info;
    // The row is a chain without a wrap: of three buttons, the first leads only right, the middle
    // one both ways and the last only left.
    for (int i = 0; i < buttons.Count(); ++i) {
        Neighbours& neighbours = buttons[i].button()->neighbours = {Way::Named, {}, {}, {}, {}};
        neighbours.up = info;
        if (i > 0) neighbours.left = buttons[i - 1].button();
        if (i + 1 < buttons.Count()) neighbours.right = buttons[i + 1].button();
    }
}

void InteractionBar::ShowKeySelection(bool shouldShow)
{
    if (!shouldShow) { // a popup keeps its focus
        // The focus is taken away only if it lies on one of the bar's own buttons or on the info
        // button.
        const Control* const focused = Focus::Selected();
        if (focused && (focused->object.Get<ButtonOrder>() || focused == infoIcon->button()))
            UINavigationManager::Select(nullptr);
        return;
    }
    UINavigationManager::ChangeInputMode(UINavigationManager::NavigationType::Buttons);
    // The ring chooses its own button; an empty row falls back to the info button, so that keys
    // have somewhere to start.
    if (HasQuickActions())
        quickActions->ShowKeySelection(true);
    else
        UINavigationManager::Select(buttons.IsEmpty() ? infoIcon->button() : buttons[0].button());
}

/// The buttons that the keys were among have been made anew.
void InteractionBar::RestoreKeySelection()
{
    ClientInteraction* const hands = ClientInteraction::Current();
    if (!hands || hands->GetCurrentButtonInputMode() != ClientInteraction::ButtonInputMode::Menu) return;
    // With no buttons left and the info button not focused, the keys would be stuck in an empty
    // menu, so they go back to the map.
    if (!HasButtons() && !infoIcon->button()->HasFocus())
        return hands->ChangeButtonInputMode(ClientInteraction::ButtonInputMode::Map);
    // Someone using the mouse gets no selection, and an open popup is not robbed of its focus.
    const bool hasKeys = UINavigationManager::navigationType == UINavigationManager::NavigationType::Buttons;
    if (hasKeys && !PopupManager::PopupShowing()) ShowKeySelection(true);
}

void InteractionBar::MoveSelectedButton(int offset)
{
    // Moves within the row alone; the ring is not touched by this.
    if (!buttons.IsEmpty() && bottomBarButtonContainer->IsOn()) SetSelectedButton(buttons.IndexAfter(offset));
}

void InteractionBar::SetSelectedButton(int index)
{
    constexpr float SCROLL_SECONDS = 0.2f;
    QuennoriaScrollRect& row = *bottomBarScrollRect;
    // Turns the index into a place from 0 to 1: of five buttons, index 2 gives 2 / 4 = 0.5. The
    // lower bound of 1 avoids a division by zero when there is a single button.
    const float from = row.Normalized().x, to = static_cast<float>(index) / static_cast<float>(std::max(buttons.Count() - 1, 1));
    buttons.Select(index);
    // An earlier scroll still under way would write the same position and fight with the new one.
    StopTweens(row);
    Animate(row, from, to, SCROLL_SECONDS, [&row](float place) { row.SetNormalized(0, place); });
}
