#include "Kelvo/battle/control/AutoBattleWindow.h"

#include <algorithm>

#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/screens/pets/AutoFeedingWidget.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

RECORDS(AutoBattleItem, AutoBattleWindow)

// --- plain templates

void AutoBattleItem::plain(Node& node) {
  node.get<AutoBattleItem>()->m_selected = PlainParts::addPlate(node, "chosen", PlainParts::chosen, look.round).node();
}

void AutoBattleWindow::plain(Node& node) {
  auto& window = *node.get<AutoBattleWindow>();
  window.m_grid = addPlain<SmartGrid>(node, "places");
  window.m_grid->setEmptyText("etcmsg", "nobodytofight");
  window.m_btnClose = addPlain<Button>(node, "Btn_Close");
  window.m_btnSelectedAll = addPlain<Button>(node, "Btn_All");
  window.m_btnSelectedNone = addPlain<Button>(node, "Btn_None");
  window.m_btnConfirm = addPlain<Button>(node, "Btn_Start");
  skipPlainFields(node, {"m_container"});
}

// --- AutoBattleItem

void AutoBattleItem::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](AutoBattleItem& self) {
    if (self.onSelect) SceneHelper::setActive(self.m_selected, self.onSelect(self));
  });
}

void AutoBattleItem::Set(int index, const Text& fieldId, Ref<const NpcPointData> point, bool selected) {
  index_ = index;
  if (point->npcType == NpcType::MonsterSpawnArea) showMonster(fieldId, *point);
  SceneHelper::setActive(m_selected, selected);
}

void AutoBattleItem::showMonster(const Text& fieldId, const NpcPointData& point) {
  if (m_itemName) m_itemName->setText(MonsterDescTool::BuildName(point.race));
  auto spawns = Data::table<SpawnInfoTable>();
  auto spawn = spawns ? spawns->find(fieldId, point.race) : nullptr;
  auto row = Data::GetChrData(spawn ? spawn->race : point.race);
  SceneHelper::setActive(m_itemIcon, bool(row));
  if (m_itemIcon && row) GUIHelper::setSprite(m_itemIcon, row->model().chricon);
  int level = spawn ? spawn->level : point.level;
  if (level >= 1)
    GUIHelper::setLevel(m_itemLevel, level);
  else if (m_itemLevel)
    m_itemLevel->setText("??");
}

// --- AutoBattleWindow

void AutoBattleWindow::onWake() {
  GUIHelper::AddButtonHandler(m_btnClose, *this, [](AutoBattleWindow& self) { self.Close(); });
  GUIHelper::AddButtonHandler(m_btnConfirm, *this, &AutoBattleWindow::OnConfirm);
  GUIHelper::AddButtonHandler(m_btnSelectedAll, *this, [](AutoBattleWindow& self) { self.selectAll(true); });
  GUIHelper::AddButtonHandler(m_btnSelectedNone, *this, [](AutoBattleWindow& self) { self.selectAll(false); });
}

void AutoBattleWindow::Set(const Text& fieldId, const Vector3& heroPos, OnConfirmed onConfirm, bool reset) {
  RefreshFieldData(fieldId, heroPos);
  onConfirm_ = std::move(onConfirm);
  fitGrid();
  if (m_grid) {
    m_grid->show<AutoBattleItem>(
        *this, [](AutoBattleWindow& self) { return self.areas_.lines().size(); },
        [](AutoBattleWindow& self, int idx, AutoBattleItem& item) {
          if (!self.areas_.lines().has(idx)) return;
          item.onSelect = [self = Live(self)](AutoBattleItem& pressed) { return self && self->OnSelect(pressed); };
          item.Set(idx, self.fieldId_, self.areas_.lines()[idx], self.areas_.isSelected(idx));
        });
    if (reset) m_grid->setPos(0);
  }
  Show(true);
}

void AutoBattleWindow::RefreshFieldData(const Text& fieldId, const Vector3& heroPos) {
  if (!std::exchange(shouldBeReset, false)) return;
  fieldId_ = fieldId;
  areas_.loadField(fieldId, {NpcType::MonsterSpawnArea});
  auto nearest = std::ranges::min_element(areas_.lines(), {},
                                          [&](auto& place) { return MathHelper::CalcDist2DSq(place->pos, heroPos); });
  areas_.selectOnly([&](auto& place) { return m_selectAll || &place == nearest->get(); });
  updateConfirm();
}

void AutoBattleWindow::fitGrid() {
  if (m_grid && m_container) m_grid->setInitSize(m_container->size());
}

void AutoBattleWindow::DoInvalidate() {
  fitGrid();
  if (m_grid && m_grid->HasData()) m_grid->Refresh(true);
  if (m_autoFeedingWidget) m_autoFeedingWidget->Invalidate();
  WidgetWindow::DoInvalidate();
}

void AutoBattleWindow::updateConfirm() { SceneHelper::setActive(m_btnConfirm, areas_.hasAny()); }

bool AutoBattleWindow::OnSelect(AutoBattleItem& item) {
  bool on = areas_.toggle(item.index());
  updateConfirm();
  return on;
}

void AutoBattleWindow::selectAll(bool on) {
  areas_.selectOnly([on](auto&) { return on; });
  updateConfirm();
  if (m_grid) m_grid->Refresh(true);
}

void AutoBattleWindow::OnConfirm() {
  Close();
  auto chosen = areas_.selected();
  if (chosen.isEmpty() || !onConfirm_) return;
  onConfirm_(chosen, m_autoFeedingWidget ? m_autoFeedingWidget->GetSetting() : nullptr);
}

}  // namespace Kelvo
