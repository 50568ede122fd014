/*
 * Registers the event shop messages, turns them into text for people to read and builds the
 * messages that change future shops. The toText() overloads for a shop share shopText(), to which
 * purchaseText() adds the number of purchases. The Send_ functions fill an EventShop_Debug through
 * change() and hand it to the caller's callback, which does the actual sending.
 */
#include "KelvoBattleLib/messages/stores/EventShopMessages.h"

#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"
#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {

RECORDS(EventShop_GetStatus, EventShop_GetStatus::Result)
MESSAGES(eventShopMessages, EventShop_Create, EventShop_Destroy, EventShop_Enter, EventShop_Enter::ResultEx,
         EventShop_RefreshItemList, EventShop_RefreshItemList::ResultEx, EventShop_BuyItem, EventShop_BuyItem::ResultEx,
         EventShop_Leave, EventShop_Leave::Result, EventShop_Debug)

// --- conversion to text

// Returns the name of the object's class without the outer class, such as "ResultEx".
template <class T>
static std::string_view className(const T& message) {
  // The type code belongs to the actual message, so an EventShop_Enter passed as its base
  // EventShop_GetStatus is still called "EventShop_Enter". The base itself isn't registered as a
  // message and falls back to the name of T.
  auto* type = findType(TypeSet::Messages, message.typeCode());
  auto name = type ? type->name : typeName<T>();
  // Turns "EventShop_Leave::Result" into "Result". Without a colon rfind() returns npos, and npos
  // + 1 wraps around to 0, which keeps the whole name.
  return name.substr(name.rfind(':') + 1);
}

template <class T>
static std::string shopText(const T& message) {
  return format("{0}: shopType={1}, shopID={2}", className(message), message.shopType, message.shopID);
}
std::string toText(const EventShop_Destroy& message) { return shopText(message); }
std::string toText(const EventShop_GetStatus& message) { return shopText(message); }
std::string toText(const EventShop_Leave& message) { return shopText(message); }
std::string toText(const EventShop_Leave::Result& message) { return shopText(message); }

// A template, because the request and its reply each declare these fields themselves and have no
// common base that holds them.
template <class T>
static std::string purchaseText(const T& message) {
  return shopText(message) + format(", selectableCount={0}", message.selectableCount);
}
std::string toText(const EventShop_BuyItem& message) { return purchaseText(message); }
std::string toText(const EventShop_BuyItem::ResultEx& message) { return purchaseText(message); }

std::string toText(const EventShop_GetStatus::Result& message) {
  std::vector<std::string> items;
  // A null item becomes an empty string, so the separators still show its place in the list.
  for (auto& item : message.shopItems) items.push_back(item ? toText(*item) : "");
  return shopText(message) + format(", success={0}, startTime={1}, timeLeft={2}, refreshCount={3}, sitems=[{4}]",
                                    message.success, message.startTime, message.timeLeft, message.refreshCount,
                                    join(items, "|"));
}

std::string toText(const EventShop_Create& message) {
  return format(
      "{0}: eventID={1}, shopType={2}, npcID={3}, storeMenu={4}, fieldID={5}, position={6}, startTime={7}, "
      "timeLeft={8}",
      className(message), message.eventID, message.shopType, message.npcID, message.storeMenu, message.fieldID,
      message.position, message.startTime, message.timeLeft);
}

std::string toText(const EventShop_Debug& message) {
  return format("{0}: kind={1}, eventID={2}, shopType={3}, startTime={4}, endTime={5}, contentJson={6}",
                className(message), message.kind, message.eventID, message.shopType, message.startTime, message.endTime,
                message.contentJson);
}

// --- changes to future shops

static Ref<EventShop_Debug> change(EventShop_Debug::Kind kind, uint64_t id) {
  // Fields that aren't set here keep their defaults, so a DELETE carries the shop type None, 0 for
  // both times and an empty contentJson.
  auto message = make<EventShop_Debug>();
  message->kind = kind;
  message->eventID = id;
  return message;
}

static Ref<EventShop_Debug> change(EventShop_Debug::Kind kind, uint64_t id, EventShopDefinition::ShopType type,
                                   uint32_t start, uint32_t end, Text json) {
  auto message = change(kind, id);
  message->shopType = type;
  message->startTime = start;
  message->endTime = end;
  message->contentJson = std::move(json);
  return message;
}

void EventShop_Debug::Send_ADD(Send send, uint64_t id, EventShopDefinition::ShopType type, uint32_t start, uint32_t end,
                               Text json) {
  // The callback gets a reference to a temporary Ref, so it has to copy the Ref if it wants to
  // keep the message.
  send(change(Kind::ADD, id, type, start, end, std::move(json)));
}

void EventShop_Debug::Send_MODIFY(Send send, uint64_t id, EventShopDefinition::ShopType type, uint32_t start,
                                  uint32_t end, Text json) {
  send(change(Kind::MODIFY, id, type, start, end, std::move(json)));
}

void EventShop_Debug::Send_DELETE(Send send, uint64_t id) { send(change(Kind::DELETE, id)); }

}  // namespace KelvoBattleLib
