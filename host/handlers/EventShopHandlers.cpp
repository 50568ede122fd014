/*
 * Runs a shop that stands in the camp and sells each team its own small, changing set of goods.
 * openEventShop places an EventShop in each camp field that has players but no shop, while the
 * EventShopBook, shared by all of them, holds the closing time and every team's remaining offers.
 * A customer must enter before refreshing or buying, since both check IsEntered. Purchases and
 * refreshes change the team's visit in the book, so the same offers await it in another channel
 * until a new opening clears them.
 */
#include <algorithm>

#include "host/Books.h"
#include "host/fields/Field.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "host/Sales.h"
#include "KelvoBattleLib/battle/EventShop.h"
#include "KelvoBattleLib/messages/stores/EventShopMessages.h"
#include "KelvoBattleLib/model/StoreRules.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/time/TimeUtil.h"

// The event shop, which opens in the camp for an hour.
namespace host {

using ShopItem = EventShop_GetStatus::Result::ShopItem;

// The remaining offers for one player.
struct EventShopVisit : Record {
  uint64_t teamId = 0;
  // Sets both the price of the next refresh and the place in the list of goods where the offers
  // start.
  int refreshCount = 0;
  List<Ref<ShopItem>> items = empty;
  FIELDS(teamId, refreshCount, items)
};
struct EventShopBook : Record {
  static constexpr const char* file = "eventshop";
  List<Ref<EventShopVisit>> visits = empty;
  FIELDS(visits)
  uint32_t closesAt = 0;  // in Unix seconds; not stored, so a restart of the server opens a new shop
};
RECORDS(EventShopVisit, EventShopBook)

static EventShop* shopIn(Field* field, const Text& id = {}) {
  if (!field) return nullptr;
  auto shops = field->simulation().world().all<EventShop>();
  return shops.getIf([&](auto& shop) { return id.isAbsent() || shop->ID() == id; }).get();
}

// Selects some of the shop's goods, and others after each refresh.
static void fill(EventShopVisit& visit) {
  // The offers are a window that moves on by one with each refresh and wraps around at the end.
  // With five goods, refreshCount 0 shows goods 0, 1 and 2, and refreshCount 4 shows 4, 0 and 1.
  // If there are fewer than three goods, each appears once, and if there are none, the loop
  // doesn't run, so nothing is divided by zero.
  constexpr int shown = 3;
  List<Text> ids = empty;
  for (auto [id, row] : Data::table<StoreTable>()->GetAll())
    if (row->menu.contains(eventShopMenu)) ids.add(id);
  visit.items = empty;
  for (int i = 0; i < std::min(shown, ids.size()); ++i) {
    auto& item = *visit.items.add(make<ShopItem>());
    item.storeId = ids[(visit.refreshCount + i) % ids.size()];
    // A new offer starts with the default count of ShopItem, lowered to the limit of the store's
    // row where that is smaller. Filling again therefore also forgets what was bought before.
    item.buyableCount = std::min(item.buyableCount, Data::row<StoreTable>(item.storeId)->restrictLimit);
  }
}

// Finds the team's visit or creates it with its first offers. The reference leads into the book,
// whose visits are cleared when a new shop opens, so don't keep it beyond the current request.
static EventShopVisit& visitOf(ClientSession& session) {
  auto& visits = session.host.books.open<EventShopBook>().visits;
  auto teamId = session.team->Id();
  if (auto* known = visits.find([&](auto& one) { return one->teamId == teamId; })) return **known;
  auto& visit = *visits.add(make<EventShopVisit>());
  visit.teamId = teamId;
  fill(visit);
  return visit;
}

static bool isInCamp(const ClientSession& player) { return player.field && player.field->data().id == "camp"; }

static void openIn(Field& field, Host& host) {
  EventShop::Hooks hooks;
  // The hook keeps references to the host and the field, so both must outlive the shop. Teams that
  // are inside are told that they have left before the whole field hears that the shop is gone.
  hooks.onDestroy = [&host, &field](EventShop& shop) {
    shop.Iterate([&](uint64_t teamId) {
      auto news = make<EventShop_Leave::Result>();
      news->shopType = shop.Type();
      news->shopID = shop.ID();
      host.send(teamId, news);
    });
    auto news = make<EventShop_Destroy>();
    news->shopType = shop.Type();
    news->shopID = shop.ID();
    field.sendToAll(news);
  };
  constexpr Vector3 place{14, 0, -2.5f};
  auto now = uint32_t(TimeUtil::GetCurrentUSec());
  auto& book = host.books.open<EventShopBook>();
  // closesAt is 0 after a start, so the first shop always counts as new, and visits read from the
  // file are dropped with it. If another camp opens 600 seconds later, it isn't new and gets
  // STORE_DESTROY_TIME - 600 as its time left. In either case closesAt lies after now, so the
  // unsigned subtraction below can't wrap.
  bool isNew = book.closesAt <= now;
  if (isNew) {
    book.closesAt = now + EventShopDefinition::STORE_DESTROY_TIME;
    book.visits.clear();
  }
  auto shop = EventShop::open(field.simulation().world(),
                              {.eventID = 1,
                               .shopType = EventShopDefinition::ShopType::ManagerProduct,
                               .npcID = "Merchant",
                               .storeMenu = eventShopMenu,
                               .startTime = now,
                               .timeLeft = book.closesAt - now},
                              place, 180, std::move(hooks));
  if (!isNew) return;  // players have already read that the merchant is here
  auto news = make<EventShop_Create>();
  news->eventID = shop->EventID();
  news->shopType = shop->Type();
  news->npcID = shop->RaceType();
  news->storeMenu = eventShopMenu;
  news->fieldID = field.data().id;
  news->position = place;
  news->startTime = shop->StartTime();
  news->timeLeft = shop->TimeLeft();
  // The news goes to camp players of every channel and not just of this field, because shops that
  // open later in the same period announce nothing.
  for (auto* player : host.sessions)
    if (isInCamp(*player)) player->Send(news);
}

// The shop stands in the camp of each channel, with the same offers. It disappears with the camp when the last player
// leaves. When somebody returns, it opens again for the rest of its time.
void openEventShop(Host& host) {
  // The check for an existing shop keeps it to one per field when several players share a camp,
  // and lets this be called again while the shop stands.
  for (auto* player : host.sessions)
    if (isInCamp(*player) && !shopIn(player->field)) openIn(*player->field, host);
}

// --- requests of customers

static void describe(EventShop_GetStatus::Result& reply, const EventShop& shop, const EventShopVisit& visit) {
  reply.success = true;
  reply.startTime = shop.StartTime();
  reply.timeLeft = shop.TimeLeft();
  reply.refreshCount = visit.refreshCount;
  reply.shopItems = visit.items;
}

template <class Result>
static Ref<Result> replyTo(const auto& request) {
  auto reply = make<Result>();
  reply->shopType = request.shopType;
  reply->shopID = request.shopID;
  return reply;
}

static Ref<EventShop_Enter::Result> enterShop(ClientSession& session, const EventShop_Enter& request) {
  auto reply = replyTo<EventShop_Enter::Result>(request);
  auto* shop = shopIn(session.field, request.shopID);
  auto message = request;
  // The visit is looked up, and created if need be, only after the shop has let the team in.
  if (shop && shop->Enter(session.team->Id(), message)) describe(*reply, *shop, visitOf(session));
  return reply;
}

static Ref<EventShop_RefreshItemList::Result> refreshItemList(ClientSession& session,
                                                              const EventShop_RefreshItemList& request) {
  auto reply = replyTo<EventShop_RefreshItemList::Result>(request);
  auto& team = *session.team;
  auto* shop = shopIn(session.field, request.shopID);
  if (!shop || !shop->IsEntered(team.Id())) return reply;
  auto& visit = visitOf(session);
  // The price follows from the refreshes already made, so it must be worked out before the count
  // goes up. Both conditions are checked before anything is taken.
  int cost = EventShopDefinition::GetCalcRefreshCrystalCost(visit.refreshCount);
  if (visit.refreshCount >= EventShopDefinition::REFRESH_COUNT_MAX || !team.hasPoint(RewardType::Crystal, cost))
    return reply;
  if (cost > 0) team.reducePoint(RewardType::Crystal, cost, reply->points);
  // fill reads the count to place its window, so the count has to rise first.
  ++visit.refreshCount;
  fill(visit);
  describe(*reply, *shop, visit);
  return reply;
}

static Ref<EventShop_BuyItem::Result> buyFromShop(ClientSession& session, const EventShop_BuyItem& request) {
  using enum BuyItem::ResultType;
  auto reply = replyTo<EventShop_BuyItem::Result>(request);
  auto& team = *session.team;
  reply->storeId = request.storeId;
  reply->amount = request.amount;
  reply->boughtTime = TimeUtil::GetCurrentUSec();
  auto* shop = shopIn(session.field, request.shopID);
  auto entry = Data::row<StoreTable>(request.storeId);
  bool isInside = shop && shop->IsEntered(team.Id());
  // Goods are looked up among the team's own offers, so a valid storeId that isn't on display is
  // refused like an unknown one.
  auto* item =
      isInside && entry ? visitOf(session).items.find([&](auto& one) { return one->storeId == entry->id; }) : nullptr;
  if (!item) {
    reply->result = InvalidStoreId;
    return reply;
  }
  // A reference, so that the subtraction after the sale reaches the offer in the book.
  int& left = (*item)->buyableCount;
  // With 2 left and a limit of 5, an amount of 3 is Restricted and the price isn't even checked.
  // Zero and negative amounts end the same way; a negative one would otherwise raise the count.
  bool isLeft = request.amount > 0 && request.amount <= std::min(left, entry->restrictLimit);
  reply->result = isLeft ? StoreRules::checkPrice(team, entry->priceInfo, request.amount) : Restricted;
  if (reply->result == Ok) sell(session, *entry, 0, *reply);
  // The result is tested again because sell receives the reply and may change it. The offer
  // shrinks only if the sale went through.
  if (reply->result == Ok) left -= request.amount;
  reply->selectableCount = left;
  return reply;
}

static Ref<EventShop_Leave::Result> leaveShop(ClientSession& session, const EventShop_Leave& request) {
  auto message = request;
  if (auto* shop = shopIn(session.field, request.shopID)) shop->Leave(session.team->Id(), message);
  // The player gets this answer even if the shop has already gone.
  return replyTo<EventShop_Leave::Result>(request);
}

Handlers eventShopHandlers() { return handlers<enterShop, refreshItemList, buyFromShop, leaveShop>(); }

}  // namespace host
