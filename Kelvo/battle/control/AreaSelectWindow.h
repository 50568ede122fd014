#pragma once
#include "Kelvo/battle/control/AreaSelection.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// An area in the list.
class AreaSelectItem : public Component {
 public:
  Live<Image> m_itemIcon;
  Live<Label> m_itemName;
  Live<Node> m_selected;
  FIELDS(m_itemIcon, m_itemName, m_selected)
  void plain(Node& node);

  virtual void Set(const Text& fieldId, const NpcPointData& area) = 0;
};

// Base of the windows in which the player selects areas of the field where the hero works automatically.
class AreaSelectWindow : public WidgetWindow {
 public:
  using Points = AreaSelection::Points;

  Live<SmartGrid> m_grid;
  Live<Rect> m_container;  // defines the size of the grid
  Live<Button> m_btnClose, m_btnConfirm, m_btnSelectedAll, m_btnSelectedNone;
  FIELDS(base<WidgetWindow>(this), m_grid, m_container, m_btnClose, m_btnConfirm, m_btnSelectedAll, m_btnSelectedNone)

  bool shouldBeReset = true;  // if true, the next opening reads the field again and resets the selection

  bool shouldBeOnCloseBtnList() const override { return true; }
  bool closeOthers() const override { return false; }
  void DoInvalidate() override;
  void onWake() override;

 protected:
  static void addParts(Node& node, const char* emptyText, const char* all, const char* confirm);  // for plain()
  // Returns false if the areas needn't be read again.
  bool loadAreas(const Text& fieldId, std::initializer_list<NpcType> kinds);
  template <class Item>
  void open(bool scrollsUp) {
    fitGrid();
    if (m_grid) {
      m_grid->show<Item>(
          *this, [](AreaSelectWindow& self) { return self.areas_.lines().size(); }, &AreaSelectWindow::fill);
      if (scrollsUp) m_grid->setPos(0);
    }
    Show(true);
  }
  void select(FunctionRef<bool(const NpcPointData&)> which);  // selects exactly the areas that match
  virtual void selectAll();
  virtual void OnConfirm() = 0;

  AreaSelection areas_;

 private:
  void fitGrid();
  void fill(int idx, AreaSelectItem& item);
  void toggle(int idx);
  void showSelection();

  Text fieldId_;
};

}  // namespace Kelvo
