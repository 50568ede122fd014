#pragma once
#include "Kelvo/effects/IEffectHolder.h"

namespace Kelvo {

// A fixed point as the target of effects, which keep it alive as long as they need it.
class EffectTargetPos final : public Object, public Living, public IEffectTarget, public IEffectStarter {
 public:
  struct Owner {
    bool my = false;  // whether it belongs to the player's own character, or to a boss
    uint64_t starterId = 0;
    bool hidden = false;
  };
  EffectTargetPos(const Vector3& pos, const Owner& owner) : pos_(pos), owner_(owner) {}

  bool myChr() const override { return owner_.my; }
  bool isHidden() const override { return owner_.hidden; }
  uint64_t starterId() const override { return owner_.starterId; }
  std::optional<Vector3> getEffectTargetPos(const Text&) const override { return pos_; }
  Ref<Object> kept() override { return this; }

 private:
  const Vector3 pos_;
  const Owner owner_;
};

}  // namespace Kelvo
