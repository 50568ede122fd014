#pragma once
#include "Kelvo/effects/IEffectHolder.h"

namespace Kelvo {

// A mere place that an effect is aimed at.
class EffectTargetPos final : public Object, public Living, public IEffectTarget, public IEffectStarter {
 public:
  struct Of {  // whose deed it is
    uint64_t starterId = 0;
    bool myChr = false;
    bool hidden = false;
  };
  EffectTargetPos(const Vector3& pos, Of of) : pos_(pos), of_(of) {}
  uint64_t starterId() const override { return of_.starterId; }
  bool myChr() const override { return of_.myChr; }
  bool isHidden() const override { return of_.hidden; }
  std::optional<Vector3> getEffectTargetPos(const Text&) const override { return pos_; }
  Ref<Object> kept() override { return this; }

 private:
  const Vector3 pos_;
  const Of of_;
};

}  // namespace Kelvo
