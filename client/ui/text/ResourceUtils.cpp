/*
 * Puts amounts and rewards into words. A wallet type gives a key, the amount chooses its singular
 * or plural, and the translated word is joined to the number; a list of rewards becomes such
 * entries with commas between them.
 */
#include "client/ui/text/ResourceUtils.h"

#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "logic/data/ImprovementData.h"

static constexpr const char* NO_WALLET_NAME = "None";

std::string ResourceUtils::GetName(WalletType type)
{
    switch (type) {
    case WalletType::Score:
        return "price.points";
    case WalletType::Currency:
        return "price.stars";
    case WalletType::Population:
        return "price.population";
    default:
        // Production ends up here too. This is no key, so GetResourceEntryText shows it
        // untranslated.
        return NO_WALLET_NAME;
    }
}

std::string ResourceUtils::PluralizeKey(std::string_view key, int32_t amount)
{
    // 0 and negative amounts take the singular: "price.stars" stays for 1 and becomes
    // "price.stars.plural" for 2.
    return Format(amount < 2 ? "{0}" : "{0}.plural", key);
}

std::string ResourceUtils::GetResourceEntryText(WalletType type, int32_t amount)
{
    const std::string key = GetName(type);
    return LocalizationUtils::JoinAmount(std::to_string(amount),
                                         key == NO_WALLET_NAME ? key : Localization::Get(PluralizeKey(key, amount)));
}

std::string ResourceUtils::GetResourceEntryText(const std::vector<Rewards>& rewards)
{
    std::string text;
    // The order of the pairs decides: a reward with 0 stars, 3 population and 50 points is told as
    // its population alone. One with nothing above 0 adds neither words nor a comma.
    for (const Rewards& reward : rewards)
        for (const auto& [type, amount] : {std::pair{WalletType::Currency, reward.currency},
                                           {WalletType::Population, reward.population},
                                           {WalletType::Score, reward.score}}) {
            if (amount < 1) continue;
            text += (text.empty() ? "" : LanguageUtils::CommaWithSpace()) + GetResourceEntryText(type, amount);
            break;
        }
    return text;
}
