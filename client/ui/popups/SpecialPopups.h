#pragma once

#include "client/ui/popups/BasicPopup.h"
#include "client/ui/widgets/DiplomacyGraphics.h"

class Sizes;

// Dialogs that are little more than their templates.

/// Peace was made or refused, an embassy built or burnt.
class DiplomacyPopup final : public Kind<DiplomacyPopup, BasicPopup> {
public:
    Ref<DiplomacyGraphics> diplomacyGraphics;
    FIELDS_OF_DERIVED(DiplomacyPopup, BasicPopup, diplomacyGraphics)

    void SetData(const PlayerState& player, const PlayerState& otherPlayer, DiplomacyGraphics::Type type)
    {
        diplomacyGraphics->SetData(player, otherPlayer, type);
    }
};

/// What an update has brought, under a picture that is as wide as the text.
class WhatsNewPopup final : public Kind<WhatsNewPopup, BasicPopup> {
public:
    Ref<Image> image;
    Ref<Sizes> imageLayoutElement;
    FIELDS_OF_DERIVED(WhatsNewPopup, BasicPopup, image, imageLayoutElement)

    /// It stays until the next one; null is none.
    void SetSprite(const Sprite* sprite);

    void LateUpdate() override { SetSprite(image->sprite); } // the window may have made it narrower
};

/// Build, system and screen.
class DebugInfoPopup final : public Kind<DebugInfoPopup, BasicPopup> {};

/// Asks which log is to be sent: that of this run, or of the one before.
class SendLogfilePopup final : public Kind<SendLogfilePopup, BasicPopup> {
public:
    Ref<UIButtonBase> currentLogButton, pastLogButton;
    FIELDS_OF_DERIVED(SendLogfilePopup, BasicPopup, currentLogButton, pastLogButton)

    void SetLogfileCallbacks(std::function<void()> sendCurrentLog, std::function<void()> sendPastLog);

    void Init() override;
    void DeInit() override;

private:
    void OnClickedCurrentLog() { Send(callbackSendCurrentLog); }
    void OnClickedPastLog() { Send(callbackSendPastLog); }
    void Send(std::function<void()> send);

    std::function<void()> callbackSendCurrentLog, callbackSendPastLog;
};
