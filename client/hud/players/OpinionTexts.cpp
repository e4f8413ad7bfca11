/*
 * Turns a computer player's opinion into rich text for the card: a coloured word for the value,
 * and a list of links for the main reasons. The colours of the reasons go back to the caller in a
 * map, as the links themselves carry only names.
 */
#include "client/hud/players/OpinionTexts.h"

#include "base/EnumCache.h"
#include "base/Format.h"
#include "client/ui/kit/ColorUtil.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/RichTextExtension.h"

#include <algorithm>
#include <cmath>

std::string OpinionTexts::GetOpinionTextFromValue(float value, bool knowPlayer)
{
    if (!knowPlayer) return {};
    // The bounds belong to the milder word: exactly 2 is still decent, and exactly 0.5 or -0.5 is
    // indifferent.
    const char* const key = value > 2       ? "diplomacy.relation.great"
                            : value > 0.5f  ? "diplomacy.relation.decent"
                            : value < -2    ? "diplomacy.relation.horrible"
                            : value < -0.5f ? "diplomacy.relation.poor"
                                            : "diplomacy.relation.indifferent";
    const Color full = value > 0 ? ColorConstants::green : ColorConstants::red;
    // The hue starts from yellow and is full from 1 on: 0.25 lies a quarter of the way to green,
    // and -1 or less is plain red.
    const Color color = std::abs(value) >= 1 ? full : Mix(ColorConstants::yellow, full, std::abs(value));
    return Localization::Get("common.labelled", Localization::Get("diplomacy.relation.title"),
                             Format("<color=#{0}>{1}", ColorUtil::ColorToHex(color), Localization::Get(key)));
}

std::string OpinionTexts::GetLocalizedTopReasons(const std::vector<std::pair<OpinionManager::Type, float>>& reasons,
                                                 std::map<std::string, Color>& opinionColors)
{
    // Takes the reasons in the order given, without sorting them.
    const size_t count = std::min<size_t>(reasons.size(), 3);
    std::vector<std::string> links;
    opinionColors.clear();
    for (size_t i = 0; i < count; ++i) {
        const std::string& name = EnumExtensions::GetName(reasons[i].first);
        // Keyed by the same name that ends the link's id, so that the card's MakeTag can find the
        // colour again.
        opinionColors[name] = reasons[i].second > 0 ? ColorConstants::green : ColorConstants::red;
        links.push_back(RichTextExtension::GetLinkedText(Localization::Get("opinion.reason." + name),
                                                         std::string(RichTextExtension::OPINION_LINK_NAME) + name));
    }
    return LocalizationUtils::GetPrettyList(links);
}
