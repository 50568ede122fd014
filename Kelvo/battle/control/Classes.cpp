#include "Kelvo/Classes.h"

#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/control/OperateBtn.h"
#include "Kelvo/battle/control/PickingTarget.h"
#include "Kelvo/battle/control/SkillTargetingEffect.h"

namespace Kelvo {

void addBattleControlClasses() {
  addComponentClasses({
      &componentClass<HeroControlWidget>(),
      {&componentClass<OperateBtn>(), "UI/OperateBtn.template"},
      &componentClass<PickingTarget>(),
      &componentClass<SkillTargetingEffect>(),
  });
}

}  // namespace Kelvo
