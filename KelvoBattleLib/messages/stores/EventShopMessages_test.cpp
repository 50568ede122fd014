/*
 * Tests the serialized format, the copying and the text of the event shop messages. makeStatus()
 * fills a status reply of the given type with the same shop and two goods, so that the bytes and
 * texts of different types can be compared. The other tests build a purchase reply from a store's
 * result and catch the messages of the Send_ functions in a callback.
 */
#include "KelvoBattleLib/messages/stores/EventShopMessages.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"

namespace KelvoBattleLib {
namespace {

using ShopType = EventShopDefinition::ShopType;
using ShopItem = EventShop_GetStatus::Result::ShopItem;

template <class Status>
Ref<Status> makeStatus() {
  auto status = make<Status>();
  status->shopType = ShopType::MonsterReward;
  status->shopID = "npc_7";
  status->success = true;
  EventShopDefinition::Item sold;
  sold.storeId = "sword";
  sold.buyableCount = 1;
  // The second item keeps its defaults, which the text test below sees as an empty storeId and a
  // buyableCount of 3.
  status->shopItems = {make<ShopItem>(sold), make<ShopItem>()};
  return status;
}

TEST(EventShop, AllStatusRepliesHaveTheSameFormat) {
  auto bytes = toBytes(*makeStatus<EventShop_GetStatus::Result>());
  EXPECT_EQ(toBytes(*makeStatus<EventShop_Enter::ResultEx>()), bytes);
  // Has the type code 1189, while EventShop_Enter::ResultEx has 1187. Both work with the same
  // bytes because toBytes() doesn't write the code.
  EventShop_RefreshItemList::ResultEx back;
  fromBytes(bytes, back);
  ASSERT_EQ(back.shopItems.size(), 2);
  EXPECT_EQ(back.shopItems[0]->storeId, "sword");
  EXPECT_EQ(back.shopItems[0]->buyableCount, 1);
}

TEST(EventShop, ReplyCopiesTheResultOfAStore) {
  EventShop_BuyItem request;
  request.packetIdx = 7;
  BuyItem::Result bought;
  // Differs from the 7 of the request, so the test notices if CopyFrom() takes over the index too.
  bought.reqPacketIdx = 3;
  bought.points = {make<PointElem>(RewardType::Gold, -5)};
  bought.storeId = "sword";
  bought.result = BuyItem::ResultType::InvalidCategory;
  bought.amount = 2;

  auto reply = replyTo<EventShop_BuyItem::ResultEx>(request);
  // Set before CopyFrom(), which must leave the fields alone that only the event shop's reply has.
  reply->selectableCount = 1;
  reply->CopyFrom(bought);
  EventShop_BuyItem::ResultEx got;
  fromBytes(toBytes(*reply), got);
  EXPECT_EQ(got.reqPacketIdx, 7);
  EXPECT_EQ(got.selectableCount, 1);
  EXPECT_EQ(got.points[0]->point, -5);
  EXPECT_EQ(got.storeId, "sword");
  // The enum skips 11 to 13, so InvalidCategory is 14 although it is the twelfth name in the list.
  EXPECT_EQ(int(got.result), 14);
  EXPECT_EQ(got.amount, 2);
}

TEST(EventShop, MessagesAreConvertedToText) {
  EXPECT_EQ(toText(EventShop_Destroy()), "EventShop_Destroy: shopType=None, shopID=");
  // Calls the overload for EventShop_GetStatus, yet the name is that of the derived request.
  EXPECT_EQ(toText(EventShop_Enter()), "EventShop_Enter: shopType=None, shopID=");
  EXPECT_EQ(toText(EventShop_GetStatus()), "EventShop_GetStatus: shopType=None, shopID=");
  EXPECT_EQ(toText(EventShop_Leave::Result()), "Result: shopType=None, shopID=");
  EXPECT_EQ(toText(EventShop_BuyItem::ResultEx()), "ResultEx: shopType=None, shopID=, selectableCount=0");
  EXPECT_EQ(toText(*makeStatus<EventShop_Enter::ResultEx>()),
            "ResultEx: shopType=MonsterReward, shopID=npc_7, success=True, startTime=0, timeLeft=0, refreshCount=0, "
            "sitems=[storeId=sword, buyableCount=1|storeId=, buyableCount=3]");
  EXPECT_EQ(toText(EventShop_Create()),
            "EventShop_Create: eventID=0, shopType=None, npcID=, storeMenu=None, fieldID=, position=(0.0, 0.0, 0.0), "
            "startTime=0, timeLeft=0");
}

TEST(EventShop_Debug, SendsChanges) {
  std::string sent;
  auto send = [&](const Ref<EventShop_Debug>& message) { sent = toText(*message); };
  EventShop_Debug::Send_ADD(send, 9, ShopType::ManagerProduct, 1, 2, "{}");
  EXPECT_EQ(sent,
            "EventShop_Debug: kind=ADD, eventID=9, shopType=ManagerProduct, startTime=1, endTime=2, contentJson={}");
  EventShop_Debug::Send_MODIFY(send, 9, ShopType::MonsterReward, 3, 4, "[]");
  EXPECT_EQ(sent,
            "EventShop_Debug: kind=MODIFY, eventID=9, shopType=MonsterReward, startTime=3, endTime=4, contentJson=[]");
  // The values of the MODIFY before don't show up again, because each call builds a new message.
  EventShop_Debug::Send_DELETE(send, 9);
  EXPECT_EQ(sent, "EventShop_Debug: kind=DELETE, eventID=9, shopType=None, startTime=0, endTime=0, contentJson=");
}

}  // namespace
}  // namespace KelvoBattleLib
