#include <algorithm>

#include "host/Characters.h"
#include "host/Field.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "host/Sales.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/model/StoreRules.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/content/StoreGroupTables.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/time/TimeUtil.h"

// Buying.
namespace host {

RECORDS(AccountPurchases, PurchaseBook)

using Result = BuyItem::ResultType;

List<Ref<UserPurchaseSchema>>& PurchaseBook::of(uint64_t userNid) {
  if (auto* known = accounts.find([=](auto& account) { return account->userNid == userNid; }))
    return (*known)->purchases;
  auto& account = accounts.add(make<AccountPurchases>());
  account->userNid = userNid;
  return account->purchases;
}

// --- what isn't sold now

enum Lock { Open, Locked, Disabled };
static constexpr std::string_view pie = "pie";  // there is one at a time for all players

static Lock lockOf(Host& host, const Text& storeId) {
  if (storeId == "oldmap") return Locked;
  if (storeId == "glassegg") return Disabled;
  return storeId == pie && TimeUtil::GetCurrentUSec() < host.books.open<PurchaseBook>().nextPie ? Disabled : Open;
}

static Ref<StoreLockInfoScheme> lockInfo(Host& host, const Text& storeId) {
  auto info = make<StoreLockInfoScheme>();
  info->storeId = storeId;
  info->lockType = lockOf(host, storeId);
  return info;
}

static Ref<GetStoreLockList::Result> getStoreLockList(Visitor& visitor, const GetStoreLockList&) {
  auto reply = make<GetStoreLockList::Result>();
  auto page = make<GetStoreLockList::Result_StoreLock>();
  page->infolist = empty;
  for (auto [id, entry] : Data::table<StoreTable>()->GetAll())
    if (lockOf(visitor.host, id) != Open) page->infolist.add(lockInfo(visitor.host, id));
  reply->totalCount = page->infolist.size();
  visitor.Send(page);
  auto end = make<GetStoreLockList::Result_StoreLock>();
  end->infolist = empty;
  end->listState = 2;
  visitor.Send(end);
  return reply;
}

static void tellOfPie(Host& host) {
  auto news = make<StoreLockInfo>();
  news->storeLockInfo = lockInfo(host, pie);
  for (auto* visitor : host.visitors)
    if (visitor->team) visitor->Send(news);
}
static void bakeAnother(Host& host) {
  constexpr int bakingTime = 30;  // seconds
  host.books.open<PurchaseBook>().nextPie = TimeUtil::GetCurrentUSec() + bakingTime;
  tellOfPie(host);
  host.loop.after(bakingTime + 1, [&host] { tellOfPie(host); });
}

// --- may he buy it?

static int purchases(Visitor& visitor, const StoreData& entry) {
  if (entry.restrictType == StoreRestrictType::Character)
    return visitor.team->GetPurchaseCount(entry.id, entry.restrictResetType);
  auto& own = visitor.host.books.open<PurchaseBook>().of(visitor.id());
  auto* known = own.find([&](auto& purchase) { return purchase->storeId == entry.id; });
  return known && !hasReset(entry.restrictResetType, (*known)->time) ? (*known)->count : 0;
}

// Of a chain only the first one that is left.
static bool isNext(Visitor& visitor, const StoreData& entry) {
  auto unit = Data::table<StoreTable_Group>()->findGroupUnit(entry.id);
  auto before = unit ? Data::row<StoreTable>(unit->parentStoreId) : nullptr;
  return !before || lockOf(visitor.host, before->id) != Open ||
         StoreRules::countLeft(*before, purchases(visitor, *before)) == 0;
}

static Result checkName(Host& host, const Text& name) {
  if (!isGoodName(name)) return Result::InvalidName;
  return host.accounts.character(name) || host.people.find(name) ? Result::NameDuplicated : Result::Ok;
}

static Result check(Visitor& visitor, const StoreData& entry, const BuyItem& request, int amount) {
  auto& team = *visitor.team;
  auto now = TimeUtil::ConvertToDateTime(TimeUtil::NowTicks()).clock();
  if (!entry.IsActivated(now) || lockOf(visitor.host, entry.id) != Open ||
      !StoreRules::isFor(entry, team.raceType, team.level()))
    return Result::Inactivated;
  constexpr int mostAtOnce = 9999;
  if (amount < 1 || amount > mostAtOnce || !isNext(visitor, entry) ||
      StoreRules::countLeft(entry, purchases(visitor, entry)) < amount)
    return Result::Restricted;
  auto& price = entry.GetPrice(request.priceIdx);
  if (price.paymentType == RewardType::Cash) return Result::InvalidPaymentType;
  if (auto lacks = StoreRules::checkPrice(team, price, amount); lacks != Result::Ok) return lacks;
  return entry.category == StoreCategory::ChangeTeamName ? checkName(visitor.host, request.nameToChange) : Result::Ok;
}

static Result resultOf(ApplyRewardResult room) {
  using enum ApplyRewardResult;
  switch (room) {
    case Success:
    case InventoryFull:  // these go by mail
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

// --- what he gets

static void addRolled(const TeamInfo& team, RewardInfo& goods, const Text& rewardId, int count) {
  auto& random = Reward::randomStatic();
  if (auto won = Reward::gotchaItemInStore(random, team, Data::row<RewardTable>(rewardId), std::max(1, count)))
    goods.Merge(won);
}

static Ref<RewardInfo> goodsOf(Visitor& visitor, const StoreData& entry, int amount) {
  auto& team = *visitor.team;
  auto goods = make<RewardInfo>();
  if (entry.mileageBack > 0) goods->points->Add(RewardType::Mileage, toLong(entry.mileageBack * float(amount)));
  switch (entry.category) {
    case StoreCategory::CraftRecipe:
      goods->craftRecipes = {entry.itemType};
      return goods;
    case StoreCategory::SystemSupport:
      Reward::doAddSystemSupport(*goods, entry.rewardId1, entry.count1 * amount, SystemSupport::SrcType::ItemBuy);
      return goods;
    case StoreCategory::ContentOpen:
      if (auto event = soldEvent(visitor.host, entry.rewardId1))
        goods->contentOpen->eventSchemas.add(make<EventDataSchema>(team.Id(), *event));
      return goods;
    default:
      break;
  }
  if (entry.pointType != RewardType::None) goods->points->Add(entry.pointType, int64_t(entry.pointCount) * amount);
  if (auto things = Reward::createRewardItem(entry.itemType, std::max(1, entry.count1) * amount)) goods->Merge(things);
  for (int i = 0; i < amount; ++i) {
    addRolled(team, *goods, entry.rewardId1, entry.count1);
    addRolled(team, *goods, entry.rewardId2, entry.count2);
  }
  return goods;
}

// What a reward leaves to its giver.
static void open(TeamInfo& team, const RewardInfo& goods) {
  for (auto& record : goods.contentOpen->eventSchemas) team.updateEventDataSchema(clone(record));
  for (auto recipe : goods.craftRecipes) team.AddCraftAvailable(int(recipe));
  for (auto& support : goods.systemSupports)
    (support->curType == SystemSupport::SupportType::ExpandInventory ? team.team->maxInventory
                                                                     : team.team->maxWarehouse) +=
        support->supportValueInt;
}

static void pay(TeamInfo& team, const StorePriceInfo& price, int amount, BuyItem::Result& reply) {
  reply.priceMaterials = price.paymentType == RewardType::Material ? price.GetPaymentMaterials() : empty;
  for (auto& material : reply.priceMaterials) {
    material->reqNum *= amount;
    team.inventory->payMaterial(material->itemType, material->reqNum);
  }
  if (price.paymentType != RewardType::Material)
    team.reducePoint(price.paymentType, int64_t(price.price) * amount, reply.points);
}

static void count(Visitor& visitor, const StoreData& entry, int amount) {
  if (entry.restrictType == StoreRestrictType::Character)
    visitor.team->AddPurchase(entry.id, entry.restrictResetType, amount);
  if (entry.restrictType != StoreRestrictType::Account) return;
  int before = purchases(visitor, entry);
  auto& own = visitor.host.books.open<PurchaseBook>().of(visitor.id());
  own.removeIf([&](auto& purchase) { return purchase->storeId == entry.id; });
  auto& purchase = own.add(make<UserPurchaseSchema>(entry.id));
  purchase->count = before + amount;
  purchase->time = TimeUtil::GetCurrentUSec();
}

static Ref<BuyItem::Result> buyItem(Visitor& visitor, const BuyItem& request) {
  auto& team = *visitor.team;
  auto entry = Data::row<StoreTable>(request.storeId);
  auto reply = make<BuyItem::Result>();
  reply->storeId = request.storeId;
  reply->amount = request.amount == 0 ? 1 : request.amount;  // new names come without
  reply->boughtTime = TimeUtil::GetCurrentUSec();
  reply->result = entry ? check(visitor, *entry, request, reply->amount) : Result::InvalidStoreId;
  if (reply->result != Result::Ok) return reply;
  auto goods = goodsOf(visitor, *entry, reply->amount);
  auto room = team.checkApplyReward(goods, true);
  reply->result = resultOf(room);
  if (reply->result != Result::Ok) return reply;

  pay(team, entry->GetPrice(request.priceIdx), reply->amount, *reply);
  count(visitor, *entry, reply->amount);
  if (room == ApplyRewardResult::Success) {
    takeReward(team, goods);
    open(team, *goods);
  } else {
    sendByMail(visitor.host, team.Id(), "From the store", goods);
    reply->mailSentTarget = team.Id();
  }
  reply->reward = goods;
  if (entry->category == StoreCategory::ChangeTeamName) {
    team.team->teamName = request.nameToChange;
    if (visitor.field) visitor.field->renewHero(team.Id());
  }
  if (entry->id == pie) bakeAnother(visitor.host);
  return reply;
}

Handlers storeHandlers() { return handlers<getStoreLockList, buyItem>(); }

}  // namespace host
