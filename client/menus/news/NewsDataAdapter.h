#pragma once

#include "backend/records/StartScreen.h"
#include "logic/model/bytes/VersionManager.h"

#include <optional>
#include <string>
#include <vector>

enum class Platform : int32_t;

/// The news that are meant for this device. Tags in square brackets, anywhere in a body, say for whom an item is; they are never
/// shown.
///
///     [android] [ios]     only there              [!steam]    everywhere else
///     [de] [fr]           only in that language   [!en]       in all others
///     [v2.11]             from that version on
class NewsDataAdapter {
public:
    static constexpr int MAX_NEWS_ITEMS = 25; // that are shown

    static bool IsSamePlatform(Platform a, Platform b);

    void SetData(std::vector<NewsItem> items);
    bool DataIsLoaded() const { return news.has_value(); }

    /// The language by its two letters.
    void ApplyFilter(Platform platform, std::string language);

    /// Of those that pass, in the order in which they came.
    int Count(int max) const;
    const NewsItem& Get(int index) const;
    /// How many of the first so many pass.
    int CountFilteredNumberOfUnreadNews(int unfilteredUnreadCount) const;

private:
    enum class FilterType { Include, Exclude };
    template<class T> struct Filter {
        T item;
        FilterType type;
    };
    struct FilterCollection {
        std::vector<Filter<Platform>> platformFilters;
        std::vector<Filter<std::string>> languageFilters;
        std::optional<SemanticVersion> version; // the first one that is named

        void Add(std::string_view tag);
        void ApplyExcludePlatformsByDefault();
    };

    /// Takes the tags out of the body.
    static FilterCollection CreateFilterData(std::string& body);
    bool MatchesAppliedFilter(const FilterCollection& filters) const;
    void PopulateLookupTable();

    std::optional<std::vector<NewsItem>> news;
    std::vector<FilterCollection> parsedNewsEntryFilterTags; // one for each item
    std::vector<int> filteredLookUpTable;                    // the places of those that pass
    Platform appliedPlatform{};
    std::string appliedLanguage;
};
