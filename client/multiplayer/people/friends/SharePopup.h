#pragma once

#include "base/Guid.h"
#include "client/ui/popups/BasicPopup.h"

/// The link to a match that has ended, to be copied. It has a header and the way back until its caller says otherwise.
///
///     PopupManager::GetSharePopup(gameId).Show();
class SharePopup final : public Kind<SharePopup, BasicPopup> {
public:
    Ref<Label> linkText;
    Ref<UIButtonBase> copyButton;
    FIELDS_OF_DERIVED(SharePopup, BasicPopup, linkText, copyButton)

    /// A page below that address; without one, a link that opens the game itself.
    static std::string LinkTo(const Guid& gameId, std::string_view shareAddress);

    void SetData(const Guid& gameId);
    void OnCopyUrlButton();

    void Init() override;

private:
    std::string link;
};
