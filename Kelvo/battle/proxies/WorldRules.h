#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/battle/BattleWorldEvents.h"
#include "KelvoBattleLib/tables/fields/FieldTypes.h"
#include "KelvoBattleLib/tables/items/EquipInfo.h"
#include "KelvoBattleLib/tables/skills/EffectRecords.h"

namespace KelvoBattleLib {
class BossMark;
}

// Decisions of the mirror of the world before it shows anything. None of them needs a scene.
namespace Kelvo::WorldRules {

// How a unit looks that works on something for a while.
struct OperateSeq {
  Text start, loop;  // sequences: the second one, if any, follows the first
  Ptr<const EquipInfo> tool;
  Text loopSound;  // for the player's own work
};
extern const EquipInfo HarvestEquip_Mining, HarvestEquip_Fishing;
OperateSeq GetOperateSeq(OperateType type);

EffectId appearance(const Monster& monster);  // of one that has just been made

// A blow makes him face whoever struck, if he can be pushed about and does nothing else just then.
bool turnsToAttacker(const OperationExecution& execution, const Monster& target, bool isIdle);
bool showsHit(const OperationExecution& execution, const Monster& target);  // a shield hides that of damage
bool takesPart(uint64_t heroUid, const Monster& self, const List<Ref<Monster>>& targets);

ENUM(BossNotice, None, Boss, FieldBoss);
BossNotice bossNotice(const BossMark& mark, uint32_t now, bool isInField);  // old marks bring none

bool isStoreClosed(BattleType type);

// From one side of the view to the other.
void sortByView(List<Ref<const NpcPointData>>& points, float viewAngle);

std::string errorReport(const BattleSimulation& simul, const Entity& entity, const Error& error,
                        std::string_view where);

}  // namespace Kelvo::WorldRules
