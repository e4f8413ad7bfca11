#pragma once

#include "client/core/events/SettingsEvents.h"
#include "client/ui/buttons/UIButtonBase.h"
#include "client/ui/screens/UIBasicComponent.h"
#include "client/ui/text/TextLocalizer.h"

#include <string>

/// Says whether the player has agreed to something, what that means, and offers the opposite. It follows the setting, whoever
/// changes it. Its two kinds start from the template menus/consent/Row.
class ConsentContainer : public UIBasicComponent {
public:
    Ref<TextLocalizer> header, description;
    Ref<UIButtonBase> revokeButton, approveButton;
    FIELDS_OF(ConsentContainer, header, description, revokeButton, approveButton)

    /// The text of a key, in which <a href='{0}'>…</a> leads to the privacy policy. Where there is none, those words go.
    static std::string GetLinkedText(const std::string& key);
    static void OnDescriptionLinkClickedStatic(const std::string& linkId, const std::string& linkText);

    /// With reSelect the focus goes to the button that is left.
    void Refresh(bool reSelect);

    void OnCreated() override;
    void OnEnabled() override { Refresh(false); }

protected:
    /// These two give keys.
    virtual std::string GetTitle() const = 0;
    virtual std::string GetDescription() const = 0;
    virtual bool HasConsent() const = 0;
    virtual SettingsType GetSettingsType() const = 0;

    virtual void ApproveButton_OnClicked() = 0;
    virtual void RevokeButton_OnClicked() = 0;

private:
    void OnSettingsUpdated(SettingsType type);
};
