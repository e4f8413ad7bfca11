// The rows of the hub that no screen of this edition shows: those of other systems' checklists, and the one for players.

#include "client/multiplayer/matches/checklist/MultiplayerRequirementRow.h"
#include "client/multiplayer/matches/checklist/Requirements.h"
#include "client/multiplayer/matches/rows/LobbyPlayerRow.h"
#include "logic/model/players/AvatarExtensions.h"
#include "stage/core/Template.h"
#include "tools/gallery/kit/KitPage.h"

void FillMatchesPage(KitPage& page)
{
    // Takes the full template path, unlike KitPage::Add, which looks below kit.
    const auto make = [&](const char* name) -> Object& { return Template::Get(name).Make(*page.content); };
    page.Section("What online play needs");
    // Console membership comes both ways, false and true. Real actions are replaced by one that
    // does nothing, while a missing action stays missing, so the rows still differ as they should
    // but a click has no effect.
    for (const Requirement& needed : {Requirement::ConsoleMembership(false), Requirement::CarLogin(),
                                      Requirement::Notifications(), Requirement::ConsoleMembership(true)})
        make("matches/checklist/Row")
            .Get<MultiplayerRequirementRow>()
            ->SetData(needed.name, needed.description, needed.isCompleted, needed.action ? [] {} : std::function<void()>());

    page.Section("Players and numbers");
    // Static because the row is given its address and outlives this function.
    static const AvatarState avatar = AvatarExtensions::CreateRandomState(1, 7);
    auto& person = *make("matches/rows/Player").Get<LobbyPlayerRow>();
    person.SetData("Marit", "", "12 matches", false);
    person.SetAvatarState(&avatar);
    // The handler belongs to the row that it captures, so the reference lasts as long as the
    // handler. Each click turns the invitation over.
    person.OnInviteClick = [&person](int, const Pointer*) { person.SetInvited(!person.GetInvited()); };

    auto& score = *make("matches/rows/Player").Get<LobbyPlayerRow>();
    score.SetData("Score to reach", "", "", true);
    score.SetStatsValueInteger(12'000);
    // Reads the row's present value and steps by 1000, from 12,000 to 13,000.
    score.OnIncreaseValueClick = [&score](int, const Pointer*) { score.SetStatsValueInteger(score.StatsValueInteger() + 1000); };
    score.OnDecreaseValueClick = [&score](int, const Pointer*) { score.SetStatsValueInteger(score.StatsValueInteger() - 1000); };
}
