#pragma once

#include "backend/server/Call.h"

/// The weeks of the challenge, by their ids (logic/weekly). One begins when it is first asked for, and ends with the first call
/// after its Sunday.
namespace Server::Weeks {

int32_t Running(DateTime now);
int32_t Last(DateTime now);

/// What the week's match is. The first who asks has it made for every league, so that no newer server changes it.
WeeklyChallengeTemplateMetadataViewModel Require(Call& call, int32_t week);
/// Without a command, and without the name of a person.
Bytes WorldOf(Call& call, int32_t week, int32_t league);

/// Lets players rise and fall for every week that is over, and deletes old replays; a transaction of its own.
void CloseWhatIsOver(Service& service, DateTime now);
bool IsClosed(Call& call, int32_t week);

} // namespace Server::Weeks
