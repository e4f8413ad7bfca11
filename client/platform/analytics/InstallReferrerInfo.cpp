/*
 * Turns the shop's answer into preferences: Store cuts out the query, splits it into pairs and
 * keeps the values named in ORIGINS. The mark that IsKnown reads is written last, so a reported
 * error or an exception leaves it unset.
 */
#include "client/platform/analytics/InstallReferrerInfo.h"

#include "base/Log.h"
#include "base/Text.h"
#include "stage/system/Preferences.h"

static constexpr const char* FETCHED_KEY = "has_fetched_install_referrer";

bool InstallReferrerInfo::IsKnown() { return Preferences::GetInt(FETCHED_KEY) == 1; }

/// Of a whole address what stands behind its question mark, else the text itself.
static std::string_view QueryOf(std::string_view referrer)
{
    const size_t colon = referrer.find(':'), mark = referrer.find('?');
    // An address has a colon, not at the start, ahead of the first of these signs. In
    // "shop:page?utm_source=a" the colon at 4 precedes the question mark at 9; in "utm_source=a:b"
    // the equals sign at 10 comes before the colon at 12, so that is taken as a bare query.
    const bool isAddress = colon != referrer.npos && colon > 0 && referrer.find_first_of("?&=/#") > colon;
    if (!isAddress) return referrer.substr(mark == 0 ? 1 : 0);
    // Without a '#' the length is computed from npos and becomes huge; substr then simply takes
    // the rest.
    return mark == referrer.npos ? "" : referrer.substr(mark + 1, referrer.find('#', mark) - mark - 1);
}

std::map<std::string, std::string> InstallReferrerInfo::ParseQueryString(std::string_view queryString)
{
    std::map<std::string, std::string> values;
    for (const std::string& piece : Split(queryString, '&')) {
        const std::vector<std::string> sides = Split(piece, '=');
        if (sides.size() == 2 && !values.emplace(sides[0], sides[1]).second)
            throw std::invalid_argument(Format("{0} occurs twice", sides[0]));
    }
    return values;
}

bool InstallReferrerInfo::Store(const IInstallReferrer::Details& details)
{
    Log::Verbose("Install referrer fetched: {0}", details.referrer);
    if (details.error) {
        if (details.error->exceptionMessage)
            Log::Error("PlayInstallReferrer: Exception message: {0}", *details.error->exceptionMessage);
        Log::Error("PlayInstallReferrer: Response code: {0}", details.error->responseCode);
        return false;
    }
    if (!details.referrer.empty()) {
        const std::map<std::string, std::string> values = ParseQueryString(QueryOf(details.referrer));
        std::vector<std::string> found;
        for (const Origin& origin : ORIGINS) {
            const auto value = values.find(origin.utm);
            // Filled even for a missing value, so that the three indexes in the log line below
            // match ORIGINS.
            found.push_back(value == values.end() ? "" : value->second);
            if (value != values.end()) Preferences::SetText(origin.key, value->second);
        }
        Log::Verbose("parsed install referrer source {0}, medium {1}, campaign {2}", found[0], found[1], found[2]);
    }
    // An empty referrer counts as an answer too: it is marked as fetched, though false is
    // returned.
    Preferences::SetInt(FETCHED_KEY, 1);
    Preferences::Save();
    return !details.referrer.empty();
}
