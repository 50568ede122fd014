#pragma once
#include "Kelvo/battle/control/AreaSelection.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class SmartGrid;

// A place where a resource grows or where fish can be caught.
class AutoCollectItem : public Component {
 public:
  Live<Image> m_itemIcon;
  Live<Label> m_itemName;
  Live<Node> m_selected;
  FIELDS(m_itemIcon, m_itemName, m_selected)
  static void plain(Node& node);

  std::function<bool(int index)> onSelect;  // returns whether the place is selected now
  void Set(int index, const NpcPointData& point, bool selected);
  void onWake() override;

 private:
  int index_ = 0;
};

// Lets the player select the places where the hero gathers resources or fish automatically.
class AutoCollectWindow : public WidgetWindow {
 public:
  using Points = AreaSelection::Points;
  ENUM(CollectType, None, Resource, Fishing);

  Live<SmartGrid> m_grid;
  Live<Rect> m_container;  // the grid takes its size from this node
  Live<Button> m_btnClose, m_btnConfirm, m_btnSelectedAll, m_btnSelectedNone;
  CollectType m_initSelectedType = CollectType::Resource;
  FIELDS(base<WidgetWindow>(this), m_grid, m_container, m_btnClose, m_btnConfirm, m_btnSelectedAll, m_btnSelectedNone,
         m_initSelectedType)
  static void plain(Node& node);

  // If true, the next opening reads the places of the field again and drops the selection.
  bool shouldBeReset = true;
  void Set(const Text& fieldId, Callback<const Points&> onConfirm, bool reset);

  bool shouldBeOnCloseBtnList() const override { return true; }
  bool closeOthers() const override { return false; }
  void DoInvalidate() override;
  void onWake() override;

 private:
  void choose(CollectType type);  // selects all places of this type, and no others
  bool OnSelect(int index);
  void OnConfirm();
  void showChoice();
  void fitGrid();

  AreaSelection areas_;
  Callback<const Points&> onConfirm_;
};

}  // namespace Kelvo
