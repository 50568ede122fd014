#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

// Pulses that a finger feels. Times are in milliseconds.
namespace MobileVibration {
void VibratePeek();  // something was held long enough
void Vibrate(const List<int64_t>& pattern, int repeat);
void Cancel();
bool HasVibrator();
}  // namespace MobileVibration

// The device's usual vibration, for what shakes the camera.
namespace AppProgram {
inline bool EnabledVibrate = true;  // for code; what the player wants is EffectSpawner::vibration
void DoVibrate();
}  // namespace AppProgram

// The pages of the store that sells this edition.
namespace PlatformUtil {
void OpenUpdatePage();
void OpenReviewPage();
}  // namespace PlatformUtil

}  // namespace Kelvo
