/*
 * Fills one card from a news item: text, age, picture and link. SetData hides the age and the
 * picture first, and each appears only if there is something to show; the picture comes later,
 * through OnImageDownloaded. The body passes through MakeHarmless, which lets a few tags through
 * and turns the rest into plain text.
 */
#include "client/menus/news/NewsListItem.h"

#include "backend/records/StartScreen.h"
#include "base/Clock.h"
#include "base/Text.h"
#include "client/core/GameManager.h"
#include "client/online/web/ImageDownloader.h"
#include "client/platform/NativeHelpers.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/RichTextExtension.h"
#include "client/ui/text/StringUtils.h"
#include "client/ui/text/TextLocalizer.h"
#include "stage/canvas/Image.h"
#include "stage/draw/Texture.h"
#include "stage/system/System.h"

#include <algorithm>

/// Of the tag with which the text begins, if news may have it; else 0.
static size_t LengthOfNewsTag(std::string_view text)
{
    for (const std::string_view tag : {"<b>", "</b>", "<u>", "</u>", "</color>"})
        if (text.starts_with(tag)) return tag.size();
    if (!text.starts_with("<color=")) return 0;
    // Starts at 1 to skip the tag's own bracket. If another '<' comes before the '>', as in
    // "<color=red<b>", the tag is not closed and counts as text.
    const size_t end = text.find_first_of("<>", 1);
    return end != text.npos && text[end] == '>' ? end + 1 : 0;
}

std::string NewsListItem::MakeHarmless(std::string_view body)
{
    constexpr size_t LONGEST = 2000;
    const std::string_view whole = Trim(body);
    const std::string kept = StringUtils::Truncate(whole, LONGEST);
    std::string shown;
    for (std::string_view rest = kept; !rest.empty();) {
        // The search for the next '<' also starts at 1, so a refused tag moves on by at least one
        // character. "<b>Hi<i>" is taken as "<b>", "Hi" and "<i>", of which the first stays a tag.
        const size_t tag = LengthOfNewsTag(rest), length = tag ? tag : std::min(rest.find('<', 1), rest.size());
        shown += tag ? std::string(rest.substr(0, length)) : RichTextExtension::Plain(rest.substr(0, length));
        rest.remove_prefix(length);
    }
    // Compared with the trimmed text, so that blanks cut from the ends do not bring an ellipsis.
    return kept.size() < whole.size() ? shown + "…" : shown;
}

void NewsListItem::SetData(const NewsItem& item)
{
    bodylabel->SetText(MakeHarmless(item.Body.value_or("")));
    timeLabel->object.SetActive(false);
    if (item.Date) UpdateTime(*item.Date);

    image->object.SetActive(false);
    GameManager::GetImageDownloader().DownloadImage(item.Image.value_or(""),
                                                    [card = Ref(this)](const auto& texture, const auto&) {
                                                        // The card may have been destroyed before the
                                                        // picture arrives, hence the test of its Ref.
                                                        // Without a texture the image stays hidden.
                                                        if (card && texture) card->OnImageDownloaded(*texture);
                                                    });

    linkUrl = item.Link.value_or("");
    // A link that the system cannot open is treated like none at all.
    const bool isButton = System::CanOpenAddress(linkUrl);
    linkSign->SetActive(isButton);
    SetEnabled(isButton);
    if (!isButton) BG()->SetTint(bgColorStates.disabledColor);
    OnClickedSignal.Add(*this, &NewsListItem::OpenLink);
}

void NewsListItem::UpdateTime(int64_t articleUnixTime)
{
    if (articleUnixTime < 0 || articleUnixTime > Clock::ServerNow().UnixSeconds()) return; // it has no age
    timeLabel->object.SetActive(true);
    timeLabel->SetKey("news.timeago", {LocalizationUtils::GetTimeString(DateTime::FromUnixSeconds(articleUnixTime))});
}

void NewsListItem::OnImageDownloaded(const Texture& texture)
{
    image->SetSprite(texture.Whole());
    image->object.SetActive(true);
}

void NewsListItem::OpenLink() { NativeHelpers::OpenURL(linkUrl); }
