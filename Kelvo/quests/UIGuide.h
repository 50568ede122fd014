#pragma once
#include "engine/scene/Component.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// An effect that points at a control that the player should touch.
class UIGuide : public Component {
 public:
  ENUM(GuideType, Touch, Drag);

  // Replaces an existing guide. If `independent` is true, the effect stays at the current position when the target
  // moves.
  static void Attach(Node& target, bool independent, GuideType type);
  void Destroy();  // also destroys the effect

 private:
  void Create(bool independent, GuideType type);
  Live<Node> effect_;
};

// Plain template of the effect.
struct UIGuideEffect : Component {
  void plain(Node& node);
};

}  // namespace Kelvo
