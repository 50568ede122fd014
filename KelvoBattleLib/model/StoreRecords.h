#pragma once
#include "KelvoBattleLib/model/Schemas.h"

namespace KelvoBattleLib {

// How often a character bought the store entry subId in the current period.
struct PurchaseSchema : TeamCombinedElementSchemaBase_String {
  TYPE_CODE(346)
  using TeamCombinedElementSchemaBase_String::TeamCombinedElementSchemaBase_String;

  uint32_t time = 0;
  int count = 0;
  FIELDS(base<TeamCombinedElementSchemaBase_String>(this), time, count)
};

// The same for the whole account.
struct UserPurchaseSchema : Record {
  Text storeId;
  uint32_t time = 0;
  int count = 0;
  FIELDS(storeId, time, count)
};

ENUM(ExchangeState, NOTHING, REGISTER, SOLD_OUT, CANCEL);
ENUM(ExchangeOrderType, None, Price, Register);

// What a character sells to others: an item, or a stack when itemUid is 0.
struct ExchangeSchema : TeamUniqueElementSchemaBase {
  TYPE_CODE(1218)
  using TeamUniqueElementSchemaBase::TeamUniqueElementSchemaBase;

  AsNumber<ExchangeState, uint8_t> state;
  int price = 0;
  uint32_t saleStartTime = 0;  // stays where it was set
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
};

}  // namespace KelvoBattleLib
