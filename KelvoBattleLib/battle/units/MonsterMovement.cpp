#include "KelvoBattleLib/battle/units/Monster.h"

namespace KelvoBattleLib {

bool Monster::canMove() const { throw Error("not built"); }
bool Monster::isIdle(Idle) const { throw Error("not built"); }
void Monster::setMoveDir(int8_t diridx) {
  dirIdxDesired_ = diridx;
  if (brain_) brain_->stopPartyFollow();
}
int8_t Monster::getMoveDir() const { throw Error("not built"); }
void Monster::selectMoveToTarget(const SkillTarget&, float, const NavPath*) { throw Error("not built"); }
void Monster::stopMove(const Vector3& pos) {
  setPos(pos);
  setMoveDir(-1);
  moveToTargetAction_.stop();
  moveByPadAction_.stop();
  events().onMonsterStop.raise(*this, pos);
}
void Monster::stopAll() { throw Error("not built"); }
bool Monster::advanceMove(float, float, const NavPath&, int&) { throw Error("not built"); }
void Monster::retreat(const Vector3&) { throw Error("not built"); }
void Monster::warpTo(const WarpInfo&) { throw Error("not built"); }
void Monster::setPartyFollow(Monster*) { throw Error("not built"); }
void Monster::operate(OperateType, uint64_t, float, int, int) { throw Error("not built"); }
bool Monster::IsOperating(OperateType) const { throw Error("not built"); }
float Monster::getOperateActionRate() const { throw Error("not built"); }
void Monster::rideOn(const Text&) { throw Error("not built"); }
Monster::InDist Monster::isTargetPosInDist(const Vector3&, const Vector3&, float) { throw Error("not built"); }
Monster::InDist Monster::isTargetInDist(const Vector3&, const Monster*, float) { throw Error("not built"); }
Monster::InDist Monster::isTargetInDist(const Vector3&, const SkillTarget&, float) const { throw Error("not built"); }
bool Monster::canLaunchSkillToTargetInCurPos(const Skill&, const Monster*) const { throw Error("not built"); }
Vector3 Monster::getTargetPosTo(Vector3, int) const { throw Error("not built"); }
void Monster::addCmd(Ref<Cmd> cmd) { cmds_.add(std::move(cmd)); }

}  // namespace KelvoBattleLib
