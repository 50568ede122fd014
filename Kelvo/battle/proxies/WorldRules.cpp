/*
 * Decides how battle events are presented: the animation, tool and sound of an operation, the
 * effect of a spawn, whether a hit turns its target, which boss notice appears and how points are
 * ordered. The functions keep no state between calls and return their answers, except sortByView,
 * which reorders the caller's list in place. GetOperateSeq returns pointers to the two tool
 * records, so those must live as long as the results are used.
 */
#include "Kelvo/battle/proxies/WorldRules.h"

#include "Kelvo/effects/EtcEffId.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/FieldObjects.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/math/MathHelper.h"
#include "TovakCoreLib/math/Quaternion.h"

namespace Kelvo::WorldRules {

static EquipInfo tool(std::string_view path) {
  EquipInfo made;
  made.partType = PartType::Harvest;
  made.resrcPath = ResourcePath(path);
  made.attachto = {"Bone_Rhand"};
  return made;
}
const EquipInfo HarvestEquip_Mining = tool("weapon/Item_Mining/Item_Mining.FBX");
const EquipInfo HarvestEquip_Fishing = tool("weapon/Fishing_Tackle/FishingTackle01.FBX");

OperateSeq GetOperateSeq(OperateType type) {
  switch (type) {
    case OperateType::Search:
      return {"search"};
    case OperateType::Mine:
      return {"mine", {}, &HarvestEquip_Mining, "mining_ambiance"};
    case OperateType::Fishing:
      return {"fishing_start", "fishing_loop", &HarvestEquip_Fishing, "fishing_ambiance"};
    // Shares the mining tool, but leaves loopSound at its default, unlike mining and fishing.
    case OperateType::BuildTower:
      return {"buildtower", {}, &HarvestEquip_Mining};
    default:
      return {"harvest"};
  }
}

EffectId spawnEffect(const Monster& monster) {
  // Only a dynamically spawned unit looks up a summon skill. For others `skill` stays null and the
  // choice falls to the kind of unit below.
  auto skill = monster.isDynamicSpawn() ? Data::row<SkillTable>(monster.GetSummonSkill()) : nullptr;
  if (skill && skill->oper0)
    if (EffectId summon(skill->getEffPath(*skill->oper0), "summon"); summon) return summon;
  if (monster.isPlayer()) return EtcEffId::appearpc;
  return monster.boss() ? EtcEffId::appearboss : EtcEffId::appearmob;
}

// A unit that hits itself has no attacker to face, hence the comparison of addresses. A target
// with no move speed doesn't turn either.
bool turnsToAttacker(const OperationExecution& execution, const Monster& target, bool isIdle) {
  return &execution.self != &target && execution.oper.damageOp && target.isPushable() && target.getMoveSpeed() > 0 &&
         isIdle;
}

bool showsHit(const OperationExecution& execution, const Monster& target) {
  return !(target.hasShield() && execution.oper.damageOp);
}

// Null entries in `targets` are skipped, so the list may contain them.
bool isHeroInvolved(uint64_t heroUid, const Monster& self, const List<Ref<Monster>>& targets) {
  return self.getUid() == heroUid || targets.any([&](auto& target) { return target && target->getUid() == heroUid; });
}

BossNotice bossNotice(const BossMark& mark, uint32_t now, bool isInField) {
  constexpr uint32_t fresh = 9;  // seconds; a mark from the future wraps around to a huge difference
  // With now = 100, a mark from 91 is still announced (difference 9), while one from 90 is not.
  if (now - mark.spawnTime > fresh) return BossNotice::None;
  if (mark.isFieldBoss) return BossNotice::FieldBoss;
  return isInField ? BossNotice::None : BossNotice::Boss;
}

bool isStoreClosed(BattleType type) {
  return type == BattleType::CastleBattle || type == BattleType::GuildPvP || type == BattleType::Arena;
}

void sortByView(List<Ref<const NpcPointData>>& points, float viewAngle) {
  auto direction = Quaternion::Euler(0, viewAngle, 0) * Vector3::right;
  // Starting far back keeps points near the origin on one side of `start`, so their distances grow
  // along `direction`. At viewAngle 0, a point at x = -5 gets 9995 and one at x = 5 gets 10005, so
  // the first is drawn earlier.
  auto start = direction * -10000;
  auto depth = [&](const Ref<const NpcPointData>& point) {
    return MathHelper::ProjectPointDistanceOnLine(start, direction, point->pos);
  };
  // Points at equal depth keep their previous order. Entries must not be null, since `depth`
  // dereferences them.
  std::stable_sort(points.begin(), points.end(), [&](auto& a, auto& b) { return depth(a) < depth(b); });
}

std::string errorReport(const BattleSimulation& simul, const Entity& entity, const Error& error,
                        std::string_view where) {
  auto report = format("BattleState {0} {1}\nentityType:{2} entityId:{3} sessionIdx:0\nException: {4}", simul.id(),
                       simul.getBattleType(), entity.entityType(), entity.getUid(), error.message());
  if (!where.empty()) report += format("\nMsg: {0}", where);
  report += format("\nStackTrace: {0}\n", error.stack());
  // The cause is optional, and only the direct one is requested here.
  if (auto cause = error.cause())
    report += format("\nInnerException: {0}\nStackTrace: {1}\n", messageOf(cause), stackOf(cause));
  return report;
}

}  // namespace Kelvo::WorldRules
