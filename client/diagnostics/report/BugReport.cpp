/*
 * Stashes what the Journal reports, writes it to a file and offers that file to the player.
 * OnLogReceived fills the stash under a lock, since it may be called from each thread that logs,
 * and MakeRoom keeps it within bounds. Update watches for the five presses and for a phone's
 * pause. The stash is static, while the object decides when listening begins and ends.
 */
#include "client/diagnostics/report/BugReport.h"

#include "client/core/settings/SystemManager.h"
#include "client/platform/services/Device.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/RichTextExtension.h"
#include "logic/model/bytes/VersionManager.h"
#include "stage/core/Frame.h"
#include "stage/core/Stage.h"
#include "stage/draw/Window.h"
#include "stage/input/Input.h"
#include "stage/system/Files.h"

// ---- What was logged

void BugReport::OnCreated()
{
    // A second one goes before isListening is set, so its OnDestroyed leaves the handlers and the
    // log of the first alone.
    if (Journal::OnEntry.Has(&BugReport::OnLogReceived)) return object.Destroy(); // there is one already
    isListening = true;
    _StashedLogs.clear();
    stashedBytes = firstEntries = entriesLeftOut = 0;
    Journal::OnEntry.Add(&BugReport::OnLogReceived);
    Stage::OnSceneLoaded.Add(&BugReport::OnSceneLoaded);
}

void BugReport::OnDestroyed()
{
    if (!isListening) return;
    // Phones write theirs in Update, when the window is minimised.
    if (Stage::HasQuit() && !SystemManager::IsMobile()) BuildLogFile(false);
    Journal::OnEntry.Remove(&BugReport::OnLogReceived);
    Stage::OnSceneLoaded.Remove(&BugReport::OnSceneLoaded);
}

void BugReport::OnLogReceived(const Journal::Entry& entry)
{
    const std::lock_guard lock(_ThreadLock);
    // The same entry again right after itself only raises the count and takes no more bytes; with
    // another one in between it is stored anew.
    if (!_StashedLogs.empty())
        if (LogEntry& last = _StashedLogs.back();
            last.LogType == entry.kind && last.Message == entry.text && last.StackTrace == entry.stack) {
            ++last.Count;
            return;
        }
    _StashedLogs.push_back({entry.text, entry.stack, entry.kind});
    stashedBytes += _StashedLogs.back().Size();
    // The beginning is what fits into the first 8 MiB. Once there is a gap it must not grow any
    // more, or later entries would count as first ones and the gap would no longer lie behind
    // them.
    if (stashedBytes <= MOST_BYTES / 2 && entriesLeftOut == 0) firstEntries = _StashedLogs.size();
    if (stashedBytes > MOST_BYTES) MakeRoom();
}

// Called with _ThreadLock held, which must not be taken again here. Erases the oldest entries
// behind the first ones until 12 of the 16 MiB are left, so that the next calls have room and
// needn't move the vector each time. The newest entry goes as well if it is too large: with 7 MiB
// at the beginning, one of 10 makes 17, and only the 7 remain.
void BugReport::MakeRoom()
{
    const auto first = _StashedLogs.begin() + static_cast<std::ptrdiff_t>(firstEntries);
    auto end = first;
    for (; end != _StashedLogs.end() && stashedBytes > MOST_BYTES / 4 * 3; ++end) stashedBytes -= end->Size();
    entriesLeftOut += static_cast<size_t>(end - first);
    _StashedLogs.erase(first, end);
}

void BugReport::OnSceneLoaded(const std::string&) { sceneLoadedAt = Frame::UnscaledTime(); }

// ---- The gesture

void BugReport::Update()
{
    // The exchange gives the old state and stores the new one, which is read right after it; so
    // this holds only in the frame in which the window becomes minimised.
    if (!std::exchange(wasMinimised, Window::IsMinimised()) && wasMinimised && SystemManager::IsMobile()) BuildLogFile(false);
    // An offer that falls due while there is no UIManager is dropped.
    if (std::exchange(isOfferDue, false) && UIManager::Exists()) OfferLog(); // the splash has no popups
    touchTimer -= Frame::UnscaledStep();
    // The two seconds run on regardless of the presses, and all five must fall between two resets.
    if (touchTimer <= 0) {
        touchTimer = SECONDS_BEFORE_TOUCHCOUNT_RESET;
        touchCount = 0;
    }
    const bool isPressed = IsPressedInCorner();
    // A finger that stays down over several frames counts once.
    if (isPressed && !wasTouchLastFrame) ++touchCount;
    wasTouchLastFrame = isPressed;
    if (touchCount < 5) return;
    touchCount = 0;
    isOfferDue = true; // in the next frame: the map takes this press for a tap, which closes popups
}

bool BugReport::IsPressedInCorner() const
{
    const Vec2 corner = Window::Size();
    // In a window of 1920 by 1080 the side is 162, so a press counts from 1758 to the right and
    // from 918 upwards.
    const float side = CLICKRECT_SIZE_FRACTION * std::min(corner.x, corner.y);
    const auto isInside = [&](Vec2 place) {
        return place.x >= corner.x - side && place.x <= corner.x && place.y >= corner.y - side && place.y <= corner.y;
    };
    const std::vector<Touch>& touches = Input::Touches();
    // The mouse counts when its button is let go, a finger as long as it is there, and only the
    // first finger is looked at.
    return (Input::WentUp(MouseButton::Left) && isInside(Input::pointer)) || (!touches.empty() && isInside(touches[0].position));
}

void BugReport::OfferLog() const
{
    if (SystemManager::IsSteam())
        PopupManager::ShowSimplePopup("logfileSteam", Localization::Get("logfile.location"),
                                      RichTextExtension::Plain(DataFolder().string()));
    else if (SystemManager::IsMobile())
        PopupManager::ShowSendLogfilePopup(&BugReport::SendCurrentLogFile, &BugReport::SendPastLogFile);
}

// ---- The files

std::filesystem::path BugReport::GetLogFileFullPath(bool currentSession)
{
    return DataFolder() / Format("Logs_{0}.txt", currentSession ? "current" : "past");
}

// The argument chooses only the name; the text is made the same way for both. It is built inside
// the try, so a failure there also ends up in the Journal and doesn't reach the caller.
void BugReport::BuildLogFile(bool asCurrentSession)
{
    const std::filesystem::path file = GetLogFileFullPath(asCurrentSession);
    try {
        ReplaceFile(file, BuildText());
        Journal::Log("Logs saved on path {0}.", file.string());
    } catch (const std::exception& error) {
        Journal::Error("The log could not be written: {0}", error);
    }
}

void BugReport::SendCurrentLogFile()
{
    if (!SystemManager::IsMobile()) return;
    // Written just before, so that it reaches up to now; the past log is sent as it lies there.
    BuildLogFile(true);
    SendReport(true);
}

void BugReport::SendPastLogFile()
{
    if (SystemManager::IsMobile()) SendReport(false);
}

void BugReport::SendReport(bool currentSession)
{
    const std::filesystem::path file = GetLogFileFullPath(currentSession);
    // With an error code this doesn't throw, and a place that cannot be looked at counts as one
    // without a file.
    if (std::error_code ignored; !std::filesystem::exists(file, ignored))
        return Journal::Warning("There is no log to send yet: {0}", file.string());
    PlatformServices::Device().ShareFile(file, "QuennoriaLogs",
                                         Format("These are the logs of Quennoria {0}", VersionManager::SemanticVersion()));
}
