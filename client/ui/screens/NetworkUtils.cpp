/*
 * Puts network messages into one banner, either at once or after a delay held by a coroutine. The
 * overloads of ShowLoader end in the one with a colour, which starts a waiting task or replaces
 * those that wait. The tasks, the error flag and the last error text are shared by all callers, so
 * one caller's HideLoader also ends another's wait.
 */
#include "client/ui/screens/NetworkUtils.h"

#include "base/Task.h"
#include "client/hud/notifications/NotificationManager.h"
#include "stage/canvas/controls/PullToRefresh.h"

namespace {

std::vector<Task<>> delayedLoaders;
bool wasLastAnError = false;
std::string lastError;

Task<> ShowBannerLater(std::string message, Color color, int delay, float duration)
{
    // Dividing by a double keeps the fraction: 400 becomes 0.4 seconds, where whole numbers would
    // give 0.
    co_await Wait(TimeSpan::FromSeconds(delay / 1000.0));
    NotificationManager::NetworkAlert(std::move(message), color, duration);
}

} // namespace

void NetworkUtils::ShowLoader(int delay, float duration)
{
    ShowLoader(Localization::Get("onlineview.loading.title"), delay, duration);
}

void NetworkUtils::ShowLoader(std::string message, int delay, float duration)
{
    ShowLoader(std::move(message), NotificationManager::NETWORK_ALERT_COLOR, delay, duration);
}

void NetworkUtils::ShowLoader(std::string message, Color color, int delay, float duration)
{
    wasLastAnError = false;
    if (delay < 1) {
        CancelLoader();
        return NotificationManager::NetworkAlert(std::move(message), color, duration);
    }
    // Finished tasks are dropped here, so the list does not grow with each wait that ran its
    // course.
    std::erase_if(delayedLoaders, [](const Task<>& loader) { return loader.IsDone(); });
    delayedLoaders.push_back(ShowBannerLater(std::move(message), color, delay, duration));
}

Token NetworkUtils::HoldLoader(std::string_view key, int delay)
{
    ShowLoader(Localization::Get(key), delay);
    // The flag is read when the token ends, not now: an error shown since then keeps its banner.
    return Token([] {
        if (!wasLastAnError) HideLoader();
    });
}

void NetworkUtils::ShowLoaderError(std::string message, float duration)
{
    // Copied before the message is moved away. The flag is set last, because ShowLoader clears it.
    lastError = message;
    ShowLoader(std::move(message), NotificationManager::NETWORK_ERROR_COLOR, 0, duration);
    wasLastAnError = true;
}

bool NetworkUtils::WasLastAnError() { return wasLastAnError; }
const std::string& NetworkUtils::LastError() { return lastError; }

void NetworkUtils::ShowLoaderError(ErrorCode code, float duration)
{
    if (code != ErrorCode::Success) ShowLoaderError(Localization::GetReason(code, std::nullopt), duration);
}

void NetworkUtils::TellOfPulling(PullToRefresh& list)
{
    list.OnFarEnough.Add(list, [] { ShowLoader(Localization::Get("onlineview.reloading.release"), 0); }).Forget();
    list.OnCancelled.Add(&HideLoader);
}

Token NetworkUtils::HoldPulled(PullToRefresh& list)
{
    // The list may be gone before the token ends; then there is nothing to pull back.
    return Token([pulled = Ref(list)] {
        if (pulled) pulled->End();
    });
}

void NetworkUtils::HideLoader()
{
    wasLastAnError = false;
    CancelLoader();
    NotificationManager::HideNetworkAlert();
}

void NetworkUtils::CancelLoader()
{
    // The shared list is emptied before the first task is stopped.
    for (Task<>& loader : std::exchange(delayedLoaders, {})) loader.Stop();
}
