#include "Kelvo/battle/control/HeroController.h"

namespace Kelvo {

HeroController::HeroController(Ref<Monster>, Ref<WorldProxy>, Ref<SkillUseHandler>, Live<ClickEffect>) {}
HeroController::~HeroController() = default;
void HeroController::StaticInit() {}
void HeroController::moveDir(const Vector3&, float) {}
void HeroController::update() {}
void HeroController::moveTo(const Text&, const Vector3&, float, bool, Callback<bool>) {}
void HeroController::Behave(Ref<HeroBehaviour>) {}
void HeroController::SelectSkill(Monster&, int, const SkillTarget&) {}
bool HeroController::hasSelectedSkill(const Monster&) const { return false; }
void HeroController::rideVehicle(bool) {}
void HeroController::stopMove(Monster&) {}
void HeroController::stopOperateAction() {}
void HeroController::clear() {}
void HeroController::setAutoAction(AutoActionType, bool) {}
void HeroController::ApplyAutoBattleMonsterSpawns(Points) {}
void HeroController::ClearAutoBattleMonsterSpawns() {}
void HeroController::cancelTaskFindNextTarget() {}

}  // namespace Kelvo
