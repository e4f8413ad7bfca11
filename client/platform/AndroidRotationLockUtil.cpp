/*
 * Reads what the phone allows and hands it back to the phone as the game's own rotation.
 */
#include "client/platform/AndroidRotationLockUtil.h"

#include "client/platform/services/Device.h"

bool AndroidRotationLockUtil::AllowAutorotation() { return PlatformServices::Device().AllowsAutorotation(); }
void AndroidRotationLockUtil::FixAndroidAutorotate() { PlatformServices::Device().SetAutorotation(AllowAutorotation()); }
