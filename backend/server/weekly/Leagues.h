#pragma once

#include "backend/records/WeeklyChallenge.h"

#include <span>

/// The leagues of the weekly challenge, and who moves between them.
namespace Server::Leagues {

inline constexpr int32_t ENTRY = 1, FRIENDS = 100;

/// The lowest first, that of the friends last.
const std::vector<AdminLeagueViewModel>& All();
/// Those that one can be in.
std::span<const AdminLeagueViewModel> Ranked();

/// What the week's end does to that rank among so many.
PromotionState FateOf(int32_t league, int64_t rank, int64_t players);
int32_t After(int32_t league, PromotionState fate);

} // namespace Server::Leagues
