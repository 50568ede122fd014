#include "host/Characters.h"
#include "host/Field.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "KelvoBattleLib/battle/path/NavPath.h"
#include "KelvoBattleLib/battle/skills/Skill.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/arena/RankMessages.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"
#include "KelvoBattleLib/messages/items/VehicleMessages.h"
#include "KelvoBattleLib/messages/people/FriendMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/items/ItemSkillTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/util/Uid.h"

// What a player does in a field. He commands his own hero and nobody else.
namespace host {

static Monster& heroOf(Visitor& visitor) {
  auto* hero = visitor.field ? visitor.field->hero(visitor.team->team->Id) : nullptr;
  if (!hero) throw Refusal("not_in_battlestate");
  return *hero;
}
static Monster& ownUnit(Visitor& visitor, uint64_t uid) {
  auto& hero = heroOf(visitor);
  if (hero.getUid() == uid) return hero;
  auto* unit = hero.world().findMonster(uid);
  if (!unit || unit->ownerId() != hero.getUid()) throw Refusal("not_in_battlestate");
  return *unit;
}

// --- moving

// His client is ahead by the time that a message takes; whoever is further away stays where he is here.
static bool isNear(const Monster& unit, const Vector3& pos) {
  constexpr float ahead = 2;  // seconds
  return Vector3::Distance(unit.getPos(), pos) < 2 + ahead * unit.getMoveSpeed() && unit.world().isMovable(pos);
}

static Ref<NetMsg_CmdReq::Result> command(Visitor& visitor, const NetMsg_CmdReq& request) {
  auto cmd = CmdSerializer::deserialize(int(CmdTypes(request.type)), request.buf);
  if (!cmd) throw Refusal("not_in_battlestate");
  auto& unit = ownUnit(visitor, cmd->monsterUid);
  if (unit.IsDead()) return make<NetMsg_CmdReq::Result>();
  if (auto move = cmd.as<MoveToTargetCmd>()) {
    move->path = NavPath::buildPath(unit.world(), unit.getPos(), move->target.getPos(unit.world()));
  } else if (auto stop = cmd.as<ResetPosCmd>()) {
    if (!isNear(unit, stop->pos)) stop->pos = unit.getPos();
  } else if (!cmd.as<OperateCmd>()) {
    throw Refusal("not_in_battlestate");
  }
  visitor.field->command(cmd);
  return make<NetMsg_CmdReq::Result>();
}

static void moveState(Visitor& visitor, const MoveState& request) {
  auto& unit = ownUnit(visitor, request.monsterUid);
  if (unit.IsDead()) return;
  if (request.pos && isNear(unit, Vec3::ToVector3(*request.pos))) unit.setPos(Vec3::ToVector3(*request.pos));
  unit.setMoveDir(request.dirIdx);
  auto news = make<MoveState::Result>();
  news->monsterUid = unit.getUid();
  news->dirIdx = request.dirIdx;
  news->pos = Vec3(unit.getPos());
  if (unit.vehicle()) news->vehicleType = unit.vehicle()->id;
  visitor.field->tellAll(news, unit.getUid());
}

static void rideVehicle(Visitor& visitor, const RideVehicle& request) {
  auto& hero = heroOf(visitor);
  auto vehicle = request.vehicleId ? visitor.team->findVehicle(request.vehicleId) : nullptr;
  hero.rideOn(vehicle ? vehicle->type : Text());
}

// --- fighting

static Ref<SelectSkill::Result> selectSkill(Visitor& visitor, const SelectSkill& request) {
  auto& unit = ownUnit(visitor, request.monsterUid);
  auto reply = make<SelectSkill::Result>();
  auto* skill = unit.findSkill(request.skillType);
  SkillTarget target(request.target);
  if (skill && !skill->isPassive() && skill->isValidTarget(target))
    reply->success = unit.selectSkill(request.skillType, target, request.skillRunId, {});
  auto wait = unit.getWaiting(request.skillType);
  reply->mp = unit.getCurMp();
  reply->cooltimeRemain = wait.remainTime;
  reply->cooltimeTotal = wait.totalTime;
  return reply;
}

static Ref<SetMainTarget::Result> setMainTarget(Visitor& visitor, const SetMainTarget& request) {
  auto& unit = ownUnit(visitor, request.monsterUid);
  unit.SetMainTarget(request.targetUid);
  auto reply = make<SetMainTarget::Result>();
  reply->monsterUid = request.monsterUid;
  reply->targetUid = request.targetUid;
  return reply;
}

static void setPKState(Visitor& visitor, const SetPKState& request) {
  auto& hero = heroOf(visitor);
  if (request.pkState)
    hero.addLegacyState({.uid = Uid::genUnique(), .type = MonsterStateType::PK});
  else
    hero.states.removeLegacyStates(MonsterStateType::PK);
}

static Ref<Revive::Result> revive(Visitor& visitor, const Revive& request) {
  auto& hero = heroOf(visitor);
  if (!hero.IsDead()) throw Refusal("not_in_battlestate");
  auto place = request.crystalRevive ? hero.getPos() : visitor.field->data().getCenterPos().pos;
  visitor.field->revive(hero.getUid(), place);
  return make<Revive::Result>();
}

static Ref<SocialMembers::Result> socialMembers(Visitor&, const SocialMembers&) {
  auto reply = make<SocialMembers::Result>();
  reply->data = make<SocialGroupInfo>();
  return reply;
}

// --- potions

static Ref<UseItem::Result> useItem(Visitor& visitor, const UseItem& request) {
  auto& hero = heroOf(visitor);
  auto& bag = *visitor.team->inventory;
  auto item = Data::row<ItemTable>(request.itemType);
  auto skill = item ? Data::row<ItemSkillTable>(item->itemSkill) : nullptr;
  if (!skill || hero.IsDead() || bag.countMaterial(request.itemType) < 1 ||
      item->canAbleLevel(visitor.team->level()) != ApplyResult::Success)
    throw Refusal("UnknownError");
  bag.payMaterial(request.itemType, 1);
  auto reply = make<UseItem::Result>();
  reply->monsterUid = hero.getUid();
  reply->itemType = request.itemType;
  reply->stateUid = hero.states.addItemSkillState(0, *skill, skill->duration);
  reply->hp = hero.getCurHp();
  reply->mp = hero.getCurMp();
  auto others = make<UseItem::Result>(*reply);
  others->reqPacketIdx = -1;
  visitor.field->tellAll(others, hero.getUid());
  return reply;
}

// --- from field to field

// Who comes from there arrives at its gate.
static void placeAtGate(TeamTable& row, const FieldData& field, const Text& from, const Text& portalId) {
  auto centre = field.getCenterPos();
  row.savedFieldPosX = centre.pos.x;
  row.savedFieldPosZ = centre.pos.z;
  row.savedFieldAngle = centre.rot;
  for (auto& npc : field.npcs) {
    bool isGate = npc->npcType == NpcType::WarpPointIn && npc->arg == from;
    if (portalId.isEmpty() ? !isGate : npc->id != portalId) continue;
    constexpr float before = 3;  // units, towards the middle, lest he leaves again at once
    auto way = centre.pos - npc->pos;
    float length = Vector3::Distance(centre.pos, npc->pos);
    auto pos = length > before ? npc->pos + way * (before / length) : npc->pos;
    row.savedFieldPosX = pos.x;
    row.savedFieldPosZ = pos.z;
    return;
  }
}

static Ref<WarpToField::Result> warpToField(Visitor& visitor, const WarpToField& request) {
  auto& hero = heroOf(visitor);
  auto& row = *visitor.team->team;
  Text to = request.fieldId.isEmpty() ? row.savedFieldId : request.fieldId;
  auto field = Data::row<FieldTable>(to);
  if (!field || hero.IsDead()) throw Refusal("UnknownError");
  auto from = visitor.field->data().id;
  if (request.useWarpPoint && to != from) {
    int cost = Data::table<FieldTable>()->getWarpCost(visitor.field->data(), *field);
    if (!visitor.team->hasPoint(RewardType::WarpPoint, cost)) throw Refusal("insufficient_warppoint");
    TeamInfo::PointLog paid = empty;
    visitor.team->reducePoint(RewardType::WarpPoint, cost, paid);
  }
  visitor.leaveField();
  placeAtGate(row, *field, from, request.portalId);
  visitor.enterField(to);
  return make<WarpToField::Result>();
}

static Ref<WarpToPortal::Result> warpToPortal(Visitor& visitor, const WarpToPortal& request) {
  auto& hero = heroOf(visitor);
  auto gate = visitor.field->data().npcs.getIf([&](auto& npc) { return npc->id == request.portalId; });
  if (!gate || hero.IsDead()) throw Refusal("UnknownError");
  auto move = make<ResetPosCmd>();
  move->monsterUid = hero.getUid();
  move->pos = gate->pos;
  visitor.field->command(move);
  return make<WarpToPortal::Result>();
}

static Ref<FieldChannelInfo::Result> fieldChannelInfo(Visitor&, const FieldChannelInfo&) {
  auto reply = make<FieldChannelInfo::Result>();
  reply->maxChannelNumber = 1;
  reply->channelUserCounts = {1};
  return reply;
}

static Ref<ChangeFieldChannel::Result> changeFieldChannel(Visitor&, const ChangeFieldChannel& request) {
  auto reply = make<ChangeFieldChannel::Result>();
  reply->channelNumber = request.currentChannelNumber;  // there is one
  return reply;
}

Handlers battleHandlers() {
  return handlers<command, moveState, rideVehicle, selectSkill, setMainTarget, setPKState, revive, socialMembers,
                  useItem, warpToField, warpToPortal, fieldChannelInfo, changeFieldChannel>();
}

}  // namespace host
