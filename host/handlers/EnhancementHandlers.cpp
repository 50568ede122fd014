/*
 * Carries out the requests that strengthen items, add or delete options, combine materials, pass
 * strength on, reidentify, add slots and extract. A handler first checks the whole request against
 * the tables and the team's belongings and throws a Refusal if something does not fit; then it
 * takes the price, and after that it changes items or lets chance decide. No payment is undone
 * here, so a new check belongs before the first payment. What was paid is also gone when chance
 * decides against the player. Changes that can affect equipped items end in refreshWearer, and
 * enhancementHandlers hands the whole set to the host.
 */
#include <algorithm>

#include "host/Announcements.h"
#include "host/Characters.h"
#include "host/fields/Field.h"
#include "host/Goals.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "KelvoBattleLib/messages/items/CraftMessages.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"
#include "KelvoBattleLib/model/EnhancementRules.h"
#include "KelvoBattleLib/model/ExtractRules.h"
#include "KelvoBattleLib/model/items/Belongings.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/CombineTables.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"
#include "KelvoBattleLib/tables/items/ItemInheritTable.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemOptionListTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/items/ItemTierTables.h"
#include "KelvoBattleLib/tables/items/ItemUpgradeTable.h"
#include "KelvoBattleLib/tables/items/StrengthenTables.h"
#include "TovakCoreLib/random/MersenneTwister.h"

// Improving and extracting items.
namespace host {

using EResult = StrengthenItem::EResult;

// Updates the hero if the changed item is equipped.
static void refreshWearer(ClientSession& session, const ItemSchema& item) {
  // Call this after the change, so that the hero is refreshed with the new state of the item.
  if (item.equiped()) session.refreshHero();
}

// --- strengthening

namespace {

// What one attempt uses: one stone and, if the player wants it, one guard. ItemType::None as guard
// means that the attempt goes without.
struct Stones {
  ItemType stone{}, guard{};
};

// Makes sure that the guard really is one and that the bag holds count pieces of each kind, one
// per item. It does not test whether the stone suits the item; costOf does, so a handler needs
// both before it pays.
void checkStones(const TeamInfo& team, const Stones& stones, int count) {
  auto guard = Data::GetItemData(stones.guard);
  bool isGuard = stones.guard == ItemType::None || (guard && guard->kindType == ItemKindType::GaurdDurable);
  if (!isGuard) throw Refusal("UnknownError");
  for (auto type : {stones.stone, stones.guard})
    if (type != ItemType::None && !team.inventory->hasMaterial(type, count)) throw Refusal("InsufficientMaterial");
}

// Returns the gold for the next step of one item, or refuses if that step or the stone does not
// fit. An item at 6 is priced for step 7, and one already at MaxStrengthen would need a step above
// the limit and is refused.
int costOf(const ItemSchema& item, ItemType stone) {
  auto data = Data::GetItemData(stone);
  int target = item.strengthen.value + 1;
  int cost = Data::table<ItemStrengthenTable>()->GetStrengthenCost(target, *item.data());
  // The stone's row must be tested for null before isStrengthenedBy, which gets it by reference.
  if (cost < 0 || target > ItemStrengthenTable::MaxStrengthen || !data ||
      !EnhancementRules::isStrengthenedBy(item, *data))
    throw Refusal("UnknownError");
  return cost;
}

// An item that breaks is lost.
EResult strengthen(ClientSession& session, const Ref<ItemSchema>& item, const Stones& stones) {
  // Makes one attempt without checking or taking anything: the caller must have called costOf and
  // checkStones and paid beforehand.
  auto& table = *Data::table<ItemStrengthenTable>();
  auto& row = *item->data();
  auto guard = Data::GetItemData(stones.guard);
  auto& random = MersenneTwister::instance();
  int target = item->strengthen.value + 1;
  // This result stays if both draws below miss, and then the item keeps its value.
  auto result = EResult::Failed;
  float luck = session.host.luck(HotTimeType::ItemStrengthen);
  // Damage gets a draw of its own, and only after success has missed. With 0.3 for success and 0.2
  // for damage, 30% of the attempts succeed, 0.7 * 0.2 = 14% destroy the item and 56% change
  // nothing. The guard enters both formulas, in the first through the value in its row, or 0
  // without a guard.
  if (random.Next(0.f, 1.f) <
      table.CalcStrengthenSuccessProb(target, stones.stone, row, guard ? guard->exp->val : 0, luck))
    result = EResult::Success;
  else if (random.Next(0.f, 1.f) < table.calcDamagedProb(target, row, stones.guard))
    result = EResult::Destroyed;
  // Counted before the result is looked at, so failed attempts count too.
  Goals::count(*session.team, AchievementTaskType::ItemStrengthenTry);
  if (result == EResult::Success) {
    item->strengthen = uint8_t(target);
    Goals::count(*session.team, AchievementTaskType::ItemStrengthenCount);
    // Reports the level reached, while the line above counts successes.
    Goals::setProgress(*session.team, AchievementTaskType::ItemMaxStrengthen, target);
    // Only results from the configured level upwards are announced.
    if (target >= Data::table<GameParameters>()->systemMsgConfigs->ItemStrengthen) {
      auto event = make<ItemStrengthen>();
      event->avt = session.avatar();
      event->itemType = item->itemType();
      event->strengthen = target;
      announce(event);
    }
  }
  // The item leaves the bag before the hero is refreshed, or the hero would be refreshed with an
  // item that is lost. The reference keeps the item readable for the refresh and for the reply.
  if (result == EResult::Destroyed) session.team->inventory->removeItem(item->Id);
  if (result != EResult::Failed) refreshWearer(session, *item);
  return result;
}

// The counterpart of checkStones. It tests nothing itself, so it must get the same stones and the
// same count as that check.
void payStones(TeamInfo& team, const Stones& stones, int count) {
  for (auto type : {stones.stone, stones.guard})
    if (type != ItemType::None) team.inventory->payMaterial(type, count);
}

}  // namespace

// Strengthens one item by one step. The reply carries the item in all three cases, even if it was
// destroyed, so the result has to be read along with it.
static Ref<StrengthenItem::Result> strengthenItem(ClientSession& session, const StrengthenItem& request) {
  auto& team = *session.team;
  auto item = session.item(request.itemId);
  Stones stones{request.stone, request.durabledownGuardType};
  int cost = costOf(*item, stones.stone);
  checkStones(team, stones, 1);
  if (!team.hasPoint(RewardType::Gold, cost)) throw Refusal("InsufficientGold");
  auto reply = make<StrengthenItem::Result>();
  // The last check is done. From here on gold and stones are spent, whatever the attempt brings.
  team.reducePoint(RewardType::Gold, cost, reply->points);
  payStones(team, stones, 1);
  reply->result = strengthen(session, item, stones);
  reply->item = item;
  return reply;
}

// Strengthens several items by one step each, all to the same target. With a target of 5 each item
// must be at 4 now, and three items use three stones, three guards if chosen, and the sum of their
// costs. Each has its own draws, so the results can differ.
static Ref<StrengthenItemMulti::Result> strengthenItems(ClientSession& session, const StrengthenItemMulti& request) {
  auto& team = *session.team;
  Stones stones{request.stone, request.durabledownGuardType};
  List<Ref<ItemSchema>> items = empty;
  // Summed in 64 bits, because the costs of many items together may exceed an int.
  int64_t cost = 0;
  for (auto id : request.itemIds) {
    auto item = session.item(id);
    // An item listed twice would get a second attempt, even if the first one had destroyed it.
    if (items.contains(item) || item->strengthen.value + 1 != request.targetStrengthen) throw Refusal("UnknownError");
    cost += costOf(*item, stones.stone);
    items.add(item);
  }
  if (items.isEmpty()) throw Refusal("UnknownError");
  checkStones(team, stones, items.size());
  if (!team.hasPoint(RewardType::Gold, cost)) throw Refusal("InsufficientGold");
  auto reply = make<StrengthenItemMulti::Result>();
  team.reducePoint(RewardType::Gold, cost, reply->points);
  // Also tells the client how many stones were used, which is one per item and does not depend on
  // the results.
  payStones(team, stones, reply->stoneCount = items.size());
  reply->results = empty;
  for (auto& item : items) {
    auto elem = make<StrengthenItemMulti::ResultElem>();
    elem->itemId = item->Id;
    elem->result = strengthen(session, item, stones);
    elem->item = item;
    reply->results.add(elem);
  }
  return reply;
}

// --- options

static Ref<AddOptionToItem::Result> addOptionToItem(ClientSession& session, const AddOptionToItem& request) {
  auto& team = *session.team;
  auto item = session.item(request.itemId);
  auto rules = Data::table<ItemUpgradeTable>();
  // The price depends on the slot grade that the item has now, so it is read before the option is
  // added.
  int cost = rules->getOptionPrice(OptionSlotNum(item->optionSlotGrade.value));
  // The option is drawn before anything is paid. A stone that yields none can therefore be refused
  // without cost.
  auto option = Data::table<ItemOptionListTable>()->getItemOptionDataByRandom(request.stone);
  // CanAddOptionToItem returns a code, and 0 means that nothing stands in the way.
  if (!option || rules->CanAddOptionToItem(*item, request.stone) != 0) throw Refusal("UnknownError");
  if (!team.inventory->hasMaterial(request.stone, 1)) throw Refusal("InsufficientMaterial");
  if (!team.hasPoint(RewardType::Gold, cost)) throw Refusal("InsufficientGold");
  auto reply = make<AddOptionToItem::Result>();
  team.reducePoint(RewardType::Gold, cost, reply->points);
  team.inventory->payMaterial(request.stone, 1);
  reply->newOptionSlot = item->addOption(option->id);
  reply->item = item;
  refreshWearer(session, *item);
  return reply;
}

static Ref<DeleteOptionFromItem::Result> deleteOptionFromItem(ClientSession& session,
                                                              const DeleteOptionFromItem& request) {
  auto item = session.item(request.itemId);
  // The client names both the slot and the option it expects there. If the two do not match,
  // nothing is deleted, so an outdated view of the item cannot remove a different option. Zero is
  // refused outright and cannot match a slot that reports 0.
  if (request.optionId == 0 || item->GetOption(request.slotNum) != request.optionId) throw Refusal("UnknownError");
  item->removeOption(request.slotNum, request.optionId);
  refreshWearer(session, *item);
  auto reply = make<DeleteOptionFromItem::Result>();
  reply->item = item;
  return reply;
}

// --- improvements by chance

static void pay(TeamInfo& team, RewardType type, int64_t price, TeamInfo::PointLog& log) {
  // A price of zero is free, and a negative one must not reach reducePoint, where it could turn
  // into a gain.
  if (price <= 0) return;
  // The reason is built from the type of points, as in "InsufficientGold". Since this can still
  // refuse, call pay before any materials are taken or items changed.
  if (!team.hasPoint(type, price)) throw Refusal(format("Insufficient{0}", type));
  team.reducePoint(type, price, log);
}

// Returns all the items, or refuses the request before anything is paid.
static List<Ref<ItemSchema>> itemsOf(ClientSession& session, const List<uint64_t>& ids, int maxCount) {
  List<Ref<ItemSchema>> items = empty;
  for (auto id : ids) {
    auto item = session.item(id);
    // The size is tested before adding, so with a limit of 15 the sixteenth item is refused. An
    // empty list passes and comes back empty; a caller that minds must test for it.
    if (items.contains(item) || items.size() >= maxCount) throw Refusal("UnknownError");
    items.add(item);
  }
  return items;
}

static void checkStone(const TeamInfo& team, ItemType stone, ItemKindType kind, int count) {
  // Refuses a stone of the wrong kind before looking at the bag, so the client learns of missing
  // material only if the stone would be right.
  auto row = Data::GetItemData(stone);
  if (!row || row->kindType != kind) throw Refusal("UnknownError");
  if (!team.inventory->hasMaterial(stone, count)) throw Refusal("InsufficientMaterial");
}

// Returns what all successful attempts give together, or null.
static Ref<RewardInfo> combine(const ClientSession& session, const ItemCombineData& recipe, int tries, bool isBoosted) {
  auto& random = Reward::randomStatic();
  // One chance holds for all tries of the request, while each try has its own draw.
  float chance = recipe.CalcSuccessProb(isBoosted, session.host.luck(HotTimeType::ItemCombine));
  // Stays null until the first success, whose reward then takes in the later ones.
  Ref<RewardInfo> all;
  for (int i = 0; i < tries; ++i) {
    if (random.Next(0.f, 1.f) >= chance) continue;
    auto won = Reward::createRewardInfo(random, *session.team, -1, {}, Data::row<RewardTable>(recipe.rewardId));
    if (all)
      all->Merge(won);
    else
      all = won;
  }
  return all;
}

// Each attempt uses two materials. An odd one stays in the bag.
static Ref<CombineItem::Result> combineItem(ClientSession& session, const CombineItem& request) {
  // With these limits a request may name up to 100 materials. Seven of them make 7 / 2 = 3 tries,
  // which use six.
  constexpr int perTry = 2, maxTries = 50;
  auto& team = *session.team;
  auto& bag = *team.inventory;
  auto recipe = Data::row<ItemCombineTable>(request.combineId);
  if (!recipe) throw Refusal("UnknownError");
  Stacks::All chosen = empty;
  for (auto& part : request.materials) {
    auto row = part->data();
    // Each stack must have the kind and level that the recipe asks for. A number below 1 is
    // refused, as it would lower the total and with it the price.
    if (!row || part->num < 1 || row->kindType != recipe->itemKind || row->level != recipe->itemLevel)
      throw Refusal("UnknownError");
    Stacks::add(chosen, team.Id(), part->type(), part->num);
  }
  int64_t count = Stacks::countAll(chosen);
  // The minimum keeps the number small enough for an int. It does not allow larger requests: 101
  // materials would give 50 tries here but are refused by the next check.
  int tries = int(std::min<int64_t>(count / perTry, maxTries));
  if (tries < 1 || count > perTry * maxTries) throw Refusal("UnknownError");
  // The whole chosen amount must be in the bag, including an odd piece that is not used. The boost
  // costs one piece per try.
  bool lacks = chosen.any([&](auto& part) { return !bag.hasMaterial(part->type(), part->num); });
  auto boost = Data::table<GameParameters>()->CombineBoostItem;
  if (lacks || (request.useBoost && !bag.hasMaterial(boost, tries))) throw Refusal("InsufficientMaterial");

  // Checked before the chance decides, or a full bag would only refuse the successful attempts.
  bool hasRoom =
      team.hasEmptyInventory(tries) || team.tempInventory->Count() < Data::table<GameParameters>()->MaxTempInventory;
  // Each try may succeed, so the bag needs a place for every one of them. Failing that, a
  // temporary inventory below its limit is enough.
  if (!hasRoom) throw Refusal("insufficient_inventory");

  auto reply = make<CombineItem::Result>();
  // Widened before multiplying, so that the product cannot overflow an int. This payment comes
  // first because it can still refuse the request.
  pay(team, recipe->priceType, int64_t(recipe->price) * tries, reply->points);
  if (request.useBoost) bag.payMaterial(boost, tries);
  reply->removed = empty;
  // Hands out the used amount stack by stack. For stacks of 3 and 4 it starts at 6: the first pays
  // 3, the second min(4, 3) = 3, and one piece of the second stays in the bag.
  int left = tries * perTry;
  for (auto& part : chosen) {
    part->num = std::min(part->num, left);
    left -= part->num;
    // A stack that was trimmed to nothing is neither paid nor reported as removed.
    if (part->num == 0) continue;
    bag.payMaterial(part->type(), part->num);
    reply->removed.add(part);
  }
  reply->reward = combine(session, *recipe, tries, request.useBoost);
  // Null means that all tries failed, so there is nothing to take.
  if (reply->reward) takeReward(team, reply->reward);
  // Counts the tries and not the successes.
  Goals::count(team, AchievementTaskType::CombineAny, tries);
  return reply;
}

static Ref<InheritItem::Result> inheritItem(ClientSession& session, const InheritItem& request) {
  // Passes the strength of one item on to another and uses up the first one, together with a
  // ticket and a price.
  auto& team = *session.team;
  auto source = session.item(request.srcItemUid), target = session.item(request.targetItemUid);
  auto &from = *source->data(), &to = *target->data();
  auto& table = *Data::table<ItemInheritTable>();
  // The ticket is not optional here: a request without useBoost, or with an item that is no
  // inherit ticket, is refused.
  bool fits = EnhancementRules::canTransferStrength(*source, *target) && request.useBoost &&
              Data::table<ItemUpgradeTable>()->IsInheritTicket(request.boostItemType);
  if (!fits) throw Refusal("UnknownError");
  if (!team.inventory->hasMaterial(request.boostItemType, 1)) throw Refusal("InsufficientMaterial");
  auto reply = make<InheritItem::Result>();
  // The price follows the grade of the item that receives the strength, not that of the one given
  // up.
  auto [type, price] = table.GetCost(to.grade);
  pay(team, type, price, reply->points);
  team.inventory->payMaterial(request.boostItemType, 1);
  // The new value is worked out from the grades and the present strength of both items, and
  // replaces the target's old one.
  target->strengthen = table.Inherit(from.grade, to.grade, source->strengthen, target->strengthen,
                                     MersenneTwister::instance(), true, request.boostItemType);
  team.inventory->removeItem(source->Id);
  // Either item may be worn: the source is gone now, and the target has changed.
  for (auto& item : {source, target}) refreshWearer(session, *item);
  reply->srcItemRemoved = source->Id;
  reply->targetItem = target;
  return reply;
}

static Ref<ReidentifyItem::Result> reidentifyItem(ClientSession& session, const ReidentifyItem& request) {
  // Draws a new tier for up to 50 items, at one stone each. All items are checked before the first
  // stone is taken, so one unfit item refuses the whole request.
  constexpr int maxCount = 50;
  auto& team = *session.team;
  auto items = itemsOf(session, request.itemUids, maxCount);
  if (items.isEmpty() || items.any([](auto& item) { return !EnhancementRules::canReidentify(*item); }))
    throw Refusal("UnknownError");
  checkStone(team, request.stoneType, ItemKindType::ReidentifyStone, items.size());
  team.inventory->payMaterial(request.stoneType, items.size());
  auto reply = make<ReidentifyItem::Result>();
  reply->removed = {make<MaterialSchema>(team.Id(), request.stoneType, items.size())};
  for (auto& item : items) {
    // The drawn tier replaces the old one without comparing the two.
    item->tier = Data::table<ItemTierTable>()->Identify(IdentifyType::Reidentify, 1, MersenneTwister::instance());
    refreshWearer(session, *item);
  }
  reply->results = items;
  return reply;
}

// The reply only contains items that have gained a slot.
static Ref<ItemSlotAdds::Result> addItemSlots(ClientSession& session, const ItemSlotAdds& request) {
  // Tries to add one slot to each item, at one stone per item plus gold. If the next grades of two
  // items cost 100 and 200, the request takes 300 gold and two stones, even if only one item gains
  // a slot.
  constexpr int maxCount = 15;
  auto& team = *session.team;
  auto& table = *Data::table<SlotAddProbTable>();
  ItemType stone = request.sloatAddMaterialType;
  auto items = itemsOf(session, request.itemIds, maxCount);
  int64_t cost = 0;
  for (auto& item : items) {
    // The price stands in the row of the grade to be reached. If there is no such row, the item
    // cannot grow further.
    auto next = table.Get(item->optionSlotGrade.value + 1);
    if (!next || !EnhancementRules::canAddSlot(*item)) throw Refusal("UnknownError");
    cost += next->costGold;
  }
  checkStone(team, stone, ItemKindType::SlotExpand, items.size());
  auto reply = make<ItemSlotAdds::Result>();
  pay(team, RewardType::Gold, cost, reply->points);
  team.inventory->payMaterial(stone, items.size());
  // Read after the payment, so this is the number of stones left in the bag and not the number
  // used.
  reply->slotaddMaterialCount = int(team.inventory->countMaterial(stone));
  reply->results = empty;
  for (auto& item : items) {
    float chance = table.CalcSlotAddSuccessProb(item->optionSlotGrade, stone, item->data()->grade);
    // A miss leaves the item as it is and out of the reply.
    if (MersenneTwister::instance().Next(0.f, 1.f) >= chance) continue;
    item->optionSlotGrade = uint8_t(item->optionSlotGrade + 1);
    reply->results.add(make<ItemSlotAdds::ResultElem>())->item = item;
  }
  return reply;
}

// --- extraction

template <class T>
static Ref<T> extractable(const TeamInfo& team, const Ref<T>& thing) {
  // Null is tested first, because canExtract needs the object itself. The caller gets the same
  // type back and can go on reading it without a cast.
  if (!thing || !ExtractRules::canExtract(team, *thing)) throw Refusal("UnknownError");
  return thing;
}
static Ref<ISchema> findExtractable(const TeamInfo& team, ExtractType type, uint64_t id) {
  // Finds a pet, a vehicle or an item by its id, depending on the requested type, and refuses what
  // the team does not have or may not extract.
  if (type == ExtractType::Pet) return extractable(team, team.findPet(id));
  if (type == ExtractType::Vehicle) return extractable(team, team.findVehicle(id));
  auto item = extractable(team, team.inventory->findItem(id));
  // Costumes and other items share one bag, so the type must agree both ways: a costume is refused
  // under Item, and an ordinary item under Costume.
  if (item->data()->isCostume() != (type == ExtractType::Costume)) throw Refusal("UnknownError");
  return item;
}

static void removeExtracted(TeamInfo& team, ExtractType type, uint64_t id) {
  // Must branch on the type just as findExtractable does, or an id would be looked up in the wrong
  // collection.
  if (type == ExtractType::Pet)
    team.removePet(id);
  else if (type == ExtractType::Vehicle)
    team.removeVehicle(id);
  else
    team.inventory->removeItem(id);
}

static Ref<ExtractItem::Result> extractItem(ClientSession& session, const ExtractItem& request) {
  constexpr int maxCount = 50;
  auto& team = *session.team;
  auto& bag = *team.inventory;
  // The limit applies to ids and stacks together, and a stack counts as one however many pieces it
  // holds.
  int count = request.ids.size() + request.materials.size();
  if (count < 1 || count > maxCount || (request.type != ExtractType::Item && request.materials.size() > 0))
    throw Refusal("UnknownError");
  List<Ref<ISchema>> things = empty;
  for (auto id : request.ids) {
    auto thing = findExtractable(team, request.type, id);
    // The same thing named twice would be yielded for twice but could be removed only once.
    if (things.contains(thing)) throw Refusal("UnknownError");
    things.add(thing);
  }
  Stacks::All stacks = empty;
  for (auto [type, num] : request.materials) {
    auto& stack = *stacks.add(make<MaterialSchema>(team.Id(), type, num));
    if (num < 1 || !bag.hasMaterial(stack.type(), num) || !ExtractRules::canExtract(stack))
      throw Refusal("UnknownError");
  }
  // A row can be unavailable even though canExtract agrees, so both are asked. The parameter is
  // generic because things and stacks hold different types.
  auto isOff = [](auto& thing) { return !ExtractRules::rowOf(*thing)->IsAvailable(); };
  if (things.any(isOff) || stacks.any(isOff)) throw Refusal("UnknownError");

  // The yield is worked out for everything together, before anything is removed.
  auto yield = ExtractRules::getYield(things, stacks);
  auto won =
      yield.materials.convertAll([&](auto& part) { return make<MaterialSchema>(team.Id(), part->type, part->count); });
  // Places are counted while the extracted things are still there, so the room they are about to
  // free does not help. Bag and craft inventory are tested separately.
  auto room = bag.calcNeedEmptyInventory(empty, won, false);
  if (!team.hasEmptyInventory(room.bag) || !team.hasEmptyCraftInventory(room.craft))
    throw Refusal("insufficient_inventory");
  auto reply = make<ExtractItem::Result>();
  // The gold of the yield is a price that the team pays, not a gain. As pay may refuse, it comes
  // before the first change to the bag.
  pay(team, RewardType::Gold, yield.gold, reply->points);
  reply->addedMaterials = empty;
  for (auto& material : won) {
    bag.addMaterial(material->type(), material->num);
    reply->AddMaterial(material->subId, material->num);
  }
  for (auto id : request.ids) removeExtracted(team, request.type, id);
  for (auto& stack : stacks) bag.payMaterial(stack->type(), stack->num);
  reply->removed = request.ids;
  reply->removedMaterials = request.materials;
  // Counts once per request, no matter how many things were extracted.
  Goals::count(team, AchievementTaskType::ExtractAny);
  return reply;
}

Handlers enhancementHandlers() {
  // A new handler has to be added to this list, or it will not be in the set that the host
  // receives.
  return handlers<strengthenItem, strengthenItems, addOptionToItem, deleteOptionFromItem, combineItem, inheritItem,
                  reidentifyItem, addItemSlots, extractItem>();
}

}  // namespace host
