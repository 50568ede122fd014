#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/model/StoreRecords.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

// Exchange, where players sell goods to each other. Goods that a reply adds to the bag are either an item or, if that
// is null, a stack.
namespace KelvoBattleLib {

struct ItemSchema;
struct MaterialSchema;

// Goods that the character offers on the exchange.
struct Exchange_MyStatus : Request<1203> {
  FIELDS()

  struct Result : Reply<1210> {
    List<Ref<ExchangeSchema>> exchanges;
    FIELDS(exchanges)
  };
};

// The offers of the player have changed, so the client has to request the list again.
struct Exchange_NotifyState : Push<1222> {
  FIELDS()
};

struct Exchange_GetMarketPrice : Request<1204> {
  ItemType itemType{};
  int strengthen = 0;
  GradeType grade{};
  FIELDS(itemType, strengthen, grade)

  struct Result : Reply<1211> {
    ItemType itemType{};
    int avgPrice = 0;
    int highestPrice = 0;
    FIELDS(itemType, avgPrice, highestPrice)
  };
};

// Offers an item by its uid, or a number of pieces of a stack.
struct Exchange_Register : Request<1205> {
  int price = 0;
  uint64_t itemUid = 0;
  ItemType itemType{};
  int count = 0;
  FIELDS(price, itemUid, itemType, count)

  struct Result : Reply<1212> {
    Ref<ExchangeSchema> exchange;
    Ref<MaterialSchema> remainMaterial;  // left in the bag
    FIELDS(exchange, named("invenMaterial", remainMaterial))
  };
};

struct Exchange_Cancel : Request<1206> {
  uint64_t exchangeUid = 0;
  FIELDS(exchangeUid)

  struct Result : Reply<1213> {
    Ref<ItemSchema> item;
    Ref<MaterialSchema> material;
    FIELDS(item, material)
  };
};

// Takes back goods from an offer that was cancelled before.
struct Exchange_ReclaimCanceled : Request<1207> {
  uint64_t exchangeUid = 0;
  FIELDS(exchangeUid)

  struct Result : Reply<1214> {
    Ref<ItemSchema> item;
    Ref<MaterialSchema> material;
    FIELDS(item, material)
  };
};

// Collects the payment for sold goods.
struct Exchange_Withdraw : Request<1208> {
  uint64_t exchangeUid = 0;
  FIELDS(exchangeUid)

  struct Result : Reply<1215> {
    int crystal = 0;  // after the fee was subtracted
    FIELDS(crystal)
  };
};

struct Exchange_Search : Request<1209> {
  int searchClass = 0;
  ItemType itemType{};
  RaceType raceType;
  int strengthenMin = 0;
  int strengthenMax = 0;
  GradeType gradeMin{};
  GradeType gradeMax{};
  ExchangeOrderType orderType{};
  int page = 0;
  FIELDS(searchClass, itemType, raceType, strengthenMin, strengthenMax, gradeMin, gradeMax, orderType, page)

  struct Result : Reply<1216> {
    List<Ref<ExchangeSchema>> list;  // one page
    int total = 0;                   // on all pages
    int page = 0;
    FIELDS(list, total, page)
  };
};

struct Exchange_Buy : Request<1217> {
  uint64_t exchangeUid = 0;
  FIELDS(exchangeUid)

  struct Result : Reply<1219> {
    Ref<ItemSchema> item;
    Ref<MaterialSchema> material;
    FIELDS(item, material)
  };
};

}  // namespace KelvoBattleLib
