/*
 * Passes vibration and store pages on to the engine's device, the pages' addresses coming from the
 * current build setting.
 */
#include "Kelvo/platform/DeviceUtil.h"

#include "engine/platform/Device.h"
#include "Kelvo/core/KelvoBuildSetting.h"

namespace Kelvo {

void MobileVibration::VibratePeek() { device().vibrate(70); }
void MobileVibration::Vibrate(const List<int64_t>& pattern, int repeat) { device().vibrate(pattern, repeat); }
void MobileVibration::Cancel() { device().stopVibration(); }
bool MobileVibration::HasVibrator() { return device().canVibrate(); }

void AppProgram::DoVibrate() {
  // Only this function heeds the switch; those in MobileVibration vibrate regardless of it.
  if (EnabledVibrate) device().vibrate(300);
}

void PlatformUtil::OpenUpdatePage() { device().openAddress(KelvoBuildSetting::currentSetting().GetUpdatePage()); }
void PlatformUtil::OpenReviewPage() { device().openAddress(KelvoBuildSetting::currentSetting().GetReviewPage()); }

}  // namespace Kelvo
