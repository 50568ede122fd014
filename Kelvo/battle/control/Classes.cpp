#include "Kelvo/Classes.h"

#include "Kelvo/battle/control/AutoBattleWindow.h"
#include "Kelvo/battle/control/GroundMark.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/control/HeroSkillBtn.h"
#include "Kelvo/battle/control/HeroSkillBtnActivateEff.h"
#include "Kelvo/battle/control/OperateBtn.h"
#include "Kelvo/battle/control/PickingTarget.h"
#include "Kelvo/battle/control/SkillTargetingEffect.h"

namespace Kelvo {

void addBattleControlClasses() {
  addComponentClasses({
      &componentClass<AutoBattleItem>(),
      window<AutoBattleWindow>(),
      {&componentClass<HeroControlWidget>(), "ui/HeroControlWidget.template"},
      &componentClass<HeroSkillBtn>(),
      &componentClass<HeroSkillBtnActivateEff>(),
      {&componentClass<OperateBtn>(), "UI/OperateBtn.template"},
      &componentClass<PickingTarget>(),
      &componentClass<SkillRangeEffect>(),
      {&componentClass<SkillTargetingEffect>(), "Effect/TargetingEff/TargetingEffectObj_Boss.template"},
  });
}

}  // namespace Kelvo
