/*
 * Registers the classes of the battle controls by kind: a window, screens under a common path, one
 * screen at a path of its own, and components. SkillRangeEffect is registered here, but not its
 * base GroundMark.
 */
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
  addWindows<AutoBattleWindow>();
  addScreens<HeroControlWidget, OperateBtn>("ui/");
  addScreenAt<SkillTargetingEffect>("Effect/TargetingEff/TargetingEffectObj_Boss");
  addComponents<AutoBattleItem, HeroSkillBtn, HeroSkillBtnActivateEff, PickingTarget, SkillRangeEffect>();
}

}  // namespace Kelvo
