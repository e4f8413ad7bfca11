/*
 * Picks the newest entry of the update notes, decides whether the player still has to hear of it,
 * and shows it in a popup. TryGetWhatsNewEntry searches the data from GetData and stores the
 * version it finds, as one number, in the Preferences. The choice itself counts as telling:
 * whoever asks without force and then does not call ShowWhatsNewPopup has used the entry up.
 */
#include "client/menus/about/WhatsNewController.h"

#include "base/Log.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/platform/NativeHelpers.h"
#include "client/ui/popups/BasicPopup.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/popups/SpecialPopups.h"
#include "client/ui/text/Localization.h"
#include "logic/model/bytes/VersionManager.h"
#include "stage/core/Template.h"
#include "stage/system/Preferences.h"

#include <algorithm>
#include <limits>

namespace WhatsNewController {

/// The numbers that it leaves out are −1, so 2.1 comes before 2.1.0.
static std::optional<SemanticVersion> ReadVersion(const std::string& text)
{
    std::optional<SemanticVersion> version = SemanticVersion::Parse(text);
    // A text with one dot names two numbers, so for "2.1" the filling starts at the third and
    // gives 2, 1, −1.
    if (version) std::fill(version->numbers.begin() + std::ranges::count(text, '.') + 1, version->numbers.end(), -1);
    return version;
}

// Packs a version into one number that can be stored and compared, and that keeps the order while
// the second and third parts stay small. 2.11.3 gives 20000 + 1100 + 3 = 21103; 2.1 gives 20099,
// one less than 2.1.0.
static int32_t Encode(const SemanticVersion& version)
{
    // Worked out in 64 bits and then capped, because a first number of 214749 would already
    // overflow an int32_t.
    const int64_t number = version.numbers[0] * int64_t(10000) + version.numbers[1] * int64_t(100) + version.numbers[2];
    return static_cast<int32_t>(std::min<int64_t>(number, std::numeric_limits<int32_t>::max()));
}

const WhatsNewInVersionData& GetData()
{
    // Read at the first call and kept for the rest of the run, so pointers to its entries stay
    // valid.
    static const auto data = ReadData<WhatsNewInVersionData>("WhatsNew");
    return data;
}

bool IsEntryValid(const WhatsNewInVersionDataEntry& entry)
{
    return !entry.version.empty() && (Localization::HaveKey(entry.localizedHeader) || !entry.nonLocalizedHeader.empty()) &&
           (Localization::HaveKey(entry.localizedDescription) || !entry.nonLocalizedDescription.empty());
}

const WhatsNewInVersionDataEntry* TryGetWhatsNewEntry(const WhatsNewInVersionData& data, bool force)
{
    SemanticVersion best = *ReadVersion("0.0");
    const WhatsNewInVersionDataEntry* chosen = nullptr;
    // An unreadable version is an empty optional, which is less than any value, so its entry is
    // passed over. The comparison is strict: of two entries with the same version the first one
    // wins.
    for (const WhatsNewInVersionDataEntry& entry : data.entries)
        if (const auto version = ReadVersion(entry.version); version > best && IsEntryValid(entry)) {
            best = *version;
            chosen = &entry;
        }
    if (!chosen) return nullptr;

    const bool isUntold = Preferences::GetInt(PLAYERPREFS_WHATSNEW_SEEN_VERSION) < Encode(best);
    // Stored even if a new player is then told nothing, so that the same entry does not come up at
    // a later start.
    if (isUntold) {
        Preferences::SetInt(PLAYERPREFS_WHATSNEW_SEEN_VERSION, Encode(best));
        Preferences::Save();
    }
    return force || (isUntold && !SettingsUtils::IsFirstTime.Get()) ? chosen : nullptr;
}

void ShowWhatsNewPopup(const WhatsNewInVersionDataEntry& entry)
{
    if (SystemManager::IsSwitch()) return;
    const auto text = [&](const std::string& key, const std::string& fixed) {
        return Localization::HaveKey(key) && !entry.useNonLocalizedText ? Localization::Get(key) : fixed;
    };
    WhatsNewPopup& popup = PopupManager::GetWhatsNewPopup();
    popup.SetHeader(text(entry.localizedHeader, entry.nonLocalizedHeader));
    popup.SetDescription(text(entry.localizedDescription, entry.nonLocalizedDescription));
    popup.SetSprite(entry.image);

    using States = PopupButtonData::States;
    // The address is copied, because the button is pressed after this function has returned.
    const auto readMore = [address = entry.readMoreUrl] { NativeHelpers::OpenURL(address); };
    if (entry.readMoreUrl.empty())
        popup.SetButtonData({{"buttons.ok", States::Alternative}});
    else
        popup.SetButtonData(
            {{"buttons.back", States::Alternative}, {"startmenu.newversion.readmore", States::Selected, readMore}});
    popup.Show();
    Log::Info("Showing 'What's New' popup, version: '{0}'", entry.version);
}

} // namespace WhatsNewController
