#pragma once

#include "client/core/seams/IMapScreen.h"
#include "client/ui/screens/UICanvasScalerHelper.h"
#include "client/ui/screens/UIScreenBase.h"
#include "stage/canvas/Group.h"

class AdvisorManager;
class Guid;
class ScreenKeyboardManager;
struct GameStateSummary;
struct GameSummaryViewModel;
struct UIIconData;
enum class CommandType : uint16_t;
enum class StateUpdateReason : int32_t;

/// The screens of one scene, as a stack of which only the top is seen, and the canvases on which they lie.
///
///     UIManager::Instance->ShowScreen(Screens::Settings);
///     UIManager::Instance->OnBack();
///     UIManager::Instance->OpenDeepLink({Screens::Highscore, tribe});
///
/// A scene gets one with the template interface/Interface, and puts its screens below Canvas/Screens there.
class UIManager final : public Kind<UIManager>, public IMapScreen {
public:
    NESTED_ENUMERATION(Type, int32_t, None = 0, StartMenu = 1, Ingame = 2);

    /// The one that was made last.
    static inline Ref<UIManager> Instance;
    static bool Exists() { return static_cast<bool>(Instance); }

    Type type = Type::None;
    Screens startScreen = Screens::None;
    std::vector<Ref<UIBasicComponent>> components; // are set up and taken down with it
    Ref<UICanvasScalerHelper> canvasScalerHelper;
    Ref<Canvas> worldCanvas;            // of a level: for what floats over the map, behind the screens
    Ref<AdvisorManager> advisorManager; // of a level
    FIELDS_OF(UIManager, type, startScreen, components, canvasScalerHelper, worldCanvas | Optional(), advisorManager | Optional())

    // ---- The stack

    /// Puts it on top, unless it is there. Null when the scene has no such screen.
    UIScreenBase* ShowScreen(Screens screen, bool instant = false);
    /// The last one stays.
    void OnBack();
    /// Closes all popups and replaces the stack.
    void OpenDeepLink(UIDeepLinkData link);

    Screens CurrentScreen() const;
    Screens PreviousScreen() const;
    /// No other screen lies over the map.
    static bool IsHudInFront();
    bool IsScreenInStack(Screens screen) const;
    UIScreenBase* GetScreen(Screens screen) const;
    UIScreenBase* GetCurrentScreen() const { return GetScreen(CurrentScreen()); }
    /// Null unless the top one is of exactly that class.
    template<class T> T* TryGetCurrentScreen() const
    {
        UIScreenBase* const screen = GetCurrentScreen();
        return screen && typeid(*screen) == typeid(T) ? static_cast<T*>(screen) : nullptr;
    }

    /// These three show and hide nothing.
    void AddScreenToStack(Screens screen) { screenStack.push_back(screen); }
    void RemoveScreenFromStack(Screens screen);
    void PopCurrentScreen();

    void InitializeUIScreens();
    void DeInitializeUIScreens();

    /// For the next menu that is made.
    static void SetQueuedDeeplink(std::optional<UIDeepLinkData> link) { queuedDeepLinkData = link; }
    static bool HasQueuedDeeplink() { return queuedDeepLinkData.has_value(); }

    /// As soon as the menu's pictures are there. False when there is no manager, or the screen is on top already.
    static bool OpenMultiplayerScreen() { return OpenMenuScreen(Screens::MultiplayerScreen); }
    static bool OpenReplaysScreen() { return OpenMenuScreen(Screens::ReplaysScreen); }
    static bool OpenLadderScreen() { return OpenMenuScreen(Screens::LadderScreen); }
    static bool OpenTournamentScreen() { return OpenMenuScreen(Screens::TournamentScreen); }

    // ---- Online matches (client/online/notices/TurnNotices.cpp)

    /// Behind the curtain. Where the player cannot play online, it leads to the screen that says why. The last one runs when it has
    /// failed and the line is there again, unless the player has turned back.
    static void TryOpenGameMultiplayerGame(const Guid& gameId, std::function<void()> ifFailed = {});
    bool IsShowingTribePickerForGame(const Guid& gameId) const;

    // ---- The canvases; null without a manager, and those of the world in the menu

    static Canvas* GetCanvas();
    static Group* CanvasGroup();
    static Canvas* WorldCanvas();
    static Box* WorldRectTransform();
    static Group* WorldCanvasGroup();
    /// They can be used exactly while the input for the interface is enabled.
    static void UpdateCanvasInteraction();
    static bool ShouldBlockScrollWheelFromZooming();

    /// In units: the window, and what is safe of it.
    static Vec2 GetUISize();
    static float GetUIWidth();
    static float GetUIHeight();

    static const UIIconData& IconData();
    UICanvasScalerHelper& GetCanvasScalerHelper() const { return *canvasScalerHelper; }
    ScreenKeyboardManager* GetScreenKeyboardManager() const;

    // ---- For the advisor, where there is one

    void BlockHints();
    void UnblockHints();
    void SetTutorialCommandType(CommandType commandType);

    // ---- What the map asks

    float InvertedScale() override { return UICanvasScalerHelper::GetInvertedUIScale(); }
    float CoveredTopBetween(float from, float to) override;
    float CoveredBottomBetween(float from, float to) override;
    bool Covers(Vec2 place) override;
    Token ShowHint(HintIconType hint, WorldCoordinates tile, std::function<void()> callback) override;
    bool AllowsWheel() override { return !ShouldBlockScrollWheelFromZooming(); }
    bool AllowsPanning() override;
    bool ShowsLabels() override;
    void HidePopup() override;

    void OnCreated() override;
    void OnEnabled() override { UpdateCanvasInteraction(); }
    void Update() override { RefreshConnectionBanner(); }
    void OnDestroyed() override;

private:
    static bool OpenMenuScreen(Screens screen);
    void OnStartupDone();
    void OnButtonUp(Buttons button);
    void OnReceivedGameSummary(const GameSummaryViewModel& pushed, StateUpdateReason reason);
    void ShowPickTribeNotification(const GameSummaryViewModel& pushed, const GameStateSummary& match);
    void RefreshConnectionBanner();

    static inline std::optional<UIDeepLinkData> queuedDeepLinkData;

    std::vector<Ref<UIScreenBase>> screens;
    std::vector<Screens> screenStack; // from the bottom; one may be there twice
    Token plug;
    bool waitingForConnection = false; // the banner is ours
};
