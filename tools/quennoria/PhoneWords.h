#pragma once

/// The words `event` and `device`, for what a phone's game tells and asks the system around it (docs/scripts.md).
void AddPhoneWords();
