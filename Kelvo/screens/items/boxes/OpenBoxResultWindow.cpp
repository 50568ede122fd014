/*
 * Shows the reward of an opening, split into points and other things, and lets the player go on
 * with boxes of the same type. A click sends a request built by OpenBoxes, and the reply opens
 * this kind of window with the new reward and sets the box type on it. That repeats until the bag
 * holds no more of them. A default box type turns the offer off and leaves just the result.
 */
#include "Kelvo/screens/items/boxes/OpenBoxResultWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/items/boxes/OpenBoxes.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/game/RewardWidgets.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(OpenBoxResultWindow)

void OpenBoxResultWindow::plain(Node& node) {
  points = addPlain<GridLayout>(node, "points");
  points->setCell(Vector2::one * 80);
  smartGrid = addPlainLines<RewardWidget_Item>(node, "things", {200, look.icon});
  tmpNextBoxCount = addPlain<Label>(node, "left");
  PlainParts::localize(*tmpNextBoxCount, "inventory", "boxesleft");
  objNextBtn = addPlain<Button>(node, "Btn_Next");
  objOpenAllBtn = addPlain<Button>(node, "Btn_OpenAll");
}

void OpenBoxResultWindow::onWake() {
  GUIHelper::AddButtonHandler(objNextBtn, *this, &OpenBoxResultWindow::OnClickOpenNextBox);
  GUIHelper::AddButtonHandler(objOpenAllBtn, *this, &OpenBoxResultWindow::OnClickAllOpenBox);
}

void OpenBoxResultWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  auto reward = getParam<Param>();
  // Stores the current reward and compares it with the previous one in a single step. The grids
  // are rebuilt only when it differs, while the count and the buttons below are refreshed every
  // time, because the bag can change under the same reward.
  if (std::exchange(lastreward_, reward) != reward) {
    using enum RewardWidget::RewardPointType;
    // The number of entries set decides the visibility, so a reward without points shows no empty
    // grid. The grid of other things follows the same rule.
    if (points)
      SceneHelper::setActive(points, RewardWidget::Set(reward, *points, NoBg, RewardWidget::GridOption::PointOnly) > 0);
    if (smartGrid) smartGrid->setVisible(RewardWidget::SetSmartGrid(reward, *smartGrid, true) > 0);
  }
  int count = boxCount();
  for (auto& button : {objNextBtn, objOpenAllBtn}) SceneHelper::setActive(button, count > 0);
  SceneHelper::setActive(tmpNextBoxCount, count > 0);
  GUIHelper::setFormat(tmpNextBoxCount, {count});
}

void OpenBoxResultWindow::SetBoxId(ItemType box) {
  boxId_ = box;
  // The buttons and the count depend on the box type, so they must be redrawn even though the
  // reward is the same.
  Invalidate();
}

int OpenBoxResultWindow::boxCount() const {
  // The default type means that no boxes are offered. It gives 0, as does a missing team, and
  // DoInvalidate then hides both buttons and the label.
  auto team = boxId_ != ItemType() ? Session::getTeamInfo() : nullptr;
  return team ? toInt(team->inventory->countMaterial(boxId_)) : 0;
}

void OpenBoxResultWindow::OnClickOpenNextBox() {
  if (OpenBoxes::hasRoom()) RequestOpenBox(1, false);
}
void OpenBoxResultWindow::OnClickAllOpenBox() {
  // The boxes are counted again at the click, so the request matches the bag of that moment and
  // not the number drawn earlier.
  if (OpenBoxes::hasRoom() && boxCount() > 0) RequestOpenBox(boxCount(), true);
}

void OpenBoxResultWindow::RequestOpenBox(int count, bool showToast) {
  NetMsgExtension::RequestWithLock(
      OpenBoxes::makeRequest(boxId_, count), *this,
      [showToast](OpenBoxResultWindow& self, OpenBox::Result& reply) { self.onOpened(reply, showToast); });
}

void OpenBoxResultWindow::onOpened(OpenBox::Result& reply, bool showToast) {
  // The bag is updated first, even if this window is gone by now or the reply lists no boxes.
  OpenBoxes::applyReply(reply);
  if (isDestroyed() || reply.openItemBoxList.isEmpty()) return;
  // A request from this window names a single type, so the first entry is enough to identify the
  // boxes.
  auto& box = *reply.openItemBoxList[0];
  if (auto window = WindowManager::open<OpenBoxResultWindow>(false, reply.reward))
    window->SetBoxId(ItemType(box.boxId));
  if (!showToast) return;
  // The number comes from the reply, not from the request.
  Toast::ShowMsg(Toast::KeyWithParam("rewardAllOpenCount", {ItemDescTool::BuildName(ItemType(box.boxId)), box.count}));
}

}  // namespace Kelvo
