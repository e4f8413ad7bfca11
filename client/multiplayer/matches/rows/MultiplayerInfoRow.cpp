/*
 * Shows a heading and a sentence in a list row, with the player's own face if asked. Greet and
 * GreetAlone both go through SetTexts, which hides the picture, so GreetAlone can only show it
 * afterwards.
 */
#include "client/multiplayer/matches/rows/MultiplayerInfoRow.h"

#include "client/multiplayer/people/FaceView.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/TextLinkHelper.h"

void MultiplayerInfoRow::SetTexts(std::string heading, std::string sentence)
{
    // Tested before the move, as a string that has been moved from no longer tells whether there
    // was a text.
    header->object.SetActive(!heading.empty());
    header->SetText(std::move(heading));
    description->object.SetActive(!sentence.empty());
    description->SetText(std::move(sentence));
    picture->SetActive(false); // the row may have been another one's
}

void MultiplayerInfoRow::Greet(std::string sentence)
{
    SetTexts(Localization::Get("onlineview.nogames.intro", AccountManager::Alias()), std::move(sentence));
}

void MultiplayerInfoRow::GreetAlone(std::string sentence)
{
    Greet(std::move(sentence));
    picture->SetActive(true);
    face->LoadAvatarState(AccountManager::GetAvatarState());
}

void MultiplayerInfoRow::SetDescriptionLinkCallback(LinkCallback callback)
{
    descriptionLinkCallback = std::move(callback);
    description->SetCatchesPointer(static_cast<bool>(descriptionLinkCallback));
    // The old helper goes first; otherwise one click on a link could reach both the former
    // callback and the new one.
    if (TextLinkHelper* const links = description->object.Get<TextLinkHelper>()) links->Destroy();
    if (descriptionLinkCallback) description->object.Add<TextLinkHelper>().OnClick.Add(*this, descriptionLinkCallback);
}
