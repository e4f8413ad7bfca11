#pragma once

/// How much work the pictures may make.
namespace GraphicsUtils {

/// Soft edges.
void SetMSAAEnabled(bool enabled);
/// The graphics memory is full: from here on the game draws as little as it can, for this run. What the player has set stays stored.
void ReduceGraphicsSettings();

} // namespace GraphicsUtils
