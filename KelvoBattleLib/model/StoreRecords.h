#pragma once
#include <algorithm>

#include "KelvoBattleLib/model/Schemas.h"

namespace KelvoBattleLib {

struct IBelongItem;
struct ItemSchema;
struct MaterialSchema;

// How often a character has bought the store entry subId in the current period.
struct PurchaseSchema : TeamCombinedElementSchemaBase_String {
  TYPE_CODE(346)
  using TeamCombinedElementSchemaBase_String::TeamCombinedElementSchemaBase_String;

  uint32_t time = 0;
  int count = 0;
  FIELDS(base<TeamCombinedElementSchemaBase_String>(this), time, count)

  const Text& storeId() const { return subId; }
  void clear() { count = 0; }
};

// How often the whole account has bought a store entry.
struct UserPurchaseSchema : Record {
  Text storeId;
  uint32_t time = 0;
  int count = 0;
  FIELDS(storeId, time, count)

  UserPurchaseSchema() = default;
  explicit UserPurchaseSchema(Text store) : storeId(std::move(store)) {}
  void clear() { count = 0; }
};

ENUM(ExchangeState, NOTHING, REGISTER, SOLD_OUT, CANCEL);
ENUM(ExchangeOrderType, None, Price, Register);

// A character's offer on the exchange: an item, or a stack if itemUid is 0.
struct ExchangeSchema : TeamUniqueElementSchemaBase {
  TYPE_CODE(1218)
  using TeamUniqueElementSchemaBase::TeamUniqueElementSchemaBase;

  AsNumber<ExchangeState, uint8_t> state;
  int price = 0;
  uint32_t saleStartTime = 0;  // neither sent nor stored
  uint32_t saleEndTime = 0;
  uint64_t itemUid = 0;
  int itemType = 0;
  uint8_t tier = 0;
  uint8_t strengthen = 0;
  int option0 = 0, option1 = 0, option2 = 0, option3 = 0;
  uint8_t optionSlotNum = 0;
  int grade = 0;
  int count = 0;
  FIELDS(base<TeamUniqueElementSchemaBase>(this), state, price, saleEndTime, itemUid, itemType, tier, strengthen,
         option0, option1, option2, option3, optionSlotNum, grade, count)

  int totalprice() const { return price; }
  int unitPrice() const { return price / std::max(count, 1); }

  void SetItem(const ItemSchema& item);
  void SetMaterial(int type, int num);
  Ref<ItemSchema> GetItem(uint64_t team) const;
  Ref<MaterialSchema> GetMaterial(uint64_t team) const;
  Ref<IBelongItem> GetBelong(uint64_t team) const;  // the item or the stack, whichever is offered
};

// Reply of the exchange to a purchase.
struct ExchangeBuyResult : Record {
  uint64_t billUid = 0;
  Ref<ItemSchema> item;
  Ref<MaterialSchema> material;
  FIELDS(billUid, item, material)
};
struct ExchangeReclaimCanceledResult : Record {
  uint64_t exchangeNid = 0;
  Ref<ItemSchema> item;
  Ref<MaterialSchema> material;
  FIELDS(exchangeNid, item, material)
};
struct ExchangeSearchResult : Record {
  int totalCount = 0;  // on all pages
  int page = 0;
  List<Ref<ExchangeSchema>> list;
  FIELDS(totalCount, page, list)
};
struct ExchangeWithdrawResult : Record {
  uint64_t exchangeNid = 0;
  int64_t price = 0;
  FIELDS(exchangeNid, price)
};

// --- server only

// Records of a store that replaces its offers from time to time.
struct StoreSlotSchema {
  int idx = 0;
  Text priceType;
  int price = 0;
  Text contentType;
  int contentValue1 = 0, contentValue2 = 0, contentValue3 = 0;
};
struct StoreStateSchema {
  int64_t lastRefreshTime = 0;
  int revisionId = 0;
  List<StoreSlotSchema> slots = empty;
  List<int> purchasedList = empty;
};
struct StoreBalanceSchema {
  List<int> refreshTimeTable = empty;
  Text refreshPriceType;
  int refreshPrice = 0;
  int slotNum = 0;
};

// An offer of a store that sells materials.
struct MatShopSalesItem {
  int itemType = 0;
  int itemNum = 0;
  int condition = 0;
  Text currency = "";
  int price = 0;
};

}  // namespace KelvoBattleLib
