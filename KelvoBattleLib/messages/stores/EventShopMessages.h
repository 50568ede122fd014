#pragma once
#include "KelvoBattleLib/battle/EventShopDefinition.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"
#include "TovakCoreLib/base/FunctionRef.h"
#include "TovakCoreLib/math/Vector3.h"

// Shops that open beside an NPC for a limited time. A shop is identified by its type and its ID.
namespace KelvoBattleLib {

struct EventShop_Create : Push<1182> {
  uint64_t eventID = 0;
  EventShopDefinition::ShopType shopType{};
  Text npcID = "";
  StoreMenuCategory storeMenu{};  // what it sells
  Text fieldID = "";
  Vector3 position;
  int64_t startTime = 0;
  int64_t timeLeft = 0;
  FIELDS(eventID, shopType, npcID, storeMenu, fieldID, position, startTime, timeLeft)
  friend std::string toText(const EventShop_Create& message);
};

struct EventShop_Destroy : Push<1183> {
  EventShopDefinition::ShopType shopType{};
  Text shopID = "";
  FIELDS(shopType, shopID)
  friend std::string toText(const EventShop_Destroy& message);
};

// Base of the requests about the goods of a shop; never sent by itself.
struct EventShop_GetStatus : NetMsgBase {
  EventShopDefinition::ShopType shopType{};
  Text shopID = "";
  FIELDS(shopType, shopID)
  friend std::string toText(const EventShop_GetStatus& message);

  struct Result : NetMsgResponse {
    struct ShopItem : EventShopDefinition::Item {
      ShopItem() = default;
      explicit ShopItem(const Item& item) : Item(item) {}
    };

    EventShopDefinition::ShopType shopType{};
    Text shopID = "";
    bool success = false;
    int64_t startTime = 0;
    int64_t timeLeft = 0;
    int refreshCount = 0;  // how often the player has requested other goods
    List<Ref<ShopItem>> shopItems = empty;
    FIELDS(shopType, shopID, success, startTime, timeLeft, refreshCount, shopItems)
    friend std::string toText(const Result& message);
  };
};

struct EventShop_Enter : Request<1184, EventShop_GetStatus> {
  FIELDS(base<EventShop_GetStatus>(this))

  struct ResultEx : Reply<1187, EventShop_GetStatus::Result> {
    FIELDS(base<EventShop_GetStatus::Result>(this))
  };
  using Result = ResultEx;
};

// Requests other goods.
struct EventShop_RefreshItemList : Request<1178, EventShop_GetStatus> {
  FIELDS(base<EventShop_GetStatus>(this))

  struct ResultEx : Reply<1189, EventShop_GetStatus::Result> {
    FIELDS(base<EventShop_GetStatus::Result>(this))
  };
  using Result = ResultEx;
};

struct EventShop_BuyItem : Request<1186, BuyItem> {
  EventShopDefinition::ShopType shopType{};
  Text shopID = "";
  int selectableCount = 0;  // purchases that the client expects to be left
  FIELDS(shopType, shopID, selectableCount, base<BuyItem>(this))
  friend std::string toText(const EventShop_BuyItem& message);

  // CopyFrom() takes over the data of a store's reply.
  struct ResultEx : Reply<1190, BuyItem::Result> {
    EventShopDefinition::ShopType shopType{};
    Text shopID = "";
    int selectableCount = 0;  // purchases left
    FIELDS(shopType, shopID, selectableCount, base<BuyItem::Result>(this))
    friend std::string toText(const ResultEx& message);
  };
  using Result = ResultEx;
};

struct EventShop_Leave : Request<1185> {
  EventShopDefinition::ShopType shopType{};
  Text shopID = "";
  FIELDS(shopType, shopID)
  friend std::string toText(const EventShop_Leave& message);

  struct Result : Reply<1188> {
    EventShopDefinition::ShopType shopType{};
    Text shopID = "";
    FIELDS(shopType, shopID)
    friend std::string toText(const Result& message);
  };
};

// Changes the shops that will open in the future.
struct EventShop_Debug : Push<1201> {
  ENUM(Kind, NONE, ADD, DELETE, MODIFY);
  Kind kind{};
  uint64_t eventID = 0;
  EventShopDefinition::ShopType shopType{};
  uint32_t startTime = 0;
  uint32_t endTime = 0;
  Text contentJson = "";
  FIELDS(kind, eventID, shopType, startTime, endTime, contentJson)
  friend std::string toText(const EventShop_Debug& message);

  using Send = FunctionRef<void(const Ref<EventShop_Debug>&)>;
  static void Send_ADD(Send send, uint64_t id, EventShopDefinition::ShopType type, uint32_t start, uint32_t end,
                       Text json);
  static void Send_MODIFY(Send send, uint64_t id, EventShopDefinition::ShopType type, uint32_t start, uint32_t end,
                          Text json);
  static void Send_DELETE(Send send, uint64_t id);
};

}  // namespace KelvoBattleLib
