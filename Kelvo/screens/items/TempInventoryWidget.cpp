/*
 * Connects the two views of the team's temporary inventory with its data: a button that counts
 * down to its expiry, and a panel that lists its entries. The button reads the expiry from the
 * session once per Show and leaves the countdown to UITimeUpdater. The panel fills its grid from
 * the team's entries on each redraw and passes a tap on to the CharacterWindow around it. Moving
 * items only sends a request here; the team's data changes when the reply arrives.
 */
#include "Kelvo/screens/items/TempInventoryWidget.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(TempInventoryButton, TempInventoryWidget)

// --- TempInventoryButton

void TempInventoryButton::plain(Node& node) {
  using namespace PlainParts;
  using namespace HudLook;
  node.add<FitContent>();
  Rect::of(node).setSize(tile);
  addBackground(node, glass);
  alertEffect = addPlate(node, "alert", lit, look.round).node();
  addIcon(node, "waiting", {0, 16}, 26);
  auto addLine = [&](const char* name, float y) -> Label& {
    auto& label = addText(node, name, {0, y}, {tile.x - 4, 16}, textSize);
    shrinkToFit(label);
    return label;
  };
  addLine("caption", -6).setText("Waiting");
  tmp_text = addLine("time", -20);
}

void TempInventoryButton::onWake() {
  // The handler looks up onClickCallback_ at the time of the click, so Show can replace the
  // callback without registering the handler again.
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](TempInventoryButton& self) { self.onClickCallback_(); });
}

void TempInventoryButton::Show(Callback<> onClick) {
  constexpr int64_t lastHour = 60 * 60;
  onClickCallback_ = std::move(onClick);
  node().setActive(true);
  auto team = Session::getTeamInfo();
  // Zero stands for no team or no temporary inventory, and keeps the alert off below.
  int64_t expiry = team && team->tempInventory ? team->tempInventory->getExpirationTime() : 0;
  UITimeUpdater::SetRemainTimePlane(tmp_text, USec(expiry), true);
  // With an expiry of 10000 and a current time of 7000, 3000 is left, which is below 3600, so the
  // alert is lit. With exactly 3600 left it is still off. The cast keeps the subtraction signed,
  // so an expiry in the past gives a negative rest and lights the alert too.
  SceneHelper::setActive(alertEffect, expiry != 0 && expiry - int64_t(TimeUtil::GetCurrentUSec()) < lastHour);
}

void TempInventoryButton::Hide() { node().setActive(false); }

// --- TempInventoryWidget

void TempInventoryWidget::plain(Node& node) {
  PlainParts::addLocalizedText(node, "inventory", "waiting", look.small);
  skipPlainFields(node, {"Btn_Close"});  // the tab closes the panel
}

void TempInventoryWidget::onWake() {
  GUIHelper::AddButtonHandler(Btn_Close, *this, [](TempInventoryWidget& self) { self.Close(); });
  GUIHelper::AddButtonHandler(Btn_MoveAll, *this, &TempInventoryWidget::OnClickMoveAll);
}

void TempInventoryWidget::Show(bool show) {
  WidgetBase::Show(show);
  if (!show) return;
  // The entries are filled in before the grid is scrolled to its start, so that the position
  // applies to the new list. Hiding the panel skips all of this.
  InvalidateNow();
  if (grid) grid->setPos(0);
  if (auto tutorials = TutorialMgr::Instance) tutorials->ShowTutorial(node(), TutorialInfoType::Info_12);
}

bool TempInventoryWidget::Close() {
  // The result is kept and passed on, but the character window is redrawn whichever it is.
  bool closed = WidgetBase::Close();
  CharacterWindow::InvalidateWnd();  // updates the tab
  return closed;
}

void TempInventoryWidget::DoInvalidate() {
  auto team = Session::getTeamInfo();
  // Without a team or a temporary inventory the grid is left as it was, not emptied.
  if (!grid || !team || !team->tempInventory) return;
  auto& entries = team->tempInventory->belongs;
  grid->show<ItemIconWidget>(*this, entries, [](TempInventoryWidget& self, auto& entry, auto& icon) {
    icon.Set(entry);
    // The icon keeps this callback after the redraw is over, so it is bound to the life of the
    // panel.
    icon.callback = whileAlive(self, &TempInventoryWidget::OnClickItem);
  });
}

void TempInventoryWidget::OnClickItem(ItemIconWidget& icon) {
  auto window = getParent<CharacterWindow>();
  if (!window) return;
  // An icon is asked for its item first; one without an item is treated as a material.
  if (icon.item())
    window->showItemDetail(icon.item());
  else
    window->showMaterialDetail(icon.material());
}

List<uint64_t> TempInventoryWidget::getMoveableItems(const TeamInfo& team) {
  List<uint64_t> ids = empty;
  // Each entry is checked against the bag as it is now, and no room is set aside for the entries
  // before it. If one slot is free and three entries need one each, all three IDs are returned.
  // Entries without table data are left out. The caller must have made sure that tempInventory is
  // not null.
  for (auto& entry : team.tempInventory->belongs)
    if (auto row = entry->data(); row && team.hasEmptyInventory(*row, 1)) ids.add(entry->ID());
  return ids;
}

void TempInventoryWidget::OnClickMoveAll() {
  auto team = Session::getTeamInfo();
  if (!team || !team->tempInventory || team->tempInventory->belongs.isEmpty()) return;
  auto request = make<MoveInventoryFromTemp>();
  request->items = getMoveableItems(*team);
  // Entries exist but none fits, so the player gets a message and no request is sent.
  if (request->items.isEmpty()) return Toast::ShowMsg(Toast::Key("inventory.full_cantmove"));
  // The handler uses nothing of the panel and fetches the team again, so it does not depend on
  // either still being what it was when the request was sent.
  NetMsgExtension::RequestWithLock(request, [](MoveInventoryFromTemp::Result& reply) {
    if (auto team = Session::getTeamInfo()) {
      team->moveItems(reply.items);
      team->expiredTempInventory(reply.expireds);
    }
  });
}

}  // namespace Kelvo
