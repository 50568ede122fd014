#include <algorithm>
#include <utility>

#include "host/fields/Field.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "KelvoBattleLib/battle/path/NavPath.h"
#include "KelvoBattleLib/battle/skills/Skill.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/arena/RankMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/SettingsTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/util/Uid.h"

// Actions of a player in a field. Players only control their own hero and its companions.
namespace host {

// Maximum distance between the positions of a unit on client and server, since the client is ahead by the latency.
static float positionTolerance(const Monster& unit) {
  constexpr float ahead = 2;  // seconds
  return 2 + ahead * unit.getMoveSpeed();
}
// Clients move pets by themselves, but the server doesn't. So a pet that is far away is moved to its master before it
// acts.
static Monster& ownUnit(ClientSession& session, uint64_t uid) {
  auto& hero = session.hero();
  if (hero.getUid() == uid) return hero;
  auto* unit = hero.world().findMonster(uid);
  if (!unit || unit->ownerId() != hero.getUid()) throw Refusal("not_in_battlestate");
  bool isLeftBehind = unit->isPet() && Vector3::Distance(unit->getPos(), hero.getPos()) > positionTolerance(hero);
  if (isLeftBehind) unit->setPos(hero.getPos());
  return *unit;
}

// --- movement

static bool isNear(const Monster& unit, const Vector3& pos) {
  return Vector3::Distance(unit.getPos(), pos) < positionTolerance(unit);
}

// Returns whether the client may move its unit to this position, which differs a little from the server's. Several such
// corrections must not take a hero further than it could walk, or a cheating client could cross the field at once.
static bool mayCorrect(ClientSession& session, const Monster& unit, const Vector3& pos) {
  if (!isNear(unit, pos)) return false;
  if (!unit.isPlayer()) return true;  // clients move pets by themselves
  int64_t now = GameTime::getGameTick();
  float passed = GameTime::ticksToSec(now - std::exchange(session.correctedAt, now)) * session.field->timeScale;
  session.corrected = std::max(0.f, session.corrected - 2 * passed * unit.getMoveSpeed());
  float distance = Vector3::Distance(unit.getPos(), pos);
  if (session.corrected + distance > 2 * positionTolerance(unit)) return false;
  session.corrected += distance;
  return true;
}

// Corrects the position on a client whose request isn't possible from here. Otherwise the client would repeat it
// forever.
static void sendPosition(Field& field, const Monster& unit) {
  if (unit.isPet()) return;
  auto stop = make<ResetPosCmd>();
  stop->monsterUid = unit.getUid();
  stop->pos = unit.getPos();
  field.command(stop);
}

static void operate(Field& field, const Monster& unit, const Ref<OperateCmd>& work) {
  auto* target = unit.world().findEntity(work->targetId);
  if (!target) throw Refusal("not_in_battlestate");
  auto npc = unit.world().findNpcData(work->targetId);
  float reach = (npc ? npc->operateDist : 0) + positionTolerance(unit);
  bool inReach = Vector3::Distance(unit.getPos(), target->getPos()) < reach;
  if (!inReach) sendPosition(field, unit);
  if (!inReach || !field.operate(work)) throw Refusal("not_in_battlestate");
}

static Ref<NetMsg_CmdReq::Result> command(ClientSession& session, const NetMsg_CmdReq& request) {
  auto cmd = CmdSerializer::deserialize(int(CmdTypes(request.type)), request.buf);
  if (!cmd) throw Refusal("not_in_battlestate");
  auto& unit = ownUnit(session, cmd->monsterUid);
  if (unit.IsDead()) return make<NetMsg_CmdReq::Result>();
  if (auto move = cmd.as<MoveToTargetCmd>()) {
    move->path = NavPath::buildPath(unit.world(), unit.getPos(), move->target.getPos(unit.world()));
  } else if (auto stop = cmd.as<ResetPosCmd>()) {
    bool mayJump = session.host.managers && unit.world().isMovable(stop->pos);
    if (!mayJump && !(unit.world().isMovable(stop->pos) && mayCorrect(session, unit, stop->pos)))
      stop->pos = unit.getPos();
  } else if (auto work = cmd.as<OperateCmd>()) {
    operate(*session.field, unit, work);
    return make<NetMsg_CmdReq::Result>();
  } else {
    throw Refusal("not_in_battlestate");
  }
  session.field->command(cmd);
  return make<NetMsg_CmdReq::Result>();
}

static void moveState(ClientSession& session, const MoveState& request) {
  auto& unit = ownUnit(session, request.monsterUid);
  if (unit.IsDead()) return;
  if (request.pos) {
    auto pos = Vec3::ToVector3(*request.pos);
    if (!mayCorrect(session, unit, pos)) return sendPosition(*session.field, unit);
    if (unit.world().isMovable(pos)) unit.setPos(pos);
  }
  unit.setMoveDir(request.dirIdx);
  auto news = make<MoveState::Result>();
  news->monsterUid = unit.getUid();
  news->dirIdx = request.dirIdx;
  news->pos = Vec3(unit.getPos());
  if (unit.vehicle()) news->vehicleType = unit.vehicle()->id;
  session.field->sendToAll(news, unit.teamId());
}

// For developers, who compare the position with that on the client.
static Ref<GetMoveState::Result> getMoveState(ClientSession& session, const GetMoveState& request) {
  auto* unit = session.hero().world().findMonster(request.monsterUid);
  if (!unit) throw Refusal("not_in_battlestate");
  auto reply = make<GetMoveState::Result>();
  reply->pos = unit->getPos();
  return reply;
}

// --- fighting

static bool isInReach(Monster& unit, const Skill& skill, const SkillTarget& target) {
  float reach = skill.getData().maxDist;
  return reach <= 0 || unit.isTargetInDist(unit.getPos(), target, reach + positionTolerance(unit));
}

// Any position is a valid target, even if nobody is there.
static bool canAimAt(Monster& unit, const Skill& skill, const SkillTarget& target) {
  if (!target.hasMonster()) return !target.IsNone();
  auto* monster = target.getMonster(unit.world());
  return monster == &unit || skill.isValidTarget(monster);
}

static Ref<SelectSkill::Result> selectSkill(ClientSession& session, const SelectSkill& request) {
  auto& unit = ownUnit(session, request.monsterUid);
  auto reply = make<SelectSkill::Result>();
  auto* skill = unit.findSkill(request.skillType);
  SkillTarget target(request.target);
  if (skill && !skill->isPassive() && canAimAt(unit, *skill, target)) {
    if (isInReach(unit, *skill, target))
      reply->success = unit.selectSkill(request.skillType, target, request.skillRunId, {});
    else
      sendPosition(*session.field, unit);
  }
  auto wait = unit.getCooldown(request.skillType);
  reply->mp = unit.getCurMp();
  reply->cooltimeRemain = wait.remainTime;
  reply->cooltimeTotal = wait.totalTime;
  return reply;
}

static Ref<SetMainTarget::Result> setMainTarget(ClientSession& session, const SetMainTarget& request) {
  auto& unit = ownUnit(session, request.monsterUid);
  unit.SetMainTarget(request.targetUid);
  auto reply = make<SetMainTarget::Result>();
  reply->monsterUid = request.monsterUid;
  reply->targetUid = request.targetUid;
  return reply;
}

static void setPKState(ClientSession& session, const SetPKState& request) {
  auto& hero = session.hero();
  if (request.pkState == hero.checkState(MonsterStateType::PK)) return;
  if (request.pkState)
    hero.addLegacyState({.uid = Uid::genUnique(), .type = MonsterStateType::PK});
  else
    hero.states.removeLegacyStates(MonsterStateType::PK);
}

static Ref<Revive::Result> revive(ClientSession& session, const Revive& request) {
  auto& hero = session.hero();
  if (!hero.IsDead() || hero.isReviving()) throw Refusal("not_in_battlestate");
  auto reply = make<Revive::Result>();
  auto place = session.field->revivalPlace(hero.getUid());
  if (request.crystalRevive) {
    int cost = Data::table<SettingsTable>()->crystalToReviveHere;
    if (!session.team->hasPoint(RewardType::Crystal, cost)) throw Refusal("insufficientcrystal");
    session.team->reducePoint(RewardType::Crystal, cost, reply->points);
    place = hero.getPos();
  }
  session.field->revive(hero.getUid(), place);
  return reply;
}

Handlers battleHandlers() {
  return handlers<command, moveState, getMoveState, selectSkill, setMainTarget, setPKState, revive>();
}

}  // namespace host
