#pragma once

#include "client/hud/actionbar/OrderButtons.h"
#include "client/ui/screens/UIBasicComponent.h"
#include "logic/commands/CommandUtils.h"

class BasicPopup;
class Building;
class Label;
class QuennoriaScrollRect;
class QuickActions;
class Template;
class Tile;
class UIDuplicatedSprites;
class Unit;

/// Slides in when something on the map is selected: a card with its picture, its name and a line of advice, and a button for every
/// order that can be given there. A unit's buttons stand in the tray under the card; those of a tile stand in the ring around it,
/// or in the tray as well where the interface is compact. The HudScreen has one for each layout.
///
/// It follows the selection by InputEvents. Another selection slides the old one out first; the buttons of the new one exist at
/// once, and are made again when it is shown.
class InteractionBar final : public Kind<InteractionBar, UIBasicComponent> {
public:
    NESTED_ENUMERATION(Type, int32_t, None = 0, MobileBar = 1, PcBar = 2);
    NESTED_ENUMERATION(Mode, int32_t, None = 0, Tile = 1, Unit = 2, Building = 3);
    NESTED_ENUMERATION(VisibilityState, int32_t, Hidden = 0, AnimateHide = 1, Showing = 2, AnimatingShow = 3);

    static constexpr float TOP_OFFSET_MARGIN = 10; // below the screen's edge, when it is hidden

    Type type = Type::None;
    float width = 440; // of the card, as far as the screen allows
    Ref<Box> topBarContainer, rosette;
    Ref<UIDuplicatedSprites> duplicatedSprites;
    Ref<Label> header, description;
    Ref<UIButtonBase> infoIcon, closeButton;
    Ref<Box> bottomBar, bottomBarButtonContainer;
    Ref<QuennoriaScrollRect> bottomBarScrollRect;
    const Template *rowButtonTemplate = nullptr, *ringButtonTemplate = nullptr;
    FIELDS_OF(InteractionBar, type, width, topBarContainer, rosette, duplicatedSprites, header, description, infoIcon,
              closeButton, bottomBar, bottomBarButtonContainer, bottomBarScrollRect, rowButtonTemplate, ringButtonTemplate)

    // ---- What is selected (InteractionBar.cpp)

    Mode GetMode() const { return mode; }
    WorldCoordinates Coordinates() const { return coordinates; }
    bool ShouldShow() const;
    bool IsShowing() const { return ShouldShow(); }
    /// What is on the screen is not what is selected.
    bool ShouldRefresh() const { return mode != showingMode || showingTile != tile; }
    bool IsActiveInteractionBar() const;

    void Refresh();
    /// The next selection rewrites the card where it stands.
    void ForceResetMode();
    /// The views of the map may be new ones.
    void UpdateAfterMapRefresh();
    void OnClose();
    /// How often it has made its buttons.
    int32_t BuildCount() const { return buildCount; }

    // ---- Where it stands (BarLayout.cpp). Heights are units above the lower edge of the safe area.

    /// Of the card, once it shows what is selected now.
    float GetTop() const;
    /// Of what lies above a stretch of the screen's lower edge, in pixels: card, rosette or tray; 0 where there is none.
    float GetTopBetween(float from, float to) const;
    /// By how much it stands higher where it would lie on the buttons of the match.
    float ButtonBarOffset() const;
    /// It lies over that pixel of the screen.
    bool Covers(Vec2 screen) const;
    /// Whoever presses there means it, though it takes no press yet, or no more: a button of the ring until that has unfolded, and
    /// the card and its tray while they slide. The ring goes with the map: what was pressed on that may lie elsewhere by now.
    bool Claims(Vec2 press, Vec2 pressedOnMap) const;

    // ---- Its buttons (BarButtons.cpp)

    /// Of the tray or of the ring, the cheapest first. Each has a ButtonOrder beside it.
    const std::vector<Ref<UIRoundButton>>& Buttons() const;
    bool HasButtons() const { return !Buttons().empty(); }
    /// Keys have something to do in it, and be it to read more.
    bool TakesKeys() const { return HasButtons() || mode == Mode::Unit || mode == Mode::Building; }
    bool HasQuickActions() const;
    bool IsShowingQuickActions() const;
    /// Null when none gives exactly that command.
    UIRoundButton* FindButton(const CommandBase& command) const;
    /// What would work the resource if the player learnt one more thing.
    static std::vector<const ImprovementData*> GetSuggestedUnlockableImprovements(ResourceData::Type resource,
                                                                                  const PlayerState& player);

    /// The first one gets the focus, or the info button where there is none; or they lose it.
    void ShowKeySelection(bool shouldShow);
    void MoveSelectedButton(int offset);
    void SetSelectedButton(int index);

    void OnInfoButtonClicked();

    void Init() override;
    void DeInit() override;
    void LateUpdate() override;

private:
    using Order = std::shared_ptr<CommandBase>;

    void Reset();
    void OnTileSelected(Tile* selected);
    void OnBuildingSelected(Building* selected);
    void OnUnitSelected(Unit* selected);
    void OnSelectionCleared();
    void OnWaitingForServer(bool isWaiting);
    void Select(Mode to, Tile* on, Unit* selectedUnit, Building* selectedBuilding);
    void SetTile(Tile* to);
    void RefreshInternal();
    void WriteTexts(const PlayerState& player);
    void OnLanguageChanged();
    void RefreshUnitOptions(const PlayerState& player);
    void RefreshTileOptions(const PlayerState& player);
    void RefreshBuildingOptions(const PlayerState& player);
    void Show(bool instant, bool force);
    void ShowContent();
    void Hide(bool instant, bool hideQuickActions);
    void OnHidden(bool hideQuickActions);
    void OnSlideEnded();

    void Arrange();
    void ArrangeTray();
    float FreeWidth() const;
    float ShownHeight() const;
    float HiddenHeight() const;
    void MakeRoom();

    using Name = std::function<std::string()>;
    UIRoundButton& CreateRoundBottomBarButton(Name name, bool forceToBottom);
    UIRoundButton& CreateOrderButton(const Order& command, Name name, bool forceToBottom);
    void AddUnitActionButtons(const CommandUtils::CommandList& availableActions, const PlayerState& player);
    void AddUpgradeButton(const Order& command, const UnitData& upgrade, const PlayerState& player);
    void AddTrainUnitButtons(const PlayerState& player);
    void AddImprovementButtons(const PlayerState& player);
    void AddSuggestionButtons(const PlayerState& player);
    void AddAbilityButtons(const PlayerState& player);
    void ClearButtons();
    void SortButtons();
    void SetupButtonNavigation();
    void RestoreKeySelection();

    // What a press does (BarOrders.cpp). Commands come by value, for the button that holds one may go meanwhile.
    void ClickedAbility(Order command, bool canShowOverPopup);
    static void ShowCantPerformActionPopup(const CommandBase& command, std::string_view customDescriptionKey = {});
    static void Execute(Order command);
    void ClickedSpawnUnit(Order command, const UnitData& kind);
    void ClickedUpgradeUnit(Order command, const UnitData& kind);
    void ClickedImprovement(std::shared_ptr<BuildCommand> command);
    void OnUnlockableClicked(const ImprovementData& improvement, WorldCoordinates place);
    bool AsksBefore(const Order& command);
    void Offer(BasicPopup& popup, const Order& command, std::string acceptKey, int32_t cost);
    void Ask(BasicPopup& popup);
    void OnPopupAccepted(Order command);

    Ref<Tile> tile, showingTile;
    Ref<Unit> unit;
    Ref<Building> building;
    WorldCoordinates coordinates = WorldCoordinates::NULL_COORDINATES;
    Mode mode = Mode::None, showingMode = Mode::None;
    VisibilityState visibilityState = VisibilityState::Showing;
    std::string headerString, descriptionString;
    OrderButtons buttons; // of the tray
    Ref<QuickActions> quickActions;
    Ref<BasicPopup> activePopup; // that offers a command
    uint32_t activePopupShowing = 0;
    Tween barPositionTween;
    std::vector<Subscription> heard;
    float arrangedFor = 0; // the width of the screen
    int32_t buildCount = 0;
    int roomChecks = 0; // that the camera still owes
    bool forceReset = false;
    bool isRefreshDue = false; // one came during a slide
};
