#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/units/Monster.h"

namespace KelvoBattleLib {

bool Monster::canUseSkill() const { throw Error("not built"); }
bool Monster::canSelectSkill(const Skill&) const { throw Error("not built"); }
bool Monster::selectSkill(int, const SkillTarget&, int, Select) { throw Error("not built"); }
void Monster::executeSkill(Skill*, const SkillTarget&, int) { throw Error("not built"); }
std::optional<Monster::SkillChoice> Monster::getAvailableActiveSkill(Monster*, SkillUse,
                                                                     FunctionRef<bool(Monster&, int skillType)>) {
  throw Error("not built");
}
void Monster::executeSkillOperationByServer(const OperationId&, Monster&, const Ref<OperationResult>&) {
  throw Error("not built");
}
void Monster::executeOperationResult(Monster*, const OperationResult&, bool) { throw Error("not built"); }
void Monster::addCooltime(int, float) { throw Error("not built"); }
void Monster::setCooltime(int, float, float) { throw Error("not built"); }
Cooltime* Monster::getCooltime(int) const { throw Error("not built"); }
Monster::Waiting Monster::getWaiting(int) const { throw Error("not built"); }
void Monster::setReqMana(int, Ref<const Amount>) { throw Error("not built"); }

// --- targets

Monster* Monster::mainTarget() {
  auto* target = mainTarget_ ? world().findMonster(mainTarget_) : nullptr;
  if (target && !target->IsDead() && !IsDead()) return target;
  mainTarget_ = 0;
  return nullptr;
}

void Monster::SetMainTarget(Monster* target) {
  if (!target || !target->isPet()) SetMainTarget(target ? target->getUid() : 0);
}

void Monster::SetMainTarget(uint64_t targetId) {
  auto* target = IsDead() ? nullptr : world().findMonster(targetId);
  mainTarget_ = target && !target->IsDead() ? targetId : 0;
  events().onSetMainTarget.raise(*this, mainTarget_);
}

Monster* Monster::findNearestEnemy(const List<RaceType>&) { throw Error("not built"); }
void Monster::doSelectSkill(Skill*, const SkillTarget&, int, Select) { throw Error("not built"); }
void Monster::ExecuteSpecial(Monster*, const SpecialEffectInfo&) { throw Error("not built"); }

}  // namespace KelvoBattleLib
