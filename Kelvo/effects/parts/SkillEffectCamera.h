#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class Combatant;

// The layer of a highlighted unit, which a separate camera draws in front of all others.
int focusedLayer();
void setHighlighted(Combatant& unit, bool on);

// Darkens everything except one unit during its skill.
class SkillEffectCamera : public Component {
 public:
  Live<Node> darken;  // covers the image of the main camera
  Live<Camera> focusedCamera;
  FIELDS(darken, focusedCamera)
  Live<Combatant> target;
  void SetFocus(bool val);
};

}  // namespace Kelvo
