#include "host/Characters.h"
#include "host/Field.h"
#include "host/Handlers.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemSkillTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/util/Uid.h"

// What a character carries.
namespace host {

static Ref<UseItem::Result> useItem(Visitor& visitor, const UseItem& request) {
  auto& hero = visitor.hero();
  auto& bag = *visitor.team->inventory;
  auto item = Data::row<ItemTable>(request.itemType);
  auto skill = item ? Data::row<ItemSkillTable>(item->itemSkill) : nullptr;
  if (!skill || hero.IsDead() || request.count < 1 || bag.countMaterial(request.itemType) < request.count ||
      item->canAbleLevel(visitor.team->level()) != ApplyResult::Success)
    throw Refusal("UnknownError");
  bag.payMaterial(request.itemType, request.count);
  auto reply = make<UseItem::Result>();
  reply->monsterUid = hero.getUid();
  reply->itemType = request.itemType;
  reply->stateUid = hero.states.addItemSkillState(Uid::genUnique(), *skill, skill->duration);
  reply->hp = hero.getCurHp();
  reply->mp = hero.getCurMp();
  auto others = make<UseItem::Result>(*reply);
  others->reqPacketIdx = -1;
  visitor.field->tellAll(others, hero.getUid());
  return reply;
}

// What the client has thrown away because its time is over, unless it isn't.
static Ref<TempItemExpired::Result> tempItemExpired(Visitor& visitor, const TempItemExpired&) {
  if (auto& waiting = visitor.team->tempInventory) visitor.team->expiredTempInventory(waiting->getExpiredAll());
  return make<TempItemExpired::Result>();
}

// What was in a box, or none when there is no room to open it. The records in the reward aren't those of the bag, which
// the next box changes.
static Ref<RewardInfo> openOne(TeamInfo& team, const ItemData& box) {
  if (!team.hasEmptyInventory(1) || !team.hasEmptyCraftInventory(1)) return nullptr;
  auto reward = Reward::createRewardInfo(Reward::randomStatic(), team, -1, {}, Data::row<RewardTable>(box.rewardId));
  if (!reward || !takeReward(team, reward)) return nullptr;
  team.inventory->payMaterial(box.id, 1);
  return clone(reward);
}

static Ref<OpenBox::Result> openBox(Visitor& visitor, const OpenBox& request) {
  auto& team = *visitor.team;
  auto reply = make<OpenBox::Result>();
  reply->reward = make<RewardInfo>();
  reply->openItemBoxList = empty;
  for (auto& asked : request.itemBoxList) {
    auto box = Data::row<ItemTable>(ItemType(asked->boxId));
    if (!box || box->kindType != ItemKindType::Box || asked->count < 1 ||
        team.inventory->countMaterial(box->id) < asked->count ||
        box->canAbleLevel(team.level()) != ApplyResult::Success)
      throw Refusal("UnknownError");
    auto opened = make<OpenBox::ItemBox>();
    opened->boxId = asked->boxId;
    for (; opened->count < asked->count; ++opened->count) {
      auto reward = openOne(team, *box);
      if (!reward) break;
      reply->reward->Merge(reward);
    }
    if (opened->count > 0) reply->openItemBoxList.add(opened);
  }
  if (reply->openItemBoxList.isEmpty()) throw Refusal("insufficient_inventory");
  return reply;
}

static Ref<MoveInventoryFromTemp::Result> moveInventoryFromTemp(Visitor& visitor,
                                                                const MoveInventoryFromTemp& request) {
  auto& team = *visitor.team;
  auto reply = make<MoveInventoryFromTemp::Result>();
  reply->items = empty;
  reply->expireds = team.tempInventory ? team.tempInventory->getExpiredAll() : empty;
  team.expiredTempInventory(reply->expireds);
  for (auto id : request.items) {
    auto entry = team.tempInventory ? team.tempInventory->findItem(id) : nullptr;
    auto row = entry ? entry->data() : nullptr;
    if (!row || !team.hasEmptyInventory(*row, 1)) continue;
    team.moveItems({id});
    reply->items.add(id);
  }
  return reply;
}

Handlers bagHandlers() { return handlers<useItem, tempItemExpired, openBox, moveInventoryFromTemp>(); }

}  // namespace host
