/*
 * Messages for levelling skills, masteries and jobs, resetting skill points, switching presets and
 * consuming items for experience. Each Request nests the Result that answers it, and some of these
 * have no fields.
 */
#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "TovakCoreLib/base/DateTime.h"

namespace KelvoBattleLib {

struct GainExpInfo;

struct LevelUpSkill : Request<262> {
  int skillType = 0;
  FIELDS(skillType)

  struct Result : Reply<1057> {
    uint8_t level = 0;
    int64_t gold = 0;
    FIELDS(level, gold)
  };
};

struct LevelUpMastery : Request<263> {
  int masteryType = 0;
  FIELDS(masteryType)

  struct Result : Reply<1058> {
    int masteryType = 0;
    uint8_t level = 0;
    FIELDS(masteryType, level)
  };
};

struct LevelUpJob : Request<324> {
  JobType jobType{};
  FIELDS(jobType)

  struct Result : Reply<1101> {
    FIELDS()
  };
};

struct ResetSkillPoints : Request<1220> {
  int priceIdx = 0;  // index of the price to pay
  FIELDS(priceIdx)

  struct Result : Reply<1221> {
    FIELDS()
  };
};

struct ChangeSkillPreset : Request<1423> {
  uint8_t skillPresetNumber = 0;
  DateTime skillPresetChangeTime;
  FIELDS(skillPresetNumber, skillPresetChangeTime)

  struct Result : Reply<1424> {
    uint8_t skillPresetNumber = 0;
    DateTime skillPresetChangeTime;
    FIELDS(skillPresetNumber, skillPresetChangeTime)
  };
};

struct ConsumeExp : Request<219> {
  ItemType type{};
  int num = 0;
  FIELDS(type, num)

  struct Result : Reply<1020> {
    Ref<GainExpInfo> expInfo;
    FIELDS(expInfo)
  };
};

}  // namespace KelvoBattleLib
