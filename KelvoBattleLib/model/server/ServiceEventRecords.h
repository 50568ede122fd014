#pragma once
#include "KelvoBattleLib/battle/units/MonsterRoles.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

// Events that operators have scheduled.
namespace KelvoBattleLib {

ENUM(ServiceEventType, NoticeMessage = 1, EventImage, StageEvent, MonsterGotchaEvent, LoginGiftEvent, IapEvent = 8,
     EventArea, ItemGotchaEvent);

struct ServiceEventDataSchema : Object {
  int eventOrder = 100;
  Text eventTitle, eventMessage;
  int eventImageType = 0;
  Text eventImageUrl, eventImageAction;

  List<int> stageIdList = empty;  // may include areas, see StageID
  bool doesOpenStage = false;
  int gotchaEventType = 0, gotchaLimitPerTeam = 0;

  int giftEnergy = 0, giftTicket = 0, giftFastPlay = 0;
  int giftFastGold = 0, giftFastGoldRate = 0, giftFastGoldType = 0;
  int giftFastMExp = 0, giftFastMExpRate = 0, giftFastMExpType = 0;
  int giftFastMDrop = 0, giftFastMDropRate = 0, giftFastMDropType = 0;
  int giftGold = 0, giftCrystal = 0, giftHonorPoint = 0;
  int giftItemType = -1;  // -1 if there is none
  int giftItemNum = 0;
  GradeType giftMonsterGrade{};
  RaceType giftMonsterRaceType;
  RoleType giftMonsterRoleType = RoleType::None;
  GradeType giftMonsterGotchaGradeMin{}, giftMonsterGotchaGradeMax{};
  int giftMonsterGotchaNum = 1;

  int iapEventLimitPerTeam = 0;
  Text iapEventProductId;
  List<int> eventAreaIdList = empty;
  int eventAreaMaxBattleCount = 0;
  // In percent of the normal amount; 0 if there is no bonus.
  int stageBonusGold = 0, stageBonusTeamExp = 0, stageBonusMonsterExp = 0, stageBonusItemDrop = 0,
      stageBonusMonsterDrop = 0;

  bool matchStageId(int stageId, int areaId) const;  // areaId is 0 if the stage belongs to no area
  bool matchEventAreaId(int areaId) const { return eventAreaIdList.contains(areaId); }
};

struct ServiceEventScheduleSchema : Object {
  Text Id;
  ServiceEventType eventType{};
  int64_t startDate = 0, endDate = 0;
  Ref<ServiceEventDataSchema> data;
};

// Days of the week as bits.
namespace ServiceEventWeekDayUtil {
inline constexpr int Sun = 1, Mon = 2, Tue = 4, Wed = 8, Thu = 16, Fri = 32, Sat = 64, All = 127;
inline constexpr int Mask = 128;  // marks a set of days; without it, the value is a single day

bool hasWeekDay(int val, int chk);  // a val of -1 matches any day
}  // namespace ServiceEventWeekDayUtil

struct GameEventSchema : Object {
  int gameEventId = 0;
  bool completed = false;
};

}  // namespace KelvoBattleLib
