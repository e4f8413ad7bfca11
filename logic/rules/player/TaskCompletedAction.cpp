/*
 * Builds the action's text from its class name and its task type.
 */
#include "logic/rules/player/TaskCompletedAction.h"

std::string TaskCompletedAction::ToString() const { return Format("{0} Type: {1}", ClassName(), Type); }
