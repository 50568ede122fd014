/*
 * Keeps a book of sales and answers the requests to search, buy, offer, take back and collect. The
 * goods leave the seller's bag when they are offered and stay in the book. A listing starts as
 * REGISTER and becomes SOLD_OUT through sell() or CANCEL through endSales(); a player's sale stays
 * in the book until the seller collects the crystals or takes the goods back. Handlers reach the
 * book through bookOf(), which first ends expired sales and refills the server's own offers, so
 * they never work with an outdated list.
 */
#include <algorithm>
#include <cmath>

#include "host/Handlers.h"
#include "host/Host.h"
#include "host/people/Mails.h"
#include "host/Sales.h"
#include "KelvoBattleLib/messages/quests/AchievementMessages.h"
#include "KelvoBattleLib/messages/stores/ExchangeMessages.h"
#include "KelvoBattleLib/model/ExchangeRules.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "KelvoBattleLib/tables/content/ExchangeTables.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

// The exchange, where players sell items to each other.
namespace host {

// Equipment is held in the item field. Materials have no item, and their type and count are only
// in the listing.
struct Sale : Record {
  Ref<ExchangeSchema> listing;
  Ref<ItemSchema> item;  // null once it has been handed over
  FIELDS(listing, item)
};
struct ExchangeBook : Record {
  static constexpr const char* file = "exchange";
  List<Ref<Sale>> sales = empty;  // latest last
  FIELDS(sales)
};

RECORDS(Sale, ExchangeBook)

static constexpr const char* soldAlready = "eWRAP_QUERY_RESULT_FAIL_EXCHANGE_SOLD_ITEM";

static const ExchangeParameters& rules() { return *Data::table<GameParameters>()->exchange; }
// The result is null if the table has no such item, which search() and give() check.
static Ptr<const ItemData> rowOf(const ExchangeSchema& listing) {
  return Data::GetItemData(ItemType(listing.itemType));
}

// --- starting and ending sales

// Clients ignore the notification unless they show the player's offers, so the seller also receives a letter.
static void notifySeller(Host& host, const ExchangeSchema& listing) {
  host.send(listing.teamId, make<Exchange_NotifyState>());
  sendLetter(host, listing.teamId, "Your offer has ended", "Collect your crystals or goods on the exchange.");
}

// Unsold goods wait until the seller takes them back.
void endSales(Host& host) {
  // Called before each exchange request by bookOf(). A sale ends at the very moment saleEndTime is
  // reached, not one tick later.
  auto& book = host.books.open<ExchangeBook>();
  auto now = TimeUtil::GetCurrentUSec();
  bool any = false;
  // Walks a copy, because the loop removes sales from the book.
  for (auto& sale : List(book.sales)) {
    auto& listing = *sale->listing;
    if (listing.state != ExchangeState::REGISTER || now < listing.saleEndTime) continue;
    any = true;
    // Goods of a server-controlled seller vanish without a letter, since nobody would take them
    // back. The next restock() fills the gap.
    if (host.bots.find(uint64_t(listing.teamId))) {
      book.sales.remove(sale);
      continue;
    }
    listing.state = ExchangeState::CANCEL;
    notifySeller(host, listing);
  }
  if (any) host.books.save();
}

// Grade and count are raised to at least 1, so the price can't be 0. Equipment of grade 2 with
// strengthen 3 costs 10 * 2 * 4 * 1 = 80, and a stack of 5 of grade 1 costs 10 * 1 * 1 * 5 = 50.
static int fairPrice(const ItemData& row, int strengthen, int count) {
  return 10 * std::max(1, int(row.grade)) * (1 + strengthen) * std::max(1, count);
}

// Adds a sale that has no goods yet. The caller must fill in the listing with SetItem() or
// SetMaterial(), and for equipment also set the item.
static Ref<Sale> offer(ExchangeBook& book, uint64_t seller, const ItemData& row, int price, uint32_t seconds) {
  auto& sale = book.sales.add(make<Sale>());
  sale->listing = make<ExchangeSchema>(Uid::genUnique(), seller);
  sale->listing->state = ExchangeState::REGISTER;
  sale->listing->price = price;
  sale->listing->grade = int(row.grade);
  sale->listing->saleStartTime = TimeUtil::GetCurrentUSec();
  sale->listing->saleEndTime = sale->listing->saleStartTime + seconds;
  return sale;
}

// A server-controlled character always offers a mixture of goods, enough for four pages.
static void restock(Host& host, ExchangeBook& book) {
  constexpr uint32_t hour = 3600;
  constexpr int stride = 7;  // step through the table, where similar items are next to each other
  auto seller = host.bots.all.front().id();
  // One more than three full pages: with 10 per page, 31 offers reach the fourth page. Sold and
  // expired offers of this seller have left the book, so only open ones are counted.
  int missing =
      3 * rules().countPerPage + 1 - book.sales.count([=](auto& sale) { return sale->listing->teamId == seller; });
  if (missing <= 0) return;
  List<Ptr<const ItemData>> goods = empty;
  for (auto [type, row] : Data::table<ItemTable>()->GetAll())
    if (!row->disabled && !row->isCostume() && !row->GetFlag(ItemFlag::NoTrade)) goods.add(row.get());
  // The check for an empty list also prevents a remainder by zero below.
  for (int i = 0; i < missing && !goods.isEmpty(); ++i) {
    // With 10 goods the order is 0, 7, 4, 1, 8 and so on. Goods repeat early only if their number
    // is a multiple of the stride.
    auto& row = *goods[i * stride % goods.size()];
    // Equipment cycles through strengthen 0, 3, 6 and 9, and stacks through 5 to 50 pieces in
    // steps of 5. A count of 0 marks equipment.
    int strengthen = row.isStackable() ? 0 : i % 4 * 3, count = row.isStackable() ? 5 * (1 + i % 10) : 0;
    // The end times are an hour apart, so that the offers of one refill don't all disappear
    // together. A single replacement has i = 0 and lasts one hour.
    auto sale = offer(book, seller, row, fairPrice(row, strengthen, count) + i, hour * uint32_t(1 + i));
    if (row.isStackable()) {
      sale->listing->SetMaterial(int(row.id), count);
      continue;
    }
    sale->item = make<ItemSchema>(Uid::genUnique(), seller);
    sale->item->type = int(row.id);
    sale->item->strengthen = uint8_t(strengthen);
    sale->listing->SetItem(*sale->item);
  }
}

// The order matters: endSales() removes expired offers of the server's seller, and restock() then
// counts them as missing.
static ExchangeBook& bookOf(ClientSession& session) {
  auto& book = session.host.books.open<ExchangeBook>();
  endSales(session.host);
  restock(session.host, book);
  return book;
}

// Removes sales in every state, and with them goods not yet taken back and crystals not yet
// collected. The seller gets no letter.
void removeSales(Host& host, uint64_t teamId) {
  host.books.open<ExchangeBook>().sales.removeIf([=](auto& sale) { return sale->listing->teamId == teamId; });
}

// Also finds sold and ended sales, so callers must check the state. Returns null if there is no
// such sale.
static Ref<Sale> find(const ExchangeBook& book, uint64_t id) {
  return book.sales.getIf([=](auto& sale) { return sale->listing->Id == id; });
}
// An unknown sale and somebody else's get the same refusal. If the state doesn't fit, a sold offer
// has its own reason, so that a seller who cancels too late learns why.
static Ref<Sale> findOwn(ClientSession& session, uint64_t id, std::initializer_list<ExchangeState> states) {
  auto sale = find(bookOf(session), id);
  if (!sale || sale->listing->teamId != session.team->Id()) throw Refusal("UnknownError");
  auto state = ExchangeState(sale->listing->state);
  if (std::ranges::find(states, state) != states.end()) return sale;
  throw Refusal(state == ExchangeState::SOLD_OUT ? soldAlready : "UnknownError");
}

// --- searching

static bool suits(const ItemData& row, const Exchange_Search& wish) {
  // A default value in the wish means no restriction.
  if (wish.itemType != ItemType() && row.id != wish.itemType) return false;
  // The race only restricts equipment; other goods suit everyone.
  if (wish.raceType != RaceType() && row.isEquip() && row.canApplyByRace(wish.raceType) != ApplyResult::Success)
    return false;
  // Class 0 stands for all goods, while a class that no category contains matches nothing.
  if (wish.searchClass == 0) return true;
  for (auto [name, category] : Data::table<ExchangeCategoryTable>()->GetAll())
    for (auto& filter : category->filters)
      if (filter->filterId == wish.searchClass) return filter->Filter(row);
  return false;
}

static Ref<Exchange_Search::Result> search(ClientSession& session, const Exchange_Search& wish) {
  auto reply = make<Exchange_Search::Result>();
  List<Ref<ExchangeSchema>> found = empty;
  for (auto& sale : bookOf(session).sales) {
    auto& listing = *sale->listing;
    auto row = rowOf(listing);
    if (listing.state == ExchangeState::REGISTER && row && suits(*row, wish) &&
        listing.strengthen >= wish.strengthenMin && listing.strengthen <= wish.strengthenMax &&
        listing.grade >= int(wish.gradeMin) && listing.grade <= int(wish.gradeMax))
      found.add(sale->listing);
  }
  // The book has the latest last, and clients get the latest first. The sort by price is stable,
  // so offers of equal price keep that order.
  std::reverse(found.begin(), found.end());
  if (wish.orderType == ExchangeOrderType::Price) std::ranges::stable_sort(found, {}, &ExchangeSchema::price);
  reply->total = found.size();
  reply->page = wish.page;
  reply->list = empty;
  // Calculated in 64 bits, because the page comes from the client and could be huge. With 10 per
  // page and 25 found, page 2 starts at 20 and has 5 entries. A negative page or one past the end
  // gives an empty list, but still the total.
  auto first = int64_t(wish.page) * rules().countPerPage;
  for (int i = 0; i < rules().countPerPage && wish.page >= 0 && first + i < found.size(); ++i)
    reply->list.add(found[int(first) + i]);
  return reply;
}

static Ref<Exchange_GetMarketPrice::Result> getMarketPrice(ClientSession& session,
                                                           const Exchange_GetMarketPrice& request) {
  auto reply = make<Exchange_GetMarketPrice::Result>();
  reply->itemType = request.itemType;
  int64_t sum = 0;
  int count = 0;
  for (auto& sale : bookOf(session).sales) {
    auto& listing = *sale->listing;
    // Sold offers count towards the price as long as they are in the book, that is, until the
    // seller collects the crystals.
    if (listing.itemType != int(request.itemType) || listing.state == ExchangeState::CANCEL) continue;
    sum += listing.unitPrice();
    ++count;
    reply->highestPrice = std::max(reply->highestPrice, listing.unitPrice());
  }
  // Without offers this is 0 / 1 = 0. The fraction is dropped: unit prices of 10 and 15 have the
  // average 12.
  reply->avgPrice = int(sum / std::max(1, count));
  return reply;
}

// Contains offers in every state. Those sold or ended therefore use up the seller's limit in
// registerGoods() until they are cleared.
static List<Ref<ExchangeSchema>> listingsOf(ClientSession& session) {
  List<Ref<ExchangeSchema>> own = empty;
  for (auto& sale : bookOf(session).sales)
    if (sale->listing->teamId == session.team->Id()) own.add(sale->listing);
  return own;
}

static Ref<Exchange_MyStatus::Result> myStatus(ClientSession& session, const Exchange_MyStatus&) {
  auto reply = make<Exchange_MyStatus::Result>();
  reply->exchanges = listingsOf(session);
  return reply;
}

// --- buying and taking back

// With `repliesTotal`, for buyers, the reply contains the new total in the bag, and otherwise the number received.
template <class Reply>
static void give(TeamInfo& team, Sale& sale, Reply& reply, bool repliesTotal) {
  auto row = rowOf(*sale.listing);
  int count = std::max(1, sale.listing->count);
  // Asks for 1 place and not for the count, because otherwise nobody could receive a stack of 500.
  // Throws before anything has changed, so callers can rely on the sale being intact after a
  // refusal.
  if (!row || !team.hasEmptyInventory(*row, 1)) throw Refusal("insufficient_inventory");
  if (sale.item) {
    // Moves the item out of the sale, so that it can't be handed over twice.
    reply.item = std::exchange(sale.item, nullptr);
    team.inventory->addItem(reply.item);
    return;
  }
  team.inventory->addMaterial(row->id, count);
  reply.material =
      make<MaterialSchema>(team.Id(), row->id, repliesTotal ? toInt(team.inventory->countMaterial(row->id)) : count);
}

// A player's sale stays in the book for withdraw(), but a server-controlled seller collects
// nothing. The caller must hold its own reference to the sale, which is still read after its
// removal from the book.
static void sell(Host& host, ExchangeBook& book, const Ref<Sale>& sale) {
  sale->listing->state = ExchangeState::SOLD_OUT;
  if (host.bots.find(uint64_t(sale->listing->teamId))) book.sales.remove(sale);
  notifySeller(host, *sale->listing);
}

// Players could otherwise create any number of accounts, and buy from themselves to collect the crystals with which
// each account begins.
static void checkUnlocked(const ClientSession& session) {
  UnlockParamType lockedBy;
  auto rules = Data::row<ContentsUnlockTable>(ContentType::Exchange);
  auto guild = session.host.guilds.membershipOf(session.team->Id());
  if (!ContentsUnlockTable::checkState(*session.team, guild, rules, lockedBy)) throw Refusal("exchange.lowlevel");
}

static Ref<Exchange_Buy::Result> buy(ClientSession& session, const Exchange_Buy& request) {
  checkUnlocked(session);
  auto& team = *session.team;
  auto& book = bookOf(session);
  auto sale = find(book, request.exchangeUid);
  // A sale that has ended or left the book is also reported as sold, because the buyer may have
  // seen an older list.
  if (!sale || sale->listing->state != ExchangeState::REGISTER) throw Refusal(soldAlready);
  if (sale->listing->teamId == team.Id()) throw Refusal("UnknownError");
  if (!team.hasPoint(RewardType::Crystal, sale->listing->price)) throw Refusal("insufficientcrystal");
  auto reply = make<Exchange_Buy::Result>();
  // Comes before the payment, because it throws if the bag is full. The crystals were checked
  // above, so nothing is left to refuse from here on.
  give(team, *sale, *reply, true);
  team.reducePoint(RewardType::Crystal, sale->listing->price, reply->points);
  sell(session.host, book, sale);
  return reply;
}

// Returns what a merchant would pay, in crystals.
static int64_t merchantPrice(const ExchangeSchema& listing) {
  constexpr int goldPerCrystal = 100;  // as in the store
  auto& row = *rowOf(listing);
  // Multiplied in 64 bits and rounded down: 250 potions at 2 gold are worth 500 / 100 = 5
  // crystals, and a single one is worth 0. Goods that aren't sold for gold also give 0, and since
  // a price is at least 1, the server never buys those.
  return row.sellPriceType == RewardType::Gold ? int64_t(row.sellPrice) * std::max(1, listing.count) / goldPerCrystal
                                               : 0;
}

// Goods offered at the merchant's price or less are soon bought by the server. If it paid more, players could turn gold
// into any number of crystals.
static void letServerBuy(Host& host, const ExchangeSchema& listing) {
  if (listing.price > merchantPrice(listing)) return;
  // Keeps the ID and looks the sale up again, because by then it may have been sold, cancelled or
  // removed.
  host.bots.later([&host, id = listing.Id] {
    auto& book = host.books.open<ExchangeBook>();
    auto sale = find(book, id);
    if (!sale || sale->listing->state != ExchangeState::REGISTER) return;
    // The goods cease to exist; the seller collects the crystals with withdraw() as after any
    // sale.
    sale->item = nullptr;
    sell(host, book, sale);
    host.books.save();
  });
}

static Ref<Exchange_Register::Result> registerGoods(ClientSession& session, const Exchange_Register& request) {
  constexpr uint32_t day = 24 * 60 * 60;
  auto& team = *session.team;
  auto& bag = *team.inventory;
  auto& book = bookOf(session);
  auto fee = int64_t(request.price) * rules().registerFeeRate;
  // Refuses a price out of range before the fee is used, as a negative price would make the fee
  // negative too.
  if (request.price < 1 || request.price > rules().maxPrice || listingsOf(session).size() >= rules().limitCount)
    throw Refusal("UnknownError");
  if (!team.hasPoint(RewardType::Gold, fee)) throw Refusal("insufficientgold");
  auto item = request.itemUid ? bag.findItem(request.itemUid) : nullptr;
  MaterialSchema stack(team.Id(), request.itemType, request.count);
  // A request with an itemUid is about equipment, and otherwise about materials. If the bag
  // doesn't have that item, this is false, so from here on a null item means materials.
  bool mayOffer = request.itemUid
                      ? item && ExchangeRules::canOffer(*item)
                      : request.count > 0 && request.count <= rules().maxMaterialNum && ExchangeRules::canOffer(stack);
  if (!mayOffer) throw Refusal("UnknownError");
  if (!item && !bag.hasMaterial(request.itemType, request.count)) throw Refusal("notenoughitems");

  auto reply = make<Exchange_Register::Result>();
  // Nothing is changed above this line, so a refused offer costs neither gold nor goods.
  team.reducePoint(RewardType::Gold, fee, reply->points);
  auto sale =
      offer(book, team.Id(), item ? *item->data() : *stack.data(), request.price, day * uint32_t(rules().saleDays));
  reply->exchange = sale->listing;
  if (item) {
    sale->listing->SetItem(*item);
    sale->item = item;
    bag.removeItem(item->Id);
  } else {
    sale->listing->SetMaterial(stack.subId, stack.num);
    bag.payMaterial(stack.type(), stack.num);
    reply->remainMaterial = make<MaterialSchema>(team.Id(), stack.type(), toInt(bag.countMaterial(stack.type())));
  }
  letServerBuy(session.host, *sale->listing);
  return reply;
}

// Cancelling and reclaiming are the same for the server. Both accept open and ended offers,
// because the sale may have ended since the client last saw it, even in the bookOf() call of this
// request.
template <class Request>
static Ref<typename Request::Result> takeBack(ClientSession& session, const Request& request) {
  auto sale = findOwn(session, request.exchangeUid, {ExchangeState::REGISTER, ExchangeState::CANCEL});
  auto reply = make<typename Request::Result>();
  // Throws if the bag is full, and the sale then stays in the book for another attempt.
  give(*session.team, *sale, *reply, false);
  bookOf(session).sales.remove(sale);
  return reply;
}
static Ref<Exchange_Cancel::Result> cancel(ClientSession& session, const Exchange_Cancel& request) {
  return takeBack(session, request);
}
static Ref<Exchange_ReclaimCanceled::Result> reclaim(ClientSession& session, const Exchange_ReclaimCanceled& request) {
  return takeBack(session, request);
}

// Counts what the seller received, after the deduction made in withdraw(), and not the price.
static void countEarned(ClientSession& session, int crystal) {
  auto goal = Data::table<AchievementTable>()->GetAchievementByType(AchievementTaskType::ExchangeAccumEarned);
  if (!goal || !session.team->achievement) return;
  session.team->achievement->addProgress(goal->id, crystal);
  auto news = make<AchievementAddProgressNotify>();
  news->AddProgress(goal->id, crystal);
  session.Send(news);
}

static Ref<Exchange_Withdraw::Result> withdraw(ClientSession& session, const Exchange_Withdraw& request) {
  auto sale = findOwn(session, request.exchangeUid, {ExchangeState::SOLD_OUT});
  auto reply = make<Exchange_Withdraw::Result>();
  // The seller gets only a part of the price, rounded to the nearest crystal: at a rate of 0.95, a
  // price of 60 would give 57.
  reply->crystal = int(std::lround(float(sale->listing->price) * rules().actualPriceReceiveRate));
  session.team->addPoint(make<PointElem>(RewardType::Crystal, reply->crystal), reply->points);
  // Without this the same sale could be collected again.
  bookOf(session).sales.remove(sale);
  countEarned(session, reply->crystal);
  return reply;
}

Handlers exchangeHandlers() {
  return handlers<search, getMarketPrice, myStatus, buy, registerGoods, cancel, reclaim, withdraw>();
}

}  // namespace host
