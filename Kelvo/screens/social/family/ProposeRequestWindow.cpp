/*
 * Lets the player pick a wedding ring and a role, asks for confirmation and sends a marriage
 * proposal to the player given to Set. The selection is kept in sellWidget's list: pick changes
 * it, and GetSelectedRing reads it for the buttons, the bonuses and the request. Changes go
 * through Invalidate, after which refreshInfos rebuilds the ring list and everything that depends
 * on it. OnTryPropose opens the confirmation, propose sends the request, and the reply takes the
 * ring from the local inventory and opens ProposeResponseWidget.
 */
#include "Kelvo/screens/social/family/ProposeRequestWindow.h"

#include <algorithm>

#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/items/selling/SellWidget.h"
#include "Kelvo/screens/social/chat/ChatWindow.h"
#include "Kelvo/screens/social/family/FamilyDescTool.h"
#include "Kelvo/screens/social/family/FamilyTree.h"
#include "Kelvo/screens/social/family/ProposeResponseWidget.h"
#include "Kelvo/ui/controls/EnumDropdown.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/game/PriceWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/people/FamilyMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/FamilyTables.h"
#include "KelvoBattleLib/tables/content/SettingsTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ConfirmProposeWidget, ProposeRequestWindow, ProposeRequestWindow::CompleteProposeWidget)

using SceneHelper::setActive;

// Read from the settings table on each call, so the price shown, the check and the confirmation
// use the same value.
static const PointElem& cost() { return *Data::table<SettingsTable>()->priceTypeToFamilyPropose; }

// Shows a toast if the player can't pay.
static bool canPay() {
  if (Session::getTeamInfo()->hasPoint(cost())) return true;
  auto type = cost().type;
  // Any price type other than crystal or gold gets the text about missing material.
  Toast::ShowMsg(Toast::Key(type == RewardType::Crystal ? "insufficientcrystal"
                            : type == RewardType::Gold  ? "insufficientgold"
                                                        : "insufficientmaterial"));
  return false;
}

// --- plain template

void ConfirmProposeWidget::plain(Node& node) {
  itemIcon = addPlain<ItemIconWidget>(node, "ring");
  ConsentWidget::plain(node);
  role_msg = addPlain<Label>(node, "role");
  // The role line is added last, so it is moved to directly below the title. The base class must
  // have built title_msg by then.
  role_msg->node().setIndex(title_msg->node().index() + 1);
  // refreshInfos enables the confirm button at more than two ticks, so a change in the number of
  // lines here needs a change there.
  setPlainTexts(
      {"The ring goes to your partner", "I won't get it back, whatever the answer", "The cost is not refunded"});
}

void ProposeRequestWindow::plain(Node& node) {
  CloseWindowBtn::addPlain(node);  // the shared close button would cover the questions
  question = addPlain<Label>(node, "question");
  dropdownRole = addPlain<Dropdown>(node, "My role");
  Tab_SortDesc = addPlain<TabMenu>(node, "HighestFirst");
  grid = addPlainGrid(node, "rings", Vector2::one * 80);
  grid->setEmptyText("ProposeRequestWindow", "norings");
  // With a minimum of 0, count() returns 0 when there are no rings, so no empty cells are made and
  // the grid can show its empty text.
  itemEmptyCount = 0;
  sellWidget = addPlain<SellWidget>(node, "picked");
  auto& picked = *sellWidget;
  // The widget serves here only to hold the chosen ring, so its parts for selling go.
  for (Live<Component> needless :
       std::initializer_list<Live<Component>>{picked.Btn_Sell, picked.Btn_Clear, picked.tmp_sellCount,
                                              picked.tmp_sellTotalGold, picked.tmp_sellTotalTopaz})
    destroyNow(needless->node());
  picked.grid->setEmptyText("ProposeRequestWindow", "choosering");
  // showBuffs fills these by index and hides the ones that the ring has no bonus for.
  for (int i = 0; i < 3; ++i) weddingRingBuffWidgets.add(addPlain<Label>(node, "Ring bonus"));
  txt_spouse_buff_val = addPlain<Label>(node, "Marriage bonus");
  for (auto& bonus : weddingRingBuffWidgets) bonus->side = TextSide::Right;  // a caption is on the left
  txt_spouse_buff_val->side = TextSide::Right;
  PlainParts::addBuyButton(node, "Btn_Propose", *this, &ProposeRequestWindow::sellBtn, &ProposeRequestWindow::price);
  confirmProposeWidget = addPlain<ConfirmProposeWidget>(node, "ProposalWindow");
  node.add<OpenInfoBar>().coin = true;
  // The plain template leaves these fields unset, which is why onWake and Set test the members of
  // proposeWidget before they use them.
  skipPlainFields(node, {"tmp_gold", "root", "bg", "confirm", "showList", "message"});
}

// --- opening

void ProposeRequestWindow::onWake() {
  if (Tab_SortDesc)
    Tab_SortDesc->callback.add(*this, [](ProposeRequestWindow& self, TabMenu& tab) {
      // The tab works as a switch: each tap reverses the order. The list itself stays sorted, and
      // fillCell reads it from the other end.
      tab.setSelected(!tab.selected());
      self.Invalidate();
    });
  GUIHelper::AddButtonHandler(sellBtn, *this, &ProposeRequestWindow::OnTryPropose);
  if (confirmProposeWidget) {
    confirmProposeWidget->node().setParent(&node(), false);  // covers the whole window
    // Each tick refreshes the window, since refreshInfos decides whether the confirm button is
    // enabled.
    confirmProposeWidget->onTicked.add(*this, &ProposeRequestWindow::Invalidate);
    GUIHelper::AddButtonHandler(confirmProposeWidget->btn_apply, *this, &ProposeRequestWindow::propose);
  }
  if (proposeWidget.root) {
    GUIHelper::AddButtonHandler(proposeWidget.bg, *this,
                                [](ProposeRequestWindow& self) { setActive(self.proposeWidget.root, false); });
    GUIHelper::AddButtonHandler(proposeWidget.confirm, *this, [](ProposeRequestWindow& self) { self.Close(); });
    GUIHelper::AddButtonHandler(proposeWidget.showList, *this, &ProposeRequestWindow::gotoProposeList);
  }
  // The grid asks count() for the number of cells and fillCell for their content, and both read
  // filtered_.
  grid->show<ItemIconWidget>(*this, &ProposeRequestWindow::count, &ProposeRequestWindow::fillCell);
}

// Must be called after the window is opened, because the id and name stored here go into the
// confirmation and the request.
void ProposeRequestWindow::Set(uint64_t teamId, const Text& teamName) {
  targetTeamId_ = teamId;
  targetName_ = teamName;
  if (question) question->setText(LocalStringMgr::getFormat("ProposeRequestWindow", "propose.title.msg", {teamName}));
  if (proposeWidget.message)
    proposeWidget.message->setText(
        LocalStringMgr::getFormat("ProposeRequestWindow", "proposeWidget.message", {teamName, teamName}));
  if (price) price->Set(cost().type, cost().point);
}

void ProposeRequestWindow::Show(bool show) {
  // Both inner dialogs are closed on showing as well as on hiding, so the window starts with the
  // choice of a ring.
  setActive(proposeWidget.root, false);
  if (confirmProposeWidget) confirmProposeWidget->Close();
  if (show) {
    offerNames<Type>(dropdownRole, "ProposeRequestWindow");
    sellWidget->Show(true);  // with an empty list
    // Only requests the scroll to the top. DoInvalidate does it once the grid has its new cells.
    gridPosReset_ = true;
  }
  WidgetWindow::Show(show);
}

// --- rings

Ref<MaterialSchema> ProposeRequestWindow::GetSelectedRing() const {
  // pick keeps at most one entry in the list, so the first one is the selection. Returns null when
  // nothing is selected.
  auto* first = sellWidget->list.Get(0);
  return first ? first->mat : nullptr;
}

// Returns true for "Wedding_Ring01" to "Wedding_Ring05".
bool ProposeRequestWindow::filterItem(const MaterialSchema& material) {
  auto name = toText(material.type());
  // Cuts the two-character number, so "Wedding_Ring03" leaves "Wedding_Ring". The length is tested
  // first, because the unsigned subtraction would wrap for a shorter name.
  return name.size() > 2 && name.substr(0, name.size() - 2) == "Wedding_Ring";
}

int ProposeRequestWindow::count() const {
  constexpr int line = 5;
  int rings = filtered_.size();
  // Rounds up to full rows of five: 7 rings give (7 + 4) / 5 * 5 = 10 cells, the last three of
  // them empty.
  return rings < itemEmptyCount ? itemEmptyCount : (rings + line - 1) / line * line;
}

void ProposeRequestWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  refreshInfos();
  // The exchange clears the flag, so only the first refresh after opening scrolls. Later ones,
  // such as after a pick, keep the player's position.
  if (std::exchange(gridPosReset_, false)) grid->setPos(0);
}

void ProposeRequestWindow::refreshInfos() {
  auto& team = *Session::getTeamInfo();
  filtered_ = team.inventory->FindAllMaterials(&filterItem);
  // Ascending by type. fillCell counts on this order when it mirrors the index for the highest
  // first.
  std::ranges::stable_sort(filtered_, {}, [](auto& ring) { return ring->type(); });
  // The same call gives the number that fillCell shows, so a ring that would show 0 leaves the
  // grid instead.
  filtered_.removeIf([this](auto& ring) { return sellWidget->filterMaterial(ring, ring->num) == 0; });
  sellWidget->Invalidate();
  GUIHelper::setLong(tmp_gold, team.team->gold);
  GUIHelper::SetInteractable(sellBtn, bool(GetSelectedRing()));
  // More than two means that all three lines are ticked.
  if (confirmProposeWidget)
    GUIHelper::SetInteractable(confirmProposeWidget->btn_apply, confirmProposeWidget->SelectedCnt() > 2);
  // Comes after filtered_ is complete, because the grid reads its cell count and contents from it.
  grid->Refresh(true);
  showBuffs();
}

void ProposeRequestWindow::fillCell(int idx, ItemIconWidget& icon) {
  // Mirrors only indexes that have a ring. With 7 rings, cell 0 shows ring 6 and cell 6 shows ring
  // 0, while the empty cells 7 to 9 stay at the end.
  if (Tab_SortDesc && Tab_SortDesc->selected() && filtered_.has(idx)) idx = filtered_.size() - idx - 1;
  auto ring = filtered_.get(idx);
  if (!ring) return icon.Clear(ItemIconWidget::State::Empty2);
  icon.Set(ring, sellWidget->filterMaterial(ring, ring->num));
  auto& team = *Session::getTeamInfo();
  if (auto row = ring->data()) icon.SetApplyResult(row->canApply(team.raceType, team.level(), false));
  // Holds the ring itself and not its index, since indexes shift whenever filtered_ is rebuilt.
  // The Live handle makes a tap harmless once the window is gone.
  icon.callback = [self = Live(*this), ring](ItemIconWidget&) {
    if (self) self->pick(ring);
  };
}

// Replaces the selected ring. A tap on the selected one removes it.
void ProposeRequestWindow::pick(const Ref<MaterialSchema>& ring) {
  // Clearing first keeps the list at one entry, which GetSelectedRing relies on.
  sellWidget->Clear();
  sellWidget->addMaterial(ring, 1);
  Invalidate();
}

void ProposeRequestWindow::showBuffs() {
  auto ring = GetSelectedRing();
  auto row = ring ? Data::row<FamilyTable>(int(ring->type())) : nullptr;
  for (int i = 0; i < weddingRingBuffWidgets.size(); ++i) {
    auto label = weddingRingBuffWidgets[i];
    auto buff = row ? row->buffs.get(i) : nullptr;
    setActive(label, buff || i == 0);
    if (label) label->setText(buff ? MonsterDescTool::BuildBufText(*buff) : "---");
  }
  constexpr int spouse = int(FamilyTreeIcon::RelationType::Spouse);
  // The marriage bonus doesn't depend on which ring is chosen, but it is shown only once there is
  // one.
  if (txt_spouse_buff_val)
    txt_spouse_buff_val->setText(ring ? FamilyDescTool::BuildFamilyBufText(spouse) : Text("---"));
}

// --- proposing

void ProposeRequestWindow::OnTryPropose() {
  auto ring = GetSelectedRing();
  // canPay is tested first because it is the check that tells the player what is wrong.
  if (!canPay() || !ring || !confirmProposeWidget) return;
  auto& confirm = *confirmProposeWidget;
  auto write = [](Live<Label> label, const char* key, const Text& value) {
    if (label) label->setText(LocalStringMgr::getFormat("ProposeRequestWindow", key, {value}));
  };
  write(confirm.title_msg, "propose.title.msg", targetName_);
  write(confirm.role_msg, "propose.role.msg", dropdownRole ? dropdownRole->options().get(dropdownRole->value()) : "");
  if (confirm.priceWidget) confirm.priceWidget->Set(cost().type, cost().point);
  if (confirm.itemIcon) confirm.itemIcon->Set(ring->type(), 1);
  confirm.Show(true);
  // Sets the state of the confirm button for the ticks as they are now.
  Invalidate();
}

void ProposeRequestWindow::propose() {
  // Read before Close, so that the request doesn't depend on what closing does to the selection.
  auto ring = GetSelectedRing();
  Close();
  // Checked again, since the balance can have changed while the confirmation was open.
  if (!ring || !canPay()) return;
  auto request = make<FamilyProposeRequest>();
  request->targetId = targetTeamId_;
  request->ringType = int(ring->type());
  // Without a dropdown the player proposes as the mother.
  bool isMother = !dropdownRole || dropdownRole->value() == int(Type::Dropdown_Mother);
  request->memberType = isMother ? FamilyMemberType::MOTHER : FamilyMemberType::FATHER;
  // The ring type and name are copied, because the window is already closed when the reply
  // arrives.
  auto onReply = [ring = ring->type(), name = targetName_](ProposeRequestWindow& self, FamilyRequestResult&) {
    Session::getTeamInfo()->inventory->payMaterial(ring, 1);
    // Only this step needs the window. The inventory, the chat and the result are updated even if
    // it has been destroyed.
    if (!self.isDestroyed()) self.sellWidget->Clear();
    MainUI::InvalidateChatWindow();
    ProposeResponseWidget::Show(ProposeResponseWidget::WindowType::Completed, name, Session::teamId());
  };
  NetMsgExtension::RequestWithLock(request, *this, onReply);
}

void ProposeRequestWindow::gotoProposeList() {
  Close();
  if (auto chat = MainUI::chatWindow()) chat->Show(0, ChatWindow::MenuCategory::UserList, UserListTab::Propose);
}

}  // namespace Kelvo
