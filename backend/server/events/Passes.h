#pragma once

#include "backend/server/Call.h"

/// The tournament pass: a player's consent that name and results stand on this server's pages. The game asks for the address of a
/// page, whose link brings a code back to the game. Any web page can open such a link, so a code works only for the account that
/// asked for it. Only its SHA-256 is kept.
namespace Server::Passes {

ChallengermodeConnectionStatus GetStatus(Call& call);
CmStartOAuthFlowResponse Start(Call& call, const CmStartOAuthFlowBindingModel& request);
ChallengermodeConnectionStatus Connect(Call& call, const CmConnectChallengermodeBindingModel& request);
CmLinkAccountResponse Link(Call& call, const CmLinkAccountBindingModel& request);

struct Code {
    Guid account;
    bool isUsed;
    std::optional<Guid> tournament; // which the player was about to join
};
/// None for one that is unknown or too old.
std::optional<Code> FindCode(Store& store, std::string_view code, DateTime now);

} // namespace Server::Passes
