#pragma once
#include "KelvoBattleLib/model/Schemas.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"

namespace KelvoBattleLib {

struct MailRewardItem;
struct RewardInfo;

ENUM(MailType, Normal = 1, Notice, EventReward, ExpiredInfo, ExpiredInitialCostume, RequestFriend = 11,
     GuildMessage = 21, GuildRaidReward, GuildJoinRejected, QuestReward = 31, WeeklyQuestPresentReward,
     DungeonReward = 41, EventDataReward = 51, GuildPvPReward = 61, ShowDownSingleReward, Gift = 71, StoreMail,
     ThaiDelivery = 81, StorePayments = 91, PemmikCoupon = 101, CastleBattleParticipantReward, CombineVehicleFailReward,
     CombinePetFailReward, ProposeRejected = 200, OperationTool = 999);

// The pages of the mailbox.
ENUM(MailCategoryType, General, Game, Guild, Operation, Max);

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

  MailCategoryType categoryType() const;
  // What is attached, with new ids; none when nothing is, or when it can't be read.
  Ref<RewardInfo> ParseReward(uint64_t teamId) const;
  // The same as entries, for mails from outside the game. It may be a single one.
  List<Ref<MailRewardItem>> ParseMailReward() const;

  // An unknown kind of entry is logged and left out, a text that should be a number throws.
  static Ref<RewardInfo> convertToRewardInfo(const List<Ref<MailRewardItem>>& mailRewardItems, uint64_t teamId);
};

// Reward in a mail as operators and events write it: numbers are texts.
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

  // Adds what it gives to a reward; see convertToRewardInfo.
  void addTo(RewardInfo& reward, uint64_t teamId) const;

  // --- to show it

  bool isPoint() const { return type == "point"; }
  ItemType getItemType() const;  // the currency that stands for points; None for what has no picture
  RewardType getRewardType() const;
  RewardItemType getRewardItemType() const { return isPoint() ? RewardItemType::None : RewardItemType::Item; }
  int getItemCount() const { return numberOrZero(count); }
  int getStrengthen() const { return numberOrZero(strengthen); }
  int getTier() const { return numberOrZero(tier); }

 private:
  static int numberOrZero(const Text& text);
};

// Number of mails in a mailbox, and the time of the last one.
struct MailStatusInfo : Record {
  int totalCount = 0;
  uint32_t lastTime = 0;
  FIELDS(totalCount, lastTime)
};

}  // namespace KelvoBattleLib
