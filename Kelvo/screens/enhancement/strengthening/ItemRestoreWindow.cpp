/*
 * Restores an item with one of two types of stones. For both types it shows how many the player
 * has and needs, and selectedStone_ decides which of them enables the button and goes into the
 * request. The reply updates the item and the stones in the team, after which playEff shrinks the
 * window's body and plays the effect. reset undoes this with the size recorded in onWake, both
 * when the window is shown and when it closes.
 */
#include "Kelvo/screens/enhancement/strengthening/ItemRestoreWindow.h"

#include <cmath>

#include "engine/play/Tween.h"
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/items/details/ItemOptionWidget.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemOptionListTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/items/ItemUpgradeTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemRestoreWindow)

using SceneHelper::setActive;

void ItemRestoreWindow::plain(Node& node) {
  tmp_name = addHead(node, *this);
  btn = addPlain<Button>(node, "Btn_Restore");
  skipPlainFields(node, {"tmp_price", "wnd", "hideSize", "resultEff"});
}

void ItemRestoreWindow::onWake() {
  ItemUpgradeWindow::onWake();
  // Recorded before playEff can shrink the body. Read later, it could be the shrunken size, and
  // reset would then keep the window small.
  if (wnd) initSize_ = wnd->size();
  for (auto& tab : {stone1, stone2})
    if (tab)
      tab->callback.add(*this, [](ItemRestoreWindow& self, TabMenu& pressed) {
        self.selectedStone_ = pressed;
        self.Invalidate();
      });
}

void ItemRestoreWindow::reset() {
  setActive(resultEff, false);
  if (wnd) wnd->setSize(initSize_);
}

void ItemRestoreWindow::Show(bool show) {
  if (show) {
    openRequest_ = nullptr;
    Set(getParam<Param>(), true);
    showName(tmp_name);
    reset();
    for (auto& effect : resultEffs) setActive(effect, false);
    // The saved setting picks the stone just for the start. From then on, selectedStone_ follows
    // the clicks on the tabs.
    selectedStone_ = ClientSaveData::RestoreStoneSub.get() ? stone2 : stone1;
  }
  ItemUpgradeWindow::Show(show);
  if (show && TutorialMgr::Instance) TutorialMgr::Instance->ShowTutorial(node(), TutorialInfoType::Info_10);
}

bool ItemRestoreWindow::Close() {
  reset();
  return ItemUpgradeWindow::Close();
}

// Returns the type of stone and the number needed, which depends on the item's data, its
// strengthening level and the total grade of its options. Needs both mainItem and mainItemData. An
// empty type means that there is no such stone, and DoInvalidate then hides its tab.
std::pair<ItemType, int> ItemRestoreWindow::CalcRestoreStoneCount(bool sub) const {
  return Data::table<ItemUpgradeTable>()->getRestoreStoneCount(
      mainItemData->numRestoreStone, mainItem->strengthen, Data::table<ItemOptionListTable>()->getGradeTotal(*mainItem),
      sub);
}

// Gives the six hex digits for a colour tag and ignores alpha. The default enoughColor of 0, 1,
// 0.4 becomes 0, 255, 102 and so 00FF66. For 0.5, 127.5 is rounded up to 128, which gives 80.
// Parts must lie between 0 and 1 to give two digits each.
static std::string codeOf(const Colour& colour) {
  std::string code;
  for (float part : {colour.r, colour.g, colour.b}) code += format("{0:X2}", int(std::lround(part * 255)));
  return code;
}

void ItemRestoreWindow::DoInvalidate() {
  ItemUpgradeWindow::DoInvalidate();
  if (!mainItemData) return;
  if (ability) ability->Set(mainItem);
  auto& bag = *Session::getTeamInfo()->inventory;
  bool hasEnough = false;
  for (bool sub : {false, true}) {
    auto& tab = sub ? stone2 : stone1;
    auto& stoneIcon = sub ? stoneIcon2 : stoneIcon1;
    auto [type, need] = CalcRestoreStoneCount(sub);
    auto have = bag.countMaterial(type);
    // Takes the count of the selected stone only: with stone1 selected the right side is false and
    // matches the first pass, otherwise it is true and matches the second.
    if (sub == (selectedStone_ != stone1)) hasEnough = have >= need;
    if (stoneIcon) stoneIcon->Set(type, true);
    setActive(tab, type != ItemType());
    if (!tab) continue;
    tab->setSelected(tab == selectedStone_);
    tab->setText(format("{0}\n<color=#{1}>{2}/{3}</color>", ItemDescTool::BuildName(type),
                        codeOf(have >= need ? enoughColor : notenoughColor), have, need));
  }
  // The type is worked out now and captured by value, so the offer needs neither the window nor
  // the item when it runs.
  auto offer = [stone = CalcRestoreStoneCount(false).first] { return GoToShop::Material(stone); };
  GUIHelper::SetInteractable(btn, {make<ButtonChecker>(hasEnough, Toast::Key("itemrestore.needmaterial"), offer)});
}

void ItemRestoreWindow::OnBtn() {
  // A second click while a request is open would ask for the same repair twice.
  if (!mainItem || openRequest_) return;
  auto request = make<RestoreItem>();
  request->itemId = mainItem->Id;
  request->useSub = selectedStone_ == stone2;
  openRequest_ = request;
  // The team is updated even if the window has been destroyed, and just the effect is left out
  // then. The item and the stones both change before the event, so that its listeners see them
  // together.
  auto onReply = [](ItemRestoreWindow& self, RestoreItem::Result& reply) -> Handle {
    auto& team = *Session::getTeamInfo();
    team.setItem(reply.item);
    team.inventory->payMaterial(reply.removedType, reply.removedCount);
    Session::fireInventoryModified();
    return self.isDestroyed() ? nullptr : self.start(self.playEff());
  };
  NetMsgExtension::RequestWithLock(request, *this, onReply);
}

Routine ItemRestoreWindow::playEff() {
  constexpr float shrinking = 0.3f, effect = 3.4f;  // seconds
  // The shrinking isn't awaited and runs alongside the effect, so the message comes 3.4 seconds
  // after the start, not 3.7.
  if (wnd && hideSize) tweenSize(*wnd, hideSize->size(), shrinking);
  setActive(resultEff, true);
  co_await seconds(effect);
  Toast::ShowMsg(Toast::Key("restoreitem", "success"));
  WindowManager::Invalidate();
}

}  // namespace Kelvo
