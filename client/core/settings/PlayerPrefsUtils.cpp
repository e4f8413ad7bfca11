/*
 * Looks up a tribe's number by the text of its enum value in a JSON record, which is parsed from
 * the preferences at the first call and then kept until the process ends.
 */
#include "client/core/settings/PlayerPrefsUtils.h"

template<class T> static T Find(const SmallMap<std::string, T>& byTribe, TribeData::Type tribe)
{
    const T* const value = byTribe.Find(EnumText(tribe));
    return value ? *value : -1;
}

int32_t PlayerPrefsUtils::GetTribeScore(TribeData::Type tribe)
{
    static const auto scores = GetJsonObject<SmallMap<std::string, int32_t>>("quennoria_tribe_scores");
    return Find(scores, tribe);
}

float PlayerPrefsUtils::GetTribeRating(TribeData::Type tribe)
{
    static const auto ratings = GetJsonObject<SmallMap<std::string, float>>("quennoria_tribe_ratings");
    return Find(ratings, tribe);
}
