/*
 * Fits a picture to the width it has, and lets either of two log buttons run its stored callback
 * and then close the popup.
 */
#include "client/ui/popups/SpecialPopups.h"

#include "stage/canvas/layout/Sizes.h"

void WhatsNewPopup::SetSprite(const Sprite* sprite)
{
    image->object.SetActive(sprite);
    image->SetSprite(sprite);
    // Keeps the proportions: 400 wide and 800 high, shown at width 300, gives 800 / 400 * 300 =
    // 600. Without a sprite no height is reserved.
    const float height = sprite ? sprite->pixels.height / sprite->pixels.width * image->Local().width : 0;
    imageLayoutElement->SetPreferred({imageLayoutElement->preferred.x, height});
}

void SendLogfilePopup::SetLogfileCallbacks(std::function<void()> sendCurrentLog, std::function<void()> sendPastLog)
{
    callbackSendCurrentLog = std::move(sendCurrentLog);
    callbackSendPastLog = std::move(sendPastLog);
}

void SendLogfilePopup::Init()
{
    BasicPopup::Init();
    currentLogButton->OnClickedSignal.Add(*this, &SendLogfilePopup::OnClickedCurrentLog);
    pastLogButton->OnClickedSignal.Add(*this, &SendLogfilePopup::OnClickedPastLog);
}

void SendLogfilePopup::DeInit()
{
    BasicPopup::DeInit();
    currentLogButton->ClearCallbacks();
    pastLogButton->ClearCallbacks();
}

void SendLogfilePopup::Send(std::function<void()> send)
{
    // An empty callback is passed over, and the popup closes all the same.
    if (send) send();
    Hide();
}
