#pragma once

/// The words with which scripts look at people, and get to the screens about them (docs/scripts.md).
void AddPeopleWords();
