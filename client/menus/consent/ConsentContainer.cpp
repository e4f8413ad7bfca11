/*
 * Shows the state of one consent and offers the button that reverses it. The subclass supplies the
 * keys, the state and what the buttons do, while this base connects the signals in OnCreated and
 * redraws in Refresh. That runs whenever the row is enabled and when its own setting changes, so a
 * button handler does not have to call it.
 */
#include "client/menus/consent/ConsentContainer.h"

#include "client/core/settings/BuildConfig.h"
#include "client/platform/NativeHelpers.h"
#include "client/ui/buttons/UIButtonBase.h"
#include "client/ui/screens/UINavigationManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/RichTextExtension.h"
#include "client/ui/text/TextLinkHelper.h"
#include "client/ui/text/TextLocalizer.h"

static constexpr std::string_view PRIVACY_LINK = "PrivacyPolicy";

std::string ConsentContainer::GetLinkedText(const std::string& key)
{
    constexpr std::string_view OPENING = "<a href='{0}'>", CLOSING = "</a>";
    std::string text = Localization::Get(key);
    for (size_t start; (start = text.find(OPENING)) != text.npos;) {
        // Without a closing tag the link reaches to the end of the text, and replace cuts the
        // count, then too long, down to what is there.
        const size_t first = start + OPENING.size(), end = std::min(text.find(CLOSING, first), text.size());
        const std::string link = RichTextExtension::AddLinkTag(text.substr(first, end - first), PRIVACY_LINK);
        text.replace(start, end + CLOSING.size() - start, URLs::GetPrivacyPolicyURL().empty() ? "" : link);
    }
    // A link that was dropped can leave blanks behind. If nothing but blanks remains, npos + 1 is
    // 0 and the whole text goes.
    return text.erase(text.find_last_not_of(" \n") + 1);
}

void ConsentContainer::OnDescriptionLinkClickedStatic(const std::string& linkId, const std::string&)
{
    if (linkId == PRIVACY_LINK) NativeHelpers::OpenURL(URLs::GetPrivacyPolicyURL());
}

void ConsentContainer::OnCreated()
{
    approveButton->OnClickedSignal.Add(*this, &ConsentContainer::ApproveButton_OnClicked);
    revokeButton->OnClickedSignal.Add(*this, &ConsentContainer::RevokeButton_OnClicked);
    description->object.Get<TextLinkHelper>()->OnClick.Add(*this, &OnDescriptionLinkClickedStatic);
    SettingsEvents::OnSettingsUpdated.Add(*this, &ConsentContainer::OnSettingsUpdated);
}

void ConsentContainer::OnSettingsUpdated(SettingsType type)
{
    // A row that is off can skip this, since OnEnabled refreshes it anyway.
    if (type == GetSettingsType() && IsOn()) Refresh(true);
}

void ConsentContainer::Refresh(bool reSelect)
{
    header->SetKey(GetTitle());
    description->SetText(GetLinkedText(GetDescription()));
    revokeButton->SetActive(HasConsent());
    approveButton->SetActive(!HasConsent());
    // The button that had the focus may just have been switched off, so the focus moves to the
    // other one.
    if (reSelect) UINavigationManager::Select((HasConsent() ? revokeButton : approveButton)->button());
}
