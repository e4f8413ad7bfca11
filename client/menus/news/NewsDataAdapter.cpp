/*
 * Works out which news suit this device, by tags that it cuts out of the bodies. SetData parses
 * each body once into a FilterCollection, and ApplyFilter stores the platform and the language.
 * Both then rebuild the table through which Count and Get read. The lists hang together by
 * position: a FilterCollection has the same index as its item, and the table holds such indexes in
 * ascending order.
 */
#include "client/menus/news/NewsDataAdapter.h"

#include "backend/records/Platform.h"

#include <algorithm>
#include <cctype>
#include <limits>

namespace {

constexpr std::pair<std::string_view, Platform> PLATFORM_TAGS[] = {{"ios", Platform::Ios},
                                                                   {"android", Platform::Android},
                                                                   {"steam", Platform::Steam},
                                                                   {"tesla", Platform::Tesla},
                                                                   {"switch", Platform::NintendoSwitchWithMultiplayer}};
constexpr Platform EXCLUDED_BY_DEFAULT = Platform::NintendoSwitchWithMultiplayer;
// Stands in for a version tag that cannot be parsed, so that its item stays hidden instead of
// going to everybody.
constexpr SemanticVersion NEVER_REACHED{{std::numeric_limits<int32_t>::max()}};

/// What stands between the brackets, if the text begins with a tag.
std::optional<std::string_view> TagAtStart(std::string_view text)
{
    if (!text.starts_with('[')) return std::nullopt;
    size_t end = text.starts_with("[!") ? 2 : 1;
    // A blank ends the run, so "[see below]" is no tag and stays in the text. The cast is needed
    // because isalnum is undefined for negative values, which the bytes of UTF-8 letters can be.
    while (end < text.size() && (std::isalnum(static_cast<unsigned char>(text[end])) || text[end] == '_' || text[end] == '.'))
        ++end;
    if (end == text.size() || text[end] != ']') return std::nullopt;
    return text.substr(1, end - 1);
}

} // namespace

bool NewsDataAdapter::IsSamePlatform(Platform a, Platform b)
{
    const auto isSwitch = [](Platform platform) {
        return platform == Platform::NintendoSwitchWithMultiplayer || platform == Platform::NintendoSwitchWithoutMultiplayer;
    };
    return a == b || (isSwitch(a) && isSwitch(b));
}

// ---- Tags

void NewsDataAdapter::FilterCollection::Add(std::string_view tag)
{
    const FilterType type = tag.starts_with('!') ? FilterType::Exclude : FilterType::Include;
    if (type == FilterType::Exclude) tag.remove_prefix(1);
    const auto* const platform = std::ranges::find(PLATFORM_TAGS, tag, &std::pair<std::string_view, Platform>::first);
    if (tag.starts_with('v')) {
        if (!version) version = SemanticVersion::Parse(tag.substr(1)).value_or(NEVER_REACHED);
    } else if (platform != std::end(PLATFORM_TAGS))
        platformFilters.push_back({platform->second, type});
    else if (tag.size() == 2)
        languageFilters.push_back({std::string(tag), type});
}

void NewsDataAdapter::FilterCollection::ApplyExcludePlatformsByDefault()
{
    // Either form, [switch] or [!switch], takes the place of the default. An item with neither is
    // withheld from that platform.
    if (std::ranges::count(platformFilters, EXCLUDED_BY_DEFAULT, &Filter<Platform>::item) == 0)
        platformFilters.push_back({EXCLUDED_BY_DEFAULT, FilterType::Exclude});
}

NewsDataAdapter::FilterCollection NewsDataAdapter::CreateFilterData(std::string& body)
{
    FilterCollection filters;
    std::string cleaned;
    for (std::string_view rest = body; !rest.empty();) {
        const std::optional<std::string_view> tag = TagAtStart(rest);
        tag ? filters.Add(*tag) : cleaned.push_back(rest.front());
        // The 2 stands for the brackets: "[de]Hallo" loses four characters and leaves "Hallo". A
        // tag that Add does not know disappears from the text as well.
        rest.remove_prefix(tag ? tag->size() + 2 : 1);
    }
    filters.ApplyExcludePlatformsByDefault();
    // Replaced only now, because rest and the tags were views into the old body.
    body = std::move(cleaned);
    return filters;
}

bool NewsDataAdapter::MatchesAppliedFilter(const FilterCollection& filters) const
{
    // An exclusion that fits this device decides at once. Otherwise one inclusion must fit, unless
    // there are none: on Android, [ios][android] passes by its second tag, and [!steam] passes
    // because it includes nothing.
    const auto passes = [](const auto& list, const auto& isOurs) {
        bool includesAny = false, includesOurs = false;
        for (const auto& [item, type] : list) {
            if (type == FilterType::Exclude && isOurs(item)) return false;
            includesAny |= type == FilterType::Include;
            includesOurs |= isOurs(item);
        }
        return includesOurs || !includesAny;
    };
    // Without a version tag the optional is empty, which is less than any version, so the item
    // passes.
    return filters.version <= VersionManager::SemanticVersion() &&
           passes(filters.platformFilters, [this](Platform platform) { return IsSamePlatform(platform, appliedPlatform); }) &&
           passes(filters.languageFilters, [this](const std::string& language) { return appliedLanguage.starts_with(language); });
}

// ---- The list

void NewsDataAdapter::SetData(std::vector<NewsItem> items)
{
    parsedNewsEntryFilterTags.clear();
    for (NewsItem& item : items) {
        // CreateFilterData needs a string to work on; an item without a body still gets the
        // default for platforms.
        if (!item.Body) item.Body.emplace();
        parsedNewsEntryFilterTags.push_back(CreateFilterData(*item.Body));
    }
    news = std::move(items);
    PopulateLookupTable();
}

void NewsDataAdapter::ApplyFilter(Platform platform, std::string language)
{
    appliedPlatform = platform;
    appliedLanguage = std::move(language);
    PopulateLookupTable();
}

void NewsDataAdapter::PopulateLookupTable()
{
    filteredLookUpTable.clear();
    for (int place = 0; const FilterCollection& filters : parsedNewsEntryFilterTags) {
        if (MatchesAppliedFilter(filters)) filteredLookUpTable.push_back(place);
        // Counts the rejected items too, since the table refers to places in the full list.
        ++place;
    }
}

int NewsDataAdapter::Count(int max) const { return std::min(max, static_cast<int>(filteredLookUpTable.size())); }

const NewsItem& NewsDataAdapter::Get(int index) const
{
    // The index leads to a place in the table, and that to the item. An index out of range throws,
    // as does a call before SetData.
    return news.value().at(static_cast<size_t>(filteredLookUpTable.at(static_cast<size_t>(index))));
}

int NewsDataAdapter::CountFilteredNumberOfUnreadNews(int unfilteredUnreadCount) const
{
    // The binary search works because the places ascend. With the table 0, 2, 5 and a count of 3,
    // the first place not below 3 is the 5 at index 2, so 2 items pass.
    return static_cast<int>(std::ranges::lower_bound(filteredLookUpTable, unfilteredUnreadCount) - filteredLookUpTable.begin());
}
