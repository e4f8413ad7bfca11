/*
 * Builds the common dialogs from pooled popups. Filled sets header, description and one focused or
 * back button; the functions then add what is special and either show the popup or return it for
 * the caller to show. The error functions lead into one another, so that backend errors all pass
 * through the version with a single string, which logs and shows them.
 */
#include "base/Log.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/input/InputManager.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/popups/SpecialPopups.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/RichTextExtension.h"
#include "stage/core/Stage.h"
#include "stage/core/Template.h"

namespace {

constexpr auto FOCUSED = PopupButtonData::States::Selected;

// Gives back the same popup as its base class, so that Show can follow directly. What only a
// derived popup has must be set through the caller's own reference.
BasicPopup& Filled(BasicPopup& popup, std::string header, std::string description, PopupButtonData button)
{
    popup.SetHeader(std::move(header));
    popup.SetDescription(std::move(description));
    popup.SetButtonData({std::move(button)});
    return popup;
}

/// That of its cause, if it has one.
std::string MessageOf(const std::exception& exception)
{
    // Looks one level deep. Without a cause, or if the cause has an empty text or is no
    // std::exception, control falls through to the exception's own text, and from there to a
    // general one.
    try {
        std::rethrow_if_nested(exception);
    } catch (const std::exception& cause) {
        if (*cause.what()) return cause.what();
    } catch (...) {
    }
    return *exception.what() ? exception.what() : Localization::Get("misc.error.unknown");
}

} // namespace

BasicPopup& PopupManager::GetBlockingPopup(std::string identifier, std::string header, std::string description)
{
    BasicPopup& popup =
        Filled(GetBasicPopup(), std::move(header), std::move(description), {"startmenu.quit", FOCUSED, &Stage::Quit, -1, false});
    popup.identifier = std::move(identifier);
    // Has to be set before the popup is shown, since AddPopupToStack reads it to decide whether to
    // block the map.
    popup.IsUnskippable = true;
    return popup;
}

BasicPopup& PopupManager::GetServerConsentPopup(std::function<void(bool)> completion)
{
    const auto answer = [&](const char* key, bool consents) {
        // The inner function copies completion and consents, because the buttons are pressed long
        // after this function has returned.
        return PopupButtonData(key, FOCUSED, [=](int, const Pointer*) { completion(consents); });
    };
    BasicPopup& popup = Filled(GetBasicPopup(), Localization::Get("consent.serverapproval.title"),
                               Localization::Get("consent.serverapproval.info"), answer("consent.approve", true));
    popup.SetTopButtonData(answer("consent.deny", false));
    popup.cancelMeansTopButton = true;
    return popup;
}

// ---- Errors

void PopupManager::ShowErrorPopup(std::string message, std::function<void()> action)
{
    ShowErrorPopup(Localization::Get("misc.error.title"), std::move(message), std::move(action));
}

void PopupManager::ShowErrorPopup(std::string header, std::string message, std::function<void()> action)
{
    Log::Verbose("Show error popup: {0}: {1}", header, message);
    // The action is optional, so the button gets a wrapper that may find it empty. It also drops
    // the arguments that a button passes.
    const auto goOn = [action = std::move(action)](int, const Pointer*) {
        if (action) action();
    };
    Filled(GetBasicPopup(), std::move(header), std::move(message), {"buttons.ok", FOCUSED, goOn}).Show();
}

void PopupManager::ShowBackendErrorPopup(const std::string& message)
{
    Log::Warning("Backend Error: {0}", message);
    Filled(GetBasicPopup(), Localization::Get("misc.error.backend"), RichTextExtension::Plain(message), {"buttons.ok", FOCUSED})
        .Show();
    NotificationManager::EndAlert();
}

void PopupManager::ShowBackendErrorPopup(const std::string& message, const std::string& errorText)
{
    // Joined before the call, so the log has both parts too. "Could not join" and "Timeout" come
    // out as two paragraphs.
    ShowBackendErrorPopup(Format("{0}\n\n{1}", message, errorText));
}

void PopupManager::ShowBackendErrorPopup(const std::exception& exception) { ShowBackendErrorPopup(MessageOf(exception)); }

void PopupManager::ShowBackendErrorPopup(const std::string& message, const std::exception& exception)
{
    // An empty message would leave a blank paragraph on top, so then the exception's text stands
    // alone.
    message.empty() ? ShowBackendErrorPopup(exception) : ShowBackendErrorPopup(message, MessageOf(exception));
}

// ---- Messages

void PopupManager::ShowWeeklyChallengeInfoPopup(std::function<void()> callback)
{
    // The id has a pool of its own. GetPopup casts by reference, so a template of another class
    // throws std::bad_cast.
    Filled(GetPopup<BasicPopup>("whatsNewInfoPopup"), Localization::Get("weeklychallenge.popup.title"),
           Localization::Get("weeklychallenge.popup.text"), {"weeklychallenge.popup.button", FOCUSED, std::move(callback)})
        .Show(InputManager::GetInputPosition());
}

void PopupManager::ShowSendLogfilePopup(std::function<void()> sendCurrentLog, std::function<void()> sendPastLog)
{
    SendLogfilePopup& popup = GetPopup<SendLogfilePopup>("sendLogFile");
    popup.SetLogfileCallbacks(std::move(sendCurrentLog), std::move(sendPastLog));
    Filled(popup, Localization::Get("logfile.title"), Localization::Get("logfile.info"),
           PopupButtonData::Back({}, "weeklychallenge.button.close"))
        .Show(InputManager::GetInputPosition());
}

void PopupManager::ShowSimplePopup(const std::string& popupId, std::string header, std::string description)
{
    // The template is given here, so popupId needs no line in the table of popups; it only chooses
    // the pool.
    auto& popup = dynamic_cast<BasicPopup&>(GetPopup(popupId, Template::Get("kit/popups/Basic")));
    Filled(popup, std::move(header), std::move(description), PopupButtonData::Back({}, "weeklychallenge.button.close"))
        .Show(InputManager::GetInputPosition());
}
