#pragma once
#include "host/Characters.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"
#include "KelvoBattleLib/model/StoreRecords.h"

namespace KelvoBattleLib {
struct EventDataInfo;
struct RewardInfo;
struct StoreData;
struct TeamInfo;
}  // namespace KelvoBattleLib

// Functions that several topics share: sales of the store, mails, and the event shop.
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

// Opens a shop in the camp, if a player is there and none is open yet.
void openEventShop(Host& host);

Ref<MailSchema> sendByMail(Host& host, uint64_t teamId, const Ref<RewardInfo>& goods, const MailReason& reason = {});
// Tells an offline character that a guild or player has refused a request. Online players receive a notice instead.
void mailRefusal(Host& host, uint64_t teamId, MailType type, const Text& by);
// Removes items whose time has run out, such as the initial clothes, and tells the player by mail.
void removeExpiredItems(Host& host, TeamInfo& team);

// Returns the event sold by a store row with this link, such as "starter/1", or null if it isn't running.
Ref<EventDataInfo> soldEvent(const Host& host, const Text& link);

}  // namespace host
