/*
 * Shows the news as cards and marks them as read. Show starts Load, which waits for NewsDataModel
 * and passes the adapter to OnNewsData; that builds the cards or puts a notice in their place.
 * Hide destroys the cards, so they are made anew each time.
 */
#include "client/menus/news/NewsScreen.h"

#include "base/Clock.h"
#include "client/assets/backdrops/StartSceneBg.h"
#include "client/core/GameManager.h"
#include "client/menus/news/NewsDataModel.h"
#include "client/menus/news/NewsListItem.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/ui/lists/ListNotice.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/screens/UINavigationManager.h"
#include "stage/core/Template.h"
#include "stage/system/Preferences.h"

void NewsScreen::Show(bool instant)
{
    StartSceneBg::SetBright(false);
    UIScreenBase::Show(instant);
    // Sent before Load, because OnNewsData sets the unread count to 0 and the badge would then be
    // reported as off.
    GameManager::GetAnalyticsManager().SendEvent("news", {{"badge", GameManager::UnreadNewsCount() > 0 ? "on" : "off"}});
    Load();
}

void NewsScreen::Hide(bool instant)
{
    if (Showing()) NetworkUtils::HideLoader();
    UIScreenBase::Hide(instant);
    ClearCards();
}

/// Their pictures go with them.
void NewsScreen::ClearCards()
{
    for (Object* const card : container->Children()) card->Destroy();
}

Routine NewsScreen::Load()
{
    if (!NewsDataModel::NewsAreLoaded()) notice->ShowLoading();
    const bool success = co_await NewsDataModel::FetchNews();
    OnNewsData(success, NewsDataModel::Adapter());
}

void NewsScreen::OnNewsData(bool success, const NewsDataAdapter& adapter)
{
    // Load can run again from the retry button, so earlier cards are removed first.
    ClearCards();
    const int count = adapter.Count(NewsDataAdapter::MAX_NEWS_ITEMS);
    for (int i = 0; i < count; ++i) newsItemTemplate->Make(*container).Get<NewsListItem>()->SetData(adapter.Get(i));

    // Items count for more than success: after a failed fetch a cached copy is still shown, and a
    // retry is offered only when there is nothing.
    if (count > 0) {
        notice->Hide();
        SetDefaultSelectable(container->Children().front()->Get<Control>());
        UINavigationManager::Select(DefaultSelectable());
    } else if (success)
        notice->ShowEmpty("news.empty", "news.empty.hint");
    else
        notice->ShowFailed(Localization::Get("news.error.failed"), [this] { Load(); });

    Preferences::SetText(LAST_SEEN_KEY, Clock::ServerNow().ToString());
    Preferences::Save();
    GameManager::SetUnreadNewsCount(0);
}
