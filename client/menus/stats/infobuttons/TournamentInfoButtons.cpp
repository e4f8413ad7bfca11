/*
 * Holds the info buttons that describe a tournament. Some explain themselves in a popup from texts
 * stored by SetData, while the bracket button opens its page directly. The details popup passes
 * clicks on its links back to the button, which chooses the address.
 */
#include "client/menus/stats/infobuttons/TournamentInfoButtons.h"

#include "client/platform/NativeHelpers.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/RichTextExtension.h"

void MoreTournamentInfoButtonWrapper::SetData(std::string url, std::string moreInfoContent)
{
    overviewUrl = std::move(url);
    displayedInfo = std::move(moreInfoContent);
}

void MoreTournamentInfoButtonWrapper::OnButtonClicked(int, const Pointer*)
{
    BasicPopup& popup = PopupManager::GetMoreTournamentInfoPopup();
    // Set before Explain shows the popup. The Ref keeps a late click from reaching a button that
    // no longer exists.
    popup.SetDescriptionLinkCallback([button = Ref(*this)](const std::string& id, const std::string& text) {
        if (button) button->OnDescriptionTextClicked(id, text);
    });
    Explain(popup, Localization::Get("onlineview.tournament.info.header"), displayedInfo);
}

void MoreTournamentInfoButtonWrapper::OnDescriptionTextClicked(const std::string& linkId, const std::string& linkText) const
{
    // The contact link carries its address as the visible text, whereas the overview link may read
    // as it likes, since its address is stored apart. Other ids do nothing.
    if (linkId == "TOURNAMENT_CONTACT_INFO") NativeHelpers::OpenURL(linkText);
    if (linkId == "TOURNAMENT_LINK") NativeHelpers::OpenURL(overviewUrl);
}

void TournamentBracketButtonWrapper::OnButtonClicked(int, const Pointer*) { NativeHelpers::OpenURL(bracketUrl); }

void TournamentSlotsButtonWrapper::SetData(uint32_t slots, std::string_view description)
{
    // Stripped of tags here, as Explain passes its text on unchanged.
    popupDescription = RichTextExtension::Plain(description);
    roundButton->SetKey("onlineview.tournament.info.slots");
    ShowOnDisc({}, std::to_string(slots));
}

void TournamentSlotsButtonWrapper::OnButtonClicked(int, const Pointer*)
{
    Explain(PopupManager::GetMoreGameInfoPopup(), Localization::Get("onlineview.tournament.info.players"), popupDescription);
}

void TournamentStateButtonWrapper::SetData(std::string_view to)
{
    state = RichTextExtension::Plain(to);
    roundButton->SetKey("onlineview.tournament.info.state");
    ShowOnDisc({}, *state);
}

void TournamentStateButtonWrapper::OnButtonClicked(int, const Pointer*)
{
    // Until SetData has been called the state is empty, and the popup calls it unknown.
    Explain(PopupManager::GetMoreGameInfoPopup(), Localization::Get("onlineview.tournament.info.state"),
            Localization::Get("onlineview.tournament.info.state.description",
                              state.value_or(Localization::Get("gamesettings.unknown"))));
}
