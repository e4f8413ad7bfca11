#pragma once

#include "backend/records/Highscores.h"
#include "client/ui/screens/UIScreenBase.h"

class ListNotice;
class PullToRefresh;
class StatsRowView;
class Template;
class UIHorizontalList;
struct ConnectionChangeEvent;

/// Everybody's best matches of Perfection, of all tribes or of one. Each list is fetched once, and again when it is pulled down or the
/// player has a new score on it. A link to it names the tribe to begin with.
class HighScoreScreen final : public Kind<HighScoreScreen, UIScreenBase> {
public:
    using Scores = std::vector<HighscoreViewModel>;

    Ref<PullToRefresh> refresher;
    Ref<UIHorizontalList> horizontalList;
    Ref<Object> content;
    Ref<ListNotice> notice;
    const Template* rowTemplate = nullptr;
    FIELDS_OF_DERIVED(HighScoreScreen, UIScreenBase, refresher, horizontalList, content, notice, rowTemplate)

    /// 0 is that of all tribes.
    void OnhorizontalListChanged(int index);
    /// What has come before is shown at once. The server is asked for one list at a time; whatever is selected when that has come
    /// is shown, or asked for next.
    Task<> LoadHighScoreData(bool refresh);
    /// In the place of all rows.
    void ShowScores(const Scores& scores);

    void Show(bool instant) override;
    void Hide(bool instant) override;
    void OnDeeplinkData(const UIDeepLinkData& link) override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    struct Category {
        std::optional<int32_t> tribe;
        std::optional<Scores> scores; // none until they have come
    };

    void Initialize();
    void ClearList();
    /// Also an answer that is under way.
    void ForgetScores();
    void OnBackendConnectionChanged(ConnectionChangeEvent change);
    Task<> OnRefreshGames();
    Category& Selected() { return categories.at(static_cast<size_t>(selectedCategoryIndex)); }

    std::vector<Category> categories;
    int selectedCategoryIndex = 0;
    int timesForgotten = 0;
    bool isLoading = false, isConnectingBannerShowing = false;
    std::vector<Ref<StatsRowView>> rows; // those that are not needed are switched off
    Subscription heardConnection;
};
