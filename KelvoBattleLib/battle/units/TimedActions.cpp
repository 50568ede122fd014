/*
 * Carries out what a battle unit does over a stretch of time: recovering from a skill, operating
 * an object, warping, retreating and reviving. Each start method stores what the action needs and
 * calls doStart. From then on onUpdate receives the elapsed time and returns whether the action
 * goes on, while the onLeave methods raise the closing events or complete the revival. The doSync
 * methods serve reading as well as writing, so the names in the text and the values after it must
 * stay in the same order.
 */
#include <limits>

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"
#include "KelvoBattleLib/tables/fields/ResourceTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace KelvoBattleLib {

// --- SkillAction

void SkillAction::start(Skill* skill, const SkillTarget& target, int skillRunId) {
  skillRunId_ = skillRunId;
  // -1 stands for no skill; getNextComboSkill then begins at 0.
  selectedSkill_ = skill ? skill->getSkillType() : -1;
  skillTarget_ = target;
  // The skill gets the same run id that this action keeps, because onUpdate ends the action once
  // the two differ.
  body_.executeSkill(skill, target, skillRunId);
  doStart();
}

// Looks the skill up by type on each call, since the type is all that is stored and synced. A type
// that the body does not have counts as not default.
bool SkillAction::isDefault() const {
  auto* skill = body_.findSkill(selectedSkill_);
  return skill && skill->isDefault();
}

// Steps through the default skills in a circle: with three of them, 0 leads to 1, 1 to 2, and 2
// back to 0. A selected skill beyond the default ones also leads to 0.
int SkillAction::getNextComboSkill() const {
  int next = selectedSkill_ + 1;
  return next < body_.skillMgr.getDefaultSkillNum() ? next : 0;
}

// Lasts until the skill's elapsed time reaches its postActionDelay. If the skill has meanwhile
// been started under another run id, this action ends instead of waiting for the newer run.
bool SkillAction::onUpdate(float) {
  auto* skill = body_.findSkill(selectedSkill_);
  if (!skill) return false;
  // A missing target ends the action with an error in the log, whereas a missing skill ends it
  // silently.
  if (skillTarget_.IsNone()) {
    Logger::error("target is none");
    return false;
  }
  return skill->SkillRunId() == skillRunId_ && skill->ElapsedTime() < skill->getData().postActionDelay;
}

void SkillAction::doSync(ISynchronizer& s) {
  s.all("skillRunId, selectedSkill, skillTarget", skillRunId_, selectedSkill_, skillTarget_);
}

// --- OperateAction

void OperateAction::start(OperateType type, uint64_t entityId, float duration, int questId, int taskIdx) {
  auto& world = body_.world();
  targetEntityId_ = entityId;
  operateType_ = type;
  // Both begin equal so that GetCompletionRate starts at 0; onUpdate then counts down remainSec_
  // alone.
  remainSec_ = duration_ = duration;
  if (auto* entity = world.findEntity(entityId)) body_.setDir(entity->getPos() - body_.getPos());
  // onUpdate cancels the action for a body that rides or moves, so both states are dealt with
  // during the start, here and in stopMove below.
  if (body_.isRiding()) body_.rideOn(Text());
  doStart();
  // questId and taskIdx are not kept in the action; they go out with this event. The entity is
  // looked up again and can be null.
  world.events.onOperateStarted.raise(type, body_, world.findEntity(entityId), remainSec_, questId, taskIdx);
  body_.stopMove(body_.getPos());
}

// The npcType decides first. The resource table is consulted just for points that are neither a
// tower nor a fishing point by that type.
OperateType operateTypeAt(const NpcPointData& point) {
  if (point.npcType == NpcType::CastleBattleTowerPoint) return OperateType::BuildTower;
  if (point.npcType == NpcType::FishingPoint) return OperateType::Fishing;
  auto resource = Data::row<ResourceTable>(point.resourceId);
  using enum ResourceData::ResourceType;
  // A point without a resource row is treated as harvest, and so is a resource type that has no
  // case of its own below.
  switch (resource ? resource->type : harvest) {
    case search:
      return OperateType::Search;
    case mine:
      return OperateType::Mine;
    case fishing:
      return OperateType::Fishing;
    default:
      return OperateType::Harvest;
  }
}

// With a duration of 10 and 4 seconds left the rate is 0.6. The last update can take remainSec_
// below 0, which the clamp turns into 1, and a duration of 0 counts as complete instead of
// dividing by it.
float OperateAction::GetCompletionRate() const {
  return duration_ > 0 ? MathHelper::Clamp01((duration_ - remainSec_) / duration_) : 1;
}

void OperateAction::onLeave() {
  auto& world = body_.world();
  // The last argument tells listeners whether the operation ran to its end: a cancelled one still
  // has time left.
  world.events.onOperateEnded.raise(operateType_, body_, world.findEntity(targetEntityId_), remainSec_ <= 0);
}

bool OperateAction::onUpdate(float deltaTime) {
  // Checked before the countdown, so that a cancelled action keeps its remaining time, by which
  // onLeave tells it from a completed one.
  if (body_.isMovingDesired() || body_.isMovingToTarget() || body_.isRiding()) return false;  // cancelled
  remainSec_ -= deltaTime;
  return remainSec_ > 0;
}

void OperateAction::doSync(ISynchronizer& s) {
  s.all("targetEntityId, npcId, remainSec, duration", targetEntityId_, npcId_, remainSec_, duration_);
  // operateType_ is not transferred. A reader derives it from the point, for which targetEntityId_
  // must already have been read above; if no point is found, the type keeps its previous value.
  if (auto point = s.reading() ? body_.world().findNpcData(targetEntityId_) : nullptr)
    operateType_ = operateTypeAt(*point);
}

// --- WarpAction

void WarpAction::start(float duration, const Vector3& target, float speed) {
  // A speed of 0 asks for the speed that covers the distance in the given time: 10 units in 2
  // seconds give 5. Other values are used as they are.
  warpMoveSpeed_ = speed == 0 ? MathHelper::CalcDist2D(body_.getPos(), target) / duration : speed;
  warpDuration_ = duration;
  warpElapsed_ = 0;
  warpTarPos_ = target;
  doStart();
}

bool WarpAction::onUpdate(float deltaTime) {
  warpElapsed_ += deltaTime;
  bool continues = warpElapsed_ < warpDuration_;
  // Without a positive speed the body stays where it is and jumps to the target when the time is
  // up.
  if (continues && warpMoveSpeed_ <= 0) return true;
  auto way = warpTarPos_ - body_.getPos();
  float step = warpMoveSpeed_ * deltaTime;
  // The update that uses up the time puts the body exactly on the target, however far it still is.
  // Before that, a step that would reach or pass the target is cut short, for example a step of
  // 2.5 with 0.5 left. Arriving early does not end the action, because the result depends on the
  // time alone.
  bool arrives = !continues || way.magnitude() <= step;
  body_.setPos(arrives ? warpTarPos_ : body_.getPos() + way.GetNormalized() * step);
  return continues;
}

void WarpAction::doSync(ISynchronizer& s) {
  s.all("warpTarPos, warpDuration, warpElapsed, warpMoveSpeed", warpTarPos_, warpDuration_, warpElapsed_,
        warpMoveSpeed_);
}

// --- RetreatAction

void RetreatAction::start(const Vector3& pos) {
  path_.build(body_.world(), body_.getPos(), pos);
  pathIdx_ = 0;
  body_.events().onMonsterMoveStarted.raise(body_);
  doStart();
}

void RetreatAction::stop() {
  pathIdx_ = std::numeric_limits<int>::max();  // counts as arrived, even if it never started
  doStop();
}

void RetreatAction::onLeave() { moveStop(); }

bool RetreatAction::onUpdate(float deltaTime) {
  constexpr float anyDist = 9999;
  // The move follows this action's own path and index, and the result of advanceMove decides
  // whether the retreat goes on.
  return body_.advanceMove(anyDist, deltaTime, path_, pathIdx_);
}

void RetreatAction::doSync(ISynchronizer& s) { s.all("path, pathIdx", path_, pathIdx_); }

void RetreatAction::moveStop() {
  // Without a path there is no retreat to stop, so no stop event is raised.
  if (path_.isNull()) return;
  path_.clear();
  pathIdx_ = 0;
  body_.events().onMonsterStop.raise(body_, body_.getPos());
}

// --- ReviveAction

void ReviveAction::start(float hpRate, float mpRate, float reviveAfter) {
  remainTime_ = reviveAfter;
  hpRate_ = hpRate;
  mpRate_ = mpRate;
  doStart();
}

// The action stays active until the next snapshot of the unit, which the server sends after this, ends it.
void ReviveAction::stop() {
  Logger::log(format("reviveAction.stop() {0}", body_.getUid()));
  remainTime_ = 0;
  body_.doRevive(hpRate_, mpRate_);
}

void ReviveAction::onLeave() {
  // Just the server revives the unit here. On a client, leaving the action changes nothing by
  // itself.
  if (body_.world().isServer()) body_.doRevive(hpRate_, mpRate_);
}

bool ReviveAction::onUpdate(float deltaTime) {
  // On a client the action does not run out by itself: the time is not counted there, and the
  // action goes on until something else ends it.
  if (!body_.world().isServer()) return true;
  remainTime_ -= deltaTime;
  return remainTime_ > 0;
}

// The rates travel with the time because doRevive needs them wherever stop is called.
void ReviveAction::doSync(ISynchronizer& s) { s.all("remainTime, hpRate, mpRate", remainTime_, hpRate_, mpRate_); }

}  // namespace KelvoBattleLib
