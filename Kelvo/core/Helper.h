#pragma once
#include <algorithm>

#include "engine/assets/Texture.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

namespace Helper {

constexpr float FrameToTime(int frames) { return float(frames) * 0.016666668f; }    // of 60 a second
constexpr float FrameToTime30(int frames) { return float(frames) * 0.033333335f; }  // of 30

Routine HideAfter(Live<Node> node, float delay);
void AddY(Node& node, float y);  // in the world
void SetAlpha(Material& material, float alpha);

// In the order of their nodes' names: Helper::sortByName(findAll<FieldSettingNpc>())
template <class T>
std::vector<Live<T>> sortByName(std::vector<Live<T>> components) {
  std::ranges::stable_sort(components, {}, [](auto& one) { return std::string_view(one->node().name); });
  return components;
}

// Pictures from the web stay in a folder beside the application's own. Without a name it is that folder.
std::string PathForDocumentsFile(std::string_view filename);
void WriteTextureToFile(const Texture& texture, std::string_view filename);
Ref<Texture> ReadTextureFromFile(std::string_view filename);  // none when it is missing; throws when it is damaged

}  // namespace Helper

// Counts down, and on below zero.
class SeqTimer {
 public:
  explicit SeqTimer(float duration) : remainTime_(duration) {}
  void Reset(float duration) { remainTime_ = duration; }
  bool Process(float deltaTime) { return (remainTime_ -= deltaTime) <= 0; }  // whether the time is over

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

// Tells now and then how many frames there are in a second.
class FPSAnalyzer {
 public:
  explicit FPSAnalyzer(float updateInterval) : updateInterval_(updateInterval), timeLeft_(updateInterval) {}
  void OnTick();  // once a frame
  Event<int> onProcess;

 private:
  const float updateInterval_;
  float timeLeft_;
  float sum_ = 0;  // of the rates of all frames
  int frames_ = 0;
};

// Switches by name, which go on and never off.
namespace GlobalVars {
bool Get(const Text& name);
void Set(const Text& name);
}  // namespace GlobalVars

// The space between the places of a formation.
namespace GlobalVar {
inline constexpr float formationSlotGapH = 1;
inline constexpr float formationSlotGapV = 2;
}  // namespace GlobalVar

}  // namespace Kelvo
