#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Flashes when the automatic use of a skill is toggled.
class HeroSkillBtnActivateEff : public Component {
 public:
  Live<Node> eff;
  FIELDS(eff)

  void Show();
  void doScale(const Vector3& start, const Vector3& end, const Colour& color);

  void onWake() override;
  void onDisable() override;

 private:
  Routine playEff();
  Handle coPlayEff_;
};

}  // namespace Kelvo
