#include "Kelvo/screens/items/gathering/AutoCollectWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/ResourceTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(AutoCollectItem, AutoCollectWindow)

using SceneHelper::setActive;

// --- plain template

void AutoCollectItem::plain(Node& node) {
  node.get<AutoCollectItem>()->m_selected = PlainParts::addPlate(node, "chosen", PlainParts::chosen, look.round).node();
}

void AutoCollectWindow::plain(Node& node) {
  auto& window = *node.get<AutoCollectWindow>();
  window.m_grid = addPlain<SmartGrid>(node, "places");
  window.m_grid->setEmptyText("etcmsg", "nothinggrows");
  window.m_btnClose = addPlain<Button>(node, "Btn_Close");
  window.m_btnSelectedAll = addPlain<Button>(node, "Btn_AllButFish");
  window.m_btnSelectedNone = addPlain<Button>(node, "Btn_None");
  window.m_btnConfirm = addPlain<Button>(node, "Btn_Confirm");
  skipPlainFields(node, {"m_container"});
}

// --- AutoCollectItem

void AutoCollectItem::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](AutoCollectItem& self) {
    if (self.onSelect) setActive(self.m_selected, self.onSelect(self.index_));
  });
}

void AutoCollectItem::Set(int index, const NpcPointData& point, bool selected) {
  index_ = index;
  ItemType type{};
  bool isItem = tryParseEnum(point.resourceId, true, type);
  if (m_itemName) m_itemName->setText(isItem ? ItemDescTool::BuildName(type) : point.resourceId);
  auto resource = Data::row<ResourceTable>(point.resourceId);
  setActive(m_itemIcon, bool(resource));
  if (m_itemIcon && resource) GUIHelper::setSprite(m_itemIcon, resource->icon);
  setActive(m_selected, selected);
}

// --- AutoCollectWindow

void AutoCollectWindow::onWake() {
  GUIHelper::AddButtonHandler(m_btnClose, *this, [](AutoCollectWindow& self) { self.Close(); });
  GUIHelper::AddButtonHandler(m_btnConfirm, *this, &AutoCollectWindow::OnConfirm);
  GUIHelper::AddButtonHandler(m_btnSelectedAll, *this,
                              [](AutoCollectWindow& self) { self.choose(CollectType::Resource); });
  GUIHelper::AddButtonHandler(m_btnSelectedNone, *this,
                              [](AutoCollectWindow& self) { self.choose(CollectType::None); });
}

void AutoCollectWindow::Set(const Text& fieldId, Callback<const Points&> onConfirm, bool reset) {
  if (std::exchange(shouldBeReset, false)) {
    areas_.loadField(fieldId, {NpcType::ResourceSpawnArea, NpcType::FishingSpawnArea});
    choose(m_initSelectedType);
  }
  onConfirm_ = std::move(onConfirm);
  fitGrid();
  if (m_grid) {
    m_grid->show<AutoCollectItem>(
        *this, [](AutoCollectWindow& self) { return self.areas_.lines().size(); },
        [](AutoCollectWindow& self, int idx, AutoCollectItem& item) {
          item.onSelect = [self = Live(self)](int index) { return self && self->OnSelect(index); };
          item.Set(idx, *self.areas_.lines()[idx], self.areas_.isSelected(idx));
        });
    if (reset) m_grid->setPos(0);
  }
  Show(true);
}

void AutoCollectWindow::fitGrid() {
  if (m_grid && m_container) m_grid->setInitSize(m_container->size());
}

void AutoCollectWindow::DoInvalidate() {
  fitGrid();
  if (m_grid && m_grid->HasData()) m_grid->Refresh(true);
  WidgetWindow::DoInvalidate();
}

void AutoCollectWindow::showChoice() {
  setActive(m_btnConfirm, areas_.hasAny());
  if (m_grid && m_grid->HasData()) m_grid->Refresh(true);
}

void AutoCollectWindow::choose(CollectType type) {
  auto kind = type == CollectType::Resource  ? NpcType::ResourceSpawnArea
              : type == CollectType::Fishing ? NpcType::FishingSpawnArea
                                             : NpcType::None;
  areas_.selectOnly([=](auto& place) { return place.npcType == kind; });
  showChoice();
}

bool AutoCollectWindow::OnSelect(int index) {
  bool on = areas_.toggle(index);
  showChoice();
  return on;
}

void AutoCollectWindow::OnConfirm() {
  Close();
  if (auto chosen = areas_.selected(); !chosen.isEmpty() && onConfirm_) onConfirm_(chosen);
}

}  // namespace Kelvo
