/*
 * Runs a shop from its opening to its removal: open() fills it and adds it to the world, update()
 * counts its age, and shouldDespawn() ends it once that age reaches timeLeft. Requests of players
 * pass through the set of players inside and then to the server's hooks, where a missing hook
 * counts as consent. Snapshots carry the description of the shop, but not its hooks, its visitors
 * or its age.
 */
#include "KelvoBattleLib/battle/EventShop.h"

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/util/Uid.h"

namespace KelvoBattleLib {

Ref<EventShop> EventShop::open(BattleWorld& world, const Kind& kind, const Vector3& pos, float angle, Hooks hooks) {
  auto shop = make<EventShop>(world);
  shop->uid_ = Uid::genMon(EntityIdFlag::Shop);
  shop->shopID_ = format("{0}_{1}", kind.npcID, shop->uid_);
  shop->kind_ = kind;
  shop->hooks_ = std::move(hooks);
  shop->initPosRot(pos, angle);
  // Comes last because adding raises onEntityAdded, whose listeners may already read the ID and
  // kind.
  world.addEntity(shop, {.delay = SPAWN_DELAY, .spawned = true});
  return shop;
}

const Text& EventShop::FieldID() const { return world().fieldData()->id; }

EntitySyncRange EventShop::GetSyncRangeByShopType(ShopType type) {
  // Shops of type None, or of an unknown type, get no sync range.
  bool known = type == ShopType::ManagerProduct || type == ShopType::MonsterReward;
  return known ? EntitySyncRange::Near : EntitySyncRange::None;
}

bool EventShop::Enter(uint64_t clientID, EventShop_Enter& message) {
  // Added before the hook runs, so the hook already sees the player inside.
  enteredIDs_.add(clientID);
  if (hooks_.onEnter) hooks_.onEnter(*this, clientID, message);
  return true;
}

bool EventShop::Leave(uint64_t clientID, EventShop_Leave& message) {
  // Runs while the player still counts as inside. It isn't checked whether the player is, so a
  // second Leave() calls the hook again.
  if (hooks_.onLeave) hooks_.onLeave(*this, clientID, &message);
  enteredIDs_.remove(clientID);
  return true;
}

void EventShop::Leave() {
  if (hooks_.onLeave) Iterate([&](uint64_t clientID) { hooks_.onLeave(*this, clientID, nullptr); });
  enteredIDs_.clear();
}

void EventShop::Iterate(FunctionRef<void(uint64_t clientID)> visit) const {
  // Visits a copy, since a hook may call Leave() for a player and change the set during the loop.
  for (auto clientID : Set(enteredIDs_)) visit(clientID);
}

bool EventShop::RefreshItems(uint64_t clientID, EventShop_RefreshItemList& message) {
  return VerifyCallFunc(clientID,
                        [&] { return !hooks_.onRefreshItems || hooks_.onRefreshItems(*this, clientID, message); });
}

bool EventShop::BuyItem(uint64_t clientID, EventShop_BuyItem& message) {
  return VerifyCallFunc(clientID, [&] { return !hooks_.onBuyItem || hooks_.onBuyItem(*this, clientID, message); });
}

void EventShop::onRemovedFromWorld() {
  // Runs first, while the proxy and the players are still there. The players are then cleared
  // without a call of onLeave.
  if (hooks_.onDestroy) hooks_.onDestroy(*this);
  Entity::onRemovedFromWorld();
  enteredIDs_.clear();
}

// Counts at most one second per call, so a long frame is caught up in the next ones.
void EventShop::update(float deltaTime, int64_t) {
  accum1TSec_ += deltaTime;
  if (accum1TSec_ < 1) return;
  ++elapsedTime_;
  // Keeps the rest: after one frame of 5 seconds the age is 1 and 4 seconds remain, to be counted
  // by later frames.
  accum1TSec_ -= 1;
}

void EventShop::sync(ISynchronizer& s) {
  Entity::sync(s);
  // kind_ is filled field by field, and the order here is the order of the bytes, so writer and
  // reader must agree on it.
  s.all("m_uid, m_eventID, m_shopType, m_shopID, m_raceType, m_storeMenu, m_creatorID, m_startTime, m_timeLeft", uid_,
        kind_.eventID, kind_.shopType, shopID_, kind_.npcID, kind_.storeMenu, kind_.creator, kind_.startTime,
        kind_.timeLeft);
}

}  // namespace KelvoBattleLib
