/*
 * Converts items and material stacks to exchange offers and back. An itemUid of 0 marks a stack,
 * and GetBelong() relies on this to choose what to rebuild.
 */
#include "KelvoBattleLib/model/StoreRecords.h"

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(PurchaseSchema, UserPurchaseSchema, ExchangeSchema, ExchangeBuyResult, ExchangeReclaimCanceledResult,
        ExchangeSearchResult, ExchangeWithdrawResult)

void ExchangeSchema::SetItem(const ItemSchema& item) {
  // Price, state and count are left to the caller.
  itemUid = item.Id;
  itemType = item.type;
  strengthen = item.strengthen;
  tier = item.tier;
  optionSlotNum = item.optionSlotGrade;
  option0 = item.option0;
  option1 = item.option1;
  option2 = item.option2;
  option3 = item.option3;
}

void ExchangeSchema::SetMaterial(int type, int num) {
  // Clears the id of an item set earlier, so that the offer counts as a stack.
  itemUid = 0;
  itemType = type;
  count = num;
}

Ref<ItemSchema> ExchangeSchema::GetItem(uint64_t team) const {
  // The owner is the given team, not the offer's own. Fields that the offer lacks, such as flag
  // and periodEndTime, are not restored.
  auto item = make<ItemSchema>(itemUid, team);
  item->type = itemType;
  item->strengthen = strengthen;
  item->tier = tier;
  item->optionSlotGrade = optionSlotNum;
  item->option0 = option0;
  item->option1 = option1;
  item->option2 = option2;
  item->option3 = option3;
  return item;
}

Ref<MaterialSchema> ExchangeSchema::GetMaterial(uint64_t team) const {
  return make<MaterialSchema>(team, itemType, count);
}

Ref<IBelongItem> ExchangeSchema::GetBelong(uint64_t team) const {
  if (itemUid != 0) return GetItem(team);
  return GetMaterial(team);
}

}  // namespace KelvoBattleLib
