/*
 * Shows the version and a row of link buttons, and opens the news and debug popups. Init connects
 * the two fixed buttons and builds the links once, while Show refreshes the version text and the
 * backdrop each time the screen appears.
 */
#include "client/menus/about/AboutScreen.h"

#include "client/assets/backdrops/StartSceneBg.h"
#include "client/core/settings/BuildConfig.h"
#include "client/input/InputManager.h"
#include "client/menus/about/WhatsNewController.h"
#include "client/platform/NativeHelpers.h"
#include "client/ui/buttons/UITextButton.h"
#include "client/ui/popups/BasicPopup.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/popups/SpecialPopups.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/TextLocalizer.h"
#include "logic/model/bytes/VersionManager.h"
#include "stage/core/Template.h"

void AboutScreen::Init()
{
    UIScreenBase::Init();
    whatsNewButton->OnClickedSignal.Add(*this, &AboutScreen::ShowWhatsNew);
    debugButton->OnClickedSignal.Add(*this, &AboutScreen::ShowDebugInfo);
    CreateLinks();
}

void AboutScreen::Show(bool instant)
{
    StartSceneBg::SetBright(false);
    UIScreenBase::Show(instant);
    version->SetKey("credits.version", {VersionManager::SemanticVersion().ToString()});
}

void AboutScreen::CreateLinks()
{
    const URLs& urls = URLs::Current();
    // The order of this table is the order of the buttons on the screen.
    const std::pair<const char*, std::string> pages[] = {
        {"credits.link.homepage", urls.HOMEPAGE}, {"credits.link.wiki", urls.WIKI},
        {"credits.link.discord", urls.DISCORD},   {"credits.link.reddit", urls.REDDIT},
        {"credits.link.youtube", urls.YOUTUBE},   {"credits.link.instagram", urls.INSTAGRAM},
        {"credits.link.twitter", urls.TWITTER},   {"credits.link.facebook", urls.FACEBOOK},
        {"credits.link.music", urls.SPOTIFY},     {"credits.link.shop", urls.SHOP},
        {"credits.link.steam", urls.STEAM},       {"credits.link.googleplay", urls.GOOGLEPLAY},
        {"credits.link.appstore", urls.APPSTORE}, {"credits.link.privacy", URLs::GetPrivacyPolicyURL()},
        {"credits.link.terms", urls.TERMS},
    };
    for (const auto& page : pages) {
        // A page without an address gets no button, so a build can leave out links by leaving them
        // empty.
        if (page.second.empty()) continue;
        // The prefab must carry a UITextButton, as the result is dereferenced at once.
        UITextButton& button = *linkButtonPrefab->Make(*links).Get<UITextButton>();
        button.SetKey(page.first);
        // The address is copied into the handler because pages is gone when CreateLinks returns.
        button.OnClickedSignal.Add(*this, [address = page.second] { NativeHelpers::OpenURL(address); });
    }
    // With no buttons at all, the header and the empty container are hidden together.
    linkHeader->SetActive(!links->Children().empty());
    links->SetActive(!links->Children().empty());
}

void AboutScreen::ShowWhatsNew()
{
    // Without an entry to show, the click does nothing.
    if (const auto* const entry = WhatsNewController::TryGetWhatsNewEntry(WhatsNewController::GetData(), true))
        WhatsNewController::ShowWhatsNewPopup(*entry);
}

void AboutScreen::ShowDebugInfo()
{
    DebugInfoPopup& popup = PopupManager::GetDebugInfoPopup();
    popup.SetHeader(Localization::Get("credits.debuginfo"));
    popup.SetButtonData({{"buttons.ok", PopupButtonData::States::Selected}});
    // Opens from the place where the player pressed.
    popup.Show(InputManager::GetInputPosition());
}
