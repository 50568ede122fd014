/*
 * Holds the steps shared by the windows that open boxes. They call hasRoom first, send what
 * makeRequest builds, and pass the reply to applyReply, which brings the local bag up to date. The
 * checks tell the player themselves why something is refused, so callers just stop on false.
 */
#include "Kelvo/screens/items/boxes/OpenBoxes.h"

#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo::OpenBoxes {

static void add(OpenBox& request, ItemType type, int64_t count) {
  // A type with no boxes in the bag adds no entry, so a request can end up with fewer entries than
  // types, or none.
  if (count <= 0) return;
  auto box = make<OpenBox::ItemBox>();
  box->boxId = int(type);
  box->count = toInt(count);
  request.itemBoxList.add(box);
}

Ref<OpenBox> makeRequest(const List<ItemType>& boxes) {
  auto request = make<OpenBox>();
  request->itemBoxList = empty;
  // Needs a team in the session. Callers get that assurance from hasRoom, which is false without
  // one.
  for (auto type : boxes) add(*request, type, Session::getTeamInfo()->inventory->countMaterial(type));
  return request;
}

Ref<OpenBox> makeRequest(ItemType box, int count) {
  auto request = make<OpenBox>();
  request->itemBoxList = empty;
  add(*request, box, count);
  return request;
}

bool fitsLevel(const ItemData& box) {
  int level = Session::getTeamInfo()->level();
  auto name = ItemDescTool::BuildName(box.id);
  // Both limits are inclusive. For a box for levels 10 to 20, level 9 gets this message, 21 gets
  // the next one, and 10 and 20 pass silently.
  if (level < box.reqLvMin) MessageWindow::ShowOk("openbox.needmorelevel", {}, {box.reqLvMin, name});
  if (level > box.reqLvMax) MessageWindow::ShowOk("openbox.needlowerlevel", {}, {box.reqLvMax, name});
  return box.reqLvMin <= level && level <= box.reqLvMax;
}

bool hasRoom() {
  auto team = Session::getTeamInfo();
  // One free place in each of the two inventories is enough, however many boxes are to be opened.
  bool hasRoom = team && team->hasEmptyInventory(1) && team->hasEmptyCraftInventory(1);
  if (!hasRoom) Toast::ShowMsg(Toast::Key("openbox.inventoryfull"));
  return hasRoom;
}

void applyReply(const OpenBox::Result& reply) {
  if (!Session::getTeamInfo()) return;
  // The content is added before the boxes are removed. The option turns off showGetItem, as the
  // callers present the reward in a window of their own.
  Session::applyReward(reply.reward, {.showGetItem = false});
  auto& bag = *Session::getTeamInfo()->inventory;
  for (auto& box : reply.openItemBoxList) bag.payMaterial(ItemType(box->boxId), box->count);
  // Comes last, so that listeners find the content added and the boxes gone.
  Session::fireInventoryModified();
}

}  // namespace Kelvo::OpenBoxes
