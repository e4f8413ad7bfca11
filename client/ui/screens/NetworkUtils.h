#pragma once

#include "base/Token.h"
#include "client/ui/text/Localization.h"
#include "stage/core/Color.h"

class PullToRefresh;

/// The banner at the upper edge that says that the game waits for the server, or what went wrong there. A wait that ends before
/// its delay is never seen.
///
///     NetworkUtils::ShowLoader();
///     const auto response = co_await asking;
///     NetworkUtils::HideLoader();
///     NetworkUtils::ShowLoaderNetworkError(response, 2);
///
/// Delays are milliseconds. Durations are seconds; 0 is until HideLoader.
class NetworkUtils {
public:
    static constexpr int DEFAULT_DELAY = 400;
    static constexpr float RESULT_DURATION = 2;

    static void ShowLoader(int delay = DEFAULT_DELAY, float duration = 0);
    static void ShowLoader(std::string message, int delay, float duration = 0);
    static void ShowLoader(std::string message, Color color, int delay, float duration = 0);

    /// The same, until the token goes: however the wait ends, no banner is left. An error that came meanwhile has its time.
    static Token HoldLoader(std::string_view key = "onlineview.loading.title", int delay = DEFAULT_DELAY);

    /// At once, in the place of all that waits.
    static void ShowLoaderError(std::string message, float duration);
    /// These two say nothing of a success.
    static void ShowLoaderError(ErrorCode code, float duration);
    static void ShowLoaderNetworkError(const Response auto& response, float duration)
    {
        if (!response.Success) ShowLoaderError(Localization::GetErrorMessage(response), duration);
    }

    /// Nothing has been shown or hidden since the last error.
    static bool WasLastAnError();
    /// What the banner has said of it, however long ago.
    static const std::string& LastError();
    /// From now on the banner says when that list has been pulled far enough.
    static void TellOfPulling(PullToRefresh& list);
    /// The list that was pulled goes back up when the token goes.
    static Token HoldPulled(PullToRefresh& list);

    static void HideLoader();
    /// What still waits for its delay will not come; what shows stays.
    static void CancelLoader();
};
