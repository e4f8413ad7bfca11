#pragma once

#include "base/Enumeration.h"

/// What the weekly challenge's popup can show. The numbers of the two weeks are also the payloads of links to them.
ENUMERATION(WcScreen, int32_t, None = 0, CurrentWeek = 1, LastWeek = 2);
ENUMERATION(WcDataFilter, int32_t, NoFilter = 0, FriendsList = 1);
ENUMERATION(WeeklyChallengePopupButtonsState, int32_t, CanNotStartNewGame = 0, CanStartNewGame = 1, CanResumeGame = 2,
            OnlyBackButton = 3, PromotionOkButton = 4, LastWeekHighscoreButtons = 5);
