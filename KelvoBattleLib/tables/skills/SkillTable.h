#pragma once
#include <atomic>
#include <mutex>

#include "KelvoBattleLib/tables/skills/SkillOperation.h"
#include "KelvoBattleLib/tables/skills/SkillsByRace.h"

namespace KelvoBattleLib {

struct MonsterSkillInfo;
struct ShortcutSchema;
struct SkillInfo;

// Skill of a race. Times are in seconds.
//
// A loaded row is of no level. Units use the copies that Build makes, which hold the values of a level.
struct SkillData : CSVTableDataMultiLine {
  RaceType raceType;
  int skillType = -1;           // its number within the race
  bool isDefault = false;       // a basic attack, part of the combo
  bool isDefaultSkill = false;  // new characters have it
  Text seq;                     // the animation
  TexturePath skillicon;
  float useChance = 0;  // units try their skills in the order of it
  float actionTime = 0;
  float postActionDelay = 0;  // when the action ends
  float postAniDelay = 0;
  float postMoveDelay = 0;
  float preDelay = 0;
  float cooltime = 0;
  Ref<const Amount> mana = Amount::Point(0);  // a rate is of the user's maximum
  int maxUseCount = 0;
  int maxUseCountResetDelay = 0;
  Part<CameraShake> initCameraShake;
  MonsterSkillTargetType targetType = MonsterSkillTargetType::Nearest;
  std::optional<Vec3> targetPivotPos;  // aims beside its target, as seen from there
  MonsterSkillRangeType rangeType{};
  MonsterWarpTargetType rangePivot = MonsterWarpTargetType::Target;
  List<Vec3> rangePivotPosList;  // more places to aim at, as seen from the user
  MonsterSkillApplyType applyType{};
  float maxDist = 0;
  float applyAreaWidth = 0;   // radius, or the first side of a box
  float applyAreaHeight = 0;  // angle of an arc, or the second side
  int maxNumTargets = -1;
  MonsterSkillTargetFilterType filter{};
  MonsterSkillTriggerType triggerType{};
  List<float> triggerSubInfo;
  BrainTriggerType brainTrigger{};
  float brainTriggerArg = 0;
  Part<SkillProjectileFireData> projectile;
  Part<SkillOperation> oper0, oper1, operSelf;
  FIELDS(raceType, skillType, isDefault, isDefaultSkill, seq, skillicon, useChance, actionTime, postActionDelay,
         postAniDelay, postMoveDelay, preDelay, cooltime, mana, maxUseCount, maxUseCountResetDelay, initCameraShake,
         targetType, targetPivotPos, rangeType, rangePivot, rangePivotPosList, applyType, maxDist, applyAreaWidth,
         applyAreaHeight, maxNumTargets, filter, triggerType, triggerSubInfo, brainTrigger, brainTriggerArg, projectile,
         oper0, oper1, operSelf)
  // Behind the key, and before the operation.
  COLUMNS(isDefault, isDefaultSkill, seq, skillicon, useChance, actionTime, preDelay, postActionDelay, postAniDelay,
          postMoveDelay, cooltime, mana, maxUseCount, maxUseCountResetDelay, initCameraShake, targetType,
          targetPivotPos, rangeType, rangePivot, rangePivotPosList, applyType, maxDist, applyAreaWidth, applyAreaHeight,
          maxNumTargets, filter, triggerType, triggerSubInfo, projectile)

  SkillData() = default;
  ~SkillData() override;

  static Text MakeId(RaceType raceType, int skillType);
  Text GetId() const { return MakeId(raceType, skillType); }
  bool isValid() const { return !raceType.isNone() && skillType >= 0; }

  // --- its operations: 0, 1, and any other number for what it does to its user

  Part<SkillOperation>& getOper(uint8_t operNum) { return operNum == 0 ? oper0 : operNum == 1 ? oper1 : operSelf; }
  const Part<SkillOperation>& getOper(uint8_t operNum) const { return const_cast<SkillData*>(this)->getOper(operNum); }
  uint8_t getOperNum(const SkillOperation& oper) const;
  Ref<const EffectPath> getEffPath(const SkillOperation& oper) const;
  bool IsDamageSkill() const;  // to others
  bool IsHeal() const;

  // --- use

  bool isPassive() const { return uint32_t(triggerType) > uint32_t(MonsterSkillTriggerType::OnCC); }
  bool IsTargetable() const { return rangeType != MonsterSkillRangeType::SingleTarget; }
  bool hasProjectile() const { return projectile && !projectile->projectileName.isEmpty(); }
  bool EffectNeedTargetListFromServer() const { return maxNumTargets > 0 || (projectile && projectile->needSync()); }
  float getRequireMana(float maxMp) const { return mana->calc(maxMp); }
  Vector3 getRangePivotPos(int idx) const;

  // --- levels

  uint8_t getSkillLevel() const { return skillLevel_; }  // 0 in a loaded row
  // The copy for a level, made once. Battles on any threads ask for it.
  Ref<const SkillData> Build(uint8_t skillLevel) const;
  Ref<SkillData> Clone() const;  // with nothing that belongs to the row

 private:
  struct Built {
    uint8_t level;
    Ref<const SkillData> skill;
    const Built* next;
  };
  const Built* findBuilt(uint8_t skillLevel) const;
  void syncOperation(ISynchronizer& s, Part<SkillOperation>& oper, std::string_view name);

  uint8_t skillLevel_ = 0;
  mutable std::atomic<const Built*> prebuilts_ = nullptr;  // only ever grows, so readers need no lock
  mutable std::mutex building_;
};

class SkillTable : public SkillsByRace<SkillData> {
 public:
  // None for a missing skill.
  Ref<const SkillData> GetSkillByLevel(RaceType raceType, int skillType, uint8_t skillLevel) const;
  Ref<const SkillData> GetSkillByLevel(const Text& skillId, uint8_t skillLevel) const;

  // Skills that a player character takes into battle: basic attacks, what it has learned of the passive skills, and the
  // learned ones in the slots of the preset. Sorts the shortcuts.
  List<Ref<MonsterSkillInfo>> BuildMonsterSkillInfos(RaceType raceType, const SkillInfo& skillInfo,
                                                     List<Ref<ShortcutSchema>>& shortcuts, int skillPresetIdx) const;

  void OnPostLoadData(bool fromRawFiles) override;
  bool CheckTableError() override;
};

}  // namespace KelvoBattleLib
