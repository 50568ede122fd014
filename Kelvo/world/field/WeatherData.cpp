/*
 * Chooses a random wind within the limits of a scene when its weather data wakes, if wind is
 * activated at all.
 */
#include "Kelvo/world/field/WeatherData.h"

#include "engine/play/ShowRandom.h"
#include "engine/view/Colour.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(WeatherData)

void WindProperties::ResetProperties(const Vector2& newFrequency, const Vector2& newMin, const Vector2& newMax) {
  // Keeps the current wind when the same limits are set again, so repeated calls don't make it
  // jump.
  if (frequency == newFrequency && minVelocity == newMin && maxVelocity == newMax) return;
  frequency = newFrequency;
  minVelocity = newMin;
  maxVelocity = newMax;
  auto& random = showRandom();
  // Each value has its own draw, so the two parts of the velocity vary independently.
  randomFrequency = mix(frequency.x, frequency.y, random.NextFloat());
  randomVelocity.x = mix(minVelocity.x, maxVelocity.x, random.NextFloat());
  randomVelocity.y = mix(minVelocity.y, maxVelocity.y, random.NextFloat());
}

void WeatherData::onWake() {
  if (activateWind) wind_.emplace().ResetProperties(minMaxFrequency, minVelocity, maxVelocity);
}

}  // namespace Kelvo
