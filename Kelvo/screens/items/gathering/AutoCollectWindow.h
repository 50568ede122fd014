#pragma once
#include "Kelvo/battle/control/PlaceChoice.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class SmartGrid;

// A place where one thing grows, or where one kind of fish is.
class AutoCollectItem : public Component {
 public:
  Live<Image> m_itemIcon;
  Live<Label> m_itemName;
  Live<Node> m_selected;
  FIELDS(m_itemIcon, m_itemName, m_selected)
  static void plain(Node& node);

  std::function<bool(int index)> onSelect;  // whether it is chosen now
  void Set(int index, const NpcPointData& point, bool selected);
  void onWake() override;

 private:
  int index_ = 0;
};

// The player chooses where the hero gathers by himself: resources, or fish.
class AutoCollectWindow : public WidgetWindow {
 public:
  using Points = PlaceChoice::Points;
  ENUM(CollectType, None, Resource, Fishing);

  Live<SmartGrid> m_grid;
  Live<Rect> m_container;  // has the size that the grid takes
  Live<Button> m_btnClose, m_btnConfirm, m_btnSelectedAll, m_btnSelectedNone;
  CollectType m_initSelectedType = CollectType::Resource;
  FIELDS(base<WidgetWindow>(this), m_grid, m_container, m_btnClose, m_btnConfirm, m_btnSelectedAll, m_btnSelectedNone,
         m_initSelectedType)
  static void plain(Node& node);

  bool shouldBeReset = true;  // reads the field anew when it opens; until then the player's choice stays
  void Set(const Text& fieldId, Callback<const Points&> onConfirm, bool reset);

  bool shouldBeOnCloseBtnList() const override { return true; }
  bool closeOthers() const override { return false; }
  void DoInvalidate() override;
  void onWake() override;

 private:
  void choose(CollectType type);  // all of it, and nothing else
  bool OnSelect(int index);
  void OnConfirm();
  void showChoice();
  void fitGrid();

  PlaceChoice places_;
  Callback<const Points&> onConfirm_;
};

}  // namespace Kelvo
