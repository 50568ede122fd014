#include "Kelvo/battle/control/HeroControlWidget.h"

namespace Kelvo {

void HeroControlWidget::init(Ref<Monster>, Ref<WorldProxy>, Ref<SkillUseHandler>, Ref<HeroController>) {}
Live<Node> HeroControlWidget::makeClickEffect() { return {}; }
void HeroControlWidget::clear() {}
void HeroControlWidget::setInfo(const Ref<TeamInfo>&) {}
void HeroControlWidget::refresh() {}
void HeroControlWidget::refreshSkillBtns() {}
void HeroControlWidget::updateExp() {}
void HeroControlWidget::addExp(int64_t) {}
void HeroControlWidget::addPoint(RewardType, int64_t) {}
void HeroControlWidget::moveTo(const Text&, const Vector3&, float) {}
void HeroControlWidget::stopMove() {}
void HeroControlWidget::moveToNpc(Live<ClientProxy>) {}
void HeroControlWidget::OnOperateByWorldevent(Live<ClientProxy>) {}
void HeroControlWidget::onHeroTakeDamage(Monster*) {}
void HeroControlWidget::onHeroDied() {}
void HeroControlWidget::onMoveStarted() {}
void HeroControlWidget::onBattleEnd() {}
bool HeroControlWidget::useSkill(HeroSkillBtn&, const SkillTargetInfo&) { return false; }
void HeroControlWidget::onSkillExecuted(Skill&, const SkillTarget&) {}
void HeroControlWidget::onSkillCanceled(Skill&) {}
void HeroControlWidget::rideVehicle(bool) {}
void HeroControlWidget::ApplyAutoBattle(bool) {}
void HeroControlWidget::ApplyAutoCollect(bool) {}
void HeroControlWidget::resetAutoBattle() {}
void HeroControlWidget::resetAutoCollect() {}
void HeroControlWidget::showHarvest(const Harvest&) {}
void HeroControlWidget::hideHarvest(bool, bool) {}
void HeroControlWidget::setHarvestReward(Ref<RewardInfo>) {}
void HeroControlWidget::recallPet() {}

}  // namespace Kelvo
