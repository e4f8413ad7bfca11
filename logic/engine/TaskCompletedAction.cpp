/*
 * Describes the action by its ClassName and its Type.
 */
#include "logic/engine/TaskCompletedAction.h"

std::string TaskCompletedAction::ToString() const { return Format("{0} Type: {1}", ClassName(), Type); }
