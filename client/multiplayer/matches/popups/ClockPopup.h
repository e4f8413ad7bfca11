#pragma once

struct GameSummaryViewModel;

/// What the clock of an online match says when it is pressed: how much time is left, and what can be done about a player who is
/// slow or whose time has run out. TurnTime decides which.
void ShowClockPopup(const GameSummaryViewModel& summary);
