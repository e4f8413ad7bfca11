/*
 * Describes the end marker in text, with the command it closes.
 */
#include "logic/turns/EndCommandAction.h"

std::string EndCommandAction::ToString() const { return Text("{0} (PlayerId: {1}, CommandType: {2})", commandType); }
