/*
 * Gives story tests the means to read popups and notices by localization key rather than by
 * wording, and to start single actions on the pump at once.
 */
#pragma once

#include "client/hud/handover/HotSeatOverlay.h"
#include "client/hud/notifications/NotificationBase.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/ui/text/Localization.h"
#include "tests/support/GameTest.h"

/// The game with its real reactions, and a person who reads what they say.
class StoryTest : public GameTest {
protected:
    /// The text is that of the key, with anything in its places.
    static bool Reads(std::string_view text, const std::string& key)
    {
        const std::string pattern = Localization::Get(key);
        // Looks for the fixed pieces of the pattern in order and skips three characters for each
        // placeholder such as {0}. For "{0} meets {1}." it finds " meets " and after it ".". What
        // stands before the first piece or after the last is not compared.
        for (size_t from = 0; from < pattern.size();) {
            const size_t place = std::min(pattern.find('{', from), pattern.size());
            const size_t found = text.find(pattern.substr(from, place - from));
            if (found == text.npos) return false;
            text.remove_prefix(found + place - from);
            from = place + 3;
        }
        // A key that does not exist fails even if its text happened to match.
        return Localization::HaveKey(key);
    }
    static PopupBase* Popup() { return PopupManager::GetCurrentPopup(); }
    static bool IsTold(const std::string& key)
    {
        // Requires exactly one open popup, which also makes sure there is one to read.
        return PopupManager::OpenPopups().size() == 1 && Reads(Popup()->Description(), key);
    }
    static const std::vector<Ref<NotificationBase>>& Notices() { return NotificationManager::instance->Notifications(); }

    static void Escape() { InputEvents::OnButtonUp.Raise(Buttons::Cancel); }
    template<class A, class... P> static void Begin(P&&... arguments)
    {
        PushAction<A>(Match(), std::forward<P>(arguments)...);
        Pump().StartProcessing();
        Pump().Update();
    }
};
