/*
 * Checks the news from the server's answer to the cards on the screen. Items carry tags in their
 * text, a filter picks those for the platform, version and language, and the screen shows at most
 * 25 of them. The adapter is tested alone first, then the shared data model with its unread badge,
 * then the whole screen with a refusing server, a kept copy and odd content. RecordServer refuses
 * what has no answer laid out, so a test makes the news fail by leaving the answer out.
 */
#include "client/core/StartupManager.h"
#include "client/diagnostics/scripts/Tidiness.h"
#include "client/menus/news/NewsDataModel.h"
#include "client/menus/news/NewsListItem.h"
#include "client/menus/news/NewsScreen.h"
#include "stage/canvas/text/Markup.h"
#include "stage/system/Files.h"
#include "tests/client/menus/results/MenuTest.h"

#include <set>

namespace news_test {

using News = MenuTest;

NewsItem Item(std::string body) { return {.Id = 1, .Date = {}, .Body = std::move(body), .Image = {}, .Link = {}}; }

TEST_F(News, TagsSayForWhomAnItemIs)
{
    struct Case {
        std::string body;
        Platform platform;
        std::string language;
        std::optional<std::string> shown;
    };
    constexpr Platform DESK = Platform::Steam, HANDHELD = Platform::NintendoSwitchWithoutMultiplayer;
    // Tags with a version are measured against this one: under 2.11.3 an item with [!v2.11] is
    // shown, while those with [v2.12] and [v2] are not.
    VersionManager::SetSemanticVersion({{2, 11, 3, 0}});
    // An item without tags is for the desk but not for the handheld, which needs its own tag. Tags
    // also count behind the text, and one that fits is enough: "[de]a[fr]" shows as "a" in French
    // and not at all in English. From "[beta][]a[b c][" the first two brackets go, while "[b c]"
    // and the open one at the end stay as text.
    for (const Case& c : {Case{"[!switch] a", DESK, "en", " a"},
                          {"a", HANDHELD, "en", {}},
                          {"[switch]a", HANDHELD, "en", "a"},
                          {"[switch]a", DESK, "en", {}},
                          {"[android][ios]a", Platform::Ios, "en", "a"},
                          {"[android]a", Platform::AndroidAlpha, "en", {}},
                          {"[de]a[fr]", DESK, "fr", "a"},
                          {"[de]a[fr]", DESK, "en", {}},
                          {"[!en]a", DESK, "en", {}},
                          {"[!en]a", DESK, "de", "a"},
                          {"[vi]a", DESK, "vi", {}},
                          {"[!v2.11]a", DESK, "en", "a"},
                          {"[v2.12]a", DESK, "en", {}},
                          {"[v2]a", DESK, "en", {}},
                          {"[v1." + std::string(40, '9') + "]a", DESK, "en", {}},
                          {"[beta][]a[b c][", DESK, "en", "a[b c]["}}) {
        NewsDataAdapter adapter;
        adapter.ApplyFilter(c.platform, c.language);
        adapter.SetData({Item(c.body)});
        // A count of zero is checked first, so that Get is not called on an empty list; a hidden
        // item then compares as no text.
        EXPECT_EQ(adapter.Count(25) ? adapter.Get(0).Body : std::nullopt, c.shown) << c.body << " in " << c.language;
    }
}

TEST_F(News, TheBadgeCountsThoseForThisDeviceInItsLanguage)
{
    NewsObject news;
    news.News = {Item("a"), Item("[de]b"), Item("c"), Item("[de]d")};
    UseServer().Answer("get_news", news);
    // The first fetch is still under way when the second starts. Both must succeed from a single
    // request.
    const Task<bool> first = NewsDataModel::FetchNews();
    EXPECT_TRUE(Await(NewsDataModel::FetchNews()) && Await(first));
    EXPECT_EQ(server->asked.size(), 1u);

    // Of the first three items one is German, so three unread ones become a badge of two.
    GameManager::SetUnreadNewsCountUnfiltered(3);
    StartupManager::OnNewsLoaded(true, NewsDataModel::Adapter());
    EXPECT_EQ(GameManager::UnreadNewsCount(), 2);
    // The code matches the tag "de" in spite of its capitals and its region. All four items now
    // pass, and asking for nine gives no more than those four.
    NewsDataModel::ApplyLanguageFilter("DE-de");
    EXPECT_EQ(NewsDataModel::Adapter().CountFilteredNumberOfUnreadNews(9), 4);
}

TEST_F(News, ThatCouldNotComeAreAskedForAgain)
{
    // No answer is laid out yet, so the first request is refused and the screen opens with the
    // notice and no cards.
    UseServer();
    NewsScreen& screen = *OpenScreen(Screens::News).Get<NewsScreen>();
    EXPECT_THAT(screen.object.Below<NewsListItem>(), testing::IsEmpty());
    NewsObject news;
    news.News = {Item("a")};
    server->Answer("get_news", news);
    screen.notice->retryButton->OnButtonClicked();
    Run(0.3);
    EXPECT_EQ(screen.object.Below<NewsListItem>().size(), 1u);
    EXPECT_FALSE(screen.notice->IsOn());
}

TEST_F(News, TwentyFiveStandInColumnsAlsoWhenTheServerIsGone)
{
    NewsObject news;
    news.News.emplace();
    // The lengths run unevenly from 10 to 99 letters, for example 10, 47, 84 and 31, so that the
    // cards differ in height.
    for (size_t i = 0; i < 30; ++i) news.News->push_back(Item(std::string(10 + i * 37 % 90, 'n')));
    UseServer().Answer("get_news", news);
    // The first run gets its news from the server. Before the second the answers are cleared and
    // the game restarts, so the same 25 cards must come from what was kept on disk.
    for (int run = 0; run < 2; ++run) {
        GameManager::SetUnreadNewsCount(3);
        const auto cards = OpenScreen(Screens::News).Below<NewsListItem>();
        std::set<float> columns;
        // Cards of one column share their x, so the number of distinct values is the number of
        // columns.
        for (const NewsListItem* const card : cards) columns.insert(card->rectTransform().position.x);
        EXPECT_EQ(cards.size(), 25u);
        EXPECT_EQ(columns.size(), 3u);
        EXPECT_EQ(GameManager::UnreadNewsCount(), 0);
        EXPECT_THAT(Tidiness::CheckFront(), testing::IsEmpty());
        const Object& screen = UIManager::Instance->GetScreen(Screens::News)->object;
        UIManager::Instance->OnBack();
        Run();
        EXPECT_THAT(screen.Below<NewsListItem>(Hidden::Include), testing::IsEmpty()); // nor are their pictures kept
        server->answers.clear();
        Restart();
    }

    ReplaceFile(Paths::GetNewsCachePath(), "[{");
    // The key is removed first, so that finding it afterwards proves that this opening wrote it,
    // even with a broken cache, a refusing server and nothing to show.
    Preferences::Remove(NewsScreen::LAST_SEEN_KEY);
    EXPECT_THAT(OpenScreen(Screens::News).Below<NewsListItem>(), testing::IsEmpty());
    EXPECT_TRUE(Preferences::Has(NewsScreen::LAST_SEEN_KEY));
}

TEST_F(News, WhateverComesMakesAHarmlessCard)
{
    NewsObject news;
    // A million brackets that never close, an item with nothing in it, and the two ends of the
    // range of dates. Each must still get a card, but one that cannot be pressed and shows no
    // time.
    news.News = {Item(std::string(1'000'000, '[')), NewsItem(), Item("soon"), Item("never")};
    (*news.News)[2].Date = std::numeric_limits<int64_t>::max();
    (*news.News)[3].Date = std::numeric_limits<int64_t>::min();
    (*news.News)[3].Link = "file:///etc/passwd";
    UseServer().Answer("get_news", news);

    const auto cards = OpenScreen(Screens::News).Below<NewsListItem>();
    EXPECT_EQ(cards.size(), 4u);
    for (const NewsListItem* const card : cards) EXPECT_FALSE(card->IsEnabled() || card->timeLabel->object.IsActive());

    // Bold and colour survive, while the size and the link are dropped: "a" is bold, "b" is
    // coloured, and the last look has no size of its own.
    const Markup shown(NewsListItem::MakeHarmless("<b>a</b><color=#FF0000>b</color><size=900>c<link=\"x\">d"));
    EXPECT_TRUE(shown.plain.starts_with("ab") && shown.LookAt(0).isBold && shown.LookAt(1).color);
    EXPECT_TRUE(shown.links.empty() && shown.looks.back().size == 0);
}

} // namespace news_test
