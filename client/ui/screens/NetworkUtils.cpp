#include "client/ui/screens/NetworkUtils.h"

#include "base/Clock.h"
#include "base/Task.h"

namespace {

std::vector<Task<>> delayedLoaders;
std::optional<NetworkUtils::Banner> banner;
double bannerSince = 0;

void ShowBanner(NetworkUtils::Banner shown)
{
    banner = std::move(shown);
    bannerSince = Clock::Seconds();
}

Task<> ShowBannerLater(NetworkUtils::Banner shown, int delay)
{
    co_await Wait(TimeSpan::FromSeconds(delay / 1000.0));
    ShowBanner(std::move(shown));
}

} // namespace

void NetworkUtils::ShowLoader(int delay, float duration)
{
    ShowLoader(Localization::Get("onlineview.loading.title"), delay, duration);
}

void NetworkUtils::ShowLoader(std::string message, int delay, float duration)
{
    ShowLoader(std::move(message), NETWORK_ALERT_COLOR, delay, duration);
}

void NetworkUtils::ShowLoader(std::string message, Color color, int delay, float duration)
{
    if (delay < 1) {
        CancelLoader();
        return ShowBanner({std::move(message), color, duration});
    }
    std::erase_if(delayedLoaders, [](const Task<>& loader) { return loader.IsDone(); });
    delayedLoaders.push_back(ShowBannerLater({std::move(message), color, duration}, delay));
}

void NetworkUtils::ShowLoaderError(std::string message, float duration)
{
    ShowLoader(std::move(message), NETWORK_ERROR_COLOR, 0, duration);
}

void NetworkUtils::ShowLoaderError(ErrorCode code, float duration)
{
    if (code != ErrorCode::Success) ShowLoaderError(Localization::GetErrorMessage(code), duration);
}

void NetworkUtils::HideLoader()
{
    CancelLoader();
    banner.reset();
}

void NetworkUtils::CancelLoader()
{
    for (Task<>& loader : std::exchange(delayedLoaders, {})) loader.Stop();
}

std::optional<NetworkUtils::Banner> NetworkUtils::Due()
{
    const bool isOver = banner && banner->duration > 0 && Clock::Seconds() - bannerSince >= double(banner->duration);
    return isOver ? std::nullopt : banner;
}
