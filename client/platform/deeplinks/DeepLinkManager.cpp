/*
 * Turns links into intents and runs them one at a time. Process brings a link to the home loop and
 * parses it, ProcessAsync finds its maker in INTENTS and queues the intent, and ProcessQueuedAsync
 * works the queue off. The queue and processingIntent are used without a lock, so Process is the
 * way in from other threads. Links that arrive before Initialize are queued but not run, as
 * shouldAllowProcessing is still empty.
 */
#include "client/platform/deeplinks/DeepLinkManager.h"

#include "base/Log.h"
#include "client/core/settings/SystemManager.h"
#include "client/platform/deeplinks/CmOAuthCallbackIntent.h"
#include "client/platform/deeplinks/JoinLobbyIntent.h"
#include "client/platform/deeplinks/LinkCmAccountIntent.h"
#include "client/platform/deeplinks/OpenGameIntent.h"
#include "client/platform/deeplinks/ScreenIntents.h"
#include "stage/core/Ref.h"
#include "stage/draw/Window.h"
#include "stage/system/OneRun.h"
#include "stage/system/Preferences.h"

namespace {

using MakeIntent = std::shared_ptr<Intent> (*)(DeepLink);

// Gives the constructors of all intents one signature, so that the table can hold plain function
// pointers.
template<class T> std::shared_ptr<Intent> Make(DeepLink link) { return std::make_shared<T>(std::move(link)); }

const std::map<std::string, MakeIntent> INTENTS{
    {"newgame", nullptr}, // known, and does nothing
    {"cm/v1/verify_account", &Make<LinkCmAccountIntent>},
    {"cm/v1/launch_game", &Make<OpenGameIntent>},
    {"cm_oauth_callback", &Make<CmOAuthCallbackIntent>},
    {"opengame", &Make<OpenGameIntent>},
    {"openstartedgame", &Make<OpenStartedGameIntent>},
    {"multiplayerscreen", &Make<MultiplayerScreenIntent>},
    {"joinlobby", &Make<JoinLobbyIntent>},
    {"opentournament", &Make<OpenTournamentIntent>},
    {"openmatchmakingqueue", &Make<OpenMatchmakingQueueIntent>},
};

} // namespace

DeepLinkManager::DeepLinkManager() = default;
DeepLinkManager::~DeepLinkManager() { LetGo(); }

void DeepLinkManager::Initialize(ShouldAllowProcessingDelegate shouldAllow)
{
    shouldAllowProcessing = std::move(shouldAllow);
    OneRun::OnAsked.Add(*this, &DeepLinkManager::OnAsked);
}

void DeepLinkManager::OnAsked(const std::string& link)
{
    Window::ComeToFront();
    Process(link);
}

// ---- A link comes in

void DeepLinkManager::Process(std::string text)
{
    // On a foreign loop the call posts itself to the home loop, taking the text along. The manager
    // may be gone by the time that runs, hence the check inside.
    if (Loop::CurrentShared() != home)
        return home->Post([manager = Ref(*this), text = std::move(text)] {
            if (manager) manager->Process(text);
        });
    if (std::optional<DeepLink> link = DeepLink::Parse(std::move(text))) ProcessAsync(std::move(*link));
}

Task<> DeepLinkManager::ProcessAsync(DeepLink link)
{
    if (link.host.empty()) co_return Log::Info("[DeepLinking] received empty intent.");
    const auto known = INTENTS.find(link.Name());
    if (known == INTENTS.end()) co_return Log::Info("[DeepLinking] unknown intent: {0}", link.Printed());
    Log::Info("[DeepLinking] processing: {0}", link.Printed());
    if (!known->second) co_return Log::Info("[DeepLinking] could not process intent: {0}", link.Printed());

    // The link is moved into the intent, so its name and printed form have to be used before this.
    std::shared_ptr<Intent> intent = known->second(std::move(link));
    if (AllowsQueuingOfIntent(*intent)) queuedIntents.push_back(std::move(intent));
    // Asked even when the new intent was refused, because older ones may be waiting that can run
    // now.
    if (ShouldProcessQueued()) co_await ProcessQueuedAsync();
}

bool DeepLinkManager::AllowsQueuingOfIntent(const Intent& intent) const
{
    const auto isBlockedBy = [&](const Intent& other) {
        if (intent.CanBeQueuedAfterIntent(other)) return false;
        Log::Verbose("[DeepLinking] Intent {0} was blocked from queue by {1}", intent.Uri.Printed(), other.Uri.Printed());
        return true;
    };
    // IsProcessing comes first, as processingIntent may be null. It also lets a finished intent,
    // which stays in that member, block nothing.
    return !(IsProcessing() && isBlockedBy(*processingIntent)) &&
           std::ranges::none_of(queuedIntents, [&](const auto& queued) { return isBlockedBy(*queued); });
}

// ---- The queue

bool DeepLinkManager::IsProcessing() const
{
    return processingIntent && processingIntent->State == Intent::ProcessState::Processing;
}

bool DeepLinkManager::ShouldProcessQueued() const
{
    // The delegate is tested before it is called, since calling an empty std::function throws.
    return shouldAllowProcessing && !IsProcessing() && shouldAllowProcessing() && !queuedIntents.empty();
}

Task<> DeepLinkManager::ProcessQueuedAsync()
{
    // Whether processing is allowed is not asked again between two intents: once begun, the loop
    // goes on until the queue is empty, including what was added meanwhile.
    while (!queuedIntents.empty()) {
        // Taken out before the wait, because new links may change the vector during it. The local
        // pointer keeps the intent alive even if processingIntent is replaced.
        const std::shared_ptr<Intent> intent = queuedIntents.front();
        queuedIntents.erase(queuedIntents.begin());
        processingIntent = intent;
        co_await intent->ProcessAsync();
        if (processingIntent != intent) co_return; // it was cancelled, and others have gone on since
    }
}

void DeepLinkManager::ProcessIntents()
{
    constexpr const char* WAITING = LinkCmAccountIntent::VERIFICATION_URI_KEY;
    if (Preferences::Has(WAITING) && SystemManager::HasServer()) {
        if (std::optional<DeepLink> link = DeepLink::Parse(Preferences::GetText(WAITING))) {
            // Takes the same path as a fresh link, so it can be refused or made to wait.
            // ProcessAsync looks at the queue itself, which is why this returns at once.
            ProcessAsync(std::move(*link));
            return;
        }
        // Text that can't be parsed is deleted, or it would be tried again on each call. The
        // ordinary queue then gets its turn below.
        Preferences::Remove(WAITING);
        Preferences::Save();
    }
    if (ShouldProcessQueued()) ProcessQueued();
}
