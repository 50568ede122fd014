#include "host/Field.h"
#include "host/Handlers.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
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

Handlers bagHandlers() { return handlers<useItem, tempItemExpired>(); }

}  // namespace host
