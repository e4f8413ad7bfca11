/*
 * Converts each shown name to ICU text once, sorts the pairs of name and person with a locale
 * collator and moves the people back into the vector.
 */
#include "client/multiplayer/people/friends/FriendSort.h"

#include "client/ui/text/Localization.h"
#include "client/ui/text/PlayerNames.h"
#include "logic/model/players/PlayerData.h"

#include <algorithm>
#include <unicode/coll.h>

void FriendSort(std::vector<PlayerData>& people)
{
    UErrorCode status = U_ZERO_ERROR;
    const icu::Locale locale = icu::Locale::forLanguageTag(Localization::GetCultureInfo(), status);
    const std::unique_ptr<icu::Collator> collator(icu::Collator::createInstance(locale, status));
    // Nothing has been moved yet, so without a collator the list keeps the order it came in.
    if (U_FAILURE(status)) return;

    struct Named {
        icu::UnicodeString name;
        PlayerData person;
    };
    std::vector<Named> named;
    for (PlayerData& person : people)
        named.push_back({icu::UnicodeString::fromUTF8(PlayerDataExtensions::GetPresentableName(person)), std::move(person)});
    std::ranges::stable_sort(named, [&](const Named& a, const Named& b) {
        // Two nameless people give false both ways and so count as equal, which the sort needs for
        // a consistent order.
        if (a.name.isEmpty() || b.name.isEmpty()) return !a.name.isEmpty();
        return collator->compare(a.name, b.name, status) == UCOL_LESS;
    });
    for (size_t i = 0; i < people.size(); ++i) people[i] = std::move(named[i].person);
}
