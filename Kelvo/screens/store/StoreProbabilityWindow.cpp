/*
 * Shows the possible contents of a reward box with their chances, in a modal window over its
 * caller. Show loads one shared window when it is needed, and DoInvalidate fills the first panel
 * with the chances of the store entry. A click on a nested box goes through onBox to
 * SpawnSubPanel, which copies a template panel, and the copy is then filled with that box. The
 * copies form a stack in panelList_: ClosePanel removes the top one, and Close removes them all.
 */
#include "Kelvo/screens/store/StoreProbabilityWindow.h"

#include "engine/ui/Plain.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/pets/PetDescTool.h"
#include "Kelvo/screens/pets/VehicleDescTool.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainIconRow.h"
#include "Kelvo/ui/plain/PlainScreens.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/Layer.h"
#include "Kelvo/ui/windows/Modal.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/presentation/ImgTables.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(StoreProbabilityListItem, StoreProbabilityListPanel, StoreProbabilityWindow)

// --- StoreProbabilityListItem

void StoreProbabilityListItem::plain(Node& node) {
  PlainIconRow row(node, look.icon, 1);
  iconWidget = row.addIcon();
  // Keeps the name clear of the chance and the amount, which are placed at the right edge
  // afterwards.
  row.right = 110;
  tmp_name = row.addLine("name", 0, look.normal);
  tmp_name->setWraps(true);
  row.right = look.gap;
  row.lines = 2;
  tmp_probility = row.addLine("chance", 0, look.normal, TextSide::Right);
  tmp_probility->colour = look.title;
  tmp_amount = row.addLine("amount", 1, look.normal, TextSide::Right);
  tmp_amount->colour = look.faint;
}

void StoreProbabilityListItem::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](StoreProbabilityListItem& self) {
    // Read at the time of the click, so a cell that has been filled again reports the entry it
    // shows now. Entries other than boxes ignore clicks.
    auto box = self.data_.item;
    if (box && StoreChances::isBox(box->type) && self.onBox) self.onBox(*box);
  });
}

void StoreProbabilityListItem::Set(const RewardItemInfo& data) {
  // The stored entry is the one that shownEntry returns for the current race, not the one passed
  // in. Name, chance, amount and icon are all read from it.
  data_ = StoreChances::shownEntry(data, Session::raceType());
  InvalidateNow();
}

static Ptr<const ImgRewardBoxItem> pictureOf(const RewardItemInfo& info) {
  auto row = Data::row<ImgRewardBoxTable>(info.rwdID);
  // The row belongs to the parent reward, and the entry's index picks the picture in it. The
  // result is null if either is missing.
  return row && row->items.has(info.index) ? Ptr<const ImgRewardBoxItem>(row->items[info.index].get()) : nullptr;
}

static Text boxName(const RewardItemInfo& info) {
  constexpr auto names = "imgrewardboxnames";
  if (auto picture = pictureOf(info); picture && !picture->type.isEmpty())
    return LocalStringMgr::getString(names, picture->type);
  Logger::warning("boxName is null");
  return LocalStringMgr::getString(names, "unknownbox");
}

static Text nameOf(const RewardItem& item, const RewardItemInfo& info) {
  // Tested before the switch, so a box is named after its picture in the parent reward.
  if (StoreChances::isBox(item.type)) return boxName(info);
  switch (item.type) {
    case RewardItemType::Item:
      return ItemDescTool::BuildName(item.itemType, true);
    case RewardItemType::Pet:
      return PetDescTool::buildName(item.petId);
    case RewardItemType::Vehicle:
      return VehicleDescTool::buildName(item.vehicleId);
    case RewardItemType::SystemSupport:
      return LocalStringMgr::getString("systemsupportnames", item.group);
    default:
      return "";
  }
}

static Text nameOf(RewardType type) {
  // Points and materials have a translated name; other types show the type itself as text.
  bool isNamed = RewardTypeUtil::isPoints(type) || type == RewardType::Material;
  return isNamed ? LocalStringMgr::getString("pointnames", toText(type)) : toText(type);
}

// std::visit needs an overload for each alternative of groupElement. The monostate one covers
// entries without a group member.
struct NameOfMember {
  Text operator()(std::monostate) const { return ""; }
  Text operator()(Ptr<const ItemData> item) const { return ItemDescTool::BuildName(item->id, true); }
  Text operator()(Ptr<const PetData> pet) const { return PetDescTool::buildName(pet->id); }
  Text operator()(Ptr<const VehicleData> vehicle) const { return VehicleDescTool::buildName(vehicle->id); }
};

void StoreProbabilityListItem::DoInvalidate() {
  auto& info = data_;
  // An item takes precedence over a point, and both over a group member.
  if (tmp_name)
    tmp_name->setText(info.item    ? nameOf(*info.item, info)
                      : info.point ? nameOf(info.point->type)
                                   : std::visit(NameOfMember(), info.groupElement));
  if (tmp_probility) tmp_probility->setText(StoreChances::percent(info));
  // Shows only the lower bound: a point entry with a min of 50 shows 50, even if its upper bound
  // is higher. Group members count as 1.
  int64_t amount = info.item ? info.item->min : info.point ? info.point->min : 1;
  if (tmp_amount) tmp_amount->setText(LocalStringMgr::getFormat("StoreResultWindow_Small", "front.num", {amount}));
  if (!iconWidget) return;
  showIcon();
  iconWidget->ScaleGradeWidget(1);
}

void StoreProbabilityListItem::showIcon() {
  auto& icon = *iconWidget;
  // Pets and vehicles are shown through a temporary record that carries just the id, with zeros
  // for the other arguments.
  auto showPet = [&](const Text& id) { icon.Set(make<PetSchema>(0, 0, id)); };
  auto showVehicle = [&](const Text& id) { icon.Set(make<VehicleSchema>(0, 0, id)); };
  // The order differs from that of the names: a group member is tested before the item, so an
  // entry with both shows the member's picture.
  if (data_.point) return icon.SetPoint(data_.point->type, 0);
  if (auto* item = std::get_if<Ptr<const ItemData>>(&data_.groupElement)) return icon.Set((*item)->id, false);
  if (auto* pet = std::get_if<Ptr<const PetData>>(&data_.groupElement)) return showPet((*pet)->id);
  if (auto* vehicle = std::get_if<Ptr<const VehicleData>>(&data_.groupElement)) return showVehicle((*vehicle)->id);
  if (!data_.item) return icon.Clear();
  auto& item = *data_.item;
  if (item.type == RewardItemType::Item) return icon.Set(item.itemType, false);
  if (item.type == RewardItemType::Pet) return showPet(item.petId);
  if (item.type == RewardItemType::Vehicle) return showVehicle(item.vehicleId);
  // For the remaining types, the chest's own icon comes first, then the picture from the parent
  // reward, and last a basic box, with a warning in the log.
  auto chest = Data::row<RewardTable>(item.group);
  if (chest && !chest->chestIcon.isAbsent()) return icon.Set(chest->chestIcon, 0);
  if (auto picture = pictureOf(data_); picture && !picture->img.isAbsent()) return icon.Set(picture->img, 0);
  Logger::warning("not found boximg, parentID:" + data_.rwdID.str());
  icon.Set(ItemType::rewardBox_Additive_Basic, false);
}

// --- StoreProbabilityListPanel

// Template of the panels for nested boxes, which cover the first panel.
void StoreProbabilityListPanel::plain(Node& node) {
  CloseWindowBtn::addPlain(node, "close");
  node.get<StoreProbabilityListPanel>()->grid = addPlain<SmartGrid>(node, "things");
}

void StoreProbabilityListPanel::Set(const List<RewardItemInfo>& rewardItems) {
  if (!grid) return;
  grid->show<StoreProbabilityListItem>(
      *this, rewardItems,
      [](StoreProbabilityListPanel& self, const RewardItemInfo& info, StoreProbabilityListItem& cell) {
        // The live reference becomes null when the window is destroyed, and SpawnSubPanel returns
        // null if there is no template. In both cases the click does nothing.
        cell.onBox = [window = Live(self.getParent<StoreProbabilityWindow>())](const RewardItem& box) {
          if (auto panel = window ? window->SpawnSubPanel() : nullptr) panel->Set(box.group, box.type);
        };
        cell.Set(info);
      });
  // The window's first panel is filled again for each store entry, and would otherwise stay at the
  // scroll position of the previous one.
  grid->setPos(0);
}

void StoreProbabilityListPanel::Set(const Text& rewardID, RewardItemType type) {
  // If onlyBox finds a box in a Reward, the list shows the content of that box directly, which
  // saves the player a click on it.
  auto row = type == RewardItemType::Reward ? Data::row<RewardTable>(rewardID) : nullptr;
  auto box = row ? StoreChances::onlyBox(*row) : nullptr;
  auto race = Session::raceType();
  Set(box ? StoreChances::GetRewardList(box->group, box->type, race)
          : StoreChances::GetRewardList(rewardID, type, race));
}

bool StoreProbabilityListPanel::Close() {
  // Goes through the window, so that the panel also leaves panelList_. If no nested panel is open,
  // nothing is closed, but the result is still true.
  if (auto window = getParent<StoreProbabilityWindow>()) window->ClosePanel();
  return true;
}

// --- StoreProbabilityWindow

void StoreProbabilityWindow::plain(Node& node) {
  node.name = "ChancesWindow";
  PlainParts::addModalCloseButton(node);
  auto& grid = addPlain<SmartGrid>(node, "things");
  // The first panel sits on the grid's own scroll node, while the nested ones have a node of their
  // own with a close button.
  selectedPanel = grid.scroll->node().add<StoreProbabilityListPanel>();
  selectedPanel->grid = grid;
  m_subPanel = addPlain<StoreProbabilityListPanel>(node, "In the box Window");
}

void StoreProbabilityWindow::onWake() {
  // The template itself stays hidden; SpawnSubPanel switches on its copies.
  if (m_subPanel) m_subPanel->node().setActive(false);
}

void StoreProbabilityWindow::Show(Ptr<const StoreData> data, Live<WidgetWindow> callerWnd) {
  auto windows = WindowManager::instance();
  // The window is kept for later calls. If its node has been destroyed, the reference is empty and
  // the window is loaded again.
  if (!instance_ && AssetLoader::Instance)
    instance_ = AssetLoader::Instance->LoadUI<StoreProbabilityWindow>(
        ResourcePath("Ui/Windows/StoreProbabilityWindow.template"),
        windows && windows->root ? Live<Node>(windows->root->node()) : nullptr, false);
  if (!instance_) return;
  // Has to be set before the redraw, which builds the list from it.
  instance_->data_ = data;
  instance_->InvalidateNow();
  // Without a caller, or if the main UI can't show the window as a modal of the caller, it opens
  // on its own.
  if (!callerWnd || !MainUI::showModal(instance_->node(), callerWnd->node())) instance_->Show(true);
}

void StoreProbabilityWindow::CloseWnd() {
  if (!instance_) return;
  instance_->Close();
  Logger::log("CloseWnd StoreProbabilityWindow");
}

// The window object is reused, so nested panels left open would still cover the list at the next
// Show.
bool StoreProbabilityWindow::Close() {
  while (!panelList_.isEmpty()) ClosePanel();
  return WidgetBase::Close();
}

void StoreProbabilityWindow::DoInvalidate() {
  if (!selectedPanel || !data_) return;
  selectedPanel->node().setActive(true);
  selectedPanel->Set(StoreChances::of(*data_, Session::raceType()));
}

Live<StoreProbabilityListPanel> StoreProbabilityWindow::SpawnSubPanel() {
  if (!m_subPanel) return nullptr;
  auto& made = copy(m_subPanel->node(), &node());
  made.setActive(true);
  made.setPos({});
  made.setScale(Vector3::one);
  // The handler closes the topmost panel, not a particular one. That fits as long as the panels
  // are closed in the reverse order of their opening.
  Layer::add(made, *this, &StoreProbabilityWindow::ClosePanel);
  return panelList_.add(made.get<StoreProbabilityListPanel>());
}

void StoreProbabilityWindow::ClosePanel() {
  if (panelList_.isEmpty()) return;
  auto top = panelList_.last();
  // Leaves the list before it is destroyed, so code that runs during the destruction no longer
  // finds it there. The reference can already be null if the node has gone.
  panelList_.removeAt(panelList_.size() - 1);
  if (top) destroy(top->node());
}

}  // namespace Kelvo
