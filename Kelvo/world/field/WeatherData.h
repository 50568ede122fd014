#pragma once
#include <optional>

#include "Kelvo/core/Singleton.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

// A random wind between two strengths. Grass doesn't use it, but has a wind of its own.
struct WindProperties {
  Vector2 frequency, minVelocity, maxVelocity;  // `frequency` holds the minimum and maximum
  float randomFrequency = 0;
  Vector2 randomVelocity;
  void ResetProperties(const Vector2& newFrequency, const Vector2& newMin,
                       const Vector2& newMax);  // chooses new random values if the limits have changed
};

class WeatherData : public SingletonA<WeatherData> {
 public:
  bool activateWind = false;
  Vector2 minMaxFrequency, minVelocity, maxVelocity;
  FIELDS(activateWind, minMaxFrequency, minVelocity, maxVelocity)
  Event<> OnChange;
  const std::optional<WindProperties>& windProperties() const { return wind_; }  // no value if there is no wind
  void onWake() override;

 private:
  std::optional<WindProperties> wind_;
};

}  // namespace Kelvo
