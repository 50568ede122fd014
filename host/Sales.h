#pragma once
#include "host/Base.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"
#include "KelvoBattleLib/model/StoreRecords.h"

namespace KelvoBattleLib {
struct StoreData;
}  // namespace KelvoBattleLib

// Sales of the store, of the event shop and of the exchange.
namespace host {

class Host;
class ClientSession;

// Purchases of goods whose limit applies to the whole account.
struct AccountPurchases : Record {
  uint64_t userNid = 0;
  List<Ref<UserPurchaseSchema>> purchases = empty;
  FIELDS(userNid, purchases)
};
struct PurchaseBook : Record {
  static constexpr const char* file = "purchases";
  List<Ref<AccountPurchases>> accounts = empty;
  uint32_t nextPie = 0;  // when the next pie can be bought, in Unix seconds
  FIELDS(accounts, nextPie)

  List<Ref<UserPurchaseSchema>>& of(uint64_t userNid);
};

// Takes the price for the amount in `reply` and gives the goods, by mail if there is no room. If a purchase fails,
// reply.result has the reason.
void sell(ClientSession& session, const StoreData& entry, int priceIdx, BuyItem::Result& reply);

// Ends offers on the exchange whose time is over, and tells the sellers.
void endSales(Host& host);
// Removes the character's goods from the exchange, when it is deleted.
void removeSales(Host& host, uint64_t teamId);

constexpr auto eventShopMenu = StoreMenuCategory::NpcShop9;
// Opens a shop in the camp, if a player is there and none is open yet.
void openEventShop(Host& host);

}  // namespace host
