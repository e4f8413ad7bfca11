#pragma once

#include "client/ui/lists/ListNotice.h"
#include "client/ui/screens/UIScreenBase.h"

class NewsDataAdapter;
class Template;

/// What the server has to tell, on cards. Looking at them makes them read.
class NewsScreen final : public Kind<NewsScreen, UIScreenBase> {
public:
    static constexpr const char* LAST_SEEN_KEY = "quennoria_last_seen_news";

    Ref<Object> container;
    Ref<ListNotice> notice;
    const Template* newsItemTemplate = nullptr;
    FIELDS_OF_DERIVED(NewsScreen, UIScreenBase, container, notice, newsItemTemplate)

    void Show(bool instant) override;
    void Hide(bool instant) override;

private:
    Routine Load();
    void ClearCards();
    void OnNewsData(bool success, const NewsDataAdapter& adapter);
};
