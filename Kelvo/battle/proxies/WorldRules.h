#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/battle/BattleWorldEvents.h"
#include "KelvoBattleLib/tables/fields/FieldTypes.h"
#include "KelvoBattleLib/tables/items/EquipInfo.h"
#include "KelvoBattleLib/tables/skills/EffectRecords.h"

namespace KelvoBattleLib {
class BossMark;
}

// Rules for displaying the world, which need no scene.
namespace Kelvo::WorldRules {

// Animation, tool and sound of a unit while it operates something, such as gathering or fishing.
struct OperateSeq {
  Text start, loop;  // animation sequences; `loop` follows `start` unless it is empty
  Ptr<const EquipInfo> tool;
  Text loopSound;  // played only for the hero
};
extern const EquipInfo HarvestEquip_Mining, HarvestEquip_Fishing;
OperateSeq GetOperateSeq(OperateType type);

EffectId spawnEffect(const Monster& monster);  // shown when the unit spawns

// Returns whether a hit turns the target towards the attacker. It must deal damage, and the target must be idle and
// pushable.
bool turnsToAttacker(const OperationExecution& execution, const Monster& target, bool isIdle);
bool showsHit(const OperationExecution& execution, const Monster& target);  // false for damage on a shield
bool isHeroInvolved(uint64_t heroUid, const Monster& self, const List<Ref<Monster>>& targets);

ENUM(BossNotice, None, Boss, FieldBoss);
BossNotice bossNotice(const BossMark& mark, uint32_t now, bool isInField);  // None for old marks

bool isStoreClosed(BattleType type);

// Sorts by distance from the camera, farthest first.
void sortByView(List<Ref<const NpcPointData>>& points, float viewAngle);

std::string errorReport(const BattleSimulation& simul, const Entity& entity, const Error& error,
                        std::string_view where);

}  // namespace Kelvo::WorldRules
