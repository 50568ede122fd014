#pragma once
#include <algorithm>

#include "engine/assets/Texture.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

namespace Helper {

constexpr float FrameToTime(int frames) { return float(frames) * 0.016666668f; }    // seconds, at 60 frames per second
constexpr float FrameToTime30(int frames) { return float(frames) * 0.033333335f; }  // seconds, at 30 frames per second

Routine HideAfter(Live<Node> node, float delay);
void AddY(Node& node, float y);  // in world coordinates
void SetAlpha(Material& material, float alpha);

// Returns the components sorted by the names of their nodes: Helper::sortByName(findAll<FieldSettingNpc>())
template <class T>
std::vector<Live<T>> sortByName(std::vector<Live<T>> components) {
  std::ranges::stable_sort(components, {}, [](auto& one) { return std::string_view(one->node().name); });
  return components;
}

// Returns the path of a downloaded image, or their folder if `filename` is empty. It is next to the data folder.
std::string PathForDocumentsFile(std::string_view filename);
void WriteTextureToFile(const Texture& texture, std::string_view filename);
Ref<Texture> ReadTextureFromFile(std::string_view filename);  // null if missing; throws if damaged

}  // namespace Helper

// A countdown that continues below zero.
class SeqTimer {
 public:
  explicit SeqTimer(float duration) : remainTime_(duration) {}
  void Reset(float duration) { remainTime_ = duration; }
  bool Process(float deltaTime) { return (remainTime_ -= deltaTime) <= 0; }  // returns whether the time is up

 private:
  float remainTime_;
};

class Angle {
 public:
  explicit Angle(float deg) { SetValueInDeg(deg); }
  void SetValueInDeg(float deg) { valueInRad_ = deg * 0.017453292f; }
  void SetValueInRad(float rad) { valueInRad_ = rad; }
  float GetValueInRad() const { return valueInRad_; }
  float GetValueInDeg() const { return valueInRad_ * 57.29578f; }

 private:
  float valueInRad_ = 0;
};

// Raises onProcess with the average frame rate once per interval, in seconds.
class FPSAnalyzer {
 public:
  explicit FPSAnalyzer(float updateInterval) : updateInterval_(updateInterval), timeLeft_(updateInterval) {}
  void OnTick();  // call this once per frame
  Event<int> onProcess;

 private:
  const float updateInterval_;
  float timeLeft_;
  float sum_ = 0;  // sum of the frame rates since the last event
  int frames_ = 0;
};

// Named flags that can be set, but never reset.
namespace GlobalVars {
bool Get(const Text& name);
void Set(const Text& name);
}  // namespace GlobalVars

// Distances between the slots of a formation.
namespace GlobalVar {
inline constexpr float formationSlotGapH = 1;
inline constexpr float formationSlotGapV = 2;
}  // namespace GlobalVar

}  // namespace Kelvo
