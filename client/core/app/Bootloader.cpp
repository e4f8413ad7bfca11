/*
 * Takes the client from a bare process to its first real scene in one coroutine. Boot sets up
 * logging and the window, may play the splash, builds the overlay, the console and the tools,
 * reads the variables, and leaves the rest to SetUpGame, which makes the GameManager and opens the
 * scene. The order matters: the console takes its size from the overlay, and the final log level
 * comes from the variables. A std::exception thrown inside Boot's try block ends the run with a
 * message instead of a half-built game.
 */
#include "client/core/app/Bootloader.h"

#include "base/Attempt.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/assets/UIIconData.h"
#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/core/settings/Config.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/core/storage/Paths.h"
#include "client/core/storage/VersionMigration.h"
#include "client/diagnostics/console/DebugCanvas.h"
#include "client/diagnostics/console/DebugConsole.h"
#include "client/diagnostics/console/DeveloperTools.h"
#include "client/diagnostics/overlay/DebugOverlay.h"
#include "client/diagnostics/report/EngineLogger.h"
#include "client/menus/start/SplashController.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/platform/DeepLink.h"
#include "client/platform/GraphicsUtils.h"
#include "client/platform/NativeHelpers.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/ui/kit/ColorConstants.h"
#include "client/ui/text/Localization.h"
#include "logic/model/bytes/VersionManager.h"
#include "stage/core/Stage.h"
#include "stage/core/Template.h"
#include "stage/core/Waits.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Window.h"
#include "stage/system/OneRun.h"
#include "stage/system/Preferences.h"
#include "stage/system/System.h"

namespace {

// ReadAhead and SetUpGame share this list, so what is asked for during the splash is what the
// preload later waits for.
const std::vector<std::string> ATLASES{ResourceSpriteAtlas::STARTSCENE,
                                       ResourceSpriteAtlas::UI,
                                       ResourceSpriteAtlas::UNITS,
                                       ResourceSpriteAtlas::HEADS,
                                       ResourceSpriteAtlas::TERRAIN_FEATURES,
                                       ResourceSpriteAtlas::TERRAIN_BUILDINGS};

/// Whoever asks for these later finds them there.
void ReadAhead()
{
    for (const std::string& atlas : ATLASES) Atlas::Load(atlas);
    Atlas::Load("Extras"); // the paper of all screens
    AudioManager::LoadClips();
}

// Each stored version is replaced only after its migration has succeeded. After a failure the old
// number stays, so the next start tries the same step again, and the boot goes on with an error in
// the log. Where no semantic version is stored, the migration starts from 0.0.0.0.
void VerifyVersion()
{
    Log::Info("[Bootloader] Verifying version...");
    Log::Verbose("[VersionManager] GameVersion is {0}", VersionManager::GAME_VERSION);
    if (VersionMigration::MigrateGameVersion(Preferences::GetInt("GameVersion"), VersionManager::GAME_VERSION))
        Preferences::SetInt("GameVersion", VersionManager::GAME_VERSION);
    else
        Log::Error("GameVersion migration failed");

    const std::string version = VersionManager::SemanticVersion().ToString();
    if (VersionMigration::MigrateSemanticVersion(Preferences::GetText("SemanticVersion", "0.0.0.0"), version))
        Preferences::SetText("SemanticVersion", version);
    else
        Log::Error("SemanticVersion migration failed");
    Preferences::Save();
}

/// Only for those who want to see something of them.
void SetupDeveloperTools()
{
    const auto isOn = [](const ConfigVar& variable) { return variable.IntValue() > 0; };
    if (!Config::IsDeveloper() && !isOn(Config::showFPS) && !isOn(Config::showClientState) && !isOn(Config::debugTileInfo))
        return;
    Object& tools = Object::Make("[Developer Tools]");
    // SetUpGame leaves the Boot scene at its end, and the tools have to outlive that change.
    tools.survives = true;
    tools.Add<DeveloperTools>();
}

/// In a scene for trying things out, where nobody else does. The menu's follow links.
void HearLaterStarts()
{
    const auto answer = [](const std::string& text) {
        // The scene is asked for at each call and not when the handler is added, because the
        // player may have moved on to the menu or a level by then.
        if (Stage::Scene() == GameManager::START_SCENE || Stage::Scene() == GameManager::LEVEL_SCENE) return;
        Window::ComeToFront();
        if (const std::optional<DeepLink> link = DeepLink::Parse(text))
            Log::Info("[Bootloader] No link is followed here: {0}", link->Printed());
    };
    // Tied to the GameManager, which survives the change of scenes while the Bootloader's scene is
    // left. SetUpGame must therefore have made it before this runs.
    OneRun::OnAsked.Add(*GameManager::Instance(), answer).Forget();
}

/// In the system's own window and in English: our pictures or our texts may be what is missing.
void GiveUpBooting(const std::exception& error)
{
    Log::Exception(error);
    System::Current().ShowMessage(
        "Quennoria cannot start",
        Format("Some of the game's files are missing or damaged. Please install it again; your matches are safe.\n\n{0}",
               error.what()));
    // A non-zero code tells whoever started the program that it did not end well.
    Stage::exitCode = 1;
    Stage::Quit();
}

} // namespace

Task<> Bootloader::Boot()
{
    AnalyticsManager::OnRunTimeMethodLoad();
    NativeHelpers::InitScrollWheelListener();
    EngineLogger& logger = EngineLogger::Install();
    logger.LogLevel = engineLogLevel;
    logger.StackTraceLevel = stackTraceLevel;
    GraphicsUtils::SetMSAAEnabled(SettingsUtils::UseAntiAliasing.Get());
    if (SettingsUtils::FullScreen.Get()) Window::SetFullScreen(true);
    if (const std::string scene = Config::scene.Value(); !scene.empty()) sceneToLoad = scene;
    // A scene named in the variables skips the splash, even where the system would show one. A
    // sceneToLoad that was set only on the object does not.
    const bool showsSplash = SystemManager::ShouldShowSplash() && Config::scene.Value().empty();
    try {
        Camera::Main()->background = showsSplash ? Color::Named("Night") : ColorConstants::pink;
        if (showsSplash) co_await PlaySplash();
        Log::Info("[Bootloader] Initializing...");
        // The key is tested rather than the value, so a language that the player has chosen
        // earlier is left alone.
        if (!Preferences::Has(SettingsUtils::Language.key)) // at the first start the game speaks as the device does
            SettingsUtils::Language.Set(std::string(Localization::LANG_CODE_AUTO));
        Localization::Init();
        // Must come before SetupConsole, which logs an error and makes no console when there is no
        // overlay.
        SetupOverlay();
        SetupConsole();
        SetupDebugCanvas();
        SetupDeveloperTools();
        Log::Info("[Bootloader] Loading ConfigVars...");
        Attempt(&Config::Load); // one can play without that file
        DebugConsole::Instance()->SetReadWriteVariableDelegates(&Config::DebugTryReadVariable, &Config::DebugTryWriteVariable,
                                                                &Config::DebugGetVariableNames);
        Localization::warnOnMissingKey = Config::GetBool("logWarningOnMissingLocalizationKey", false);
        DebugConsole::TickUpdate(true);

        Log::Info("[Bootloader] Setting up BackendAdapter");
        QuennoriaBackendAdapter::Instance();

        const auto level = static_cast<Logger::LoggingLevel>(Config::engineLogLevel.IntValue());
        Log::Info("[Bootloader] Logging level: {0}", level);
        // Replaces the level that the field gave at the top of Boot. The message just above still
        // went out under the old one.
        logger.LogLevel = level;

        // Comes before SetUpGame, so the migrations have had their turn on the stored data before
        // the GameManager and its managers start to use it.
        VerifyVersion();
        Paths::BringHomeWhatBelongsToTheDevice();
        co_await SetUpGame();
    } catch (const std::exception& error) {
        GiveUpBooting(error);
    }
}

// Uses the time of the splash for loading: the files are requested once it plays, and the loop
// then hands back one frame after another until the splash reports that it is finished.
Task<> Bootloader::PlaySplash()
{
    SplashController& splash = *Template::Get("menus/start/Splash").Make(object).Get<SplashController>();
    splash.Play(*Camera::Main(), {});
    ReadAhead();
    // The exchange sets the new value at once and keeps the former one in the lambda. The token
    // runs the lambda when it goes out of scope, so the old value comes back on every way out of
    // this coroutine, an exception included.
    const Token atOnce([before = std::exchange(Atlas::longestHold, 0.004)] { Atlas::longestHold = before; });
    while (splash.state != SplashController::State::Finished) co_await NextFrame();
    splash.object.Destroy();
}

void Bootloader::SetupOverlay()
{
    Log::Info("[Bootloader] Loading debug overlay...");
    Object& overlay = Template::Get("tools/DebugOverlay").Make();
    overlay.name = "[Debug Overlay]";
    overlay.Get<DebugOverlay>()->Init(Window::Width(), Window::Height());
}

void Bootloader::SetupConsole() const
{
    if (!DebugOverlay::Instance()) return Log::Error("[Bootloader] Trying to load DebugConsole before loading the Debug Overlay");
    Log::Info("[Bootloader] Loading debug console...");
    Object& made = Template::Get("tools/DebugConsole").Make();
    made.name = "[Debug Console]";
    DebugConsole& console = *made.Get<DebugConsole>();
    console.Init();
    // Leaves four of the overlay's rows free: with a height of 40 the console gets 36.
    console.Resize(DebugOverlay::Width(), DebugOverlay::Height() - 4);
    if (Config::IsDeveloper()) DebugConsole::Logger::Install().LogLevel = debugConsoleLogLevel;
}

void Bootloader::SetupDebugCanvas()
{
    Object& panel = Template::Get("tools/DebugCanvas").Make();
    panel.name = "[Debug Canvas]";
    panel.Get<DebugCanvas>()->Init();
}

Task<> Bootloader::SetUpGame()
{
    Log::Info("[Bootloader] Loading GameManager...");
    // Initialize uses the analyticsManager that OnCreated makes, so the component has to be added
    // before it is called.
    Object::Make("[GameManager]").Add<GameManager>().Initialize();

    // Started here but awaited only after the atlases, so that sounds and pictures load side by
    // side.
    const Task<> sounds = AudioManager::LoadClips();
    const bool isThere =
        co_await SpriteAtlasManager::Get().PreloadSpriteAtlases(ATLASES, SpriteAtlasManager::SPRITE_ATLAS_LOAD_RETRY_COUNT);
    // Missing pictures end the boot: the exception goes to the handler in Boot, which shows the
    // message and quits.
    if (!isThere)
        throw std::runtime_error(
            Format("Failed to load atlases used in start game. Is first time {0}", SettingsUtils::IsFirstTime.Get()));
    const UIIconData& icons = UIIconData::Get();
    SystemManager::LoadCursors(icons.GetCursor("Default"), icons.GetCursor("Hover"));
    co_await sounds;
    if (!sceneToLoad.empty() && sceneToLoad != GameManager::START_SCENE) HearLaterStarts();
    Stage::Open(sceneToLoad.empty() ? GameManager::START_SCENE : sceneToLoad);
}
