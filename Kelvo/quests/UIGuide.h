#pragma once
#include "engine/scene/Component.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Points at something that the player shall touch.
class UIGuide : public Component {
 public:
  ENUM(GuideType, Touch, Drag);

  // In place of the one that is there. An independent one stays where the target is now.
  static void Attach(Node& target, bool independent, GuideType type);
  void Destroy();  // with its effect

 private:
  void Create(bool independent, GuideType type);
  Live<Node> effect_;
};

// Mark of the guide, as long as nobody has drawn it.
struct UIGuideEffect : Component {
  static void plain(Node& node);
};

}  // namespace Kelvo
