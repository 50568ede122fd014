#pragma once
#include <optional>

#include "Kelvo/core/Singleton.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

// A wind between two strengths, by chance. Grass has its own.
struct WindProperties {
  Vector2 frequency, minVelocity, maxVelocity;  // the least and the greatest frequency
  float randomFrequency = 0;
  Vector2 randomVelocity;
  void ResetProperties(const Vector2& newFrequency, const Vector2& newMin,
                       const Vector2& newMax);  // draws when they differ
};

class WeatherData : public SingletonA<WeatherData> {
 public:
  bool activateWind = false;
  Vector2 minMaxFrequency, minVelocity, maxVelocity;
  FIELDS(activateWind, minMaxFrequency, minVelocity, maxVelocity)
  Event<> OnChange;
  const std::optional<WindProperties>& windProperties() const { return wind_; }  // none in a calm
  void onWake() override;

 private:
  std::optional<WindProperties> wind_;
};

}  // namespace Kelvo
