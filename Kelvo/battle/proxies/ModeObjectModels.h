#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Floor of a storm.
class StormProxyEffect : public Component {
 public:
  static constexpr float EffectScaleRate = 1.75f;  // the radius that it shows unscaled
  Live<Node> effScalePivot;
  FIELDS(effScalePivot)
  static void plain(Node& node);

  void SetRadius(float radius);
};

// Shapes for what modes put into a field, as long as nobody has drawn better ones.

struct AreaModel : Component {
  void setSize(const Vector2& size);
};
struct GoalAreaModel : AreaModel {
  static void plain(Node& node);
};
struct LockAreaModel : AreaModel {
  static void plain(Node& node);
};
struct ChaosGateModel : Component {
  static void plain(Node& node);
};
struct FlagModel : Component {
  static void plain(Node& node);
};

}  // namespace Kelvo
