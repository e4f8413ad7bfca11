#pragma once

#include "client/ui/buttons/UIButtonBase.h"

class ButtonRow;
class LoginDetails;
class MultiplayerInfoRow;

/// A list that can say why nothing from the server stands in it. NetworkListScreen is one.
struct INetworkScreen {
    virtual ~INetworkScreen() = default;

    /// Without texts, at the end of the list.
    virtual MultiplayerInfoRow& AddInfoRow() = 0;
    /// The text is a finished one.
    virtual ButtonRow& AddButtonRow(std::string buttonText, UIButtonBase::ButtonAction action) = 0;
    /// Signs in, not silently, and shows the messages anew.
    virtual void OnReconnectBackendAsync(int buttonId, const Pointer* pointer) = 0;
    virtual void ClearList() = 0;
};

/// The key is that of the line which is shown while the connection is being made.
namespace NetworkScreenHelpers {

/// In the place of all rows: the message, or the checklist of what online play still needs.
void AddStartMessagesCommon(INetworkScreen* networkScreen, LoginDetails& loginDetails, const std::string& loadingLocalizationKey);
/// That it connects or is about to, or cannot; nothing while it is connected or where there is no server.
void AddMultiplayerLoadingMessage(INetworkScreen& networkScreen, const std::string& loadingLocalizationKey);

} // namespace NetworkScreenHelpers
