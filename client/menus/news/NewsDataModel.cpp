/*
 * Loads the news into one adapter that all callers share. FetchNews starts LoadNewsInternal or
 * joins a load that is still running. A success sets haveCome and holds until Reset; a failure
 * leaves it false, so a later call loads again.
 */
#include "client/menus/news/NewsDataModel.h"

#include "base/Log.h"
#include "base/Text.h"
#include "client/core/GameManager.h"
#include "client/core/events/LocalizationEvents.h"
#include "client/core/storage/CacheManager.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/text/Localization.h"

namespace NewsDataModel {

static NewsDataAdapter adapter;
static Task<bool> loading;
static bool haveCome = false; // else the adapter has at most the copy

static void FollowLanguage(const Languages& language)
{
    ApplyLanguageFilter(Localization::LanguageCodeEnsureFullCultural(language.code));
}

static Task<bool> LoadNewsInternal()
{
    try {
        ServerResponse<NewsObject> response;
        if (BackendAdapter* const backend = GameManager::Instance()->backend) response = co_await backend->GetNews(std::nullopt);
        std::vector<NewsItem> items;
        if (response.Success) {
            if (response.Data && response.Data->News) items = std::move(*response.Data->News);
            // Must come before SetData, which cuts out the tags: the copy keeps them and can be
            // filtered for another language later.
            CacheManager::CacheNews(items);
        } else {
            NetworkUtils::ShowLoaderError(Localization::Get("news.error.failed"), NetworkUtils::RESULT_DURATION);
            Log::Warning("Failed to load news: {0} {1}", response.ErrorMessage.value_or(""), response.ErrorCode);
            // What an earlier load left in the adapter stays as it is.
            if (adapter.DataIsLoaded()) co_return false;
            items = CacheManager::GetCachedNews().value_or(items);
        }
        // Sets platform and language first, because SetData filters with them.
        FollowLanguage(Localization::Language());
        // The listener outlives both a failed load and Reset, so without this test a further load
        // would add it again.
        if (!LocalizationEvents::OnLanguageChanged.Has(&FollowLanguage))
            LocalizationEvents::OnLanguageChanged.Add(&FollowLanguage);
        adapter.SetData(std::move(items));
        co_return haveCome = response.Success;
    } catch (const std::exception& error) {
        Log::Warning("Failed to load news: {0}", error);
        co_return false;
    }
}

const NewsDataAdapter& Adapter() { return adapter; }
bool NewsAreLoaded() { return haveCome; }

Task<bool> FetchNews()
{
    if (haveCome) co_return true;
    if (loading.IsDone()) loading = LoadNewsInternal();
    // A copy of its own, because Reset may replace loading while this call waits.
    const Task<bool> shared = loading;
    co_return co_await shared;
}

void ApplyLanguageFilter(std::string_view languageCode)
{
    if (languageCode.size() < 2)
        return Log::Error("Failed to apply language filter to news ({0}), exception: {1}", languageCode, "the code is too short");
    // "de-DE" becomes "de", the form in which language tags are written.
    adapter.ApplyFilter(QuennoriaBackendAdapter::GetCurrentPlatform(), ToLowerAscii(languageCode.substr(0, 2)));
}

void Reset()
{
    // Stops a load that is still under way, which could otherwise fill the new adapter and set
    // haveCome again.
    std::exchange(loading, {}).Stop();
    adapter = {};
    haveCome = false;
}

} // namespace NewsDataModel
