/*
 * Sells goods, swaps pets and mounts for others, and announces rare finds. buyItem() first lets
 * check() judge availability, limits and price; sell() then puts the goods together, takes the
 * price and hands them over or mails them, and the purchase is counted only if that succeeded.
 * Purchases are counted with the character or, for limits per account, in the PurchaseBook, which
 * also holds the time of the next pie. cheatBuy() goes straight to give() and so passes by the
 * checks, the price and the counters.
 */
#include <algorithm>
#include <limits>
#include <map>
#include <optional>

#include "host/Announcements.h"
#include "host/Characters.h"
#include "host/Events.h"
#include "host/fields/Field.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "host/people/Mails.h"
#include "host/Sales.h"
#include "KelvoBattleLib/messages/server/CheatItemMessages.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/model/StoreRules.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/content/StoreGroupTables.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/time/TimeUtil.h"

// The store.
namespace host {

RECORDS(AccountPurchases, PurchaseBook)

using Result = BuyItem::ResultType;

// Finds the purchases of an account or starts an empty list for it, so even a mere question adds a
// record for an unknown account. The reference leads into the book itself, and changes through it
// are changes to the record.
List<Ref<UserPurchaseSchema>>& PurchaseBook::of(uint64_t userNid) {
  if (auto* known = accounts.find([=](auto& account) { return account->userNid == userNid; }))
    return (*known)->purchases;
  auto& account = accounts.add(make<AccountPurchases>());
  account->userNid = userNid;
  return account->purchases;
}

// --- locked goods

enum Lock { Open, Locked, Disabled };
static constexpr std::string_view pie = "pie";  // all players share one at a time

// Goods other than the pie are open here. The pie opens again in the very second that nextPie
// names, since only earlier times count as disabled.
static Lock lockOf(Host& host, const Text& storeId) {
  return storeId == pie && TimeUtil::GetCurrentUSec() < host.books.open<PurchaseBook>().nextPie ? Disabled : Open;
}

static Ref<StoreLockInfoScheme> lockInfo(Host& host, const Text& storeId) {
  auto info = make<StoreLockInfoScheme>();
  info->storeId = storeId;
  info->lockType = lockOf(host, storeId);
  return info;
}

// Sends the goods that aren't open as one page and then an empty page that ends the list. Both are
// sent before the reply with the total is returned, and the empty page follows even if nothing is
// locked.
static Ref<GetStoreLockList::Result> getStoreLockList(ClientSession& session, const GetStoreLockList&) {
  auto reply = make<GetStoreLockList::Result>();
  auto page = make<GetStoreLockList::Result_StoreLock>();
  page->infolist = empty;
  for (auto [id, entry] : Data::table<StoreTable>()->GetAll())
    if (lockOf(session.host, id) != Open) page->infolist.add(lockInfo(session.host, id));
  reply->totalCount = page->infolist.size();
  session.Send(page);
  auto end = make<GetStoreLockList::Result_StoreLock>();
  end->infolist = empty;
  end->listState = 2;
  session.Send(end);
  return reply;
}

// Sends the state at the time of the call, so the same message tells players that the pie is gone
// and, later, that it is back.
static void announcePie(Host& host) {
  auto news = make<StoreLockInfo>();
  news->storeLockInfo = lockInfo(host, pie);
  host.sendToAll(news);
}
static void bakeAnother(Host& host) {
  constexpr int bakingTime = 30;  // seconds
  host.books.open<PurchaseBook>().nextPie = TimeUtil::GetCurrentUSec() + bakingTime;
  announcePie(host);
  // Waits one second longer than the baking takes, so that the pie is open when its state is read.
  // Sold at second 100, it is ready at 130 and announced at 131, when 131 < 130 no longer holds.
  host.loop.after(bakingTime + 1, [&host] { announcePie(host); });
}

// --- checks

static int purchases(ClientSession& session, const StoreData& entry) {
  if (entry.restrictType == StoreRestrictType::Character)
    return session.team->GetPurchaseCount(entry.id, entry.restrictResetType);
  auto& own = session.host.books.open<PurchaseBook>().of(session.id());
  auto* known = own.find([&](auto& purchase) { return purchase->storeId == entry.id; });
  return known && !isLimitReset(entry.restrictResetType, (*known)->time) ? (*known)->count : 0;
}

// Goods in a chain can only be bought in order.
static bool isNext(ClientSession& session, const StoreData& entry) {
  // Goods without a predecessor can be bought at once. A predecessor that is locked doesn't hold
  // up the chain; otherwise its limit must be used up. With a limit of 3, two purchases leave 1
  // and block the next goods, and the third purchase frees them.
  auto unit = Data::table<StoreTable_Group>()->findGroupUnit(entry.id);
  auto before = unit ? Data::row<StoreTable>(unit->parentStoreId) : nullptr;
  return !before || lockOf(session.host, before->id) != Open ||
         StoreRules::countLeft(*before, purchases(session, *before)) == 0;
}

// Returns whether the player can open one of the stores that sell this. Event shops have a request of their own.
static bool isOffered(const ClientSession& session, const StoreData& entry) {
  auto guild = session.host.guilds.of(session.team->Id());
  // A negative guild level marks goods of the castle store: it passes the comparison with any
  // guild's level, so the castle decides instead. Goods of level 3 need a guild of at least level
  // 3 and no castle.
  bool isGuildOffer = guild && guild->has(session.team->Id()) && entry.guildLevel <= guild->info->Level &&
                      (entry.guildLevel >= 0 || !guild->castle.isEmpty());
  // Goods without a menu are offered everywhere. For the others one suitable menu is enough, so
  // goods that are in the guild's store and in a common one can be bought without a guild.
  return entry.menu.isEmpty() || entry.menu.any([=](auto menu) {
    return menu != eventShopMenu && (menu != StoreMenuCategory::Guild || isGuildOffer);
  });
}

// Players may change the case of their own name, as from "ann" to "Ann", although the search then
// finds themselves as its owner. Exactly the same name is refused as a duplicate, so nobody pays
// for no change.
static Result checkName(ClientSession& session, const Text& name) {
  if (!isGoodName(name)) return Result::InvalidName;
  auto owner = characterOf(session.host, name);
  bool changesCase = owner == session.team && owner->Name() != name;
  return owner && !changesCase ? Result::NameDuplicated : Result::Ok;
}

// The first check that fails decides the result: availability, then amount and limits, then the
// price and finally the new name. Nothing is paid or handed over here, so a refusal needs no
// undoing.
static Result check(ClientSession& session, const StoreData& entry, const BuyItem& request, int amount) {
  auto& team = *session.team;
  auto now = TimeUtil::ConvertToDateTime(TimeUtil::NowTicks()).clock();
  // Goods that open an event are useless without it, so they can't be bought unless the event they
  // refer to is found.
  bool opensNothing = entry.category == StoreCategory::ContentOpen && !soldEvent(session.host, entry.rewardId1);
  if (!entry.IsActivated(now) || lockOf(session.host, entry.id) != Open || opensNothing || !isOffered(session, entry) ||
      !StoreRules::isAvailableFor(entry, team.raceType, team.level()))
    return Result::Inactivated;
  constexpr int maxAtOnce = 9999;  // for goods that are created one by one
  auto item = Data::GetItemData(entry.itemType);
  bool isStack = entry.rewardId1.isEmpty() && entry.rewardId2.isEmpty() && (!item || item->isStackable());
  // For stacks the limit keeps count1 * amount within an int: with 100 pieces per purchase,
  // 21,474,836 purchases are possible at most. The lower bound of 1 avoids a division by zero for
  // goods without a count.
  int maxAmount = isStack ? std::numeric_limits<int>::max() / std::max(1, entry.count1) : maxAtOnce;
  // The amount is tested for its range first, so zero and negative amounts never reach the
  // comparison with the limit, which they would pass.
  if (amount < 1 || amount > maxAmount || !isNext(session, entry) ||
      StoreRules::countLeft(entry, purchases(session, entry)) < amount)
    return Result::Restricted;
  auto& price = entry.GetPrice(request.priceIdx);
  if (price.paymentType == RewardType::Cash) return Result::InvalidPaymentType;
  if (auto lacks = StoreRules::checkPrice(team, price, amount); lacks != Result::Ok) return lacks;
  return entry.category == StoreCategory::ChangeTeamName ? checkName(session, request.nameToChange) : Result::Ok;
}

// Translates the check for space into a result for the buyer. A full bag counts as success here,
// so give() has to keep the original value to choose between handing over and mailing.
static Result resultOf(ApplyRewardResult room) {
  using enum ApplyRewardResult;
  switch (room) {
    case Success:
    case InventoryFull:  // sent by mail
    case PetFull:
    case VehicleFull:
      return Result::Ok;
    case AlreadyHasContents:
      return Result::AlreadyHasContents;
    case MaxWarehouseSize:
      return Result::MaxWarehouseSize;
    case MaxInventorySize:
      return Result::MaxInventorySize;
    default:
      return Result::Unknown;
  }
}

// --- goods

static void addRolled(const TeamInfo& team, RewardInfo& goods, const Text& rewardId, int count) {
  auto& random = Reward::randomStatic();
  if (auto won = Reward::gotchaItemInStore(random, team, Data::row<RewardTable>(rewardId), std::max(1, count)))
    goods.Merge(won);
}

// Puts together everything that a purchase brings, without giving it to anyone yet. Recipes,
// system supports and events return early and contain nothing else but mileage. All other goods
// can combine points, a fixed item and rolled rewards.
static Ref<RewardInfo> goodsOf(ClientSession& session, const StoreData& entry, int amount) {
  auto& team = *session.team;
  auto goods = make<RewardInfo>();
  // Multiplied before the conversion to a whole number, so that fractions add up: 0.5 for each of
  // 4 pieces gives 2.
  if (entry.mileageBack > 0) goods->points->Add(RewardType::Mileage, toLong(entry.mileageBack * float(amount)));
  switch (entry.category) {
    case StoreCategory::CraftRecipe:
      goods->craftRecipes = {entry.itemType};
      return goods;
    case StoreCategory::SystemSupport:
      Reward::doAddSystemSupport(*goods, entry.rewardId1, entry.count1 * amount, SystemSupport::SrcType::ItemBuy);
      return goods;
    case StoreCategory::ContentOpen:
      // The record of the event only becomes part of the goods here. open() stores it with the
      // character after the price has been paid.
      if (auto event = soldEvent(session.host, entry.rewardId1))
        goods->contentOpen->eventSchemas.add(Events::begin(session, *event));
      return goods;
    default:
      break;
  }
  if (entry.pointType != RewardType::None) goods->points->Add(entry.pointType, int64_t(entry.pointCount) * amount);
  if (auto things = Reward::createRewardItem(entry.itemType, std::max(1, entry.count1) * amount)) goods->Merge(things);
  // Each piece gets rolls of its own, so ten pieces are ten independent chances and not one result
  // times ten.
  for (int i = 0; i < amount; ++i) {
    addRolled(team, *goods, entry.rewardId1, entry.count1);
    addRolled(team, *goods, entry.rewardId2, entry.count2);
  }
  return goods;
}

// Applies those parts of a reward that takeReward() doesn't.
static void open(ClientSession& session, const RewardInfo& goods) {
  auto& team = *session.team;
  // Stores a copy, because the goods also become part of the reply and shouldn't share a record
  // with the character.
  for (auto& record : goods.contentOpen->eventSchemas) Events::store(session, clone(record));
  for (auto recipe : goods.craftRecipes) team.AddCraftAvailable(int(recipe));
  // Supports other than ExpandInventory all enlarge the warehouse, so a new type of support would
  // need a case of its own here.
  for (auto& support : goods.systemSupports)
    (support->curType == SystemSupport::SupportType::ExpandInventory ? team.team->maxInventory
                                                                     : team.team->maxWarehouse) +=
        support->supportValueInt;
}

// Takes the price for the whole amount and notes it in the reply. Materials are multiplied there
// first, so the client is told exactly what is taken: 5 each for 3 pieces are sent and paid as 15.
static void pay(TeamInfo& team, const StorePriceInfo& price, int amount, BuyItem::Result& reply) {
  reply.priceMaterials = price.paymentType == RewardType::Material ? price.GetPaymentMaterials() : empty;
  for (auto& material : reply.priceMaterials) {
    material->reqNum *= amount;
    team.inventory->payMaterial(material->itemType, material->reqNum);
  }
  // Calculated in 64 bits, since the product can exceed an int: 30,000 pieces at 100,000 each cost
  // 3,000,000,000.
  if (price.paymentType != RewardType::Material)
    team.reducePoint(price.paymentType, int64_t(price.price) * amount, reply.points);
}

static void count(ClientSession& session, const StoreData& entry, int amount) {
  if (entry.restrictType == StoreRestrictType::Character)
    session.team->AddPurchase(entry.id, entry.restrictResetType, amount);
  if (entry.restrictType != StoreRestrictType::Account) return;
  // Must be read before the old record is removed. It is already 0 if the limit was reset since
  // then: after 2 purchases yesterday under a daily limit, buying 1 today stores 1 and not 3.
  int before = purchases(session, entry);
  auto& own = session.host.books.open<PurchaseBook>().of(session.id());
  own.removeIf([&](auto& purchase) { return purchase->storeId == entry.id; });
  auto& purchase = own.add(make<UserPurchaseSchema>(entry.id));
  purchase->count = before + amount;
  purchase->time = TimeUtil::GetCurrentUSec();
}

static bool isActiveAndEnabled(ClientSession& session, const StoreData& entry) {
  // Goods of other categories have no event, so this is false for them and they can be bought
  // again.
  auto event = entry.category == StoreCategory::ContentOpen ? soldEvent(session.host, entry.rewardId1) : nullptr;
  return event && Events::find(session, *event);
}

// Managers buy without a price index, free of charge.
static void give(ClientSession& session, const StoreData& entry, std::optional<int> priceIdx, BuyItem::Result& reply) {
  auto& team = *session.team;
  auto goods = goodsOf(session, entry, reply.amount);
  // Space is judged before the price is taken, so a refusal for this reason costs nothing. An
  // event that is already active takes precedence over whatever the space allows.
  auto room = team.checkApplyReward(goods, true);
  reply.result = isActiveAndEnabled(session, entry) ? Result::AlreadyHasContents : resultOf(room);
  if (reply.result != Result::Ok) return;
  constexpr int maxPieces = 100;  // unstackable goods, limited so that the reply fits into a frame
  // Counted on the finished goods, because rolls can decide how many pieces there are. For
  // example, 60 items and 41 pets make 101 and are refused, still before any payment.
  if (goods->items.size() + goods->pets.size() + goods->vehicles.size() > maxPieces) {
    reply.result = Result::Restricted;
    return;
  }
  if (priceIdx) pay(team, entry.GetPrice(*priceIdx), reply.amount, reply);
  // The goods stay together: if one part doesn't fit, all of them go by mail, and the reply names
  // the character that receives it.
  if (room == ApplyRewardResult::Success) {
    takeReward(team, goods);
    open(session, *goods);
  } else {
    sendByMail(session.host, team.Id(), goods, StoreMailSender{team.Id(), team.Name(), team.Id(), entry.id});
    reply.mailSentTarget = team.Id();
  }
  reply.reward = goods;
}

// Takes the price and delivers, but neither runs check() nor counts the purchase. Callers have to
// do both themselves.
void sell(ClientSession& session, const StoreData& entry, int priceIdx, BuyItem::Result& reply) {
  give(session, entry, priceIdx, reply);
}

static Ref<BuyItem::Result> cheatBuy(ClientSession& session, const CheatBuy& request) {
  auto entry = Data::row<StoreTable>(request.storeId);
  auto reply = make<BuyItem::Result>();
  reply->storeId = request.storeId;
  reply->amount = 1;
  reply->boughtTime = TimeUtil::GetCurrentUSec();
  // Holds for an unknown id. For a known one give() replaces it with the real result.
  reply->result = Result::InvalidStoreId;
  if (entry) give(session, *entry, {}, *reply);
  return reply;
}

// Purchases in the guild's stores increase its activity.
static void countForGuild(ClientSession& session, const StoreData& entry) {
  auto guild = session.host.guilds.of(session.team->Id());
  if (!guild || !entry.menu.contains(StoreMenuCategory::Guild)) return;
  auto& rules = *Data::table<GameParameters>()->guildParameters;
  // Tells the two guild stores apart by the sign of the level, as isOffered() does. The points are
  // given for each purchase, no matter how many pieces it has.
  int points = entry.guildLevel < 0 ? rules.activepoint_castlestore : rules.activepoint_guildstore;
  session.host.guilds.addActivity(*guild, points);
}

static Ref<BuyItem::Result> buyItem(ClientSession& session, const BuyItem& request) {
  auto& team = *session.team;
  auto entry = Data::row<StoreTable>(request.storeId);
  auto reply = make<BuyItem::Result>();
  reply->storeId = request.storeId;
  reply->amount = request.amount == 0 ? 1 : request.amount;  // name changes are requested without an amount
  reply->boughtTime = TimeUtil::GetCurrentUSec();
  reply->result = entry ? check(session, *entry, request, reply->amount) : Result::InvalidStoreId;
  if (reply->result == Result::Ok) sell(session, *entry, request.priceIdx, *reply);
  // Asked again after selling, because give() can still refuse, for example for lack of space.
  // Such a purchase must neither count towards a limit nor change a name.
  if (reply->result != Result::Ok) return reply;
  count(session, *entry, reply->amount);
  countForGuild(session, *entry);
  if (entry->category == StoreCategory::ChangeTeamName) {
    team.team->teamName = request.nameToChange;
    // The guild keeps its own copy of the master's name, which would otherwise still show the old
    // one.
    if (auto guild = session.host.guilds.of(team.Id()); guild && guild->info->info->masterId == team.Id())
      guild->info->info->masterName = team.Name();
    session.refreshHero();
  }
  // Locks the pie for all players after each sale, whoever bought it.
  if (entry->id == pie) bakeAnother(session.host);
  return reply;
}

// --- replacing a pet or a mount

template <class Table>
static Text drawRow() {
  std::vector<std::pair<Text, float>> rows;
  float sum = 0;
  // Stores running totals instead of single weights. Weights of 1, 3 and 6 become 1, 4 and 10; a
  // draw of 0.35 gives 3.5, which is below 4 and so picks the second row.
  for (auto [id, row] : Data::table<Table>()->GetAll()) rows.emplace_back(id, sum += row->rebuyProb);
  float draw = Reward::randomStatic().NextFloat() * sum;
  for (auto& [id, upTo] : rows)
    if (draw < upTo) return id;
  // Catches a draw that reaches the total through rounding and is therefore below none of the
  // sums.
  return rows.back().first;
}

struct Swap {
  uint64_t result = 0;  // id of the new pet or mount
  int count = 0;        // number of swaps that led to it
};

// The latest swap of each character. Only its result can be swapped again, at the next price.
static Swap& latestSwap(const TeamInfo& team) {
  // Lives in memory only and separately for each thread, so a character's swaps must be handled on
  // the same thread. The first access creates an entry with the result 0.
  static thread_local std::map<uint64_t, Swap> swaps;
  return swaps[team.Id()];
}

static Ref<RebuyItem::Result> rebuyItem(ClientSession& session, const RebuyItem& request) {
  auto& team = *session.team;
  auto& latest = latestSwap(team);
  bool isPet = request.type == RewardItemType::Pet;
  // Kept apart from source, because only a pet can be away searching, and that rules out a swap.
  auto pet = isPet ? team.findPet(request.rebuySourceId) : nullptr;
  auto source = isPet ? Ref<IRebuyable>(pet) : Ref<IRebuyable>(team.findVehicle(request.rebuySourceId));
  // An animal that never came from a swap starts a new series at count 1. If that swap yields id
  // 70, only 70 can be swapped again, now as number 2 at the second price. Any other animal from a
  // swap is refused.
  bool mayBeSwapped = source && (source->IsRebought() ? source->Id == latest.result : source->IsRebuyable());
  if (!mayBeSwapped || (pet && pet->isSearching())) throw Refusal("UnknownError");
  int count = source->IsRebought() ? latest.count + 1 : 1;
  auto step = Data::table<RebuyTable>()->Find(request.type, count);
  // The client shows the price for its own count, so the two must agree.
  if (request.rebuyCount != count || !step || !team.hasPoint(step->rebuyPriceType, step->rebuyPrice))
    throw Refusal("UnknownError");
  auto reply = make<RebuyItem::Result>();
  reply->type = request.type;
  reply->rebuySourceId = request.rebuySourceId;
  // The number of the next swap, which the client has to send if it wants to swap the new animal
  // again: 2 after the first one.
  reply->rebuyCount = count + 1;
  team.reducePoint(step->rebuyPriceType, step->rebuyPrice, reply->points);
  if (isPet)
    team.removePet(request.rebuySourceId);
  else
    team.removeVehicle(request.rebuySourceId);
  reply->reward =
      isPet ? Reward::createPet(drawRow<PetTable>(), true) : Reward::createVehicle(drawRow<VehicleTable>(), true);
  takeReward(team, reply->reward);
  session.refreshHero();
  // Written last, when the new animal belongs to the team. It replaces the former result, so the
  // next request is measured against this one.
  latest = {isPet ? reply->reward->pets[0]->Id : reply->reward->vehicles[0]->Id, count};
  return reply;
}

// Announces a rare item, pet or mount to all players.
static void announceRareItem(ClientSession& session, const GachaSystemMsgNotify& request) {
  checkFrequency(session);
  auto& rules = *Data::table<GameParameters>()->systemMsgConfigs;
  // Things made by combining have thresholds of their own, and session.combined knows which ids
  // these are.
  auto& least = session.combined.has(request.itemUid) ? *rules.combine : *rules.defaultConfig;
  // Pets and mounts share this message. They differ only in the two methods, of which the
  // session's list of combined things selects one.
  auto announceAnimal = [&](auto& animal, GetPetVehicle::GetMethod found, GetPetVehicle::GetMethod combined) {
    auto line = make<GetPetVehicle>();
    line->avt = session.avatar();
    line->grade = animal.data()->grade;
    line->typeSid = animal.type;
    line->getMethod = session.combined.has(animal.Id) ? combined : found;
    announce(line);
  };
  using enum GetPetVehicle::GetMethod;
  // Something that wasn't found or has no table data is never rare. A grade equal to the threshold
  // is enough.
  auto isRare = [](auto& owned, GradeType grade) { return owned && owned->data() && owned->data()->grade >= grade; };
  // The request holds just an id, so it is looked up among items, pets and mounts in turn, and
  // only in the character's own possession. If nothing fits or the grade is too low, nothing is
  // announced.
  if (auto item = session.team->findItem(request.itemUid); isRare(item, least.ItemGrade)) {
    auto line = make<GetItem>();
    line->avt = session.avatar();
    line->itemType = item->itemType();
    line->strengthen = item->strengthen.value;
    announce(line);
  } else if (auto pet = session.team->findPet(request.itemUid); isRare(pet, least.PetGrade)) {
    announceAnimal(*pet, NormalPet, CombinePet);
  } else if (auto vehicle = session.team->findVehicle(request.itemUid); isRare(vehicle, least.VehicleGrade)) {
    announceAnimal(*vehicle, NormalVehicle, CombineVehicle);
  }
}

// cheatBuy is wrapped for managers, because it delivers without checks and without a price.
Handlers storeHandlers() {
  return handlers<getStoreLockList, buyItem, forManagers<cheatBuy>, rebuyItem, announceRareItem>();
}

}  // namespace host
