#pragma once
#include "Kelvo/battle/control/AreaSelection.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class AutoFeedingWidget;
class SmartGrid;
struct AutoFeedSetting;

// An area in the list, where monsters of one race spawn.
class AutoBattleItem : public Component {
 public:
  Live<Image> m_itemIcon;
  Live<Label> m_itemName, m_itemLevel;
  Live<Node> m_selected;
  FIELDS(m_itemIcon, m_itemName, m_itemLevel, m_selected)
  static void plain(Node& node);

  std::function<bool(AutoBattleItem&)> onSelect;  // returns whether the area is selected now
  void Set(int index, const Text& fieldId, Ref<const NpcPointData> point, bool selected);
  int index() const { return index_; }
  void onWake() override;

 private:
  void showMonster(const Text& fieldId, const NpcPointData& point);
  int index_ = 0;
};

// Lets the player select where the hero fights automatically, and which pet or vehicle is fed with the equipment found.
class AutoBattleWindow : public WidgetWindow {
 public:
  using Points = AreaSelection::Points;
  using OnConfirmed = Callback<const Points&, const Ref<AutoFeedSetting>&>;

  Live<SmartGrid> m_grid;
  Live<Rect> m_container;  // defines the size of the grid
  Live<Button> m_btnClose, m_btnConfirm, m_btnSelectedAll, m_btnSelectedNone;
  bool m_selectAll = true;  // initially selects all areas, otherwise only the one nearest to the hero
  Live<AutoFeedingWidget> m_autoFeedingWidget;
  FIELDS(base<WidgetWindow>(this), m_grid, m_container, m_btnClose, m_btnConfirm, m_btnSelectedAll, m_btnSelectedNone,
         m_selectAll, m_autoFeedingWidget)
  static void plain(Node& node);

  bool shouldBeReset = true;  // if true, opening the window reads the field again and resets the selection
  void Set(const Text& fieldId, const Vector3& heroPos, OnConfirmed onConfirm, bool reset);

  bool shouldBeOnCloseBtnList() const override { return true; }
  bool closeOthers() const override { return false; }
  void DoInvalidate() override;
  void onWake() override;

 private:
  void RefreshFieldData(const Text& fieldId, const Vector3& heroPos);
  bool OnSelect(AutoBattleItem& item);
  void selectAll(bool on);
  void OnConfirm();
  void updateConfirm();
  void fitGrid();

  Text fieldId_;
  AreaSelection areas_;
  OnConfirmed onConfirm_;
};

}  // namespace Kelvo
