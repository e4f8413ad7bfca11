/*
 * Lists what online play still needs, one row per requirement, and rebuilds the list whenever the
 * connection changes. Rows are only ever appended, so whoever shows them again clears them first.
 */
#include "client/multiplayer/matches/checklist/LoginDetails.h"

#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/multiplayer/matches/checklist/MultiplayerRequirementRow.h"
#include "client/multiplayer/matches/checklist/Requirements.h"
#include "client/multiplayer/matches/rows/MultiplayerInfoRow.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/ui/text/Localization.h"

static void LogMulitplayerIssue(const char* issue) { Log::Info("[MultiplayerIssue] {0}", issue); }

void LoginDetails::OnEnabled()
{
    heardConnection = BackendEvents::OnBackendConnectionChanged.Add(*this, [this](ConnectionChangeEvent) {
        ClearList();
        ShowLoginDetails();
    });
}

void LoginDetails::ShowLoginDetails()
{
    if (!SystemManager::IsOnlineMultiplayerSupported() || GameManager::IsMultiplayerEnabled()) return;
    // On Steam with consent given, signing in is still under way, so one loading row stands in for
    // the checklist. A later change of the connection replaces it.
    if (SystemManager::IsSteam() && SettingsUtils::HasServerConsent.Get() &&
        !QuennoriaBackendAdapter::Instance().IsAuthenticated()) {
        AddRow(*infoRowTemplate).Get<MultiplayerInfoRow>()->Greet(Localization::Get("firebaseservice.status.loading"));
        return LogMulitplayerIssue("Not authenticated");
    }
    for (const Requirement& needed : Requirement::All()) {
        AddRow(*requirementRowTemplate)
            .Get<MultiplayerRequirementRow>()
            ->SetData(needed.name, needed.description, needed.isCompleted, needed.action);
        // Completed requirements get a row too, but only those still open are logged.
        if (!needed.isCompleted) LogMulitplayerIssue(needed.issue);
    }
}

void LoginDetails::ClearList()
{
    // The list is emptied before any row is destroyed, and rows already gone are skipped.
    for (const Ref<Object>& row : std::exchange(loginRows, {}))
        if (row) row->Destroy();
}

// Keeps the row for ClearList. What is returned is the row itself and not the list's entry, so it
// stays valid when the list grows.
Object& LoginDetails::AddRow(const Template& from) { return *loginRows.emplace_back(from.Make(object)); }
