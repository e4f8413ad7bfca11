#pragma once

/// The picture turns with a phone only while the player allows that in the system's settings.
namespace AndroidRotationLockUtil {

bool AllowAutorotation();
/// Nobody tells when it changes, so this is called whenever the game comes or goes.
void FixAndroidAutorotate();

} // namespace AndroidRotationLockUtil
