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
  Text reward;  // JSON of a RewardInfo or, for mails from outside the game, of one or more MailRewardItems
  Text chestid = "";
  OmitIfZero<int> questId;
  uint32_t createSec = 0;
  uint32_t expireSec = 0;
  Text deliverySid;
  FIELDS(base<TeamUniqueElementSchemaBase>(this), type, title, msg, reward, chestid, questId, createSec, expireSec,
         deliverySid)

  MailCategoryType categoryType() const;
  // Returns the attachment with new ids, or null if there is none or it can't be read.
  Ref<RewardInfo> ParseReward(uint64_t teamId) const;
  // Returns the entries attached to a mail from outside the game. The JSON may contain a list or a single entry.
  List<Ref<MailRewardItem>> ParseMailReward() const;

  // Logs and skips entries of an unknown type. Throws if a text isn't a number where one is needed.
  static Ref<RewardInfo> convertToRewardInfo(const List<Ref<MailRewardItem>>& mailRewardItems, uint64_t teamId);
};

// A reward in a mail from operators or events. Numbers are stored as texts.
struct MailRewardItem : Record {
  Text type;  // "point", "equip", "costume", "item", "material", "message" or "mail"
  Text sender;
  Text title;
  Text message;
  Text id;
  Text level;
  Text strengthen;
  Text tier;
  int period = 0;  // in days
  bool isevent = false;
  Text option0, option1, option2, option3;
  Text optionSlotNum;
  Text count;
  Text product_code;
  FIELDS(type, sender, title, message, id, level, strengthen, tier, named("periodDay", period), isevent, option0,
         option1, option2, option3, optionSlotNum, count, product_code)
  MEMBERS(type, sender, title, message, id, level, strengthen, tier, period, isevent, option0, option1, option2,
          option3, optionSlotNum, count, product_code)

  // Adds this entry to a reward, as described at convertToRewardInfo().
  void addTo(RewardInfo& reward, uint64_t teamId) const;

  // --- display

  bool isPoint() const { return type == "point"; }
  ItemType getItemType() const;  // for points, the matching currency item; None if there is no icon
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
