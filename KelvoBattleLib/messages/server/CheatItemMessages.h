#pragma once
#include "KelvoBattleLib/messages/items/CraftMessages.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

// Commands with which a manager changes what a character owns. The server checks who may use them.
namespace KelvoBattleLib {

struct PetSchema;
struct RewardInfo;
struct VehicleSchema;

struct CheatItem : Request<231> {
  ItemType type{};
  int count = 0;
  int itemFlag = 0;  // bits of ItemFlag
  uint8_t strengthen = 0;
  uint8_t tier = 0;
  OptionSlotNum optionSlotNum{};
  uint8_t invenCheck = 0;
  FIELDS(type, count, itemFlag, strengthen, tier, optionSlotNum, invenCheck)

  struct Result : Reply<1031> {
    Ref<RewardInfo> reward;
    FIELDS(reward)
  };
};

struct CheatItemLevelUp : Request<234> {
  uint64_t itemId = 0;
  int level = 0;
  FIELDS(itemId, level)

  struct Result : Reply<1034> {
    int newExp = 0;
    int newLevel = 0;
    FIELDS(newExp, newLevel)
  };
};

struct CheatPoint : Request<232> {
  RewardType type{};
  int64_t count = 0;
  bool replace = false;  // sets the balance instead of adding to it
  Platform platform{};
  FIELDS(type, count, replace, platform)

  struct Result : Reply<1032> {
    Ref<RewardInfo> reward;
    int64_t exp = 0;
    FIELDS(reward, exp)
  };
};

struct CheatReward : Request<233> {
  Text rewardId;  // ID of a row in RewardTable
  int64_t count = 0;
  Ref<RewardInfo> rewardReq;
  FIELDS(rewardId, count, rewardReq)

  struct Result : Reply<1033> {
    List<Ref<RewardInfo>> rewards;
    FIELDS(rewards)
  };
};

// Answered by CraftItem::Result.
struct CheatCraft : Request<230> {
  using Result = CraftItem::Result;
  ItemType itemType{};
  int count = 0;
  bool forceCall = false;
  FIELDS(itemType, count, forceCall)
};

struct CheatBuy : Request<1376> {
  using Result = BuyItem::Result;
  Text storeId;
  FIELDS(storeId)
};

// Completes collections, or undoes that.
struct CheatCollection : Request<1546> {
  bool add = false;
  List<int> collections;
  FIELDS(add, collections)

  struct Result : Reply<1547> {
    FIELDS()
  };
};

// --- pets and vehicles; the server interprets the filters

struct CheatPetAdd : Request<285> {
  Text type;
  int count = 0;
  FIELDS(type, count)

  struct Result : Reply<1073> {
    List<Ref<PetSchema>> info;
    FIELDS(info)
  };
};

struct CheatPetAddAll : Request<286> {
  FIELDS()

  struct Result : Reply<1074> {
    List<Ref<PetSchema>> info;
    FIELDS(info)
  };
};

struct CheatPetFatigue : Request<287> {
  Text filter;
  float fatigue = 0;
  FIELDS(filter, fatigue)

  struct Result : Reply<1075> {
    List<uint64_t> ids;
    FIELDS(ids)
  };
};

struct CheatVehicleAdd : Request<112> {
  Text type;
  FIELDS(type)

  struct Result : Reply<948> {
    Ref<VehicleSchema> info;
    FIELDS(info)
  };
};

struct CheatVehicleRemove : Request<113> {
  Text filter;
  FIELDS(filter)

  struct Result : Reply<949> {
    List<uint64_t> ids;
    FIELDS(ids)
  };
};

struct CheatVehicleFatigue : Request<114> {
  Text filter;
  float fatigue = 0;
  FIELDS(filter, fatigue)

  struct Result : Reply<950> {
    List<uint64_t> ids;
    FIELDS(ids)
  };
};

}  // namespace KelvoBattleLib
