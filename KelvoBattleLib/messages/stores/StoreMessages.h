#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"

namespace KelvoBattleLib {

struct RewardInfo;

struct BuyItem : Request<214> {
  ENUM(ResultType, Ok, InvalidStoreId, InsufficientPoint, InsufficientGold, InsufficientCrystal, InsufficientMileage,
       InsufficientMaterial, InsufficientWarpPoint, InsufficientArenaPoint, InsufficientTopaz, InsufficientSkyLight,
       InvalidCategory = 14, InvalidPaymentType, VehicleRandomFailed, PetRandomFailed, EquipRandomFailed,
       CostumeRandomFailed, InvalidRewardData, Inactivated, Restricted, NameDuplicated, InvalidName, Wait,
       MaxInventorySize, AlreadyHasContents, MaxWarehouseSize, Unknown, CastleStoreCooltime);
  Text storeId;  // of the store's row
  uint64_t targetId = 0;
  int priceIdx = 0;  // which of the row's prices is paid
  int amount = 0;
  int topazUse = 0;
  Text nameToChange;           // when a new name is bought
  bool skipResultEff = false;  // the client won't play the result's effects
  FIELDS(storeId, targetId, priceIdx, amount, topazUse, nameToChange, skipResultEff)

  struct Result : Reply<1015> {
    Text storeId;
    ResultType result{};
    Ref<RewardInfo> reward;
    uint32_t boughtTime = 0;
    List<Ref<StorePriceMaterialElem>> priceMaterials;  // paid
    uint64_t mailSentTarget = 0;                       // the character who gets the goods by mail; 0 for nobody
    int amount = 0;
    FIELDS(storeId, result, reward, boughtTime, priceMaterials, mailSentTarget, amount)

    void CopyFrom(const Result& other);  // all but the request that it answers
  };
};

// Buys an entry of a store's result once more.
struct RebuyItem : Request<1542> {
  RewardItemType type{};
  uint64_t rebuySourceId = 0;
  int rebuyCount = 0;
  FIELDS(type, rebuySourceId, rebuyCount)

  struct Result : Reply<1543> {
    RewardItemType type{};
    uint64_t rebuySourceId = 0;
    Ref<RewardInfo> reward;
    int rebuyCount = 0;
    FIELDS(type, rebuySourceId, reward, rebuyCount)
  };
};

}  // namespace KelvoBattleLib
