/*
 * Keeps a stack of screen names apart from the screen objects and brings the two together in
 * ShowScreen. OnCreated gathers the objects, sets the scale, initialises what it can and shows the
 * first screen. OnBack and OpenDeepLink change the stack first and then call ShowScreen, which
 * tells the objects what is on top. Instance and the queued link are static, so a link can be left
 * for a menu that does not exist yet. The later methods answer questions about canvases and about
 * what covers the map.
 */
#include "client/ui/screens/UIManager.h"

#include "backend/records/Games.h"
#include "base/Log.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/assets/UIIconData.h"
#include "client/core/GameManager.h"
#include "client/core/StartupManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/events/GameEvents.h"
#include "client/core/seams/Seam.h"
#include "client/core/settings/GameSettingsExtensions.h"
#include "client/hud/HudScreen.h"
#include "client/hud/tutorial/AdvisorManager.h"
#include "client/hud/worldicons/UIWorldIconContainer.h"
#include "client/input/InputManager.h"
#include "client/ui/overlays/ScreenKeyboardManager.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/ScreenCover.h"
#include "stage/draw/Window.h"
#include "stage/system/Preferences.h"

// ---- Its life

void UIManager::OnCreated()
{
    Instance = this;
    if (type == Type::Ingame) plug = Seam<IMapScreen>::Plug(*this);
    InputEvents::OnButtonUp.Add(*this,
                                &UIManager::OnButtonUp); // before the popups, which have to be open still when screens hear it
    BackendEvents::OnReceivedGameSummary.Add(*this, &UIManager::OnReceivedGameSummary);
    for (UIScreenBase* const screen : object.Below<UIScreenBase>(Hidden::Include)) {
        screens.emplace_back(screen);
        screen->object.SetActive(false); // its parts wake when it is first shown
    }
    // Before the screens and components are initialised, so that they can already read the right
    // scale.
    canvasScalerHelper->CalculateUIScale();
    // Only a start menu waits for the startup to be done; its first screen is still asked to show
    // further down, without that wait.
    if (StartupManager::IsReady() || type != Type::StartMenu)
        InitializeUIScreens();
    else
        GameEvents::OnStartupDone.Add(*this, &UIManager::OnStartupDone);
    for (const Ref<UIBasicComponent>& component : components) component->Init();

    // The exchange empties the queue, so a link is followed once. An ingame manager leaves it for
    // the next menu.
    if (queuedDeepLinkData && type == Type::StartMenu) OpenDeepLink(*std::exchange(queuedDeepLinkData, std::nullopt));
    // Also catches a queued link that led nowhere: OpenDeepLink then returns with the stack still
    // empty.
    if (screenStack.empty()) ShowScreen(startScreen);
}

void UIManager::OnStartupDone()
{
    // Unsubscribes first, as the screens are initialised from this event once.
    GameEvents::OnStartupDone.Remove(*this, &UIManager::OnStartupDone);
    InitializeUIScreens();
}

// The plug ends first, so the map no longer reaches this manager while its screens are taken down.
// Components may have been destroyed already, hence the test.
void UIManager::OnDestroyed()
{
    plug.End();
    DeInitializeUIScreens();
    for (const Ref<UIBasicComponent>& component : components)
        if (component) component->DeInit();
}

// Goes by the Initialized flag, so a second call leaves out screens that are set up, and
// DeInitializeUIScreens leaves out those that never were.
void UIManager::InitializeUIScreens()
{
    for (const Ref<UIScreenBase>& screen : screens)
        if (screen && !screen->Initialized) screen->Init();
}

void UIManager::DeInitializeUIScreens()
{
    for (const Ref<UIScreenBase>& screen : screens)
        if (screen && screen->Initialized) screen->DeInit();
}

void UIManager::OnButtonUp(Buttons button)
{
    // Only the top screen hears a button, and none does while a cover is active or this manager is
    // off.
    if (UIScreenBase* const screen = GetCurrentScreen(); screen && IsOn() && !ScreenCover::Current()) screen->OnButtonUp(button);
}

// ---- The stack

UIScreenBase* UIManager::ShowScreen(Screens screen, bool instant)
{
    // Only a repeat of the top is left out. Showing A over A, B gives A, B, A, so going back leads
    // to B.
    if (screenStack.empty() || screenStack.back() != screen) screenStack.push_back(screen);
    Ref<UIScreenBase> target;
    // The other screens hear first which one comes, and the target hears it last. When the scene
    // lacks the target, they are told all the same, the name stays on the stack and the result is
    // null.
    for (const Ref<UIScreenBase>& other : screens) {
        if (!other) continue;
        if (other->screenType == screen)
            target = other;
        else
            other->ShowScreen(screen, instant);
    }
    if (target) target->ShowScreen(screen, instant);
    return target.Get();
}

void UIManager::OnBack()
{
    // With one screen left there is nothing to go back to. Otherwise the name below is on top
    // after the pop, so ShowScreen does not push it again.
    if (screenStack.size() < 2) return;
    PopCurrentScreen();
    ShowScreen(CurrentScreen());
}

void UIManager::OpenDeepLink(UIDeepLinkData link)
{
    // Path and target are both checked before anything changes: a link that fails leaves stack and
    // popups as they were.
    const std::span<const Screens> path = UIConstants::GetDeepLinkPath(link.screen);
    if (path.empty())
        return Log::Error("UIManager :: OpenDeepLink :: Could not find deep link for : {0}, please check UI constants for data",
                          link.screen);
    // The last screen of the path may differ from the one in the link: for StatsScreen it is
    // StartScreen, which gets the link and its payload.
    UIScreenBase* const target = GetScreen(path.back());
    if (!target) return Log::Warning("UIManager :: OpenDeepLink :: This scene has no screen {0}", path.back());
    screenStack.clear();
    PopupManager::RemoveAllPopups();
    // The whole path goes onto the stack, but only its end is shown. After a link to
    // TournamentScreen, OnBack leads to MultiplayerScreen and then to StartScreen.
    screenStack.assign(path.begin(), path.end());
    // Handed over before the screen is shown, so that it can use the link while it opens.
    target->SetDeepLinkData(link);
    ShowScreen(path.back());
}

Screens UIManager::CurrentScreen() const { return screenStack.empty() ? Screens::None : screenStack.back(); }
Screens UIManager::PreviousScreen() const { return screenStack.size() < 2 ? Screens::None : screenStack.end()[-2]; }
bool UIManager::IsScreenInStack(Screens screen) const { return std::ranges::find(screenStack, screen) != screenStack.end(); }

// A cover counts as being in front whatever the stack says. Without a manager, or with an empty
// stack, the map counts as open.
bool UIManager::IsHudInFront()
{
    if (ScreenCover::Current()) return false;
    return !Instance || Instance->CurrentScreen() == Screens::None || Instance->CurrentScreen() == Screens::Hud;
}

UIScreenBase* UIManager::GetScreen(Screens screen) const
{
    for (const Ref<UIScreenBase>& one : screens)
        if (one && one->screenType == screen) return one.Get();
    return nullptr;
}

void UIManager::RemoveScreenFromStack(Screens screen)
{
    // Searched from the top, because a name may be there twice: removing A from A, B, A leaves A,
    // B. The base of a reverse iterator lies one element further on, so it is advanced by one
    // before the erase.
    const auto topmost = std::find(screenStack.rbegin(), screenStack.rend(), screen);
    if (topmost != screenStack.rend()) screenStack.erase(std::next(topmost).base());
}

void UIManager::PopCurrentScreen()
{
    if (screenStack.empty()) throw std::logic_error("There is no screen on the stack");
    screenStack.pop_back();
}

// Loads the pictures first and opens the link afterwards. For MultiplayerScreen the settings of
// the last game type are put in place before the screen opens, with GameType::Multiplayer where
// none was stored.
static Task<> OpenWithMenuPictures(Screens screen)
{
    co_await SpriteAtlasManager::Get().PreloadSpriteAtlases(SpriteAtlasManager::MENU_ATLASES,
                                                            SpriteAtlasManager::SPRITE_ATLAS_LOAD_RETRY_COUNT);
    if (screen == Screens::MultiplayerScreen) {
        const int lastType = Preferences::GetInt("previous_multiplayer_game_type", int(GameType::Multiplayer));
        GameSettings settings;
        GameSettingsExtensions::TryLoadFromDisk(settings, GameType(lastType), GameMode::Custom);
        GameManager::SetPreliminaryGameSettings(settings);
    }
    // Asked again, since the manager may have gone during the wait, or another may have taken its
    // place.
    if (UIManager::Exists()) UIManager::Instance->OpenDeepLink({screen});
}

bool UIManager::OpenMenuScreen(Screens screen)
{
    if (!Exists() || Instance->CurrentScreen() == screen) return false;
    // Nobody waits for this task, so true means that the opening has begun, not that the screen
    // shows.
    OpenWithMenuPictures(screen);
    return true;
}

// ---- The canvases

Canvas* UIManager::GetCanvas() { return Instance ? Instance->object.Get<Canvas>() : nullptr; }
Group* UIManager::CanvasGroup() { return Instance ? Instance->object.Get<Group>() : nullptr; }
// The test for the start menu stands here alone; the box and the group of the world get their null
// through it.
Canvas* UIManager::WorldCanvas() { return Instance && Instance->type != Type::StartMenu ? Instance->worldCanvas.Get() : nullptr; }
Box* UIManager::WorldRectTransform() { return WorldCanvas() ? WorldCanvas()->object.Get<Box>() : nullptr; }
Group* UIManager::WorldCanvasGroup() { return WorldCanvas() ? WorldCanvas()->object.Get<Group>() : nullptr; }

// Has to be called again when the input for the interface is switched, as the groups keep the
// value they were given.
void UIManager::UpdateCanvasInteraction()
{
    for (Group* const group : {CanvasGroup(), WorldCanvasGroup()})
        if (group) group->SetInteractive(InputManager::IsEnabled(InputType::UI));
}

bool UIManager::ShouldBlockScrollWheelFromZooming()
{
    // Looks through the whole stack, so a screen opened over the ingame menu does not free the
    // wheel.
    return Instance && (Instance->IsScreenInStack(Screens::IngameMenu) || Instance->IsScreenInStack(Screens::StatsScreen));
}

// Takes the whole window, while width and height below take the safe area. At scale 2, 1920 pixels
// are 960 units.
Vec2 UIManager::GetUISize() { return Window::Size() / UICanvasScalerHelper::GetUIScale(); }
float UIManager::GetUIWidth() { return Window::SafeArea().width / UICanvasScalerHelper::GetUIScale(); }
float UIManager::GetUIHeight() { return Window::SafeArea().height / UICanvasScalerHelper::GetUIScale(); }

const UIIconData& UIManager::IconData() { return UIIconData::Get(); }
ScreenKeyboardManager* UIManager::GetScreenKeyboardManager() const { return object.Above<ScreenKeyboardManager>(); }

// ---- For the advisor

void UIManager::BlockHints()
{
    if (advisorManager) advisorManager->BlockHints();
}

void UIManager::UnblockHints()
{
    if (advisorManager) advisorManager->UnblockHints();
}

void UIManager::SetTutorialCommandType(CommandType commandType)
{
    if (advisorManager) advisorManager->SetTutorialCommandType(commandType);
}

// ---- What the map asks

float UIManager::CoveredTopBetween(float from, float to)
{
    // The HUD's value is turned round: 0.9 from there becomes 0.1 covered. Without a HUD nothing
    // is covered.
    return HudScreen::Current() ? 1 - HudScreen::Current()->GetCoveredTopArea(from, to) : 0;
}

float UIManager::CoveredBottomBetween(float from, float to)
{
    return HudScreen::Current() ? HudScreen::Current()->GetCoveredBottomArea(from, to) : 0;
}

bool UIManager::Covers(Vec2 place) { return HudScreen::Current() && HudScreen::Current()->Covers(place); }

Token UIManager::ShowHint(HintIconType hint, WorldCoordinates tile, std::function<void()> callback)
{
    return UIWorldIconContainer::ShowHint(hint, tile, std::move(callback));
}

bool UIManager::ShowsLabels() { return GameManager::debugShowGameUI; }
// The tech tree can be panned although it lies over the map; the black fader stops both.
bool UIManager::AllowsPanning() { return !UIBlackFader::IsShowing() && (IsHudInFront() || CurrentScreen() == Screens::TechTree); }
void UIManager::HidePopup() { PopupManager::HideCurrentPopup(); }
