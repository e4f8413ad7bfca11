/*
 * Gathers saved files into one text for the clipboard, and cuts filler text to a given length. The
 * export builds everything in memory first and touches the clipboard last, so a failure on the way
 * changes nothing.
 */
#include "base/Base64.h"
#include "base/LZ4Pickler.h"
#include "client/diagnostics/console/DebugUtils.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/ui/text/Localization.h"
#include "stage/system/Files.h"
#include "stage/system/System.h"

void DebugUtils::CopyFilesToClipBoard(const std::vector<std::filesystem::path>& files)
{
    std::string text;
    for (const std::filesystem::path& file : files) {
        // With an error code exists does not throw; a path that cannot be examined counts as not
        // there.
        std::error_code ignored;
        if (!std::filesystem::exists(file, ignored)) continue;
        try {
            const std::string bytes = ReadFile(file);
            // Only a view of bytes, which must live until Pickle is done.
            const std::span data(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size());
            text += file.string() + "\n\n" + ToBase64(LZ4Pickler::Pickle(data, LZ4Pickler::Level::Max)) + "\n\n";
        } catch (const std::exception& error) {
            // Leaves the whole function, not just this file, so no partial text gets out.
            return Log::Error("Failed to copy {0}: {1}", file.string(), error);
        }
    }
    // None of the files was there: no notice either.
    if (text.empty()) return;
    System::Current().SetClipboard(text);
    NotificationManager::Notify(Localization::Get("notifications.gamedatacopied"));
}

std::string DebugUtils::GetLorem(int characterLimit)
{
    constexpr std::string_view LOREM = "Lorem ipsum dolor sit amet, consectetur adipiscing elit, sed do eiusmod tempor "
                                       "incididunt ut labore et dolore magna aliqua. "
                                       "Ut enim ad minim veniam, quis nostrud exercitation ullamco laboris nisi ut aliquip ex ea "
                                       "commodo consequat. Duis aute irure "
                                       "dolor in reprehenderit in voluptate velit esse cillum dolore eu fugiat nulla pariatur. "
                                       "Excepteur sint occaecat cupidatat non "
                                       "proident, sunt in culpa qui officia deserunt mollit anim id est laborum.";
    static_assert(LOREM.size() == 445);
    // substr stops at the end of the text, so 500 gives all 445 characters. A negative limit turns
    // into a huge size_t and gives all of them too.
    return std::string(LOREM.substr(0, static_cast<size_t>(characterLimit)));
}
