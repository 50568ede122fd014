#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/Colour.h"

namespace Kelvo {

// Ground effect of a storm.
class StormProxyEffect : public Component {
 public:
  static constexpr float EffectScaleRate = 1.75f;  // radius of the effect at scale 1
  Live<Node> effScalePivot;
  FIELDS(effScalePivot)
  void plain(Node& node);

  void SetRadius(float radius);
};

// Plain templates for the objects of battle modes.

struct AreaModel : Component {
  void setSize(const Vector2& size);
  void setColour(const Colour& colour);  // keeps the opacity
};
struct GoalAreaModel : AreaModel {
  void plain(Node& node);
};
struct LockAreaModel : AreaModel {
  void plain(Node& node);
};
struct ChaosGateModel : Component {
  void plain(Node& node);
};
struct FlagModel : Component {
  void plain(Node& node);
};

}  // namespace Kelvo
