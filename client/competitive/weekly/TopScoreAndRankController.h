#pragma once

#include "backend/records/Enumerations.h"
#include "stage/core/Color.h"

#include <string>

class TopScoreAndRankView;
struct AvatarState;

/// Fills a TopScoreAndRankView, and explains a rank. Avatars may be null.
namespace TopScoreAndRankController {

Color GetRankColor(PromotionState state);

/// Only the player's face and the headers; nobody hears its clicks.
void SetupEmpty(TopScoreAndRankView& view);
void SetNoScore(TopScoreAndRankView& view, const AvatarState* avatar, bool clickableRank);
void SetTopScoreAndRank(TopScoreAndRankView& view, int32_t score, int32_t rank, const AvatarState* avatar, bool isValidEntry,
                        PromotionState state, bool clickableRank);

/// Halves go to the even neighbour.
std::string FloatAsPercent(float fraction);
/// What the end of the week would do to the player now. Nothing while the week is unknown.
void ShowRankInfoPopup();

} // namespace TopScoreAndRankController
