/*
 * Collects types of boxes and opens all boxes of these types with a single request. Two pieces of
 * state drive the window: the selected types and the reward of the last opening. Add and Remove
 * change the first and drop the second, and DoInvalidate derives the buttons from both. The reply
 * updates the bag first, then the selection is cut down to what is left, and the reward is shown
 * in its own window.
 */
#include "Kelvo/screens/items/boxes/OpenAllItemBox.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/items/boxes/OpenBoxes.h"
#include "Kelvo/screens/items/boxes/OpenBoxResultWindow.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(OpenAllItemBox)

void OpenAllItemBox::plain(Node& node) {
  node.add<LayoutSize>().setFlexible({0.7f, -1});  // leaves more room for the bag beside it
  grid = addPlainGrid(node, "grid", Vector2::one * 80);
  grid->setEmptyText("inventory", "tapboxes");
  btnOpenBox = addPlain<Button>(node, "Btn_Open");
  btnReset = addPlain<Button>(node, "Btn_Reset");
  btnShowReward = addPlain<Button>(node, "Btn_WhatCameOut");
  btnDone = addPlain<Button>(node, "Btn_Done");
  node.setActive(false);
}

void OpenAllItemBox::onWake() {
  GUIHelper::AddButtonHandler(btnOpenBox, *this, &OpenAllItemBox::OnClickOpenBox);
  GUIHelper::AddButtonHandler(btnReset, *this, &OpenAllItemBox::OnClickReset);
  GUIHelper::AddButtonHandler(btnShowReward, *this, &OpenAllItemBox::OnClickShowResult);
  GUIHelper::AddButtonHandler(btnDone, *this, &OpenAllItemBox::Close);
}

void OpenAllItemBox::Show() {
  Show(true);
  Invalidate();
}

void OpenAllItemBox::Add(ItemType itemType) {
  // A type that is already selected changes nothing, so the last reward stays available. A new one
  // drops it, which brings the open button back.
  if (openBoxItemTypeList_.contains(itemType)) return;
  openBoxItemTypeList_.add(itemType);
  rewardInfo_ = nullptr;
  Invalidate();
}

void OpenAllItemBox::Remove(ItemType itemType) {
  if (!openBoxItemTypeList_.contains(itemType)) return;
  openBoxItemTypeList_.remove(itemType);
  rewardInfo_ = nullptr;
  Invalidate();
}

bool OpenAllItemBox::FindBox(const MaterialSchema& mat) const { return openBoxItemTypeList_.contains(mat.type()); }

void OpenAllItemBox::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  if (grid)
    grid->show<ItemIconWidget>(*this, openBoxItemTypeList_, [](OpenAllItemBox& self, ItemType type, auto& icon) {
      auto team = Session::getTeamInfo();
      // The list holds only types, so the entry is looked up in the bag at each redraw and the
      // icon shows its current state.
      icon.Set(team ? team->inventory->findMaterial(type) : nullptr);
      // The type is captured by value, since the tap comes long after this loop. Remove redraws
      // only this window; the call after it covers the others.
      icon.callback = whileAlive(self, [type](OpenAllItemBox& self) {
        self.Remove(type);
        WindowManager::Invalidate();
      });
    });
  // The open and reward buttons take turns. After a selection rewardInfo_ is null and only the
  // open button shows; after a reply only the reward button does, until the selection changes
  // again.
  SceneHelper::setActive(btnOpenBox, !rewardInfo_);
  GUIHelper::SetInteractable(btnOpenBox, !openBoxItemTypeList_.isEmpty());
  SceneHelper::setActive(btnShowReward, bool(rewardInfo_));
}

void OpenAllItemBox::OnClickOpenBox() {
  // The empty selection is checked first, so hasRoom shows its toast only when there is something
  // to open.
  if (openBoxItemTypeList_.isEmpty() || !OpenBoxes::hasRoom()) return;
  NetMsgExtension::RequestWithLock(OpenBoxes::makeRequest(openBoxItemTypeList_), *this, &OpenAllItemBox::onOpened);
}

void OpenAllItemBox::onOpened(OpenBox::Result& reply) {
  // Runs before the check for a destroyed window, because the bag must be updated even if the
  // player has left. The counts below also rely on the opened boxes being gone already.
  OpenBoxes::applyReply(reply);
  if (isDestroyed()) return;
  auto& bag = *Session::getTeamInfo()->inventory;
  for (auto& box : reply.openItemBoxList)
    if (auto type = ItemType(box->boxId); bag.countMaterial(type) == 0) openBoxItemTypeList_.remove(type);
  rewardInfo_ = reply.reward;
  OnClickShowResult();
  Invalidate();
  Toast::ShowMsg(
      Toast::Key(openBoxItemTypeList_.isEmpty() ? "openbox.allboxcomplite" : "openbox.allboxinventorymaximum"));
}

void OpenAllItemBox::OnClickShowResult() {
  if (!rewardInfo_) return;
  // Only the result is shown there, without buttons for more boxes, as the selection here already
  // covers those.
  if (auto window = WindowManager::open<OpenBoxResultWindow>(false, rewardInfo_)) window->SetOnlyResult();
}

void OpenAllItemBox::OnClickReset() {
  // This also runs when the window is disabled, so a selection does not survive closing it.
  openBoxItemTypeList_.clear();
  rewardInfo_ = nullptr;
  clickBelongItemSave = nullptr;
  Invalidate();
  WindowManager::Invalidate();
}

}  // namespace Kelvo
