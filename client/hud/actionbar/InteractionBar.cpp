/*
 * Turns a selection on the map into a card with texts, a picture and order buttons, and slides it
 * in or out. The input events end in Select, which stores mode, tile, unit and building together
 * and calls Refresh; that makes the buttons anew and decides between showing, hiding and waiting.
 * What is selected (mode, tile) is kept apart from what is on the screen (showingMode,
 * showingTile), and a difference between them drives the next step. A slide is not interrupted by
 * a refresh: the request is noted, and OnSlideEnded takes it up once the bar has come to rest.
 */
#include "client/hud/actionbar/InteractionBar.h"

#include "base/Log.h"
#include "base/Text.h"
#include "client/assets/pictures/UISpriteDuplicator.h"
#include "client/core/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/events/InputEvents.h"
#include "client/core/events/LocalizationEvents.h"
#include "client/core/events/SystemEvents.h"
#include "client/core/events/UIEvents.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/hud/actionbar/QuickActions.h"
#include "client/hud/actionbar/tips/SelectionTips.h"
#include "client/hud/actionbar/tips/TileTipGenerator.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Building.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/session/ClientBase.h"
#include "client/ui/kit/geometry/RectExtensions.h"
#include "client/ui/lists/QuennoriaScrollRect.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/InfoButtonManager.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/widgets/TribeInfoButton.h"
#include "logic/model/GameState.h"
#include "stage/canvas/BoxTween.h"
#include "stage/canvas/text/Label.h"

static constexpr float SLIDE_SECONDS = 0.2f;

void InteractionBar::Init()
{
    UIBasicComponent::Init();
    // Clearing has an event of its own: the three handlers for tile, building and unit ignore
    // null, so a null selection leaves the bar as it is.
    heard.push_back(InputEvents::OnTileSelected.Add(*this, [this](Tile* selected) { OnTileSelected(selected); }));
    heard.push_back(InputEvents::OnBuildingSelected.Add(*this, [this](Building* selected) { OnBuildingSelected(selected); }));
    heard.push_back(InputEvents::OnUnitSelected.Add(*this, [this](Unit* selected) { OnUnitSelected(selected); }));
    heard.push_back(InputEvents::OnSelectionCleared.Add(*this, [this] { OnSelectionCleared(); }));
    heard.push_back(GameEvents::OnWaitingForServer.Add(*this, [this](bool isWaiting) { OnWaitingForServer(isWaiting); }));
    heard.push_back(LocalizationEvents::OnLocalizationUpdated.Add(*this, [this] { OnLanguageChanged(); }));
    heard.push_back(SystemEvents::OnScreenSizeChanged.Add(*this, [this](Vec2) { roomChecks = 2; })); // a phone was turned
    infoIcon->OnClickedSignal.Add(*this, &InteractionBar::OnInfoButtonClicked);
    closeButton->OnClickedSignal.Add(*this, &InteractionBar::OnClose);
    infoIcon->SetActive(false);
    // The state starts as Showing, so this first instant hide is what brings it to Hidden; without
    // it the first Show would not count as new and would leave the card unwritten.
    Hide(true, true);
}

void InteractionBar::DeInit()
{
    UIBasicComponent::DeInit();
    Reset();
}

/// It forgets the selection and gives the ring back, for the other bar may take over.
void InteractionBar::Reset()
{
    // Mode, tile and isRefreshDue have to be reset before Hide. An instant hide runs OnSlideEnded
    // at once, and a selection or a due refresh left standing would make it build the bar again
    // while it is being taken down.
    heard.clear();
    mode = Mode::None;
    SetTile(nullptr);
    isRefreshDue = false;
    barPositionTween.Stop();
    if (!IsGone() && bottomBarButtonContainer) Hide(true, true);
}

bool InteractionBar::IsActiveInteractionBar() const
{
    return type == (SettingsUtils::UseCompactUI.Get() ? Type::MobileBar : Type::PcBar);
}

void InteractionBar::OnWaitingForServer(bool)
{
    // The flag itself is ignored. The popup is asked with the number kept for its showing, so that
    // only the offer made from here is told to refresh its buttons.
    if (activePopup && activePopup->IsShowing(activePopupShowing)) activePopup->RefreshButtonState();
}

// ---- What is selected

void InteractionBar::OnTileSelected(Tile* selected)
{
    // A tile with an improvement on it is handled as a building, so Mode::Tile stands for bare
    // tiles alone when the selection comes this way.
    if (selected && selected->GetImprovement()) return OnBuildingSelected(selected->GetImprovement());
    if (selected) Select(Mode::Tile, selected, nullptr, nullptr);
}

void InteractionBar::OnBuildingSelected(Building* selected)
{
    if (selected) Select(Mode::Building, selected->GetTile(), nullptr, selected);
}

void InteractionBar::OnUnitSelected(Unit* selected)
{
    if (selected) Select(Mode::Unit, selected->GetTile(), selected, nullptr);
}

void InteractionBar::OnSelectionCleared()
{
    // The popup goes first, since it offers a command for the selection that is about to be
    // dropped.
    if (activePopup && activePopup->IsShowing(activePopupShowing)) activePopup->Hide();
    Select(Mode::None, nullptr, nullptr, nullptr);
}

void InteractionBar::OnClose()
{
    PopupManager::HideCurrentPopup();
    // The bar does not clear itself here. It hears this event like the other listeners and empties
    // its selection in OnSelectionCleared.
    InputEvents::OnSelectionCleared.Raise();
}

void InteractionBar::Select(Mode to, Tile* on, Unit* selectedUnit, Building* selectedBuilding)
{
    // All four values are replaced before Refresh reads them. Callers pass null for what the mode
    // does not use, so no unit or building of the last selection stays behind.
    mode = to;
    SetTile(on);
    unit = selectedUnit;
    building = selectedBuilding;
    Refresh();
}

void InteractionBar::SetTile(Tile* to)
{
    tile = to;
    // The coordinates are stored beside the tile so that the place is still known when the map's
    // views have been replaced; UpdateAfterMapRefresh looks the new tile up by them.
    coordinates = to ? to->Coordinates() : WorldCoordinates::NULL_COORDINATES;
}

bool InteractionBar::ShouldShow() const
{
    // Whoever passes this test may use tile, and also unit in Mode::Unit or building in
    // Mode::Building, without a null check. The tile's data is not covered and is tested
    // separately.
    return mode != Mode::None && tile && (mode != Mode::Unit || unit) && (mode != Mode::Building || building);
}

void InteractionBar::ForceResetMode()
{
    // The flag makes the next Show write the card again even though the bar is already up. It
    // helps where mode and tile turn out the same as before; another selection still slides the
    // old card out first.
    forceReset = true;
    mode = Mode::None;
}

void InteractionBar::UpdateAfterMapRefresh()
{
    if (mode == Mode::None || !MapRenderer::Current()) return;
    // A copy is needed, because SetTile overwrites coordinates, with NULL_COORDINATES if there is
    // no tile, and the messages below still name the place.
    const WorldCoordinates place = coordinates;
    SetTile(MapRenderer::Current()->GetTileInstance(place));
    // Going through OnTileSelected picks up a new building as well, and falls back to Mode::Tile
    // if the improvement is gone. A unit has no such fallback: without one on the tile the
    // selection is cleared.
    if (tile && mode == Mode::Building) return OnTileSelected(tile.Get()); // the building may have gone
    if (tile && mode == Mode::Unit) unit = tile->GetUnit();
    if (ShouldShow()) return Refresh();
    Log::Error(!tile                ? "Failed to update interaction bar state after reset. No tile at {0}"
               : mode == Mode::Unit ? "Failed to update interaction bar state after reset. No unit at {0}"
                                    : "Failed to update interaction bar state after reset. No building at {0}",
               place);
    InputEvents::OnSelectionCleared.Raise();
}

// ---- What it says of it

void InteractionBar::Refresh()
{
    ClearButtons();
    if (quickActions && quickActions->IsShowing()) quickActions->Hide();
    RefreshInternal();
    // This is computed anew on each refresh, so the one that runs after the slide also takes the
    // mark away. Say a tile is chosen while the old card is leaving: the mark is set, the row is
    // switched off, and at the end of the slide Refresh runs again in state Hidden and shows the
    // tile.
    isRefreshDue = visibilityState == VisibilityState::AnimateHide || visibilityState == VisibilityState::AnimatingShow;
    if (isRefreshDue) { // the row of what is leaving must not show what comes
        bottomBarButtonContainer->object.SetActive(false);
        return;
    }
    // Hide sets showingMode to None, so a selection that still waits differs from it when the
    // slide ends, and OnSlideEnded calls Refresh a second time to show it. A change from one tile
    // to another thus makes the buttons twice.
    if (showingMode != Mode::None && (ShouldRefresh() || !ShouldShow())) return Hide(false, false);
    if (ShouldShow()) Show(false, forceReset);
    // The early returns above skip this line, so a forced rewrite asked for during a slide is kept
    // until a refresh gets as far as showing.
    forceReset = false;
}

void InteractionBar::RefreshInternal()
{
    const PlayerState* const player = GameManager::LocalPlayer();
    // Emptied before the checks, so that a return on the next line leaves no words of the last
    // selection.
    headerString = descriptionString = {};
    if (!player || !ShouldShow() || !tile->Data()) return;
    ++buildCount;
    WriteTexts(*player);
    if (mode == Mode::Unit) RefreshUnitOptions(*player);
    if (mode == Mode::Tile) RefreshTileOptions(*player);
    if (mode == Mode::Building) RefreshBuildingOptions(*player);
    // This comes after all buttons have been made, so it overrides whatever state they were given:
    // in a replay they are seen but cannot be used.
    if (GameManager::Client() && GameManager::Client()->IsReplay()) // nobody can give an order there
        for (const Ref<UIRoundButton>& button : Buttons()) {
            button->SetButtonExpensive(false);
            button->SetButtonActive(false);
        }
    SortButtons();
    SetupButtonNavigation();
}

void InteractionBar::WriteTexts(const PlayerState& player)
{
    const GameState& state = *GameManager::GetGameState();
    if (mode == Mode::Unit) {
        // The strings stay as they were: empty when RefreshInternal has just cleared them, the
        // former words when only the language changed.
        if (!unit->State()) return;
        headerString = SelectionTips::GetUnitTitle(*unit);
        descriptionString =
            SelectionTips::GetUnitTip(unit.Get(), player.Id, CommandUtils::GetUnitActions(state, player, *tile->Data(), true));
        return;
    }
    headerString = mode == Mode::Building ? SelectionTips::GetBuildingTitle(*building, player)
                                          : TileTipGenerator::GetTileTipHeader(*tile->Data(), tile->GetVisualSkinTypeForTile(),
                                                                               player, state, state.GetGameLogicData());
    descriptionString = SelectionTips::GetTileTip(tile.Get(), player);
}

/// The words change where they stand: what is selected, the ring and the focus stay as they are.
void InteractionBar::OnLanguageChanged()
{
    const PlayerState* const player = GameManager::LocalPlayer();
    if (!player || !ShouldShow() || !tile->Data()) return;
    WriteTexts(*player);
    // The name is a function and is called again here to get the words in the new language, so
    // every button needs a ButtonOrder with its name set.
    for (const Ref<UIRoundButton>& button : Buttons())
        button->SetText(LocalizationUtils::CapitalizeString(button->object.Get<ButtonOrder>()->name()));
    // ShowContent would record the new selection as shown while the old card is still on the
    // screen, and the two could no longer be told apart. The fresh strings are kept, and Show
    // writes them when the card comes in.
    if (ShouldRefresh()) return; // it has not come yet
    ShowContent();
    Arrange();
}

void InteractionBar::RefreshUnitOptions(const PlayerState& player)
{
    // With AutoPlay on there are no buttons, here and for tiles and buildings alike, but the card
    // with its texts still appears.
    if (unit->State() && !player.AutoPlay)
        AddUnitActionButtons(CommandUtils::GetUnitActions(*GameManager::GetGameState(), player, *tile->Data(), true), player);
}

void InteractionBar::RefreshTileOptions(const PlayerState& player)
{
    if (player.AutoPlay) return;
    AddImprovementButtons(player);
    AddSuggestionButtons(player);
    AddTrainUnitButtons(player);
}

void InteractionBar::RefreshBuildingOptions(const PlayerState& player)
{
    if (player.AutoPlay) return;
    // The order of these calls settles ties: buttons of equal price stay in the order in which
    // they were added.
    AddTrainUnitButtons(player);
    AddAbilityButtons(player);
    AddImprovementButtons(player);
    AddSuggestionButtons(player);
}

void InteractionBar::ShowContent()
{
    header->SetText(LocalizationUtils::CapitalizeString(Trim(headerString)));
    description->SetText(std::string(Trim(descriptionString)));
    // The text is tested after trimming, so a description of nothing but blanks takes up no room
    // either.
    description->object.SetActive(!description->text.empty());
    if (const Ref<InfoButtonManager> tribes = InfoButtonManager::Instance) {
        tribes->SetTribeInfoButtons(*this, *header, {.adjustPosition = true});
        tribes->SetTribeInfoButtons(*this, *description, {});
    }
    const bool isUnit = mode == Mode::Unit;
    // A unit is drawn from its own object without its status displays and at full alpha; for a
    // tile or building the whole tile is drawn without the units on it.
    UISpriteDuplicator::RenderSprites({.container = duplicatedSprites,
                                       .source = isUnit ? unit->object : tile->object,
                                       .excludeSortingLayer = isUnit ? "UnitStatusDisplays" : "Units",
                                       .forceFullAlpha = isUnit,
                                       .withOutlines = false});
    UIUtils::FitImageContentInParent(duplicatedSprites->rectTransform());
    infoIcon->SetActive(mode != Mode::Tile);
    // From here on ShouldRefresh is false until the selection changes or the bar hides.
    showingMode = mode;
    showingTile = tile;
}

// ---- Sliding

void InteractionBar::Show(bool instant, bool force)
{
    if (HasQuickActions() && !quickActions->IsShowing()) quickActions->Show(false);
    const bool isNew = visibilityState == VisibilityState::Hidden;
    object.SetActive(true);
    bottomBarButtonContainer->object.SetActive(true);
    if (isNew || force) ShowContent();
    // Arranging comes before the height is read, since a tray that has come or gone changes where
    // the card has to stand.
    Arrange();
    RestoreKeySelection();
    Box& box = rectTransform();
    const Vec2 target{box.position.x, ShownHeight()};
    // Refresh does not get here during a slide, so the bar is at rest: it is moved at once, with
    // no tween and no event.
    if (!isNew && !force) return box.SetPosition(target); // it may have got a tray, or lost it

    // Only a hidden bar starts from below with its row scrolled back; a forced one moves from
    // where it stands.
    if (isNew) {
        box.SetPosition({target.x, HiddenHeight()});
        bottomBarScrollRect->SetNormalized(0, 0);
        roomChecks = 2;
    }
    visibilityState = VisibilityState::AnimatingShow;
    barPositionTween.Stop();
    barPositionTween = MoveTo(box, target, SLIDE_SECONDS, Ease::OutQuad).Then([this] {
        visibilityState = VisibilityState::Showing;
        OnSlideEnded();
    });
    if (instant) barPositionTween.Finish();
    UIEvents::OnInteractionBarOpen.Raise(true);
}

void InteractionBar::Hide(bool instant, bool hideQuickActions)
{
    // Cleared as the slide begins, not when it ends, so that a card on its way out no longer
    // counts as shown.
    showingMode = Mode::None;
    showingTile = nullptr;
    roomChecks = 0;
    QuennoriaInput::Omnicursor().RestoreTileAffix();
    if (hideQuickActions && quickActions && quickActions->IsShowing()) quickActions->Hide();
    // The row vanishes at once and only the card slides, because the row may already hold the
    // buttons of the next selection.
    bottomBarButtonContainer->object.SetActive(false);
    barPositionTween.Stop();
    const Vec2 target{rectTransform().position.x, HiddenHeight()};
    if (instant) {
        rectTransform().SetPosition(target);
        OnHidden(hideQuickActions);
    } else {
        visibilityState = VisibilityState::AnimateHide;
        barPositionTween = MoveTo(rectTransform(), target, SLIDE_SECONDS, Ease::InQuad).Then([this, hideQuickActions] {
            OnHidden(hideQuickActions);
        });
    }
    UIEvents::OnInteractionBarOpen.Raise(false);
}

void InteractionBar::OnHidden(bool hideQuickActions)
{
    // The state has to change before OnSlideEnded: in AnimateHide, Refresh would take the bar to
    // be still sliding and put the work off again, with no slide left to end.
    visibilityState = VisibilityState::Hidden;
    if (InfoButtonManager::Instance) InfoButtonManager::Instance->DestroyInfoButtons(*this);
    object.SetActive(false);
    if (hideQuickActions || HasQuickActions()) ClearButtons();
    OnSlideEnded();
}

void InteractionBar::OnSlideEnded()
{
    // Two cases meet here: a refresh that came during the slide, and a selection that waited for
    // the old card to leave. The layout not in use does nothing.
    if ((isRefreshDue || ShouldRefresh()) && IsActiveInteractionBar()) Refresh();
}
