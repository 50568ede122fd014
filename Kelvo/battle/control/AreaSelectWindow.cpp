/*
 * Lets the player pick areas of a field from a grid. loadAreas reads them into areas_, the grid
 * calls fill for its items, and a click on an item reaches toggle with its index. The selection is
 * kept in areas_ alone: toggle and select change it there, then showSelection redraws the items
 * from it.
 */
#include "Kelvo/battle/control/AreaSelectWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(AreaSelectItem, AreaSelectWindow)

using SceneHelper::setActive;

void AreaSelectItem::plain(Node& node) {
  node.get<AreaSelectItem>()->m_selected = PlainParts::addPlate(node, "chosen", PlainParts::chosen, look.round).node();
}

void AreaSelectWindow::addParts(Node& node, const char* emptyText, const char* all, const char* confirm) {
  auto& window = *node.get<AreaSelectWindow>();
  window.m_grid = addPlain<SmartGrid>(node, "places");
  window.m_grid->setEmptyText("etcmsg", emptyText);
  window.m_btnClose = addPlain<Button>(node, "Btn_Close");
  window.m_btnSelectedAll = addPlain<Button>(node, all);
  window.m_btnSelectedNone = addPlain<Button>(node, "Btn_None");
  window.m_btnConfirm = addPlain<Button>(node, confirm);
  // m_container gets no part here, and fitGrid does nothing while it is empty.
  skipPlainFields(node, {"m_container"});
}

void AreaSelectWindow::onWake() {
  GUIHelper::AddButtonHandler(m_btnClose, *this, [](AreaSelectWindow& self) { self.Close(); });
  GUIHelper::AddButtonHandler(m_btnConfirm, *this, &AreaSelectWindow::OnConfirm);
  // selectAll is virtual, so the button runs the version of the derived window.
  GUIHelper::AddButtonHandler(m_btnSelectedAll, *this, &AreaSelectWindow::selectAll);
  GUIHelper::AddButtonHandler(m_btnSelectedNone, *this,
                              [](AreaSelectWindow& self) { self.select([](auto&) { return false; }); });
}

bool AreaSelectWindow::loadAreas(const Text& fieldId, std::initializer_list<NpcType> kinds) {
  // Clears the flag while testing it: the first call reads the areas, and later ones ignore their
  // arguments and keep the selection until the flag is set again.
  if (!std::exchange(shouldBeReset, false)) return false;
  fieldId_ = fieldId;
  areas_.loadField(fieldId, kinds);
  return true;
}

void AreaSelectWindow::fitGrid() {
  if (m_grid && m_container) m_grid->setInitSize(m_container->size());
}

void AreaSelectWindow::fill(int idx, AreaSelectItem& item) {
  // An index outside the list leaves the item as it was.
  if (!areas_.lines().has(idx)) return;
  SmartGridItem::Set(item.node(), idx, *this, &AreaSelectWindow::toggle);
  item.Set(fieldId_, *areas_.lines()[idx]);
  // Set on every fill, in both directions, since a refresh may find the mark in the state of an
  // earlier selection.
  setActive(item.m_selected, areas_.isSelected(idx));
}

void AreaSelectWindow::toggle(int idx) {
  areas_.toggle(idx);
  showSelection();
}

void AreaSelectWindow::showSelection() {
  // Without a selected area the confirm button is hidden, so OnConfirm can't be reached through it
  // with an empty selection.
  setActive(m_btnConfirm, areas_.hasAny());
  if (m_grid && m_grid->HasData()) m_grid->Refresh(true);
}

void AreaSelectWindow::select(FunctionRef<bool(const NpcPointData&)> which) {
  areas_.selectOnly(which);
  showSelection();
}

void AreaSelectWindow::selectAll() {
  select([](auto&) { return true; });
}

void AreaSelectWindow::DoInvalidate() {
  // The grid takes the container's current size before its items are drawn again.
  fitGrid();
  if (m_grid && m_grid->HasData()) m_grid->Refresh(true);
  WidgetWindow::DoInvalidate();
}

}  // namespace Kelvo
