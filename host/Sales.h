#pragma once
#include "host/Base.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"
#include "KelvoBattleLib/model/StoreRecords.h"

namespace KelvoBattleLib {
struct EventDataInfo;
struct MailSchema;
struct RewardInfo;
struct StoreData;
}  // namespace KelvoBattleLib

// Sales of the store, goods sent by mail, and the event shop, for handlers of several topics.
namespace host {

class Host;
class Visitor;

// Purchases of goods that are limited for all characters of an account together.
struct AccountPurchases : Record {
  uint64_t userNid = 0;
  List<Ref<UserPurchaseSchema>> purchases = empty;
  FIELDS(userNid, purchases)
};
struct PurchaseBook : Record {
  static constexpr const char* file = "purchases";
  List<Ref<AccountPurchases>> accounts = empty;
  uint32_t nextPie = 0;  // when somebody can buy it again
  FIELDS(accounts, nextPie)

  List<Ref<UserPurchaseSchema>>& of(uint64_t userNid);
};

// Takes the price for as many as the reply says, and gives the goods, by mail where there is no room. A result other
// than Ok says why not.
void sell(Visitor& visitor, const StoreData& entry, int priceIdx, BuyItem::Result& reply);

// In the camp, when somebody is there and it has none.
void openEventShop(Host& host);

// Goods that find no room. The mail says so, unless it gets another kind.
Ref<MailSchema> sendByMail(Host& host, uint64_t teamId, const Ref<RewardInfo>& goods);

// The event that a row of the store opens, "starter/1"; none while it doesn't run.
Ref<EventDataInfo> soldEvent(const Host& host, const Text& link);

}  // namespace host
