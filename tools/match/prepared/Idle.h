#pragma once

#include <string_view>

struct ISelectableContainer;

/// The popup or the hand-over curtain that waits for the person; null when there is none.
ISelectableContainer* WhatAsksThePerson();

/// Closes all popups for good, as if each had been answered.
void DismissAll();

/// What the game is still busy with, as the end of the sentence "waited for …". Empty when the next thing to happen is the person's
/// doing, or the match is over.
std::string_view WhatIsUnderWay();
