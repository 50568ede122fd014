/*
 * Takes the hero to a position, a unit, a party member or another field, one warp point at a time.
 * Each action() call looks at the current state and then waits, walks, requests a field or reports
 * the end. Walks go through SkillUseHandler::moveTo() and field changes through enter(), whose
 * refusal is only remembered and becomes a failure in a later action(). A behaviour lives on when
 * the field changes, so it compares the hero's field with a stored one to notice the arrival.
 */
#include "Kelvo/battle/control/MoveToBehaviour.h"

#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/screens/dungeons/BattleMenu.h"
#include "Kelvo/screens/social/party/PartyManager.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/units/BattleParameter.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/people/PartyRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

static void log(std::string_view line) { MYLOG::Log("HeroBehaviour", line); }
static float usualDist() { return Data::table<BattleParameter>()->NpcMoveToDist2; }
static const FieldData& fieldOf(const Monster& hero) { return *hero.world().fieldData(); }

// --- moving between fields

Ptr<const NpcPointData> TravelBehaviour::findWarpPoint(const FieldData& here, const Text& goalFieldId) {
  // The next field is a neighbour on the way, not the goal itself: from town to lake, with road
  // between them, this finds the point in town that leads to road.
  auto next = getNextFieldIdCache(here, goalFieldId);
  return next ? here.findWarpPointIn(*next) : nullptr;
}

void TravelBehaviour::enter(const Text& fieldId) {
  // A request can fail at once, when goToField() returns false, or later through the callback.
  // Both set refused_, which nothing resets, so action() can treat them alike.
  if (!goToField(fieldId, Callback<>(*this, &TravelBehaviour::onRefused))) onRefused();
}

bool TravelBehaviour::goToField(const Text& fieldId, Callback<> refused) {
  return FieldBattleSceneParam::GoToBattle(fieldId, false, {}, {}, std::move(refused));
}

MoveToFieldBehaviour::MoveToFieldBehaviour(Text fieldId, Text npcId, bool warp)
    : goalFieldId_(std::move(fieldId)), npcId_(std::move(npcId)), warp_(warp) {}

bool MoveToFieldBehaviour::OpenDungeonMenu(const Text& fieldId) {
  if (fieldId.isEmpty()) {
    Logger::warning("fieldId is null or empty");
    return false;
  }
  static constexpr std::pair<BattleType, std::string_view> windows[] = {
      {BattleType::NormalDungeon, "NormalDungeonWindow"},
      {BattleType::DailyDungeon, "DailyDungeonWindow"},
      {BattleType::ResourceDungeon, "ResourceDungeonWindow"},
  };
  auto field = Data::row<FieldTable>(fieldId);
  for (auto& [type, window] : windows) {
    if (!field || field->type != type) continue;
    BattleMenu::Open(window, fieldId);
    return true;
  }
  return false;
}

bool MoveToFieldBehaviour::warpToField(const Text& fieldId, const Text& npcId, Callback<> refused) {
  return FieldBattleSceneParam::WarpToBattle(fieldId, true, npcId, {}, std::move(refused));
}

float MoveToFieldBehaviour::GetAutoMoveRemainDist(Monster& hero) {
  // There is no warp point before the first doMoveToField(), nor at any time if warp_ is set, so
  // the distance is 0 then.
  return warpPoint_ ? MathHelper::CalcDist2D(hero.getPos(), warpPoint_->pos) : 0;
}

HeroBehaviour::Status MoveToFieldBehaviour::action(Monster& hero, SkillUseHandler& useHandler, bool isIdle) {
  if (!isIdle) return Status::Processing;
  auto& here = fieldOf(hero).id;
  // Any change of field completes this, even if the goal is further away: from town to lake it
  // ends in road. This has to come before the sendWarp_ check, which would otherwise keep the
  // behaviour waiting after the arrival.
  if (!startFieldId_.isEmpty() && startFieldId_ != here) return Status::Completed;
  if (refused()) return Status::Failed;
  if (sendWarp_) return Status::Processing;
  if (OpenDungeonMenu(goalFieldId_)) return Status::Failed;
  startFieldId_ = here;
  if (warp_) {
    sendWarp_ = true;
    log("moveToField(warp) " + goalFieldId_.str());
    // If no request was sent, this update still returns Processing, and the next idle one sees
    // refused() and fails.
    if (!warpToField(goalFieldId_, npcId_, Callback<>(*this, &MoveToFieldBehaviour::onRefused))) onRefused();
  } else if (!doMoveToField(hero, useHandler)) {
    Toast::ShowMsg(Toast::Key("questfailed.notreachablefield"));
    return Status::Failed;
  }
  return Status::Processing;
}

bool MoveToFieldBehaviour::doMoveToField(Monster& hero, SkillUseHandler& useHandler) {
  warpPoint_ = findWarpPoint(fieldOf(hero), goalFieldId_);
  if (!warpPoint_) {
    log(format("moveToField [{0}] failed", goalFieldId_));
    return false;
  }
  // This is checked anew on each idle update: the first call starts the walk, and a later one, now
  // close enough, sends the request.
  if (!MathHelper::IsFarFrom(hero.getPos(), warpPoint_->pos, usualDist())) {
    log("moveToField " + warpPoint_->arg.str());
    sendWarp_ = true;
    enter(warpPoint_->arg);
  } else {
    log(format("movingToWarpPoint {0}:{1}", warpPoint_->id, warpPoint_->arg));
    useHandler.moveTo(hero, warpPoint_->pos, usualDist(), false);
  }
  return true;
}

// --- ApproachBehaviour

ApproachBehaviour::ApproachBehaviour(const Goal& goal, Callback<> onMoveToField, Callback<bool> onReachToNpc)
    : entityId_(goal.entityId),
      pos_(goal.pos),
      distToTarget_(goal.dist > 0 ? goal.dist : usualDist()),
      searchEnemy_(goal.searchEnemy),
      onMoveToField_(std::move(onMoveToField)) {
  onFinished = std::move(onReachToNpc);
}

Text ApproachBehaviour::alertAutoWarpToField() const { return fieldOfGoal(WorldProxy::getFieldId()); }

bool ApproachBehaviour::checkIdle(Monster& hero) {
  return !hero.isMovingDesired() && hero.isIdle({.includeMoving = true});
}

// Measures a straight line within this field only: to the goal if it is here, else to the next
// warp point. Without a path or a known position the result is 0, just as on arrival.
float ApproachBehaviour::GetAutoMoveRemainDist(Monster& hero) {
  auto& here = fieldOf(hero);
  auto goalField = fieldOfGoal(here.id);
  std::optional<Vector3> next;
  if (goalField == here.id)
    next = posOfGoal(hero);
  else if (auto point = goalField.isEmpty() ? nullptr : findWarpPoint(here, goalField))
    next = point->pos;
  return next ? MathHelper::CalcDist2D(hero.getPos(), *next) : 0;
}

// While searching for enemies, stays with the first one found, since moving on would interrupt the attack.
HeroBehaviour::Status ApproachBehaviour::action(Monster& hero, SkillUseHandler& useHandler, bool isIdle) {
  if (!isIdle || (searchEnemy_ && hero.isEnemy(hero.mainTarget()))) return Status::Processing;
  auto& here = fieldOf(hero).id;
  // The wait ends on arrival in the requested field. Without this reset, the next line would keep
  // the hero waiting there.
  if (warpingTo_ == here) warpingTo_ = nullptr;
  // While a request is pending, there is no step and no second request.
  if (!warpingTo_.isAbsent()) return refused() ? Status::Failed : Status::Processing;
  if (auto goalField = fieldOfGoal(here); goalField != here) {
    if (MoveToFieldBehaviour::OpenDungeonMenu(goalField)) return Status::Failed;
    return doMoveToField(hero, useHandler, goalField) ? Status::Processing : Status::Failed;
  }
  auto target = posOfGoal(hero);
  if (!target) return Status::Failed;
  if (!MathHelper::IsFarFrom(hero.getPos(), *target, distToTarget_)) return arrived();
  useHandler.moveTo(hero, *target, distToTarget_, searchEnemy_);
  return Status::Processing;
}

bool ApproachBehaviour::doMoveToField(Monster& hero, SkillUseHandler& useHandler, const Text& goalFieldId) {
  log("moveToField");
  auto& here = fieldOf(hero);
  if (!getNextFieldIdCache(here, goalFieldId)) {
    log(format("moveToField [{0}] failed", goalFieldId));
    return false;
  }
  auto point = findWarpPoint(here, goalFieldId);
  if (!point) {
    log(format("moveToField [{0}] finding a warppoint failed", goalFieldId));
    return false;
  }
  // Runs for the walk and again for the request, so more than once in a field whose warp point is
  // far away. It doesn't run if no path was found.
  if (onMoveToField_) onMoveToField_();
  if (!MathHelper::IsFarFrom(hero.getPos(), point->pos, distToTarget_)) {
    warpingTo_ = point->arg;
    enter(warpingTo_);
  } else {
    useHandler.moveTo(hero, point->pos, distToTarget_, searchEnemy_);
  }
  return true;
}

// Returns the goal, or the nearest walkable position on the line from there to the hero.
std::optional<Vector3> ApproachBehaviour::posOfGoal(Monster& hero) const {
  auto& world = hero.world();
  // Id 0 stands for a fixed position. Any other id must be found in this world, or there is no
  // position and action() fails.
  auto* entity = entityId_ ? world.findEntity(entityId_) : nullptr;
  if (entityId_ && !entity) {
    log(format("targetEntity is not exist {0}.{1}", fieldOfGoal(world.fieldData()->id), entityId_));
    return {};
  }
  return world.getNearestMovablePosFromImmovable(entity ? entity->getPos() : pos_, hero.getPos());
}

// The id may belong to a unit in a field not yet entered, because action() deals with the way to
// fieldId before it asks for the position.
MoveToBehaviour::MoveToBehaviour(Text fieldId, uint64_t entityId, float dist, Callback<> onMoveToField,
                                 Callback<bool> onReachToNpc)
    : ApproachBehaviour({.entityId = entityId, .dist = dist}, std::move(onMoveToField), std::move(onReachToNpc)),
      fieldId_(std::move(fieldId)) {}
MoveToBehaviour::MoveToBehaviour(Text fieldId, const Vector3& pos, float dist, bool searchEnemy,
                                 Callback<> onMoveToField, Callback<bool> onReachToNpc)
    : ApproachBehaviour({.pos = pos, .dist = dist, .searchEnemy = searchEnemy}, std::move(onMoveToField),
                        std::move(onReachToNpc)),
      fieldId_(std::move(fieldId)) {}

// --- FollowBehaviour

static Ref<PartyMemberState> stateOf(uint64_t member) {
  // With null, the callers fall back to the hero's own field and to a search in the world.
  return member && PartyManager::instance ? PartyManager::instance->GetState(member) : nullptr;
}

FollowBehaviour::FollowBehaviour(uint64_t entityId, float dist, Callback<> onMoveToField, Callback<bool> onReachToNpc)
    : ApproachBehaviour({.entityId = entityId, .dist = dist}, std::move(onMoveToField), std::move(onReachToNpc)) {}
// Without an entity, the goal counts as being in whatever field the hero is in. Since arrived()
// doesn't complete, the hero walks back to pos after being moved away.
FollowBehaviour::FollowBehaviour(const Vector3& pos, float dist, bool searchEnemy, Callback<> onMoveToField,
                                 Callback<bool> onReachToNpc)
    : ApproachBehaviour({.pos = pos, .dist = dist, .searchEnemy = searchEnemy}, std::move(onMoveToField),
                        std::move(onReachToNpc)) {}

// A member who is changing fields is in none of them, so waits for the new field.
HeroBehaviour::Status FollowBehaviour::action(Monster& hero, SkillUseHandler& useHandler, bool isIdle) {
  // Has to come first: the base would take the empty id for another field, find no path and fail.
  if (fieldOfGoal(fieldOf(hero).id).isEmpty()) return Status::Processing;
  return ApproachBehaviour::action(hero, useHandler, isIdle);
}

Text FollowBehaviour::fieldOfGoal(const Text& here) const {
  auto state = stateOf(entityId());
  return state ? state->fieldId : here;
}

// The party also has the positions of members who are too far away to be in this world.
std::optional<Vector3> FollowBehaviour::posOfGoal(Monster& hero) const {
  // The party's position is used only for a member whom this world doesn't have. Unlike the base's
  // result, it isn't shifted to a walkable place.
  if (entityId() && !hero.world().findEntity(entityId()))
    if (auto state = stateOf(entityId())) return state->position();
  return ApproachBehaviour::posOfGoal(hero);
}

}  // namespace Kelvo
