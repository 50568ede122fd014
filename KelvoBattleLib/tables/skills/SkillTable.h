#pragma once
#include <atomic>
#include <mutex>

#include "KelvoBattleLib/tables/skills/SkillOperation.h"
#include "KelvoBattleLib/tables/skills/SkillsByRace.h"

namespace KelvoBattleLib {

struct MonsterSkillInfo;
struct ShortcutSchema;
struct SkillInfo;

// A skill of a race. Times are in seconds.
//
// A row of the table has no level. Units use the copies returned by Build(), which contain the values of a level.
struct SkillData : CSVTableDataMultiLine {
  RaceType raceType;
  int skillType = -1;           // number of the skill within the race
  bool isDefault = false;       // a basic attack, part of the combo
  bool isDefaultSkill = false;  // available to new characters
  Text seq;                     // name of the animation
  TexturePath skillicon;
  float useChance = 0;  // probability of a reaction skill; monsters try their active skills in ascending order of it
  float actionTime = 0;
  float postActionDelay = 0;  // seconds until the action ends
  float postAniDelay = 0;
  float postMoveDelay = 0;
  float preDelay = 0;
  float cooltime = 0;
  Ref<const Amount> mana = Amount::Point(0);  // a rate refers to the user's maximum mana
  int maxUseCount = 0;
  int maxUseCountResetDelay = 0;
  Part<CameraShake> initCameraShake;
  MonsterSkillTargetType targetType = MonsterSkillTargetType::Nearest;
  std::optional<Vec3> targetPivotPos;  // offset from the target to the point that the skill aims at
  MonsterSkillRangeType rangeType{};
  MonsterWarpTargetType rangePivot = MonsterWarpTargetType::Target;
  List<Vec3> rangePivotPosList;  // offsets of the affected area, one for each timing
  MonsterSkillApplyType applyType{};
  float maxDist = 0;
  float applyAreaWidth = 0;   // radius, or the first side of a box
  float applyAreaHeight = 0;  // angle of an arc, or the second side of a box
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
  // The columns between the key and the operation.
  COLUMNS(isDefault, isDefaultSkill, seq, skillicon, useChance, actionTime, preDelay, postActionDelay, postAniDelay,
          postMoveDelay, cooltime, mana, maxUseCount, maxUseCountResetDelay, initCameraShake, targetType,
          targetPivotPos, rangeType, rangePivot, rangePivotPosList, applyType, maxDist, applyAreaWidth, applyAreaHeight,
          maxNumTargets, filter, triggerType, triggerSubInfo, projectile)

  SkillData() = default;
  ~SkillData() override;

  static Text MakeId(RaceType raceType, int skillType);
  Text GetId() const { return MakeId(raceType, skillType); }
  bool isValid() const { return !raceType.isAbsent() && skillType >= 0; }

  // --- operations: 0, 1, and any other number for the operation on the user

  Part<SkillOperation>& getOper(uint8_t operNum) { return operNum == 0 ? oper0 : operNum == 1 ? oper1 : operSelf; }
  const Part<SkillOperation>& getOper(uint8_t operNum) const { return const_cast<SkillData*>(this)->getOper(operNum); }
  uint8_t getOperNum(const SkillOperation& oper) const;
  Ref<const EffectPath> getEffPath(const SkillOperation& oper) const;
  bool IsDamageSkill() const;  // whether it damages its targets
  bool IsHeal() const;

  // --- use

  bool isPassive() const { return uint32_t(triggerType) > uint32_t(MonsterSkillTriggerType::OnCC); }
  bool IsTargetable() const { return rangeType != MonsterSkillRangeType::SingleTarget; }
  bool hasProjectile() const { return projectile && !projectile->projectileName.isEmpty(); }
  bool EffectNeedTargetListFromServer() const { return maxNumTargets > 0 || (projectile && projectile->needSync()); }
  float getRequireMana(float maxMp) const { return mana->calc(maxMp); }
  Vector3 getRangePivotPos(int idx) const;

  // --- levels

  uint8_t getSkillLevel() const { return skillLevel_; }  // 0 for a row of the table
  // Returns the copy for a level, which is created on first use and lives as long as this row. Thread-safe.
  Ptr<const SkillData> Build(uint8_t skillLevel) const;
  Ref<SkillData> Clone() const;  // a deep copy

 private:
  struct Built {
    uint8_t level;
    Ref<const SkillData> skill;
    const Built* next;
  };
  const Built* findBuilt(uint8_t skillLevel) const;
  void syncOperation(ISynchronizer& s, Part<SkillOperation>& oper, std::string_view name);

  uint8_t skillLevel_ = 0;
  mutable std::atomic<const Built*> prebuilts_ = nullptr;  // elements are only added, so reading needs no lock
  mutable std::mutex building_;
};

class SkillTable : public SkillsByRace<SkillData> {
 public:
  // Return null if there is no such skill.
  Ptr<const SkillData> GetSkillByLevel(RaceType raceType, int skillType, uint8_t skillLevel) const;
  Ptr<const SkillData> GetSkillByLevel(const Text& skillId, uint8_t skillLevel) const;

  // Returns the skills that a player character has in battle: basic attacks, learned passive skills, and the learned
  // skills in the slots of the preset. Sorts the shortcuts.
  List<Ref<MonsterSkillInfo>> BuildMonsterSkillInfos(RaceType raceType, const SkillInfo& skillInfo,
                                                     List<Ref<ShortcutSchema>>& shortcuts, int skillPresetIdx) const;

  void OnPostLoadData(bool fromRawFiles) override;
  bool CheckTableError() override;
};

}  // namespace KelvoBattleLib
