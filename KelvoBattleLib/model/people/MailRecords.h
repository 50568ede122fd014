#pragma once
#include "KelvoBattleLib/model/Schemas.h"

namespace KelvoBattleLib {

ENUM(MailType, Normal = 1, Notice, EventReward, ExpiredInfo, ExpiredInitialCostume, RequestFriend = 11,
     GuildMessage = 21, GuildRaidReward, GuildJoinRejected, QuestReward = 31, WeeklyQuestPresentReward,
     DungeonReward = 41, EventDataReward = 51, GuildPvPReward = 61, ShowDownSingleReward, Gift = 71, StoreMail,
     ThaiDelivery = 81, PemmikCoupon = 101, CastleBattleParticipantReward, CombineVehicleFailReward,
     CombinePetFailReward, ProposeRejected = 200, OperationTool = 999);

struct MailSchema : TeamUniqueElementSchemaBase {
  TYPE_CODE(425)
  using TeamUniqueElementSchemaBase::TeamUniqueElementSchemaBase;

  AsNumber<MailType> type;
  Text title = "";
  Text msg = "";
  Text reward;  // JSON: a RewardInfo, or for mails from outside the game a list of MailRewardItem
  Text chestid = "";
  IfSet<int> questId;
  uint32_t createSec = 0;
  uint32_t expireSec = 0;
  Text deliverySid;
  FIELDS(base<TeamUniqueElementSchemaBase>(this), type, title, msg, reward, chestid, questId, createSec, expireSec,
         deliverySid)
};

// One reward as operators and events write it: numbers are texts.
struct MailRewardItem : Record {
  Text type;  // "point", "equip", "costume", "item", "material", "message" or "mail"
  Text sender;
  Text title;
  Text message;
  Text id;
  Text level;
  Text strengthen;
  Text tier;
  int period = 0;  // days
  bool isevent = false;
  Text option0, option1, option2, option3;
  Text optionSlotNum;
  Text count;
  Text product_code;
  FIELDS(type, sender, title, message, id, level, strengthen, tier, named("periodDay", period), isevent, option0,
         option1, option2, option3, optionSlotNum, count, product_code)
  MEMBERS(type, sender, title, message, id, level, strengthen, tier, period, isevent, option0, option1, option2,
          option3, optionSlotNum, count, product_code)
};

}  // namespace KelvoBattleLib
