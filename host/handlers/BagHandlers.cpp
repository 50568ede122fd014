/*
 * Uses, opens, moves, equips, identifies and sells what a character carries. The handlers share
 * one order of work: look up the table rows, check the whole request, and only then change the
 * bag, since a Refusal thrown halfway would leave the change in place without its result. Changes
 * to equipment end with refreshHero(), so that the hero on the field follows the bag. Handlers
 * that accept lists also guard against the same thing being named twice.
 */
#include <map>

#include "host/Characters.h"
#include "host/fields/Field.h"
#include "host/Goals.h"
#include "host/Handlers.h"
#include "KelvoBattleLib/battle/FieldObjects.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/items/Belongings.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/items/ItemKindTables.h"
#include "KelvoBattleLib/tables/items/ItemSkillTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/items/ItemTierTables.h"
#include "KelvoBattleLib/tables/items/ItemUpgradeTable.h"
#include "KelvoBattleLib/tables/items/StrengthenTables.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/math/MathHelper.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

// Items in the bag of a character.
namespace host {

// At the maximum level experience has no use, so useItem() refuses the potion instead of consuming
// it.
static bool canLearn(const TeamInfo& team) {
  return team.level() < Data::table<LevelTable>()->GetMaxLevel(Data::table<GameParameters>()->monsterExpTableId);
}

// Gives experience by the same message as for a killed monster.
static void giveExp(ClientSession& session, int64_t exp) {
  auto news = make<RewardNotify>();
  news->reward = make<RewardInfo>();
  news->reward->exp->gainExp = exp;
  // The experience is applied before the message goes out. The message is separate from the answer
  // to UseItem, which has no part for experience.
  takeReward(*session.team, news->reward);
  session.Send(news);
}

static void useFatiguePotion(ClientSession& session, const ItemData& potion) {
  // The number of uses per game day is limited. A refusal here comes before useItem() pays, so the
  // potion stays in the bag.
  if (session.team->GetTicketRemain(ContentType::FatiguePotion, TimeUtil::getGameDay()) < 1)
    throw Refusal("UnknownError");
  session.payEntrance(ContentType::FatiguePotion);
  session.field->reduceFatigue(session.team->Id(), potion.exp->val);
}

// Refuses the request during the cooldown, or a cheating client could heal its hero in each frame.
static void startCooldown(ClientSession& session, ItemType type, float cooldown) {
  constexpr float tolerance = 1;  // seconds; the time that a request needs varies
  // Each item type has its own cooldown, so using one potion doesn't block another.
  auto& used = session.usedAt[type];
  // With a cooldown of 30 seconds, a request after 28 is refused and one after 29 is accepted.
  // Cooldowns of up to one second never refuse.
  if (float(TimeUtil::GetElapsedUSec(used)) < cooldown - tolerance) throw Refusal("UnknownError");
  used = TimeUtil::GetCurrentUSec();
}

static Ref<UseItem::Result> useItem(ClientSession& session, const UseItem& request) {
  auto& hero = session.hero();
  if (hero.IsDead()) throw Refusal("not_in_battlestate");  // many potions arrive just after the death
  auto& bag = *session.team->inventory;
  // An unknown item leaves the skill null and both flags false, which the check below relies on.
  auto item = Data::row<ItemTable>(request.itemType);
  auto skill = item ? Data::row<ItemSkillTable>(item->itemSkill) : nullptr;
  bool teaches = item && item->kindType == ItemKindType::ExpPotion && item->exp;
  // Fatigue potions are taken one at a time, since each use costs one entrance.
  bool refreshes = item && item->kindType == ItemKindType::FatiguePotion && item->exp && request.count == 1;
  // The order matters: an item that does nothing, or has no row, is refused by the first part,
  // before the later parts read from it. A count below 1 must be refused too, since any stock
  // would cover it.
  if ((!skill && !teaches && !refreshes) || (teaches && !canLearn(*session.team)) || request.count < 1 ||
      bag.countMaterial(request.itemType) < request.count ||
      item->canAbleLevel(session.team->level()) != ApplyResult::Success ||
      (item->canUsePotion() && !session.field->data().CanUsePotion()))
    throw Refusal("UnknownError");
  // The cooldown and the daily limit can still refuse, so both come before the payment.
  if (skill) startCooldown(session, item->id, skill->cooltime);
  if (refreshes) useFatiguePotion(session, *item);
  bag.payMaterial(request.itemType, request.count);
  // The product is formed as a double, so a large count can't overflow an integer on the way.
  if (teaches) giveExp(session, toLong(double(item->exp->val) * request.count));
  auto reply = make<UseItem::Result>();
  reply->monsterUid = hero.getUid();
  reply->itemType = request.itemType;
  // The state is added before health and mana are read, so the reply includes what it changes at
  // once.
  if (skill) reply->stateUid = hero.states.addItemSkillState(Uid::genUnique(), *skill, skill->duration);
  reply->hp = hero.getCurHp();
  reply->mp = hero.getCurMp();
  // Only skills concern other players. Experience and fatigue potions end here.
  if (!skill) return reply;
  auto others = make<UseItem::Result>(*reply);
  // The others didn't ask for anything, so their copy must not carry the number of this player's
  // request. The user is left out below, since the reply already reaches that client.
  others->reqPacketIdx = -1;
  session.field->sendToAll(others, hero.getUid());
  return reply;
}

// Puts an object, such as a lantern, in front of the hero.
static Ref<UseTempObject::Result> useTempObject(ClientSession& session, const UseTempObject& request) {
  auto& hero = session.livingHero();
  auto row = Data::row<ItemTempObjectTable>(request.itemType);
  if (!row || session.team->inventory->countMaterial(request.itemType) < 1) throw Refusal("UnknownError");
  session.team->inventory->payMaterial(request.itemType, 1);
  auto& world = hero.world();
  auto place = hero.getPos() + MathHelper::RotateVector(Vector3::forward, hero.getRot());
  // If the point ahead is blocked, for instance by a wall, the object stands where the hero is.
  if (!world.isMovable(place)) place = hero.getPos();
  world.addEntity(make<TempObject>(world, place, request.itemType, row->remainTime), {.spawned = true});
  auto reply = make<UseTempObject::Result>();
  reply->itemType = request.itemType;
  return reply;
}

// Removes expired items, which the client has already removed. Keeps those that haven't expired.
static Ref<TempItemExpired::Result> tempItemExpired(ClientSession& session, const TempItemExpired&) {
  // The request isn't read: the server decides by itself what has expired. Without a temporary
  // inventory there is nothing to do, and the client still gets its answer.
  if (auto& waiting = session.team->tempInventory) session.team->expiredTempInventory(waiting->getExpiredAll());
  return make<TempItemExpired::Result>();
}

// Opens a box and returns its contents. Without room, returns null and sets `room` to the reason. The returned records
// are copies, since the next box may change those in the bag.
static Ref<RewardInfo> openOne(TeamInfo& team, const ItemData& box, ApplyRewardResult& room) {
  room = ApplyRewardResult::InventoryFull;
  // Asks for a free slot in both inventories before rolling, whatever the box may contain. The
  // reason is set beforehand for this exit.
  if (!team.hasEmptyInventory(1) || !team.hasEmptyCraftInventory(1)) return nullptr;
  auto& random = Reward::randomStatic();
  auto reward = make<RewardInfo>();
  // The upper bound is exclusive, hence the + 1: a box with 1 to 3 rewards calls Next(1, 4). All
  // rolls are merged, so the room is checked for the whole content.
  for (int left = random.Next(box.rewardCountMin, box.rewardCountMax + 1); left > 0; --left)
    reward->Merge(Reward::createRewardInfo(random, team, -1, {}, Data::row<RewardTable>(box.rewardId)));
  // Only a test. If it fails, neither the reward nor the box has been touched.
  room = team.checkApplyReward(reward, true);
  if (room != ApplyRewardResult::Success) return nullptr;
  takeReward(team, reward);
  // The box is paid for only after its content is in the bag, so every failure above leaves it
  // closed.
  team.inventory->payMaterial(box.id, 1);
  return clone(reward);
}

static const char* refusalFor(ApplyRewardResult room) {
  if (room == ApplyRewardResult::PetFull) return "store.petfull";
  // Every reason except full pets or vehicles is reported as a full inventory.
  return room == ApplyRewardResult::VehicleFull ? "store.vehiclefull" : "insufficient_inventory";
}

// Opens no box if one of them is missing, and otherwise as many as there is room for.
static Ref<OpenBox::Result> openBox(ClientSession& session, const OpenBox& request) {
  auto& team = *session.team;
  auto reply = make<OpenBox::Result>();
  reply->reward = make<RewardInfo>();
  reply->openItemBoxList = empty;
  // Sums the counts by box, since the list may name one box several times. With 5 boxes in the
  // bag, two entries of 3 pass the first check with 3, but fail the second with 6.
  std::map<ItemType, int64_t> wanted;
  for (auto& asked : request.itemBoxList) {
    auto box = Data::row<ItemTable>(ItemType(asked->boxId));
    // The count is checked before it is added, so a negative entry can't lower the sum.
    if (!box || box->kindType != ItemKindType::Box || asked->count < 1 ||
        team.inventory->countMaterial(box->id) < (wanted[box->id] += asked->count) ||
        box->canAbleLevel(team.level()) != ApplyResult::Success)
      throw Refusal("UnknownError");
  }
  ApplyRewardResult room{};
  for (auto& asked : request.itemBoxList) {
    auto box = Data::row<ItemTable>(ItemType(asked->boxId));
    auto opened = make<OpenBox::ItemBox>();
    opened->boxId = asked->boxId;
    // The counter is also the result: it stops at the number of boxes really opened.
    for (; opened->count < asked->count; ++opened->count) {
      auto reward = openOne(team, *box, room);
      // Lack of room ends this entry only. The next one is still tried, as its content may fit.
      if (!reward) break;
      reply->reward->Merge(reward);
    }
    if (opened->count > 0) reply->openItemBoxList.add(opened);
  }
  // Refuses only if nothing was opened, with the reason of the last attempt. An empty request is
  // refused as well. If only some boxes were opened, the client sees it by the counts.
  if (reply->openItemBoxList.isEmpty()) throw Refusal(refusalFor(room));
  return reply;
}

static Ref<MoveInventoryFromTemp::Result> moveInventoryFromTemp(ClientSession& session,
                                                                const MoveInventoryFromTemp& request) {
  auto& team = *session.team;
  auto reply = make<MoveInventoryFromTemp::Result>();
  reply->items = empty;
  reply->expireds = team.tempInventory ? team.tempInventory->getExpiredAll() : empty;
  // Expired items go first, so the loop below can't move them into the bag.
  team.expiredTempInventory(reply->expireds);
  for (auto id : request.items) {
    auto entry = team.tempInventory ? team.tempInventory->findItem(id) : nullptr;
    auto row = entry ? entry->data() : nullptr;
    // Checked anew for each item, since every move takes up room. Items that are gone or don't fit
    // are skipped without refusing the rest, and the reply lists only those that were moved.
    if (!row || !team.hasEmptyInventory(*row, 1)) continue;
    team.moveItems({id});
    reply->items.add(id);
  }
  return reply;
}

// --- equipment

static Ref<EquipItems::Result> equipItems(ClientSession& session, const EquipItems& request) {
  auto& team = *session.team;
  // Checks all items before the first is put on, so a refusal leaves the equipment as it was.
  for (auto id : request.ids) {
    auto item = session.item(id);
    if (item->unidentified() ||
        item->data()->canApply(team.raceType, team.level(), item->gotcha()) != ApplyResult::Success)
      throw Refusal("UnknownError");
  }
  // The two lists belong together by index: each id goes to the slot at the same position.
  for (int i = 0; i < request.ids.size(); ++i)
    team.inventory->replaceEquipped(session.item(request.ids[i]), ItemSlotType(request.slots.get(i)));
  session.refreshHero();
  return make<EquipItems::Result>();
}

static Ref<UnequipItem::Result> unequipItem(ClientSession& session, const UnequipItem& request) {
  // Fails if there was nothing to take off, and then the hero needs no refresh.
  if (!session.team->inventory->unequip(request.slotType)) throw Refusal("UnknownError");
  session.refreshHero();
  return make<UnequipItem::Result>();
}

static Ref<LockItem::Result> lockItem(ClientSession& session, const LockItem& request) {
  // sellItems() refuses locked items. The lock doesn't change the hero, so there is no refresh
  // here.
  Inventory::lockItem(*session.item(request.id), request.islocked);
  auto reply = make<LockItem::Result>();
  reply->islocked = request.islocked;
  return reply;
}

static Ref<HideCostume::Result> hideCostume(ClientSession& session, const HideCostume& request) {
  Inventory::hideCostume(*session.item(request.id), request.isHide);
  // The costume is part of how the hero looks, so the field must learn of the change.
  session.refreshHero();
  auto reply = make<HideCostume::Result>();
  reply->isHide = request.isHide;
  return reply;
}

static Ref<FixItem::Result> fixItem(ClientSession& session, const FixItem& request) {
  // The request names either a stack by its type or a single item by its id. An id other than 0
  // takes precedence. If neither leads to an entry, the request is refused.
  Ref<IBelongItem> entry = session.team->inventory->findMaterial(request.matType);
  if (request.id) entry = session.item(request.id);
  if (!entry) throw Refusal("UnknownError");
  entry->SetFixed(request.isFixed);
  auto reply = make<FixItem::Result>();
  reply->id = request.id;
  reply->matType = request.matType;
  reply->isFixed = request.isFixed;
  return reply;
}

static Ref<IdentifyItem::Result> identifyItem(ClientSession& session, const IdentifyItem& request) {
  auto item = session.item(request.itemUid);
  auto& row = *item->data();
  int cost = Data::table<IdentifyGradeCostTable>()->GetIdentifyCostCount(row.rank, row.grade, request.highclass);
  auto& bag = *session.team->inventory;
  auto reply = make<IdentifyItem::Result>();
  reply->removed = empty;
  // The loop only plans the payment. For a cost of 5, with 2 of the first stone and 10 of the
  // second, it takes 2 and then 3, which leaves 0. Stones that the player doesn't have are passed
  // over.
  int left = cost;
  for (auto stone : Data::table<ItemUpgradeTable>()->GetIdentifyCostType(request.highclass))
    if (int paid = int(std::min<int64_t>(left, bag.countMaterial(stone))); paid > 0) {
      reply->removed.add(make<MaterialSchema>(session.team->Id(), stone, paid));
      left -= paid;
    }
  // Anything still left means too few stones. A cost of 0 or less is refused as well, so nothing
  // is identified for free. Nothing has been paid up to this point.
  if (!item->unidentified() || cost <= 0 || left > 0) throw Refusal("UnknownError");
  for (auto& paid : reply->removed) bag.payMaterial(paid->type(), paid->num);
  // Clearing the flag makes the item wearable, as equipItems() checks it, and prevents identifying
  // it twice.
  item->UnsetFlag(ItemFlag::Unidentified);
  auto type = request.highclass ? IdentifyType::Boost : IdentifyType::Normal;
  item->tier = Data::table<ItemTierTable>()->Identify(type, 1, MersenneTwister::instance());
  reply->result = item;
  Goals::count(*session.team, AchievementTaskType::ItemIdentifyCount);
  return reply;
}

// Sells either all of the items or none. Without a buyer, they are thrown away.
static Ref<SellItems::Result> sellItems(ClientSession& session, const SellItems& request) {
  auto& team = *session.team;
  auto& bag = *team.inventory;
  std::map<RewardType, int64_t> prices;
  // Adds up the price by currency. Things that can't be sold can't be thrown away either, since
  // that check comes first. When throwing away, the sums stay empty and no points are paid below.
  auto price = [&](const ItemData& row, int64_t count) {
    if (row.GetFlag(ItemFlag::NoSell)) throw Refusal("UnknownError");
    if (!request.throwAway()) prices[row.sellPriceType] += count * row.sellPrice;
  };
  Set<uint64_t> items = empty;
  for (auto id : request.items) {
    auto item = session.item(id);
    // Adding an id a second time fails, so an item listed twice can't be paid twice. Worn and
    // locked items must be released first.
    if (!items.add(id) || item->equiped() || item->GetFlag(ItemFlag::Locked) || item->noSell())
      throw Refusal("UnknownError");
    price(*item->data(), 1);
  }
  // Parts of the same type are put together, so the stock is compared with their sum: two parts of
  // 3 don't pass with 5 in the bag.
  Stacks::All stacks = empty;
  for (auto& part : request.mats) {
    if (part->num < 1 || !part->data()) throw Refusal("UnknownError");
    Stacks::add(stacks, team.Id(), part->type(), part->num);
    price(*part->data(), part->num);
  }
  if (stacks.any([&](auto& part) { return bag.countMaterial(part->type()) < part->num; }))
    throw Refusal("notenoughitems");
  // From here on nothing refuses, which is what makes the sale all or nothing.
  for (auto id : items) bag.removeItem(id);
  for (auto& part : stacks) bag.payMaterial(part->type(), part->num);
  auto reply = make<SellItems::Result>();
  for (auto& [type, sum] : prices)
    if (sum > 0) team.addPoint(make<PointElem>(type, sum), reply->points);
  return reply;
}

// Helpers such as openOne() and startCooldown() aren't listed, since they rely on checks that
// their callers have made.
Handlers bagHandlers() {
  return handlers<useItem, useTempObject, tempItemExpired, openBox, moveInventoryFromTemp, equipItems, unequipItem,
                  lockItem, hideCostume, fixItem, identifyItem, sellItems>();
}

}  // namespace host
