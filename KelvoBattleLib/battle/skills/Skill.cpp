#include "KelvoBattleLib/battle/skills/Skill.h"

#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"

namespace KelvoBattleLib {

Skill::Skill(Monster& body, Ref<const SkillData> data) : body_(body.getLink()), data_(std::move(data)) {
  throw Error("not built");
}
Skill::~Skill() = default;

const SkillData& Skill::getData() const { return *data_; }

Monster& Skill::body() const {
  if (auto* unit = body_->get()) return *unit;
  throw Error("the unit of this skill has left");
}

int Skill::getSkillType() const { throw Error("not built"); }
uint8_t Skill::getSkillLevel() const { throw Error("not built"); }
bool Skill::isDefault() const { throw Error("not built"); }
bool Skill::isPassive() const { throw Error("not built"); }
bool Skill::targetable() const { throw Error("not built"); }
Skill::Readiness Skill::isReady() const { throw Error("not built"); }
float Skill::mpCost() const { throw Error("not built"); }
bool Skill::canApplyAbnormalState(Monster&, Monster&) const { throw Error("not built"); }
void Skill::activate(int, const SkillTarget&) { throw Error("not built"); }
void Skill::activatePassive(int, const SkillTarget&) { throw Error("not built"); }
void Skill::update(float, float) { throw Error("not built"); }
void Skill::deactivate(bool) { throw Error("not built"); }
bool Skill::IsActionEnded() const { throw Error("not built"); }
void Skill::setProjectileCreated(int) { throw Error("not built"); }
void Skill::sync(ISynchronizer&) { throw Error("not built"); }

}  // namespace KelvoBattleLib
