#pragma once
#include "Kelvo/battle/proxies/TargetCircleEffect.h"

// Plain templates of the marks on the ground.
namespace Kelvo {

struct TargetCircleMe : TargetCircleEffect {
  static void plain(Node& node);
};
struct TargetCircleNpc : TargetCircleEffect {
  static void plain(Node& node);
};
struct TargetCirclePlayer : TargetCircleEffect {
  static void plain(Node& node);
};
struct TargetCircleEnemy : TargetCircleEffect {
  static void plain(Node& node);
};
struct TargetCircleMainTarget : TargetCircleEffect {
  static void plain(Node& node);
};
struct TargetCircleResource : TargetCircleEffect {
  static void plain(Node& node);
};

struct PathArrow : Component {
  static void plain(Node& node);
};

}  // namespace Kelvo
