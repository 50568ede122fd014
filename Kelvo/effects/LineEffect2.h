#pragma once
#include "Kelvo/effects/EffectData.h"
#include "Kelvo/effects/IEffectHolder.h"

namespace engine {
class LineRenderer;
}

namespace Kelvo {

// A straight line from an attachment point of its holder to its target. It follows both.
class LineEffect2 : public Component {
 public:
  static Live<LineEffect2> create(Ref<EffectData> effectData, Live<IEffectHolder> chr, Live<IEffectTarget> target);
  void onLateFrame() override;
  void onDestroy() override;

 private:
  void follow();

  Ref<EffectData> effData_;
  Live<IEffectHolder> chr_;
  Live<IEffectTarget> target_;
  std::vector<Live<LineRenderer>> lineRends_;
  int64_t startTick_ = 0;
};

}  // namespace Kelvo
