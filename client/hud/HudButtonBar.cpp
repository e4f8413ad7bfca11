/*
 * Keeps the tray of match buttons in step with the game, the settings and the selection. OnEnabled
 * subscribes to their events; handlers mark the tech tree and next turn buttons as stale, and
 * LateUpdate works out their looks. ChooseNextTurnLook alone decides what the last button means,
 * and its glow, its beat, its rest after a change and LeadsOut all follow from that choice.
 * LateUpdate also watches how long the match has been busy, because that delay runs out without an
 * event.
 */
#include "client/hud/HudButtonBar.h"

#include "client/assets/SpriteData.h"
#include "client/assets/UIIconData.h"
#include "client/core/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/events/InputEvents.h"
#include "client/core/events/UIEvents.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/hud/resources/PositionDisplay.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/input/map/ClientInteraction.h"
#include "client/session/ClientBase.h"
#include "client/ui/kit/ColorUtil.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UINavigationManager.h"
#include "client/ui/text/GameModeUtils.h"
#include "logic/commands/CommandValidation.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"
#include "stage/canvas/Group.h"
#include "stage/core/Frame.h"

namespace {

// Has to agree with the array in GetButton, because MoveSelectedButton wraps around at this
// number.
constexpr int HUD_BUTTON_COUNT = 4;

struct NextTurnLook {
    const char *key, *icon;
    Color color;
};
// These are told apart by address as well as by key, so they have to be handed on by reference,
// not copied. END_LOOK and FINISH_LOOK differ in nothing but the key.
constexpr NextTurnLook END_LOOK{"world.turn.end", "EndTurn", ColorConstants::green},
    FINISH_LOOK{"world.turn.finish", "EndTurn", ColorConstants::green},
    EXIT_LOOK{"world.turn.exit", "Exit", ColorConstants::blue};

const NextTurnLook& ChooseNextTurnLook(ClientBase& client, const GameState& state)
{
    if (client.IsSpectating()) return HudScreen::ShouldSpectatorFinishGame() ? FINISH_LOOK : EXIT_LOOK;
    // While somebody else moves in a running match, an online game offers the way out; any other
    // keeps the look for ending a turn.
    if (!client.IsPlayerLocal(state.CurrentPlayer()) && state.CurrentState != GameState::State::Ended)
        return GameTypeUtils::IsOnline(state.Settings.gameType) ? EXIT_LOOK : END_LOOK;
    // Reached on a local player's turn or once the match has ended; only the answer matters here,
    // not who won.
    const PlayerState* winner = nullptr;
    return state.TryGetWinner(winner) ? FINISH_LOOK : END_LOOK;
}

/// Green when all is known, blue when something can be learnt now, and none otherwise.
std::optional<Color> ChooseTechGlow(const PlayerState& player, const GameState& state)
{
    const GameLogicData& rules = state.GetGameLogicData();
    const TribeData* const tribe = rules.TryGetData(player.tribe);
    if (!tribe) return {};
    // The first tech that can be had now decides for blue. With two missing and just the second
    // affordable the result is blue; with neither affordable it is none. If the list is empty, it
    // stays green.
    bool knowsAll = true;
    for (const TechData* const tech : rules.GetAllTechForTribe(tribe)) {
        if (PlayerExtensions::HasTech(player, tech->type())) continue;
        if (rules.IsUnlockable(tech->type(), &player) && CommandValidation::CanAfford(player, state, *tech))
            return ColorConstants::blue;
        knowsAll = false;
    }
    return knowsAll ? std::optional(ColorConstants::green) : std::nullopt;
}

// Without a color the button merely becomes inactive and keeps its last active colors.
void SetGlow(UIRoundButton& button, std::optional<Color> color)
{
    if (color) button.bgColors.activeColor = button.bgColors.activeColorHighlighted = *color;
    button.SetButtonActive(color.has_value());
}

} // namespace

// ---- Its life

void HudButtonBar::Init()
{
    Kind::Init();
    // The sprite may come after the request in RefreshStatsButton has returned, so the button is
    // looked up on arrival and may be missing by then.
    head.SetCompletion([this](SpriteHandle& handle) {
        if (statsButton) statsButton->SetFaceIcon(handle.sprite);
    });
}

void HudButtonBar::OnEnabled()
{
    // The method pointer is captured by value because the parameter is gone by the time the event
    // fires.
    const auto hear = [this](Event<>& event, void (HudButtonBar::*what)()) {
        heard.push_back(event.Add(*this, [this, what] { (this->*what)(); }));
    };
    for (Event<>* const event : {&GameEvents::OnMatchStart, &GameEvents::OnMatchResumed, &GameEvents::OnPassPlayer,
                                 &GameEvents::OnTurnEnded, &UIEvents::OnForceRefreshHud})
        hear(*event, &HudButtonBar::RefreshComponents);
    for (Event<>* const event : {&GameEvents::OnFinishedProcessing, &GameEvents::OnRecapEnded, &GameEvents::OnReplayEnded})
        hear(*event, &HudButtonBar::OnFinishedProcessing);
    hear(GameEvents::OnStartedProcessing, &HudButtonBar::RefreshNextTurnButton);
    hear(UIEvents::OnPopupStackChanged, &HudButtonBar::OnPopupStackChanged);
    hear(InputEvents::OnSelectionCleared, &HudButtonBar::Show);
    heard.push_back(GameEvents::OnWaitingForServer.Add(*this, [this](bool) { RefreshNextTurnButton(); }));
    heard.push_back(SettingsEvents::OnSettingsUpdated.Add(*this, [this](SettingsType type) { OnSettingsUpdated(type); }));
    // In these three handlers the pointer turns into a bool, so null means that nothing was
    // selected.
    heard.push_back(InputEvents::OnTileSelected.Add(*this, [this](Tile* tile) { OnSelected(tile); }));
    heard.push_back(InputEvents::OnBuildingSelected.Add(*this, [this](Building* building) { OnSelected(building); }));
    heard.push_back(InputEvents::OnUnitSelected.Add(*this, [this](Unit* unit) { OnSelected(unit); }));
    // Events are not heard while the bar is disabled, so its place, blocker and looks are brought
    // up to date here. The setting is treated as if it had just changed.
    OnSettingsUpdated(SettingsType::UseCompactUI);
    OnPopupStackChanged();
    RefreshComponents();
}

void HudButtonBar::OnDisabled()
{
    // OnEnabled appends to this list; if it were not emptied, each event would be heard twice
    // after the next enabling.
    heard.clear();
    fade.Finish();
}

void HudButtonBar::LateUpdate()
{
    // The stale flags survive this return, so the work is done in the first frame that has both a
    // client and a local player.
    if (!GameManager::Client() || !GameManager::LocalPlayer()) return;
    // The flag is cleared even when the button is blocked. A refresh asked for during the block is
    // therefore lost, and has to be asked for again when the block ends.
    if (std::exchange(isTechTreeStale, false) && !blockRefreshingTechTreeButton) UpdateTechTreeButton();
    if (std::exchange(isNextTurnStale, false) && !blockRefreshingNextTurnButton) UpdateNextTurnButton();
    if (!IsBlocked(HudButton::NextTurn)) UpdateNextTurnEnabled();
}

// ---- Where it is

void HudButtonBar::SetShowing(bool showing)
{
    // Asking again for the present state must not restart the fade.
    if (std::exchange(isShowing, showing) == showing) return;
    // Pointer and interaction switch at once, while the alpha takes 0.2 seconds, so a fading bar
    // no longer takes clicks.
    canvasGroup->SetCatchesPointer(showing);
    canvasGroup->SetInteractive(showing);
    fade.Stop();
    fade = FadeTo(*canvasGroup, showing ? 1 : 0, 0.2f);
}

void HudButtonBar::OnSelected(bool isSomething)
{
    // A selection only ever hides the bar; it returns through OnSelectionCleared.
    if (isSomething && SettingsUtils::UseCompactUI.Get()) Hide();
}

void HudButtonBar::OnSettingsUpdated(SettingsType type)
{
    if (type != SettingsType::UseCompactUI) return;
    // With the wide layout this is true whatever is selected; with the compact one a selection
    // keeps the bar hidden.
    SetShowing(!(SettingsUtils::UseCompactUI.Get() && ClientInteraction::HasSelection()));
    Align();
}

void HudButtonBar::Align()
{
    constexpr float MARGIN = 12;
    isRightAligned = forceToRight && !SettingsUtils::UseCompactUI.Get();
    // Anchor and pivot share this point: the lower right corner with the margin, or the middle of
    // the lower edge without one.
    const Vec2 foot{isRightAligned ? 1 : 0.5f, 0};
    rectTransform().SetAnchors(foot, foot);
    rectTransform().SetPivot(foot);
    rectTransform().SetPosition({isRightAligned ? -MARGIN : 0, 0});
}

void HudButtonBar::OnPopupStackChanged() { raycastBlocker->SetActive(PopupManager::IsUnskippablePopupShowing()); }

// ---- Its buttons

UIRoundButton& HudButtonBar::GetButton(HudButton which) const
{
    // The order has to be that of HudButton, whose value is the index. The chosen reference has to
    // be set, since it is dereferenced here.
    return *std::array{&menuButton, &statsButton, &techTreeButton, &nextTurnButton}[size_t(which)]->Get();
}

bool HudButtonBar::IsBlocked(HudButton which) const
{
    // In the same order as HudButton; the menu button has no flag of its own, hence the false.
    const bool isKept[] = {false, blockRefreshingStatsButton, blockRefreshingTechTreeButton, blockRefreshingNextTurnButton};
    return isKept[size_t(which)] || GetButton(which).BlockButton();
}

bool HudButtonBar::RefusesNextTurn() const
{
    ClientBase* const client = GameManager::Client();
    return client && client->GetGameState() && client->IsWaitingForCommand() && !client->IsSpectating() && !client->KeepsOrders();
}

void HudButtonBar::RestNextTurn(float seconds) { nextTurnRestsUntil = Frame::UnscaledTime() + double(seconds); }

bool HudButtonBar::IsNextTurnResting()
{
    if (IsBlocked(HudButton::NextTurn) || !GameManager::Client() || !GameManager::GetGameState()) return false;
    // The match may have moved on while the button still shows the old key, because its look
    // changes only in LateUpdate. A press in that gap would do something other than what the
    // button says, so it counts as resting, and the refresh then starts the regular REST.
    if (nextTurnButton->Key() != ChooseNextTurnLook(*GameManager::Client(), *GameManager::GetGameState()).key) {
        RefreshNextTurnButton(); // it has not said so yet
        return true;
    }
    return Frame::UnscaledTime() < nextTurnRestsUntil;
}

bool HudButtonBar::LeadsOut() const
{
    const GameState* const state = GameManager::GetGameState();
    return state && GameManager::Client() && &ChooseNextTurnLook(*GameManager::Client(), *state) == &EXIT_LOOK;
}

void HudButtonBar::MoveSelectedButton(int offset)
{
    const int first = offset > 0 ? HUD_BUTTON_COUNT - 1 : 0;
    // Adding the count keeps the remainder from going negative: one back from 0 is (0 - 1 + 4) % 4
    // = 3. This holds for offsets down to -4. With nothing selected, forward starts at the last
    // button and backward at the first.
    SetSelectedButton(oldSelectedButton < 0 ? first : (oldSelectedButton + offset + HUD_BUTTON_COUNT) % HUD_BUTTON_COUNT);
}

void HudButtonBar::SetSelectedButton(int selectedButton)
{
    // Stored before the range check, so that -1 clears the memory and the next move starts from an
    // end again.
    oldSelectedButton = selectedButton;
    if (selectedButton < 0 || selectedButton >= HUD_BUTTON_COUNT) return;
    const UIRoundButton& button = GetButton(HudButton(selectedButton));
    UINavigationManager::Select(button.button());
    QuennoriaInput::Omnicursor().AffixToUIElement(&button.rectTransform());
    if (HudScreen* const hud = HudScreen::Current()) hud->SetCurrentSelectable(nullptr);
}

// ---- How they look

void HudButtonBar::RefreshComponents()
{
    RefreshStatsButton();
    RefreshPositionDisplay();
    OnFinishedProcessing();
}

void HudButtonBar::OnFinishedProcessing()
{
    RefreshNextTurnButton();
    RefreshTechTreeButton();
}

void HudButtonBar::RefreshStatsButton()
{
    const PlayerState* const local = GameManager::LocalPlayer();
    if (blockRefreshingStatsButton || !local || PlayerExtensions::GetTribeStyle(*local, *GameManager::GetGameState()) <= 0)
        return;
    statsButton->bgColors.deactiveColor = statsButton->bgColors.deactiveColorHighlighted =
        ClientPlayerExtensions::GetPlayerColor(*local);
    // The player's color was put into the inactive colors, so the button has to be inactive to
    // show it.
    statsButton->SetButtonActive(false);
    head.Request(SpriteData::GetHeadSpriteAddresses(*local));
}

void HudButtonBar::RefreshPositionDisplay() { positionDisplay->object.SetActive(!blockRefreshingStatsButton); }

void HudButtonBar::UpdateTechTreeButton()
{
    ++glowCount;
    SetGlow(*techTreeButton, ChooseTechGlow(*GameManager::LocalPlayer(), *GameManager::GetGameState()));
}

void HudButtonBar::UpdateNextTurnButton()
{
    ++glowCount;
    const GameState& state = *GameManager::GetGameState();
    const NextTurnLook& look = ChooseNextTurnLook(*GameManager::Client(), state);
    // The first look is no change of meaning, so the button can be pressed at once instead of
    // resting for a second.
    const bool isFirstLook = !std::exchange(hasNextTurnLook, true);
    if (nextTurnButton->Key() != look.key) {
        if (!isFirstLook) RestNextTurn(REST);
        nextTurnButton->SetKey(look.key);
        nextTurnButton->SetSprite(UIIconData::Get().GetSprite(look.icon));
    }
    // As long as a unit can still act, the button for ending the turn does not glow. The other
    // looks glow regardless, and the units are not even asked.
    const bool hasMoreToDo = &look == &END_LOOK && PlayerExtensions::AnyUnitCanPerformAction(*GameManager::LocalPlayer(), state);
    SetGlow(*nextTurnButton, hasMoreToDo ? std::nullopt : std::optional(look.color));
    SetBeating(&look == &FINISH_LOOK && !GameManager::Client()->IsSpectating());
}

/// Once the match is decided everybody stands on the map again, and only this button leads on.
void HudButtonBar::SetBeating(bool isBeating)
{
    constexpr float SIZE = 1.12f, SECONDS = 0.6f;
    // Each refresh comes through here; a beat that already runs is left alone, or it would start
    // over each time.
    if (beat.IsRunning() == isBeating) return;
    Object& button = nextTurnButton->object;
    beat.Stop();
    // The beat may be stopped at any size up to 1.12, so the button is set back before it rests or
    // beats anew.
    button.SetScale(1);
    if (isBeating) beat = ScaleTo(button, SIZE, SECONDS, Ease::InOutSine).Loop(Repeat::BackAndForth);
}

void HudButtonBar::UpdateNextTurnEnabled()
{
    // Between two moves of a computer player the pump rests for a frame, which is no end of the wait.
    const bool goesOn = waitingSince && GameManager::IsBotToMove() && !GameManager::Client()->IsSpectating();
    // goesOn can only prolong a wait that has begun, not start one.
    if (!RefusesNextTurn() && !goesOn)
        waitingSince.reset();
    else if (!waitingSince)
        waitingSince = Frame::UnscaledTime();
    // With a wait since 10.0 the button still looks enabled at 10.1 and disabled at 10.3, so short
    // waits do not make it flicker. RefusesNextTurn does not share this delay.
    const bool isEnabled = !waitingSince || Frame::UnscaledTime() - *waitingSince < double(DISABLED_LOOK_DELAY);
    if (nextTurnButton->ButtonEnabled() != isEnabled) nextTurnButton->SetButtonEnabled(isEnabled);
}
