#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class Combatant;

// A unit in the light: a camera of its own draws it over all others.
int focusedLayer();
void putInLight(Combatant& unit, bool on);

// Darkens all but one unit, for as long as its skill lasts.
class SkillEffectCamera : public Component {
 public:
  Live<Node> darken;  // lies over the picture
  Live<Camera> focusedCamera;
  FIELDS(darken, focusedCamera)
  Live<Combatant> target;
  void SetFocus(bool val);
};

}  // namespace Kelvo
