/*
 * Shows the link to one game and copies it on a press. SetData builds the link and keeps it, so
 * the copy is the same text as the one shown.
 */
#include "client/multiplayer/people/friends/SharePopup.h"

#include "client/core/settings/BuildConfig.h"
#include "client/multiplayer/people/Copying.h"
#include "client/platform/DeepLink.h"
#include "stage/canvas/text/Label.h"

std::string SharePopup::LinkTo(const Guid& gameId, std::string_view shareAddress)
{
    if (shareAddress.empty()) return DeepLink::ToGame(gameId);
    // One slash at the end is dropped, so "host/" and "host" both give "host/g/" followed by the
    // id.
    if (shareAddress.ends_with('/')) shareAddress.remove_suffix(1);
    return Format("{0}/g/{1}", shareAddress, gameId.ToString());
}

void SharePopup::Init()
{
    BasicPopup::Init();
    copyButton->OnClickedSignal.Add(*this, &SharePopup::OnCopyUrlButton);
}

void SharePopup::SetData(const Guid& gameId)
{
    link = LinkTo(gameId, URLs::Current().SHARE);
    linkText->SetText(link);
    SetHeader(Localization::Get("replay.share.title"));
    SetDescription(Localization::Get("replay.share.description"));
    SetButtonData({PopupButtonData::Back()});
    SetCurrentSelectable(copyButton->button());
}

void SharePopup::OnCopyUrlButton() { CopyAndTell(link, "replay.clipboard", "replay.clipboard.title"); }
