/*
 * Takes one link from start to end and holds the steps that several kinds of link share.
 * ProcessAsync marks the intent as Processing, waits until no game is loading, turns the link away
 * if it needs a server and there is none, and then hands over to HandleAsync of the kind. State is
 * what the steps have in common: after a wait they look at it through ShouldStopProcessing, so a
 * cancel takes effect at the next such look and not at once.
 */
#include "client/platform/deeplinks/Intent.h"

#include "base/Log.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/core/GameManager.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/LoginManager.h"
#include "client/platform/deeplinks/DeepLinkManager.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/Localization.h"
#include "stage/core/Stage.h"
#include "stage/core/Waits.h"

Task<> Intent::ProcessAsync()
{
    // A second call while the first one still waits would run HandleAsync twice.
    if (State == ProcessState::Processing) co_return;
    Log::Info("[DeepLinking] processing intent: {0}", Uri.Printed());
    State = ProcessState::Processing;
    try {
        GameManager::Instance()->TryGiveWay();
        while (GameManager::Instance()->IsLoadingGame()) co_await NextFrame(); // the link before this one may have opened a match
        if (NeedsServer() && !SystemManager::HasServer()) {
            PopupManager::ShowErrorPopup(SystemManager::IsAndroid()
                                             ? Localization::GetErrorMessage(ErrorCode::LoginFailedServerAccessNotSupported)
                                             : Localization::Get("deeplink.noserver"));
            State = ProcessState::Failed;
            co_return;
        }
        co_await HandleAsync();
    } catch (const std::exception& error) {
        Log::Error("[DeepLinking] {0} has failed: {1}", Uri.Printed(), error);
        State = ProcessState::Failed;
    }
}

bool Intent::IsInMatch() { return Stage::Scene() == GameManager::LEVEL_SCENE; }

Guid Intent::ParseId() const
{
    const auto query = Uri.QueryMap();
    const auto id = query.find("id");
    // A missing id and one that does not parse both give the empty Guid, so callers need only test
    // IsEmpty.
    return id == query.end() ? Guid() : Guid::Parse(id->second).value_or(Guid());
}

Task<bool> Intent::ReturnToStartScene(std::string ifFailed, std::string ifCancelled)
{
    // Read before ReturnToMenu. If no level was loaded, the start scene is not requested here, and
    // the check of the scene below decides alone.
    const bool canLeave = GameManager::Instance()->IsLevelLoaded();
    GameManager::ReturnToMenu();
    if (canLeave) co_await GameManager::LoadStartScene();
    if (!ifCancelled.empty() && ShouldStopProcessing()) {
        Log::Verbose("{0}", ifCancelled);
        co_return false;
    }
    if (Stage::Scene() != GameManager::START_SCENE) {
        Log::Error("{0}", ifFailed);
        co_return false;
    }
    co_return true;
}

Task<bool> Intent::EnsureLoggedIn(std::string ifFailed, std::string ifCancelled)
{
    const QuennoriaBackendAdapter& backend = QuennoriaBackendAdapter::Instance();
    if (backend.IsConnected()) co_return true;
    co_await GameManager::GetLoginManager().LoginAsync(true, false);
    // A cancel outweighs a login that has worked: the result is false even if the connection now
    // stands.
    if (ShouldStopProcessing()) {
        Log::Verbose("{0}", ifCancelled);
        co_return false;
    }
    if (!backend.IsConnected()) Log::Warning("{0}", ifFailed);
    // The connection decides, not the end of LoginAsync, which may also return without one.
    co_return backend.IsConnected();
}

Task<> Intent::OpenMenuScreen(bool (*open)())
{
    // With the pictures there, the screen comes at once.
    co_await SpriteAtlasManager::Get().PreloadSpriteAtlases(SpriteAtlasManager::MENU_ATLASES,
                                                            SpriteAtlasManager::SPRITE_ATLAS_LOAD_RETRY_COUNT);
    open();
}

bool Intent::IsNewcomer() { return SystemManager::IsOnlineMultiplayerSupported() && !SettingsUtils::HasServerConsent.Get(); }

static Task<> ComeBackOnceOnline(DeepLinkManager& links, std::string link)
{
    // Looks once a frame. Being online is tested before the screen, so a player who comes online
    // and leaves the screen within one frame still gets the link.
    while (!GameManager::IsMultiplayerEnabled()) {
        if (!UIManager::Exists() || UIManager::Instance->CurrentScreen() != Screens::MultiplayerScreen) co_return;
        co_await NextFrame();
    }
    links.Process(link);
}

Task<> Intent::AskToGoOnline()
{
    co_await OpenMenuScreen(&UIManager::OpenMultiplayerScreen);
    // Not awaited, so the intent may be closed while this waits. It therefore works on a copy of
    // the text and touches nothing of the intent.
    ComeBackOnceOnline(GameManager::GetDeepLinkManager(), Uri.text);
}

// Processed means that the link is done with, not that something has opened: several kinds come
// here after a failed step too.
void Intent::Close()
{
    Log::Info("[DeepLinking] processed intent.");
    State = ProcessState::Processed;
}
