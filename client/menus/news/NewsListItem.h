#pragma once

#include "client/ui/buttons/UIBasicButton.h"
#include "client/ui/text/TextLocalizer.h"

#include <string>

class Image;
class Texture;
struct NewsItem;

/// One item of the news on a card. With a link it is a button; without one it is a quiet sheet, over which the focus still walks.
class NewsListItem final : public Kind<NewsListItem, UIBasicButton> {
public:
    Ref<TextLocalizer> bodylabel, timeLabel;
    Ref<Object> linkSign;
    Ref<Image> image; // shown once it has come
    FIELDS_OF_DERIVED(NewsListItem, UIBasicButton, bodylabel, timeLabel, linkSign, image)

    /// No longer than a card can be. Of its tags it keeps those for bold, underline and colour; all others become text.
    static std::string MakeHarmless(std::string_view body);

    void SetData(const NewsItem& item);

private:
    void UpdateTime(int64_t articleUnixTime);
    void OpenLink();
    void OnImageDownloaded(const Texture& texture);

    std::string linkUrl;
};
