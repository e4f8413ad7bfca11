/*
 * Fills a grid with one button for following the turn and one for each player who can be shown,
 * and reports clicks through two callbacks. SetData builds the buttons afresh and then marks the
 * current choice of the running replay. The id of a button carries the choice throughout: it
 * decides which button is marked and which callback is called.
 */
#include "client/session/replay/SelectViewmodePopup.h"

#include "client/assets/SpriteData.h"
#include "client/core/GameManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/buttons/UIRoundButton.h"
#include "client/ui/kit/ColorUtil.h"
#include "client/ui/text/PlayerNames.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"
#include "stage/core/Template.h"

void SelectViewmodePopup::SetData(const GameState& state)
{
    ClearButtons();
    AddButton("Auto", AUTO, ColorConstants::gray, {SpriteData::GetHeadSpriteAddress(SpriteData::SpecialFaceIcon::neutral)})
        .SetKey("replay.viewmode.auto");
    // Nature gets no button, nor does a player whose tribe the game data of this match does not
    // know.
    for (const PlayerState& player : state.PlayerStates)
        if (player.Id != PlayerState::NATURE_PLAYER_ID && state.GetGameLogicData().TryGetData(player.tribe))
            AddPlayerButton(player, state);
    // Without a replay session nothing is marked, as there is no choice to show.
    if (const ClientBase* const session = GameManager::Client(); session && session->IsReplay())
        SetSelectedButton(session->doAutoSwitchPlayers ? AUTO : session->currentViewingPlayer);
}

void SelectViewmodePopup::ClearButtons()
{
    // The list is emptied before the cells go, so it holds no button that is being destroyed.
    // Destroying the button alone would leave an empty cell in the grid.
    for (const Ref<UIRoundButton>& button : std::exchange(buttons, {})) button->object.Parent()->Destroy(); // its cell
}

UIRoundButton& SelectViewmodePopup::AddButton(std::string name, int id, Color color, std::vector<SpriteAddress> head)
{
    Object& cell = buttonPrefab->Make(gridLayout->object);
    cell.name = std::move(name);
    // The prefab must have a UIRoundButton below its root; the first one found is used.
    UIRoundButton& button = *buttons.emplace_back(cell.Below<UIRoundButton>().at(0));
    button.id = id;
    button.bgColors = {color, color, color, color};
    button.ApplyColors();
    // The handler is set before the request, so it is in place however early the head arrives.
    button.iconSpriteHandle.SetCompletion([&button](SpriteHandle& handle) { button.SetFaceIcon(handle.sprite); });
    button.iconSpriteHandle.Request(std::move(head));
    button.OnClicked.Add(*this, &SelectViewmodePopup::OnButtonClicked);
    return button;
}

void SelectViewmodePopup::AddPlayerButton(const PlayerState& player, const GameState& state)
{
    const bool isAlive = PlayerExtensions::IsAlive(player, state);
    const Color color = ClientPlayerExtensions::GetPlayerColor(player).WithAlpha(isAlive ? 1 : 0.5f);
    UIRoundButton& button =
        AddButton(Format("Player{0}", player.Id), player.Id, color, SpriteData::GetHeadSpriteAddresses(player));
    // Without a session or data for this player the button stays, with an empty name.
    const PlayerData* const data = GameManager::Client() ? GameManager::Client()->TryGetPlayerData(player.Id) : nullptr;
    button.SetText(data ? PlayerDataExtensions::GetPresentableName(*data) : "");
    button.SetButtonEnabled(isAlive); // which pales the head
}

// An id that no button has leaves them all unmarked.
void SelectViewmodePopup::SetSelectedButton(int id)
{
    for (const Ref<UIRoundButton>& button : buttons) {
        button->SetButtonActive(button->id == id);
        button->object.Find("Chosen")->SetActive(button->id == id);
    }
}

void SelectViewmodePopup::OnButtonClicked(int id, const Pointer* pointer)
{
    SetSelectedButton(id);
    // The mark has already moved when the callback runs, and it moves even if no callback is set.
    if (const UIButtonBase::ButtonAction& action = id == AUTO ? onAutoClicked : onPlayerClicked) action(id, pointer);
}
