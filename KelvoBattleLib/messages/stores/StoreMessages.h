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
  Text storeId;  // ID of the row in the store
  uint64_t targetId = 0;
  int priceIdx = 0;  // index of the price to pay
  int amount = 0;
  int topazUse = 0;
  Text nameToChange;           // for purchases that change a name
  bool skipResultEff = false;  // the client won't play the effects of the result
  FIELDS(storeId, targetId, priceIdx, amount, topazUse, nameToChange, skipResultEff)

  struct Result : Reply<1015> {
    Text storeId;
    ResultType result{};
    Ref<RewardInfo> reward;
    uint32_t boughtTime = 0;
    List<Ref<StorePriceMaterialElem>> priceMaterials;  // materials that were paid
    uint64_t mailSentTarget = 0;                       // the character that gets the goods by mail; 0 for none
    int amount = 0;
    FIELDS(storeId, result, reward, boughtTime, priceMaterials, mailSentTarget, amount)

    void CopyFrom(const Result& other);  // copies everything except reqPacketIdx
  };
};

// Repeats the purchase of an entry in the result of a store.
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
