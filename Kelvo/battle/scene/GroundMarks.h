/*
 * Declares one type for each kind of target circle and one for the arrow of a path, each of which
 * fills a given node with its own mesh and colour through plain().
 */
#pragma once
#include "Kelvo/battle/proxies/TargetCircleEffect.h"

// Plain templates of the marks on the ground.
namespace Kelvo {

struct TargetCircleMe : TargetCircleEffect {
  void plain(Node& node);
};
struct TargetCircleNpc : TargetCircleEffect {
  void plain(Node& node);
};
struct TargetCirclePlayer : TargetCircleEffect {
  void plain(Node& node);
};
struct TargetCircleEnemy : TargetCircleEffect {
  void plain(Node& node);
};
struct TargetCircleMainTarget : TargetCircleEffect {
  void plain(Node& node);
};
struct TargetCircleResource : TargetCircleEffect {
  void plain(Node& node);
};

struct PathArrow : Component {
  void plain(Node& node);
};

}  // namespace Kelvo
