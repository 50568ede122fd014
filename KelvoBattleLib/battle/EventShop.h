#pragma once
#include <functional>

#include "KelvoBattleLib/battle/EventShopDefinition.h"
#include "KelvoBattleLib/battle/FieldObjects.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace KelvoBattleLib {

struct EventShop_BuyItem;
struct EventShop_Enter;
struct EventShop_Leave;
struct EventShop_RefreshItemList;

// Shop that stands in a field for a limited time. It tracks the players inside; the hooks of the server decide what it
// sells, and to whom.
class EventShop final : public FieldObject {
 public:
  using ShopType = EventShopDefinition::ShopType;
  static constexpr uint64_t CLIENT_ID_NULL = 0;
  static constexpr float SPAWN_DELAY = 2;  // seconds

  struct Kind {
    uint64_t eventID = 0;
    ShopType shopType{};
    Text npcID;  // the NPC that represents the shop
    StoreMenuCategory storeMenu{};
    // The character for whom the shop has opened, or CLIENT_ID_NULL if it is open to all.
    uint64_t creator = CLIENT_ID_NULL;
    uint32_t startTime = 0;
    uint32_t timeLeft = 0;  // seconds
  };
  // Callbacks for a server. Clients leave them empty.
  struct Hooks {
    std::function<void(EventShop&)> onDestroy;
    std::function<void(EventShop&, uint64_t clientID, EventShop_Enter&)> onEnter;
    // The message is null when all players have to leave.
    std::function<void(EventShop&, uint64_t clientID, EventShop_Leave*)> onLeave;
    std::function<bool(EventShop&, uint64_t clientID, EventShop_RefreshItemList&)> onRefreshItems;
    std::function<bool(EventShop&, uint64_t clientID, EventShop_BuyItem&)> onBuyItem;
  };

  using FieldObject::FieldObject;
  // Creates a shop and adds it to the world.
  static Ref<EventShop> open(BattleWorld& world, const Kind& kind, const Vector3& pos, float angle, Hooks hooks);

  uint64_t EventID() const { return kind_.eventID; }
  ShopType Type() const { return kind_.shopType; }
  const Text& ID() const { return shopID_; }
  const Text& RaceType() const { return kind_.npcID; }
  StoreMenuCategory StoreMenu() const { return kind_.storeMenu; }
  const Text& FieldID() const;
  uint32_t StartTime() const { return kind_.startTime; }
  uint32_t TimeLeft() const { return kind_.timeLeft; }  // seconds from opening to closing; doesn't count down
  bool IsPrivate() const { return kind_.creator != CLIENT_ID_NULL; }

  // --- requests of players; clientID is the ID of the character

  bool Enter(uint64_t clientID, EventShop_Enter& message);
  bool Leave(uint64_t clientID, EventShop_Leave& message);
  void Leave();  // removes all players
  bool IsEntered(uint64_t clientID) const { return enteredIDs_.has(clientID); }
  // Visits the players inside, who may leave during the call.
  void Iterate(FunctionRef<void(uint64_t clientID)> visit) const;
  // These return false if the player isn't inside.
  bool VerifyCallFunc(uint64_t clientID, FunctionRef<bool()> func) const { return IsEntered(clientID) && func(); }
  bool RefreshItems(uint64_t clientID, EventShop_RefreshItemList& message);
  bool BuyItem(uint64_t clientID, EventShop_BuyItem& message);

  EntityType entityType() const override { return EntityType::EventShop; }
  uint64_t creatorID() const override { return kind_.creator; }
  EntitySyncRange syncRange() const override { return GetSyncRangeByShopType(kind_.shopType); }
  static EntitySyncRange GetSyncRangeByShopType(ShopType type);
  void onRemovedFromWorld() override;
  void update(float deltaTime, int64_t now) override;
  bool shouldDespawn() const override { return Entity::shouldDespawn() || elapsedTime_ >= kind_.timeLeft; }
  void sync(ISynchronizer& s) override;

 private:
  Kind kind_;
  Hooks hooks_;
  Text shopID_;
  uint32_t elapsedTime_ = 0;  // whole seconds since the shop opened
  float accum1TSec_ = 0;      // fraction of the current second
  Set<uint64_t> enteredIDs_ = empty;
};

}  // namespace KelvoBattleLib
