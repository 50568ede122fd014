#pragma once
#include "KelvoBattleLib/tables/units/AbilityRecords.h"
#include "KelvoBattleLib/tables/units/ChrModelTable.h"

namespace KelvoBattleLib {

// A kind of unit: a playable class, a monster, a shopkeeper, a gate.
struct ChrData : CSVTableData {
  RaceType id;
  int heroIdx = 0;  // number of the playable class, from 1; 0 for all other units
  BaseAbilityClassType classType{};
  RaceType seqId, skillId, modelId;  // the kinds whose animations, skills and model are used
  List<Text> tags;
  MonsterRaceGroupType raceGroupType{};
  float sight = 5;
  float helpRange = 0;
  bool isPushable = true;
  float moveSpeed2 = 0;  // speed at which the walk animation plays at its original rate
  int attackSpeed = 0;
  float globalSkillDelay = 1;
  AttributeType attrType{};
  List<Ref<const BonusAbility>> bonusAbilities;
  int fixedMaxHp = 0;
  int mainSkill = 1;
  FIELDS(id, heroIdx, classType, seqId, skillId, modelId, tags, raceGroupType, sight, helpRange, isPushable, moveSpeed2,
         attackSpeed, globalSkillDelay, attrType, bonusAbilities, fixedMaxHp, mainSkill)
  COLUMNS(id, asFlag(heroIdx), classType, seqId, skillId, modelId, tags, raceGroupType, orElse(sight, 0.f), helpRange,
          orElse(isPushable, false), moveSpeed2, attackSpeed, orElse(globalSkillDelay, 0.f), attrType,
          upTo<3>(bonusAbilities), fixedMaxHp, orElse(mainSkill, 0))

  bool hero() const { return heroIdx > 0; }
  RaceType GetModelId() const { return modelId.isAbsent() ? id : modelId; }
  RaceType GetSkillId() const { return skillId.isAbsent() ? id : skillId; }
  RaceType GetSeqId() const;  // absent if it has no animations
  const ChrModelData& model() const;

 private:
  friend class ChrTable;
  Ptr<const ChrModelData> model_;
};

class ChrTable : public DataTable<ChrData> {
 public:
  List<RaceType> heroDatas;  // the playable classes

  void OnPostLoadData(bool fromRawFiles) override;
  void FindModels(const ChrModelTable& models);
  void sync(ISynchronizer& s) override;

 private:
  void completeRows();
};

}  // namespace KelvoBattleLib
