#pragma once
#include "engine/ResetAtStart.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Haptic feedback. Times are in milliseconds.
namespace MobileVibration {
void VibratePeek();  // feedback for a long press
void Vibrate(const List<int64_t>& pattern, int repeat);
void Cancel();
bool HasVibrator();
}  // namespace MobileVibration

// The device's default vibration, for camera shakes.
namespace AppProgram {
inline bool& EnabledVibrate = resetAtStart(true);  // for code; the player's own option is EffectSpawner::vibration
void DoVibrate();
}  // namespace AppProgram

// Opens pages of the store that sells this build.
namespace PlatformUtil {
void OpenUpdatePage();
void OpenReviewPage();
}  // namespace PlatformUtil

}  // namespace Kelvo
