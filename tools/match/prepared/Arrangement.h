#pragma once

#include <string_view>

/// Changes the open match behind the rules' back, for a script or test that has to look at a certain situation. It all concerns the
/// local player, and afterwards the interface is told as after a batch of commands.
///
///     stars N         has so many                         learn TECH      has learnt it
///     meet ID         has met that player                 peace ID, broken ID, war ID      and stands so with them
///     fall ID         has taken all of their land         see ID          has seen all of it
///     online ID       waits for that person, as if online
///     glory ID        gives that player the points that win a match of Glory
void Arrange(std::string_view what, std::string_view value);
